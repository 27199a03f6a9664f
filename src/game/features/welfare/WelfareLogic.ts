/*
 * Keeps the server's latest records of the top-up streak and the daily tiers, and fires an event
 * when one of them is set or updated. A full message replaces its record, while the smaller
 * updates are merged into it and so need it to be there first. Tabs and their red dots are not
 * stored: they are worked out from `ActivityLogic` at each call.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import type * as msg from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { WelfareCfg } from './WelfareCfg';
import { mWelfareConst } from './WelfareConst';
import { WelfareEvent } from './WelfareEvent';

const { DUE, CLAIMED } = mWelfareConst.DAILY_STATUS;

/** The top-up streak and the day's tiers. The rebate's record is kept by `ActivityLogic`. */
@fSingle
@fClass('WelfareLogic')
export class WelfareLogic extends FSingleBase {
  chargingRewardData: msg.ChargingRewardSC | null = null;
  dailyOverchargeData: msg.DailyOverchargeSC | null = null;

  static override get instance(): WelfareLogic {
    return this.single();
  }

  getContiunouRechargeRes(message: msg.ChargingRewardSC): void {
    this.chargingRewardData = message;
    this.dispatchEventWith(WelfareEvent.CHARGING_REWARD_UPDATE);
  }

  /** An amount of 0 means unchanged. */
  contiunouRechargeUpdate({ todayChargeNum, gotList }: msg.ChargingRewardUpdateSC): void {
    const streak = this.chargingRewardData;
    // An update lacks the level and the unlocked day, so no record can be built from it; it is
    // dropped and no event is fired.
    if (!streak) return mtrace.warn('function contiunouRechargeUpdate --->ChargingRewardData is null');
    if (todayChargeNum) streak.todayChargeNum = todayChargeNum;
    // The update brings only the ids to add: [1, 2] and [3] become [1, 2, 3].
    streak.gotList = [...streak.gotList, ...gotList];
    this.dispatchEventWith(WelfareEvent.CHARGING_REWARD_UPDATE);
  }

  getDailyOverchargeRes(message: msg.DailyOverchargeSC): void {
    this.dailyOverchargeData = message;
    this.dispatchEventWith(WelfareEvent.DAILY_OVER_DATA);
  }

  getDailyOverchargeDrawRes({ dailyId, status }: msg.DailyOverchargeDrawSC): void {
    // This `status` is the result of the claim, not the state of a tier. With a value other than 1
    // no tier is marked, but the event still makes the screens redraw.
    this.markTiers(status === 1 ? [dailyId] : [], CLAIMED);
  }

  getDailyOverChangeRes({ actId, amount, dailyIdList }: msg.DailyOverchargeChangeSC): void {
    if (this.dailyOverchargeData) Object.assign(this.dailyOverchargeData, { actId, amount });
    // The listed tiers become claimable; tiers not listed keep their status.
    this.markTiers(dailyIdList, DUE);
  }

  private markTiers(ids: readonly number[], status: number): void {
    for (const tier of this.dailyOverchargeData?.dailyList ?? []) if (ids.includes(tier.dailyId)) tier.status = status;
    this.dispatchEventWith(WelfareEvent.DAILY_OVER_DATA);
  }

  getDailyOverInfoById(id: number): Row<'daily_overcharge'> | null {
    return WelfareCfg.getDailyOverCfg(id);
  }

  /** A tab that stands for an activity is listed only while that is open. */
  getVisibleTabs(): Row<'welfare_total'>[] {
    return (WelfareCfg.getWelfareCfg() ?? []).filter(
      ({ Isbusiness, ActivityID }) => Isbusiness <= 0 || ActivityLogic.instance.getActivityBusinessID(ActivityID),
    );
  }

  isTabRed({ ActivityID }: Row<'welfare_total'>): boolean {
    // A tab without an open activity has no hint to read and counts as not red.
    return !!ActivityLogic.instance.getActivityBusinessID(ActivityID)?.hint;
  }

  checkWelfarePositionRed(): boolean {
    return this.getVisibleTabs().some(tab => this.isTabRed(tab));
  }
}
