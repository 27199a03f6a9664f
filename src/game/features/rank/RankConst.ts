export const mrankConst = {
  /** The boards that the code names. */
  RANK_ID: {
    TOWER_MAIN: 202,
    TOWER_DRAGON: 203,
    TOWER_TIGER: 204,
    TOWER_FINCH: 205,
    TOWER_BASALTIC: 206,
    ARENA: 208,
    CLOUD_SPACE: 209,
    KNIGHT_TRIAL_BOSS1: 211,
    KNIGHT_TRIAL_BOSS2: 212,
    KNIGHT_TRIAL_BOSS3: 213,
    KNIGHT_TRIAL_BOSS4: 214,
    KNIGHT_TRIAL_BOSS5: 215,
    WUJI: 220,
  },
} as const;
