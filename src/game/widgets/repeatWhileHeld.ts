import { JTimer } from '#src/framework';
import { UI_EVENT, type UiObject } from '#src/uikit';

const INTERVAL = 0.2;

/** Repeats what a tap does while a finger rests on the button, until `act` says that it can't go on. */
export function repeatWhileHeld(button: UiObject, act: () => boolean): void {
  let timer: JTimer | null = null;
  const stop = () => {
    timer?.stop();
    timer = null;
  };
  button.onLongPress(() => {
    stop();
    timer = JTimer.schedule(button, INTERVAL, () => void ((button.onStage && act()) || stop()));
  });
  button.on(UI_EVENT.TOUCH_END, stop);
}
