import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSkillGeniusUpSuccUIGui } from '#src/gen/gui/Knight';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';

/** A stage has raised a genius skill by one level. */
@fClass('SkillGeniusUpSuccModule')
export class SkillGeniusUpSuccModule extends CompPanelUIBase<
  KnightSkillGeniusUpSuccUIGui,
  OpenData<'SkillGeniusUpSuccModule'>
> {
  override guiCls = KnightSkillGeniusUpSuccUIGui;
  override binderCls = SkillGeniusUpSuccBinder;
  override depLogic = KnightDetailLogic;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.85 };
}

@fClass('SkillGeniusUpSuccBinder')
class SkillGeniusUpSuccBinder extends FViewBinder<SkillGeniusUpSuccModule> {
  override beforeShow(): void {
    const { m_stageSkill1, m_stageSkill2, m_lblName, m_richTip } = this.guiComp;
    const { roleId, breakLv } = muser.myData.getRoleInfoByRoleUId(this.moduleData.roleUId)!;
    const step = KnightDetailLogic.instance.getKnightGeniusSkillByLayer(roleId, breakLv);
    if (!step) return;
    const { SkillLevel, SkillDes } = step.skillCfg;
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill1, SkillLevel - 1, step.skillIcon);
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill2, SkillLevel, step.skillIcon);
    m_lblName.text = step.skillName;
    m_richTip.text = SkillDes;
  }
}
