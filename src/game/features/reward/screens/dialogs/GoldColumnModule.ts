/*
 * Shows two kinds of ingot in two fixed rows, each with an icon, a name, a count and a
 * description. update() fills both rows through setColumnItem(), which reads the item's config and
 * the bag count afresh, and a goods change simply runs update() again. The binder keeps no numbers
 * of its own.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { type GoldColumnItemGui, GoldColumnUIGui } from '#src/gen/gui/Common';
import { ITEM_ID } from '#src/game/config/ItemId';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';

/** The two kinds of ingots that the top bar adds up. */
@fClass('GoldColumnModule')
export class GoldColumnModule extends CompPanelUIBase<GoldColumnUIGui> {
  override guiCls = GoldColumnUIGui;
  override binderCls = GoldColumnBinder;
  override defData: PanelOptions = { emptyClose: true, showMask: false };
}

@fClass('GoldColumnBinder')
class GoldColumnBinder extends FViewBinder<GoldColumnModule> {
  override addEvents(): void {
    followGoods(this, () => this.update());
  }

  override update(): void {
    this.setColumnItem(this.guiComp.m_column0, ITEM_ID.INGOT_NEW);
    this.setColumnItem(this.guiComp.m_column0_2, ITEM_ID.INGOT);
  }

  private setColumnItem(row: GoldColumnItemGui, itemId: number): void {
    const item = ItemCfg.getItemCfgById(itemId);
    // An id without config leaves its row as it was and does not stop the other row from being
    // filled.
    if (!item) return;
    // Only INGOT_NEW gets the 'gold' page; any other id passed here would show as 'white'.
    row.m_color.selectedPage = itemId === ITEM_ID.INGOT_NEW ? 'gold' : 'white';
    showIcon(item.ItemIcon, row.m_icon);
    row.m_txtName.text = item.ItemName;
    row.m_txtCnt.text = mstring.numFormat(BagLogic.instance.getItemNumById(itemId));
    row.m_txtDesc.text = item.ItemDesc;
  }
}
