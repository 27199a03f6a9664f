/*
 * Lists the techniques of one meridian, marks those the hero has learned and describes the one
 * that is tapped. The binder's update looks up the hero's learned list and the meridian's rows,
 * then fills the list. The item renderer and the click handler both find their row by list index
 * in the shared methods array.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { AcupointMethodGui } from '#src/gen/gui/Knight';
import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { KnightMeridiansLogic } from '../../KnightMeridiansLogic';

/** The acupressure techniques that a meridian teaches. */
@fClass('AcupointMethodModule')
export class AcupointMethodModule extends CompPanelUIBase<AcupointMethodGui, OpenData<'AcupointMethodModule'>> {
  override guiCls = AcupointMethodGui;
  override binderCls = AcupointMethodBinder;
}

@fClass('AcupointMethodBinder')
class AcupointMethodBinder extends FViewBinder<AcupointMethodModule> {
  private methods: readonly Row<'meridian_skill'>[] = [];

  override addEvents(): void {
    const { m_listItem, m_compDesc } = this.guiComp;
    m_listItem.onClickItem(i => {
      m_compDesc.m_richTit.text = this.methods[i]!.Name;
      m_compDesc.m_richDesc.text = this.methods[i]!.Des;
      m_compDesc.visible = true;
    });
  }

  override update({ roleUId, meridianId }: OpenData<'AcupointMethodModule'>): void {
    const { m_listItem, m_compDesc } = this.guiComp;
    const known = KnightMeridiansLogic.instance.getRoleInfoByRoleUId(roleUId)?.meridiansSkillList ?? [];
    this.methods = KnightMeridiansCfg.getMeridiansSkillCfgByMeridiansId(meridianId) ?? [];
    // The rows and this renderer are in place before numItems is set, so the cells made for that
    // count read the new meridian's rows.
    m_listItem.itemRenderer = (i, cell) => {
      cell.m_lblName.text = this.methods[i]!.Name;
      cell.m_has.selectedPage = yesNo(known.includes(this.methods[i]!.MeridianSkill));
    };
    m_listItem.numItems = this.methods.length;
    // When the panel is opened for another meridian, the selection and the description of the
    // earlier one must not stay, as their index would refer to the old rows.
    m_listItem.selectedIndex = -1;
    m_compDesc.visible = false;
  }
}
