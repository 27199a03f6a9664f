import { fClass, fSingle, FSingleBase, FutureTimeManager, mevent, mlang, mmodule, mtime, mtrace } from '#src/framework';
import type { ShopBuyListSC, ShopBuySC, ShopInfo, ShopItemRec } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { recoverFreeRefreshes } from './freeRefreshes';
import { StoreCfg } from './StoreCfg';
import { mstoreConst } from './StoreConst';
import { mstoreEvent } from './StoreEvent';
import {
  type AutoBuySetData,
  NOT_NEXT_UNLOCK,
  STORE_MARK_1,
  type StoreItemData,
  type StoreTypeData,
} from './StoreType';

const EVENT = mstoreEvent.STORE_EVENT_ID;
const { ITEM_STATUS, SHOP_TYPE } = mstoreConst;

/** The column `Type` of the shops in the lobby list. */
const LISTED_TYPES: readonly number[] = [0, 11];
/** How many tiers the title shop can have, and how many are shown above the player's own. */
const TIERS = { MAX: 36, AHEAD: 3 } as const;
/** Plus a shop's type: the global value that lists the items that quick buy may buy there. */
const QUICK_BUY_LISTS = 1030;
/** The column `Camp`. */
export const GOODS_CAMP = { JUSTICE: 1, EVIL: 2 } as const;

/** The camp whose goods the player may not buy. */
export const forbiddenCamp = (): number => (muser.myData.isHonest ? GOODS_CAMP.EVIL : GOODS_CAMP.JUSTICE);

/** The shop types of the title shop's tiers that the player sees. */
export function shownTiers(): number[] {
  const length = Math.min(muser.myData.attrInfo.title + TIERS.AHEAD, TIERS.MAX);
  const tiers = Array.from({ length }, (_, i) => SHOP_TYPE.TIANJI + i);
  return tiers.filter(shopType => StoreCfg.getStoreTypeConfig()?.[shopType]);
}

export const quickBuyKey = (shopType: number, itemId: number): string =>
  `${mstoreConst.FAST_BUY_ITEM}${shopType}_${itemId}`;

const isMarket = (shop: StoreTypeData): boolean => shop.typeData.ShopType === SHOP_TYPE.REFRESH_SHOP;
const hasMarked = (goods: readonly StoreItemData[]): boolean =>
  goods.some(one => one.isRedDot && one.itemStatus === ITEM_STATUS.CAL_SELL);

/** The market's red dot comes from its free refreshes, any other shop's from its marked goods. */
export const isShopRed = (shop: StoreTypeData): boolean => (isMarket(shop) ? shop.freeRefreshTimes > 0 : shop.isRedDot);

/** Adds the free refreshes that have recovered by now. The alarm and the screen both call it, and each counts once. */
export function recoverMarket(market: StoreTypeData): void {
  const minutes = StoreCfg.getStoreParamCfgByStr('FreeRefreshCD')!.Value;
  recoverFreeRefreshes(market, market.typeData.FreeRefreshTimes, minutes, mtime.getTime());
}

function isOpen({ openTime, closeTime }: ShopInfo): boolean {
  const now = mtime.getTime();
  return (!openTime && !closeTime) || (openTime <= now && now <= closeTime);
}

/** The record of every shop that the client has seen, and what follows from them. */
@fSingle
@fClass('StoreLogic')
export class StoreLogic extends FSingleBase {
  private readonly shopData = new Map<number, ShopInfo>();
  private readonly goods = new Map<number, StoreItemData>();
  /** The lobby list: the tabs of the shop screen. */
  private _shopArray: StoreTypeData[] = [];
  private isValuableItemTip = true;
  private futureTime?: { stop(): void };

  static override get instance(): StoreLogic {
    return this.single();
  }

  override dispose(): void {
    this.futureTime?.stop();
    super.dispose();
  }

  // ---- what the server tells ----

  /** Shops that the list lacks keep their record. */
  initShopData(shops: readonly ShopInfo[]): void {
    for (const shop of shops) this.setShopInfo(shop);
    this.updateStoreData();
    this.dispatchEventWith(EVENT.UPDATE_SHOP);
  }

  updateStoreItem(items: readonly ShopItemRec[]): void {
    const [shopType] = items.map(item => this.setShopItem(item));
    if (shopType === undefined) return;
    this.updateStoreData();
    this.dispatchEventWith(
      EVENT.UPDATE_SHOP_ITEMS,
      this.updateShopType(shopType) ?? this.getStoreDataByShopType(shopType),
    );
  }

  updateReplenishment(info: ShopInfo): void {
    this.setShopInfo(info);
    this.updateStoreData();
    this.dispatchEventWith(EVENT.UPDATE_REPL_REPS, this.updateShopType(info.ShopType));
  }

  updateShopBuy(reply: ShopBuySC): void {
    this.dispatchEventWith(EVENT.UPDATE_SHOP_BUY, reply);
  }

  updateShopBuyMore(reply: ShopBuyListSC): void {
    this.dispatchEventWith(EVENT.UPDATE_SHOP_BUY_MORE, reply);
  }

  autoBuy(succ: number): void {
    mevent.dispatchFEventWith(EVENT.AUTO_BUY_RESP, succ);
  }

  // ---- records ----

  setShopInfo(info: ShopInfo): void {
    this.shopData.set(info.ShopType, info);
  }

  /** Returns the type of the goods' shop. Goods of a shop without a record are dropped. */
  setShopItem(item: ShopItemRec): number | undefined {
    const shopType = StoreCfg.getStoreConfigFormShopId(item.ShopID)?.ShopType;
    const shop = shopType === undefined ? undefined : this.shopData.get(shopType);
    if (shop) shop.shopItems = { ...shop.shopItems, [item.ShopID]: item };
    return shopType;
  }

  getShopInfoByShopType(shopType: number): ShopInfo | undefined {
    return this.shopData.get(shopType);
  }

  getShowInfo(shopType: number): ShopInfo | undefined {
    return this.shopData.get(shopType);
  }

  /** Manual restocks made. */
  getStoreRepNum(shopType: number): number {
    return this.shopData.get(shopType)?.times ?? 0;
  }

  getStoreRepTimeByShopType(shopType: number): number {
    return this.shopData.get(shopType)?.refreshTime ?? 0;
  }

  /** Purchases made. */
  getStoreItemNumFormShopId(shopType: number, shopId: number): number | undefined {
    return this.shopData.get(shopType)?.shopItems[shopId]?.buyTimes;
  }

  // ---- shops as they are shown ----

  /** Not a copy: the free refreshes that the screen counts up light the lobby's dot. */
  getStoreArray(): StoreTypeData[] {
    return this._shopArray;
  }

  /** Newly built; nothing for a shop that is closed or has no record. */
  getStoreDataByShopType(shopType: number): StoreTypeData | undefined {
    const info = this.shopData.get(shopType);
    const row = info && StoreCfg.getStoreTypeConfigFormShopType(shopType);
    return row ? this.getStoreData(info, row) : undefined;
  }

  /** The goods with the lowest id that sell the item. */
  getShopItemInfo(shopType: number, itemId: number): StoreItemData | undefined {
    return this.getStoreDataByShopType(shopType)?.itemArray.find(goods => goods.ItemNum[0] === itemId);
  }

  /** Builds a shop whether it is open or not. Without a record it has no goods. */
  initStoreTypeData(row: Row<'shop_type'>, info: ShopInfo | undefined): StoreTypeData {
    const itemArray = info ? this.initItemData(row, info) : [];
    return {
      typeData: row,
      itemArray,
      replenishmentTime: this.getStoreRepTimeByShopType(row.ShopType),
      nextUnlock: NOT_NEXT_UNLOCK,
      isSelect: false,
      isRedDot: hasMarked(itemArray),
      freeRefreshTimes: info?.freeRefreshTimes ?? 0,
    };
  }

  private updateStoreData(): void {
    this._shopArray = Object.values(StoreCfg.getStoreTypeConfig() ?? {}).flatMap(row => {
      const info = this.shopData.get(row.ShopType);
      const isListed = LISTED_TYPES.includes(row.Type) || row.ShopType === SHOP_TYPE.REFRESH_SHOP;
      if (!isListed || !info || (row.UnlockShow === 1 && info.openTime < 0)) return [];
      return this.getStoreData(info, row) ?? [];
    });
    this.watchMarket();
  }

  /** Waits for the market's next free refresh, which lights its dot. */
  private watchMarket(): void {
    const market = this._shopArray.find(isMarket);
    if (!market) return;
    recoverMarket(market);
    if (market.replenishmentTime > mtime.getTime()) this.dispatchEventByTime(market.replenishmentTime);
  }

  /** Recomputes a shop of the lobby list. */
  private updateShopType(shopType: number): StoreTypeData | undefined {
    const shop = this._shopArray.find(({ typeData }) => typeData.ShopType === shopType);
    if (shop) shop.isRedDot = hasMarked(shop.itemArray.map(goods => this.updateItemData(goods, forbiddenCamp())));
    return shop;
  }

  private getStoreData(info: ShopInfo, row: Row<'shop_type'>): StoreTypeData | undefined {
    return isOpen(info) ? this.initStoreTypeData(row, info) : undefined;
  }

  private initItemData({ ShopType }: Row<'shop_type'>, info: ShopInfo): StoreItemData[] {
    const camp = forbiddenCamp();
    return Object.values(info.shopItems).flatMap(({ ShopID, isLock }) => {
      if (isLock === 1) return [];
      const row = StoreCfg.getStoreConfigFormShopType(ShopType)?.find(goods => goods.ShopID === ShopID);
      if (!row) mtrace.error('商店配表异常,找不到ShopID == ', ShopID);
      return row ? this.updateItemData(row, camp) : [];
    });
  }

  private updateItemData(row: Row<'shop'>, camp: number): StoreItemData {
    const currentNumber = row.Limit_Num - (this.getStoreItemNumFormShopId(row.ShopType, row.ShopID) ?? 0);
    const inStock = row.Camp === camp ? ITEM_STATUS.NOT_SELL : ITEM_STATUS.CAL_SELL;
    const itemStatus = currentNumber > 0 ? inStock : ITEM_STATUS.SELL_XIN;
    const state = { currentNumber, itemStatus, isRedDot: row.Mark === STORE_MARK_1 };
    const goods = Object.assign(this.goods.get(row.ShopID) ?? { ...row }, state);
    this.goods.set(row.ShopID, goods);
    return goods;
  }

  /** Opens the shop of that type, or toasts what unlocks it. */
  showModule(shopType: number): void {
    const row = StoreCfg.getStoreTypeConfigFormShopType(shopType);
    if (!row) return;
    if (shopType === SHOP_TYPE.TIANJI) return this.showTitleShop();
    const unlock = UnlockLogic.instance;
    if (!unlock.isUnlock(row.UnlockCondition, row.UnlockProgress))
      return mpopupUtil.toast(unlock.getUnlockTipByUnlockType(row.UnlockCondition, row.UnlockProgress));
    const storeType = mstoreConst.STORE_TYPE.STORE_ASSIGN;
    mmodule.showGuiModule(ModuleName.StoreMainModule, { storeType, storeId: shopType });
  }

  /** It serves nobody without a title. */
  showTitleShop(): void {
    if (!muser.myData.attrInfo.title) mpopupUtil.toast(mlang.text('TIANJI').ENTER_CONDITION);
    else mmodule.showGuiModule(ModuleName.StoreMainModule, { storeType: mstoreConst.STORE_TYPE.STORE_TIANJI });
  }

  // ---- quick buy ----

  checkShopItemCanBuy(shopType: number, itemId: number): boolean {
    const listed = CommonCfg.getGlobalId()?.[QUICK_BUY_LISTS + shopType]?.Value ?? [];
    return listed.includes(itemId) && this.getShopItemInfo(shopType, itemId)?.itemStatus === ITEM_STATUS.CAL_SELL;
  }

  getItemCanBuyArray<T extends { itemId: number }>(shopType: number, list: readonly T[]): T[] {
    return list.filter(({ itemId }) => this.checkShopItemCanBuy(shopType, itemId));
  }

  getItemCanBuyArrayByCost(shopType: number, list: readonly { itemId: number; need: number }[]): ItemNum[] {
    return this.getItemCanBuyArray(shopType, list).map(({ itemId, need }) => ({ itemId, num: need }));
  }

  /** False once the player has turned the offer off for the day. */
  checkStoreOpenQuickBuy(shopType: number, itemId: number): boolean {
    return isNotOffToday(quickBuyKey(shopType, itemId));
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

  // ---- the player's settings ----

  /** Without the goods that are no longer offered for auto-buy. */
  getLocalAutoBuySetByType(shopType: number): AutoBuySetData {
    const key = mstoreConst.STORE_AUTO_BUY_TYPE[shopType];
    const kept: Partial<AutoBuySetData> = (key && keptJson(key)) || {};
    const rows = StoreCfg.getStoreConfigFormShopType(shopType) ?? [];
    const selected = Array.isArray(kept.selectItems) ? kept.selectItems : [];
    return {
      selectItems: selected.filter(id => rows.some(row => row.AutoBuy && row.ShopID === id)),
      filterByGold: !!kept.filterByGold,
      filterByIngot: !!kept.filterByIngot,
      filterByDiscount: !!kept.filterByDiscount,
      isOpenAutoBuy: !!kept.isOpenAutoBuy,
    };
  }

  setLocalAutoBuySetByType(shopType: number, data: AutoBuySetData): void {
    const key = mstoreConst.STORE_AUTO_BUY_TYPE[shopType];
    if (key) muser.myData.localStorage?.setItem(key, JSON.stringify(data));
  }

  /** Whether to ask before a refresh throws valuable goods away. On again after each login. */
  get IsValuableItemTip(): boolean {
    return this.isValuableItemTip;
  }

  setIsValuableItemTip(flag: boolean): void {
    this.isValuableItemTip = flag;
  }

  /** True when the conversion dialog should be shown: the player has not switched it off today. */
  checkItemConvertNotOpenAgain(): boolean {
    return isNotOffToday(mstoreConst.ITEM_CONVERT_NOT_OPEN_AGAIN);
  }

  /** The highest floor cleared in the main tower. */
  getMainTowerTier(): number {
    return TowerLogic.instance.getMainTowerTier();
  }

  // ---- red dots ----

  isRedDot(): boolean {
    return this._shopArray.some(isShopRed);
  }

  tianjiRedDot(): boolean {
    if (!this.shopData.has(SHOP_TYPE.TIANJI)) return false;
    return shownTiers().some(tier => {
      const info = this.shopData.get(tier);
      const row = StoreCfg.getStoreTypeConfigFormShopType(tier)!;
      return !!info && info.openTime >= 0 && this.initStoreTypeData(row, info).isRedDot;
    });
  }

  updateShopRedDot(): void {
    this.dispatchEventWith(EVENT.UPDATE_REFRESH_SHOP_NUM);
  }

  /** Sets the one alarm at which the market gains a free refresh. */
  dispatchEventByTime(timestamp: number): void {
    this.futureTime?.stop();
    this.futureTime = FutureTimeManager.time(this, timestamp, () => {
      this.watchMarket();
      this.updateShopRedDot();
    });
  }
}

const isNotOffToday = (key: string): boolean =>
  mtime.isDiffDayNow(Number(muser.myData.localStorage?.getItem(key)) || 0);
