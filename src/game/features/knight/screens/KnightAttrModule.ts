import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { drawAttrCell } from '#src/game/bases/heroes/attrCell';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../KnightConst';
import { RoleCfg } from '../RoleCfg';

const { ROLE, TREASURE } = mknightConst.KNIGHT_ATTR_MODEL_ID;

/** All attributes of a hero, from the values it is given. */
@fClass('KnightAttrModule')
export class KnightAttrModule extends CompPanelUIBase<KnightAttrUIGui, OpenData<'KnightAttrModule'>> {
  override guiCls = KnightAttrUIGui;
  override binderCls = KnightAttrBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightAttrBinder')
class KnightAttrBinder extends FViewBinder<KnightAttrModule> {
  private specialIds: number[] = [];

  override initViews(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    m_baseAttrList.itemRenderer = (i, row) => this.initbaseAttrList(i, row);
    m_specialAttrList.itemRenderer = (i, row) => this.initspecialAttrList(i, row);
    m_baseAttrList.setVirtual();
    m_specialAttrList.setVirtual();
  }

  override beforeShow(): void {
    const { m_baseAttrList, m_specialAttrList } = this.guiComp;
    const weapons = [0, RoleCfg.getRoleCfg(this.moduleData.roleId)?.SeriesID];
    this.specialIds = RoleCfg.specialInfo.filter(id => weapons.includes(RoleCfg.getRoleFightPower(id)?.WeaponType));
    m_baseAttrList.numItems = RoleCfg.baseAttrInfo.length;
    m_specialAttrList.reset();
    m_specialAttrList.numItems = this.specialIds.length;
  }

  private initbaseAttrList(index: number, row: KnightAttrItemGui): void {
    this._attachModeAttr(row, RoleCfg.baseAttrInfo[index]!);
  }

  private initspecialAttrList(index: number, row: KnightAttrItemGui): void {
    this._attachModeAttr(row, this.specialIds[index]!);
  }

  private _attachModeAttr(row: KnightAttrItemGui, attrId: number): void {
    const { attrTypeMap } = this.moduleData;
    drawAttrCell(row, attrId, attrTypeMap[ROLE]?.[attrId], attrTypeMap[TREASURE]?.[attrId]);
  }
}
