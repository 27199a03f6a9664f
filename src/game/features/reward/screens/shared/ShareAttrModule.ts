import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { drawAttrCell } from '#src/game/bases/heroes/attrCell';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

/** All attributes of another player's hero. */
@fClass('ShareAttrModule')
export class ShareAttrModule extends CompPanelUIBase<KnightAttrUIGui, OpenData<'ShareAttrModule'>> {
  override guiCls = KnightAttrUIGui;
  override binderCls = ShareAttrBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('ShareAttrBinder')
class ShareAttrBinder extends FViewBinder<ShareAttrModule> {
  override initViews(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_baseAttrList.itemRenderer = (i, cell) => this.initbaseAttrList(i, cell);
    m_specialAttrList.itemRenderer = (i, cell) => this.initspecialAttrList(i, cell);
    m_baseAttrList.setVirtual();
    m_specialAttrList.setVirtual();
  }

  override update(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_specialAttrList.reset();
    m_baseAttrList.numItems = RoleCfg.baseAttrInfo.length;
    m_specialAttrList.numItems = RoleCfg.specialInfo.length;
  }

  private initbaseAttrList(index: number, cell: KnightAttrItemGui): void {
    this._attachModeAttr(cell, RoleCfg.baseAttrInfo[index]!);
  }

  private initspecialAttrList(index: number, cell: KnightAttrItemGui): void {
    this._attachModeAttr(cell, RoleCfg.specialInfo[index]!);
  }

  private _attachModeAttr(cell: KnightAttrItemGui, attrId: number): void {
    const { info, funAttrList } = this.moduleData;
    drawAttrCell(cell, attrId, info[attrId], funAttrList?.[mknightConst.KNIGHT_ATTR_MODEL_ID.TREASURE]);
  }
}
