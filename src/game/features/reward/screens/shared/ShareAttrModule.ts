import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

const { YES, NO } = mcommonConst.COMMON_STATUS;

/** All attributes of another player's hero. */
@fClass('ShareAttrModule')
export class ShareAttrModule extends CompPanelUIBase<KnightAttrUIGui, OpenData<'ShareAttrModule'>> {
  override guiCls = KnightAttrUIGui;
  override binderCls = ShareAttrBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('ShareAttrBinder')
class ShareAttrBinder extends FViewBinder<ShareAttrModule> {
  override initViews(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_baseAttrList.itemRenderer = (i, cell) => this._attachModeAttr(cell, RoleCfg.baseAttrInfo[i]!);
    m_specialAttrList.itemRenderer = (i, cell) => this._attachModeAttr(cell, RoleCfg.specialInfo[i]!);
    m_baseAttrList.setVirtual();
    m_specialAttrList.setVirtual();
  }

  override update(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_specialAttrList.reset();
    m_baseAttrList.numItems = RoleCfg.baseAttrInfo.length;
    m_specialAttrList.numItems = RoleCfg.specialInfo.length;
  }

  private _getAttrValueByAttrId(attrId: number, less = 0): string {
    return RoleCfg.getRoleFightPowerPropertyShowText(attrId, (this.moduleData.info[attrId] ?? 0) - less);
  }

  private _attachModeAttr(cell: KnightAttrItemGui, attrId: number): void {
    const treasure = Math.max(0, this.moduleData.funAttrList?.[mknightConst.KNIGHT_ATTR_MODEL_ID.TREASURE] ?? 0);
    cell.m_attrName.text = RoleCfg.getRoleFightPower(attrId)?.PropertyName ?? '';
    cell.m_attrValue.text = this._getAttrValueByAttrId(attrId, treasure);
    cell.m_hasTreasure.selectedIndex = treasure ? YES : NO;
    cell.m_attrTreasure.text = mstring.replaceString(this.mLang.TREASURE_EXTRA, treasure);
  }
}
