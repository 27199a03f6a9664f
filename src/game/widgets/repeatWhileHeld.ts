import { engine } from '#src/engine';
import { UI_EVENT, type UiEvent, type UiObject, uiTouch } from '#src/uikit';

/** In seconds: how long a button is held before it repeats its step, and how long it then waits between two. */
const HOLD = 0.4;
const PAUSE = 0.06;

const steps = new WeakMap<UiObject, HeldStep>();

/**
 * A held button goes on until the step gives false. Where already the first one does, the touch stays a tap. Replaces
 * the button's last step, because rows are reused.
 */
export function repeatWhileHeld(button: UiObject, step: () => boolean, pause = PAUSE): void {
  const held = steps.get(button) ?? new HeldStep(button);
  steps.set(button, held);
  held.step = step;
  held.pause = pause;
}

class HeldStep {
  step: () => boolean = () => false;
  pause = PAUSE;
  private touchId = -1;
  private left = 0;
  private isRepeating = false;

  constructor(private readonly button: UiObject) {
    button
      .on(UI_EVENT.TOUCH_BEGIN, this.begin, this)
      .on(UI_EVENT.TOUCH_MOVE, this.move, this)
      .on(UI_EVENT.TOUCH_END, this.stop, this);
  }

  private begin(event: UiEvent): void {
    event.capture(this.button);
    this.touchId = event.touchId;
    this.left = HOLD;
    this.isRepeating = false;
    engine.frame.update.add(this.tick);
  }

  /** A finger that slides off calls it off. */
  private move({ x, y }: UiEvent): void {
    if (!uiTouch.objectAt(x, y)?.isWithin(this.button)) this.stop();
  }

  private stop(): void {
    engine.frame.update.remove(this.tick);
  }

  private readonly tick = (dt: number): void => {
    if (!this.isRepeating && !uiTouch.willClick(this.touchId)) return this.stop(); // it scrolls the list
    this.left -= dt;
    if (this.left > 0) return;
    this.left += this.pause;
    if (!this.button.onStage || !this.step()) return this.stop();
    this.isRepeating = true;
    uiTouch.cancelClick(this.touchId);
  };
}
