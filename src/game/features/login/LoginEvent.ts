/** Fired on `LoginLogic`, without data. */
export const mloginEvent = {
  /** The config tables are there. */
  CFG_BIN_INITED: 'CFG_BIN_INITED',
  /** The account login succeeded. */
  LOGIN_API_SUCC: 'LOGIN_API_SUCC',
  /** The game server login succeeded. */
  LOGIN_GAME_SUCC: 'LOGIN_GAME_SUCC',
} as const;
