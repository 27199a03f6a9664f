import { Delay } from '../motion/Delay';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { UiObject } from '../objects/UiObject';
import { uiTouch } from './UiTouch';

const SECONDS = 1;
/** Moving further than this cancels the long press. */
const SLACK = 10;

/** Detects a long press on an object. A new callback replaces the old one, because rows are reused. */
export class LongPress {
  /** Whether the current or last touch triggered it. */
  called = false;
  longPressTimer: Delay | null = null;
  private callback: () => void = () => {};
  private startX = 0;
  private startY = 0;

  constructor(private readonly object: UiObject) {}

  listen(callback: () => void): void {
    this.callback = callback;
    this.object.offAll(this); // clearing the object's touch listeners also removed ours
    this.object
      .on(UI_EVENT.TOUCH_BEGIN, this.begin, this)
      .on(UI_EVENT.TOUCH_MOVE, this.move, this)
      .on(UI_EVENT.TOUCH_END, this.stop, this);
  }

  stop(): void {
    this.longPressTimer?.stop();
    this.longPressTimer = null;
  }

  private begin(event: UiEvent): void {
    event.capture(this.object);
    this.stop();
    this.called = false;
    this.startX = event.x;
    this.startY = event.y;
    this.longPressTimer = new Delay(SECONDS, () => {
      this.longPressTimer = null;
      this.called = true;
      uiTouch.cancelClick(event.touchId);
      this.callback();
    });
  }

  private move(event: UiEvent): void {
    if (Math.abs(event.x - this.startX) >= SLACK || Math.abs(event.y - this.startY) >= SLACK) this.stop();
  }
}
