// A player without screens who walks the road, and grows by the requests that the client would send.
import { character, levelOf } from '#server/base/character';
import { playerSide, type Side } from '#server/base/fights/sides';
import { type Hero, heroesOf, heroOf, heroPower } from '#server/base/heroes';
import { strongestTeams, teamsOf } from '#server/base/lineups';
import { stackOf, stacksOf } from '#server/base/stacks';
import { HandClock } from '#server/core/Clock';
import type { Feature } from '#server/core/Feature';
import type { SavedGame } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { recruitment } from '#server/features/recruit/recruit';
import { speedUpCounts } from '#server/features/travel/idle';
import { isReadyFor, suits, wornBy } from '#server/features/equip/worn';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { MAZE_OPTION_TYPE, OPTIONS } from '#src/game/features/guide/CommonEventConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { PacketID, type PacketId, type Reply, type Request } from '#src/game/net/PacketID';
import type { AffairResultInfo, ConsumeItem } from '#src/gen/fields';
import { serverFeatures } from '#src/gen/serverFeatures';
import { customGame } from '../customGame';
import { type Guest, Refused } from '../Guest';

const { NEXT_CHAT, EVENT_END, BATTLE, BATTLE_NOT_UI, CHANGE_NAME, CLOSE, MAZE_MERCHANT } = MAZE_OPTION_TYPE;
const { HERO, ITEM } = mtravelConst.TRAVEL_STAGE_REWARD_TYPE;
const { UPGRADE, UP_DEGREE } = mknightConst.KNIGHT_UPGRADE_REQ_TYPE;
const { RECRUIT_XS, RECRUIT_XK } = mrecruitConst.RECRUIT_TYPE;
const { INCOME } = mtravelConst.HANGUP_REWARD_TYPE;
/** Until the chest of the idle income is full, in seconds. */
const HALF_DAY = 12 * 3600;
/** Options that only close the talk or open a shop. */
const ASIDES: readonly number[] = [CLOSE, MAZE_MERCHANT];
const FIGHTS: readonly number[] = [BATTLE, BATTLE_NOT_UI];
/** A talk that goes on for longer leads in a circle. */
const LONGEST_TALK = 60;

/** Without the events whose bots fight every night, which nobody on the road sees. */
const quietFeatures = Object.fromEntries(
  Object.entries(serverFeatures).filter(([name]) => !/^(peak|sword|worldboss)\//.test(name)),
);

/** A step in a story event, and what the server makes of it. */
export interface StoryStep {
  dlgId: number;
  option: number;
  para: string;
}
type StoryResult = Pick<AffairResultInfo, 'eventFlag' | 'nextDlg'>;

export class RoadWalker {
  protected readonly clock: HandClock;
  protected guest: Guest;

  constructor(
    seed: number,
    /** How many heroes are raised and stand in the line-up. */
    protected readonly teamSize = 5,
    features: Record<string, Feature> = quietFeatures,
    /** Goes on in this world. */
    saved?: SavedGame,
  ) {
    this.clock = new HandClock(saved?.world.clock.rungUntil);
    this.guest = customGame(features, { clock: this.clock, seed, saved }).join('walker');
  }

  get player(): Player {
    return this.guest.player;
  }

  get node(): number {
    return character.of(this.player).travelId;
  }

  /** As it would start a fight on the road now. */
  get side(): Side {
    return playerSide(this.player, teamsOf(this.player, FORMATION_FID.TRAVEL));
  }

  /**
   * Up to the end of the node. `onFight` runs before each fight, `onDefeat` before it is tried again; whoever has lost
   * twice lets the income come in first.
   */
  passNode(onFight: (missionId: number) => void, onDefeat = () => {}): void {
    const { LevelRequire } = tables.row('travel', 'TravelID', this.node);
    while (levelOf(this.player) < LevelRequire) this.rest();
    for (let defeats = 1; !this.walkNode(onFight); defeats++) {
      if (defeats > 1) this.rest();
      onDefeat();
    }
  }

  /** Through the rooms that are left. False after a lost fight. */
  protected walkNode(onFight?: (missionId: number) => void): boolean {
    const { TravelID, RewardID } = tables.row('travel', 'TravelID', this.node);
    const passed = this.ask(PacketID.WS_MSG_AFFAIR_INFO)!.cmptMazeNode ?? [];
    for (const { MazeId: nodeId, AffairID } of tables.where('maze_travel', 'TravelId', TravelID)) {
      if (passed.includes(nodeId)) continue;
      const send = (step: StoryStep) => this.ask(PacketID.WS_MSG_GET_MAZE_EVENT, { nodeId, ...step })?.result;
      if (!AffairID) send({ dlgId: 0, option: 0, para: '' });
      else if (!this.playStory(AffairID, step => send(step)!, onFight)) return false;
    }
    if (RewardID) this.ask(PacketID.WS_MSG_OPT_GET_REWAVE_BOX, { traveId: TravelID });
    return true;
  }

  /** Slowly enough for the server's limit. */
  ask<Id extends PacketId>(packetId: Id, fields?: Request<Id>): Reply<Id> | undefined {
    this.clock.advance(0.05);
    return this.guest.send(packetId, fields);
  }

  /** For the level that the next node asks for: what has come in by now, the day's free speed-up, then half a day's wait. */
  private rest(): void {
    const before = this.player.count(ITEM_ID.KNIGHT_EXP);
    this.ask(PacketID.WS_MSG_GET_HANGUP_REWARD, { rewardType: INCOME });
    if (this.player.count(ITEM_ID.KNIGHT_EXP) > before) return;
    if (speedUpCounts(this.player).freeNumber) this.ask(PacketID.WS_MSG_OP_SPEEDUP);
    else this.clock.advance(HALF_DAY);
  }

  /** Takes the first option of each line that leads on. False after a lost fight. */
  playStory(
    affairId: number,
    send: (step: StoryStep) => StoryResult,
    onFight: (missionId: number) => void = () => {},
  ): boolean {
    const { DialogueID } = tables.row('affair_base', 'AffairID', affairId);
    const lines = tables.where('affair_dialogue', 'DialogueID', DialogueID);
    let at = lines[0]!.DialogueOrder;
    for (let i = 0; i < LONGEST_TALK; i++) {
      const line = lines.find(one => one.DialogueOrder === at)!;
      const option = OPTIONS.find(n => !ASIDES.includes(line[`OptionType${n}`])) ?? 1;
      const type = line[`OptionType${option}`];
      const next = Number(String(line[`OptionParam${option}`]).split(',')[0]);
      if (type === NEXT_CHAT) {
        at = next;
        continue;
      }
      if (type === BATTLE) onFight(tables.row('affair_dialogue_mission', 'Order', at).MissionID[0]!);
      const step = type === EVENT_END ? { dlgId: next, option: 1 } : { dlgId: at, option };
      const { eventFlag, nextDlg } = send({ ...step, para: type === CHANGE_NAME ? '灯下客' : '' });
      if (eventFlag) return true;
      if (FIGHTS.includes(type) && nextDlg === at) return false;
      at = nextDlg;
    }
    return false;
  }

  // ---- growing

  /** What the road has given: its rewards, recruits, equipment and levels. */
  grow(): void {
    this.claimRoad();
    this.recruit();
    const team = strongestTeams(this.player, 1)[0]!;
    const chosen = team
      .sort((a, b) => heroPower(this.player, b.hero) - heroPower(this.player, a.hero))
      .slice(0, this.teamSize);
    for (const { hero } of chosen) this.equip(hero);
    for (const { hero } of chosen) this.train(hero);
    this.lineUp();
  }

  /** All else that is open by now. */
  growByEverything(): void {
    this.claimTasks();
    this.attempt(() => this.ask(PacketID.WS_MSG_OP_SPEEDUP));
    for (const { uuid, itemId, num } of [...stacksOf(this.player)])
      if (tables.row('item', 'ItemID', itemId).ItemType === ITEM_TYPE.NO_PREVIEW_TREASURE_BOX)
        this.attempt(() => this.ask(PacketID.WS_MSG_ITEM_USE, { uuid, num, param: '' }));
    this.grow();
    for (const { roleUId } of this.side.teams[0]!) {
      this.attempt(() => this.askHero(heroOf(this.player, roleUId), UP_DEGREE));
      this.strengthen(heroOf(this.player, roleUId));
    }
    this.grow();
  }

  protected claimRoad(): void {
    const { rewardInfos = [] } = this.ask(PacketID.WS_MSG_TRAVEL_STAGE_REWARD, { types: [HERO, ITEM] })!;
    for (const { type, infos = [] } of rewardInfos)
      for (const { TravelID: travelId } of tables.rows(type === HERO ? 'travel_reward_hero' : 'travel_reward_item'))
        if (travelId < this.node && !infos.some(one => one.travelId === travelId))
          this.ask(PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD, { type, travelId });
  }

  protected claimTasks(): void {
    for (const { TaskID } of tables.rows('task'))
      this.attempt(() => this.ask(PacketID.WS_MSG_TASK_GET_REWARD, { taskId: TaskID }));
    for (const { ID } of tables.rows('achieve_main'))
      this.attempt(() => this.ask(PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN, { achieveId: ID }));
  }

  protected recruit(): void {
    const novice = tables.globalNumber(GLOBAL_ID.XIAKE_DISAPPEARED);
    const draw = (num: number) =>
      this.attempt(() => {
        const type = recruitment.of(this.player).common.total + num > novice ? RECRUIT_XK : RECRUIT_XS;
        this.ask(PacketID.WS_MSG_RECRUIT_ROLE, { type, num, camp: 0 });
      });
    const invitations = () => this.player.count(ITEM_ID.XIAKE_POST);
    while (invitations() >= 10 && draw(10));
    while (invitations() && draw(1));
  }

  equip(hero: Hero): void {
    const { roleUId } = hero;
    const fightOf = (uuid: string) => Number(stackOf(this.player, uuid).extData?.fight ?? 0);
    const best = new Map<number, string>();
    for (const { uuid, itemId } of stacksOf(this.player)) {
      const piece = tables.find('equipment', 'EquipID', itemId);
      if (!piece || !suits(piece, hero) || !isReadyFor(piece, hero)) continue;
      const worn = wornBy(this.player, hero).find(
        one => tables.row('equipment', 'EquipID', one.equipId).EquipPosition === piece.EquipPosition,
      );
      const held = best.get(piece.EquipPosition);
      if (fightOf(uuid) > Math.max(worn?.fight ?? 0, held ? fightOf(held) : 0)) best.set(piece.EquipPosition, uuid);
    }
    if (best.size) this.ask(PacketID.WS_MSG_EQUIP_PUTON, { roleUId, equipUIds: [...best.values()] });
  }

  protected strengthen({ roleUId }: Hero): void {
    const consumes = stacksOf(this.player)
      .filter(({ type }) => type === ITEM_TYPE.EQUIP_STRONG)
      .map(({ uuid, num }) => ({ equipUId: uuid, num }));
    const [piece] = wornBy(this.player, heroOf(this.player, roleUId));
    if (piece && consumes.length)
      this.attempt(() => this.ask(PacketID.WS_MSG_EQUIP_STRENGTH, { roleUId, equipUId: piece.equipUId, consumes }));
  }

  /** Up to the player's own level, as far as the goods go. */
  protected train(hero: Hero): void {
    while (hero.level < levelOf(this.player) && this.attempt(() => this.askHero(hero, UPGRADE)));
  }

  askHero({ roleUId }: Hero, opt: number, consumeItems: ConsumeItem[] = []): void {
    this.ask(PacketID.WS_MSG_OPT_KNIGHT_INFO, { roleUId, opt, type: 1, consumeItems });
  }

  protected lineUp(): void {
    const strongest = heroesOf(this.player)
      .toSorted((a, b) => heroPower(this.player, b) - heroPower(this.player, a))
      .slice(0, this.teamSize);
    const [team] = strongestTeams(this.player, 1, hero => strongest.includes(hero));
    const posList = team!.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId }));
    this.ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, {
      formation: { id: FORMATION_FID.TRAVEL, subId: 0, teamCount: 1, teamList: [{ posList }] },
    });
  }

  /** False where the server refuses. */
  attempt(ask: () => void): boolean {
    try {
      ask();
      return true;
    } catch (error) {
      if (!(error instanceof Refused)) throw error;
      return false;
    }
  }
}
