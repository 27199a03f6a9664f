import type { TaskCompletionTip } from '#src/gen/messages';

const TASK_PAGE = { WORLD: 'world', DAY: 'day', WEEK: 'week', TRAVEL: 'travel' } as const;
export type TaskPage = (typeof TASK_PAGE)[keyof typeof TASK_PAGE];

export const mtaskConst = {
  /** TRAVEL is the main line. */
  TASK_TYPE: { TRAVEL: 0, DAY: 1, WEEK: 2 },
  TASK_STATE: { DELETE: 0, ING: 1, OVER_NOT_GET_REW: 2, REW_GETED: 3 },
  TASK_PAGE,
  TASK_TYPE_2_PAGE: { 0: TASK_PAGE.TRAVEL, 1: TASK_PAGE.DAY, 2: TASK_PAGE.WEEK } as Partial<
    Record<number, Exclude<TaskPage, 'world'>>
  >,
  /** The lists that must be there before the task screen opens. They are the sections of its world page. */
  TASK_REQ_TYPE: { WORLD_MAZE: 'worldMaze', MEET: 'meet' },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** Without `isJump` it moves on to the first tab with a red dot. */
    TaskMainModule: { showPage?: TaskPage; isJump?: boolean };
    /** One finished task; each has a screen of its own. */
    TaskTipsModule: { tips: TaskCompletionTip };
  }
}
