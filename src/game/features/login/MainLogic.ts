import { BinaryAsset, engine, fonts, SDFRichText } from '#src/engine';
import {
  Application,
  AudioManager,
  fClass,
  fSingle,
  FSingleBase,
  FutureTimeManager,
  GameLayer,
  JTimer,
  mapp,
  mclass,
  mfGlobal,
  mlang,
  mload,
  mmodule,
  mstring,
  mtrace,
  ScheduleManager,
} from '#src/framework';
import type { HeartBeatSC, KickOfflineSC } from '#src/gen/messages';
import { ScrollPane, UiPackage } from '#src/uikit';
import { mglobal } from '#src/game/config/GlobalData';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GameCfg } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { LogLogic } from '#src/game/features/guide/LogLogic';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { goBack } from '#src/game/shell/goBack';
import { muiUtil } from '#src/game/shell/UIUtil';
import { FrontBackLogic } from './FrontBackLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { LoadingProgress } from './LoadingProgress';
import { mloginApi } from './LoginApi';
import { mloginEvent } from './LoginEvent';
import { LoginLogic } from './LoginLogic';
import { mloginProto } from './LoginProto';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { msessionSteps } from '#src/game/net/SessionSteps';

/** The host's name for the phone's back key. */
const KEY_BACK = 'GoBack';
/** Of a keyboard. */
const KEY_ESCAPE = 'Escape';
const HEARTBEAT_SECONDS = 10;
/** A reconnect is given up when this many connections in a row closed before the reply to the login. */
const MAX_LOST_LOGINS = 3;
/** How long each phase may take, and its name in the log. */
const PATIENCE = {
  RESOURCES: [30, 'WaitResLoad2'],
  LOGIN: [5, 'LoginGameServer1'],
  FIRST_DATA: [10, 'ReqLoginInfo3'],
} as const;
/** Stretches of the loading bar. */
const STRETCH = { RESOURCES: [20, 88], LOADED: [90, 96], CONNECTING: [97, 100] } as const;

/** The logics that run the session itself. */
const SESSION = ['MainLogic', 'FrontBackLogic', 'LangManager', 'ProtoManager', 'LogLogic', 'LoginLogic', 'GameProxy'];

/**
 * Runs the session: account login, first connection, heartbeat and reconnects. It stores no phase; the state follows
 * from the connection, the login and a single watchdog. Every failure ends on a screen with a button to press.
 */
@fSingle
@fClass('MainLogic')
export class MainLogic extends FSingleBase {
  private _bHasRecvHeartData = true;
  private _fnHookBack: (() => void) | null = null;
  private _heartTimer: JTimer | null = null;
  private _jwaitTimer: JTimer | null = null;
  private _bResOver = false;
  /** Enter was pressed, and no connection has been started since. */
  private _bCanLogin = false;
  private lostLogins = 0;
  private progress = new LoadingProgress(this);

  constructor() {
    super();
    const [front, proxy, login] = [FrontBackLogic.instance, GameProxy.instance, LoginLogic.instance];
    proxy.isBackGround = () => front.isBackGround;
    this.listen(front, FrontBackLogic.EVENT_SHOW, this.onForeground);
    engine.input.on('keydown', this.onKeyDown, this);
    this.listen(proxy, mserverEvent.CONNECT_ING, this.onReconnecting);
    this.listen(proxy, mserverEvent.CONNECTED, this.onConnected);
    this.listen(proxy, mserverEvent.CONNECT_FAIL, this.onConnectFail);
    this.listen(proxy, mserverEvent.SERVER_ERROR, this.onServerError);
    this.listen(proxy, mserverEvent.CLOSED, this.onClosed);
    this.listen(proxy, mserverEvent.LOGIN_REFUSED, this.onLoginRefused);
    this.listen(login, mloginEvent.LOGIN_API_SUCC, this._onLoginApiSucc);
    this.listen(login, mloginEvent.LOGIN_GAME_SUCC, this.onGameLogin);
    this.listen(login, mloginEvent.CFG_BIN_INITED, this.connectWhenReady);
  }

  static override get instance(): MainLogic {
    return this.single();
  }

  setBackHook(hook: (() => void) | null): void {
    this._fnHookBack = hook;
  }

  isServerCrossOpen(): boolean {
    return CommonCfg.getGlobalNumber(GLOBAL_ID.CROSS_OPEN_DAY) <= muser.myData.getCrossServerOpenDays();
  }

  override removeAllEvent(): void {
    engine.input.offAll(this);
  }

  override dispose(): void {
    this.stopHeartbeat();
    this.stopWatch();
    super.dispose();
  }

  // ---- from the account to the server ----

  /** The login screen stays until the next one has shown: without a server list the player can try again. */
  private _onLoginApiSucc(): void {
    Platform.checkNewVision(() => {
      this.loadConfig();
      const showCallback = () => mmodule.disposeModule(ModuleName.LoginMainModule);
      mloginApi.getServerList(() => {
        if (LoginLogic.instance.isLoginSucc) return; // the answer to an earlier login, and the player is in the game
        mmodule.showGuiModule(ModuleName.LoginEnterModule, { showCallback });
      });
    });
  }

  private loadConfig(): void {
    const { jsonAddr, jsonVerion = '' } = muser.myData.loginInfo;
    const isNewer = mstring.verCmp(jsonVerion, mglobal.version) > 0;
    const source = mfGlobal.hrefParams.params.json || (isNewer && jsonAddr);
    const failed = () => this.onFilesFailed();
    const parse = (archive: BinaryAsset) => LoginLogic.instance.parseCfgBin(archive, undefined, failed);
    if (!source) return mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', parse, failed);
    mtrace.log('config archive from', source);
    mload.loadRes(source, BinaryAsset, parse, failed);
  }

  /** Tables or pictures have not come whole. Trying again also enters, if the player had pressed enter already. */
  private onFilesFailed(): void {
    const wasEntering = this._bCanLogin;
    this._bCanLogin = false;
    this.stopWatch();
    this.uncoverAlerts();
    const again = () => {
      if (!GameCfg.isAllInited) this.loadConfig();
      if (!wasEntering) return;
      this._bCanLogin = true;
      this.loadPreloadRes();
    };
    mpopupUtil.alert({
      msg: mlang.text('LOGIN').BAD_FILES,
      yes: mlang.text('NET').RETRY,
      justOne: true,
      yesFunc: again,
    });
  }

  setCanLogin(flag: boolean): void {
    this._bCanLogin = flag;
  }

  loadPreloadRes(): void {
    const { COMMON_BUNDLES, GAME_PRELOAD_BUNDLES } = mcommonConst;
    const failed = () => void (this._bCanLogin && this.onFilesFailed());
    const watch = () => void (this._bCanLogin && this.watch(...PATIENCE.RESOURCES, failed));
    this.progress.run(...STRETCH.RESOURCES);
    watch(); // and again after each bundle: a slow line may take longer for all of them
    const loadGame = () => {
      mtrace.log('COMMON_BUNDLES===========ok');
      mload.loadBundlesAndPkgs(GAME_PRELOAD_BUNDLES, loaded, watch, failed);
    };
    const loaded = () => {
      mtrace.log('GAME_PRELOAD_BUNDLES===========ok');
      this.onResourcesLoaded();
    };
    mload.loadBundlesAndPkgs(COMMON_BUNDLES, loadGame, watch, failed);
  }

  private onResourcesLoaded(): void {
    this._bResOver = true;
    if (!this._bCanLogin) return; // given up meanwhile
    this.progress.run(...STRETCH.LOADED);
    msessionSteps.run('preloaded');
    this.connectWhenReady();
  }

  /** Tables, bundles and the enter button may come in any order; the last of them starts the connection. */
  private connectWhenReady(): void {
    if (!GameCfg.isAllInited || !this._bResOver || !this._bCanLogin) return;
    this._bCanLogin = false;
    const { ip_extranet = '', port = '', protocol = '' } = LoginLogic.instance.selServer;
    if (!ip_extranet) return this.onConnectFail(); // closed since the player pressed enter
    Platform.platformReport(ReportType.SelServer);
    this.progress.run(...STRETCH.CONNECTING);
    GameProxy.instance.connectServer(ip_extranet, port, protocol);
  }

  private onConnected(): void {
    this.stopHeartbeat(); // one that was due while the line was down must not end the new line
    const { account = '', token = '' } = muser.myData.loginInfo;
    mloginProto.loginReq(account, token);
    this.watch(...PATIENCE.LOGIN);
  }

  // ---- into the game ----

  private onGameLogin(): void {
    this.lostLogins = 0;
    if (GameProxy.instance.isThisReconnect) {
      this.closeAll();
      this.progress.run(...STRETCH.CONNECTING);
      this.checkVersion();
    }
    this.startHeartbeat();
    LogLogic.instance.start(true);
    LogLogic.instance.initUI();
    FutureTimeManager.instance.start();
    msessionSteps.run('login');
    this.enterGame();
  }

  private enterGame(): void {
    if (!LoginLogic.instance.isLoginSucc) return mtrace.log('login not succ###');
    const { travelId, gotOpeningReward } = muser.myData.attrInfo;
    mtrace.log('travelId', travelId, 'gotOpeningReward', gotOpeningReward);
    this.watch(...PATIENCE.FIRST_DATA);
    mloginProto.loginInfoReq(() => {
      this.stopWatch();
      const showCallback = () => this.onEntered();
      if (travelId > 1) muiUtil.toLobby(showCallback);
      else if (!gotOpeningReward) mmodule.showGuiModule(ModuleName.FirstCartoonModule, { showCallback });
      else mmodule.showGuiModule(ModuleName.TravelMazeModule, { showCallback, isPrologue: true });
    });
  }

  private onEntered(): void {
    if (GameProxy.instance.isThisReconnect) mpopupUtil.toast(mlang.text('NET').RECONNECTED);
    UiPackage.whenPictured(() => {
      this.hideLoading();
      for (const face of ['text', 'brush']) fonts.get(face)?.fetchOwn(); // the next screens appear with their letters
    });
  }

  /** A new version may have been released while the application stayed open. */
  private checkVersion(): void {
    if (!mapp.bridge) return;
    mloginApi.getClientNewVer(({ data }) => {
      muser.myData.updateVerInfo(data ?? {});
      msessionSteps.run('newVersions');
    });
  }

  // ---- the watchdog and the heartbeat ----

  private watch(seconds: number, tag: string, late = () => this.onServerError()): void {
    this.stopWatch();
    mtrace.log('_startJITimer======>', seconds);
    let count = 0;
    this._jwaitTimer = this.timer.schedule(this, 1, () => {
      if (++count < seconds) return;
      mtrace.warn('time out will call _onServerError####', tag);
      GameProxy.instance.destroyClient();
      late();
    });
  }

  private stopWatch(): void {
    this._jwaitTimer?.stop();
    this._jwaitTimer = null;
  }

  private startHeartbeat(): void {
    this.stopHeartbeat();
    this._heartTimer = this.timer.schedule(this, HEARTBEAT_SECONDS, this.beat);
  }

  private beat(): void {
    if (this._bHasRecvHeartData) {
      this._bHasRecvHeartData = false;
      return mloginProto.loginHeartBeatReq();
    }
    this.stopHeartbeat();
    mtrace.log('heartBeat msg timeout! will close and reconnect!');
    GameProxy.instance.destroyClient();
    this.reconnect();
  }

  private stopHeartbeat(): void {
    this._heartTimer?.stop();
    this._heartTimer = null;
    this._bHasRecvHeartData = true;
  }

  setHeartBeatRes({ timeStamp }: HeartBeatSC): void {
    this._bHasRecvHeartData = true;
    FutureTimeManager.instance.setNowTime(timeStamp);
  }

  // ---- when the line is lost ----

  private onClosed(): void {
    mthinkUtil.networkError();
    if (!LoginLogic.instance.isLoginSucc) {
      const mayRetry = GameProxy.instance.checkCanReconnect() && ++this.lostLogins < MAX_LOST_LOGINS;
      if (!mayRetry) return this.onServerError();
    }
    this.stopHeartbeat();
    this.stopWatch();
    LoginLogic.instance.setLoginSucc(false);
    JTimer.callLater(this, () => this.reconnect());
  }

  /** The feature logics are switched off and the player's data is replaced; the screens stay until the new login. */
  private reconnect(): void {
    if (FrontBackLogic.instance.isBackGround) return mtrace.log('in the background: no reconnect');
    const { ip_extranet, port, protocol } = LoginLogic.instance.selServer;
    if (!ip_extranet || !port || !protocol) return mtrace.error('not find server info!!!');
    AudioManager.instance.stopAll();
    ScheduleManager.instance.unScheduleAll();
    ScrollPane.stopAll(); // rows that came into view would miss the data
    engine.input.cancelAll();
    for (const screen of mmodule.getManager().loading) screen.hideImmediately(); // they, too, would come up without it
    FSingleBase.runOnAllInstance([{ propName: 'setEnable', type: mclass.PROP_TYPE.FUNC, v: false }], SESSION);
    this.forgetPlayer();
    GameProxy.instance.reconnect();
  }

  /** All but his login: another may come in next. */
  private forgetPlayer(): void {
    const { loginInfo } = muser.myData;
    muser.myData = new muser.UserData();
    muser.myData.setLoginInfo(loginInfo);
  }

  /** Also when the proxy tries again by itself: until it is through, taps lead nowhere. */
  private onReconnecting(): void {
    this.stopWatch(); // each attempt has its own timeout
    if (mmodule.isShowByModule(ModuleName.ReconnectTipModule)) return;
    mmodule.showGuiModule(ModuleName.ReconnectTipModule, null, GameLayer.Top);
  }

  private onConnectFail(): void {
    const wasIn = LoginLogic.instance.isLoginSucc;
    this.stopHeartbeat(); // one that was due would take the question away
    this.stopWatch();
    LoginLogic.instance.setLoginSucc(false);
    this.uncoverAlerts();
    if (wasIn) return this.askForRetry();
    this.closeAll();
    this.backToLogin();
  }

  private backToLogin(reason = mlang.text('NET').RECONNECT_FAIL): void {
    this._bCanLogin = false; // a load that finishes later must not start a connection
    GameProxy.instance.setCanReconnect(false);
    this.forgetPlayer();
    if (!UiPackage.get(PkgBundleName.Login)) return Platform.restartGame();
    // Why he is back stays until he has read it: on a busy machine a toast may be over before anything is drawn.
    const showCallback = () => mpopupUtil.alert({ msg: reason, justOne: true, txtAlign: 'center' });
    mmodule.showGuiModule(ModuleName.LoginMainModule, { showCallback });
  }

  /** The same login would be refused again. */
  private onLoginRefused(reason: string): void {
    GameProxy.instance.destroyClient();
    LoginLogic.instance.setLoginSucc(false);
    this.onServerError(reason);
  }

  private askForRetry(): void {
    const { RECONNECT_FAIL, RETRY } = mlang.text('NET');
    mpopupUtil.alert({
      msg: RECONNECT_FAIL,
      yes: RETRY,
      yesFunc: () => this.reconnect(),
      noFunc: () => Platform.restartGame(),
      mustAnswer: true,
    });
  }

  private onServerError(reason?: string): void {
    this.stopHeartbeat();
    this.stopWatch();
    this.hideLoading();
    mmodule.showGuiModule(ModuleName.ReconnectTipModule);
    // Deferred, because the object that reports the error is about to be destroyed.
    JTimer.callLater(this, () => {
      const wasIn = LoginLogic.instance.isLoginSucc;
      this.closeAll();
      if (wasIn) this.onConnectFail();
      else this.backToLogin(reason);
    });
  }

  setKickOff({ hint }: KickOfflineSC): void {
    this.stopWatch();
    this.stopHeartbeat();
    GameProxy.instance.destroyClient();
    LoginLogic.instance.setLoginSucc(false);
    GameProxy.instance.setCanReconnect(false);
    this.uncoverAlerts();
    mpopupUtil.alert({ msg: hint || mlang.text('NET').KICK_OFF, justOne: true, yesFunc: () => Platform.restartGame() });
  }

  private onForeground(): void {
    if (GameProxy.instance.isConnected) {
      mtrace.log('front connected======>');
      if (!LoginLogic.instance.isLoginSucc) return;
      // The answer sets the clock, which counts frames, and there were none meanwhile. Without one the line is dead.
      this.startHeartbeat();
      this.beat();
    } else if (GameProxy.instance.checkCanReconnect()) this.reconnect();
    else mtrace.log('front can not reconnect======>');
  }

  // ---- ends ----

  private hideLoading(): void {
    this.progress.stop();
    muiUtil.hideLoading();
  }

  /** Screens above the alert layer would block the alert's buttons. */
  private uncoverAlerts(): void {
    mmodule.hideModule(ModuleName.ReconnectTipModule);
    mmodule.hideModule(ModuleName.GuideMainModule);
    this.hideLoading();
  }

  /** Resets the client to its state before the login; the config tables stay. */
  private closeAll(): void {
    this.progress.stop();
    muiUtil.removeVideo();
    mmodule.getManager().removeAllOpenIng();
    mmodule.getManager().hideAllModuleExcepts();
    Application.scene?.removeAllLayerChildren();
    SDFRichText.newPool();
    mclass.runOnTagCls(
      mclass.TAG.SINGLE,
      [{ propName: 'destroy', type: mclass.PROP_TYPE.FUNC }],
      [...SESSION, 'UpdateLogic'],
    );
  }

  /** Everything begins anew from the boot scene, with all bundles loaded afresh. */
  static restartGame(): void {
    const it = this.instanceJustGet();
    it?.removeAllEvent();
    it?.stopHeartbeat();
    FrontBackLogic.instanceJustGet()?.offEvent();
    GameProxy.instanceJustGet()?.destroyClient();
    AudioManager.instance.stopAll();
    for (const name of Object.values(BundleName)) engine.assets.removeBundle(name);
    Application.restart(() => msessionSteps.run('restart'));
  }

  private onKeyDown(key: string): void {
    if (key === KEY_BACK) this._fnHookBack?.();
    if (key === KEY_ESCAPE) goBack();
  }
}
