const LOG_TYPE = { INFO: 1, LOG: 2, WARN: 3, DEBUG: 4, ERROR: 5 } as const;

export const mlogConst = {
  LOG_TYPE,
  /** By the logger's method. */
  LOG_METHOD: {
    info: LOG_TYPE.INFO,
    log: LOG_TYPE.LOG,
    warn: LOG_TYPE.WARN,
    debug: LOG_TYPE.DEBUG,
    error: LOG_TYPE.ERROR,
  },
} as const;

export type LogType = (typeof LOG_TYPE)[keyof typeof LOG_TYPE];
