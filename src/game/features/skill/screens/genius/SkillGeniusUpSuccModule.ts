/*
 * Shows a hero's genius gains one at a time in the same panel. The binder copies the gains into a
 * queue before the panel shows and draws the first one. A click on the empty area draws the next,
 * and the click that finds the queue used up hides the panel, so three gains take three clicks.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import type { GeniusGain } from '#src/game/features/knight/ownSkills';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSkillGeniusUpSuccUIGui } from '#src/gen/gui/Knight';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';

/** A hero has learned or raised genius skills, which show one after the other. */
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
    // The check comes first, so a click that may not close the panel takes no gain from the queue.
    if (this.checkCanCloseByEmpty() && !this.binder?.showNext()) this.hide();
  }
}

@fClass('SkillGeniusUpSuccBinder')
class SkillGeniusUpSuccBinder extends FViewBinder<SkillGeniusUpSuccModule> {
  private gains: GeniusGain[] = [];

  override beforeShow(): void {
    // Copied because showNext shifts entries off the array, which would otherwise empty the one in
    // the module data.
    this.gains = [...this.moduleData.gains];
    this.showNext();
  }

  /** False when all have been shown. */
  showNext(): boolean {
    const { m_stageSkill1, m_stageSkill2, m_lblName, m_richTip } = this.guiComp;
    const gain = this.gains.shift();
    if (!gain) return false;
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill1, gain.from, gain.skillIcon);
    KnightSkillUIUtil.initSkillStageItem(m_stageSkill2, gain.reached, gain.skillIcon);
    m_lblName.text = gain.skillName;
    m_richTip.text = gain.skillCfg.SkillDes;
    return true;
  }
}
