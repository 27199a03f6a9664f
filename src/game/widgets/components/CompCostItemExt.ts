import { fClass, mmodule } from '#src/framework';
import { CompCostItem2Gui } from '#src/gen/gui/Common';
import type { UiEvent } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';

/** A cost. A tap on its picture previews the item and does not reach the button below. */
@fClass('CompCostItemExt')
export class CompCostItemExt extends CompCostItem2Gui {
  private itemId = 0;

  setItemId(itemId: number): void {
    this.itemId = itemId;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_icon.onClick(this.onTap, this);
  }

  private onTap(event: UiEvent): void {
    const { itemId } = this;
    if (!itemId) return;
    event.stop();
    mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
  }
}
