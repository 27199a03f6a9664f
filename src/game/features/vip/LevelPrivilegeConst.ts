export const mlevelPriConst = {
  /** What privileges raise or allow. */
  LVEL_PRIVILEGE_TYPE: { HANGUP_TIME: 1, UPGRADEALL: 7 },
} as const;
