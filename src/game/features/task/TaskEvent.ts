export const mtaskEvent = {
  TASK_INFO: 'TASK_INFO',
  /** With the task's id. */
  TASK_UPDATE: 'TASK_UPDATE',
  /** With the task's id. */
  TASK_GET_REW: 'TASK_GET_REW',
  TASK_GET_LIVENESS_REW: 'TASK_GET_LIVENESS_REW',
  /** After each of the others. */
  TASK_UPDATE_RED: 'TASK_UPDATE_RED',
  /** With the server's message. */
  TASK_TIPS: 'TASK_TIPS',
} as const;
