import type { TaskCompletionTip } from '#src/gen/messages';

export const mtaskConst = {
  /** TRAVEL is the main line. */
  TASK_TYPE: { TRAVEL: 0, DAY: 1, WEEK: 2 },
  TASK_STATE: { DELETE: 0, ING: 1, OVER_NOT_GET_REW: 2, REW_GETED: 3 },
  /** The lists that must be there before the task screen opens. */
  TASK_REQ_TYPE: { WORLD_EVENT: 'worldEvent', WORLD_MAZE: 'worldMaze', MEET: 'meet', UNIQUE: 'unique' },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** One finished task; each has a screen of its own. */
    TaskTipsModule: { tips: TaskCompletionTip };
  }
}
