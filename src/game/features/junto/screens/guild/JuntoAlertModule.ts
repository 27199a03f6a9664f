/*
 * Asks a question whose wording, item and answers all come from the opening data. "No" leaves the
 * panel, while "yes" calls `yesFunc` and doesn't close, so closing is up to the opener or the
 * player.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { JuntoAlertUIGui } from '#src/gen/gui/Junto';

/** A question that stays open after "yes". Its opener may rewrite the message and grey the yes button. */
@fClass('JuntoAlertModule')
export class JuntoAlertModule extends CompPanelUIBase<JuntoAlertUIGui, OpenData<'JuntoAlertModule'>> {
  override guiCls = JuntoAlertUIGui;
  override binderCls = JuntoAlertBinder;
  override langKey = 'ALERT' as const;
}

@fClass('JuntoAlertBinder')
class JuntoAlertBinder extends FViewBinder<JuntoAlertModule> {
  override addEvents(): void {
    const { m_btnNo, m_btnYes } = this.guiComp;
    this.module.leaveBy(m_btnNo);
    m_btnYes.onClick(() => {
      // Read at the moment of the tap, so an opener that greys the button while the panel is open
      // blocks `yesFunc` from then on.
      if (m_btnYes.m_isAsh.selectedPage === 'yes') mpopupUtil.toast('帮贡获取速度已达上限');
      else this.moduleData.yesFunc?.();
    });
  }

  override update(data: OpenData<'JuntoAlertModule'>): void {
    const { m_centerNode, m_richCtx, m_compTit, m_btnNo, m_btnYes, m_Icon, m_text } = this.guiComp;
    muiUtil.placeQuestion(m_centerNode, m_btnYes);
    const { TITLE, NO, YES } = this.mLang;
    // An empty string falls back to the standard wording too, not just a missing one.
    m_compTit.text = data.title || TITLE;
    m_btnNo.title = data.no || NO;
    m_btnYes.title = data.yes || YES;
    m_richCtx.text = data.msg;
    m_richCtx.align = data.txtAlign ?? 'left';
    for (const [link, handler] of Object.entries(data.richClick ?? {})) m_richCtx.setLink(link, handler);
    // Without an item the icon and its text are left untouched.
    if (!data.isItmeBool) return;
    showIcon(data.itmeid, m_Icon);
    // A count of 0 is shown as "0"; only a missing one leaves the text blank.
    m_text.text = String(data.itmeNum ?? '');
  }
}
