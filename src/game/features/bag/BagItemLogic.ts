import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import { ITEM_BUTTON_LABEL } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from './BagLogic';
import { ItemCfg } from './ItemCfg';

/** What can be done with items. */
@fSingle
@fClass('BagItemLogic')
export class BagItemLogic extends FSingleBase {
  static override get instance(): BagItemLogic {
    return this.single();
  }

  /** Tells where to get more of an item; false where nothing is known. Each item has a panel of its own. */
  showSourcePanel(itemId: number): boolean {
    const row = ItemCfg.getItemCfgById(itemId);
    if (!row?.ButtonLabel.includes(ITEM_BUTTON_LABEL.SOURCE)) return false;
    const num = BagLogic.instance.getItemNumById(itemId);
    mmodule.showGuiModule(ModuleName.BagItemSourceModule, { itemId, num, instanceName: String(row.ItemID) });
    return true;
  }
}
