import type { StarChallengeRecordListSC } from '#src/gen/messages';

export const mwujiConst = {
  LANG_KEY: 'WUJI',
  /** Of a chapter's box. Also the page of its row, and the rows' order, highest first. */
  REWARD_STATUS: { ALREADY_GET: 0, NOT_GET: 1, WAIT_GET: 2 },
} as const;

export const LEVEL_STARS = 3;
export const CHAPTER_STARS = 30;
/** The total from which quick wins are open. */
export const QUICK_WIN_STARS = 3;
/** As a box id, claims every box that is due. */
export const ALL_BOXES = 0;
/** The `type` of a chapter push. */
export const CHAPTER_CHANGE = { UPDATED: 0, OPENED: 1 } as const;

export interface LevelRef {
  chapterId: number;
  levelId: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    WujiChapterRewardModule: { chapterId: number };
    WujiNewChapterModule: { chapterId: number };
    WujiRecordListModule: StarChallengeRecordListSC;
  }
}
