export const mfunctionUnlockConst = {
  /** The column `UnlockShow`: how a button looks while its function is locked. */
  UNLOCK_SHOW_TYPE: { NOT_VISIBLE: 1, WITH_LOCK: 2 },
  /** Functions that the code names. */
  FUNC_ID: {
    JUNTO: 2006,
    DRAW: 2102,
    AUCTION_JUNTO: 2109,
    AUCTION_WORLD: 2110,
    CLOUD_SAPCE: 2113,
    TRAVEL: 3001,
    TRAVEL_HANGUP: 4006,
    TOWER_MAIN: 4011,
    TOWER_DRAGON: 4012,
    TOWER_TIGER: 4013,
    TOWER_FINCH: 4014,
    TOWER_BASALTIC: 4015,
    CHAT_FULL_UI: 4037,
    JUNTO_FA_RED: 4038,
    JUNTO_GRAB_RED: 4040,
    JUNTO_LOOK_RED: 4041,
    RES_INSTANCE: 4060,
    PEAK_MAIN: 4201,
    SWORD_MIAN: 4203,
    EQUIP_DRAW: 6802,
    EXQUISITE_DRAW: 6803,
  },
} as const;
