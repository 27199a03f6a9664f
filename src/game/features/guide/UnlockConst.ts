/** What an unlock condition counts. */
export const UNLOCK_TYPE = {
  DEFAULT_OPEN: 0,
  SERVER_START: 1000,
  PRESTIGE_LEVEL: 1001,
  TRAVEL_NODE: 1002,
  TOWER_LEVEL: 1003,
  KNIGHT_LEVEL: 1004,
  BRANCH_LINE: 1005,
  OVER_AFFAIR: 1008,
  WORLD_NPC_FAVLV: 1021,
  KNIGHT_LAYER: 1027,
  TREASURE_DRAW_TIMES: 1055,
  JUNTO_LEVEL: 1081,
  ROLE_ARENA_LV: 1216,
  CLOUDSAPCE_MAX_LAYER: 1217,
} as const;

export const munlockConst = { UNLOCK_TYPE };

/** An id and a value that it must reach; id 0 stands for any. */
export type UnlockPair = readonly number[];

/** One condition of a set. */
export interface UnlockCfgData {
  unlockType: number;
  unlockProgress: number;
  unlockParam?: readonly UnlockPair[];
}
