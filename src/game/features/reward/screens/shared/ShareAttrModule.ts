/*
 * Shows a hero's attributes with the sheet that AttrSheetBinder provides, but takes the values
 * from the data the opener passes in. The module only names its view, binder and options; the
 * binder chooses which attributes are listed and how a cell gets its numbers.
 */
import { fClass, type OpenData } from '#src/framework';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { AttrSheetBinder } from '#src/game/bases/heroes/AttrSheetBinder';
import { drawAttrCell } from '#src/game/bases/heroes/attrCell';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

/** All attributes of another player's hero. */
@fClass('ShareAttrModule')
export class ShareAttrModule extends CompPanelUIBase<KnightAttrUIGui, OpenData<'ShareAttrModule'>> {
  override guiCls = KnightAttrUIGui;
  /**
   * The class is declared further down, which works because an instance field is evaluated when a
   * module is constructed, not when this class is defined.
   */
  override binderCls = ShareAttrBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('ShareAttrBinder')
class ShareAttrBinder extends AttrSheetBinder<ShareAttrModule> {
  override update(): void {
    this.show(RoleCfg.specialInfo);
  }

  protected override _attachModeAttr(cell: KnightAttrItemGui, attrId: number): void {
    const { info, funAttrList } = this.moduleData;
    // Without funAttrList the last argument is undefined, and the cell is drawn from the hero's
    // own values.
    drawAttrCell(cell, attrId, info[attrId], funAttrList?.[mknightConst.KNIGHT_ATTR_MODEL_ID.TREASURE]);
  }
}
