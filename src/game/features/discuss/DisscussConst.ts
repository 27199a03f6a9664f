export const mdisscussConst = {
  /** The column `IsComment` of whatever has a comment board. */
  ISCOMMENT_FLAG: 1,
  /** What a comment thread is about. */
  DISSCUSS_FUNCTION_ID: { TREASURE: 2, ITEM: 3, SKILL: 4, MAZE: 5, KNIGHT: 6, TRIAL: 7, EQUIP: 8, BUNDLE: 9 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    DisscussMainModule: { configId: number; title: string; functionId: number };
  }
}
