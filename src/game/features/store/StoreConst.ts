export const mstoreConst = {
  /** What the shop screen opens on. */
  STORE_TYPE: {
    STORE: 0,
    STORE_ASSIGN: 1,
    STORE_HUASAHN: 7,
    STORE_NPC: 9,
    STORE_MAZE: 10,
    STORE_GANG: 11,
    STORE_TIANJI: 12,
  },
  SHOP_TYPE: { NORMAL: 1 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    StoreFastBuyModule: { shopType: number; itemId: number; buyNum: number };
    StoreMainModule: { storeType?: number; storeId?: number };
  }
}
