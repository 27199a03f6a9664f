/*
 * Carries login, payment and player reports between the game and the publisher's SDK, through
 * static calls on the native class OrbelUtil. Calls that pass data pass strings, with objects
 * written as JSON. Login and payment are answered later through global functions named in the
 * call, so initPlatform has to register them before either is used. A good login reply fills
 * mglobal first and is then handed to the base class.
 */
import { fClass, mapp, mtrace } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import { mglobal } from '#src/game/config/GlobalData';
import type { Row } from '#src/game/config/GameCfg';
import { muser } from '#src/game/player/UserData';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { nativeHost } from './host/NativeHost';
import { IosBaseSDK } from './IosBaseSDK';
import { PlatformConst, type PlatformId, ReportType } from './PlatformConst';
import type { PayOrder, PlatformLogin, PlayerReport } from './PlatformTypes';

/**
 * The application's settings at the publisher. They come from the edition's file, because the SDK starts before our
 * settings load.
 */
interface OrbelSettings {
  appID: string;
  channelID: number;
  appKey: string;
  /** Ends in "/". */
  urlDomain: string;
}

interface LoginReply {
  /** 0 is success. */
  ret: number;
  userID: string | number;
  token: string;
  appId: string | number;
  appKey?: string;
}

/**
 * Types without an entry are not reported. No code here may be 0, because platformReport takes a
 * falsy code for a missing one.
 */
const OP_TYPE: Partial<Record<ReportType, number>> = {
  [ReportType.CreatePlayer]: 2,
  [ReportType.LoginGame]: 3,
  [ReportType.LevelUp]: 5,
};

/**
 * The result is unknown to the compiler, so a caller has to compare or cast it.
 */
const call = (method: string, ...args: string[]): unknown =>
  mapp.callStaticMethod('OrbelUtil', method, undefined, ...args);

/** iOS, with the publisher's own SDK. It answers by calling global functions. */
@fClass('OrbelSDK')
export class OrbelSDK extends IosBaseSDK {
  protected override initFuncIsOpen(): void {
    mtrace.log('ios OrbelSDK平台');
    super.initFuncIsOpen();
  }

  protected override initPlatform(): void {
    nativeHost()?.keepScreenOn(true);
    // The names must match the "window." names passed in login and pay. They are set before the
    // SDK starts, so that an answer finds its function.
    Object.assign(globalThis, {
      onLoginResp: (reply: LoginReply | null) => this.onLoginResp(reply),
      onPayResp: (result: unknown) => mtrace.log('支付结果返回:', withoutSecrets(result)),
      onSwitchLoginOut: () => this.loginOut(),
    });
    // Anything but a plain true, such as undefined, leads to a start of the SDK.
    if (call('isInited') !== true) this.startSdk();
  }

  private startSdk(): void {
    // A missing file and a file without the "orbel" part end in the same error, and init is not
    // called.
    const { orbel } = (this.getPlatformJson() ?? {}) as { orbel?: OrbelSettings };
    if (!orbel) return mtrace.error("no settings for the publisher's SDK");
    const { appID, channelID, appKey, urlDomain } = orbel;
    // Fixed here: values for these keys in the settings file don't reach the SDK, as only the four
    // settings above are picked from it.
    const unused = { reYunKey: '', reYunEnabled: false, reYunLogEnabled: false, TYRZSDKAPPID: '', TYRZSDKAPPKEY: '' };
    call(
      'init',
      JSON.stringify({ appID, channelID, appKey, urlDomain, dnsDomain: new URL(urlDomain).hostname, ...unused }),
    );
  }

  override getPlatformID(): PlatformId {
    return PlatformConst.PLATFORM_ORBEL;
  }

  override login(): Promise<PlatformLogin> {
    // Comes before the native call, so that the base class is ready when the SDK answers. The
    // answer arrives in onLoginResp and not as the result of the call.
    const answer = super.login();
    call('login:sCb:', 'window.onLoginResp', 'window.onSwitchLoginOut');
    return answer;
  }

  private onLoginResp(reply: LoginReply | null): void {
    mtrace.log('----->>>onLoginResp == ', withoutSecrets(reply));
    // A null reply also lands here, since undefined is not 0.
    if (reply?.ret !== 0) return this.loginFail(reply);
    const { userID, token, appId, appKey = '' } = reply;
    // The reply has no channel, so the SDK is asked. The login data keep the value as it came,
    // while mglobal gets a string: 8 becomes "8".
    const channelID = call('getChannelId') as string | number;
    mglobal.setSdkChannelId(String(channelID));
    mglobal.setSdkAppId(String(appId));
    mglobal.setSdkAppKey(appKey);
    mglobal.setSdkUserId(String(userID));
    // Comes after the setters, so whoever goes on after the login finds mglobal filled.
    this.loginSuccess({
      platformAccountID: String(userID),
      platformToken: token,
      channelID,
      appID: String(appId),
      sdkplatform: this.getPlatformID(),
      extraParam: JSON.stringify(reply),
    });
  }

  /** The server joins two values into this one field of the order. */
  override pay(order: PayOrder, product: Row<'recharge_config'>): void {
    mtrace.log('点击支付:', order);
    let prepared: { gameCallbackUrl: string; extension: string };
    try {
      prepared = JSON.parse(order.extension) as typeof prepared;
    } catch (error) {
      return mtrace.error('an order that can not be paid', order, error);
    }
    // The server and the role are those selected at this moment; the order doesn't name them.
    const { id, name } = LoginLogic.instance.selServer;
    const { playerId, playerName } = muser.myData.attrInfo;
    const request = JSON.stringify({
      productName: product.RechargeDescribtion,
      money: product.RechargeAmount,
      serverID: String(id),
      serverName: name,
      roleID: playerId,
      roleName: playerName,
      gameCallbackUrl: prepared.gameCallbackUrl,
      cpOrderID: order.orderId,
      extension: prepared.extension,
      productID: product.IOSRechargeID,
    });
    mtrace.log('支付参数:', request, ' extension:', order.extension);
    call('pay:sCb:', request, 'window.onPayResp');
  }

  override platformReport(type: ReportType, data?: PlayerReport): void {
    const opType = OP_TYPE[type];
    if (!opType || !data) return;
    const { userID, roleId, roleName, roleLevel, serverId, serverName } = data;
    // The SDK spells roleID and serverID differently from our report and wants the user as a
    // number. An ID that is not numeric becomes NaN, which JSON writes as null.
    const role = {
      userID: Number(userID),
      roleID: roleId,
      roleName,
      roleLevel,
      serverID: serverId,
      serverName,
      opType,
    };
    mtrace.log('数据上报:', role);
    call('uploadGameRoleInfo', JSON.stringify(role));
  }

  override showUserCenter(): void {
    call('showUserCenter');
  }
}
