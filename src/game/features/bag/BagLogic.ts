import { fClass, fSingle, FSingleBase, mmodule, mtrace, type PropertyFunc } from '#src/framework';
import { RUNS_SHORT } from '#src/game/features/activity/ActivityConst';
import type { BagItemInfoSC, ComposeItemInfoSC, ItemListInfo, UseLifeBoxSC } from '#src/gen/messages';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { type ItemNum, type Pairs, toItemNums, toNumbers } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { owned } from '#src/game/config/owned';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { type BagStack, mbagConst } from './BagConst';
import { BAG_EVENT } from './BagEvent';
import { BagItemLogic } from './BagItemLogic';
import { mbagProto } from './BagProto';
import { ItemCfg } from './ItemCfg';
import { type StackEntry, StackIndex } from './StackIndex';

/** Milliseconds between two notes of shortage, whatever the item. */
const SHORTAGE_PAUSE = 250;
/** The values in an equipment stack's `extData` that become numbers. */
const EQUIP_VALUES = ['slv', 'sExp', 'star', 'fight', 'tExp'];

/** A cost; `hasNum` is what the player has where more than the item itself pays. */
export type Cost = ItemNum & { hasNum?: number };

/** What the player owns. The server alone changes it. */
@fSingle
@fClass('BagLogic')
export class BagLogic extends FSingleBase {
  /** Set by every refresh push; the bag screen clears it when it has rebuilt its lists. */
  isUpdateItem = false;

  private _mUuids = new Map<string, BagStack>();
  private _mItemIds = new StackIndex();
  private _mItemTypes = new StackIndex();
  private _mRedDotMap = new Map<number, boolean>();
  private _checkItems: Set<number> | null = null;
  private _checkItemTime = 0;
  private _tasksAfterConvert: (() => void)[] = [];

  static override get instance(): BagLogic {
    return this.single();
  }

  // ---- what the server tells ----

  initPackage({ itemlList }: Pick<BagItemInfoSC, 'itemlList'>): void {
    for (const record of itemlList) this.updateItem(record);
  }

  refreshItemInfo(records: readonly ItemListInfo[]): void {
    this.isUpdateItem = true;
    const deleted: ItemListInfo[] = [];
    const updated: BagStack[] = [];
    for (const record of records) {
      if (!record.itemId || !record.num) {
        this.deleItem(record);
        deleted.push(record);
      } else {
        const stack = this.updateItem(record);
        if (stack) updated.push(stack);
      }
    }
    if (deleted.length) this.dispatchEventWith(BAG_EVENT.DELETE_PACKAGE_ITEM, deleted);
    if (updated.length) this.dispatchEventWith(BAG_EVENT.UPDATE_PACKAGE_ITEM, updated);
  }

  /** The record itself becomes the stack. One whose item has no row is skipped. */
  updateItem(record: ItemListInfo): BagStack | null {
    const { uuid, itemId, type } = record;
    const held = this._mUuids.get(uuid);
    if (held && (held.itemId !== itemId || held.type !== type)) this._delItemByData(record);
    const cfg = ItemCfg.getItemCfgById(itemId);
    if (!cfg) {
      mtrace.warn('bag skips a stack of an unknown item', itemId);
      return null;
    }
    const stack: BagStack = Object.assign(record, { cfg, ItemQuality: cfg.ItemQuality });
    if (cfg.ItemType === ITEM_TYPE.EQUIP) {
      const numbers = EQUIP_VALUES.map(key => [key, Number(stack.extData?.[key]) || 0]);
      stack.extData = { ...stack.extData, ...Object.fromEntries(numbers) };
    }
    this._mItemIds.put(itemId, stack);
    this._mItemTypes.put(type, stack);
    this._mUuids.set(uuid, stack);
    this.checkRed(itemId);
    this.announce(record);
    return stack;
  }

  deleItem(record: ItemListInfo): void {
    this._delItemByData(record);
    this.checkRed();
    this.announce(record);
  }

  /** The server may leave out the item id and the type; the record takes them from the held stack. */
  private _delItemByData(record: ItemListInfo): void {
    const held = this._mUuids.get(record.uuid);
    if (!held) return;
    record.itemId ||= held.itemId;
    record.type ||= held.type;
    this._mItemIds.drop(held.itemId, held.uuid);
    this._mItemTypes.drop(held.type, held.uuid);
    this._mUuids.delete(held.uuid);
    this._mRedDotMap.delete(held.itemId);
  }

  private announce(record: ItemListInfo): void {
    this.doPropertyFunc(mbagConst.PROPERTY_ITEM, record.itemId, record);
    this.doPropertyFunc(mbagConst.PROPERTY_ITEM_TYPE, record.type, record);
  }

  composeItemSucc(reply: ComposeItemInfoSC): void {
    const { retCode, itemId, num } = reply;
    this.dispatchEventWith(BAG_EVENT.COMPOSE_ITEM, reply);
    if (retCode === 0) muiUtil.showReward([{ itemId, num }]);
  }

  useAccompanyItem({ itemList }: UseLifeBoxSC): void {
    muiUtil.showReward(itemList, undefined, { zindex: POPUP_ZINDEX.AT_ONCE });
  }

  // ---- stacks ----

  get itemUuids(): ReadonlyMap<string, BagStack> {
    return this._mUuids;
  }
  get itemTypes(): ReadonlyMap<number, StackEntry> {
    return this._mItemTypes;
  }

  /** All stacks of these bag types, the best quality first, then by item id. */
  stacksByBagType(types: readonly number[]): Map<number, BagStack[]> {
    const stacks = [...this._mUuids.values()];
    stacks.sort((a, b) => b.ItemQuality - a.ItemQuality || a.itemId - b.itemId);
    return new Map(types.map(type => [type, stacks.filter(({ cfg }) => cfg.BagType === type)]));
  }

  getItemInfoByUuid(uuid: string): BagStack | undefined {
    return this._mUuids.get(uuid);
  }

  /** In order of arrival. Check the count first: asking for an item that is not held logs a warning. */
  getItemInfoByItemId(itemId: number): BagStack[] {
    const stacks = this._mItemIds.stacks(Number(itemId));
    if (!stacks.length) mtrace.warn('call this , should check item number enough before###');
    return stacks;
  }

  /** The stacks of one item type. */
  goodListBack(type: number): BagStack[] {
    return this._mItemTypes.stacks(type);
  }
  goodListBackWithArray(types: readonly number[]): BagStack[][] {
    return types.map(type => this.goodListBack(type));
  }

  /** Signs of heroes of these camps. */
  getHeroSignItemArrayByCamp(camps: readonly number[]): BagStack[] {
    return this.goodListBack(ITEM_TYPE.HERO_SIGN).filter(({ cfg }) => camps.includes(cfg.Param2));
  }

  /** The same, grouped by their heroes' position, highest first. */
  getHeroSignItemPosArrayByCamp(camps: readonly number[]): { position: number; itemArray: BagStack[] }[] {
    const groups = new Map<number, BagStack[]>();
    for (const stack of this.getHeroSignItemArrayByCamp(camps)) {
      const position = RoleCfg.getRole(stack.cfg.Param1)?.Position ?? 0;
      groups.set(position, [...(groups.get(position) ?? []), stack]);
    }
    return [...groups]
      .map(([position, itemArray]) => ({ position, itemArray }))
      .sort((a, b) => b.position - a.position);
  }

  // ---- counts and costs ----

  /** An item that never had a stack is a currency, and counts from the wallet. */
  getItemNumById(itemId: number): number {
    const entry = this._mItemIds.get(Number(itemId));
    return entry ? entry.list.reduce((sum, { num }) => sum + num, 0) : this.gettWalletInfo(itemId);
  }

  /** What can be paid: spare ingots count as ingots, into which they are converted. */
  getPayableNum(itemId: number): number {
    return this.getItemNumById(itemId) + (itemId === ITEM_ID.INGOT ? this.getItemNumById(ITEM_ID.INGOT_NEW) : 0);
  }

  gettWalletInfo(itemId: number): number {
    return muser.myData.getPlayerAttrByItemId(itemId);
  }

  /** Where it is not enough, the player can be shown where to get more, and the server be told. */
  checkItemEnough(itemId: number, num: number, showSource = false, check = false): boolean {
    if (this.getItemNumById(itemId) >= num) return true;
    this.checkItem(check, itemId, num);
    if (showSource) BagItemLogic.instance.showSourcePanel(itemId);
    return false;
  }

  /** Stops at the first that is lacking. */
  checkItemArrayEnough(costs: readonly Cost[], showSource = false, check = false): boolean {
    return costs.every(({ itemId, num, hasNum }) =>
      hasNum ? hasNum >= num : this.checkItemEnough(itemId, num, showSource, check),
    );
  }

  /** The same for the pairs of a table, and without telling the server. */
  checkCfgCostEnough(costs: Pairs, showSource = false): boolean {
    return this.checkItemArrayEnough(toItemNums(costs), showSource);
  }

  /** Notes a shortage, as the server has offers for some. */
  checkItem(check: boolean, itemId: number, count: number): void {
    this._checkItems ??= new Set(ActivityCfg.getPopupCfgByTriggerCondition(RUNS_SHORT)?.map(row => row.TriggerParam));
    const now = Date.now();
    if (!check || !this._checkItems.has(itemId) || now - this._checkItemTime <= SHORTAGE_PAUSE) return;
    this._checkItemTime = now;
    mbagProto.checkItem(itemId, count);
  }

  /** How often its recipe can be made; only of items that take several materials. */
  canComposeItemNum(itemId: number): number {
    const cost = ItemCfg.getMergeItemCfg(itemId)?.Cost ?? [];
    if (cost.length < mbagConst.MERGE_UI_MIN_MAX.MIN || cost.length > mbagConst.MERGE_UI_MIN_MAX.MAX) return 0;
    return Math.min(...cost.map(([id, num]) => Math.floor(this.getItemNumById(id) / num)));
  }

  /** From a text such as "3010001_500,3010002_20". */
  getItemCfg(text: string): ItemNum[] {
    return this.getItemCfgByArray(text.split(',').map(pair => (pair ? toNumbers(pair) : [])));
  }
  /** Empty entries are skipped. */
  getItemCfgByArray(pairs: readonly (readonly number[] | null | undefined)[]): ItemNum[] {
    return pairs.flatMap(pair => (pair?.length ? { itemId: Number(pair[0]), num: Number(pair[1]) } : []));
  }

  // ---- conversion of currencies ----

  /** Tops the target currency up to `totalCost`. The callback runs when the server has converted, or never. */
  itemConvert(sourceId: number, targetId: number, totalCost: number, callback?: () => void): void {
    const spare = this.getItemNumById(sourceId);
    const need = totalCost - this.getItemNumById(targetId);
    if (spare <= 0) BagItemLogic.instance.showSourcePanel(targetId);
    else if (StoreLogic.instance.checkItemConvertNotOpenAgain()) {
      const data = { totalCost, consume: callback, frmoItemType: sourceId, toItemType: targetId };
      mmodule.showGuiModule(ModuleName.ItemConvertModule, data);
    } else if (spare >= need) this.convert(sourceId, targetId, totalCost, callback);
    else {
      mmodule.hideModule(ModuleName.ActivitySpecialMallModule);
      mmodule.showGuiModule(ModuleName.ActivitySpecialMallModule, { jump: true, index: 0 });
    }
  }

  /**
   * The same without the checks. A purchase made while the conversion for another is under way comes right after that
   * one, which leaves nothing of the target currency. Of two taps on one purchase the second is then not sent.
   */
  convert(sourceId: number, targetId: number, totalCost: number, callback?: (() => void) | null): void {
    if (!GameProxy.instance.isWaitingFor(PacketID.WS_MSG_ITEM_CONVERT)) {
      mbagProto.toItemConvert(sourceId, targetId, totalCost - this.getItemNumById(targetId));
      this.setTaskAfterConvert(callback);
    } else if (callback) {
      this._tasksAfterConvert.push(() => {
        if (this.getItemNumById(sourceId) >= totalCost) mbagProto.toItemConvert(sourceId, targetId, totalCost);
        callback();
      });
    }
  }

  /** Replaces the tasks before, also with none: that of a refused conversion must not run after another one. */
  setTaskAfterConvert(task?: (() => void) | null): void {
    this._tasksAfterConvert = task ? [task] : [];
  }
  doTaskAfterConvert(): void {
    for (const task of this._tasksAfterConvert.splice(0)) task();
  }

  // ---- subscriptions ----

  /** The handler gets the stack, or the record that deleted it. */
  addItemChangeFunc(itemId: number, func: PropertyFunc<BagStack | ItemListInfo>, target: object): void {
    this.addPropertyChangeFunc(mbagConst.PROPERTY_ITEM, itemId, func, target);
  }
  removeItemChangeFunc(itemId: number, target: object): void {
    this.removeEvent(target, mbagConst.PROPERTY_ITEM + itemId);
  }
  addItemTypeChangeFunc(type: number, func: PropertyFunc<BagStack | ItemListInfo>, target: object): void {
    this.addPropertyChangeFunc(mbagConst.PROPERTY_ITEM_TYPE, type, func, target);
  }
  removeItemTypeChangeFunc(type: number, target: object): void {
    this.removeEvent(target, mbagConst.PROPERTY_ITEM_TYPE + type);
  }

  // ---- red dots ----

  /** Only stacks count: a recipe also flags its currencies, whose flags nothing clears. */
  hasRed(): boolean {
    return [...this._mRedDotMap].some(([itemId, isRed]) => isRed && !!this._mItemIds.get(itemId)?.list.length);
  }
  isRed(itemId: number): boolean {
    return this._mRedDotMap.get(itemId) ?? false;
  }

  /** Whether a stack of that tab, or of any tab for `All`, has a red dot. */
  isTypeRed(tab: number, tabs?: ReadonlyMap<number, readonly BagStack[]>): boolean {
    const stacks = tab === mbagConst.PROP_TYPE.All ? [...(tabs?.values() ?? [])].flat() : tabs?.get(tab);
    return !!stacks?.some(({ itemId }) => this.isRed(itemId));
  }

  /** Of one item, or of all. */
  checkRed(itemId?: number): void {
    const items = itemId === undefined ? new Set([...this._mUuids.values()].map(stack => stack.itemId)) : [itemId];
    for (const id of items) this._updateRed(id);
  }

  private _updateRed(itemId: number): void {
    const row = ItemCfg.getItemCfgById(itemId);
    if (!row) return;
    const merge = ItemCfg.canMergeTo2(itemId);
    if (row.ItemUseLevel > 1) this._setItemRed(itemId, muser.myData.attrInfo.level >= row.ItemUseLevel);
    else if (row.ItemType === ITEM_TYPE.OPTIONAL_FRAG_BOX)
      this._setItemRed(itemId, this.getItemNumById(itemId) >= Number(row.Param4));
    else if (row.RedDot || !merge) this._setItemRed(itemId, !!row.RedDot);
    else if (merge.item) this._setItemRed(itemId, this.getItemNumById(itemId) >= merge.needNum);
    else this.updateRecipeRed(ItemCfg.canMergeTo(itemId)!.toItemId);
  }

  /** All materials of a recipe get a red dot together, when the recipe can be made. */
  private updateRecipeRed(toItemId: number): void {
    const cost = ItemCfg.getMergeItemCfg(toItemId)?.Cost ?? [];
    const canMake = cost.every(([itemId, num]) => this.getItemNumById(itemId) >= num);
    for (const [itemId] of cost) this._setItemRed(itemId, canMake);
  }

  private _setItemRed(itemId: number, flag: boolean): void {
    if (this.isRed(itemId) === flag) return;
    this._mRedDotMap.set(itemId, flag);
    this.dispatchEventWith(BAG_EVENT.RED_DOT_DATA, itemId);
  }
}

owned.itemNum = itemId => BagLogic.instance.getItemNumById(itemId);
owned.itemEnough = (itemId, num) => BagLogic.instance.checkItemEnough(itemId, num, false, true);
owned.heroSigns = camps => BagLogic.instance.getHeroSignItemArrayByCamp(camps);
