import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UiComponent, UiLoader, UiObject } from '#src/uikit';

/** Adds a figure or building to a layer. Its position is then the middle of its lower edge. */
export function stand<T extends UiObject>(object: T, name: string, layer: UiComponent, x: number, y: number): T {
  object.name = name;
  object.touchable = false;
  object.setPivot(0.5, 1, true);
  object.setXY(x, y);
  return layer.addChild(object);
}

export function showItemIcon(itemId: number, loader: UiLoader): void {
  const icon = ItemCfg.getItemCfgById(itemId)?.ItemIcon;
  if (icon) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, String(icon).split('/').at(-1), loader);
}
