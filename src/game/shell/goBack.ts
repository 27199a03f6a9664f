import { engine } from '#src/engine';
import { type FViewModule, GameLayer, mmodule } from '#src/framework';
import { type UiObject, uiTouch } from '#src/uikit';
import { CompUIBase } from './CompUIBase';

/** What a layout calls its own button that leaves the screen. */
const EXITS = [
  'm_btnBack',
  'm_btnNo',
  'm_btnCancel',
  'm_btnCancle',
  'm_cancelBtn',
  'm_cancleBtn',
  'm_btnLeave',
  'm_closeBtn',
  'm_hideBtn',
  'm_btn_sq',
];
type Members = Record<string, UiObject | undefined>;

/** No finger has it. */
const TOUCH_ID = 998;

/**
 * Leaves the topmost screen as a finger does: by the button that leads back, or else by a tap beside the panel. A screen
 * that neither closes stays.
 */
export function goBack(): void {
  const screens = Object.values(GameLayer).flatMap(layer => mmodule.getManager().getLayerModule(layer) ?? []);
  const exit = screens.reverse().flatMap(exitsOf).find(isInReach);
  tap(exit ? middleOf(exit) : { x: -1, y: engine.screen.size.height / 2 });
}

/** Whether the player can leave it himself. The others lead on: a film, a story, a fight. */
export function hasExit(screen: FViewModule): boolean {
  return (screen instanceof CompUIBase && screen.closesBeside) || exitsOf(screen).length > 0;
}

/** Where a tap beside the panel is enough, its own buttons may mean more than that. */
function exitsOf(screen: FViewModule): UiObject[] {
  const { btnBack = null, closesBeside = false } = screen instanceof CompUIBase ? screen : {};
  if (closesBeside) return btnBack ? [btnBack] : [];
  const members = screen.guiComp as unknown as Members | undefined;
  // Some panels keep their buttons in a part called `view`.
  const parts = [members, members?.m_view as unknown as Members | undefined];
  return [btnBack, ...parts.flatMap(part => EXITS.map(name => part?.[name]))].filter(one => !!one);
}

function isInReach(exit: UiObject): boolean {
  const { x, y } = middleOf(exit);
  return exit.onStage && !!uiTouch.objectAt(x, y)?.isWithin(exit);
}

const middleOf = (object: UiObject) => object.localToGlobal(object.width / 2, object.height / 2);

function tap({ x, y }: { x: number; y: number }): void {
  engine.input.begin(TOUCH_ID, x, engine.screen.size.height - y);
  engine.input.end(TOUCH_ID);
}
