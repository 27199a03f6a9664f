import { ITEM_TYPE } from '#src/game/config/ItemId';

export const mbagConst = {
  /** Followed by the item's id: names the event of one item's stacks. */
  PROPERTY_ITEM: 'ITEM',
  /** The column `BagType`: the tab that an item lies under. */
  PROP_TYPE: { All: 0, Prop: 1, Material: 2, Equip: 3, RareBook: 4, Special: 5, SOUL_JADE: 6, Role: 15 },
  /** How many materials a recipe takes that has a panel of its own. */
  MERGE_UI_MIN_MAX: { MIN: 2, MAX: 5 },
  /** Types whose pieces are used up together, `Param1` at a time. */
  ITEM_MERGE_TYPE: [ITEM_TYPE.ITEM_MERGE_NUM_RANDOM] as readonly number[],
  /** Stands for the signs of any hero in a breakthrough's cost. */
  COMMON_HERO_SIGN: 3179999,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    BagBoxDetailModule: { itemId: number };
    BagItemSourceModule: { itemId: number; num: number };
    /** An item, or a stack of the bag. */
    BagDetailModule: { itemId: number; num?: number; extData?: Record<string, string> };
  }
}
