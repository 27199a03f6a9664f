export const mmysteryCelebrationConst = {
  /** Also the pages of the screen's controller. */
  PANEL_INDEX: { NULL: -1, CELEBRATION: 0, EXCHANGE: 1, GIFT: 2 },
  cellWidth: 125,
  cellHeight: 125,
} as const;
