export const mauctionConst = {
  /** The guild's house, and that of all. */
  AUCTION_TYPE: { AUCTION_BP: 0, AUCTION_SJ: 1 },
} as const;
