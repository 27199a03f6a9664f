export const AuctionEvent = {
  /** The open lots have changed. */
  AUCTION_LOT_INFO: 'AUCTION_LOT_INFO',
  AUCTION_RECORD: 'AUCTION_RECORD',
  /** A house has opened or closed. */
  AUCTION_HOURS: 'AUCTION_HOURS',
} as const;
