/** What an unlock condition counts. */
export const UNLOCK_TYPE = { DEFAULT_OPEN: 0, SERVER_START: 1000, PRESTIGE_LEVEL: 1001 } as const;

export const munlockConst = { UNLOCK_TYPE };
