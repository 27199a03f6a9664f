import type { UiEvent } from './UiEvent';
import type { UiObject } from './objects/UiObject';

/** What the floor above fills in at start; the toolkit asks at the moment it needs an answer. */
export interface UiSlots {
  /**
   * Every click of a listener added by `onClick`, also one that comes too soon after the last: the click sound. Toggles,
   * tabs and rows that have no such listener call it themselves.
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
  /** Height of what covers the upper edge of the screen. */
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

/** The click sound, unless a listener on the way has seen to it. */
export function soundOnce(event: UiEvent, target: UiObject): void {
  if (!event.sounded) uiSlots.clickHook?.(target, undefined);
  event.sounded = true;
}
