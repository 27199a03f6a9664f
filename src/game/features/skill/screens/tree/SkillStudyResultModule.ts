/*
 * Shows the skill that has just been studied, with its name, its description and an animated
 * title. All of it is drawn before the panel appears, from the config row of the skillId it was
 * opened with, so that id must have a row.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { drawNamedSkill } from '#src/game/bases/heroes/drawNamedSkill';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSkillStudyResultUIGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { playIntoLoop } from '../drawing';

const TITLE = 'Ani/SkillLearnSucc/jiandi';

/** The skill that was studied. */
@fClass('SkillStudyResultModule')
export class SkillStudyResultModule extends CompPanelUIBase<
  KnightSkillStudyResultUIGui,
  OpenData<'SkillStudyResultModule'>
> {
  override guiCls = KnightSkillStudyResultUIGui;
  override binderCls = SkillStudyResultBinder;
  override isMoment = true;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SkillStudyResultBinder')
class SkillStudyResultBinder extends FViewBinder<SkillStudyResultModule> {
  override beforeShow(): void {
    const { m_toSkill, m_ctrlState, m_lblDesc, m_titleAnimFront, m_titleAnimBack } = this.guiComp;
    const skill = KnightSkillCfg.getSkillCfg(this.moduleData.skillId)!;
    drawNamedSkill(m_toSkill, skill);
    m_ctrlState.selectedPage = 'desc';
    m_lblDesc.text = skill.SkillDesc;
    // The title is made of two layers from the same asset, each with its own pair of start and
    // idle animations; the pairs must stay matched to front and back.
    playIntoLoop(m_titleAnimFront, TITLE, ['start1_zi', 'idle1_zi']);
    playIntoLoop(m_titleAnimBack, TITLE, ['start2_di', 'idle2_di']);
  }
}
