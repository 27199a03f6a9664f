/*
 * Gives the travel screens that extend it their shared setup: the Travel bundle and package,
 * TravelLogic as the logic they depend on, and the SceneMap bundle.
 */
import { fClass } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { UiComponent } from '#src/uikit';
import { TravelLogic } from '../TravelLogic';

/** Base of the full screens that stand in a chapter's landscape. */
@fClass('TravelBase')
export class TravelBase<Gui extends UiComponent, Data extends object> extends CompFullUIBase<Gui, Data> {
  override bundleName = BundleName.Travel;
  override guiPackageName = PkgBundleName.Travel;
  /**
   * The main view takes its building sprites from this package.
   */
  override bundles = [{ bundleName: BundleName.SceneMap, pkgNames: [PkgBundleName.SceneMap] }];
  override depLogic = TravelLogic;
}
