/*
 * Fills three fixed cells with the goods named in the panel's opening data. That data supplies
 * only the uuids; the entry drawn is looked up in the current shop data on every `update`. A
 * purchase event and the `followGoods` callback both run `update` again, so the cells follow the
 * shop while the panel is open.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CloudSpaceDisShopUIGui } from '#src/gen/gui/CloudSpace';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { CloudSpacePanel } from './CloudSpacePanel';
import { mcloudSpaceUIUtil, SHOP_BUNDLES } from './CloudSpaceUIUtil';

/** The three goods of one visit of the trader. */
@fClass('CloudSpaceDisShopModule')
export class CloudSpaceDisShopModule extends CloudSpacePanel<
  CloudSpaceDisShopUIGui,
  OpenData<'CloudSpaceDisShopModule'>
> {
  override guiCls = CloudSpaceDisShopUIGui;
  override binderCls = CloudSpaceDisShopBinder;
  override bundles = SHOP_BUNDLES;
}

@fClass('CloudSpaceDisShopBinder')
class CloudSpaceDisShopBinder extends FViewBinder<CloudSpaceDisShopModule> {
  override initViews(): void {
    this.guiComp.m_compTip.m_rich.text = CloudSpaceCfg.getText(mcloudSpaceConst.TEXT_ID.DIS_SHOP);
  }

  override addEvents(): void {
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.GET_SHOP_BUY, () => this.update());
    followGoods(this, () => this.update());
  }

  /** From the shop, whose entries a new record replaces. */
  override update(): void {
    const { m_item1, m_item2, m_item3 } = this.guiComp;
    // Stays undefined while there is no shop data, which hides all three cells.
    const entries = CloudSpaceLogic.instance.getShopData()?.uuidMap;
    [m_item1, m_item2, m_item3].forEach((cell, i) => {
      // Cell `i` belongs to `itemList[i]`. With two goods listed, the third cell looks up key 0
      // and is hidden if no entry is found there.
      const entry = entries?.[this.moduleData.itemList[i]?.uuid ?? 0];
      cell.visible = !!entry;
      // A hidden cell keeps its old content, which is redrawn once an entry exists again.
      if (entry) mcloudSpaceUIUtil.setShopItem(entry, cell);
    });
  }
}
