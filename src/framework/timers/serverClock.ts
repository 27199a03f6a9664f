/** Server time as device time plus an offset; apart from `mtime`, because the log needs it before anything else. */
export const serverClock = { offset: 0, now: (): number => Date.now() + serverClock.offset };
