export const muniqueConst = {
  UNIQUE_BUILD_STATUS: {
    UNIQUE_NORMAL: 'notUnderstand',
    UNIQUE_ING: 'understandIng',
    UNIQUE_COMPLETE: 'understandComp',
    UNIQUE_COMPLETE_FREE: 'understandFree',
  },
} as const;

export interface PracticeRoomStatus {
  str: string;
  /** Of the hero in the room; 0 for none. */
  roleId: number;
  /** A `UNIQUE_BUILD_STATUS`. */
  state: string;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    UniqueEntranceModule: { mapId: number; buildId: number; isUnlock: boolean };
  }
}
