export const mmailEvent = {
  MAIL_EVENT: { MAIL_LIST_SC: 'MAIL_LIST_SC' },
  /** With the server's message. */
  MAIL_DETAIL_EVENT: { MAIL_DETAIL_SC: 'MAIL_DETAIL_SC' },
} as const;
