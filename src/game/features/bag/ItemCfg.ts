import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Id, type TableDict } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { Json_Item } from '#src/game/config/JsonCfg';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { mbagConst } from './BagConst';

/** Items, what is made of them and where they come from. */
@fConfig
@fClass('ItemCfg')
export class ItemCfg extends GameCfg {
  static override preloadCfg = [Json_Item];

  static getItemCfgById = this.by('item', 'ItemID');
  static getTypeItemCfgByItemType = this.by('item', 'ItemType');
  /** The recipe that makes the item. */
  static getMergeItemCfg = this.by('item_compose', 'ItemID');
  static getButton = this.by('button_label', 'ButtonID');
  static getItemSource = this.by('itemsource', 'ButtonID');
  static getDecById = this.by('itemdesc', 'ID');

  private static _mergeMap: Record<Id, { toItemId: number; needNum: number }> = {};
  private static _mergeMap2: Record<Id, { needNum: number; item: boolean }> = {};

  static override formatCfgByJson(tables: TableDict, force = false): void {
    super.formatCfgByJson(tables, force);
    this._mergeMap = {};
    this._mergeMap2 = {};
    for (const { ItemID, ItemType, Param1 } of this.getCfgSrc('item') ?? [])
      if (mbagConst.ITEM_MERGE_TYPE.includes(ItemType)) this._mergeMap2[ItemID] = { needNum: Param1, item: true };
    // By ascending id: a material of several recipes belongs to the last.
    for (const { ItemID, Cost } of Object.values(this.getMergeItemCfg() ?? {}))
      for (const [material, needNum] of Cost) {
        this._mergeMap[material] = { toItemId: ItemID, needNum };
        this._mergeMap2[material] = { needNum, item: false };
      }
  }

  /** What the item is a material of. */
  static canMergeTo(itemId: Id): { toItemId: number; needNum: number } | null {
    return this._mergeMap[itemId] ?? null;
  }

  /** How many are used up at once: by a recipe, or by the item itself. */
  static canMergeTo2(itemId: Id): { needNum: number; item: boolean } | null {
    return this._mergeMap2[itemId] ?? null;
  }

  static getItemExpByItemId(itemId: Id): number {
    const item = this.getItemCfgById(itemId);
    if (!item) return 0;
    return item.ItemType === ITEM_TYPE.EXP_BOOKS || item.ItemType === ITEM_TYPE.EQUIP_STRONG
      ? item.Param1
      : item.Param2;
  }

  static getItemUseLevelByItemId(itemId: Id): number {
    return this.getItemCfgById(itemId)?.ItemUseLevel ?? 0;
  }

  static getRedDotByItemId(itemId: Id): number {
    return this.getItemCfgById(itemId)?.RedDot ?? 0;
  }

  static checkHasDiscuss(itemId: Id): boolean {
    return this.getItemCfgById(itemId)?.IsComment === mdisscussConst.ISCOMMENT_FLAG;
  }
}
