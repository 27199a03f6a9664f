// What client and server agree on about fights. The local server imports this file, so it must not load the engine.
import { FORMATION_FID } from '#src/game/config/SharedConst';

/** The `result` of a won fight or bout. */
export const WIN_STATE = 1;

export const FIGHT_TYPE = {
  NORMAL: 0,
  EVENT: 1,
  KNIGHT_SKILL_BREAK: 2,
  TOWER_MAIN: 3,
  TOWER_DRAGON: 4,
  TOWER_TIGER: 5,
  TOWER_FINCH: 6,
  TOWER_BASALTIC: 7,
  KNIGHT_TRIAL: 8,
  WORLD_NPC: 9,
  ARENA_COMBAT: 12,
  ARENA_DEFEND: 13,
  WORLD_BOSS: 14,
  WORLD_BOSS_SNATCH: 15,
  WUJI: 16,
  CLOUD: 17,
  PEAK_RECORD: 18,
  SWORD_ATTACK: 19,
  SWORD_DEFEND: 20,
} as const;

/** The saved line-up that each type of fight uses; the cloud space and peak records have none. */
export const FIGHT_TYPE_2_FID: Readonly<Partial<Record<number, number>>> = {
  [FIGHT_TYPE.NORMAL]: FORMATION_FID.NORMAL,
  [FIGHT_TYPE.EVENT]: FORMATION_FID.TRAVEL,
  [FIGHT_TYPE.KNIGHT_SKILL_BREAK]: FORMATION_FID.NORMAL,
  [FIGHT_TYPE.TOWER_MAIN]: FORMATION_FID.TOWER,
  [FIGHT_TYPE.TOWER_DRAGON]: FORMATION_FID.TOWER,
  [FIGHT_TYPE.TOWER_TIGER]: FORMATION_FID.TOWER,
  [FIGHT_TYPE.TOWER_FINCH]: FORMATION_FID.TOWER,
  [FIGHT_TYPE.TOWER_BASALTIC]: FORMATION_FID.TOWER,
  [FIGHT_TYPE.KNIGHT_TRIAL]: FORMATION_FID.KNIGHT_TRIAL,
  [FIGHT_TYPE.WORLD_NPC]: FORMATION_FID.WORLD_NPC,
  [FIGHT_TYPE.ARENA_COMBAT]: FORMATION_FID.ARENA_COMBAT,
  [FIGHT_TYPE.ARENA_DEFEND]: FORMATION_FID.ARENA_DEFEND,
  [FIGHT_TYPE.WORLD_BOSS]: FORMATION_FID.WORLD_BOSS,
  [FIGHT_TYPE.WORLD_BOSS_SNATCH]: FORMATION_FID.WORLD_BOSS,
  [FIGHT_TYPE.WUJI]: FORMATION_FID.WUJI,
  [FIGHT_TYPE.SWORD_ATTACK]: FORMATION_FID.SWORD_ATTACK,
  [FIGHT_TYPE.SWORD_DEFEND]: FORMATION_FID.SWORD_DEFEND,
};

/** The rows of `role_positionattribute`. */
const [ROAD, DUEL, TOWER] = [1, 2, 3];
const { ARENA_COMBAT, ARENA_DEFEND, WORLD_BOSS_SNATCH, PEAK_RECORD, SWORD_ATTACK, SWORD_DEFEND } = FIGHT_TYPE;
const DUELS: readonly number[] = [
  ARENA_COMBAT,
  ARENA_DEFEND,
  WORLD_BOSS_SNATCH,
  PEAK_RECORD,
  SWORD_ATTACK,
  SWORD_DEFEND,
];

/** The formation whose places count in a fight. */
export function formationIdOf(fightType: number): number {
  if (DUELS.includes(fightType)) return DUEL;
  return fightType >= FIGHT_TYPE.TOWER_MAIN && fightType <= FIGHT_TYPE.TOWER_BASALTIC ? TOWER : ROAD;
}

/** The same for a line-up that is edited outside any fight. */
export function formationIdOfLineup(fid: number): number {
  const fightType = Object.keys(FIGHT_TYPE_2_FID).find(type => FIGHT_TYPE_2_FID[Number(type)] === fid);
  return formationIdOf(Number(fightType));
}

export const FIGHT_EVENT = {
  USE_SKILL: 1,
  DROP_BLOOD: 2,
  DIE: 3,
  FIGHT_BACK: 4,
  DODGE: 5,
  COMBO: 6,
  CHOP: 7,
  GET_BUFF: 8,
  SYNC_BUFF: 9,
  ATTRIBUTE_CHANGE: 10,
  REMOVE_BUFF: 11,
  EXTRA_DROP_BLOOD: 12,
  ACUPUNCTURE: 13,
  DYING: 14,
  WEAPON_BLOOD: 15,
  BREAK_UP: 16,
  IMMUNITY: 17,
} as const;
