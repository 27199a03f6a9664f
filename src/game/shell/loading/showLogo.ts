/*
 * Puts the logo named in the platform's configuration into the loader at the configured height,
 * and leaves the loader untouched without a name.
 */
import type { UiLoader } from '#src/uikit';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { Platform } from '#src/game/platform/Platform';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';

/** Where the edition has a logo of its own. */
export function showLogo(loader: UiLoader): void {
  const { logoName, logoY } = Platform.getVestCfg();
  if (!logoName) return;
  loader.y = logoY;
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Loading, logoName, loader);
}
