/*
 * Gives the towers' full screens the same logic, language key and back button, so that a screen
 * built on it has to add only its own layout and binder.
 */
import { fClass } from '#src/framework';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import type { UiComponent } from '#src/uikit';
import { mtowerConst } from '../TowerConst';
import { TowerLogic } from '../TowerLogic';

/** Base of the towers' full screens. */
@fClass('TowerModuleBase')
export class TowerModuleBase<Gui extends UiComponent, Data extends object = object> extends CompFullUIBase<Gui, Data> {
  override depLogic = TowerLogic;
  override langKey = mtowerConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}
