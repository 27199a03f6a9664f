/*
 * Connects the game to the store's SDK through static methods of one Java class. Requests go out
 * by `call` and `ask`; replies come back through global functions that `callSdkInit` installs, so
 * it has to run before `login`, which passes their names as plain strings. A login reply settles
 * the promise that `BaseSDK` keeps. Reports go through the `reportFunc` table, which picks the
 * method and the SDK's code for each kind.
 */
import { fClass, mapp, mtime, mtrace } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import { mglobal } from '#src/game/config/GlobalData';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { muser } from '#src/game/player/UserData';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { BaseSDK } from './BaseSDK';
import { nativeHost } from './host/NativeHost';
import { FuncIsOpenConst, PlatformConst, type PlatformId, ReportType } from './PlatformConst';
import type { PayOrder, PayReport, PlatformLogin, PlayerReport } from './PlatformTypes';

/** The SDK's codes for player reports. */
const DATA_TYPE = { SEL_SERVER: 1, CREATE_ROLE: 2, LOGIN_GAME: 3, LEVEL_UPDATE: 4, EXIT_GAME: 5, PAY: 6 } as const;

/**
 * The ids may come as numbers or strings, which is why they are converted before they are stored.
 * Nothing checks these fields at run time; `onLoginResp` tests just that the reply is an object.
 */
interface LoginReply {
  userID: string | number;
  token: string;
  channelId: string | number;
  appId: string | number;
  appKey?: string;
}

/**
 * The returned value is dropped: what the SDK has to say comes later, through a global function.
 */
const call = (method: string, ...args: string[]): void =>
  void mapp.callStaticMethod('com/utils/U8Util', method, undefined, ...args);
/**
 * 'Z' is the JNI signature of a boolean. Any result other than true, such as none at all, counts
 * as no.
 */
const ask = (method: string): boolean => mapp.callStaticMethod('com/utils/U8Util', method, 'Z') === true;

/**
 * The Android adapter, for the SDK of the store that the game was installed from. The SDK replies by calling global
 * functions.
 */
@fClass('AndroidU8SDK')
export class AndroidU8SDK extends BaseSDK {
  /**
   * The base method replaces the whole table, so it must run first; entries made before it would
   * be lost. A 0 here is a default that the settings can still override.
   */
  protected override initFuncIsOpen(): void {
    mtrace.log('androidU8平台');
    super.initFuncIsOpen();
    this._funcIsOpenDic[FuncIsOpenConst.EVALUATION] = 0;
    this._funcIsOpenDic[FuncIsOpenConst.H5_LOGIN] = 0;
  }

  protected override initPlatform(): void {
    nativeHost()?.keepScreenOn(true);
  }

  /**
   * Runs inside the constructor of `BaseSDK`. If this class declared a field with an initializer
   * for the table, that would run afterwards and wipe what is built here.
   */
  protected override initReportFunc(): void {
    super.initReportFunc();
    // Fixes just the code; the player and server are read when the report is sent.
    const role = (dataType: number) => () => this.reportRole(dataType);
    this.reportFunc = {
      [ReportType.PayMoney]: (_, extra) => this.reportPay(extra!),
      [ReportType.LevelUp]: role(DATA_TYPE.LEVEL_UPDATE),
      [ReportType.CreatePlayer]: role(DATA_TYPE.CREATE_ROLE),
      [ReportType.SelServer]: role(DATA_TYPE.SEL_SERVER),
      [ReportType.LoginGame]: role(DATA_TYPE.LOGIN_GAME),
    };
  }

  override callSdkInit(): void {
    // Installed even if the SDK is running already, so that its replies reach this adapter and not
    // an earlier one.
    Object.assign(globalThis, {
      onLoginResp: (reply: LoginReply | null) => this.onLoginResp(reply),
      onPayResp: () => {}, // the game server delivers the purchase
      onSwitchLoginOut: () => this.loginOut(),
    });
    if (ask('isInited')) return;
    mtrace.log('androidU8 setEnable---------------->');
    call('init');
  }

  override getPlatformID(): PlatformId {
    return PlatformConst.PLATFORM_U8;
  }

  override login(): Promise<PlatformLogin> {
    // The promise must exist before the SDK is called, or a reply that comes at once would find
    // nobody waiting.
    const answer = super.login();
    call('login', 'window.onLoginResp', 'window.onSwitchLoginOut');
    return answer;
  }

  private onLoginResp(reply: LoginReply | null): void {
    mtrace.log('----->>>onLoginResp == ', withoutSecrets(reply));
    // Null and anything that is not an object reject the pending login with the value as it came.
    if (!reply || typeof reply !== 'object') return this.loginFail(reply);
    const { userID, token, channelId, appId, appKey = '' } = reply;
    // The globals are set before `loginSuccess`, so whoever waits for the login finds them filled
    // in.
    mglobal.setSdkChannelId(String(channelId));
    mglobal.setSdkAppId(String(appId));
    mglobal.setSdkAppKey(appKey);
    mglobal.setSdkUserId(String(userID));
    this.loginSuccess({
      platformAccountID: String(userID),
      platformToken: token,
      channelID: channelId,
      appID: String(appId),
      sdkplatform: this.getPlatformID(),
      extraParam: JSON.stringify(reply),
    });
  }

  /**
   * Price and description come from the product's row, while the order gives its id and the
   * `extension`, passed on unchanged. For product 106 the price sent is 6. The ids of product and
   * server are sent as strings.
   */
  override pay({ orderId, extension }: PayOrder, product: Row<'recharge_config'>): void {
    const { ingot, level, playerId, playerName } = muser.myData.attrInfo;
    const { id, name } = LoginLogic.instance.selServer;
    const request = {
      buyNum: 1,
      coinNum: ingot,
      price: product.RechargeAmount,
      roleLevel: level,
      orderId,
      extension,
      productId: String(product.RechargeID),
      productDesc: product.RechargeDescribtion,
      roleId: playerId,
      productName: product.RechargeDescribtion,
      serverId: String(id),
      roleName: playerName,
      serverName: name,
      vip: '',
    };
    call('pay', 'window.onPayResp', JSON.stringify(request));
  }

  override platformReport(type: ReportType, data?: PlayerReport, extra?: PayReport): void {
    // Kinds of report without an entry in the table are ignored. A payment report needs `extra`,
    // because `reportPay` takes it apart at once.
    this.reportFunc[type]?.(data, extra);
  }

  private reportRole(dataType: number): void {
    // The server is chosen before the player's data need exist, so missing attributes become empty
    // strings instead of failing the report.
    const { playerId, level, playerName } = muser.myData.attrInfo ?? {};
    const { id, name } = LoginLogic.instance.selServer;
    const now = mtime.getTime();
    const role = {
      dataType,
      roleId: String(playerId ?? ''),
      roleLevel: String(level ?? ''),
      roleCreateTime: now,
      serverId: id,
      serverName: name,
      roleName: playerName || '',
      roleLevelUpTime: now,
    };
    call('updateUserExtraData', JSON.stringify(role));
  }

  private reportPay({ rechargeId, payAmount }: PayReport): void {
    const product = CommonCfg.getAccRechargeCfg(rechargeId);
    // A product that the configuration doesn't know goes unreported.
    if (!product) return;
    const { RechargeDescribtion: name, RechargeID } = product;
    call(
      'reportPay',
      JSON.stringify({
        type: name,
        name,
        payStatus: 'true',
        price: String(payAmount / 100),
        id: String(RechargeID),
        amount: '1',
      }),
    );
  }

  /**
   * Puts the SDK's answer in place of the base class's fixed no; the back key asks this before it
   * calls `exit`.
   */
  override isSupportExit(): boolean {
    return ask('isSupportExit');
  }
  override exit(): void {
    call('exit');
  }
  override showUserCenter(): void {
    call('showUserCenter');
  }
}
