import type { EvolEquipSC, RoleInfoSC } from '#src/gen/messages';

export const mknightEquipConst = {
  /** The six slots, in the order in which they are shown; the column `EquipPosition`. */
  POS_TYPE: { WEAPON: 1, CLOTHES: 2, SHOE: 3, CUFF: 4, TROUSERS: 5, EXCLUSIVE: 6 },
  /** Equipment whose most stars are not above it has none. */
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

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    SoulJadeSuitModule: { roleInfo: RoleInfoSC };
    SoulJadeResonanceModule: { roleInfo: RoleInfoSC };
    EquipDetailModule: { equipUId: string; roleUId: string };
    EquipUpStarSuccessModule: { upInfo: EvolEquipSC; isStar: boolean };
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
