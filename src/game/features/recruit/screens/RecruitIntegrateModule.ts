/*
 * Lets a player pay for a draw with score and shows how much has been recharged towards the right
 * to do so. Costs are looked up anew for the pool in moduleData whenever they are needed, both for
 * the texts and at the tap. The texts are redrawn when the panel becomes visible and when the
 * score changes; the draw itself is handed to sendScoreDraw.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { RecruitIntegrateUIGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../RecruitCfg';
import { mRecruitEventEvent } from '../RecruitEvent';
import { type DrawCost, RecruitLogic } from '../RecruitLogic';
import { countText, sendScoreDraw } from './drawing';

/** A draw paid with score, for players who have recharged enough. The main screen shows its result. */
@fClass('RecruitIntegrateModule')
export class RecruitIntegrateModule extends CompPanelUIBase<RecruitIntegrateUIGui, OpenData<'RecruitIntegrateModule'>> {
  override guiCls = RecruitIntegrateUIGui;
  override binderCls = RecruitIntegrateBinder;
  override depLogic = RecruitLogic;
  override langKey = 'RECRUIT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RecruitIntegrateBinder')
class RecruitIntegrateBinder extends FViewBinder<RecruitIntegrateModule> {
  /**
   * CostScore is a pair of item id and price. A pool without an entry yields 0 for both.
   */
  private get cost(): DrawCost {
    const [itemId = 0, price = 0] = RecruitCfg.getScoreExchangeCfg(this.moduleData.type)?.CostScore ?? [];
    return RecruitLogic.instance.getCfgData(itemId, price);
  }

  override addEvents(): void {
    this.guiComp.m_rechargeBtn.onClick(this.onRecharge, this);
    this.guiComp.m_recruitBtn.onClick(this.onRecruit, this);
    this.listen(RecruitLogic.instance, mRecruitEventEvent.RECRUIT_EVENT_ID.UPDATE_RECRUIT_SCORE, this.update);
  }

  override update(): void {
    const { guiComp: view, mLang } = this;
    const { num, consumeNum } = this.cost;
    // Without an entry nothing is needed, so the panel does not ask for a recharge.
    const needed = RecruitCfg.getScoreExchangeCfg(this.moduleData.type)?.RechargeNum ?? 0;
    const recharged = ActivityGoldShopLogic.instance.getChargeData();
    // Reaching the amount exactly is enough: with 100 needed, 99 still asks for a recharge and 100
    // does not.
    view.m_isRechage.selectedPage = yesNo(recharged < needed);
    view.m_integrateNum.text = countText(num, consumeNum);
    view.m_labRecruit1.text = mstring.replaceString(mLang.RECRUIT_RECRUIT_TIP, consumeNum);
    view.m_labRechange1.text = mstring.replaceString(mLang.RECRUIT_RECHANGE_TIP, needed, consumeNum);
    view.m_rechargeNum.text = mstring.replaceString(mLang.RECRUIT_RECHANGE_TIP2, recharged);
  }

  override onBeVisible(): void {
    this.update();
  }

  /**
   * The panel closes only if there is a shop to go to; otherwise a toast explains and it stays
   * open.
   */
  private onRecharge(): void {
    if (!ActivityLogic.instance.getActivityInfoByBusinessId(mactivityConst.ACTIVITY_TYPE.GOLD_SHOP))
      return mpopupUtil.toast(mlang.text('ACTIVITY').NOT_OPEN_INGOT);
    mactivityUtil.gotoActSpecialMallModule();
    this.module.hide();
  }

  private onRecruit(): void {
    const { num, consumeNum } = this.cost;
    // While a reply is outstanding the tap is dropped without a word, so an impatient player does
    // not pay twice.
    if (RecruitLogic.instance.isDrawPending) return;
    // Holding exactly the price suffices: at a price of 200, 200 draws and 199 gets the toast.
    if (num < consumeNum) mpopupUtil.toast('积分不足');
    else sendScoreDraw(this.moduleData.type);
  }
}
