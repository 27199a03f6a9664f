import { type UiObject, uiTouch } from '#src/uikit';
import { repeatWhileHeld } from '../repeatWhileHeld';

/** For a plus or a minus: a click makes one step, and a held button goes on until the step gives false. */
export function setStep(button: UiObject, step: () => boolean): void {
  button.setClick(() => void step());
  repeatWhileHeld(button, () => {
    uiTouch.cancelClick(); // a refusal has been told, too
    return step();
  });
}
