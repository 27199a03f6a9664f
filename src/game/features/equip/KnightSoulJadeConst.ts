import type { RoleInfoSC } from '#src/gen/messages';

export const mknightSoulJadeConst = {
  SOUL_JADE_TYPE: { JIN: 1, MU: 2, SHUI: 3, HUO: 4, TU: 5, LING: 6 },
  /** The best jade of each type, whose sources stand for the type's. That of the sixth goes by the hero's location. */
  TYPE_MAX_QULITY: {
    1: 3230701,
    2: 3230702,
    3: 3230703,
    4: 3230704,
    5: 3230705,
    6: { 101: 3230707, 102: 3230707, 103: 3230706 },
  } as Readonly<Record<number, number | Readonly<Record<number, number>>>>,
} as const;

export const JADE_SLOTS = [1, 2, 3, 4, 5, 6] as const;
export type JadeSlot = (typeof JADE_SLOTS)[number];
/** In place of a slot, when taking off. */
export const ALL_SLOTS = 0;
/** In place of a type, when searching. */
export const ANY_TYPE = 0;
/** Jades that the furnace takes at once. */
export const MOST_SMELTED = 12;
/** Rows of the table `exquisite_text`. */
export const JADE_HELP = { PAGE: 1, SMELT: 2, RESET: 3 } as const;

/** Ids in ascending order. */
export interface NewBonuses {
  newSuitArray: number[];
  newResonanceArray: number[];
}

export type QualityTicks = Readonly<Record<number, boolean>>;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    SoulJadeDressModule: { roleUId: string; soulJadeIndex: number };
    SoulJadeActiveModule: { roleUId: string; newSuitOrResonanceDic: NewBonuses };
    SoulJadeSuitModule: { roleInfo: RoleInfoSC };
    SoulJadeResonanceModule: { roleInfo: RoleInfoSC };
    SoulJadeSmeltSelectModule: { selectCallback: (ticks: QualityTicks) => void };
    /** One entry for each jade, so a stack may be named more than once. */
    SoulJadeSmeltRebackModule: { selectSoulJadeUuidArray: string[] };
  }
}
