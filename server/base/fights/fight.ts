import { FIGHT_TYPE, FIGHT_TYPE_2_FID, formationIdOf, WIN_STATE } from '#src/game/features/battle/FightConst';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FightRecordBaseInfo, FightSC, TeamFightProcess } from '#src/gen/fields';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { Random } from '../../core/Random';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { assistantPlaces, teamsOf } from '../lineups';
import { Combatant } from './Combatant';
import { factionBonuses, lineupBonus } from './lineupBonus';
import { type BoutRules, playBout } from './playBout';
import { addAssistants, type Fighter, missionSide, playerSide, type Side } from './sides';

export interface FightRules {
  /** A `FIGHT_TYPE`. */
  type: number;
  missionId?: number;
  /** Of each bout, 20 by default. A challenger who has not won by then has lost. */
  maxRounds?: number;
}

export interface Bout {
  won: boolean;
  rounds: number;
  /** Challengers and defenders as the bout left them. */
  a: Combatant[];
  b: Combatant[];
}

export interface Fight {
  /** For the reply. The mode fills in `rewardList`. */
  info: FightSC;
  /** Whether the challenger won more than half of the bouts. */
  won: boolean;
  bouts: Bout[];
}

declare module '../../core/Feature' {
  interface Deeds {
    /** Before the reply is sent, so a listener may add to `fight.info`, as skills do with their experience. */
    fought: { type: number; fight: Fight };
  }
}

const MAX_ROUNDS = 20;
const LOSE_STATE = 2;
const [CHALLENGER, DEFENDER] = [1, 2];

/** Changes nothing, the sides included: the same arguments give the same fight. Team meets team in their order. */
export function fight(
  a: Side,
  b: Side,
  { type, seed, missionId = 0, maxRounds = MAX_ROUNDS }: FightRules & { seed: number },
): Fight {
  const rules = { maxRounds, random: new Random({ seed }) };
  const count = Math.max(1, a.teams.length, b.teams.length);
  const played = Array.from({ length: count }, (_, i) => meet(a, b, i, type, rules));
  const bouts = played.map(({ bout }) => bout);
  const won = bouts.filter(bout => bout.won).length * 2 > count;
  const fallen = bouts.flatMap(bout => bout.a).filter(one => !one.hp).length;
  const info: FightSC = {
    idA: a.id,
    nameA: a.name,
    idB: b.id,
    nameB: b.name,
    missionId,
    result: { result: state(won), star: won ? Math.max(1, 3 - fallen) : 0 },
    processList: played.map(({ process }) => process),
    fightRecordList: [record(a, 'a', won, bouts), record(b, 'b', !won, bouts)],
  };
  return { info, won, bouts };
}

/** A fight that the player starts: seeded by the player's chance, and announced as a deed. */
export function challenge(player: Player, own: Side, foe: Side, rules: FightRules): Fight {
  if (!own.teams.some(team => team.length)) refuse('先派一位侠客上阵');
  const result = fight(own, foe, { ...rules, seed: player.random.seed() });
  player.did('fought', { type: rules.type, fight: result });
  return result;
}

/** The player's saved line-up for that type of fight, with the mission's helpers, against the mission's foes. */
export function challengeMission(player: Player, type: number, missionId: number, subId = 0): Fight {
  return challenge(player, ...missionSides(player, type, missionId, subId), { type, missionId });
}

function missionSides(player: Player, type: number, missionId: number, subId = 0): [Side, Side] {
  const foe = missionSide(missionId);
  const lineup = [player, FIGHT_TYPE_2_FID[type] ?? FORMATION_FID.NORMAL, subId, foe.teams.length] as const;
  const own = playerSide(player, teamsOf(...lineup));
  addAssistants(own, missionId, assistantPlaces(...lineup));
  return [own, foe];
}

const state = (won: boolean): number => (won ? WIN_STATE : LOSE_STATE);

function meet(
  sideA: Side,
  sideB: Side,
  index: number,
  type: number,
  rules: BoutRules,
): { bout: Bout; process: TeamFightProcess } {
  const [teamA, teamB] = [sideA.teams[index] ?? [], sideB.teams[index] ?? []];
  // Foes get no bonus: they are as strong as their row says.
  const bonus = (side: Side, one: Fighter) => (side.monId ? [] : lineupBonus(one, side.teams[index]!, type));
  const a = teamA.map(one => new Combatant(one, CHALLENGER, one.roleUId, bonus(sideA, one)));
  // The same hero can stand on both sides, as in a fight against one's own line-up.
  const uidOf = ({ roleUId }: Fighter) => roleUId + (a.some(one => one.uid === roleUId) ? '_b' : '');
  const b = teamB.map(one => new Combatant(one, DEFENDER, uidOf(one), bonus(sideB, one)));
  const atStart = ({ fighter: { roleId, level, breakLv, quality, pos }, uid, side, hp, hpMax }: Combatant) => ({
    roleUId: uid,
    roleId,
    level,
    breakLv,
    quality,
    pos,
    side,
    hp,
    hpMax,
  });
  const [rolesA, rolesB] = [a, b].map(team => team.filter(one => !one.isDead).map(atStart));
  const played = playBout([...a, ...b], rules);
  const totalData = [...a, ...b].map(one => ({ roleUId: one.uid, harm: one.dealt, recovery: one.healed }));
  const won = a.some(one => one.hp > 0) && b.every(one => !one.hp);
  const bonuses = { fmtId: formationIdOf(type), factAttrId: factionBonuses(teamA).map(row => row.FactionsAttributeID) };
  const process = { rolesA, rolesB, ...played, totalData, ...bonuses };
  return { bout: { won, rounds: played.roundList.length, a, b }, process };
}

function record(side: Side, key: 'a' | 'b', won: boolean, bouts: readonly Bout[]): FightRecordBaseInfo {
  const { id, name, monId, personal, title, camp } = side;
  const who = ({ roleId, level, breakLv, pos }: Fighter) => ({ roleCfgId: roleId, level, breakLv, pos });
  return {
    win: state(won),
    playerId: id,
    name,
    monId,
    personal,
    title,
    camp,
    teamWins: bouts.map(bout => state(bout.won === (key === 'a'))),
    teamRecountDataList: bouts.map(bout => ({
      recountDataList: bout[key].map(one => ({
        ...who(one.fighter),
        hurt: one.dealt,
        cure: one.healed,
        damage: one.taken,
      })),
    })),
    teamKnightInfo: bouts.map(bout => ({
      roleListInfo: bout[key].map(({ fighter, hp }) => ({
        ...who(fighter),
        // Without the plain blow, which has no preview.
        skillList: fighter.skills.slice(1),
        equipmentList: fighter.equipment,
        isDead: Number(!hp),
      })),
    })),
  };
}

export const feature: Feature = {
  gm: {
    /** Anybody may send this, so it is no deed and earns nothing. */
    fightTest2(player, id) {
      const missionId = (tables.find('mission', 'MissionID', id) ?? refuse('没有这一场')).MissionID;
      const type = FIGHT_TYPE.NORMAL;
      const { info } = fight(...missionSides(player, type, missionId), { type, missionId, seed: player.random.seed() });
      player.push(PacketID.WS_MSG_FIGHT_INFO, info);
    },
  },
};
