import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { CompTravelChatLeftGui, CompTravelChatRightGui } from '#src/gen/gui/Travel';
import { type UiComponent, type UiObject, UiTween } from '#src/uikit';

/** Seconds of fading in, of fading out, and of staying in between. */
const SHOW_TIME = 0.5;
const DIS_TIME = 0.5;
const DALAY_TIME = 1.5;
const TEXT_WIDTH = 250;
const PADDING = { x: 48, y: 40 };

/** The two speech bubbles that all figures of the idle scene share. */
export class SpeechBubbles {
  private readonly left = CompTravelChatLeftGui.createInstance();
  private readonly right = CompTravelChatRightGui.createInstance();

  addTo(layer: UiComponent): void {
    for (const bubble of [this.left, this.right]) layer.addChild(bubble);
    this.hide();
  }

  /** Also drops the completions that wait. */
  stop(): void {
    UiTween.killOf(this);
    this.hide();
  }

  /**
   * The bubble lies on the figure's side that has more room; returns whether that is the left one. `done` runs after
   * the full time even where another bubble takes this one's place.
   */
  showChatUI(figure: UiObject, text: string, done: () => void, stay = DALAY_TIME): boolean {
    if (!figure.parent) return false;
    this.hide();
    const isLeft = figure.x > figure.parent.width / 2;
    const bubble = isLeft ? this.left : this.right;
    const label = bubble.m_chatLabel;
    label.fit = 'both';
    label.text = text;
    if (label.width > TEXT_WIDTH) {
      label.fit = 'height';
      label.width = TEXT_WIDTH;
    }
    bubble.setSize(label.width + PADDING.x, label.height + PADDING.y);
    bubble.setXY(
      isLeft ? figure.x - figure.width / 2 - bubble.width : figure.x + figure.width / 2,
      figure.y - figure.height,
    );
    bubble.visible = true;
    mtweenUtil.showGuiTweenTo(bubble, 'alpha', 0, 1, SHOW_TIME, () =>
      mtweenUtil
        .showGuiTweenTo(bubble, 'alpha', 1, 0, DIS_TIME, () => (bubble.visible = false), 'cubicOut')
        .setDelay(stay),
    );
    UiTween.delayedCall(SHOW_TIME + stay + DIS_TIME, done).setOwner(this);
    return isLeft;
  }

  private hide(): void {
    for (const bubble of [this.left, this.right]) {
      UiTween.killOf(bubble);
      bubble.visible = false;
    }
  }
}
