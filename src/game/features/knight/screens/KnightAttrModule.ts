import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../KnightConst';
import { RoleCfg } from '../RoleCfg';
import { attrName } from './drawing';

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
    m_baseAttrList.itemRenderer = (i, row) => this.drawAttr(row, RoleCfg.baseAttrInfo[i]!);
    m_specialAttrList.itemRenderer = (i, row) => this.drawAttr(row, this.specialIds[i]!);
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

  /** The treasures' share stands apart, and is taken off the value. */
  private drawAttr(row: KnightAttrItemGui, attrId: number): void {
    const { attrTypeMap } = this.moduleData;
    const share = Math.max(0, attrTypeMap[TREASURE]?.[attrId] ?? 0);
    row.m_attrName.text = attrName(attrId);
    row.m_attrValue.text = RoleCfg.getRoleFightPowerPropertyShowText(
      attrId,
      (attrTypeMap[ROLE]?.[attrId] ?? 0) - share,
    );
    row.m_attrTreasure.text = mstring.replaceString(this.mLang.TREASURE_EXTRA, share);
    row.m_hasTreasure.selectedIndex = share ? 1 : 0;
  }
}
