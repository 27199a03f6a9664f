import { fClass, mmodule } from '../../framework';
import { CompCostItem2Gui } from '../../gen/gui/Common';
import type { UiEvent } from '../../uikit';
import { ModuleName } from '../config/ModuleName';

/** What something takes. A tap on the picture shows the item, and is none for the button it lies on. */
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
