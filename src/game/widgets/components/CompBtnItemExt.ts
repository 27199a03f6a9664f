/*
 * Remembers the item last given to the button and, on a tap, opens the preview that fits the
 * item's type. `setItemId` brings the item and also attaches the tap handler, so before it a tap
 * opens nothing. The preview flag is read twice, when an item is set and when a tap comes.
 */
import { fClass, mmodule } from '#src/framework';
import { CompBtnItemGui } from '#src/gen/gui/Common';
import { BOX_TYPES, type ItemExtData } from '#src/game/features/bag/BagConst';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';

/** One item. A tap shows what it is, unless the screen has closed the preview to answer taps itself. */
@fClass('CompBtnItemExt')
export class CompBtnItemExt extends CompBtnItemGui {
  /** Stays as it is when another item is drawn. */
  closePreview = false;
  private itemId = 0;
  private extData: ItemExtData | undefined;
  private cfg: Row<'item'> | null = null;

  setItemId(itemId: number, cfg: Row<'item'>, extData?: ItemExtData): void {
    this.itemId = itemId;
    this.cfg = cfg;
    this.extData = extData;
    // With the preview closed no handler is added, so a button first filled in that state needs
    // another `setItemId` after `openItemPreview`.
    if (this.closePreview) return;
    // Taken off first, so that repeated calls leave one handler.
    this.offClick(this.onTap, this);
    this.onClick(this.onTap, this);
  }

  closeItemPreview(): void {
    this.closePreview = true;
  }
  openItemPreview(): void {
    this.closePreview = false;
  }

  private onTap(): void {
    const { itemId, cfg } = this;
    // A handler attached before the preview was closed is still there.
    if (this.closePreview || !cfg) return;
    const { ItemType, Param1 } = cfg;
    if (ItemType === ITEM_TYPE.EQUIP)
      mmodule.showGuiModule(ModuleName.PropEquipPreviewModule, { itemId, equipInfo: this.extData });
    else if (ItemType === ITEM_TYPE.ITEM_ROLE) mmodule.showGuiModule(ModuleName.RecruitRoleModule, { roleId: Param1 });
    else if (BOX_TYPES.includes(ItemType)) mmodule.showGuiModule(ModuleName.BagBoxDetailModule, { itemId });
    else if (ItemType === ITEM_TYPE.TREASURE_EQUIP_FRAGMENT)
      mmodule.showGuiModule(ModuleName.TreasurePerviewModule, { treasureId: Param1 });
    else mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
  }
}
