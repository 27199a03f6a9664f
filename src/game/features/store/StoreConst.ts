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
  SHOP_TYPE: { NORMAL: 1, RECRUIT: 3, GANG: 301 },
  /** The page that a jump to one of these functions opens. */
  ID_CONFIG: { 6100: 'day', 6200: 'week' } as Readonly<Partial<Record<number, string>>>,
  /** In the player's own store: when they chose to skip the conversion dialog for the day, or 0. */
  ITEM_CONVERT_NOT_OPEN_AGAIN: 'ITEM_CONVERT_NOT_OPEN_AGAIN',
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    StoreFastBuyModule: { shopType: number; itemId: number; buyNum: number };
    StoreMainModule: { storeType?: number; storeId?: number };
  }
}
