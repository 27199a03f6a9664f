/*
 * Draws a piece of equipment from two rows with the same id: the equipment row gives name and
 * description, the item row the rest of the heading and the source button. The details fill a list
 * of one cell, whose height depends on the piece, so the panel's height and the description's
 * place are worked out after that cell is drawn.
 */
import { fClass, mtrace, type OpenData } from '#src/framework';
import { PropEquipItemPreviewUIGui } from '#src/gen/gui/Prop';
import { EQUIP_DETAIL_TYPE, EquipDetailModel } from '#src/game/bases/heroes/EquipDetailModel';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { ItemPreviewBase } from './ItemPreviewBase';

/** Above and below the list, and between it and the description. */
const AROUND_LIST = 340;
const DESC_GAP = 10;

/** What a piece of equipment gives, and where it can be had. */
@fClass('PropEquipPreviewModule')
export class PropEquipPreviewModule extends ItemPreviewBase<
  PropEquipItemPreviewUIGui,
  OpenData<'PropEquipPreviewModule'>
> {
  override guiCls = PropEquipItemPreviewUIGui;

  private readonly detail = new EquipDetailModel();

  protected override initViews(): void {
    const { m_list, m_itemIcon } = this.guiComp;
    m_itemIcon.closeItemPreview();
    // Reads moduleData when the cell is drawn, so this renderer, set once, also serves the pieces
    // shown later.
    m_list.itemRenderer = (_, cell) => this.detail.comUpDate(cell, this.moduleData, m_list, EQUIP_DETAIL_TYPE.PREVIEW);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    this._setItemInfo();
  }

  private _setItemInfo(): void {
    const { m_des, m_list, m_ltem3 } = this.guiComp;
    const { itemId } = this.moduleData;
    mtrace.log('物品预览itemId：', this.moduleData, itemId);
    const equip = KnightEquipCfg.getEquipmentCfg(itemId);
    const item = ItemCfg.getItemCfgById(itemId);
    // Both rows are needed, so the preview closes before anything is drawn if either is absent.
    if (!equip || !item) return this.hide();
    this.drawHead(item, equip.EquipName);
    m_des.text = equip.Desc;
    // Emptied first so that the cell is drawn afresh, though the count is one each time.
    m_list.reset();
    m_list.numItems = 1;
    // A list 200 high gives 340 + 200 = 540, before any source button.
    this.udpateBtnSource(item, AROUND_LIST + m_list.height);
    m_ltem3.y = m_list.y + m_list.height + DESC_GAP;
  }
}
