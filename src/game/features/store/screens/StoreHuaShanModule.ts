import { countDown, daysOrClock, fClass, FViewBinder, secondsUntil } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { StoreHuaShanGui } from '#src/gen/gui/Store';
import { followShop } from '../followShop';
import { StoreCfg } from '../StoreCfg';
import { mstoreConst } from '../StoreConst';
import { StoreLogic } from '../StoreLogic';
import { mstoreProto } from '../StoreProto';
import type { StoreItemData } from '../StoreType';
import { drawGoods } from '#src/game/bases/shopGoods';
import { drawAmount, openBuyDialog, titleLine } from './shopParts';

const SHOP = mstoreConst.STORE_TYPE.STORE_HUASAHN;

const shopRow = () => StoreCfg.getStoreTypeConfigFormShopType(SHOP)!;

/** The tournament's shop, one counter for each currency. It lies over the shop screen or the tournament's. */
@fClass('StoreHuaShanModule')
export class StoreHuaShanModule extends CompPanelUIBase<StoreHuaShanGui> {
  override guiCls = StoreHuaShanGui;
  override binderCls = StoreHuaShanBinder;
  override hostNames = [ModuleName.StoreMainModule, ModuleName.SwordMainModule];
  override depLogic = StoreLogic;
  override langKey = mstoreConst.LANG_KEY;
  override defData: PanelOptions = { showMask: false, opaque: false };
}

@fClass('StoreHuaShanBinder')
class StoreHuaShanBinder extends FViewBinder<StoreHuaShanModule> {
  /** From 1. */
  private counter = 1;
  private goods: StoreItemData[] = [];

  private get slots() {
    const { m_top0, m_top1, m_top2, m_top3, m_top4 } = this.guiComp;
    return [m_top0, m_top1, m_top2, m_top3, m_top4];
  }
  private get tabs() {
    const { m_btn1, m_btn2, m_btn3, m_btn4, m_btn5 } = this.guiComp;
    return [m_btn1, m_btn2, m_btn3, m_btn4, m_btn5];
  }

  override initViews(): void {
    const { m_itemList } = this.guiComp;
    m_itemList.itemRenderer = (i, cell) => drawGoods(cell, this.goods[i]!);
    m_itemList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_itemList.onClickItem(i => {
      const goods = this.goods[i]!;
      openBuyDialog(goods, num => mstoreProto.pay(goods.ShopID, num));
    });
    this.tabs.forEach((tab, i) => tab.onClick(() => this.showCounter(i + 1)));
    this.slots.forEach((slot, i) => slot.onClick(() => this.onCoin(shopRow().Coin[i]!)));
    followShop(this, () => this.draw());
  }

  override update(): void {
    this.showCounter(1);
  }

  private showCounter(counter: number): void {
    this.counter = counter;
    this.guiComp.m_itemList.reset();
    this.draw();
  }

  private draw(): void {
    const { m_itemList, m_titleLabel, m_timeLabel, m_timeNode } = this.guiComp;
    const row = shopRow();
    const shop = StoreLogic.instance.getStoreDataByShopType(SHOP);
    const restockTime = shop?.replenishmentTime ?? 0;
    this.goods = shop?.itemArray.filter(goods => goods.ShopCounter === this.counter) ?? [];
    m_itemList.numItems = this.goods.length;
    m_titleLabel.text = titleLine(row);
    m_timeNode.visible = secondsUntil(restockTime) > 0;
    countDown(
      m_timeLabel,
      restockTime,
      seconds => daysOrClock(seconds) + this.mLang.REP_TIME,
      () => this.draw(),
    );
    this.slots.forEach((slot, i) => drawAmount(slot, row.Coin[i]));
    this.tabs.forEach(({ m_btn, m_Itemicon }, i) => {
      m_btn.selected = i + 1 === this.counter;
      if (row.Coin[i]) mitemUtil.setItemIcon(row.Coin[i], m_Itemicon);
    });
  }

  private onCoin(coin: number): void {
    if (coin === ITEM_ID.INGOT && UnlockLogic.instance.isUnlockModule(ModuleName.ActivityEnterModule, false))
      mactivityUtil.gotoActSpecialMallModule();
    else BagItemLogic.instance.showSourcePanel(coin);
  }
}
