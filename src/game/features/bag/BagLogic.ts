import { fClass, fSingle, FSingleBase, type PropertyFunc } from '#src/framework';
import type { ItemListInfo } from '#src/gen/messages';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { owned } from '#src/game/config/owned';
import { muser } from '#src/game/player/UserData';
import { mbagConst } from './BagConst';
import { BAG_EVENT } from './BagEvent';
import { BagItemLogic } from './BagItemLogic';
import { mbagProto } from './BagProto';
import { ItemCfg } from './ItemCfg';

/** The condition of offers that follow when an item runs short. */
const RUNS_SHORT = 2066;
/** Milliseconds between two notes of shortage, whatever the item. */
const SHORTAGE_PAUSE = 250;
/** The type of heroes' signs. */
const HERO_SIGN = 100;

/** A cost; `hasNum` is what the player has where more than the item itself pays. */
export type Cost = ItemNum & { hasNum?: number };

/** What the player owns. The server alone changes it. */
@fSingle
@fClass('BagLogic')
export class BagLogic extends FSingleBase {
  private _mUuids = new Map<string, ItemListInfo>();
  /** An item stays here when its last stack goes: what once was a stack is no currency. */
  private _mItemIds = new Map<number, ItemListInfo[]>();
  private _mRedDotMap = new Map<number, boolean>();
  private _checkItems: Set<number> | null = null;
  private _checkItemTime = 0;

  static override get instance(): BagLogic {
    return this.single();
  }

  // ---- what the server tells ----

  initPackage(stacks: readonly ItemListInfo[]): void {
    for (const stack of stacks) this.updateItem(stack);
  }

  refreshItemInfo(stacks: readonly ItemListInfo[]): void {
    const isGone = ({ itemId, num }: ItemListInfo) => !itemId || !num;
    for (const stack of stacks) {
      if (isGone(stack)) this.deleItem(stack);
      else this.updateItem(stack);
    }
    const gone = stacks.filter(isGone);
    const kept = stacks.filter(stack => !isGone(stack));
    if (gone.length) this.dispatchEventWith(BAG_EVENT.DELETE_PACKAGE_ITEM, gone);
    if (kept.length) this.dispatchEventWith(BAG_EVENT.UPDATE_PACKAGE_ITEM, kept);
  }

  updateItem(stack: ItemListInfo): void {
    const { uuid, itemId } = stack;
    const before = this._mUuids.get(uuid);
    if (before && before.itemId !== itemId) this.remove(before);
    const stacks = this._mItemIds.get(itemId) ?? [];
    const at = stacks.findIndex(one => one.uuid === uuid);
    stacks[at < 0 ? stacks.length : at] = stack;
    this._mItemIds.set(itemId, stacks);
    this._mUuids.set(uuid, stack);
    this.checkRed(itemId);
    this.doPropertyFunc(mbagConst.PROPERTY_ITEM, itemId, stack);
  }

  /** The server may leave out which item it was. */
  deleItem(stack: ItemListInfo): void {
    const before = this._mUuids.get(stack.uuid);
    if (before) {
      stack.itemId ||= before.itemId;
      this.remove(before);
    }
    this.checkRed();
    this.doPropertyFunc(mbagConst.PROPERTY_ITEM, stack.itemId, stack);
  }

  private remove({ uuid, itemId }: ItemListInfo): void {
    this._mItemIds.set(
      itemId,
      this._mItemIds.get(itemId)!.filter(stack => stack.uuid !== uuid),
    );
    this._mUuids.delete(uuid);
    this._mRedDotMap.delete(itemId);
  }

  // ---- how much there is ----

  /** Currencies are no stacks: the player's data tells their amount. */
  getItemNumById(itemId: number): number {
    const stacks = this._mItemIds.get(Number(itemId));
    return stacks ? stacks.reduce((sum, { num }) => sum + num, 0) : muser.myData.getPlayerAttrByItemId(itemId);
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

  /** Signs of heroes of these camps. */
  getHeroSignItemArrayByCamp(camps: readonly number[]): ItemListInfo[] {
    return [...this._mUuids.values()].filter(
      ({ type, itemId }) => type === HERO_SIGN && camps.includes(ItemCfg.getItemCfgById(itemId)?.Param2 ?? 0),
    );
  }

  /** The handler gets the stack. */
  addItemChangeFunc(itemId: number, func: PropertyFunc<number>, target: object): void {
    this.addPropertyChangeFunc(mbagConst.PROPERTY_ITEM, itemId, func, target);
  }
  removeItemChangeFunc(itemId: number, target: object): void {
    this.removeEvent(target, mbagConst.PROPERTY_ITEM + itemId);
  }

  // ---- red dots ----

  hasRed(): boolean {
    return [...this._mRedDotMap.values()].includes(true);
  }
  isRed(itemId: number): boolean {
    return this._mRedDotMap.get(itemId) ?? false;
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

  /** All materials shine together: when the recipe can be made. */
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
