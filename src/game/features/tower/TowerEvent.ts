export const mtowerEvent = {
  TOWER_INFO: 'TOWER_INFO',
  /** With the tower's claimed stages, as the server lists them. */
  TOWER_PERIOD_REWGETED: 'TOWER_PERIOD_REWGETED',
  /** The same after a claim, with the server's message. */
  TOWER_PERIOD_GETREW: 'TOWER_PERIOD_GETREW',
  TOWER_GIFT_INFO: 'TOWER_GIFT_INFO',
} as const;
