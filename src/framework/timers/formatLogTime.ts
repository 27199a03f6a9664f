import { serverClock } from './serverClock';

const two = (n: number) => String(n).padStart(2, '0');

/** hh:MM:ss.S of the server clock, the milliseconds unpadded. */
export function formatLogTime(): string {
  const d = new Date(serverClock.now());
  return `${two(d.getHours())}:${two(d.getMinutes())}:${two(d.getSeconds())}.${d.getMilliseconds()}`;
}
