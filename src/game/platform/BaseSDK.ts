import { fClass, JTimer, mapp, mlang, mscreen, mstring, mtrace } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import { mglobal } from '#src/game/config/GlobalData';
import { MainLogic } from '#src/game/features/login/MainLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { nativeHost } from './host/NativeHost';
import { FuncIsOpenConst, type FuncId, PlatformConst, type PlatformId, type ReportType } from './PlatformConst';
import type { PayOrder, PayReport, PlatformLogin, PlayerReport, VestCfg } from './PlatformTypes';
import { UpdateLogic } from './UpdateLogic';

const EDITION_FILE = 'platformCfg.json';
const DEFAULT_VEST = 'vrel';
/** Screens without a notch that are at least this much taller than the design have room to spare. */
const LONG_BY = 80;
const NO_NOTCH = 10;

const SHARE_TITLES = [
  '九宫奇幻 解围合州',
  '黑水涛涛 荡尽天下',
  '侠之大者 为国为民',
  '悬壶济世 医行九州',
  '西方巍巍 大哉昆仑',
];

/**
 * The platform adapter's default behaviour. Each platform's adapter extends it and registers under the name that
 * `PlatformSdk` uses.
 */
@fClass('BaseSDK')
export class BaseSDK {
  /** What the SDK is told, by kind of report. */
  protected reportFunc: Partial<Record<ReportType, (data?: PlayerReport, extra?: PayReport) => void>> = {};
  protected _funcIsOpenDic: Partial<Record<FuncId, 0 | 1>> = {};
  private _loginInfo: PlatformLogin | null = null;
  private pending: { resolve(login: PlatformLogin): void; reject(error: unknown): void } | null = null;
  private _logoCfg: Record<string, VestCfg>;

  constructor() {
    this.initFuncIsOpen();
    this.initPlatform();
    this.initReportFunc();
    const extra = this.winHeightAdd() / 2;
    this._logoCfg = {
      brask: vest('brask', { isShowCopyRight: true, logoName: 'C_ty_logo_brask', logoY: 80 + extra }),
      vrel: vest('vrel', { isShowCopyRight: false, logoName: 'C_ty_logo_vrel', logoY: 198 + extra }),
      pemdo: vest('pemdo', { isShowCopyRight: false, logoName: 'C_ty_logo2', logoY: 40 + extra }),
    };
  }

  // ---- set-up ----

  protected initReportFunc(): void {}
  /** Starts the publisher's SDK, where that must wait for the player's consent. */
  callSdkInit(): void {}
  protected initPlatform(): void {}

  protected initFuncIsOpen(): void {
    const { SUBPACKAGE_SCRIPT, H5_LOGIN, PROTOCOL, WORKER_IMAGE } = FuncIsOpenConst;
    this._funcIsOpenDic = { [SUBPACKAGE_SCRIPT]: 1, [H5_LOGIN]: 0, [PROTOCOL]: 1, [WORKER_IMAGE]: 0 };
  }

  /** The settings can enable what the platform disables, but never disable anything. */
  checkFuncIsOpen(id: FuncId): boolean {
    return !!(this._funcIsOpenDic[id] || mglobal.cfg.funcOpen?.[id]);
  }

  /** Whether the platform forbids compiling code at run time. */
  checkNoDynicNewFunc(): boolean {
    return false;
  }

  // ---- login ----

  /** Resolves when the SDK answers; with several callers, only the last one is resolved. */
  login(): Promise<PlatformLogin> {
    return new Promise((resolve, reject) => (this.pending = { resolve, reject }));
  }

  loginSuccess(login: PlatformLogin): void {
    this._loginInfo = login;
    mtrace.log('登录成功回调:', login.platformAccountID); // the other fields are credentials
    this.pending?.resolve(login);
    this.pending = null;
  }

  loginFail(error: unknown): void {
    mtrace.error('登录失败回调:', JSON.stringify(withoutSecrets(error)));
    this.pending?.reject(error);
    this.pending = null;
  }

  loginOut(): void {
    this._loginInfo = null;
    this.restartGame();
  }

  getLoginDataDic(): PlatformLogin | null {
    return this._loginInfo;
  }

  getPlatformID(): PlatformId {
    return PlatformConst.PLATFORM_VESSIK;
  }

  // ---- what the publisher's SDK does ----

  isSupportExit(): boolean {
    return false;
  }
  exit(): void {}
  pay(_order: PayOrder, _product: object): void {}
  showUserCenter(): void {}
  platformReport(_type: ReportType, _data?: PlayerReport, _extra?: PayReport): void {}

  /** 0 when the payment is requested, 1 when it has succeeded; the price is in hundredths. */
  uploadThinkData(state: 0 | 1, { orderId, rechargeId }: PayOrder, price: number): void {
    const { section = 0, travelIndex } = TravelLogic.instance.getTravelProgress();
    mthinkUtil.pay(state, orderId, rechargeId, '', price, section, travelIndex);
  }

  getShareTitle(): string {
    return SHARE_TITLES[Math.floor(Math.random() * SHARE_TITLES.length)]!;
  }

  // ---- the application ----

  /** On native clients the code may have changed too. */
  restartGame(): void {
    MainLogic.restartGame();
    nativeHost()?.restart();
  }

  /** After the account login: `done` lets it go on. */
  checkNewVision(done: (hasUpdate: boolean) => void): void {
    UpdateLogic.instance.checkUpdate(
      false,
      () => done(false),
      () => this.restartGame(),
    );
  }

  /** Only native clients keep what they download. Tells whether this is one. */
  clearAllCache(done?: (ok: boolean) => void): void {
    mtrace.warn('清空所有缓存');
    if (!nativeHost()) return done?.(false);
    const wasUpdated = UpdateLogic.instance.removeUpDir();
    mpopupUtil.toast(mlang.text('TOAST').CLEAR_OVER);
    done?.(true);
    if (wasUpdated) new JTimer().timeOut(this, 1, () => this.restartGame()); // the running code came from the deleted update
  }

  // ---- the screen, in units of the design ----

  widgetTopAdd(): number {
    return mscreen.topInset;
  }
  widgetBottomAdd(): number {
    return 0;
  }
  /** The screen's extra height over the design, without the top inset. */
  winHeightAdd(): number {
    return mscreen.getAdaptationSize().height - this.widgetTopAdd() - this.widgetBottomAdd();
  }
  checkIsLongNoTop(): boolean {
    return this.winHeightAdd() >= LONG_BY && this.widgetTopAdd() <= NO_NOTCH;
  }

  // ---- the system ----

  copyTBL(text: string, callback?: (ok: boolean) => void): void {
    mapp.copyText(text);
    callback?.(true);
  }

  /** The message may have a placeholder for the text. */
  copyText(text: string, showToast = true, message: string | null = null): void {
    this.copyTBL(text, ok => {
      if (!ok || !showToast) return;
      const said = message ?? mlang.text('COMMON').COPY_SUCC ?? 'copy {0}success!';
      mpopupUtil.toast(mstring.replaceString(said, message === null ? '' : text));
    });
  }

  openUrl(url: string): void {
    if (!url) mpopupUtil.toastNotOpen(); // the edition has no such page
    else if (mapp.bridge) mapp.openUrl(url);
    else if (!globalThis.open) mtrace.warn('openUrl not support by current platrom!!!', globalThis.navigator);
    else if (/^https?:$/.test(new URL(url, globalThis.location?.href).protocol)) mapp.openUrl(url);
    else mtrace.error('not an address of a page', url);
  }

  /** Of a file of the installed application. */
  getFileMd5(path: string): string | undefined {
    if (mapp.bridge) return mapp.getFileMd5(path);
    mtrace.error('not support getFileMd5!!!', globalThis.navigator?.userAgent);
    return undefined;
  }

  // ---- the brand ----

  getVestCfg(): VestCfg {
    return this.getVestByName(this.getPlatformJson()?.vestName ?? DEFAULT_VEST);
  }

  getPlatformJson(): { vestName?: string } | null {
    const host = nativeHost();
    if (!host) return { vestName: 'pemdo' };
    try {
      const file = host.readFile(host.resourceRoot + EDITION_FILE);
      return JSON.parse(new TextDecoder().decode(file)) as { vestName?: string };
    } catch (error) {
      mtrace.error('not fund local manifest', error);
      return null;
    }
  }

  getVestByName(name: string): VestCfg {
    if (Object.hasOwn(this._logoCfg, name)) return this._logoCfg[name]!;
    mtrace.error('not find vestName!!!!', name);
    return this._logoCfg[DEFAULT_VEST]!;
  }
}

/** The pages of its agreements stand in the settings, which come later than the adapter. */
function vest(name: string, look: Pick<VestCfg, 'isShowCopyRight' | 'logoName' | 'logoY'>): VestCfg {
  return {
    ...look,
    get userAgreement() {
      return mglobal.cfg.editions?.[name]?.userAgreement ?? mglobal.userAgreement;
    },
    get privacyAgreement() {
      return mglobal.cfg.editions?.[name]?.privacyAgreement ?? mglobal.privacyAgreement;
    },
  };
}
