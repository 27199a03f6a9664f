/*
 * Holds the settings that the full treasure screens share: the logic they depend on, their
 * language section and a back button. It also fetches the treasure records and gives subclasses a
 * way to the pavilion logic.
 */
import { fClass } from '#src/framework';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import type { UiComponent } from '#src/uikit';
import { mtreasureEquipConst } from '../TreasureEquipConst';
import { TreasureEquipLogic } from '../TreasureEquipLogic';
import { mtreasureEquipProto } from '../TreasureEquipProto';
import { TreasurePavilionLogic } from '../TreasurePavilionLogic';

/** Base of the three full screens. Each asks for the treasures anew when it loads. */
@fClass('TreasureBaseModule')
export class TreasureBaseModule<Gui extends UiComponent, Data extends object> extends CompFullUIBase<Gui, Data> {
  override depLogic = TreasureEquipLogic;
  override langKey = mtreasureEquipConst.TREASURE_EQUIP_LANGKEY;
  override defData: FullScreenOptions = { showBack: true };

  get pavilionLogic(): TreasurePavilionLogic {
    return TreasurePavilionLogic.instance;
  }

  protected override onAssetLoadOver(): void {
    // Nothing waits for the reply here, so a first drawing works with the records already held.
    mtreasureEquipProto.allTreasureDetailReq();
    super.onAssetLoadOver();
  }
}
