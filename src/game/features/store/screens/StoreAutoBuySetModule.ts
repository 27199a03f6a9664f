/*
 * Lists the goods of one shop that may be bought automatically and keeps the player's choice among
 * them; nothing is bought here. `update` loads the saved settings and the rows, and the cells draw
 * from both. A click on goods or on the coin box ends in `select`, which changes the choice,
 * recomputes the box, saves and redraws.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type StoreAutoBuyItemGui, StoreAutoBuySetUIGui } from '#src/gen/gui/Store';
import { StoreCfg } from '../StoreCfg';
import { mstoreConst } from '../StoreConst';
import { forbiddenCamp, StoreLogic } from '../StoreLogic';
import type { AutoBuySetData } from '../StoreType';
import { drawDiscount, drawItemName, priceColor, priceText } from '#src/game/bases/shopGoods';

const { NOT_SELL, CAL_SELL } = mstoreConst.ITEM_STATUS;

/** Chooses the goods that are bought after each refresh of the market. */
@fClass('StoreAutoBuySetModule')
export class StoreAutoBuySetModule extends CompPanelUIBase<StoreAutoBuySetUIGui, OpenData<'StoreAutoBuySetModule'>> {
  override guiCls = StoreAutoBuySetUIGui;
  override binderCls = StoreAutoBuySetBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('StoreAutoBuySetBinder')
class StoreAutoBuySetBinder extends FViewBinder<StoreAutoBuySetModule> {
  private settings!: AutoBuySetData;
  /**
   * A cell's index is the index here, for drawing and for clicks, so the list's count must be set
   * again whenever this changes.
   */
  private offered: Row<'shop'>[] = [];

  override initViews(): void {
    const { m_itemList } = this.guiComp;
    m_itemList.itemRenderer = (i, cell) => this.drawGoods(cell, this.offered[i]!);
    m_itemList.setVirtual();
  }

  override addEvents(): void {
    const { m_itemList, m_selectGoldItem } = this.guiComp;
    m_itemList.onClickItem(i => {
      const { ShopID } = this.offered[i]!;
      this.select([ShopID], !this.settings.selectItems.includes(ShopID));
    });
    m_selectGoldItem.onClick(() => {
      this.select(this.forCoins, m_selectGoldItem.selected);
    });
    followGoods(this, () => m_itemList.refresh());
  }

  override update({ ShopType }: OpenData<'StoreAutoBuySetModule'>): void {
    const { m_itemList } = this.guiComp;
    this.settings = StoreLogic.instance.getLocalAutoBuySetByType(ShopType);
    this.offered = StoreCfg.getStoreConfigFormShopType(ShopType)?.filter(row => row.AutoBuy) ?? [];
    m_itemList.reset();
    m_itemList.numItems = this.offered.length;
    this.tick();
  }

  private get forCoins(): number[] {
    return this.offered.filter(row => row.Coin === ITEM_ID.SILVER).map(row => row.ShopID);
  }

  /** The box says whether all that coins buy is chosen. */
  private tick(): void {
    const { settings, forCoins } = this;
    // `every` is true for an empty array, so the length check keeps the box clear where nothing
    // costs coins. With coin goods 11 and 12, choosing 11 leaves it clear and adding 12 ticks it.
    settings.filterByGold = forCoins.length > 0 && forCoins.every(id => settings.selectItems.includes(id));
    this.guiComp.m_selectGoldItem.selected = settings.filterByGold;
  }

  private select(ids: readonly number[], selected: boolean): void {
    const { settings } = this;
    const { selectItems } = settings;
    // Keeps the order of selection without duplicates: [12, 30] plus [11, 12] gives [12, 30, 11],
    // and taking [11, 12] away again leaves [30].
    settings.selectItems = selected
      ? [...new Set([...selectItems, ...ids])]
      : selectItems.filter(id => !ids.includes(id));
    // Comes before the save, so that the stored `filterByGold` agrees with the new selection.
    this.tick();
    StoreLogic.instance.setLocalAutoBuySetByType(this.moduleData.ShopType, settings);
    this.guiComp.m_itemList.refresh();
  }

  private drawGoods(cell: StoreAutoBuyItemGui, goods: Row<'shop'>): void {
    const [itemId = 0, count] = goods.ItemNum;
    drawDiscount(cell, goods);
    drawItemName(cell.m_itemName, itemId);
    cell.m_btnItem.m_btnItem.closeItemPreview();
    mitemUtil.updateItemInfo(cell.m_btnItem, itemId, count);
    mitemUtil.setItemIcon(goods.Coin, cell.m_itemIcon);
    cell.m_moneryLabel.text = priceText(goods);
    cell.m_color.selectedPage = priceColor(goods);
    // These rows come straight from the table without the player's state, so the camp is compared
    // here, and sold-out goods look like others.
    cell.m_inQueue.selectedPage = goods.Camp === forbiddenCamp() ? NOT_SELL : CAL_SELL;
    cell.m_mark.selectedIndex = goods.Mark;
    cell.m_select.selected = this.settings.selectItems.includes(goods.ShopID);
  }
}
