/*
 * Puts a price question to the player: the opener passes `what`, `num` and an optional
 * `payCallback`, and the binder writes the first two into the labels. Nothing is paid for here;
 * agreeing closes the panel and hands control back through the callback.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { ActivityAlertUIGui } from '#src/gen/gui/Activity';

/** Confirms a price in money. */
@fClass('ActivityAlertModule')
export class ActivityAlertModule extends CompPanelUIBase<ActivityAlertUIGui, OpenData<'ActivityAlertModule'>> {
  override guiCls = ActivityAlertUIGui;
  override binderCls = ActivityAlertBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('ActivityAlertBinder')
class ActivityAlertBinder extends FViewBinder<ActivityAlertModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    this.guiComp.m_btnYes.onClick(() => {
      // Hiding comes first, so the callback starts with this panel already told to close. Without
      // a callback, yes simply closes.
      this.module.hide();
      this.moduleData.payCallback?.();
    });
  }

  override update(): void {
    const { m_centerNode, m_richCtx, m_ingotLabel, m_btnYes } = this.guiComp;
    const { num, what } = this.moduleData;
    muiUtil.placeQuestion(m_centerNode, m_btnYes);
    m_richCtx.text = mstring.replaceString(mlang.text('ACTIVITY').PRICE_OF, what);
    m_ingotLabel.text = `￥${num}`;
  }
}
