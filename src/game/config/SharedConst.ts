// Constants that the local server reads too, so this file imports nothing.

/** Hour of the daily reset. */
export const DATA_UPDATE_TIME = 6;

export const FORMATION_FID = {
  NORMAL: 101,
  TRAVEL: 102,
  TOWER: 103,
  KNIGHT_TRIAL: 104,
  WORLD_NPC: 105,
  ARENA_COMBAT: 106,
  ARENA_DEFEND: 107,
  WORLD_BOSS: 108,
  WUJI: 109,
  SWORD_ATTACK: 110,
  SWORD_DEFEND: 111,
} as const;

/** Of a player's name, in characters. */
export const NAME_LIMIT = { MIN: 2, MAX: 6 } as const;

/** Whether a step finished its story event. */
export const COMMON_EVENTFLAG = { NO: 0, YES: 1 } as const;
/** The sides that a hero can be on. A player is on one of the first two. */
export const CAMP = { ALL: 0, HONEST: 1, EVIL: 2, NEUTRAL: 3, QUNHAO: 4 } as const;
