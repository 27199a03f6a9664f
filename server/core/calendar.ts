// Days begin at the daily reset and weeks at Monday's, in local time like the client's. Times are in milliseconds.
import { DATA_UPDATE_TIME } from '#src/game/config/SharedConst';

export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The start of the game day that holds `time`, or of one so many days later. */
export function dayStart(time: number, daysLater = 0): number {
  const date = new Date(time);
  const day = date.getDate() - (date.getHours() < DATA_UPDATE_TIME ? 1 : 0) + daysLater;
  return new Date(date.getFullYear(), date.getMonth(), day, DATA_UPDATE_TIME).getTime();
}

/** Of the game day: 1 is Monday, 7 Sunday. */
export const weekday = (time: number): number => new Date(dayStart(time)).getDay() || 7;

export const weekStart = (time: number, weeksLater = 0): number => dayStart(time, 1 - weekday(time) + 7 * weeksLater);

/** The number of daily resets in between. */
export const daysBetween = (from: number, to: number): number => Math.round((dayStart(to) - dayStart(from)) / DAY);

/** When the wall clock shows "19:30" or "19:30:15" on the game day that holds `time`. */
export function timeOfDay(time: number, text: string): number {
  const [hour = 0, minute = 0, second = 0] = text.split(':').map(Number);
  return new Date(dayStart(time, hour < DATA_UPDATE_TIME ? 1 : 0)).setHours(hour, minute, second);
}

/** The first such time of day after `after`, on any day or on one of the weekdays. */
export function nextTimeOfDay(after: number, text: string, weekdays?: readonly number[]): number {
  for (let days = 0; days <= 7; days++) {
    const time = timeOfDay(dayStart(after, days), text);
    if (time > after && (!weekdays || weekdays.includes(weekday(time)))) return time;
  }
  return Infinity;
}
