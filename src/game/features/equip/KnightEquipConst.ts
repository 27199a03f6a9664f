import type { EvolEquipSC, UpStarEquipSC } from '#src/gen/messages';

export const mknightEquipConst = {
  /** The six slots, in the order in which they are shown; the column `EquipPosition`. */
  POS_TYPE: { WEAPON: 1, CLOTHES: 2, SHOE: 3, CUFF: 4, TROUSERS: 5, EXCLUSIVE: 6 },
  POS_NAME: { 1: '武器', 2: '衣服', 3: '鞋子', 4: '护腕', 5: '裤子', 6: '专属' } as Readonly<Record<number, string>>,
  /** 1 to 6 are heroes' weapon series, 101 to 103 their locations; 0 fits everybody. */
  WEAPON_TYPE: {
    NORMAL: 0,
    PUNCH: 1,
    SWORDS: 2,
    KNIVES: 3,
    STICKS: 4,
    WHIPS: 5,
    BOWS: 6,
    DEFENSE: 101,
    ASSISTANT: 102,
    ATTACK: 103,
  },
  WEAPON_TYPE_NAME: {
    0: '通用',
    1: '拳',
    2: '剑',
    3: '刀',
    4: '棍',
    5: '鞭',
    6: '弓',
    101: '厚铠',
    102: '布衣',
    103: '皮甲',
  } as Readonly<Record<number, string>>,
  TAKE_OFF_TYPE: { ONE: 0, ALL: 1 },
  RESONATE_TYPE: { STRONG: 1, UP_STAR: 2 },
  NO_EFFECT_SUIT: 0,
  STAR_NUMS: 5,
  /** The colours of stars. */
  EQUIP_QUELITY_INDEX: { DEFAULT: 0, GRAY: 1, GREEN: 2, BLUE: 3, PURPLE: 4, YELLOW: 5, PINK: 6, RED: 7 },
  /** Red, green and blue of a tier's texts. */
  EQUIP_QUELITY_COLOR: {
    0: [0, 0, 0],
    1: [140, 136, 126],
    2: [180, 225, 166],
    3: [164, 226, 242],
    4: [190, 170, 230],
    5: [231, 221, 145],
    6: [243, 182, 142],
    7: [241, 172, 172],
  },
  /** The tier that begins with that many stars. */
  QUIP_QUELITY_SECTION: { 0: 2, 5: 3, 10: 4, 15: 5, 20: 6, 25: 7, 30: 7 } as Readonly<Record<number, number>>,
  /** Equipment whose maximum stars do not exceed this cannot be starred. */
  NO_STAR_LV_MAX: 0,
  /** Five stars of one colour make a tier: its first and last count. */
  EQUIP_QUELITY_INDEXICON: {
    2: [0, 4],
    3: [5, 9],
    4: [10, 14],
    5: [15, 19],
    6: [20, 24],
    7: [25, 29],
    8: [30, 34],
  } as Readonly<Record<number, readonly [number, number]>>,
  /** Pictures of the package "Icon" by colour. */
  EQUIP_QUELITY_ICON: {
    1: 'T_icon_star_grey',
    2: 'T_icon_star_green',
    3: 'T_icon_star_blue',
    4: 'T_icon_star_purple',
    5: 'T_icon_star_yellow',
    6: 'T_icon_star_orange',
    7: 'T_icon_star_red',
  } as Readonly<Record<number, string>>,
} as const;

export const EQUIP_SLOTS = [1, 2, 3, 4, 5, 6] as const;
/** The value of 100% for chances such as `upStarRate`. */
export const CERTAIN = 10_000;

type WornPiece = { roleUId: string; equipUId: string };

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    EquipPutonModule: { roleUId: string; posType: number; roleId?: number; equipUId?: string };
    EquipDetailModule: WornPiece;
    EquipStrongModule: WornPiece;
    EquipUpStarModule: WornPiece;
    EquipResonateModule: { roleUId: string };
    EquipUpStarSuccessModule: { upInfo: UpStarEquipSC; isStar: true } | { upInfo: EvolEquipSC; isStar: false };
    /** Chooses pieces from the bag as materials. */
    EquipUpSelectModule: {
      clickIndex: number;
      itemQuality: number;
      isAscension: boolean;
      itemNums: number;
      roleUId: string;
      equipUId: string;
      isBag?: boolean;
      /** Called as it closes. Both maps are by stack uuid, in the order of choice; the receiver may clear `selection`. */
      callback: (
        itemQuality: number,
        selection: Map<string, number>,
        exp: number,
        clickIndex: number,
        itemIds: ReadonlyMap<string, number>,
      ) => void;
    };
  }
}
