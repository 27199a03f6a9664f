import type { UiLoader } from '../../uikit';
import { PkgBundleName } from '../config/PkgBundleName';
import { Platform } from '../platform/Platform';
import { mspriteUtil } from '../widgets/SpriteUtil';

/** Where the edition has a logo of its own. */
export function showLogo(loader: UiLoader): void {
  const { logoName, logoY } = Platform.getVestCfg();
  if (!logoName) return;
  loader.y = logoY;
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Loading, logoName, loader);
}
