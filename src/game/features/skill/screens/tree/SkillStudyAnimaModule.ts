/*
 * Plays the study animation once and then fills a bar, after which the panel hides itself. The
 * order hangs on callbacks: the end of the spine animation starts fill, and the end of the tween
 * closes the panel.
 */
import { fClass, FViewBinder } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { KnightSkillStudyAnimaUIGui } from '#src/gen/gui/Knight';
import { UiTween } from '#src/uikit';

const FILL_SECONDS = 3.5;
const OFFSET = { x: 361, y: -823 };

/** A bar that fills after a study, and then closes the panel. */
@fClass('SkillStudyAnimaModule')
export class SkillStudyAnimaModule extends CompPanelUIBase<KnightSkillStudyAnimaUIGui> {
  override guiCls = KnightSkillStudyAnimaUIGui;
  override binderCls = SkillStudyAnimaBinder;
  override isMoment = true;
}

@fClass('SkillStudyAnimaBinder')
class SkillStudyAnimaBinder extends FViewBinder<SkillStudyAnimaModule> {
  override beforeShow(): void {
    const { m_skillStudyAnim, m_progress } = this.guiComp;
    // A tween still running on the bar would go on writing its value after the reset to 0, so it
    // is stopped first.
    UiTween.killOf(m_progress);
    m_progress.value = 0;
    const path = 'Ani/KnightSkillStudyAnim/wushu';
    mspineUtil.setSpine(BundleName.Knight, path, m_skillStudyAnim, 'wushu', false, () => this.fill(), 1, OFFSET);
  }

  private fill(): void {
    mtweenUtil.showGuiTweenTo(this.guiComp.m_progress, 'value', 0, 100, FILL_SECONDS, () => this.module.hide());
  }
}
