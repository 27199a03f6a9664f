/*
 * Gives the star challenge's panels their common logic, language key and options. A panel that
 * sets its own defData replaces the whole object, so it must repeat emptyClose to keep it.
 */
import { fClass } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { UiComponent } from '#src/uikit';
import { mwujiConst } from '../WujiConst';
import { WujiLogic } from '../WujiLogic';

/** Base of the star challenge's panels. */
@fClass('WujiPanelBase')
export class WujiPanelBase<Gui extends UiComponent, Data extends object = object> extends CompPanelUIBase<Gui, Data> {
  override depLogic = WujiLogic;
  override langKey = mwujiConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}
