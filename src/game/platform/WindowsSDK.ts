import { fClass, mapp, mtrace } from '#src/framework';
import { BaseSDK } from './BaseSDK';
import { FuncIsOpenConst } from './PlatformConst';

/** Browsers, and the desktop application. */
@fClass('WindowsSDK')
export class WindowsSDK extends BaseSDK {
  protected override initFuncIsOpen(): void {
    mtrace.log('windows平台');
    super.initFuncIsOpen();
    this._funcIsOpenDic[FuncIsOpenConst.H5_LOGIN] = 1;
  }

  /** A browser may refuse, and then nothing was copied. */
  override copyTBL(text: string, callback?: (ok: boolean) => void): void {
    if (mapp.bridge) return super.copyTBL(text, callback);
    const answer = (ok: boolean) => callback?.(ok);
    const { clipboard } = globalThis.navigator ?? {};
    if (clipboard)
      clipboard.writeText(text).then(
        () => answer(true),
        () => answer(copySelected(text)),
      );
    else answer(copySelected(text));
  }
}

/** The legacy clipboard API, which also works on pages without HTTPS. */
function copySelected(text: string): boolean {
  if (!globalThis.document) return false;
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position:fixed;opacity:0';
  document.body.append(field);
  field.select();
  const ok = document.execCommand('copy');
  field.remove();
  return ok;
}
