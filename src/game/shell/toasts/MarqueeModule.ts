import { fClass, FViewBinder, JTimer } from '#src/framework';
import { MarqueeUIGui } from '#src/gen/gui/Common';
import type { UiRichText } from '#src/uikit';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { type MarqueeEntry, MarqueeLogic } from './MarqueeLogic';

/** The bar across which the news run. */
@fClass('MarqueeModule')
export class MarqueeModule extends CompPanelUIBase<MarqueeUIGui, MarqueeEntry> {
  override guiCls = MarqueeUIGui;
  override binderCls = MarqueeBinder;
  override depLogic = MarqueeLogic;
  override defData: PanelOptions = {
    showMask: false,
    noShowAni: true,
    noHideAni: true,
    opaque: false,
    openTouchSwallow: false,
    showChatBtn: false,
  };

  override isAddOpenIng(): boolean {
    return false;
  }
}

/** How far beyond the edge a text begins and ends. */
const GAP = 10;

@fClass('MarqueeBinder')
class MarqueeBinder extends FViewBinder<MarqueeModule> {
  private readonly nStepLen = 4;
  private nToX = 0;
  private timer: JTimer | null = null;

  private get text(): UiRichText {
    return this.guiComp.titleObject as UiRichText;
  }

  override initViews(): void {
    this.text.fit = 'both'; // one line, however long
    this.text.touchable = false;
    this.timer = JTimer.schedule(this, 0, () => this.step());
    this.timer.setPause(true);
  }

  override update({ content }: MarqueeEntry): void {
    const { text } = this;
    const { m_bg } = this.guiComp;
    text.text = content;
    text.x = m_bg.x + m_bg.width + GAP;
    this.nToX = -(text.width + GAP);
    this.timer!.setPause(false);
  }

  private step(): void {
    const { text } = this;
    const x = text.x - this.nStepLen;
    if (x >= this.nToX) return void (text.x = x);
    this.timer!.setPause(true);
    this.moduleData.cb?.();
  }

  override onDispose(): void {
    this.timer?.stop();
  }
}
