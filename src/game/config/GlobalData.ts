import { type LangCfg, mlang, mtrace } from '#src/framework';

/** The file "global" of the bundle "resources", one for each edition and deployment. What is missing is empty. */
export interface GlobalSettings {
  /** Of the resources that this client was installed with. */
  version?: string;
  /** Where the account service is; empty for the server that the page itself came from. */
  web?: string;
  /** The same for the app review edition. */
  web_eval?: string;
  /** Mini-games only: where out/minigame-assets was uploaded; without it, "/assets" of `web`. Read by the build. */
  assetsUrl?: string;
  /** Pages that links open. */
  userAgreement?: string;
  privacyAgreement?: string;
  fallInLove?: string;
  pellorUrl?: string;
  /** Agreements of brands that have their own. */
  editions?: Record<string, { userAgreement?: string; privacyAgreement?: string }>;
  langs?: LangCfg;
  lang?: string;
  /** Analytics and crash reports. */
  thinkData?: boolean;
  /** The crash reporting id; without it, crashes are not reported. */
  crashAppId?: string;
  /** The game's id at the analytics service, and the service's address. */
  thinkAppId?: string;
  /** The same in mini-games. */
  thinkMiniAppId?: string;
  thinkUrl?: string;
  /** Opens functions that the platform leaves closed, by id. */
  funcOpen?: Record<string, 0 | 1>;
}

const TEXTS = ['version', 'web', 'userAgreement', 'privacyAgreement', 'fallInLove', 'pellorUrl'] as const;

/** The settings of this run, and the player's ids from the publisher's SDK. */
class GlobalData {
  cfg: GlobalSettings = {};
  version = '';
  web = '';
  userAgreement = '';
  privacyAgreement = '';
  /** The anti-addiction rules. */
  fallInLove = '';
  pellorUrl = '';

  sdkChannelId = '1';
  sdkAppId = '1';
  sdkAppKey = '';
  sdkUserId = '';

  /** Stores the settings and starts loading the language table, without waiting for it. */
  initGlobal(cfg: GlobalSettings): void {
    this.cfg = cfg;
    for (const key of TEXTS) this[key] = cfg[key] ?? '';
    mlang.initLangCfg(cfg.langs ?? {});
    mlang.changeLang(cfg.lang ?? '');
    mtrace.log('web---------->', this.web);
  }

  setSdkChannelId(id: string): void {
    this.sdkChannelId = id;
  }
  setSdkAppId(id: string): void {
    this.sdkAppId = id;
  }
  setSdkAppKey(key: string): void {
    this.sdkAppKey = key;
  }
  setSdkUserId(id: string): void {
    this.sdkUserId = id;
  }
}

export const mglobal = new GlobalData();
