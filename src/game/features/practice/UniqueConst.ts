import type { ItemNum } from '#src/game/config/ItemNum';
import type { RoleInfo } from '#src/game/player/RoleInfo';

export const muniqueConst = {
  LANG_KEY: 'UNIQUE',
  /** Also the pages of the room screen. Only that screen knows `UNIQUE_COMPLETE_FREE`. */
  UNIQUE_BUILD_STATUS: {
    UNIQUE_NORMAL: 'notUnderstand',
    UNIQUE_ING: 'understandIng',
    UNIQUE_COMPLETE: 'understandComp',
    UNIQUE_COMPLETE_FREE: 'understandFree',
  },
  NOT_SKILL: 0,
  KNIGHT_ROLE_UID: '',
  UNIQUE_REPLAYER_UI_TYPE: { HAVE_DATA: 'haveData', NOT_DATA: 'notData' },
  /** One or two lines of attributes. */
  UNIQUE_ENTRANCE_TYPE: { ONCE: 'once', TWO: 'two' },
  UNIQUE_ENTRANCE_UI_TYPE: { UNIQUE: 'unique', CAMP: 'camp' },
  /** The sources of mind attributes, and the side panels. */
  UNIQUE_TYPE: {
    MATERIAL: 1,
    KNIGHT: 2,
    VICE_MATERIAL: 3,
    DETAILS: 4,
    HELPER: 5,
    PROPUERD: 6,
    UNIQUE_COMPLETE: 7,
    UNIQUE_BUILD: 8,
  },
  /** The display order of the mind attributes. */
  MIND_TYPE: { MIND_ONCE: 1, MIND_TWO: 2, MIND_THREE: 3, MIND_FOUR: 4, MIND_FIVE: 5, MIND_SIX: 6 },
  /** By `MIND_TYPE`. 804 is shown before 803. */
  ATTRIBUTE_TYPE: { 1: 801, 2: 802, 3: 804, 4: 803, 5: 805, 6: 806 },
  MIND_TYPE_STR: { 1: 'magn', 2: 'pers', 3: 'abso', 4: 'wand', 5: 'rugged', 6: 'exquis' },
  /** Attribute 800 + n belongs to the range columns numbered n. */
  ATTRIBUTE_800: 800,
} as const;

/** The ids of the mind attributes, in display order. */
export const MIND_IDS: readonly number[] = Object.values(muniqueConst.ATTRIBUTE_TYPE);

export type RoomState = (typeof muniqueConst.UNIQUE_BUILD_STATUS)[keyof typeof muniqueConst.UNIQUE_BUILD_STATUS];

export interface PracticeRoomStatus {
  str: string;
  /** Of the hero in the room; 0 for none. */
  roleId: number;
  state: RoomState;
}

/** A hero, with two lines that list the mind attributes. */
export interface UniqueKnight {
  hero: RoleInfo;
  attributeStr1: string;
  attributeStr2: string;
}

export interface RoomAddress {
  mapId: number;
  buildId: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    UniqueEntranceModule: RoomAddress & { isUnlock: boolean };
    UniqueMainModule: RoomAddress;
    UniqueUseItemModule: RoomAddress;
    UniqueDetailsModule: { buildId: number };
    /** `type` is a `UNIQUE_TYPE`, and `itemId` the material or hero that is chosen now. */
    UniqueMaterialModule:
      | { type: 1; itemId: number; callback: (itemId: number) => void }
      | { type: 2; itemId: string; seriesID: number; layer: number; callback: (hero: UniqueKnight) => void };
    UniqueViceMaterialModule: {
      /** The most units allowed. */
      supplyNum: number;
      itemList: readonly ItemNum[];
      callback: (list: ItemNum[]) => void;
      cancelCallback: () => void;
    };
  }
}
