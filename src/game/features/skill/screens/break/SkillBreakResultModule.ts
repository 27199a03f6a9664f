/*
 * Shows a skill's old and new layer side by side with the words the break has brought. Everything
 * is filled in before the screen appears: first the texts, then the heights that depend on them,
 * and last the animation, whose end allows a tap to close the screen.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { KnightSkillBreakResultUIGui } from '#src/gen/gui/Knight';
import { KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { addedWords, changedWords } from './breakWords';

/** Below the effects, and from their panel to the hint. */
const MARGIN = 30;
const GAP = 50;

/** A skill has reached its next layer. A tap closes it once all is shown. */
@fClass('SkillBreakResultModule')
export class SkillBreakResultModule extends CompPanelUIBase<
  KnightSkillBreakResultUIGui,
  OpenData<'SkillBreakResultModule'>
> {
  override guiCls = KnightSkillBreakResultUIGui;
  override binderCls = SkillBreakResultBinder;
  override isMoment = true;
  override soundId = SoundId.KNIGHT_LAYER_UP;
  override defData: PanelOptions = { bgAlpha: 0.9 };
}

@fClass('SkillBreakResultBinder')
class SkillBreakResultBinder extends FViewBinder<SkillBreakResultModule> {
  override beforeShow(): void {
    const view = this.guiComp;
    const { defData } = this.module;
    const { skillId, beforeLayer, curLayer } = this.moduleData;
    const before = KnightSkillBreakUtil.getLayerCfg(skillId, beforeLayer)!;
    const after = KnightSkillBreakUtil.getLayerCfg(skillId, curLayer)!;
    const added = addedWords(before, after, '#91d885');
    showIcon(KnightSkillCfg.getSkillCfg(skillId)!.SkillIcon, view.m_skill.m_icon.m_icon);
    view.m_stateDsc1.text = before.State;
    view.m_stateDsc2.text = after.State;
    // New words take precedence; without any, the page for strengthened effects is shown and the
    // changed words of the existing ones are listed.
    view.m_skillType.selectedPage = added.length ? 'add' : 'strong';
    view.m_wordsTip.m_content.text = (
      added.length ? added : changedWords([...after.EffectDes, ...after.UnsenseEffectDes], before, after)
    ).join('\n');
    // Needs the text set above, as its height is measured. With the text at 400, the group at 300
    // and a text height of 120, the group becomes 250 high and the hint moves to 600.
    view.m_groupWords.height = view.m_wordsTip.y - view.m_groupWords.y + view.m_wordsTip.m_content.height + MARGIN;
    view.m_tips.y = view.m_groupWords.y + view.m_groupWords.height + GAP;
    // The flag lives on the module and turns true when the animation ends, so it is cleared before
    // playing.
    defData.emptyClose = false;
    view.m_resultAnim.play({ done: () => void (defData.emptyClose = true) });
  }
}
