export const AuctionEvent = {
  /** The open lots have changed. */
  AUCTION_LOT_INFO: 'AUCTION_LOT_INFO',
  AUCTION_RECORD: 'AUCTION_RECORD',
} as const;
