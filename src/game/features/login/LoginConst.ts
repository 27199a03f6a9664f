export const mloginConst = {
  SERVER_STATUS: { MAINTENANCE: 2, NORMAL: 1 },
  SERVER_RECOMMEND_STATUS: { FULL: 0, ADVICE: 1 },
  /** Why the player is renamed. */
  NAME_CS_TYPE: { NORMALE: 0, TASK: 1 },
  ACCOMPANYGIF_ANI_NAME: { PLAY1: 'play1', PLAY2: 'play2', PLAY3: 'play3', PLAY4: 'play4' },
  MONSTER_NAME: { ACCP_BTN_ANI: 'AccpBtnAni', ACCP_LIGHT: 'AccpLight' },
} as const;
