/*
 * Looks up the item's row, fills the heading and the description, and fits the panel to the length
 * of that text.
 */
import { fClass, mtrace, type OpenData } from '#src/framework';
import { PropItemPreviewUIGui } from '#src/gen/gui/Prop';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { ItemPreviewBase } from './ItemPreviewBase';

/** Above and below the description. */
const AROUND_DESC = 280;

/** What an item is, and where it can be had. */
@fClass('PropItemPreviewModule')
export class PropItemPreviewModule extends ItemPreviewBase<PropItemPreviewUIGui, OpenData<'PropItemPreviewModule'>> {
  override guiCls = PropItemPreviewUIGui;

  protected override updateUIData(): void {
    super.updateUIData();
    const { m_itemDesc } = this.guiComp;
    mtrace.log('物品预览itemId:', this.moduleData.itemId);
    const item = ItemCfg.getItemCfgById(this.moduleData.itemId);
    // An id without a row closes the preview before the drawing below, which needs the row.
    if (!item) return this.hide();
    this.drawHead(item);
    m_itemDesc.text = item.ItemDesc;
    // Comes after the text is set, since its height counts: 120 gives 280 + 120 = 400, before any
    // source button.
    this.udpateBtnSource(item, AROUND_DESC + m_itemDesc.height);
  }
}
