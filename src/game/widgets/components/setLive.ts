import type { UiObject } from '#src/uikit';

/** A button that can do nothing now is grey and takes no taps. */
export function setLive(button: UiObject, isLive: boolean): void {
  button.grayed = !isLive;
  button.touchable = isLive;
}
