/*
 * Gives the full screens of the world their shared settings by overriding fields of
 * CompFullUIBase; it adds no methods of its own. A subclass that overrides `bundles` replaces the
 * whole list, so it must repeat the entries it still needs.
 */
import { fClass } from '#src/framework';
import type { UiComponent } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';

/** Base of the full screens of the world: the map, a region, a building. */
@fClass('WorldModuleBase')
export class WorldModuleBase<Gui extends UiComponent, Data extends object> extends CompFullUIBase<Gui, Data> {
  override bundleName = BundleName.World;
  override guiPackageName = PkgBundleName.World;
  /**
   * Sound is listed with an empty `pkgNames`: the bundle is wanted, but no UI package in it.
   */
  override bundles = [
    { bundleName: BundleName.Common, pkgNames: [PkgBundleName.Common] },
    { bundleName: BundleName.Icon, pkgNames: [PkgBundleName.Icon] },
    { bundleName: BundleName.Prop, pkgNames: [PkgBundleName.Prop] },
    { bundleName: BundleName.SceneMap, pkgNames: [PkgBundleName.SceneMap] },
    { bundleName: BundleName.Sound, pkgNames: [] },
    { bundleName: BundleName.Travel, pkgNames: [PkgBundleName.Travel] },
  ];
  override langKey = mworldConst.WORLD_LANG;
  override depLogic = WorldLogic;
}
