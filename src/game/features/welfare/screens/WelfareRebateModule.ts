/*
 * Draws the page of reward tiers for the total recharged during an activity. On opening it asks
 * the server for details, draws at once with what the client holds, and draws again on each rebate
 * event. Rows go through the shared list code, whose unreached buttons lead to the mall. The
 * module's isGoTo flag links the two classes: the binder sets it on the way to the mall and clears
 * it on hiding, and the module reads it when enabled.
 */
import { countDown, daysOrClock, fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { WelfareRebateUIGui } from '#src/gen/gui/Welfare';
import { mWelfareConst, type WelfarePageData } from '../WelfareConst';
import { drawDailyGift, listRewardRows, type RewardRow, WelfareBaseModule } from './WelfareBaseModule';

/** Tiers of the amount recharged while the activity runs. */
@fClass('WelfareRebateModule')
export class WelfareRebateModule extends WelfareBaseModule<WelfareRebateUIGui> {
  override guiCls = WelfareRebateUIGui;
  override binderCls = WelfareRebateBinder;

  /** Left for the mall: on the way back the list keeps its place. */
  isGoTo = false;

  protected override onEnable(): void {
    super.onEnable();
    const list = this.binder?.guiComp.m_activityList;
    // The binder may not exist yet and the list may be empty; both cases skip the scroll.
    if (list?.numItems && !this.isGoTo) list.scrollToView(0);
  }
}

@fClass('WelfareRebateBinder')
class WelfareRebateBinder extends FViewBinder<WelfareRebateModule> {
  /**
   * Looked up on each use, so it follows the activity the page is showing at that moment.
   */
  private get config() {
    const { businessID, batch } = this.moduleData.activityInfo;
    return ActivityCfg.getActivityCfg(businessID, batch);
  }

  override initViews(): void {
    this.guiComp.m_activityList.setVirtual();
  }

  override addEvents(): void {
    const { m_rechargeBtn, m_helperBtn } = this.guiComp;
    m_rechargeBtn.onClick(this.goToMall, this);
    m_helperBtn.onClick(() =>
      mmodule.showGuiModule(ModuleName.CompHelperModule, {
        title: '提示',
        contentArr: [this.config?.ActivityDeclare ?? ''],
      }),
    );
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_UPDATE_REBATE_DATA, this._onUpdateView);
  }

  override update({ activityInfo: { id, batch } }: WelfarePageData): void {
    mactivityProto.activityInfoDetailReq(id);
    // Only an opening resets the list; rebate events redraw it without this, so that claimed rows
    // stay where they are.
    this.guiComp.m_activityList.reset();
    ActivityLogic.instance.uploadEvent({ uniqueId: batch, activityId: id, fromModule: ModuleName.ActivityEnterModule });
    this._onUpdateView();
  }

  override onHide(): void {
    this.module.isGoTo = false;
  }

  private _onUpdateView(): void {
    const { m_activityList, m_msgLabel, m_giftItem, m_timeLabel } = this.guiComp;
    const { activityInfo } = this.moduleData;
    const tiers = ActivityCfg.getAccRechargeCfg(activityInfo.batch) ?? [];
    // Until rebate data is there, the total is 0 and the list has no rows.
    const { total = 0, accRecs = [] } = ActivityLogic.instance.offers.getRebateInfoByactId(activityInfo.id) ?? {};
    // A tier is reached once its status is not 0, and claimed once either reward has been taken as
    // well. Status 1 with freeStatus 1 and paidStatus 0 is claimed; status 1 with both at 0 is
    // due.
    const rows = accRecs.map(({ accID, status, freeStatus, paidStatus }): RewardRow => {
      // The server's accID must have a row in the tiers of this batch, as the destructuring throws
      // otherwise.
      const { AccAmount, FreeGift } = tiers.find(tier => tier.AccID === accID)!;
      return {
        title: `累充${AccAmount}元`,
        amount: total,
        target: AccAmount,
        isReached: !!status,
        isClaimed: !!status && (freeStatus === 1 || paidStatus === 1),
        goods: FreeGift,
        claim: () => mactivityProto.receiveRebateReward(activityInfo.id, accID, mWelfareConst.FREE_REWARD),
      };
    });
    const { endTime } = ActivityLogic.instance.getActivityInfoById(activityInfo.id) ?? activityInfo;
    countDown(m_timeLabel, endTime, daysOrClock);
    m_msgLabel.text = this.config?.ActivityText ?? '';
    // Goes through goToMall like the recharge button, so that this way out sets isGoTo too.
    listRewardRows(m_activityList, rows, () => this.goToMall());
    drawDailyGift(m_giftItem, activityInfo);
  }

  private goToMall(): void {
    // Set before leaving, so that onEnable finds it on the way back.
    this.module.isGoTo = true;
    mactivityUtil.gotoActSpecialMallModule();
  }
}
