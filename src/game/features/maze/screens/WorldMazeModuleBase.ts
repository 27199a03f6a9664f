/*
 * Supplies the asset bundles, the language key and the logic class that the maze screens have in
 * common, so that a subclass adds just its view and binder.
 */
import { fClass } from '#src/framework';
import type { UiComponent } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { WorldMazeLogic } from '../WorldMazeLogic';

/** Base of the maze screen and the overview map. */
@fClass('WorldMazeModuleBase')
export class WorldMazeModuleBase<Gui extends UiComponent, Data extends object> extends CompFullUIBase<Gui, Data> {
  /**
   * The four packages lie in bundles of their own name, hence one mapping for both fields. Sound
   * is listed with no package to load from it.
   */
  override bundles = [
    ...[PkgBundleName.Common, PkgBundleName.Icon, PkgBundleName.Prop, PkgBundleName.SceneMap].map(name => ({
      bundleName: name,
      pkgNames: [name],
    })),
    { bundleName: BundleName.Sound, pkgNames: [] },
  ];
  override langKey = mworldConst.WORLD_LANG;
  override depLogic = WorldMazeLogic;
}
