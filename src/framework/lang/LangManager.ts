/*
 * Looks up texts in the table of the current locale and switches locales, loading a table when its
 * locale is first chosen. initLangCfg has to run before changeLang, which looks up the table's
 * path there. Loaded tables are kept, so switching back to one dispatches LANG_CHANGE at once;
 * otherwise the event follows the download.
 */
import { JsonAsset } from '#src/engine';
import type { LangTable } from '#src/gen/lang';
import { fClass, fSingle } from '../core/decorators';
import { FSingleBase } from '../core/FSingleBase';
import { mload } from '../load/mload';
import { mtrace } from '../log/mtrace';

export const mlangConst = { LOCALES: { ZH_CN: 'zh-CN', EN_US: 'en-US' }, LANG_CHANGE: 'LangChange' } as const;

/** The path of a locale's table. */
export type LangCfg = Record<string, { bundle: string; res: string }>;

/** The text tables of the loaded locales, and the current locale. */
@fSingle
@fClass('LangManager')
export class LangManager extends FSingleBase {
  private locale: string = mlangConst.LOCALES.ZH_CN;
  private cfg: LangCfg = {};
  private tables = new Map<string, LangTable>();

  static override get instance(): LangManager {
    return this.single();
  }

  initLangCfg(cfg: LangCfg): void {
    this.cfg = cfg;
  }

  /** The entry of the current table, or the key itself while there is none. */
  text<K extends keyof LangTable>(key: K): LangTable[K] {
    // Because of ||, an empty text also falls back to its key.
    return this.tables.get(this.locale)?.[key] || (key as unknown as LangTable[K]);
  }

  changeLang(locale: string): void {
    const entry = this.cfg?.[locale];
    if (!entry) return mtrace.error('not support lang!!!', locale, this.cfg);
    // The switch comes before the download, so until the table arrives text returns keys.
    this.locale = locale;
    if (this.tables.has(locale)) return this.dispatchEventWith(mlangConst.LANG_CHANGE);
    const { bundle, res } = entry;
    mload.loadBundle(bundle, loaded =>
      loaded.load(res, JsonAsset, (error, asset) => {
        // Nothing is stored on failure, so a later changeLang to this locale loads again.
        if (!asset) return mtrace.error('load lang error!!!', res, bundle, error);
        // The manager may have become invalid during the download; the table is then neither kept
        // nor announced.
        if (!this.isValid) return;
        this.tables.set(locale, asset.json as LangTable);
        this.dispatchEventWith(mlangConst.LANG_CHANGE);
      }),
    );
  }
}

export const mlang = {
  text: <K extends keyof LangTable>(key: K) => LangManager.instance.text(key),
  initLangCfg: (cfg: LangCfg) => LangManager.instance.initLangCfg(cfg),
  changeLang: (locale: string) => LangManager.instance.changeLang(locale),
  addChangeFunc: (func: () => void, target: object) =>
    LangManager.instance.addEvent(target, mlangConst.LANG_CHANGE, func),
  removeChangeFunc: (target: object) => LangManager.instance.removeByTarget(target),
};
