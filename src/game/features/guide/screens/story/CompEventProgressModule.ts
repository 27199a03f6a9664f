import { fClass, type OpenData } from '#src/framework';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { CompEventProgressGui } from '#src/gen/gui/Prop';
import { UiTween } from '#src/uikit';

/** The bar is full after 30 steps of 0.016 s for each unit of `time`. */
const SECONDS_PER_UNIT = 30 * 0.016;

/** A bar that fills while something in the story takes a moment, and then closes. */
@fClass('CompEventProgressModule')
export class CompEventProgressModule extends CompPanelUIBase<
  CompEventProgressGui,
  OpenData<'CompEventProgressModule'>
> {
  override guiCls = CompEventProgressGui;

  protected override updateUIData(): void {
    const { m_box, m_contentLabel, m_progress } = this.guiComp;
    m_box.alpha = 1;
    m_contentLabel.text = TravelCfg.getProgressBarCfg(this.moduleData.titleId)?.TitleDes ?? '';
    m_progress.value = 0;
  }

  protected override onShow(): void {
    super.onShow();
    const { m_progress, m_ani } = this.guiComp;
    this.addAutoKillTweenTarget(m_progress);
    UiTween.to(0, 100, this.moduleData.time * SECONDS_PER_UNIT)
      .setTarget(m_progress, 'value')
      .setEase('linear')
      .onComplete(() => m_ani.play({ done: () => this.hide() }));
  }
}
