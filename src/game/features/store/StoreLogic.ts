import { EventManager, fClass, fSingle, FSingleBase, mmodule, mtime } from '#src/framework';
import type { ShopInfo, ShopItemRec } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { StoreCfg } from './StoreCfg';
import { mstoreConst } from './StoreConst';
import { mstoreEvent } from './StoreEvent';

const { UPDATE_SHOP, UPDATE_REPL_REPS } = mstoreEvent.STORE_EVENT_ID;

/** The market, whose goods the player can have renewed. */
const MARKET = 0;
/** The column `Type` of the shops that stand in the street. */
const IN_STREET: readonly number[] = [0, 11];
/** The shops of the titles: the first of them, and how many there are. */
const TITLE_SHOP = { FIRST: 401, COUNT: 36, AHEAD: 3 } as const;
/** The column `Mark` of goods that nobody should miss. */
const MUST_SEE = 1;
/** Plus a shop's type: the global value that lists what can be bought there in passing. */
const QUICK_BUY_LISTS = 1030;

@fSingle
@fClass('StoreLogic')
export class StoreLogic extends FSingleBase {
  private readonly shopData = new Map<number, ShopInfo>();

  static override get instance(): StoreLogic {
    return this.single();
  }

  autoBuy(succ: number): void {
    EventManager.instance.dispatchEventWith(mstoreEvent.STORE_EVENT_ID.AUTO_BUY_RESP, succ);
  }

  // ---- what the server tells ----

  initShopData(shops: readonly ShopInfo[]): void {
    for (const shop of shops) this.shopData.set(shop.ShopType, shop);
    this.dispatchEventWith(UPDATE_SHOP);
  }

  updateReplenishment(shop: ShopInfo): void {
    this.shopData.set(shop.ShopType, shop);
    this.dispatchEventWith(UPDATE_REPL_REPS);
  }

  updateStoreItem(items: readonly ShopItemRec[]): void {
    for (const item of items) {
      const shop = this.shopData.get(StoreCfg.getStoreConfigFormShopId(item.ShopID)?.ShopType ?? -1);
      if (shop) shop.shopItems = { ...shop.shopItems, [item.ShopID]: item };
    }
  }

  getShopInfoByShopType(shopType: number): ShopInfo | undefined {
    return this.shopData.get(shopType);
  }

  /** Opens the shop of that type, or toasts what unlocks it. */
  showModule(shopType: number): void {
    const row = StoreCfg.getStoreTypeConfig(shopType);
    if (!row) return;
    const unlock = UnlockLogic.instance;
    if (!unlock.isUnlock(row.UnlockCondition, row.UnlockProgress))
      return mpopupUtil.toast(unlock.getUnlockTipByUnlockType(row.UnlockCondition, row.UnlockProgress));
    const storeType = mstoreConst.STORE_TYPE.STORE_ASSIGN;
    mmodule.showGuiModule(ModuleName.StoreMainModule, { storeType, storeId: shopType });
  }

  /** True when the conversion dialog should be shown: the player has not switched it off today. */
  checkItemConvertNotOpenAgain(): boolean {
    const since = Number(muser.myData.localStorage?.getItem(mstoreConst.ITEM_CONVERT_NOT_OPEN_AGAIN));
    return !since || mtime.isDiffDay(since, mtime.getTime());
  }

  // ---- buying what is lacking ----

  checkShopItemCanBuy(shopType: number, itemId: number): boolean {
    const listed = CommonCfg.getGlobalId()?.[QUICK_BUY_LISTS + shopType]?.Value ?? [];
    const shop = this.shopData.get(shopType);
    if (!shop || shop.openTime < 0 || !listed.map(Number).includes(itemId)) return false;
    return Object.values(shop.shopItems).some(({ ShopID, buyTimes, isLock }) => {
      const row = !isLock && StoreCfg.getStoreConfigFormShopId(ShopID);
      return !!row && Number(row.ItemNum[0]) === itemId && row.Limit_Num > buyTimes;
    });
  }

  getItemCanBuyArray<T extends { itemId: number }>(shopType: number, list: readonly T[]): T[] {
    return list.filter(({ itemId }) => this.checkShopItemCanBuy(shopType, itemId));
  }

  /** False once the player has turned the offer off for the day. */
  checkStoreOpenQuickBuy(shopType: number, itemId: number): boolean {
    return mtime.isDiffDayNow(Number(muser.myData.localStorage?.getItem(`fastBuyItem_${shopType}_${itemId}`)) || 0);
  }

  /** Offers the first item that is lacking. True when it opened something. */
  openQuickBuy(list: readonly ItemNum[], shopType: number): boolean {
    const bag = BagLogic.instance;
    for (const { itemId, num } of list) {
      if (bag.checkItemEnough(itemId, num)) continue;
      if (!this.checkShopItemCanBuy(shopType, itemId)) return !bag.checkItemEnough(itemId, num, true);
      if (!this.checkStoreOpenQuickBuy(shopType, itemId)) continue;
      const buyNum = num - bag.getItemNumById(itemId);
      mmodule.showGuiModule(ModuleName.StoreFastBuyModule, { shopType, itemId, buyNum });
      return true;
    }
    return false;
  }

  // ---- red dots ----

  /** Of the shops in the street. */
  isRedDot(): boolean {
    const now = mtime.getTime();
    return Object.values(StoreCfg.getStoreTypeConfig() ?? {}).some(({ ShopType, Type, UnlockShow }) => {
      const shop = this.shopData.get(ShopType);
      if (!shop || !(IN_STREET.includes(Type) || ShopType === MARKET) || (UnlockShow === 1 && shop.openTime < 0))
        return false;
      const isOpen = (!shop.openTime && !shop.closeTime) || (shop.openTime <= now && now <= shop.closeTime);
      return isOpen && (ShopType === MARKET ? shop.freeRefreshTimes > 0 : hasMarked(shop));
    });
  }

  /** Of the titles' shops, up to a few above the player's own. */
  tianjiRedDot(): boolean {
    const { FIRST, COUNT, AHEAD } = TITLE_SHOP;
    if (!this.shopData.has(FIRST)) return false;
    const count = Math.min(muser.myData.attrInfo.title + AHEAD, COUNT);
    return Array.from({ length: count }, (_, i) => this.shopData.get(FIRST + i)).some(shop => shop && hasMarked(shop));
  }
}

/** Goods that are marked, and not sold out. */
function hasMarked(shop: ShopInfo): boolean {
  return Object.values(shop.shopItems).some(({ ShopID, buyTimes, isLock }) => {
    const row = !isLock && StoreCfg.getStoreConfigFormShopId(ShopID);
    return !!row && row.Mark === MUST_SEE && row.Limit_Num > buyTimes;
  });
}
