import { ITEM_TYPE } from '../config/ItemId';

export const mbagConst = {
  /** Types whose pieces are used up together, `Param1` at a time. */
  ITEM_MERGE_TYPE: [ITEM_TYPE.ITEM_MERGE_NUM_RANDOM] as readonly number[],
  /** Stands for the signs of any hero in a breakthrough's cost. */
  COMMON_HERO_SIGN: 3179999,
} as const;

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    BagItemSourceModule: { itemId: number; num: number };
    /** An item, or a stack of the bag. */
    BagDetailModule: { itemId: number; num?: number; extData?: Record<string, string> };
  }
}
