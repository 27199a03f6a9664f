/*
 * Asks for confirmation before the pack in `itemData` is bought. RechargeID on its config row
 * picks the currency in two places, the price page in update and the payment route in buy, so both
 * must go on testing the same field. The panel closes as soon as the purchase is started and does
 * not wait for its outcome.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { ActivityCycleGiftTipUIGui } from '#src/gen/gui/Activity';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { listRewards, priceColor, priceText, yuanOf } from '#src/game/bases/offerViews';

/** Confirms the purchase of a pack. */
@fClass('ActivityCycleGiftTipModule')
export class ActivityCycleGiftTipModule extends ActivityPanelBaseModule<
  ActivityCycleGiftTipUIGui,
  OpenData<'ActivityCycleGiftTipModule'>
> {
  override guiCls = ActivityCycleGiftTipUIGui;
  override binderCls = ActivityCycleGiftTipBinder;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActivityCycleGiftTipBinder')
class ActivityCycleGiftTipBinder extends FViewBinder<ActivityCycleGiftTipModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_cancelBtn);
    this.guiComp.m_compBtn.onClick(() => this.buy());
  }

  override update(): void {
    const view = this.guiComp;
    const { cfg } = this.moduleData.itemData;
    muiUtil.placeQuestion(view.m_centerNode, view.m_compBtn);
    view.m_titleLabel.text = cfg.GiftName;
    view.m_tipLb.text = mstring.replaceString(this.mLang.PAY_TIP, cfg.GiftName);
    view.m_payType.selectedPage = cfg.RechargeID ? 'rmb' : 'ingot';
    // Both labels get the text whatever the currency; the page chosen above tells money from
    // ingots.
    view.m_monryLb.text = view.m_ingotLb.text = priceText(cfg);
    view.m_ingotLb.color = priceColor(cfg, 'ink');
    listRewards(view.m_mlist, cfg.ChargedGift);
  }

  private buy(): void {
    const { activityId, itemData } = this.moduleData;
    const { cfg, data } = itemData;
    // The cost in ingots, used on the second route alone: a Price of 60 becomes one entry with num
    // 60.
    const itemArray = [{ itemId: ITEM_ID.INGOT, num: cfg.Price }];
    // Handed over rather than sent here, which leaves it to costOrConvert when the request for the
    // pack goes out.
    const succCb = () => mactivityProto.payAcitityInfo(activityId, data.giftId);
    if (cfg.RechargeID) ActivityLogic.instance.payOrder(activityId, data.giftId, yuanOf(cfg), cfg.GiftName, true);
    else mbagUtil.costOrConvert({ itemArray, isAgreed: true, succCb });
    this.module.hide();
  }
}
