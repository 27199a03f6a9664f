export const mstoreConst = {
  LANG_KEY: 'STORE',
  /** The modes of the shop screen. `STORE_HUASAHN` is also the shop type of the tournament's shop. */
  STORE_TYPE: {
    STORE: 0,
    STORE_ASSIGN: 1,
    STORE_HUASAHN: 7,
    STORE_NPC: 9,
    STORE_MAZE: 10,
    STORE_GANG: 11,
    STORE_TIANJI: 12,
  },
  /** `REFRESH_SHOP` is the market; `TIANJI` is the first tier of the title shop, and the others follow it. */
  SHOP_TYPE: { REFRESH_SHOP: 0, NORMAL: 1, TOWER: 2, RECRUIT: 3, KNIGHT_TRIA: 5, ARENA: 6, GANG: 301, TIANJI: 401 },
  /** Also the pages of a goods cell. `NOT_SELL` is for the other camp only, `SELL_XIN` sold out. */
  ITEM_STATUS: { NOT_SELL: 'notSell', CAL_SELL: 'canSell', SELL_XIN: 'sellXin' },
  /** The page that a jump to one of these functions opens. */
  ID_CONFIG: { 6100: 'day', 6200: 'week' } as Readonly<Partial<Record<number, string>>>,

  // Keys of the player's own store.
  /** The auto-buy settings, by shop type. */
  STORE_AUTO_BUY_TYPE: { 0: 'STORE' } as Readonly<Partial<Record<number, string>>>,
  /** Followed by shop type, "_" and item id: when they chose to skip quick buy for the day, or 0. */
  FAST_BUY_ITEM: 'fastBuyItem_',
  /** When they chose to skip the conversion dialog for the day, or 0. */
  ITEM_CONVERT_NOT_OPEN_AGAIN: 'ITEM_CONVERT_NOT_OPEN_AGAIN',
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    StoreMainModule: {
      /** One of `STORE_TYPE`; `STORE` where absent. */
      storeType?: number;
      /** `STORE_ASSIGN`: the shop type to select. */
      storeId?: number;
      /** `STORE_NPC` and `STORE_MAZE`: whose shop it is. */
      npcId?: number;
      /** `STORE_NPC`: the chat option that opened it. */
      optionId?: number;
      /** `STORE_MAZE`: the merchant's shop type, the request for the goods, and the purchase. */
      shopType?: number;
      reqFunc?: () => void;
      buyFunc?: (shopId: number, num: number) => void;
    };
    StoreTipModule: { ShopType: number };
    StoreValuableItemTipModule: { ShopType: number; sureCallBack?: () => void };
    StoreAutoBuySetModule: { ShopType: number };
    StoreFastBuyModule: { shopType: number; itemId: number; buyNum: number };
    GangStoreHelpModule: { ShopType: number };
  }
}
