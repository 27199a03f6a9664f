import { mtrace } from '../../framework';
import { UiPackage } from '../../uikit';

export const mspriteUtil = {
  /** Shows a picture of a loaded package. What was shown stays where there is none of that name. */
  setSpriteFrameFromPkg(pkgName: string, name: string, target: { icon: string }): void {
    if (!UiPackage.get(pkgName)) return mtrace.error('can not find pkg!!!', pkgName);
    const url = `ui://${pkgName}/${name}`;
    if (!UiPackage.itemByUrl(url)) return mtrace.error('can not find spriteframe!!!', pkgName, name);
    target.icon = url;
  },
};
