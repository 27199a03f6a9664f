import { uiSlots } from '../slots';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { UiObject } from '../objects/UiObject';

export type ClickListener = (event: UiEvent) => void;

interface Entry {
  listener: ClickListener;
  target: unknown;
  heard: ClickListener;
}

/** An object's click listeners, with the click sound and optional throttling. */
export class Clicks {
  private entries: Entry[] = [];
  /** Wall clock of the last click accepted by a listener with an interval; all of them share it. */
  private intervalTime = 0;

  constructor(private readonly object: UiObject) {}

  add(listener: ClickListener, target: unknown, interval: number, hookArg: unknown, skipHook: boolean): void {
    const heard = (event: UiEvent) => {
      if (event) event.sounded = true; // code that plays a click may send none
      if (!skipHook) uiSlots.clickHook?.(target, hookArg);
      if (interval) {
        const now = Date.now();
        if (Math.abs(now - this.intervalTime) < interval) return; // the device's clock may be set back
        this.intervalTime = now;
      }
      uiSlots.clicked?.(this.object);
      listener.call(target, event);
    };
    this.entries.push({ listener, target, heard });
    this.object.on(UI_EVENT.CLICK, heard, target);
  }

  /** Without a target, removes the listener for every target. */
  remove(listener: ClickListener, target?: unknown): void {
    this.entries = this.entries.filter(e => {
      if (e.listener !== listener || (target !== undefined && e.target !== target)) return true;
      this.object.off(UI_EVENT.CLICK, e.heard);
      return false;
    });
  }

  clear(): void {
    this.entries = [];
    this.object.off(UI_EVENT.CLICK);
  }
}
