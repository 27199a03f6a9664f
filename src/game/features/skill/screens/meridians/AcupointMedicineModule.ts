/*
 * Lists the medicines named by a global config row and lets the player use one or see where to get
 * it. The ids are read once, when the views are set up, and every update sets the list's count
 * again so that the cells show the numbers now held. A click either sends a use request for the
 * hero or opens the source panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { AcupointMedicineGui, type AcupointMedicineItemGui } from '#src/gen/gui/Knight';
import { mknightMeridiansProto } from '../../KnightMeridiansProto';

/** Medicines that add qi at once. */
@fClass('AcupointMedicineModule')
export class AcupointMedicineModule extends CompPanelUIBase<AcupointMedicineGui, OpenData<'AcupointMedicineModule'>> {
  override guiCls = AcupointMedicineGui;
  override binderCls = AcupointMedicineBinder;
  override depLogic = BagLogic;
}

@fClass('AcupointMedicineBinder')
class AcupointMedicineBinder extends FViewBinder<AcupointMedicineModule> {
  private itemIds: number[] = [];

  override initViews(): void {
    // The configured values are converted to numbers, and a missing row gives an empty list.
    this.itemIds = (CommonCfg.getGlobalId(GLOBAL_ID.MAXVP)?.Value ?? []).map(Number);
    this.guiComp.m_listItem.itemRenderer = (i, cell) => this.drawMedicine(cell, this.itemIds[i]!);
  }

  override addEvents(): void {
    this.guiComp.m_listItem.onClickItem(i => this.use(this.itemIds[i]!));
    // Using a medicine changes no count here; the cells are redrawn when the goods change.
    followGoods(this, () => this.update());
  }

  override update(): void {
    this.guiComp.m_listItem.numItems = this.itemIds.length;
  }

  private drawMedicine(cell: AcupointMedicineItemGui, itemId: number): void {
    const row = ItemCfg.getItemCfgById(itemId);
    const held = BagLogic.instance.getItemNumById(itemId);
    mitemUtil.setItemInfo(cell.m_btnItem, itemId, held);
    cell.m_state.selectedPage = held > 0 ? 'has' : 'buy';
    cell.m_lblName.text = row?.ItemName ?? '';
    cell.m_lblGain.text = row?.UseDescribe ?? '';
  }

  private use(itemId: number): void {
    // The bag is asked again at the click, so the choice does not depend on the page that the cell
    // was last drawn with.
    if (BagLogic.instance.getItemNumById(itemId) > 0)
      mknightMeridiansProto.meridiansUseMedicineReq(this.moduleData.roleUId, itemId);
    else BagItemLogic.instance.showSourcePanel(itemId);
  }
}
