import { UI_EVENT, UiEvent } from '../UiEvent';
import { UiProgress } from './UiProgress';
import { uiTouch } from '../touch/UiTouch';

/** A bar whose value the player sets. Fires `statusChanged` while the finger moves it. */
export class UiSlider extends UiProgress {
  /** From the finger to the end of the bar, so that a grip touched at its rim does not jump. */
  private offset: number | null = null;

  override receive(event: UiEvent): void {
    if (event.type === UI_EVENT.TOUCH_BEGIN) {
      event.capture(this);
      event.stop(); // a list around it must not scroll along
      uiTouch.cancelClick(event.touchId);
      const at = this.along(event);
      const onGrip = !!this.grip && uiTouch.downTargets(event.touchId).includes(this.grip);
      this.offset = onGrip ? this.full * this.share - at : 0;
      if (!onGrip) this.slide(at);
    } else if (event.type === UI_EVENT.TOUCH_MOVE && this.offset !== null) this.slide(this.along(event) + this.offset);
    else if (event.type === UI_EVENT.TOUCH_END) this.offset = null;
    super.receive(event);
  }

  private along(event: UiEvent): number {
    const p = this.globalToLocal(event.x, event.y);
    const fill = this.children[this.bar?.fill ?? -1];
    if (!fill) return 0;
    return this.bar?.up ? fill.y + fill.rawHeight - p.y : p.x - fill.x;
  }

  private slide(length: number): void {
    const share = Math.max(0, Math.min(1, length / (this.full || 1)));
    const value = this.min + (this.max - this.min) * share;
    if (value === this.value) return;
    this.value = value;
    this.emit(UI_EVENT.STATUS_CHANGED, new UiEvent(UI_EVENT.STATUS_CHANGED, this));
  }
}
