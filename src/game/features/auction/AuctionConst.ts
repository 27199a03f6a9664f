export const mauctionConst = {
  /** The guild's auction house and the server-wide one. */
  AUCTION_TYPE: { AUCTION_BP: 0, AUCTION_SJ: 1 },
  /** Their rows in `auction_base`. */
  AUCTION_ID: { AUCTION_BP_ID: 102, AUCTION_SJ_ID: 103 },
  /** On show, taking bids, ended. */
  AUCTION_LOT_TIME_STATE: { SHOW: 0, LOT: 1, OUT: 2 },
  /** Pictures of the package Common, for a tab that is not selected and one that is. */
  AUCTION_RES_IMG: { AUCTION_BTN_ICON: { WXZ: 'T_yj_pmh_btn2', XZ: 'T_yj_pmh_btn1' } },
  MOST_RECORDS: 100,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** 0 is the guild's auction house, 1 the server's. It opens at the lot, if that is still there. */
    AuctionMainModule: { index?: number; lotId?: number };
  }
}
