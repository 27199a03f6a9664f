import { FutureTimeManager, mtime, type FutureTime } from '#src/framework';

/** For how long the server settles what has ended, in milliseconds. */
const SETTLING = 1000;

/** Asks when the time has come at which the server's answer changes; at once, so to say, if it is past. */
export function askAt(target: object, time: number, ask: () => void): FutureTime | undefined {
  return FutureTimeManager.time(target, Math.max(time, mtime.getTime()) + SETTLING, ask);
}
