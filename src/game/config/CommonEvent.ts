/** Events that cross features; none carries data. */
export const mcommonEvent = {
  FORMATION_SC: 'FORMATION_SC',
  FORMATION_LIST_SC: 'FORMATION_LIST_SC',
  DAY_DATA_REFRESH: 'DAY_DATA_REFRESH',
  DAY_DATA_SEC_UP: 'DAY_DATA_SEC_UP',
  GM_EVENT: { GM_SC: 'GM_SC' },
  ACT_LIMIT_REFRESH: 'ACT_LIMIT_REFRESH',
} as const;
