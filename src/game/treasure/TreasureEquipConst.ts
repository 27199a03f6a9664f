/**
 * Requires a treasureId in the data that opens TreasurePreviewModule.
 */
declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    TreasurePreviewModule: { treasureId: number };
  }
}

/**
 * Makes this a module, which the relative declaration above needs to extend ScreenData.
 */
export {};
