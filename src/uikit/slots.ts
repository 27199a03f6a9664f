import type { UiEvent } from './UiEvent';
import type { UiObject } from './objects/UiObject';

/** Hooks that the framework sets at start; the toolkit reads them at each use. */
export interface UiSlots {
  /**
   * Plays the click sound. Called for every click on an `onClick` listener, even a throttled one. Toggles, tabs and
   * rows without such a listener call it themselves.
   */
  clickHook: ((target: unknown, arg: unknown) => void) | null;
  /** An accepted click, before its listener runs. */
  clicked: ((object: UiObject) => void) | null;
  /** Every touch anywhere, before the objects under it are told; with the objects that lay under the finger at first, innermost first. */
  touched: ((event: UiEvent, downTargets: readonly UiObject[]) => void) | null;
  /** An object of this address that was made in advance, for a list that needs one more row. */
  readyRow: ((url: string) => UiObject | null) | null;
  /** Takes back such an object from a list that is disposed without ever having shown it. */
  spareRow: ((row: UiObject) => void) | null;
  /** The height of the screen's top inset, such as a notch. */
  topInset: () => number;
  /** Whether to log what is most likely a mistake in the code, but harmless. */
  isDebug: () => boolean;
}

export const uiSlots: UiSlots = {
  clickHook: null,
  clicked: null,
  touched: null,
  readyRow: null,
  spareRow: null,
  topInset: () => 0,
  isDebug: () => false,
};

/** Plays the click sound, unless a listener has already handled it. */
export function soundOnce(event: UiEvent, target: UiObject): void {
  if (!event.sounded) uiSlots.clickHook?.(target, undefined);
  event.sounded = true;
}
