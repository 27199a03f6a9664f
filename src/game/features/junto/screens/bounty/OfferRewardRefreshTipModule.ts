/*
 * Confirms a paid refresh: the panel shows the price from its opening data, coloured by whether
 * the player can pay it. Confirming hides the panel and then runs the opener's `sureCallback`
 * through `TapRun`; the refresh itself is left to that callback. `update` is also handed to
 * `followGoods`, so the price can be drawn again while the panel is open.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { TapRun } from '#src/game/shell/TapRun';
import { muiUtil } from '#src/game/shell/UIUtil';
import { OfferRewardRefreshTipUIGui } from '#src/gen/gui/Junto';
import { MET_COLOR, SHORT_COLOR } from './bountyViews';

/** The only `tipType` that is in use. */
export const REFRESH_TIP = 1;

type Data = OpenData<'OfferRewardRefreshTipModule'>;

/** Asks before a refresh throws a good task away. */
@fClass('OfferRewardRefreshTipModule')
export class OfferRewardRefreshTipModule extends CompPanelUIBase<OfferRewardRefreshTipUIGui, Data> {
  override guiCls = OfferRewardRefreshTipUIGui;
  override binderCls = OfferRewardRefreshTipBinder;
}

@fClass('OfferRewardRefreshTipBinder')
class OfferRewardRefreshTipBinder extends FViewBinder<OfferRewardRefreshTipModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_cancelBtn);
    this.guiComp.m_compBtn.onClick(() => {
      // Taken out before `hide`, so the call below no longer depends on the panel's data. Without
      // a callback, confirming merely closes.
      const { sureCallback } = this.moduleData;
      this.module.hide();
      TapRun.instance.agreed(() => sureCallback?.())();
    });
    followGoods(this, this.update);
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_compBtn);
    const { tipType, goldNum } = this.moduleData;
    const { m_group1, m_group2, m_lblItemNum1 } = this.guiComp;
    m_group1.visible = tipType === REFRESH_TIP;
    m_group2.visible = false;
    m_lblItemNum1.text = String(goldNum);
    // Having exactly the price is enough: 50 payable against 50 gives `MET_COLOR`, 49 gives
    // `SHORT_COLOR`.
    m_lblItemNum1.color = BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= goldNum ? MET_COLOR : SHORT_COLOR;
  }
}
