export const mdisscussConst = {
  LANG_KEY: 'DISCUSS',
  /** The column `IsComment` of whatever has a comment board. */
  ISCOMMENT_FLAG: 1,
  /** The same column, as some detail screens read it. */
  DISSCUSS_TYPE: { NO: 0, YES: 1 },
  /** By time or by likes. */
  COMPONENT_SORT_TYPE: { NEW_TIME: 1, GOOD: 2 },
  /** A comment's reply box: no replies, the first two, or all. */
  COMPONENT_REPLAY_STATUS: { NOT: 1, SHOW_ELLIPSIS: 2, SHOW_ALL: 3 },
  COMPONENT_PAGE_TYPE: { YES: 'yes', NO: 'no' },
  /** `iLike` of a comment that the player has liked. */
  GOOT_TYPE: { YES: 1 },
  /** What a comment thread is about. */
  DISSCUSS_FUNCTION_ID: { TREASURE: 2, ITEM: 3, SKILL: 4, MAZE: 5, KNIGHT: 6, TRIAL: 7, EQUIP: 8, BUNDLE: 9 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    DisscussMainModule: { configId: number; title: string; functionId: number };
    /** With `uid` the text is a reply to that comment. */
    DisscussPublishModule: { configId: number; functionId: number; uid?: string };
  }
}
