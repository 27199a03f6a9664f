/*
 * Shows the gift for paying enough today, in one of three states: still to pay, ready to claim, or
 * claimed. ActivityDailyChargeLogic gives the state and the amount paid, and the activity's batch
 * with the gift id leads to the config row. The state is written into the pages of the view, and
 * the button reads m_canGet back to choose between claiming and going to the mall. A claim only
 * sends a request; the panel is drawn again on DAILY_CHARGE.
 */
import { countDown, fClass, FViewBinder, mstring, mtime } from '#src/framework';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { ActivityDailyRechargeUIGui } from '#src/gen/gui/Activity';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityDailyChargeLogic } from '../ActivityDailyChargeLogic';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { mactivityUtil } from '../ActivityUtil';
import { ActiviyEvent } from '../ActiviyEvent';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { listRewards } from '#src/game/bases/offerViews';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { yesNo } from '#src/game/widgets/yesNo';

const HERO = 1021316;
const { UNLOCK, GOT } = mactivityConst.GET_STATE;
const HERO_AT = [1.2, 10, -120];

/** The gift for the day's first payment. */
@fClass('ActivityDailyRechargeModule')
export class ActivityDailyRechargeModule extends ActivityPanelBaseModule<ActivityDailyRechargeUIGui> {
  override guiCls = ActivityDailyRechargeUIGui;
  override binderCls = ActivityDailyRechargeBinder;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActivityDailyRechargeBinder')
class ActivityDailyRechargeBinder extends FViewBinder<ActivityDailyRechargeModule> {
  override addEvents(): void {
    this.guiComp.m_rechargeBtn.onClick(() => {
      const info = ActivityDailyChargeLogic.instance.getDailyChargeData();
      if (info && this.guiComp.m_canGet.selectedPage === 'yes') mactivityProto.onDailyChargeGetReq(info.actId);
      else mactivityUtil.gotoActSpecialMallModule();
    });
    // The event names the activity that closed, and the panel leaves only if that is the one it
    // shows.
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CLOSE, id => {
      if (id === ActivityDailyChargeLogic.instance.getDailyChargeData()?.actId) this.module.hide();
    });
    this.listen(ActivityDailyChargeLogic.instance, ActiviyEvent.DAILY_CHARGE, this.update);
  }

  override update(): void {
    const view = this.guiComp;
    const info = ActivityDailyChargeLogic.instance.getDailyChargeData();
    const activity = info && ActivityLogic.instance.getActivityInfoById(info.actId);
    const gift = activity && ActivityCfg.getAccDailyChargeCfgByBatch(activity.batch, info.giftId);
    // If the charge record, the activity or the config row is missing, the panel keeps what it
    // last showed.
    if (!gift) return;
    const [canGet, hasGot] = [info.state === UNLOCK, info.state === GOT];
    const { RECEIVE_GIFT, HAS_RECEIVED, GO_TO_CHARGE, TIME_LEFT } = this.mLang;
    view.m_canGet.selectedPage = yesNo(canGet);
    view.m_hasGot.selectedPage = view.m_rechargeBtn.m_isAsh.selectedPage = yesNo(hasGot);
    // Once claimed, the button takes no touches, so its click handler has just the other two
    // states to deal with.
    view.m_rechargeBtn.touchable = !hasGot;
    view.m_rechargeBtn.title = hasGot ? HAS_RECEIVED : canGet ? RECEIVE_GIFT : GO_TO_CHARGE;
    listRewards(view.m_itemList, gift.Content);
    // What is still to be paid, never below zero: with FRAmount 6 and 2 paid it shows 4, with 10
    // paid it shows 0.
    view.m_lblCharge.text = String(Math.max(gift.FRAmount - info.amount, 0));
    // Placed after the amount is written, as the label's width can change with its digits. The
    // last argument is the middle of m_ground: x 100 and width 300 give 250.
    sideBySide([view.m_before, view.m_lblCharge, view.m_after], view.m_ground.x + view.m_ground.width / 2);
    mroleUtil.setRoleAni(view.m_role.m_3dIcon, HERO, HERO_AT);
    countDown(view.m_downcounLabel, DayDataUpLogic.instance.nextDay, seconds =>
      mstring.replaceString(TIME_LEFT, mtime.secFormat(seconds, mtime.ZHMS)),
    );
  }

  /**
   * Drawn again on coming into view, as the state may have moved on while another screen was in
   * front.
   */
  override onBeVisible(): void {
    this.update();
  }
}
