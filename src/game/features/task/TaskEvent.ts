import { withData } from '#src/framework';
import type { TaskCompletionTipsSC } from '#src/gen/messages';

export const mtaskEvent = {
  TASK_INFO: 'TASK_INFO',
  /** With the task's id. */
  TASK_UPDATE: withData<number>('TASK_UPDATE'),
  /** With the task's id. */
  TASK_GET_REW: withData<number>('TASK_GET_REW'),
  TASK_GET_LIVENESS_REW: 'TASK_GET_LIVENESS_REW',
  /** After each of the others. */
  TASK_UPDATE_RED: 'TASK_UPDATE_RED',
  TASK_TIPS: withData<TaskCompletionTipsSC>('TASK_TIPS'),
} as const;
