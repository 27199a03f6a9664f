/*
 * Types a given text and then takes it away in a fade that ends by hiding the module. The end of
 * the typing starts a wait if `autoHide` is on, and the wait leads to the fade. A tap on the empty
 * area goes through the module to `showAllAndStartHide`: the first completes the text, the next
 * one fades it at once. `isComplete` and `isHiding` tell these stages apart.
 */
import { fClass, FViewBinder, type JTimer, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { ComTypeWriterUIGui } from '#src/gen/gui/Common';
import { UiTween } from '#src/uikit';

const DIM = 0.7;
const FADE_SECONDS = 0.8;

/** Types a text over the dimmed screen, and fades away by itself or on a tap. */
@fClass('TypeWriterModule')
export class TypeWriterModule extends CompPanelUIBase<ComTypeWriterUIGui, OpenData<'TypeWriterModule'>> {
  override guiCls = ComTypeWriterUIGui;
  override binderCls = TypeWriterBinder;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: DIM, noShowAni: true, noHideAni: true };

  protected override onClickEmptyClose(): void {
    this.binder?.showAllAndStartHide();
  }
}

@fClass('TypeWriterBinder')
class TypeWriterBinder extends FViewBinder<TypeWriterModule> {
  private isComplete = false;
  private isHiding = false;
  private hideWait: JTimer | null = null;

  override initViews(): void {
    const { m_richLabel } = this.guiComp.m_compWriter;
    m_richLabel.applyProps({ color: '#fbf5e6', size: 34 });
  }

  override onShow(): void {
    const { str, autoHide = true, showMask = true } = this.moduleData;
    if (this.module.bg) this.module.bg.visible = showMask;
    this.hideWait?.stop();
    // A fade left over from an earlier showing would hide the module under the new text when it
    // completes.
    UiTween.killOf(this.guiComp);
    this.isComplete = this.isHiding = false;
    this.setAlpha(1);
    this.guiComp.m_arrowCtrl.selectedPage = 'no';
    this.guiComp.m_compWriter.startAni(str, () => {
      this.onComplete();
      if (autoHide) this.startHideWait();
    });
  }

  showAllAndStartHide(): void {
    // A tap during the fade would otherwise start a second one.
    if (this.isHiding) return;
    if (this.isComplete) return this.fade();
    // Needed for texts with `autoHide` off, where the end of the typing starts no wait: after a
    // tap they close too.
    this.startHideWait();
    this.guiComp.m_compWriter.showAllText();
    this.onComplete();
  }

  private onComplete(): void {
    this.isComplete = true;
    this.guiComp.m_arrowCtrl.selectedPage = yesNo(this.moduleData.showArrow);
  }

  private startHideWait(): void {
    this.hideWait?.stop();
    this.hideWait = this.module.timer.scheduleOnce(this, () => this.fade(), mcommonConst.WRITER_TEXT_HIDE_WAIT_TIME);
  }

  private fade(): void {
    this.hideWait?.stop();
    this.isHiding = true;
    UiTween.to(DIM, 0, FADE_SECONDS)
      .setTarget(this, this.setAlpha)
      .setOwner(this.guiComp)
      .setEase('linear')
      .onComplete(() => this.module.hide());
  }

  private setAlpha(alpha: number): void {
    this.guiComp.m_compWriter.alpha = this.guiComp.m_arrowAni.alpha = alpha;
  }

  override beforeHide(): void {
    if (!this.guiComp) return;
    UiTween.killOf(this.guiComp);
    this.guiComp.m_compWriter.stopAniTimer();
  }
}
