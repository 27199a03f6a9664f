// The hours of the nightly contest, from its row among the timed events.
import { LIMITED_EVENT } from '../../base/limitedEvents';
import { dayStart, timeOfDay } from '../../core/calendar';
import { tables } from '../../core/Tables';

export const STAGES = [1, 2, 3, 4, 5] as const;
export const FINAL = STAGES.length;
/** Of a stage; the rest is for the fights. */
const CHEERING_SHARE = 2 / 3;

/** On the game day that holds `time`, or so many days later. */
export function hoursOf(time: number, daysLater = 0): { prepare: number; start: number; end: number } {
  const row = tables.row('activity_limit', 'ActivityID', LIMITED_EVENT.PEAK);
  const at = (text: string | undefined) => timeOfDay(dayStart(time, daysLater), text!);
  return { prepare: at(row.PreTime[0]), start: at(row.OpenTime[0]), end: at(row.OpenTime[1]) };
}

/** The stages share the contest's time equally. */
export function timesOf(contestStart: number, stage: number) {
  const length = (hoursOf(contestStart).end - contestStart) / STAGES.length;
  const starTime = contestStart + (stage - 1) * length;
  return { starTime, cheerTime: starTime + Math.round(length * CHEERING_SHARE), endTime: starTime + length };
}
