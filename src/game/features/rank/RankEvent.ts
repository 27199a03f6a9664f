export const mrankEvent = {
  RANK_RED_UPDATE: 'RANK_RED_UPDATE',
  /** With the server's message. */
  RANK_PROGRESS_REW_UPDATE: 'RANK_PROGRESS_REW_UPDATE',
} as const;
