import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';

/** The address of an item's picture, for the `icon` of a label or button. */
export const itemIconUrl = (itemId: number): string =>
  `ui://${PkgBundleName.Icon}/${ItemCfg.getItemCfgById(itemId)?.ItemIcon}`;
