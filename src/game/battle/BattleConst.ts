export const mbattleConst = {
  /** Places of a line-up, and of the helpers beside it. */
  ROLE_NUM_MAX: 7,
  CONFIG_ASSIST_NUM_MAX: 7,
} as const;
