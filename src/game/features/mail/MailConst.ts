export const mmailConst = {
  MAIL_STATE: { UNREAD: 0, REEDAD_UNRECEIVED: 1, READED: 2, READED_RECEIVED: 3 },
  /** Whether something is enclosed. */
  MAIL_TAG: { NONE: 0, EXIST: 1 },
  /** The two tabs; ALL asks for both. */
  MAIL_MOLD: { ALL: -1, GENERAL: 1, IMPORTANCE: 2 },
} as const;
