/*
 * Scrolls one announcement from right to left across the bar and then calls the entry's cb.
 * MarqueeLogic puts its next step into that cb: it picks the following entry and shows this screen
 * again, or hides it. The queue thus moves on only when a run is finished here.
 */
import { fClass, FViewBinder } from '#src/framework';
import { MarqueeUIGui } from '#src/gen/gui/Common';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import type { UiRichText } from '#src/uikit';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '../CompPanelUIBase';
import { type MarqueeEntry, MarqueeLogic } from './MarqueeLogic';

/** The bar across which the news run. */
@fClass('MarqueeModule')
export class MarqueeModule extends CompPanelUIBase<MarqueeUIGui, MarqueeEntry> {
  override guiCls = MarqueeUIGui;
  override binderCls = MarqueeBinder;
  override depLogic = MarqueeLogic;
  override defData: PanelOptions = { ...OVERLAY };

  override isAddOpenIng(): boolean {
    return false;
  }
}

/** How far beyond the bar's ends a text begins and ends. */
const GAP = 10;
/** Pixels a second. */
const SPEED = 240;

@fClass('MarqueeBinder')
class MarqueeBinder extends FViewBinder<MarqueeModule> {
  private get text(): UiRichText {
    return this.guiComp.titleObject as UiRichText;
  }

  override initViews(): void {
    this.text.fit = 'both'; // one line, however long
  }

  override update({ content }: MarqueeEntry): void {
    const { text } = this;
    const { m_bg } = this.guiComp;
    text.text = content;
    // Needs the new text in place, as its width sets the end. With a bar at 0 that is 600 wide and
    // a text of 200, it goes from 610 to -210: 820 pixels in about 3.4 seconds.
    const [from, to] = [m_bg.x + m_bg.width + GAP, m_bg.x - text.width - GAP];
    text.x = from;
    mtweenUtil.showGuiTweenTo(text, 'x', from, to, (from - to) / SPEED, () => this.moduleData.cb?.());
  }
}
