/*
 * Lists the trader's goods in a virtual list, with the player's ingots beside it. The goods come
 * from `CloudSpaceLogic`, are filtered and sorted into `entries`, and the cell renderer reads that
 * array by index. Opening the screen and the shop-info event both rebuild the array, while a
 * purchase passes on just the entry concerned. Changes to the bag redraw the ingots and the cells
 * but leave `entries` as it is.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { CloudSpaceShopUIGui } from '#src/gen/gui/CloudSpace';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { type CloudShopEntry, CloudSpaceLogic } from '../CloudSpaceLogic';
import { CloudSpacePanel } from './CloudSpacePanel';
import { mcloudSpaceUIUtil, SHOP_BUNDLES } from './CloudSpaceUIUtil';

/** The mystery shop: the cycle's goods, and all that the trader has brought. */
@fClass('CloudSpaceShopModule')
export class CloudSpaceShopModule extends CloudSpacePanel<CloudSpaceShopUIGui> {
  override guiCls = CloudSpaceShopUIGui;
  override binderCls = CloudSpaceShopBinder;
  override bundles = SHOP_BUNDLES;
}

@fClass('CloudSpaceShopBinder')
class CloudSpaceShopBinder extends FViewBinder<CloudSpaceShopModule> {
  private entries: CloudShopEntry[] = [];

  override initViews(): void {
    const { m_list, m_btnIngot } = this.guiComp;
    // The renderer looks up `this.entries` when a cell is drawn, so a newly assigned array needs
    // no new renderer. The array must be in place before `numItems` is set.
    m_list.itemRenderer = (i, cell) => mcloudSpaceUIUtil.setShopItem(this.entries[i]!, cell);
    m_list.setVirtual();
    m_btnIngot.m_ctrlAdd.selectedPage = 'no';
    m_btnIngot.touchable = false;
  }

  override addEvents(): void {
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.GET_SHOP_INFO, this.updateGoods);
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.GET_SHOP_BUY, entry =>
      mlist.updateListByData(entry, this.entries, this.guiComp.m_list),
    );
    followGoods(this, () => {
      this.updateIngot();
      this.guiComp.m_list.refresh();
    });
  }

  override beforeShow(): void {
    this.guiComp.m_list.reset();
    this.updateGoods();
    this.updateIngot();
  }

  private updateGoods(): void {
    const { m_list, m_countBefore, m_compNum, m_countAfter } = this.guiComp;
    const shop = CloudSpaceLogic.instance.getShopData();
    // Goods are ordered by the first number of `ItemNum`; an entry whose config row is missing
    // counts as 0 and sorts ahead of those with positive numbers.
    const itemOf = ({ ShopID }: CloudShopEntry) => CloudSpaceCfg.getSingleoutShopCfg(ShopID!)?.ItemNum[0] ?? 0;
    this.entries = (shop?.list.map(uuid => shop.uuidMap[uuid]!) ?? [])
      .filter(entry => entry.ShopID)
      .sort((a, b) => itemOf(a) - itemOf(b));
    // The filtered, sorted order is written back into the logic's own shop data, so later readers
    // of `shop.list` get this order, without the entries that lack a `ShopID`.
    if (shop) shop.list = this.entries.map(entry => entry.uuid);
    m_list.numItems = this.entries.length;
    m_compNum.text = String(this.entries.length);
    sideBySide([m_countBefore, m_compNum, m_countAfter]);
  }

  private updateIngot(): void {
    this.guiComp.m_btnIngot.title = mstring.numFormat(BagLogic.instance.getPayableNum(ITEM_ID.INGOT));
  }
}
