/*
 * Adapts the platform interface to a mini-game host and the publisher's SDK. initPlatform takes
 * the host from the global object and creates the SDK, on which login, payment, reports, sharing
 * and the clipboard then rely. A login stores the whole account as JSON in the login data, and pay
 * reads the user from there. Failures of sharing calls and reports are only logged, while a failed
 * login is passed on. The state of the update check lives outside the class, so it outlasts an
 * instance.
 */
import { fClass, mtrace } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import { mglobal } from '#src/game/config/GlobalData';
import type { Row } from '#src/game/config/GameCfg';
import { thinkService } from '#src/game/shell/analytics/thinkService';
import type { MiniGameAccount, MiniGameHost, MiniGamePayment, MiniGameSdk, ShareInfo } from './host/MiniGameHost';
import { MiniU8BaseSDK } from './MiniU8BaseSDK';
import { FuncIsOpenConst, ReportType } from './PlatformConst';
import type { PayOrder, PayReport, PlatformLogin, PlayerReport } from './PlatformTypes';

/**
 * Types without an entry here are not sent to the publisher.
 */
const EVENT_TYPE: Partial<Record<ReportType, number>> = {
  [ReportType.CreatePlayer]: 1,
  [ReportType.PayMoney]: 2,
  [ReportType.LoginGame]: 3,
};
/** Of the game's currency for one yuan. */
const RATIO = 10;

/**
 * No entry in checks means nobody has asked, an entry without hasUpdate means the answer is
 * pending, and one with it can be used at once.
 */
interface UpdateCheck {
  /** Unknown until the mini-game host has answered. */
  hasUpdate?: boolean;
  /** The login that goes on with the answer. */
  waiting: ((hasUpdate: boolean) => void) | null;
}
/** A mini-game host checks by itself and never forgets a listener, so each is asked once, whatever restarts. */
const checks = new WeakMap<MiniGameHost, UpdateCheck>();

/** The mini-game edition, with the publisher's SDK for its host. */
@fClass('WeiXinu8SDK')
export class WeiXinu8SDK extends MiniU8BaseSDK {
  // Only declared: they are filled while the base is still being built.
  declare private host: MiniGameHost;
  declare private sdk: MiniGameSdk;

  protected override initFuncIsOpen(): void {
    mtrace.log('weixinU8平台');
    // The base fills the table first; the entries below then override it.
    super.initFuncIsOpen();
    this._funcIsOpenDic[FuncIsOpenConst.H5_LOGIN] = 0;
    this._funcIsOpenDic[FuncIsOpenConst.WORKER_IMAGE] = 0;
  }

  override checkNoDynicNewFunc(): boolean {
    return true;
  }

  protected override initPlatform(): void {
    // The host has to be on the global object before this runs. Both host and sdk must be set
    // before apply and getShareInfo, which read them.
    this.host = globalThis.miniGameHost!;
    const { api, settings, createSdk, createAnalytics } = this.host;
    api.setKeepScreenOn({ keepScreenOn: true });
    this.sdk = createSdk(settings);
    this.apply('showShareMenu', { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] });
    // Passes one finished object, so friends see the same title for the whole session; the
    // timeline below gets a function and thus a new title each time.
    this.sdk.onShareAppMessage(this.getShareInfo());
    this.apply('onShareTimeline', () => this.getShareInfo());
    if (createAnalytics) thinkService.setMiniGame(createAnalytics);
  }

  /**
   * Calls a host function by name without making the caller wait. A rejection becomes a warning,
   * so a host that lacks a function does not stop the start.
   */
  private apply(name: string, args: unknown): void {
    this.sdk.Apply(name, args).catch((error: unknown) => mtrace.warn('the mini-game host refused', name, error));
  }

  getShareInfo(): ShareInfo {
    const { imageUrl, imageUrlId } = this.host.share;
    return { title: this.getShareTitle(), imageUrl, imageUrlId, query: '' };
  }

  override login(): Promise<PlatformLogin> {
    // The base's promise is returned at once; the SDK's reply reaches the base later through
    // loginSuccess or loginFail. A reply without data counts as a failure, just as a rejection
    // does.
    const answer = super.login();
    this.sdk.login().then(
      reply => {
        mtrace.log('微信登录token:', withoutSecrets(reply));
        if (reply?.data) this.onLogin(reply.data);
        else this.loginFail(reply);
      },
      (error: unknown) => this.loginFail(error),
    );
    return answer;
  }

  private onLogin(account: MiniGameAccount): void {
    const { channelID, appID } = this.host.settings;
    // The SDK may give the id as a number or a string; the login data needs a string. The
    // untouched account goes into extraParam, from which pay takes the id in its first form.
    const userId = String(account.userID);
    // Channel and user are set before loginSuccess, so that whatever continues the login finds
    // them.
    mglobal.setSdkChannelId(String(channelID));
    mglobal.setSdkUserId(userId);
    this.loginSuccess({
      platformAccountID: userId,
      platformToken: account.token,
      channelID,
      appID,
      sdkplatform: this.getPlatformID(),
      extraParam: JSON.stringify(account),
    });
  }

  override pay(order: PayOrder, { RechargeAmount }: Row<'recharge_config'>): void {
    const login = this.getLoginDataDic();
    mtrace.log('点击支付:', order);
    // Without login data there is no user to charge, so neither a request nor an analytics record
    // is made.
    if (!login) return mtrace.error('nobody is logged in who could pay');
    // An amount of 6 yuan gives 600 here and 60 for amt below.
    const fen = RechargeAmount * 100;
    const request: MiniGamePayment = {
      orderID: order.orderId,
      channelID: this.host.settings.channelID,
      userID: (JSON.parse(login.extraParam!) as MiniGameAccount).userID,
      zoneid: '1',
      amt: RechargeAmount * RATIO,
      money: fen,
      ratio: RATIO,
      cusShare: { sendMessageTitle: 'Ostrivale充值', sendMessageImg: this.host.share.payImageUrl },
    };
    mtrace.log('支付参数:', JSON.stringify(request), ' extension:', order.extension);
    // State 0 records the attempt before the SDK is asked; state 1 follows only when the payment
    // resolves. A failed payment therefore leaves a 0 without a 1.
    this.uploadThinkData(0, order, fen);
    // The extension is added only here, so the request logged above does not contain it.
    this.sdk.requestPayment({ ...request, extension: order.extension }).then(
      result => {
        mtrace.log('支付成功：', JSON.stringify(result));
        this.uploadThinkData(1, order, fen);
      },
      (error: unknown) => mtrace.log('支付失败：', JSON.stringify(error)),
    );
  }

  override platformReport(type: ReportType, data?: PlayerReport, extra?: PayReport): void {
    const eventType = EVENT_TYPE[type];
    // Both a type without a number and a missing player end the report silently.
    if (!eventType || !data) return;
    const { userID, roleId, roleName, roleLevel, serverId, serverName } = data;
    // Becomes false or undefined unless this is a payment with details, and spreading either adds
    // no fields to the event.
    const paid = type === ReportType.PayMoney &&
      extra && { payAmount: String(extra.payAmount), orderID: extra.orderID };
    const event = {
      userID: Number(userID),
      roleID: roleId,
      roleName,
      roleLevel,
      serverID: serverId,
      serverName,
      eventType,
      ...paid,
    };
    mtrace.log('数据上报:', event);
    // Reports are not repeated; a lost one leaves a warning and the game goes on.
    this.sdk.report(event).catch((error: unknown) => mtrace.warn('a report was lost', error));
  }

  override copyTBL(text: string, callback?: (ok: boolean) => void): void {
    // Creates the two handlers for the host, so that the caller learns the real outcome instead of
    // an assumed success.
    const answer = (ok: boolean) => () => {
      mtrace.log(ok ? '复制成功' : '复制失败');
      callback?.(ok);
    };
    this.apply('setClipboardData', { data: text, success: answer(true), fail: answer(false) });
  }

  /** The mini-game host loads new versions by itself. The player goes on with the old one until he agrees to a restart. */
  override checkNewVision(done: (hasUpdate: boolean) => void): void {
    const { api } = this.host;
    const manager = api.getUpdateManager?.();
    // A host without an update manager counts as having no update, so the login is not held up.
    if (!manager) return done(false);
    const begun = checks.get(this.host);
    if (begun?.hasUpdate !== undefined) return done(begun.hasUpdate);
    // Only the latest login waits: its callback replaces the earlier one, which is then never
    // called.
    if (begun) return void (begun.waiting = done);
    const check: UpdateCheck = { waiting: done };
    checks.set(this.host, check);
    manager.onCheckForUpdate(({ hasUpdate }) => {
      // Read when the answer arrives, so a login that came in meanwhile gets it. The field is
      // cleared before the call, and later logins use the stored hasUpdate.
      const { waiting } = check;
      Object.assign(check, { hasUpdate, waiting: null });
      waiting?.(hasUpdate);
    });
    // Registered together with the check and therefore once per host, which keeps the dialog from
    // appearing several times.
    manager.onUpdateReady(() =>
      api.showModal({
        title: '更新提示',
        content: '发现新版本，请重启进行更新！',
        showCancel: false,
        // Closing the dialog without confirming leaves the old version running.
        success: ({ confirm }) => void (confirm && manager.applyUpdate()),
      }),
    );
  }
}
