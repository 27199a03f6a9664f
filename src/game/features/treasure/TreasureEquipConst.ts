declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    TreasurePreviewModule: { treasureId: number };
  }
}

export {};
