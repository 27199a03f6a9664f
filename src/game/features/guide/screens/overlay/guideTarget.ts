import { engine, type Rect } from '#src/engine';
import { mtrace, screenOf } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { UiComponent, type UiObject, uiTouch } from '#src/uikit';

/** In the column `Index`: the child is counted from the first; with any other type from the last. */
const FROM_FIRST = 1;
/** Where a target is tried, in shares of its size. */
const SPOTS = [0.5, 0.2, 0.8].flatMap(y => [0.5, 0.2, 0.8].map(x => ({ x, y })));

/** Follows the step's path from the screen's component. An empty path gives the component itself. */
export function findTarget(root: UiObject, { layer, Index, NodeID }: Row<'guide_pos'>): UiObject | null {
  let object = root;
  for (const [position, name] of layer.filter(Boolean).entries()) {
    let member = (object as unknown as Record<string, UiObject | undefined>)[name];
    const [, value = 0, type] = Index.find(([at]) => at === position) ?? [];
    if (type !== undefined)
      member = member instanceof UiComponent ? member.children.at(type === FROM_FIRST ? value : -value - 1) : undefined;
    if (!member) {
      mtrace.log(`------>>>节点异常 nodeName == ${name},posId == ${NodeID}`);
      return null;
    }
    object = member;
  }
  return object;
}

/** On the stage, whatever the scales of the object and of what holds it. */
export function rectOf(object: UiObject): Rect {
  const [a, b] = [object.localToGlobal(0, 0), object.localToGlobal(object.width, object.height)];
  return { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y), width: Math.abs(b.x - a.x), height: Math.abs(b.y - a.y) };
}

/** Around the player's cards in these places of the battlefield, as they stand while the line-up is edited. */
export function rectOfPlaces(field: UiObject, places: readonly number[]): Rect {
  const members = field as unknown as Record<string, UiObject | undefined>;
  const rects = places.map(place => rectOf(members[`m_m_card${place}_3`] ?? field));
  const [x, y] = [Math.min(...rects.map(one => one.x)), Math.min(...rects.map(one => one.y))];
  const width = Math.max(...rects.map(one => one.x + one.width)) - x;
  return { x, y, width, height: Math.max(...rects.map(one => one.y + one.height)) - y };
}

/**
 * Hit-tests the target as if the overlay were absent. The result is the target, another screen over it, or nothing if
 * it is hidden, clipped or off the stage.
 */
export function reachOf(target: UiObject, overlay: UiObject): 'reachable' | 'covered' | 'missing' {
  if (target.disposed || !target.onStage) return 'missing';
  const { width, height } = engine.screen.size;
  overlay.touchable = false;
  const hits = SPOTS.map(spot => target.localToGlobal(spot.x * target.width, spot.y * target.height))
    .filter(({ x, y }) => x >= 0 && y >= 0 && x < width && y < height)
    .map(({ x, y }) => uiTouch.objectAt(x, y));
  overlay.touchable = true;
  if (hits.some(hit => hit?.isWithin(target))) return 'reachable';
  const own = screenOf(target);
  return hits.some(hit => (screenOf(hit)?.showIdx ?? 0) > (own?.showIdx ?? 0)) ? 'covered' : 'missing';
}

export function scrollIntoView(target: UiObject): void {
  for (let child = target; child.parent; child = child.parent) child.parent.scrollPane?.scrollToView(child);
}
