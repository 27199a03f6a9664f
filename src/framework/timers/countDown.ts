import type { UiObject } from '#src/uikit';
import type { JTimer } from '../core/FSingleBase';
import { mtrace } from '../log/mtrace';
import { screenOf } from '../screen/screenOf';
import { mtime } from './mtime';

/** One of the patterns of `mtime`, or a function of the seconds left, which come with their fraction. */
export type TimeFormat = string | ((seconds: number) => string);

const running = new WeakMap<UiObject, JTimer>();

/**
 * Writes into the label how long it is until `end`, a time of the server's clock. When that has come, `over` is called
 * once; not for a time that is past already. It ends with the screen's showing, when the label's row is taken off its
 * list, and when anything else is written into the label.
 */
export function countDown(label: UiObject, end: number, format: TimeFormat = mtime.EHMS, over?: () => void): void {
  const screen = screenOf(label);
  if (!screen) return mtrace.error('no screen shows this countdown!!!', label.name);
  const textOf = typeof format === 'string' ? (seconds: number) => mtime.timeLeft(seconds, format) : format;
  let seconds = secondsUntil(end);
  let text = textOf(seconds);
  running.get(label)?.stop();
  running.delete(label);
  label.text = text;
  if (!seconds) return;

  // Looks at the clock in each frame: a timer of one second would skip some.
  const timer = screen.timer.schedule(label, 0, () => {
    if (label.text !== text || screenOf(label) !== screen) return timer.stop();
    const left = secondsUntil(end);
    if (Math.ceil(left) === Math.ceil(seconds)) return;
    seconds = left;
    label.text = text = textOf(seconds);
    if (seconds) return;
    timer.stop();
    over?.();
  });
  running.set(label, timer);
}

/** Writes into the label how long ago `time` was, and keeps it true as long as a countdown does. */
export const countUp = (label: UiObject, time: number, textOf = (age: string): string => age): void =>
  countDown(label, Number.MAX_SAFE_INTEGER, () => textOf(mtime.diffServerDesc(time)));

/** 0 once it has come. */
export const secondsUntil = (time: number): number => Math.max(0, (time - mtime.getTime()) / 1000);

/** Days in one of `mtime`'s patterns, or a clock on the last. */
export const daysOrClock = (seconds: number, days: string = mtime.ZD, pad = false): string =>
  1000 * seconds < mtime.ONE_DAY_MILLSECS ? mtime.secFormat(seconds, mtime.EHMS) : mtime.secFormat(seconds, days, pad);
