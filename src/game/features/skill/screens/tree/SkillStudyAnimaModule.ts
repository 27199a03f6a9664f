import { fClass, FViewBinder, type JTimer } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { KnightSkillStudyAnimaUIGui } from '#src/gen/gui/Knight';

const TICK = 0.02;
const STEP = 1 / 175;
const OFFSET = { x: 361, y: -823 };

/** A bar that fills after a study, and then closes the panel. */
@fClass('SkillStudyAnimaModule')
export class SkillStudyAnimaModule extends CompPanelUIBase<KnightSkillStudyAnimaUIGui> {
  override guiCls = KnightSkillStudyAnimaUIGui;
  override binderCls = SkillStudyAnimaBinder;
}

@fClass('SkillStudyAnimaBinder')
class SkillStudyAnimaBinder extends FViewBinder<SkillStudyAnimaModule> {
  private timer: JTimer | null = null;

  override beforeShow(): void {
    const { m_skillStudyAnim, m_progress } = this.guiComp;
    this.timer?.stop();
    m_progress.value = 0;
    const path = 'Ani/KnightSkillStudyAnim/wushu';
    mspineUtil.setSpine(BundleName.Knight, path, m_skillStudyAnim, 'wushu', false, () => this.fill(), 1, OFFSET);
  }

  private fill(): void {
    let share = 0;
    this.timer?.stop();
    this.timer = this.module.timer.schedule(this, TICK, () => {
      share += STEP;
      this.guiComp.m_progress.value = 100 * share;
      if (share < 1) return;
      this.timer?.stop();
      this.module.hide();
    });
  }
}
