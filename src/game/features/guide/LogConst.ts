/**
 * Numbers the log levels and gives each logger method its level and each level its colour; the
 * numbers are no ranking by severity, since DEBUG (4) lies above WARN (3).
 */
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
  LOG_COLOR: {
    [LOG_TYPE.INFO]: '#000000',
    [LOG_TYPE.LOG]: '#000000',
    [LOG_TYPE.WARN]: '#ffff00',
    [LOG_TYPE.DEBUG]: '#ff7f00',
    [LOG_TYPE.ERROR]: '#ff0000',
  },
} as const;

export type LogType = (typeof LOG_TYPE)[keyof typeof LOG_TYPE];
