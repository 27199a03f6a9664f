export const mloginConst = {
  SERVER_STATUS: { MAINTENANCE: 2, NORMAL: 1 },
  SERVER_RECOMMEND_STATUS: { FULL: 0, ADVICE: 1 },
  /** Where a signature is kept until the server has taken it. */
  SIGN_DRAFT: 'signature',
  /** Why the player is renamed. */
  NAME_CS_TYPE: { NORMALE: 0, TASK: 1 },
  ACCOMPANYGIF_ANI_NAME: { PLAY1: 'play1', PLAY2: 'play2', PLAY3: 'play3', PLAY4: 'play4' },
  MONSTER_NAME: { ACCP_BTN_ANI: 'AccpBtnAni', ACCP_LIGHT: 'AccpLight' },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** What the player has typed already. */
    RegisterModule: { account?: string; password?: string };
  }
}
