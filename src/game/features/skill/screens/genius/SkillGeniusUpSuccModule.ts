import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { gainsByStage, type GeniusGain } from '#src/game/features/knight/ownSkills';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSkillGeniusUpSuccUIGui } from '#src/gen/gui/Knight';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';

/** A stage has raised genius skills by one level each, which show one after the other. */
@fClass('SkillGeniusUpSuccModule')
export class SkillGeniusUpSuccModule extends CompPanelUIBase<
  KnightSkillGeniusUpSuccUIGui,
  OpenData<'SkillGeniusUpSuccModule'>
> {
  override guiCls = KnightSkillGeniusUpSuccUIGui;
  override binderCls = SkillGeniusUpSuccBinder;
  override isMoment = true;
  override depLogic = KnightDetailLogic;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.85 };

  protected override onClickEmptyClose(): void {
    if (this.checkCanCloseByEmpty() && !this.binder?.showNext()) this.hide();
  }
}

@fClass('SkillGeniusUpSuccBinder')
class SkillGeniusUpSuccBinder extends FViewBinder<SkillGeniusUpSuccModule> {
  private gains: GeniusGain[] = [];

  override beforeShow(): void {
    const { roleId, breakLv } = muser.myData.getRoleInfoByRoleUId(this.moduleData.roleUId)!;
    this.gains = gainsByStage(roleId, breakLv);
    this.showNext();
  }

  /** False when all have been shown. */
  showNext(): boolean {
    const { m_stageSkill1, m_stageSkill2, m_lblName, m_richTip } = this.guiComp;
    const gain = this.gains.shift();
    if (!gain) return false;
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill1, gain.reached - 1, gain.skillIcon);
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill2, gain.reached, gain.skillIcon);
    m_lblName.text = gain.skillName;
    m_richTip.text = gain.skillCfg.SkillDes;
    return true;
  }
}
