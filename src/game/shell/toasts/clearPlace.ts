import { type Rect } from '#src/engine';
import { UiButton, UiComponent, type UiObject, UiTextBox } from '#src/uikit';

/** How far up a line looks for a better place, and in what steps. */
const REACH = 560;
const STEP = 10;
/** What covering a square pixel costs, against rising by one pixel. */
const COST = { BUTTON: 0.05, TEXT: 0.1 };

interface Thing {
  rect: Rect;
  cost: number;
}

/** How much higher a line has to float to cover as little as possible of the screen's buttons and texts. */
export function riseToClear(line: UiObject, screen: UiObject): number {
  const own = line.rectTo(null);
  const things = thingsIn(screen).filter(({ rect }) => rect.x < own.x + own.width && own.x < rect.x + rect.width);
  let best = { rise: 0, cost: Infinity };
  for (let rise = 0; rise <= REACH; rise += STEP) {
    const at = { ...own, y: own.y - rise };
    const cost = things.reduce((sum, thing) => sum + thing.cost * overlap(at, thing.rect), rise);
    if (cost < best.cost) best = { rise, cost };
  }
  return best.rise;
}

function thingsIn(object: UiObject): Thing[] {
  if (!object.onStage) return [];
  if (object instanceof UiButton) return [{ rect: object.rectTo(null), cost: COST.BUTTON }];
  if (object instanceof UiTextBox) return object.text ? [{ rect: object.rectTo(null), cost: COST.TEXT }] : [];
  return object instanceof UiComponent ? object.children.flatMap(thingsIn) : [];
}

function overlap(a: Rect, b: Rect): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return Math.max(0, width) * Math.max(0, height);
}
