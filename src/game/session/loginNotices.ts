import type { LangTable } from '../../gen/lang';
import type { UiLoader, UiObject, UiRichText } from '../../uikit';
import { PkgBundleName } from '../config/PkgBundleName';
import { Platform } from '../platform/Platform';
import { FuncIsOpenConst } from '../platform/PlatformConst';
import { muiUtil } from '../shell/UIUtil';
import { mspriteUtil } from '../widgets/SpriteUtil';

/** Where the edition has a logo of its own. */
export function showLogo(loader: UiLoader): void {
  const { logoName, logoY } = Platform.getVestCfg();
  if (!logoName) return;
  loader.y = logoY;
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Loading, logoName, loader);
}

/** Whether the platform wants the player's consent and the rules of conduct on our screens. */
export const showIfProtocol = (...objects: UiObject[]): void => {
  for (const object of objects) object.visible = Platform.checkFuncIsOpen(FuncIsOpenConst.PROTOCOL);
};

export function sayIndulge(text: UiRichText, lang: LangTable['LOGIN']): void {
  text.text = lang.INDULGE_AGREE;
  text.setLink('onClickIndulge', () => muiUtil.openIndulge());
}
