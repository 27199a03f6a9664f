export const mauctionConst = {
  /** The guild's house, and that of all. */
  AUCTION_TYPE: { AUCTION_BP: 0, AUCTION_SJ: 1 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** 0 is the guild's auction house, 1 the server's. */
    AuctionMainModule: { index?: number };
  }
}
