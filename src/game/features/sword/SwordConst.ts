/** In the player's own store: when the notices were last shown. */
export const mstorageKeyConst = {
  SWORD_SIGN_NOTICE: 'SwordSignNoticeTime',
  SWORD_MATCH_NOTICE: 'SwordMatchNoticeTime',
} as const;

export const mswordConst = { LANG_KEY: 'SWORD', TASK_STATE: { ING: 1, OVER: 2, GETED: 3 } } as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    SwordNoticeSignModule: { showType: number };
    SwordNoticeMatchModule: { showType: number };
  }
}
