import { fClass, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnighCostItemGui } from '#src/gen/gui/Knight';
import type { UiEvent } from '#src/uikit';

/** One entry of a cost. A tap on its item shows the item, and does not reach the row around it. */
@fClass('KnightCostItemExt')
export class KnightCostItemExt extends KnighCostItemGui {
  private itemId = 0;

  setItemId(itemId: number): void {
    this.itemId = itemId;
    this.m_btnItem.closeItemPreview();
    this.m_btnItem.setClick(this.onClickItem, this);
  }

  private onClickItem(event: UiEvent): void {
    if (!this.itemId) return;
    event.stop();
    mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: this.itemId });
  }
}
