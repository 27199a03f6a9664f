import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { type HeroTraits, meetsNeeds } from './bountyNeeds';
import { JuntoCfg } from './JuntoCfg';
import { mjuntoEvent } from './JuntoEvent';
import { JuntoLogic } from './JuntoLogic';

/** One of the player's heroes, or one that was lent to the guild. */
export interface OfferHero {
  roleUId: string;
  roleId: number;
  level: number;
  quality: number;
  breakLv: number;
  helpTime?: number;
  /** Who lends him. */
  playerName?: string;
}

/** How many are still wanted, by key. Stages run from the highest down. */
export interface OpenNeeds {
  locations: Map<number, number>;
  factions: Map<number, number>;
  layers: { layer: number; count: number }[];
}

export const isBusy = ({ helpTime = 0 }: OfferHero): boolean => helpTime > mtime.getTime();

export function traitsOf({ roleId, breakLv }: OfferHero): HeroTraits {
  const row = RoleCfg.getRole(roleId);
  return { location: row?.RoleLocation ?? 0, faction: row?.FactionID ?? 0, breakLv };
}

const worth = ({ quality, level = 0 }: OfferHero): number => quality * 10000 + level;
const byKey = (pairs: readonly (readonly number[])[]) => new Map(pairs.map(([key = 0, count = 0]) => [key, count]));
const isWanted = (counts: Map<number, number>, key: number): boolean => (counts.get(key) ?? 0) > 0;
const layerFor = ({ layers }: OpenNeeds, breakLv: number) =>
  layers.find(({ layer, count }) => count > 0 && layer <= breakLv);

function scoreOf(needs: OpenNeeds, hero: OfferHero): number {
  const { location, faction, breakLv } = traitsOf(hero);
  return [isWanted(needs.locations, location), isWanted(needs.factions, faction), layerFor(needs, breakLv)].filter(
    Boolean,
  ).length;
}

function countDown(needs: OpenNeeds, hero: OfferHero): void {
  const { location, faction, breakLv } = traitsOf(hero);
  const lower = (counts: Map<number, number>, key: number) =>
    isWanted(counts, key) && counts.set(key, counts.get(key)! - 1);
  lower(needs.locations, location);
  lower(needs.factions, faction);
  const layer = layerFor(needs, breakLv);
  if (layer) layer.count--;
}

/** Finds the heroes that are eligible for a bounty, and recommends a party. */
@fSingle
@fClass('JuntoOfferLogic')
export class JuntoOfferLogic extends FSingleBase {
  /** Parties that the server has not let go yet, by task. It answers in the order of the requests. */
  private readonly leaving = new Map<string, string[]>();

  constructor() {
    super();
    const { RECEIVE_OFFER_TASK, UPDATE_OFFER_REWARD } = mjuntoEvent.JUNTO_OFFER_EVET;
    this.listen(JuntoLogic.instance, RECEIVE_OFFER_TASK, ({ taskInfo }) => this.leaving.delete(taskInfo.taskUId));
    this.listen(JuntoLogic.instance, UPDATE_OFFER_REWARD, () => this.leaving.clear());
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      const [first] = this.leaving.keys();
      if (id === PacketID.WS_MSG_OFFER_REWARD_TASK && first) this.leaving.delete(first);
    });
  }

  static override get instance(): JuntoOfferLogic {
    return this.single();
  }

  /** False for a task that a party is leaving for already. */
  noteLeaving(taskUId: string, roleUIds: string[]): boolean {
    if (this.leaving.has(taskUId)) return false;
    this.leaving.set(taskUId, roleUIds);
    return true;
  }

  /** The heroes lent to the guild, or the player's free ones. They are the same for every task. */
  getRoleListByTaskId(_taskId: number, fromGuild = false, sorted = false): OfferHero[] {
    const away = this.getOfferMySendRole();
    for (const party of this.leaving.values()) for (const roleUId of party) away.add(roleUId);
    const all: readonly OfferHero[] = fromGuild
      ? (JuntoLogic.instance.bounties.getAllOfferRewardInfo()?.gangRoleInfos ?? [])
      : muser.myData.roleInfoList;
    const heroes = all.filter(({ roleUId }) => !away.has(roleUId));
    return sorted ? heroes.sort((a, b) => Number(!!a.helpTime) - Number(!!b.helpTime) || worth(b) - worth(a)) : heroes;
  }

  /** The player's heroes that are out on tasks. */
  getOfferMySendRole(): Set<string> {
    return new Set(JuntoLogic.instance.bounties.getAllOfferRewardInfo()?.roleDispatchs.map(({ roleUId }) => roleUId));
  }

  /** Who meets the most open needs; among equals the one of the lowest stage, then the first. */
  getOfferMaxMeetsRole(needs: OpenNeeds, heroes: OfferHero[], chosen: ReadonlySet<string>): OfferHero | undefined {
    let best: { hero: OfferHero; score: number } | undefined;
    for (const hero of heroes) {
      if (isBusy(hero) || chosen.has(hero.roleUId)) continue;
      const score = scoreOf(needs, hero);
      if (!best || score > best.score || (score === best.score && hero.breakLv < best.hero.breakLv))
        best = { hero, score };
    }
    return best?.hero;
  }

  /** May be too few. A borrowed hero comes last. */
  getOfferOneKeyRole(taskId: number): OfferHero[] {
    const task = JuntoCfg.getOfferRewardInfoByTaskId(taskId);
    if (!task) return [];
    const needs: OpenNeeds = {
      locations: byKey(task.RoleLocation),
      factions: byKey(task.RoleFaction),
      layers: task.RoleLayerID.map(([layer = 0, count = 0]) => ({ layer, count })).sort((a, b) => b.layer - a.layer),
    };
    const party: OfferHero[] = [];
    for (let place = 1; place <= task.RoleNUM; place++) {
      const heroes = this.getRoleListByTaskId(taskId, !!task.NeedAssist && place === task.RoleNUM);
      const hero = this.getOfferMaxMeetsRole(needs, heroes, new Set(party.map(({ roleUId }) => roleUId)));
      if (!hero) continue;
      party.push(hero);
      countDown(needs, hero);
    }
    return party;
  }

  checkRolesCanHelp(taskId: number, party: readonly OfferHero[]): boolean {
    const task = JuntoCfg.getOfferRewardInfoByTaskId(taskId);
    return !!task && meetsNeeds(task, party.map(traitsOf));
  }
}
