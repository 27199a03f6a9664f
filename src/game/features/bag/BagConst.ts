import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemListInfo } from '#src/gen/messages';

export const mbagConst = {
  LANG_KEY: 'BAG',
  /** Followed by an item id or an item type, these name the events of single stacks. */
  PROPERTY_ITEM: 'ITEM',
  PROPERTY_ITEM_TYPE: 'ITEM_TYPE',
  /** The modes of the detail panels: buy dialog, stack of the bag, read-only. */
  BAG_TYPE: { STORE: 0, PACKAGE: 1, DETAILS: 'details' },
  /** The column `BagType`: the tab that an item lies under. */
  PROP_TYPE: { All: 0, Prop: 1, Material: 2, Equip: 3, RareBook: 4, Special: 5, SOUL_JADE: 6, Role: 15 },
  /** The operations of the item detail panel, numbered like the column `ButtonLabel`. */
  ITEM_OP_TYPE: { USE: 1, MERGE: 2, SPLIT: 3, OPEN_USE: 4, NUM_MERGE: 5, BOX: 6, RESOURCE: 7 },
  /** How many materials a recipe takes that has a panel of its own. */
  MERGE_UI_MIN_MAX: { MIN: 2, MAX: 5 },
  /** The column `IsBatch`. */
  ITEM_CAN_MULT_OP: { NO: 0, YES: 1 },
  BAG_BOX_UI_TYPE: { NORMAL: 0, RANDOM: 1, OPTIONAL: 2 },
  BAG_BOX_PAGE_CONTROLLER_STATE: { RANDOM: 'yes', OPTIONAL: 'no', NORMAL: 'normal', PREVIEW: 'preview' },
  /** Pictures of the package Loading: an unselected and a selected tab. */
  BAG_RES_IMG: { BAG_BTN_ICON: { WXZ: 'T_ej_tab1', XZ: 'T_ej_tab2' } },
  USE_GOODS_NUM_MIN: 1,
  /** Types whose pieces are used up together, `Param1` at a time. */
  ITEM_MERGE_TYPE: [ITEM_TYPE.ITEM_MERGE_NUM_RANDOM] as readonly number[],
  /** Stands for the signs of any hero in a breakthrough's cost. */
  COMMON_HERO_SIGN: 3179999,
  /** Pays for recharge offers. */
  RECHARGE_CARD: 3019901,

  PACKAGE_TYPE: { ALL: 0, DAO_JU: 1, ZHUANG_BEI: 2, MI_JI: 3, TE_SU: 4 },
  maxNum: 999,
  EVENT: { ITEM_REFRESH: 'ITEM_REFRESH' },
  ITEM_IN_ROLE: new Set<number>([ITEM_ID.SILVER, ITEM_ID.INGOT, ITEM_ID.POPULARITY, ITEM_ID.MORAL]),
  SLIDERVIEW_ACTION: { SUB: 'sub', ADD: 'add' },
  TREASUER_ITEM_IMG: { PKG: 'Icon', ICONS: ['Icon_SiBao_1', 'Icon_SiBao_2', 'Icon_SiBao_3', 'Icon_SiBao_4'] },
  NO: 'no',
  YES: 'yes',
} as const;

/** The item types that open in the box panel. */
export const BOX_TYPES: readonly number[] = [
  ITEM_TYPE.RANDOM_TREASURE_BOX,
  ITEM_TYPE.OPTIONAL_TREASURE_BOX,
  ITEM_TYPE.PRE_CAMP_BOX,
  ITEM_TYPE.OPTIONAL_FRAG_BOX,
];

/** Levels and stars of a piece: numbers for equipment in the bag, texts as the server sends them otherwise. */
export type ItemExtData = Record<string, string | number>;

/** A stack in the bag: the server's record with its item row. */
export interface BagStack extends Omit<ItemListInfo, 'extData'> {
  extData: ItemExtData;
  cfg: Row<'item'>;
  ItemQuality: number;
}

/** What a detail panel is opened with. A `BagStack` fits. */
export interface ItemDetailData {
  itemId: number;
  /** The count to show; the count owned where absent. */
  num?: number | null;
  uuid?: string;
  extData?: ItemExtData;
  /** One of `BAG_TYPE`. A stack has its item type here, which means `PACKAGE`. */
  type?: number | 'details';

  // For `BAG_TYPE.STORE` only.
  payMaxNum?: number;
  /** The shop's row; its `Price` wins over `price`. */
  itemData?: { Price?: number; ShopType?: number };
  /** Items in one purchase. */
  showNum?: number;
  moneyId?: number;
  price?: number;
  /** Bought today, and the daily maximum. */
  limit?: { min: number; max: number };
  /** Called once when the player confirms and can pay. The seller sends the purchase. */
  clickCallback?: (count: number) => void;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    BagDetailModule: ItemDetailData;
    /** `isBtnVisible` is set for a piece that somebody else linked. */
    BagEquipModule: ItemDetailData & { isBtnVisible?: boolean };
    BagSoulJadeModule: ItemDetailData;
    BagSkillBookModule: ItemDetailData;
    /** Without `uuid` it is a read-only preview. */
    BagBoxDetailModule: Pick<ItemDetailData, 'itemId' | 'num' | 'uuid'>;
    BagItemSourceModule: { itemId: number; num: number; source: readonly number[] };
    /** `consume` runs once the server has converted. */
    ItemConvertModule: { totalCost: number; consume?: () => void; frmoItemType: number; toItemType: number };
    PropMergeModule: { toItemId: number };
    TreasureMapMergeModule: { toItemId: number };
    /** `roleUId` is empty for a piece in the bag. */
    TreasureMapEquipModule: { roleUId: string; equipUId: string; isAscension: true };
  }
}
