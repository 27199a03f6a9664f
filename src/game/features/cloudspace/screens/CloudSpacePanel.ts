import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { UiComponent } from '#src/uikit';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { CloudSpaceLogic } from '../CloudSpaceLogic';

/** Base of the dungeon's screens; by default a dialog that a tap beside it closes. */
export abstract class CloudSpacePanel<Gui extends UiComponent, Data extends object = object> extends CompPanelUIBase<
  Gui,
  Data
> {
  override depLogic = CloudSpaceLogic;
  override langKey = mcloudSpaceConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}
