import { clamp, Color } from '#src/engine';
import {
  countDown,
  daysOrClock,
  fClass,
  FViewBinder,
  mmodule,
  mstring,
  mtime,
  mtrace,
  type OpenData,
  secondsUntil,
} from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mworldNpcProto } from '#src/game/features/npc/WorldNpcProto';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { StoreMainGui, type StoreTypeCellGui } from '#src/gen/gui/Store';
import type { ShopInfo, ShopItemRec } from '#src/gen/messages';
import { StoreCfg } from '../StoreCfg';
import { mstoreConst } from '../StoreConst';
import { mstoreEvent } from '../StoreEvent';
import { GOODS_CAMP, isShopRed, recoverMarket, shownTiers, StoreLogic } from '../StoreLogic';
import { mstoreProto } from '../StoreProto';
import type { StoreItemData, StoreTypeData } from '../StoreType';
import { buySelected } from './autoBuy';
import { drawGoods } from '#src/game/bases/shopGoods';
import { setLive } from '#src/game/widgets/components/setLive';
import { setRed } from '#src/game/widgets/setRed';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { drawAmount, isFull, openBuyDialog, titleLine } from './shopParts';

const { STORE_TYPE, SHOP_TYPE, ITEM_STATUS } = mstoreConst;
const { REFRESH_SHOP, GANG } = SHOP_TYPE;
const EVENT = mstoreEvent.STORE_EVENT_ID;

const LOBBY_MODES: readonly number[] = [STORE_TYPE.STORE, STORE_TYPE.STORE_ASSIGN, STORE_TYPE.STORE_GANG];
/** The pages of `m_storeType`. */
const PAGE = { ORDINARY: 0, TIANJI: 1, MARKET: 2 } as const;
const TAB_WIDTH = 114;
/** Behind the last tab, so that the first one in view is whole then. A part of one would seem to lie under the chat button. */
const TABS_END = 59;
const TABS_MAX_WIDTH = 515;
const WHOLE_TABS = 4;
const MARKET_BAR_GAP = 10;
const FADE_SECONDS = 0.05;
const PRICE_COLOR = { ENOUGH: Color.hex('#ffffff'), SHORT: Color.hex('#ff5555') };

/** Every shop: the lobby's as tabs, the tiers of the title shop, or the one of an NPC or a maze merchant. */
@fClass('StoreMainModule')
export class StoreMainModule extends CompFullUIBase<StoreMainGui, OpenData<'StoreMainModule'>> {
  override guiCls = StoreMainGui;
  override binderCls = StoreMainBinder;
  override depLogic = StoreLogic;
  override langKey = mstoreConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('StoreMainBinder')
class StoreMainBinder extends FViewBinder<StoreMainModule> {
  private typeArray: StoreTypeData[] = [];
  /** The goods of the shown tab, in display order. */
  private itemArray: StoreItemData[] = [];
  /** The shown tab's position; -1 before the first. */
  private currentType = -1;
  /** The free refreshes that the tabs' dots were last drawn for. */
  private freeShown = 0;
  private _oldListBgY = 0;

  private get mode(): number {
    return this.moduleData.storeType ?? STORE_TYPE.STORE;
  }
  private get shop(): StoreTypeData | undefined {
    return this.typeArray[this.currentType];
  }
  private get market(): StoreTypeData | undefined {
    return this.shop?.typeData.ShopType === REFRESH_SHOP ? this.shop : undefined;
  }
  private slotPlaces: number[] = [];
  private get slots() {
    return [this.guiComp.m_top0, this.guiComp.m_top1, this.guiComp.m_top2];
  }

  override initViews(): void {
    const { m_itemList, m_typeList, m_itemListBg } = this.guiComp;
    m_itemList.itemRenderer = (i, cell) => drawGoods(cell, this.itemArray[i]!);
    m_itemList.setVirtual();
    m_typeList.itemRenderer = (i, tab) => this.drawTab(tab, i);
    m_typeList.setVirtual();
    this._oldListBgY = m_itemListBg.y;
    this.slotPlaces = this.slots.map(({ x }) => x);
  }

  override addEvents(): void {
    const gui = this.guiComp;
    const store = StoreLogic.instance;
    const maze = WorldMazeLogic.instance;
    gui.m_typeList.onClickItem(i => this.onTab(i));
    gui.m_itemList.onClickItem(i => this.onGoods(this.itemArray[i]!));
    this.slots.forEach((slot, i) => slot.onClick(() => this.onCoin(this.shop!.typeData.Coin[i]!)));
    gui.m_addStoreBtn.onClick(this.onRestock, this);
    gui.m_helperBtn.onClick(() => mmodule.showGuiModule(ModuleName.GangStoreHelpModule, { ShopType: GANG }));
    gui.m_autoBuySet.onClick(() => mmodule.showGuiModule(ModuleName.StoreAutoBuySetModule, { ShopType: REFRESH_SHOP }));
    gui.m_autoBuyBtn.onClick(() => {
      const settings = store.getLocalAutoBuySetByType(REFRESH_SHOP);
      store.setLocalAutoBuySetByType(REFRESH_SHOP, { ...settings, isOpenAutoBuy: gui.m_autoBuyBtn.selected });
    });
    this.listen(store, EVENT.UPDATE_SHOP, this.onShopList);
    this.listen(store, EVENT.UPDATE_SHOP_ITEMS, this.onUpdateTypeView);
    this.listen(store, EVENT.UPDATE_REPL_REPS, this.onRestocked);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_DATA, () => this.showNpcStall());
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_PAY, ({ shopItem }) => this.onStallSale(shopItem));
    this.listen(maze, mworldEvent.UPDATE_SHOP_BUY_INFO, ({ shopItem }) => this.onStallSale(shopItem));
    this.listen(maze, mworldEvent.UPDATE_SHOP_INFO, ({ shop }) => {
      if (this.mode === STORE_TYPE.STORE_MAZE) this.showStall(shop, this.moduleData.shopType ?? shop.ShopType);
    });
    followGoods(this, () => this.onMoney());
  }

  override update({ reqFunc }: OpenData<'StoreMainModule'>): void {
    this.clear();
    this.showKeeper();
    if (LOBBY_MODES.includes(this.mode)) mstoreProto.getShopInfo();
    else if (this.mode === STORE_TYPE.STORE_TIANJI) this.showTiers();
    else this.showNpcStall();
    reqFunc?.();
  }

  override onHide(): void {
    const { market } = this;
    mmodule.hideModule(ModuleName.StoreHuaShanModule);
    if (market) StoreLogic.instance.updateShopRedDot();
  }

  /** Nothing of the last opening shows while the shop is on its way. */
  private clear(): void {
    const gui = this.guiComp;
    this.typeArray = [];
    this.itemArray = [];
    this.currentType = -1;
    // It may have been closed while its goods faded in.
    mlistEffectUtil.listToStartAndRemoveChildren(gui.m_itemList);
    gui.m_typeList.numItems = 0;
    gui.m_says.visible = false;
    gui.m_shopName.text = this.mLang.TITLE;
    gui.m_storeType.selectedIndex = PAGE.ORDINARY;
    gui.m_helperState.selectedPage = gui.m_isHuaShan.selectedPage = 'no';
    gui.m_addStoreBtn.visible = gui.m_timeNode.visible = false;
    this.updateTopMoney();
  }

  private showKeeper(): void {
    const { m_keeper, m_owner } = this.guiComp;
    const { npcId } = this.moduleData;
    m_keeper.visible = !npcId;
    m_owner.visible = !!npcId;
    if (npcId) mroleUtil.setRolePic(npcId, m_owner);
  }

  // ---- which shops there are ----

  /** A list that is pushed later, as at the daily reset, redraws the shop that the player is looking at. */
  private onShopList(): void {
    if (this.mode === STORE_TYPE.STORE_TIANJI) return this.showTiers();
    if (!LOBBY_MODES.includes(this.mode)) return;
    const assigned = this.mode === STORE_TYPE.STORE_ASSIGN ? this.moduleData.storeId : undefined;
    this.showShops(StoreLogic.instance.getStoreArray(), assigned);
  }

  private showTiers(): void {
    this.showShops(shownTiers().flatMap(buildShop), SHOP_TYPE.TIANJI + muser.myData.attrInfo.title - 1);
  }

  private showNpcStall(): void {
    if (this.mode !== STORE_TYPE.STORE_NPC) return;
    const { npcId = 0 } = this.moduleData;
    const info = WorldLogic.instance.getNpcShopData(npcId);
    if (info) this.showStall(info, info.ShopType);
    else mtrace.error('not find npc shop info for store!!!', npcId);
  }

  private showStall(info: ShopInfo, shopType: number): void {
    StoreLogic.instance.setShopInfo(info);
    this.showShops(buildShop(shopType));
  }

  private showShops(shops: StoreTypeData[], firstShopType?: number): void {
    const { m_typeList } = this.guiComp;
    const before = this.shop?.typeData.ShopType;
    const position = Math.max(
      0,
      shops.findIndex(shop => shop.typeData.ShopType === (before ?? firstShopType)),
    );
    this.typeArray = shops;
    if (!shops.length) return this.clear();
    m_typeList.width = Math.min(TAB_WIDTH * shops.length + TABS_END, TABS_MAX_WIDTH);
    this.updateStoreTypeView(position, shops[position]!.typeData.ShopType !== before);
  }

  // ---- the shown shop ----

  private updateStoreTypeView(position: number, fade: boolean): void {
    const gui = this.guiComp;
    this.currentType = position;
    this.typeArray.forEach((shop, i) => (shop.isSelect = i === position));
    const { typeData } = this.shop!;
    const isMarket = !!this.market;
    const isHuaShan = typeData.ShopType === STORE_TYPE.STORE_HUASAHN;
    const otherPage = this.mode === STORE_TYPE.STORE_TIANJI ? PAGE.TIANJI : PAGE.ORDINARY;
    gui.m_storeType.selectedIndex = isMarket ? PAGE.MARKET : otherPage;
    gui.m_isHuaShan.selectedPage = yesNo(isHuaShan);
    gui.m_helperState.selectedPage = yesNo(typeData.ShopType === GANG);
    gui.m_shopName.text = typeData.ShopName;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Store, `Place_${typeData.ShopType}`, gui.m_place);
    gui.m_says.visible = true;
    gui.m_titleLabel.text = titleLine(typeData);
    gui.m_addStoreBtn.visible = typeData.RefreshTime > 0 || typeData.ShopType === GANG;
    gui.m_addStoreBtn.title = isMarket ? this.mLang.REFRESH : this.mLang.RESTOCK;
    if (isMarket) gui.m_autoBuyBtn.selected = StoreLogic.instance.getLocalAutoBuySetByType(REFRESH_SHOP).isOpenAutoBuy;
    this.fitList(isMarket);
    this.updateItemList(fade);
    this.showTab(position);
    this.updateTopMoney();
    this.updateTime();
    if (!isHuaShan) mmodule.hideModule(ModuleName.StoreHuaShanModule);
    else if (fade) mmodule.showGuiModule(ModuleName.StoreHuaShanModule);
  }

  /** The tabs in view begin with a whole one. */
  private showTab(position: number): void {
    const { m_typeList } = this.guiComp;
    if (!m_typeList.numItems) return;
    const first = Math.round(m_typeList.scrollPane!.posX / TAB_WIDTH);
    m_typeList.scrollToView(clamp(first, position - WHOLE_TABS + 1, position), true, true);
  }

  /** Makes room for the market's bar. */
  private fitList(isMarket: boolean): void {
    const { m_itemListBg, m_refreshStoreGroup } = this.guiComp;
    const y = this._oldListBgY + (isMarket ? m_refreshStoreGroup.height + MARKET_BAR_GAP : 0);
    m_itemListBg.height += m_itemListBg.y - y;
    m_itemListBg.y = y;
  }

  private updateItemList(fade: boolean): void {
    const { m_itemList, m_typeList } = this.guiComp;
    this.itemArray = inOrder(this.shop!);
    const { length } = this.itemArray;
    if (fade) m_itemList.reset();
    mlistEffectUtil.fadeInNew(this.module, m_itemList, length, length, FADE_SECONDS);
    m_typeList.numItems = this.typeArray.length > 1 ? this.typeArray.length : 0;
  }

  private drawTab(tab: StoreTypeCellGui, index: number): void {
    const shop = this.typeArray[index]!;
    const { ShopName, ShopIcon, SeletShopIcon } = shop.typeData;
    const isTier = this.mode === STORE_TYPE.STORE_TIANJI;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, shop.isSelect ? SeletShopIcon : ShopIcon, tab.m_itemIcon);
    tab.m_chosen.selectedPage = yesNo(shop.isSelect);
    setRed(tab, isShopRed(shop));
    tab.m_loaderLock.visible = isLocked(shop);
    tab.title = isTier ? '' : ShopName;
    tab.m_txtLayer.font = `ui://Icon/${shop.isSelect && !isLocked(shop) ? 'FontTianji' : 'FontTianjiGray'}`;
    tab.m_txtLayer.text = isTier ? String(index + 1) : '';
  }

  /** The last currency stands at the screen's edge, however many there are. */
  private updateTopMoney(): void {
    const coins = this.shop?.typeData.Coin ?? [];
    this.slots.forEach((slot, i) => {
      const coin = coins[i];
      slot.x = this.slotPlaces[i + this.slots.length - coins.length] ?? slot.x;
      drawAmount(slot, coin);
    });
  }

  private onMoney(): void {
    this.updateTopMoney();
    this.updateBtnUi();
    this.guiComp.m_itemList.refresh();
  }

  private updateTime(): void {
    const { shop, market } = this;
    if (!shop) return;
    const { m_timeNode, m_timeLabel, m_timeCaption, m_typeList } = this.guiComp;
    if (market) recoverMarket(market);
    if (this.freeShown !== shop.freeRefreshTimes) m_typeList.refresh();
    this.freeShown = shop.freeRefreshTimes;
    m_timeNode.visible = secondsUntil(shop.replenishmentTime) > 0;
    m_timeCaption.text = market ? this.mLang.NEXT_FREE : this.mLang.NEXT_RESTOCK;
    const text = (seconds: number) => daysOrClock(seconds, mtime.ZD + this.mLang.REP_TIME);
    countDown(m_timeLabel, shop.replenishmentTime, text, () => this.updateTime());
    this.updateBtnUi();
  }

  /** The market's refresh counts and price. */
  private updateBtnUi(): void {
    const { m_addStoreBtn, m_refreshNum, m_freeNum, m_ingotNode, m_ingotNum } = this.guiComp;
    const free = this.market?.freeRefreshTimes ?? 0;
    m_addStoreBtn.setRed(free > 0);
    if (!this.market) {
      m_addStoreBtn.touchable = true;
      m_addStoreBtn.grayed = !!this.shop && isFull(this.shop);
      return;
    }
    const { RefreshTime, FreeRefreshTimes, RefreshPrice } = this.market.typeData;
    const price = RefreshPrice[1] ?? 0;
    const left = RefreshTime - StoreLogic.instance.getStoreRepNum(REFRESH_SHOP);
    setLive(m_addStoreBtn, free > 0 || left > 0);
    m_refreshNum.text = `${this.mLang.REFRESH_NUM}:${left}/${RefreshTime}`;
    m_freeNum.visible = free > 0;
    m_freeNum.text = `${this.mLang.FREE_REFRESH_NUM}:${free}/${FreeRefreshTimes}`;
    m_ingotNode.visible = free <= 0;
    m_ingotNum.text = String(price);
    m_ingotNum.color = BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= price ? PRICE_COLOR.ENOUGH : PRICE_COLOR.SHORT;
  }

  // ---- taps ----

  private onTab(index: number): void {
    AudioLogic.instance.playPageSound();
    if (this.mode === STORE_TYPE.STORE_TIANJI && isLocked(this.typeArray[index]!)) {
      const title = FactionCfg.getRoleTitleNameByLevel(index + 1);
      mpopupUtil.toast(mstring.replaceString(this.mLang.TIANJI_UNLOCK, index + 1, title));
    } else if (index !== this.currentType) this.updateStoreTypeView(index, true);
  }

  private onCoin(coin: number): void {
    if (coin === ITEM_ID.INGOT) mmodule.showGuiModule(ModuleName.GoldColumnModule);
    else BagItemLogic.instance.showSourcePanel(coin);
  }

  private onGoods(goods: StoreItemData): void {
    if (goods.itemStatus === ITEM_STATUS.NOT_SELL)
      return mpopupUtil.toast(goods.Camp === GOODS_CAMP.EVIL ? this.mLang.CAMP_Z : this.mLang.CAMP_X);
    const { buyFunc, npcId = 0, optionId = 0 } = this.moduleData;
    openBuyDialog(goods, count => {
      if (buyFunc) buyFunc(goods.ShopID, count);
      else if (this.mode === STORE_TYPE.STORE_NPC) mworldNpcProto.npcPay(optionId, npcId, goods.ShopID, count);
      else mstoreProto.pay(goods.ShopID, count);
    });
  }

  private onRestock(): void {
    // Each restock changes what the next one costs.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_STOP_REP)) return;
    const { ShopType } = this.shop!.typeData;
    const { market } = this;
    if (!market && isFull(this.shop!)) return mpopupUtil.toast(this.mLang.SHELF_FULL);
    if (!market) return void mmodule.showGuiModule(ModuleName.StoreTipModule, { ShopType });
    const sureCallBack = () => this.refreshMarket(market);
    const hasValuables = this.itemArray.some(goods => goods.Mark > 0 && goods.currentNumber > 0);
    if (hasValuables && StoreLogic.instance.IsValuableItemTip)
      mmodule.showGuiModule(ModuleName.StoreValuableItemTipModule, { ShopType, sureCallBack });
    else sureCallBack();
  }

  private refreshMarket({ typeData, freeRefreshTimes }: StoreTypeData): void {
    const [itemId = 0, price = 0] = typeData.RefreshPrice;
    const succCb = () => mstoreProto.updateReplenishment(REFRESH_SHOP);
    mbagUtil.costOrConvert({ itemArray: [{ itemId, num: freeRefreshTimes > 0 ? 0 : price }], succCb });
  }

  // ---- replies ----

  /** Also for a tab that is not shown: the player may have left it before the reply came. */
  private onUpdateTypeView(entry: StoreTypeData | undefined): void {
    const position = this.typeArray.findIndex(shop => shop.typeData === entry?.typeData);
    if (!entry || position < 0) return;
    entry.isSelect = position === this.currentType;
    this.typeArray = this.typeArray.map((shop, i) => (i === position ? entry : shop));
    this.updateItemList(false);
    this.updateTime();
  }

  private onRestocked(entry: StoreTypeData | undefined): void {
    this.onUpdateTypeView(entry);
    if (entry?.typeData.ShopType !== REFRESH_SHOP) return;
    const { isOpenAutoBuy, selectItems } = StoreLogic.instance.getLocalAutoBuySetByType(REFRESH_SHOP);
    if (isOpenAutoBuy) buySelected(inOrder(entry), selectItems);
  }

  /** NPCs and maze merchants send the new count with their reply. */
  private onStallSale(shopItem: ShopItemRec): void {
    const shopType = StoreLogic.instance.setShopItem(shopItem);
    if (shopType !== undefined) this.onUpdateTypeView(buildShop(shopType)[0]);
  }
}

/** A shop outside the lobby list, or none without its row. Here goods without a limit never count as sold out. */
function buildShop(shopType: number): StoreTypeData[] {
  const store = StoreLogic.instance;
  const row = StoreCfg.getStoreTypeConfigFormShopType(shopType);
  if (!row) return [];
  const shop = store.initStoreTypeData(row, store.getShopInfoByShopType(shopType));
  for (const goods of shop.itemArray) if (!goods.Limit_Num) goods.itemStatus = ITEM_STATUS.CAL_SELL;
  return [shop];
}

const inOrder = ({ itemArray }: StoreTypeData): StoreItemData[] =>
  [...itemArray].sort((a, b) => a.Booth - b.Booth || a.ShopID - b.ShopID);

const isLocked = ({ typeData }: StoreTypeData): boolean =>
  (StoreLogic.instance.getShowInfo(typeData.ShopType)?.openTime ?? -1) < 0;
