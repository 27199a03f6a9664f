/*
 * Holds the rules of the teaching periods apart from their views: which side's reward applies,
 * whether a day has something to claim, which day to open on and how far the bar is filled. Apart
 * from rewardBySide, which reads the player's data and the reward config, the functions depend
 * only on their arguments and the status constants.
 */
import type { ItemNum } from '#src/game/config/ItemNum';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muser } from '#src/game/player/UserData';
import type { TeachingDayInfo } from '#src/gen/messages';
import { mactivityConst } from '../../ActivityConst';

const { ONE: UNDER_WAY, TWO: DONE } = mactivityConst.TASKINFO_STATUS;

export const rewardBySide = (justiceId: number, evilId: number): ItemNum[] =>
  RewardCfg.getRewardCfg(muser.myData.isHonest ? justiceId : evilId, true);

const has = (status: number) => (day: TeachingDayInfo) => day.taskList.some(task => task.status === status);
const isFullDue = (day: TeachingDayInfo): boolean => !!day.isFull && !day.fullStatus;

export const hasClaim = (day: TeachingDayInfo): boolean => isFullDue(day) || has(DONE)(day);

/** The day that a period opens on: where there is most to claim or to do. */
export function cheackDay(days: readonly TeachingDayInfo[], today: number): number | undefined {
  const open = days.filter(({ dayId }) => dayId <= today);
  const current = open.filter(({ dayId }) => dayId === today);
  // The first match wins: a finished task on any open day, then one under way, today before other
  // days, then recharge and full-day rewards.
  const day =
    open.find(has(DONE)) ??
    current.find(has(UNDER_WAY)) ??
    open.find(has(UNDER_WAY)) ??
    current.find(one => !one.rechargeStatus || isFullDue(one)) ??
    open.find(isFullDue) ??
    open.find(one => !one.rechargeStatus);
  // Falls back to the first day, and to undefined when there are none.
  return (day ?? days[0])?.dayId;
}

/** On a bar whose maximum is the last threshold. The boxes stand evenly apart, whatever their thresholds. */
export function barValue(thresholds: readonly number[], value: number): number {
  // Thresholds must ascend. For 20, 40, 60, 100 and a value of 50, two are reached and half the
  // next gap is covered, so the bar stands at 100 * 2.5 / 4 = 62.5.
  const reached = thresholds.filter(threshold => threshold <= value).length;
  const [from = 0, to] = [thresholds[reached - 1], thresholds[reached]];
  // Past the last threshold, or with none at all, there is no next box to measure towards.
  if (to === undefined) return value;
  return (thresholds.at(-1)! * (reached + (value - from) / (to - from))) / thresholds.length;
}
