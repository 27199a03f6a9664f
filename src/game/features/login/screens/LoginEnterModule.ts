/*
 * Shows the server to be entered, the agreement and the notices, and starts loading the game on a
 * tap. The tap has to get past the agreement and the server's state in enter before MainLogic is
 * told to go on. The tick of the agreement is kept in LoginLogic: a change is written there, and
 * update reads it back. The screen stays until LOGIN_GAME_SUCC arrives, then disposes of itself.
 */
import { fClass, FViewBinder, mmodule, mtrace } from '#src/framework';
import { LoginEnterGui } from '#src/gen/gui/Login';
import { UI_EVENT } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { NoticeLogic } from '#src/game/features/notice/NoticeLogic';
import { nativeHost } from '#src/game/platform/host/NativeHost';
import { Platform } from '#src/game/platform/Platform';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { showLogo } from '#src/game/shell/loading/showLogo';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mloginApi } from '../LoginApi';
import { mloginEvent } from '../LoginEvent';
import { LoginLogic } from '../LoginLogic';
import { sayIndulge, showIfProtocol } from '../loginNotices';
import { MainLogic } from '../MainLogic';
import { showServer } from './showServer';

/** The second screen: shows the chosen server and the enter button. */
@fClass('LoginEnterModule')
export class LoginEnterModule extends CompFullUIBase<LoginEnterGui> {
  override guiCls = LoginEnterGui;
  override binderCls = LoginEnterBinder;
  override langKey = 'LOGIN' as const;
  override depLogic = LoginLogic;
  override defData: FullScreenOptions = { showChatBtn: false };

  protected override addLogicEvents(): void {
    this.listen(LoginLogic.instance, mloginEvent.LOGIN_GAME_SUCC, () => {
      mtrace.log('_onLoginGameSucc==============');
      this.dispose();
    });
  }
}

@fClass('LoginEnterBinder')
class LoginEnterBinder extends FViewBinder<LoginEnterModule> {
  override addEvents(): void {
    const { m_btnAge, m_btnNotice, m_btnClear, m_groupClear, m_bottom } = this.guiComp;
    const { m_selServer, m_richAgreeDesc, m_btnCheckAgree, m_btnEnter, m_richIndulgeDesc, m_groupPrivacy } = m_bottom;
    const login = LoginLogic.instance;
    m_btnAge.onClick(() => muiUtil.open16());
    m_btnNotice.onClick(() => login.getNoticeAndShow(undefined, true));
    m_btnClear.onClick(() => Platform.clearAllCache());
    m_groupClear.visible = !!nativeHost(); // browsers look after their cache themselves
    m_selServer.onClick(() => mmodule.showGuiModule(ModuleName.ChooseServerModule));
    m_richAgreeDesc.setLink('onClickUser', () => muiUtil.openUserAgree());
    m_richAgreeDesc.setLink('onClickPrivacy', () => muiUtil.openPrivacy());
    m_btnCheckAgree.on(UI_EVENT.STATUS_CHANGED, () => login.setAgreePrivacy(m_btnCheckAgree.selected));
    m_btnEnter.onClick(() => this.enter());
    showIfProtocol(m_richIndulgeDesc, m_groupPrivacy);
  }

  override updateLang(): void {
    const { m_richAgreeDesc, m_btnEnter, m_copyRight, m_richIndulgeDesc } = this.guiComp.m_bottom;
    const { mLang } = this;
    m_richAgreeDesc.text = mLang.AGREE_CHECK;
    m_btnEnter.title = mLang.BTN_ENTER;
    // Both labels get the same text, because update shows only one of them.
    m_copyRight.m_lblHealth.text = m_copyRight.m_lblHealthRight.text = mLang.HEALTH_ADVICE;
    m_copyRight.m_richCopyright.text = mLang.COPYRIGHT;
    sayIndulge(m_richIndulgeDesc, mLang);
  }

  override update(): void {
    const { m_bottom, m_loaderLogo } = this.guiComp;
    const { m_btnCheckAgree, m_copyRight } = m_bottom;
    const login = LoginLogic.instance;
    m_btnCheckAgree.selected = login.isAgreePrivacy();
    m_btnCheckAgree.title = '';
    this.showSelServer();
    this.showNotices();
    const { isShowCopyRight } = Platform.getVestCfg();
    m_copyRight.m_lblHealth.visible = !isShowCopyRight;
    m_copyRight.m_lblHealthRight.visible = m_copyRight.m_richCopyright.visible = isShowCopyRight;
    showLogo(m_loaderLogo);
  }

  private showSelServer(): void {
    showServer(this.guiComp.m_bottom.m_selServer, LoginLogic.instance.selServer);
  }

  /** The notices open automatically only once after each login. */
  private showNotices(): void {
    const notices = NoticeLogic.instance;
    // The flag is set in the callback and not before the request, so if no callback comes, the
    // next update asks again. LoginMainModule clears it after a login.
    if (!notices.hasAutoTipNotice) LoginLogic.instance.getNoticeAndShow(() => notices.setHasAutoTipNotice(true));
  }

  private enter(): void {
    const { m_groupPrivacy, m_btnCheckAgree } = this.guiComp.m_bottom;
    // For a player who agrees only when asked: ticks the box and starts enter over, so that the
    // server check still follows.
    const onAgreed = () => {
      m_btnCheckAgree.selected = true;
      this.enter();
    };
    // Where the privacy group is hidden, no agreement is asked for. Otherwise a false from
    // checkAgree ends this attempt, and only onAgreed can take it up again.
    if (m_groupPrivacy.visible && !LoginLogic.instance.checkAgree(true, onAgreed)) return;
    if (LoginLogic.instance.isServerClosed) {
      mpopupUtil.toast(this.mLang.SERVER_CLOSED);
      // The fresh list only updates the server shown; the player has to tap again to enter.
      return mloginApi.getServerList(() => this.showSelServer()); // it may be open at the next tap
    }
    // Set before the loading starts, so the permission already stands however soon the loading
    // ends.
    MainLogic.instance.setCanLogin(true);
    MainLogic.instance.loadPreloadRes();
  }
}
