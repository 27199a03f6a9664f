/*
 * Logs the player in, either with a typed account and password or through the platform, depending
 * on whether H5_LOGIN is open. The platform way starts by itself when the screen shows, and the
 * button repeats it. Both ways meet in loginGameCenter, which holds back a second login for a
 * moment. The fields are filled from the saved login, from keptLogin when no password was saved,
 * or with the test account in the page's address.
 */
import { fClass, FViewBinder, mfGlobal, mmodule } from '#src/framework';
import { Http } from '#src/framework/network/Http';
import { LoginMainGui } from '#src/gen/gui/Login';
import { UI_EVENT } from '#src/uikit';
import { mglobal } from '#src/game/config/GlobalData';
import { ModuleName } from '#src/game/config/ModuleName';
import { NoticeLogic } from '#src/game/features/notice/NoticeLogic';
import { Platform } from '#src/game/platform/Platform';
import { ChannelConst, FuncIsOpenConst, PlatformConst } from '#src/game/platform/PlatformConst';
import type { PlatformLogin } from '#src/game/platform/PlatformTypes';
import { UpdateLogic } from '#src/game/platform/UpdateLogic';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { showLogo } from '#src/game/shell/loading/showLogo';
import { UnderWayLogic } from '#src/game/shell/loading/UnderWayLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mloginApi } from '../LoginApi';
import { keptLogin } from '../keptLogin';
import { sayIndulge, showIfProtocol } from '../loginNotices';
import { mwebApiConst } from '../WebApiConst';

const MUSIC = 'bgm/scene05';
/** The minimum interval between two logins. */
const LOCK_SECONDS = 1;
/** The password of test accounts named in the page's address. */
const TEST_PASSWORD = '000000';

/** The first screen: the account login. */
@fClass('LoginMainModule')
export class LoginMainModule extends CompFullUIBase<LoginMainGui> {
  override guiCls = LoginMainGui;
  override binderCls = LoginMainBinder;
  override langKey = 'LOGIN' as const;
  override defData: FullScreenOptions = { showChatBtn: false };
}

const hasOwnAccounts = (): boolean => Platform.checkFuncIsOpen(FuncIsOpenConst.H5_LOGIN);

@fClass('LoginMainBinder')
class LoginMainBinder extends FViewBinder<LoginMainModule> {
  /**
   * True while a further login is held back. It does not say that the player is logged in.
   */
  private _isLogin = false;

  override addEvents(): void {
    const { m_btnAge, m_bottom } = this.guiComp;
    m_btnAge.onClick(() => muiUtil.open16());
    m_bottom.m_btnLogin.onClick(() => this.doLogin());
    for (const input of [m_bottom.m_inputAccount, m_bottom.m_inputPwd]) input.on(UI_EVENT.SUBMIT, () => this.doLogin());
    m_bottom.m_btnReg.onClick(() => this.register());
    showIfProtocol(m_bottom.m_richIndulgeDesc);
  }

  override updateLang(): void {
    const { m_inputAccount, m_inputPwd, m_btnLogin, m_btnReg, m_copyRight, m_richIndulgeDesc } = this.guiComp.m_bottom;
    const { mLang } = this;
    m_inputAccount.prompt = mLang.INPUT_ACC;
    m_inputPwd.prompt = mLang.INPUT_PWD;
    m_inputAccount.autofill = 'username';
    m_inputPwd.autofill = 'current-password';
    m_btnLogin.title = mLang.BTN_LOGIN;
    m_btnReg.title = mLang.BTN_REG;
    m_copyRight.m_lblHealth.text = mLang.HEALTH_ADVICE;
    m_copyRight.m_richCopyright.text = mLang.COPYRIGHT;
    sayIndulge(m_richIndulgeDesc, mLang);
  }

  override update(): void {
    const { m_lblVersion, m_bottom, m_loaderLogo } = this.guiComp;
    m_lblVersion.text = UpdateLogic.instance.getClientVer();
    const { account = '', password = '' } = muser.myData.loginInfo;
    this.fill(account, password);
    if (!password && hasOwnAccounts()) void this.fillKept();
    // Comes after the other fills and so replaces them. If fillKept answers later, it finds a
    // password in the field and leaves the test account alone.
    this.registerTestAccount();
    m_bottom.m_platformType.selectedPage = hasOwnAccounts() ? 'h5' : 'os';
    showLogo(m_loaderLogo);
  }

  override onShow(): void {
    void UnderWayLogic.instance; // the next screens' files may be late as well
    AudioLogic.instance.playByFile(MUSIC, true, true);
    // A lock left from an earlier visit must not stop the automatic login below.
    this._isLogin = false;
    if (!hasOwnAccounts()) this.doLogin();
  }

  /** With what has been typed here, unless that is an account already. */
  private register(): void {
    const { m_inputAccount, m_inputPwd } = this.guiComp.m_bottom;
    // If the field still holds the saved account "abc", the register screen opens empty; if it
    // holds "abd", that name and its password go along.
    const isNew = m_inputAccount.text !== (muser.myData.loginInfo.account ?? '');
    const typed = isNew ? { account: m_inputAccount.text, password: m_inputPwd.text } : {};
    mmodule.showGuiModule(ModuleName.RegisterModule, typed);
  }

  private fill(account: string, password: string): void {
    const { m_inputAccount, m_inputPwd } = this.guiComp.m_bottom;
    m_inputAccount.text = account;
    m_inputPwd.text = password;
  }

  /** What the player has typed meanwhile stays. */
  private async fillKept(): Promise<void> {
    const kept = await keptLogin.read();
    // The screen may have closed during the wait, hence isValid. A password already in the field
    // keeps both fields as they are.
    if (kept && this.isValid && !this.guiComp.m_bottom.m_inputPwd.text) this.fill(kept.account, kept.password);
  }

  /** For testing in a browser: the page's address names the account, or 0 for a new one each time. */
  private registerTestAccount(): void {
    const { test } = mfGlobal.hrefParams.params;
    if (!test) return;
    const username = test === '0' ? String(Date.now()) : test;
    // Handed over for both callbacks, so the login is tried whichever of them is called, for
    // instance when the name is registered already.
    const login = () => void (this.isValid && this.doLogin());
    this.fill(username, TEST_PASSWORD);
    Http.callApi(
      mglobal.web,
      mwebApiConst.HTTP_API.REGISTER,
      { username, password: TEST_PASSWORD },
      login,
      'POST',
      login,
    );
  }

  private doLogin(): void {
    // The platform way needs no fields, so their checks come after this.
    if (!hasOwnAccounts()) return void this.loginByPlatform();
    const { m_inputAccount, m_inputPwd } = this.guiComp.m_bottom;
    if (!m_inputAccount.text) return mpopupUtil.toast(this.mLang.INPUT_ACC);
    if (!m_inputPwd.text) return mpopupUtil.toast(this.mLang.INPUT_PWD);
    // Read once, so that keptLogin is offered exactly what was sent, even if the fields change
    // before the answer.
    const [account, password] = [m_inputAccount.text, m_inputPwd.text];
    this.loginGameCenter(
      {
        platformAccountID: account,
        platformToken: password,
        channelID: ChannelConst.CHANNEL_VESSIK,
        appID: '',
        sdkplatform: PlatformConst.PLATFORM_VESSIK,
        extraParam: getDebugKeyInfo(),
      },
      () => void keptLogin.offer({ account, password }),
    );
  }

  private async loginByPlatform(): Promise<void> {
    mthinkUtil.pullSdk();
    // A failed platform login becomes null and ends quietly. The lock is not set yet at this
    // point, so the next tap can start again.
    const login = await Platform.login().catch(() => null); // the button tries again
    if (!login || !this.isValid) return;
    mthinkUtil.sdkLoginDone();
    mthinkUtil.setId(mglobal.sdkUserId);
    this.loginGameCenter(login);
  }

  private loginGameCenter(login: PlatformLogin, onOk?: () => void): void {
    if (this._isLogin) return;
    // Called from two places: by the timer after one second, so that a login without an answer
    // cannot block the button for good, and through the callback given to mloginApi.login, which
    // may free it sooner.
    const unlock = () => void (this._isLogin = false);
    this._isLogin = true;
    this.module.timer.scheduleOnce(this, unlock, LOCK_SECONDS);
    // Runs onOk only here, so a typed password is not offered to keptLogin before the login has
    // gone through. Clearing the notice flag lets LoginEnterModule open the notices again.
    const done = () => {
      mthinkUtil.sdkLoginDone();
      onOk?.();
      NoticeLogic.instance.setHasAutoTipNotice(false);
    };
    mloginApi.login(login, done, unlock);
  }
}

/** A testers' setting on the device; its first field is sent with the login. */
function getDebugKeyInfo(): string | undefined {
  // "a|b|c" gives {"DebugKey":"a"}, while "a|b" has too few fields and gives undefined. Without
  // localStorage the text is "undefined", a single field, and nothing is sent either.
  const fields = String(mfGlobal.localStorage?.getItem('DebugKey', '')).split('|');
  return fields.length >= 3 ? JSON.stringify({ DebugKey: fields[0] }) : undefined;
}
