import { engine } from '#src/engine';
import { type FViewModule, GameLayer, mmodule } from '#src/framework';
import { type UiObject, uiTouch } from '#src/uikit';
import { CompUIBase } from './CompUIBase';

/** No finger has it. */
const TOUCH_ID = 998;

/**
 * Closes the menu that is open, or leaves the topmost screen as a finger does: by a button that leads back, or else by a
 * tap beside the panel. A question says itself what leaving it means. A screen that none of these closes stays, and the
 * answer is false.
 */
export function goBack(): boolean {
  const screens = Object.values(GameLayer).flatMap(shownOn).reverse();
  for (const screen of screens) {
    const menu = [...screen.menus].find(([part]) => isInReach(part, screen));
    if (menu) {
      menu[1]();
      return true;
    }
    const exit = exitsOf(screen).find(one => isInReach(one));
    if (exit) {
      tap(middleOf(exit));
      return true;
    }
    if (!screen.leave || !isInReach(screen.guiComp)) continue;
    screen.leave();
    return !screen.isShow();
  }
  const beside = { x: -1, y: engine.screen.size.height / 2 };
  const touched = uiTouch.objectAt(beside.x, beside.y);
  const closes = screens.some(screen => screen.closesBeside && touched?.isWithin(screen));
  tap(beside);
  return closes;
}

/** Whether the player can leave it himself. The others lead on: a film, a story, a fight. */
export function hasExit(screen: FViewModule): boolean {
  return screen instanceof CompUIBase && (screen.closesBeside || !!screen.leave || exitsOf(screen).length > 0);
}

function shownOn(layer: GameLayer): CompUIBase[] {
  const screens = mmodule.getManager().getLayerModule(layer) ?? [];
  return screens.filter((screen): screen is CompUIBase => screen instanceof CompUIBase && !!screen.guiComp);
}

const exitsOf = ({ btnBack, exits }: CompUIBase): UiObject[] => (btnBack ? [btnBack, ...exits] : exits);

/** A finger on its middle touches it, or the screen whose part it is. */
function isInReach(exit: UiObject, within = exit): boolean {
  const { x, y } = middleOf(exit);
  return exit.onStage && !!uiTouch.objectAt(x, y)?.isWithin(within);
}

const middleOf = (object: UiObject) => object.localToGlobal(object.width / 2, object.height / 2);

function tap({ x, y }: { x: number; y: number }): void {
  engine.input.begin(TOUCH_ID, x, engine.screen.size.height - y);
  engine.input.end(TOUCH_ID);
}
