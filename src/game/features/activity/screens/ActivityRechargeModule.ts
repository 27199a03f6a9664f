/*
 * Asks whether to pay for an order with recharge cards or with money. The opener supplies the
 * order, the card item and its amount, and a payMoney callback for the other choice. Either button
 * closes the panel after starting its payment, and the number of cards owned follows changes in
 * goods while it is open.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { TapRun } from '#src/game/shell/TapRun';
import { ActivityRechargeUIGui } from '#src/gen/gui/Activity';
import { mactivityProto } from '../ActivityProto';
import { showIcon, yuanText } from '#src/game/bases/offerViews';

/** Lets a player who holds enough recharge cards pay with them. */
@fClass('ActivityRechargeModule')
export class ActivityRechargeModule extends CompPanelUIBase<ActivityRechargeUIGui, OpenData<'ActivityRechargeModule'>> {
  override guiCls = ActivityRechargeUIGui;
  override binderCls = ActivityRechargeBinder;
  override defData: PanelOptions = { emptyClose: true };

  /** The taps that led here may go on; they don't answer. */
  override checkCanCloseByEmpty(): boolean {
    return TapRun.instance.isFresh && super.checkCanCloseByEmpty();
  }
}

@fClass('ActivityRechargeBinder')
class ActivityRechargeBinder extends FViewBinder<ActivityRechargeModule> {
  override addEvents(): void {
    followGoods(this, () => this.drawOwned());
    this.guiComp.m_playBtn.onClick(() => {
      // Copied out of moduleData first, so the later callback still has this order's values after
      // the panel has been hidden.
      const { activityId, uniqueId, itemId, num } = this.moduleData;
      const succCb = () => mactivityProto.activityToPayOrderByRechargeCardReq(activityId, uniqueId, itemId, num);
      // The pay request is handed over as the success callback, so it waits for costOrConvert and
      // is not sent by the tap itself.
      mbagUtil.costOrConvert({ itemArray: [{ itemId, num }], isAgreed: true, succCb });
      this.module.hide();
    });
    // Money payment stays with whoever opened the panel; this button only runs the callback it was
    // given.
    this.guiComp.m_rechargeBtn.onClick(() => {
      this.moduleData.payMoney();
      this.module.hide();
    });
  }

  override update(): void {
    const { m_centerNode, m_groupBtns, m_rechargeBtn, m_lblUse1, m_useIcon, m_haveIcon, m_useNum } = this.guiComp;
    const { itemId, num, what, price } = this.moduleData;
    const { CARDS_FOR, PAY_MONEY } = mlang.text('ACTIVITY');
    muiUtil.placeQuestion(m_centerNode, m_groupBtns);
    m_lblUse1.text = mstring.replaceString(CARDS_FOR, what);
    m_rechargeBtn.title = mstring.replaceString(PAY_MONEY, yuanText(price));
    // Both icons show the same item, once beside the cost and once beside the amount owned.
    // Without a config row they receive no icon name.
    for (const icon of [m_useIcon, m_haveIcon]) showIcon(icon, ItemCfg.getItemCfgById(itemId)?.ItemIcon);
    m_useNum.text = `${num}    `;
    this.drawOwned();
  }

  /**
   * Kept apart from update so that a change in goods redraws just this number.
   */
  private drawOwned(): void {
    this.guiComp.m_haveNum.text = mstring.numFormat(BagLogic.instance.getItemNumById(this.moduleData.itemId));
  }
}
