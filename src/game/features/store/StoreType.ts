import type { Row } from '#src/game/config/GameCfg';
import type { mstoreConst } from './StoreConst';

export const NOT_NEXT_UNLOCK = 0;
/** The column `Mark`. Both count as valuable; only the first lights red dots. */
export const STORE_MARK_1 = 1;
export const STORE_MARK_2 = 2;

export type ItemStatus = (typeof mstoreConst.ITEM_STATUS)[keyof typeof mstoreConst.ITEM_STATUS];

/** A goods row with the player's state. There is one for each row, shared by all views. */
export interface StoreItemData extends Row<'shop'> {
  itemStatus: ItemStatus;
  isRedDot: boolean;
  /** Purchases left. */
  currentNumber: number;
}

/** One shop as it is shown. */
export interface StoreTypeData {
  typeData: Row<'shop_type'>;
  itemArray: StoreItemData[];
  /** Server time of the next restock; for the market, of the next free refresh. */
  replenishmentTime: number;
  nextUnlock: number;
  isSelect: boolean;
  isRedDot: boolean;
  freeRefreshTimes: number;
}

export interface AutoBuySetData {
  /** Goods ids, in the order of selection. */
  selectItems: number[];
  /** The box that selects all goods priced in coins. */
  filterByGold: boolean;
  filterByIngot: boolean;
  filterByDiscount: boolean;
  isOpenAutoBuy: boolean;
}
