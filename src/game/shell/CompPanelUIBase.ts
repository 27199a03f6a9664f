import { fClass } from '#src/framework';
import type { CompBgMaskBackGui } from '#src/gen/gui/Loading';
import { type UiComponent, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { drawCloseHints } from './closeHints';
import { CompUIBase, type ScreenOptions } from './CompUIBase';

const { MODULE_ANI_TIME, SHOW_ANIM_TYPE } = mcommonConst;
const BG_ALPHA = 0.8;
/** A panel that fades in also scales up slightly. */
const NEARLY = 0.94;

export interface PanelOptions extends ScreenOptions {
  /** Dims what lies below; true unless set. */
  showMask?: boolean;
  /** 0.8 if unset or 0. An almost transparent layer still blocks taps. */
  bgAlpha?: number;
  /** One of `SHOW_ANIM_TYPE`; fades in unless set. */
  showAnimType?: number;
  noShowAni?: boolean;
  noHideAni?: boolean;
}

/** For a screen that simply lies on the one below. Spread these: every screen completes its own options. */
export const BARE: PanelOptions = {
  showMask: false,
  noShowAni: true,
  noHideAni: true,
  opaque: false,
  showChatBtn: false,
};

/** For a screen through which the one below can also be tapped. */
export const OVERLAY: PanelOptions = { ...BARE, openTouchSwallow: false };

/** Base of panels and dialogs: they dim what lies below, and come and go with a short movement. */
@fClass('CompPanelUIBase')
export class CompPanelUIBase<Gui extends UiComponent = UiComponent, Data extends object = object> extends CompUIBase<
  Gui,
  Data
> {
  declare defData: PanelOptions;

  /** The dim layer. */
  bg: CompBgMaskBackGui | null = null;

  override ctor(): void {
    super.ctor();
    const { defData } = this;
    defData.showMask ??= true;
    defData.bgAlpha ||= BG_ALPHA;
    defData.showAnimType ??= SHOW_ANIM_TYPE.OPACITY;
  }

  override hideOther(): boolean {
    return false;
  }

  protected override initDefViews(): void {
    this.initDefMask(() => super.initDefViews());
  }

  protected initDefMask(next: () => void): void {
    if (!this.defData.showMask) return next();
    const goOn = () => (this.isOpening ? next() : this.dispose());
    this.addPart<CompBgMaskBackGui>(BundleName.Loading, 'CompBgMaskBack', goOn, bg => {
      this.bg = bg;
      bg.node.name = 'CompBgMaskBackGui';
      bg.touchable = false;
      bg.m_loaderBg.alpha = this.defData.bgAlpha!;
      this.setChildIndex(bg, 0);
    });
  }

  protected override beforeShow(): void {
    this.guiComp.touchable = true;
    super.beforeShow();
    drawCloseHints();
  }

  protected override hideViews(): void {
    super.hideViews();
    drawCloseHints();
  }

  protected override onShow(): void {
    super.onShow();
    this.guiComp.setPivot(0, 0); // from the middle it would not follow a change of the stage's height
    this.guiComp.setXY(0, 0);
    if (this.bg) this.bg.m_loaderBg.alpha = this.moduleData.bgAlpha || this.defData.bgAlpha!;
  }

  // ---- movement ----

  protected override playShowAnimation(): void {
    if (!this.isOpening) {
      this.warnModule('panel ui base is not opening will close self');
      return this.hideImmediately();
    }
    this.skipShowAnimation(); // its animation may have been interrupted
    if (this.defData.noShowAni) return this.onShowAnimationComplete();
    if (this.defData.showAnimType === SHOW_ANIM_TYPE.SCALE) this.playShowScale();
    else this.playShowOpacity();
  }

  protected playShowOpacity(): void {
    this.grow(NEARLY);
    UiTween.to(0, 1, MODULE_ANI_TIME.SHOW)
      .setTarget(this, 'alpha')
      .setEase('cubicOut')
      .onComplete(() => this.onShowAnimationComplete());
  }

  protected playShowScale(): void {
    this.grow(0).onComplete(() => this.onShowAnimationComplete());
  }

  /** Around the middle, while the dim layer stays. */
  private grow(from: number): UiTween {
    const { guiComp } = this;
    guiComp.setPivot(0.5, 0.5, true);
    guiComp.center();
    return UiTween.to(from, 1, MODULE_ANI_TIME.SHOW)
      .setTarget(guiComp, guiComp.setScale)
      .setOwner(this)
      .setEase('cubicOut');
  }

  protected override skipShowAnimation(): void {
    super.skipShowAnimation();
    this.guiComp.setScale(1);
  }

  protected override playHideAnimation(): void {
    if (this.defData.noHideAni || !this.parent) return super.playHideAnimation();
    this.guiComp.touchable = false; // only the first tap counts, so a quick second tap cannot buy twice
    UiTween.to(this.alpha, 0, MODULE_ANI_TIME.HIDE)
      .setTarget(this, 'alpha')
      .setEase('quadIn')
      .onComplete(() => this.onHideAnimationComplete());
  }

  protected override stopHideAnimation(): void {
    super.stopHideAnimation();
    UiTween.killOf(this);
  }
}
