// Rewards for recharging: the streak of days, the day's tiers, and the rebate.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mWelfareConst } from '#src/game/features/welfare/WelfareConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ChargingRewardSC } from '#src/gen/fields';
import { activitiesOf, type Activity, pushActivities, requireActivity } from '../base/activities';
import { sendLeftOvers } from '../base/mail';
import { dayStart } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { type Goods, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const { CHARRGE_TAG_NUM, DAILY_STATUS, FREE_REWARD } = mWelfareConst;
const { SPECIAL_RECHARE, CHARGING_REWARD, DAILY_OVER } = mWelfareConst.WELFARE_TYPE;

/** Yuan recharged in the period that began at `since`, and the tiers claimed for them. */
interface Tally {
  /**
   * Identifies the period: a tally whose `since` differs from the current one belongs to an
   * earlier day or run.
   */
  since: number;
  yuan: number;
  claimed: number[];
}

const welfare = new PlayerState('welfare', () => ({
  /** By activity id. */
  tallies: {} as Record<number, Tally>,
  /** `lastDay` is the start of the last day that counted. A day without a recharge does not break the streak. */
  streak: { level: 1, days: 0, lastDay: 0, claimed: [] as number[] },
}));

/**
 * The start of the day stands for the whole day, so two moments of one day compare as equal.
 */
const today = (player: Player): number => dayStart(player.game.clock.now());

/** The rebate counts for as long as it runs, the others by the day. */
const sinceOf = (player: Player, { businessID, startTime }: Activity): number =>
  businessID === SPECIAL_RECHARE ? startTime : today(player);

function tallyOf(player: Player, activity: Activity): Tally {
  const { tallies } = welfare.of(player);
  const { id } = activity;
  const since = sinceOf(player, activity);
  // A tally of an earlier period is overwritten here, along with its unclaimed tiers. Whoever
  // still needs the old one must read it from the state before calling this.
  return tallies[id]?.since === since ? tallies[id] : (tallies[id] = { since, yuan: 0, claimed: [] });
}

function pay(player: Player, goods: readonly Goods[]): void {
  player.give(goods, mwinTypeConst.REWARD_TYPE_ACCRECHARGE_ACTIVITY);
}

// ---- tiers ----

function tiersOf(player: Player, activity: Activity, { yuan, claimed } = tallyOf(player, activity)) {
  // The tally can be passed in, which lets `onNewDay` judge the tiers of a period that is over;
  // without it the current one is used.
  const tiers =
    activity.businessID === SPECIAL_RECHARE
      ? tables
          .where('accrecharge_config', 'Batch', activity.batch)
          .map(row => ({ id: row.AccID, needs: row.AccAmount, goods: row.FreeGift }))
      : tables.rows('daily_overcharge').map(row => ({ id: row.ID, needs: row.Overcharge, goods: row.ItemNum }));
  const { AHEAD, DUE, CLAIMED } = DAILY_STATUS;
  // Claimed is tested first, so a paid tier never turns due again. Otherwise reaching the amount
  // is enough: with 100 needed, 99 yuan is ahead and 100 is due.
  return tiers.map(tier => ({
    ...tier,
    status: claimed.includes(tier.id) ? CLAIMED : yuan >= tier.needs ? DUE : AHEAD,
  }));
}

const dueTiers = (player: Player, activity: Activity): number[] =>
  tiersOf(player, activity).flatMap(({ id, status }) => (status === DAILY_STATUS.DUE ? id : []));

function claimTier(player: Player, activity: Activity, id: number): void {
  const { status, goods } = tiersOf(player, activity).find(tier => tier.id === id) ?? refuse('没有这一档');
  if (status !== DAILY_STATUS.DUE) refuse(status === DAILY_STATUS.CLAIMED ? '这一档已经领过了' : '还没充到这一档');
  // This writes into the stored tally, so the next `tiersOf` reports the tier as claimed and a
  // second request is refused.
  tallyOf(player, activity).claimed.push(id);
  pay(player, toGoods(goods));
}

// ---- the streak ----

const daysOf = (level: number) => tables.where('continuoustopup_config', 'Lv', level);

/** On the day after the last reward was claimed, the next set begins; the last set repeats. */
function streakOf(player: Player) {
  const own = welfare.of(player);
  const { level, lastDay, claimed } = own.streak;
  // A set ends when its rewards are all claimed and the last counted day is over. If the third of
  // three days is counted and claimed today, the set stays until tomorrow; if it was counted
  // yesterday and is claimed today, the next set begins at the next call.
  if (claimed.length >= daysOf(level).length && lastDay < today(player))
    own.streak = { level: daysOf(level + 1).length ? level + 1 : level, days: 0, lastDay, claimed: [] };
  // The streak object may just have been replaced, so callers fetch it through here instead of
  // holding on to an older one.
  return own.streak;
}

function dueDays(player: Player) {
  const { level, days, claimed } = streakOf(player);
  // Day ids are compared with a count, so they have to run from 1 within a set. With 3 days
  // counted and [1] claimed, days 2 and 3 are due.
  return daysOf(level).filter(({ ID }) => ID <= days && !claimed.includes(ID));
}

function yuanToday(player: Player): number {
  // The first activity of this kind supplies the amount; with none running, today's sum is 0.
  const [activity] = activitiesOf(player, CHARGING_REWARD);
  return activity ? tallyOf(player, activity).yuan : 0;
}

function countToday(player: Player): void {
  const streak = streakOf(player);
  // A day counts once, as soon as its sum reaches the minimum. Further recharges on the same day
  // stop at the `lastDay` test.
  if (yuanToday(player) < CHARRGE_TAG_NUM || streak.lastDay === today(player)) return;
  // A full set with unclaimed rewards is not replaced by `streakOf`, so days stop counting until
  // they are claimed.
  if (streak.days >= daysOf(streak.level).length) return;
  streak.days++;
  streak.lastDay = today(player);
}

function streakInfo(player: Player): ChargingRewardSC {
  const { level, days, lastDay, claimed } = streakOf(player);
  // With 2 days counted up to yesterday this is 3, and it is still 3 once today has been counted
  // as the third.
  const unlockId = lastDay === today(player) ? days : days + 1;
  return { level, unlockId, todayChargeNum: yuanToday(player), gotList: claimed };
}

function recharged(player: Player, yuan: number): void {
  // The sums have to be raised before `countToday`, which compares today's sum with the minimum.
  // An activity that is not running gets no tally.
  for (const activity of [SPECIAL_RECHARE, CHARGING_REWARD, DAILY_OVER].flatMap(kind => activitiesOf(player, kind)))
    tallyOf(player, activity).yuan += yuan;
  countToday(player);
  player.push(PacketID.WS_MSG_CONTINUOU_RECHARGE_CHANGE, { todayChargeNum: yuanToday(player) });
  pushActivities(player, SPECIAL_RECHARE);
  for (const activity of activitiesOf(player, DAILY_OVER)) {
    const change = {
      actId: activity.id,
      amount: tallyOf(player, activity).yuan,
      dailyIdList: dueTiers(player, activity),
    };
    player.push(PacketID.WS_MSG_DAILY_OVER_CHANGE, change);
  }
}

const hasDueTier = (player: Player, activity: Activity): boolean => dueTiers(player, activity).length > 0;

export const feature: Feature = {
  activityKinds: {
    [SPECIAL_RECHARE]: {
      hint: hasDueTier,
      detail(player, activity) {
        // A tier ahead is sent as status 0 and free status 0, a due one as 1 and 0, a claimed one
        // as 1 and 1.
        const accRecs = tiersOf(player, activity).map(({ id, status }) => ({
          accID: id,
          status: Number(status !== DAILY_STATUS.AHEAD),
          freeStatus: Number(status === DAILY_STATUS.CLAIMED),
          paidStatus: 0,
        }));
        player.push(PacketID.WS_MSG_ACTIVITY_REBATE_INFO, {
          actId: activity.id,
          total: tallyOf(player, activity).yuan,
          accRecs,
        });
      },
    },
    [DAILY_OVER]: {
      hint: hasDueTier,
      detail: (player, activity) =>
        player.push(PacketID.WS_MSG_DAILY_OVER, {
          actId: activity.id,
          amount: tallyOf(player, activity).yuan,
          nextRefreshTime: dayStart(today(player), 1),
          dailyList: tiersOf(player, activity).map(({ id, status }) => ({ dailyId: id, status })),
        }),
    },
    [CHARGING_REWARD]: {
      // The streak is kept per player and not per activity, so the hint needs no activity.
      hint: player => dueDays(player).length > 0,
      detail: player => player.push(PacketID.WS_MSG_CONTINUOU_RECHARGE, streakInfo(player)),
    },
  },
  answers: {
    [PacketID.WS_MSG_CONTINUOU_RECHARGE]: streakInfo,
    /** The id 0 claims all that are due. */
    [PacketID.WS_MSG_CONTINUOU_RECHARGE_REQ]: (player, { rewardId }) => {
      const days = dueDays(player).filter(({ ID }) => !rewardId || ID === rewardId);
      // An id that is already claimed, not yet reached or unknown leaves the list empty and ends
      // here.
      if (!days.length) refuse('没有可领的');
      const gotList = days.map(({ ID }) => ID);
      // `dueDays` has already moved the streak on where that was needed, so this is the same set
      // the days were taken from.
      streakOf(player).claimed.push(...gotList);
      pay(
        player,
        days.flatMap(({ Award1 }) => toGoods(Award1)),
      );
      // The list holds just the ids claimed now, while `streakInfo` sends those of the whole set.
      player.push(PacketID.WS_MSG_CONTINUOU_RECHARGE_CHANGE, { gotList });
      // The last claim may begin the next set, for which today's recharges count.
      countToday(player);
      // Something was claimed a moment ago, so an empty list means that a new set has begun.
      if (!streakOf(player).claimed.length) pushActivities(player, CHARGING_REWARD);
    },
    [PacketID.WS_MSG_DAILY_OVER_DRAW]: (player, { actId, dailyId }) => {
      claimTier(player, requireActivity(player, actId, DAILY_OVER), dailyId);
      return { actId, dailyId, status: 1 };
    },
    [PacketID.WS_MSG_ACTIVITY_REBATE_REWARD]: (player, { actId, accID, type }) => {
      if (type !== FREE_REWARD) refuse('没有这一档');
      claimTier(player, requireActivity(player, actId, SPECIAL_RECHARE), accID);
      pushActivities(player, SPECIAL_RECHARE);
    },
  },
  on: { recharged: (player, { yuan }) => recharged(player, yuan) },
  onNewDay(player) {
    // The streak's activity is left out because its unclaimed days stay in `streak` and can be
    // claimed later.
    for (const activity of [SPECIAL_RECHARE, DAILY_OVER].flatMap(kind => activitiesOf(player, kind))) {
      // Read straight from the state, since `tallyOf` would replace the old tally before its due
      // tiers were seen.
      const last = welfare.of(player).tallies[activity.id];
      // A rebate in the same run keeps its start time and is skipped, so its tiers stay claimable;
      // a daily tally from yesterday goes on to be settled.
      if (!last || last.since === sinceOf(player, activity)) continue;
      const due = tiersOf(player, activity, last).filter(({ status }) => status === DAILY_STATUS.DUE);
      const goods = due.flatMap(tier => toGoods(tier.goods));
      sendLeftOvers(player, '钱庄', goods);
      tallyOf(player, activity); // starts anew, so that nothing is paid again
    }
  },
  /** Two earlier days of the streak, one of them still to claim. */
  veteran: player => void Object.assign(welfare.of(player).streak, { days: 2, claimed: [1] }),
};
