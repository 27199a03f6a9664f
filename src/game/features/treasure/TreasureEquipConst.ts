import type { ItemNum } from '#src/game/config/ItemNum';

export const mtreasureEquipConst = {
  TREASURE_EQUIP_LANGKEY: 'TREASURE_EQUIP',
  /** The components that the screens show. */
  TREASURE_EQUIP_UI: {
    MAIN: 'TreasureEquipMainUI',
    ACTIVE_VIEW: 'TreasureEquipActive',
    DETAIL: 'TreasureEquipDetailUI',
    UPGRADE: 'TreasureEquipUpLevelUI',
    RESONANCE: 'ResonanceUI',
    RESONANCE_DETAIL: 'ResonanceDetail',
    TREASURE_DRAW_UI: 'TreasureDrawUI',
    TREASURE_EQUIP_UP_SELECT_UI: 'TreasureEquipUpSelectUI',
    TREASURE_DRAW_RESULT_UI: 'TreasureDrawResultUI',
    TREASURE_DRAW_HELPER_UI: 'TreasureDrawHelperUI',
    TREASURE_UP_TIP: 'TreasureUpTip',
    TREASURE_DRAW_REWARD_PREVIEW: 'DrawRewardPreview',
    TREASURE_PAVILION: 'PavilionUI',
    TREASURE_RESONANCE_DETAIL: 'ResonanceDetail',
    TREASURE_TALENT_DETAIL: 'TalentDetail',
    TREASURE_ITEM_CHALLENGE: 'TreasureItemChallenge',
    TREASURE_ENTRANCE: 'ChallengeEntrance',
    TREASURE_PREVIEW: 'TreasurePreview',
    TREASURE_DRAW_RESULT: 'TreasureDrawResultUI',
    TREASURE_DRAW_ACTIVE_TIP: 'CompTreasureActiveTip',
  },
  TREASURE_CONTROLLER_PAGES: {
    YES: 'yes',
    NO: 'no',
    AWAKEN: 'awake',
    HIDE: 'hide',
    QUALITY_ONE: 'one',
    QUALITY_TWO: 'two',
    QUALITY_THREE: 'three',
    QUALITY_FOUR: 'four',
    QUALITY_FIVE: 'five',
    LEVEL_TRAIN: 'train',
    LEVEL_TRAIN_AND_AWAKE: 'trainAndAwake',
    LEVEL_TRAIN_AND_CHALLENGE: 'trainAndChallenage',
    LEVEL_ALL: 'all',
    AWAKE_NO: 'no',
    AWAKE_YES: 'yes',
    AWAKE_HIDE: 'hide',
    FREE: 'free',
    ITEM: 'item',
    ACTIVE_NORMAL: 'normal',
  },
  /** How many entries of a list fade in. */
  TREASURE_SHOW_NUMS_PER_PAGE: 20,

  /** The area tabs: the area minus 1. */
  TREASURE_MAIN_PAGES: { CENTRAL: 0, SOUTHERN: 1, BASHU: 2, FOREIGN: 3 },
  TREASURE_PAGES: { TREASURE: 0, ATLAS: 1, TALENT: 2, RESONANCE: 3, CHALLENGE: 4 },
  /** Of the growth panel. `NONE` is for an awakened treasure, `NONE2` for one at its top that cannot awaken. */
  TREASURE_EQUIP_UPGRADE_PAGES: { LEVEL: 0, STAR: 1, AWAKE: 2, NONE: 3, NONE2: 4 },
  TREASURE_ACTIVE_PAGES: { ACTIVE: 0, LEVEL: 1, STAR: 2, AWAKE: 3, GET: 4 },

  TREASURE_EQUIP_QUALITY_TYPE: { GREEN: 2, BLUE: 3, PURPLR: 4, YELLOW: 5, PINK: 6, RED: 7 },
  /** By quality, the item that stands for generic fragments: those of any treasure at its full star. */
  TREASURE_EQUIP_FRAGMENT_NORMAL_URL: [3092101, 3092101, 3092101, 3092102, 3092103, 3092104, 3092104, 3092104, 3092104],
  TREASURE_CHALLENGE_START_LEV: 3,

  /** The quality of the first of `TREASURE_AWAKE_SPINES`. */
  TREASURE_AWAKE_QUALITY_MIN: 3,
  TREASURE_AWAKE_SPINES: ['juexingtubiao_lan', 'juexingtubiao_zi', 'juexingtubiao_huan'],
  /** By quality: the activation's entrance, and the loop that follows it. */
  TREASURE_ACTIVE_SPINES_ANI_ONE: ['', '', 'lu1', 'lan1', 'zi1', 'huan1'],
  TREASURE_ACTIVE_SPINES_ANI_TWO: ['', '', 'lu2', 'lan2', 'zi2', 'huan2'],
  TREASURE_WEAPON_TYPE_ICON: ['', 'Z_ty_quan', 'Z_ty_jian', 'Z_ty_dao', 'Z_ty_gun', 'Z_ty_bian', 'Z_ty_gong'],
  TREASURE_CONDITION_ICON: ['', 'Z_ty_di', 'Z_ty_tian', 'Z_ty_shen'],

  TREASURE_RESONANCE_SORT_TYPE: { ACTIVE: 0, COUNT: 1, EFFECT: 2, AREA: 3 },
  TREASURE_RESONANCE_CBX_INDEXS: ['激活状态', '共鸣数量', '共鸣效果', '珍宝地域'],
  /** The group titles of each sort type. */
  TREASURE_RESONANCE_TITLES: [['已激活', '未激活'], ['共鸣数量{0}'], ['共鸣效果{0}'], ['中原', '江南', '巴蜀', '西域']],

  /** Three states of a present, then the same three of a good. */
  TREASURE_GIFT_STATUS: { CAN_GET: 0, GET_OVER: 1, UN_DO: 2, CAN_BUY: 3, BUY_OVER: 4, UN_BUY: 5 },
  TREASURE_GIFT_TYPE: { PRESENTS: 1, GOODS: 2 },

  DRAW_TYPE: { TREASURE: 1, EQUIP: 2, EXQUISITE: 3 },
} as const;

/** The gifts for drawing, and the pavilion's shop. */
export const GIFT_SHOP_TYPE_DRAW = 1;
export const GIFT_SHOP_TYPE_GIFT = 2;

export const TREASURE_AREAS = [1, 2, 3, 4] as const;
export const TREASURE_STATUS = { LACKING: 0, READY: 1, ACTIVE: 2 } as const;
/** What pays an exchange: draws made, or score. */
export const EXCHANGE_TYPE = { DRAW_COUNT: 1, SCORE: 2 } as const;
/** The quick level-up goes to the next multiple of this. */
export const LEVEL_STEP = 5;
/** The columns that count generic fragments, with their qualities. */
export const PATCH_COLUMNS = [
  ['GreenPatch', 2],
  ['BulePatch', 3],
  ['PurplePatch', 4],
  ['YellowPatch', 5],
] as const;

/** With a quality it stands for generic fragments, and the item is only the one to show. */
export type Meterial = readonly [itemId: number, num: number, quality?: number];
/** Pieces by fragment item id, in the order in which they were first picked. */
export type FragmentPick = ReadonlyMap<number, number>;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    TreasureEquipMainModule: {
      showPage?: number;
      /** The area tab. */
      selectIndex?: number;
      /** For the area tabs or the sort box of each page that is refreshed. */
      subPageIndex?: number;
      /** Opens the growth panel of `treasureId`. */
      showTreasure?: boolean;
      treasureId?: number;
    };
    TreasurePavilionModule: {
      /** 0 stands for the page of the previous opening. */
      showPage?: number;
      /** Shows that gift shop alone. */
      shopType?: number;
      subPageIndex?: number;
    };
    TreasureEquipDetailModule: { treasureId: number };
    TreasureEquipUpgradeModule: { treasureId: number; awake: boolean };
    TreasureEquipUpSelectModule: {
      itemNums: number;
      itemQuality: number;
      clickIndex: number;
      /** The growth panel's page. */
      type: number;
      /** What the slot holds already. */
      picked?: FragmentPick;
      callback?: (quality: number, pick: FragmentPick, type: number, clickIndex: number) => void;
    };
    TreasureActiveTipModule: { treasureIds: number | readonly number[] };
    TreasureEquipActivePreviewModule: { treasureId: number; subPageIndex?: number };
    TreasurePreviewModule: { treasureId: number };
    TreasureUpTipModule: { data: readonly string[] };
    TreasureItemChallengeModule: { treasureId: number; subPageIndex?: string };
    TreasureResonanceDetailModule: { resonanceId: number };
    TreasureTalentDetailModule: { talentType: number };
    /** `drawType` is the page, the treasures' if absent, and `selectIndex` a pool to choose. */
    TreasureDrawMainModule: { selectIndex?: number; drawType?: number };
    TreasureResultModule: { drawType: number; list: readonly ItemNum[]; isScoreDraw?: boolean };
    TreasureDrawHelperModule: { drawType: number };
    TreasureDrawIntegrateModule: { drawType: number };
    TreasureDrawRewardPreviewModule: { areaType: number };
  }
}
