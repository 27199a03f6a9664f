import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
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
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CloudSpaceDisShopBinder')
class CloudSpaceDisShopBinder extends FViewBinder<CloudSpaceDisShopModule> {
  private get cells() {
    const { m_item1, m_item2, m_item3 } = this.guiComp;
    return [m_item1, m_item2, m_item3];
  }

  override initViews(): void {
    this.guiComp.m_compTip.m_rich.text = CloudSpaceCfg.getText(mcloudSpaceConst.TEXT_ID.DIS_SHOP);
  }

  override addEvents(): void {
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.GET_SHOP_BUY, entry => {
      const cell = this.cells[this.moduleData.itemList.findIndex(({ uuid }) => uuid === entry.uuid)];
      if (cell) mcloudSpaceUIUtil.setShopItem(entry, cell);
    });
    followGoods(this, () => this.update(this.moduleData));
  }

  override update({ itemList }: OpenData<'CloudSpaceDisShopModule'>): void {
    this.cells.forEach((cell, i) => {
      const entry = itemList[i];
      cell.visible = !!entry;
      if (entry) mcloudSpaceUIUtil.setShopItem(entry, cell);
    });
  }
}
