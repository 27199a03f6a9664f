/*
 * Shows the privacy notice with links to the two documents and records the player's choice.
 * Accepting stores the agreement through LoginLogic and closes the panel; refusing opens a second
 * question, and only a no to that ends the app. Showing the notice and pressing either button are
 * reported to the analytics.
 */
import { fClass, FViewBinder, mapp } from '#src/framework';
import { PermissionUIGui } from '#src/gen/gui/Loading';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { mpopupUtil } from '../PopupUtil';
import { mthinkUtil } from '../analytics/ThinkUtil';
import { muiUtil } from '../UIUtil';

/** Asks before the first start on a phone whether the player accepts what the game does with their data. */
@fClass('PermissionModule')
export class PermissionModule extends CompPanelUIBase<PermissionUIGui> {
  override guiCls = PermissionUIGui;
  override binderCls = PermissionBinder;
  override langKey = 'PERMISSION' as const;
  override defData: PanelOptions = { showChatBtn: false };
}

@fClass('PermissionBinder')
class PermissionBinder extends FViewBinder<PermissionModule> {
  override updateLang(): void {
    const { m_richCtx } = this.guiComp;
    m_richCtx.text = this.mLang.CTX ?? '';
    // The names must match those in the url tags of the localized text, or the link has nothing to
    // call.
    m_richCtx.setLink('onClickUser', () => muiUtil.openUserAgree());
    m_richCtx.setLink('onClickPrivacy', () => muiUtil.openPrivacy());
  }

  override addEvents(): void {
    const { m_btnYes, m_btnNo } = this.guiComp;
    m_btnYes.onClick(this.agree, this);
    m_btnNo.onClick(this.refuse, this);
  }

  override onShow(): void {
    mthinkUtil.privacy();
  }

  private agree(): void {
    mthinkUtil.privacyOper('agree');
    LoginLogic.instance.setAgreePermission(true);
    this.module.hide();
  }

  /**
   * The notice is not hidden here. The alert has no yesFunc, so its yes button just closes it and
   * the player is back at the notice.
   */
  private refuse(): void {
    mthinkUtil.privacyOper('reject');
    const { ALERT_TITLE, ALERT_CONTENT, ALERT_OK, ALERT_CANCEL } = this.mLang;
    mpopupUtil.alert({
      title: ALERT_TITLE,
      msg: ALERT_CONTENT,
      yes: ALERT_OK,
      no: ALERT_CANCEL,
      noFunc: () => mapp.terminateApp(),
    });
  }
}
