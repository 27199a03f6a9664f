/*
 * Gives the treasure panels their common logic dependency, language section and default options,
 * with the chat button off; a subclass such as `TreasureItemChallengeModule` adds its own view and
 * binder.
 */
import { fClass } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { UiComponent } from '#src/uikit';
import { mtreasureEquipConst } from '../TreasureEquipConst';
import { TreasureEquipLogic } from '../TreasureEquipLogic';

/** Base of the treasure panels, which a tap beside them closes. */
@fClass('TreasurePanelBase')
export class TreasurePanelBase<Gui extends UiComponent, Data extends object> extends CompPanelUIBase<Gui, Data> {
  override depLogic = TreasureEquipLogic;
  override langKey = mtreasureEquipConst.TREASURE_EQUIP_LANGKEY;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}
