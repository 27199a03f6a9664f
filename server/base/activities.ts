// Business activities: which of them run for a player, and what a feature tells to run a kind of its own.
import { dayStart, daysBetween } from '../core/calendar';
import type { Player } from '../core/Player';
import { isReached, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { type Row, tables } from '../core/Tables';

export interface Activity {
  id: number;
  businessID: number;
  batch: number;
  startTime: number;
  /** 0 for one that never ends. */
  endTime: number;
}

/** An offer bought with real money. */
export interface Offer {
  rechargeId: number;
  deliver(): void;
}

export interface ActivityKind {
  /** Pushes the kind's own record. */
  detail(player: Player, activity: Activity): void;
  /** Whether there is something to claim, apart from the daily boxes. */
  hint?(player: Player, activity: Activity): boolean;
  /** Refuses what can not be bought now. */
  offer?(player: Player, activity: Activity, uniqueId: number): Offer;
  /** Which of the kind's daily boxes can be had; all by default. */
  hasBox?(player: Player, activity: Activity, boxId: number): boolean;
  /** Whether it has nothing for the player, who may have claimed or bought everything in it. */
  isOver?(player: Player, activity: Activity): boolean;
  /** Days from one start to the next. By default a timed activity starts anew when it ends. */
  period?: number;
}

declare module '../core/Feature' {
  interface Feature {
    /** By business type. A kind runs once for each of its rows in `business_config`. */
    activityKinds?: Readonly<Record<number, ActivityKind>>;
  }
  interface Deeds {
    /** Told after the goods have been delivered and `recharges` has grown. */
    recharged: { yuan: number };
  }
}

export const kindOf = (player: Player, businessId: number): ActivityKind | undefined =>
  player.game.features.find(({ activityKinds }) => activityKinds?.[businessId])?.activityKinds?.[businessId];

/** Those that are running, of all kinds or of one. */
export function activitiesOf(player: Player, businessId?: number): Activity[] {
  const rows = businessId ? tables.where('business_config', 'BusinessID', businessId) : tables.rows('business_config');
  return rows.flatMap(row => running(player, row) ?? []);
}

/** At a daily reset: those of a kind that end with it. */
export function endingNow(player: Player, businessId: number): Activity[] {
  const now = player.game.clock.now();
  return tables
    .where('business_config', 'BusinessID', businessId)
    .flatMap(row => running(player, row, now - 1) ?? [])
    .filter(({ endTime }) => endTime === now);
}

/** For an id that a client sent. With kinds, it must be of one of them. */
export function requireActivity(player: Player, actId: number, ...kinds: number[]): Activity {
  const activity = activitiesOf(player).find(({ id }) => id === actId);
  return activity && (!kinds.length || kinds.includes(activity.businessID)) ? activity : refuse('这个活动已经收摊了');
}

/** Pushes the records of a kind anew. */
export function pushActivities(player: Player, businessId: number): void {
  for (const activity of activitiesOf(player, businessId)) kindOf(player, businessId)?.detail(player, activity);
}

function running(
  player: Player,
  row: Row<'business_config'>,
  now: number = player.game.clock.now(),
): Activity | undefined {
  const { BusinessID: businessID, Batch: batch, ActivityDay, UnlockType, UnlockProgress } = row;
  const kind = kindOf(player, businessID);
  if (!kind || !isReached(player, UnlockType, UnlockProgress)) return undefined;
  const { since } = player.data;
  const unlessOver = (startTime: number, endTime: number): Activity | undefined => {
    const activity = { id: businessID * 10 + batch, businessID, batch, startTime, endTime };
    return kind.isOver?.(player, activity) ? undefined : activity;
  };
  if (!ActivityDay) return unlessOver(dayStart(since), 0);
  const today = daysBetween(since, now);
  const firstDay = UnlockType === PROGRESS.SERVER_DAY ? UnlockProgress - 1 : 0;
  const age = (today - firstDay) % (kind.period ?? ActivityDay);
  if (age >= ActivityDay) return undefined;
  return unlessOver(dayStart(since, today - age), dayStart(since, today - age + ActivityDay));
}
