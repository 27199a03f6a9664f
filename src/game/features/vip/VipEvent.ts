export const mvipEvent = {
  /** The level is known, or has risen. */
  VIP_EXP: 'VIP_EXP',
  /** A level's gift was taken. */
  BUY_GIFT: 'BUY_GIFT',
} as const;
