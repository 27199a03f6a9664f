// Finds objects on the stage and touches them as a finger does. Also runs in the gallery's page: no imports of Node.js.
import { engine, type Point } from '#src/engine';
import { FViewModule, mmodule } from '#src/framework';
import {
  UI_EVENT,
  UiButton,
  UiComponent,
  UiInput,
  UiList,
  UiLoader,
  type UiObject,
  UiRoot,
  UiTextBox,
  uiTouch,
} from '#src/uikit';

/** Where a finger tries an object, in shares of its size: the middle first. */
const SPOTS = [0.5, 0.15, 0.85].flatMap(y => [0.5, 0.15, 0.85].map(x => ({ x, y })));

/**
 * A member of a screen, as in `BagMainModule.m_list.3.m_btnUse`. Numbers count children; in a list they count items,
 * and the list scrolls to one that has no row.
 */
export function find<T extends UiObject = UiObject>(path: string): T {
  const [name, ...steps] = path.split('.');
  const screen = mmodule.getManager().getModule(name!);
  let object: UiObject | undefined = screen?.guiComp;
  for (const step of steps) object = object && memberOf(object, step);
  if (!object) throw new Error(`there is no ${path}`);
  return object as T;
}

function memberOf(object: UiObject, step: string): UiObject | undefined {
  if (!/^\d+$/.test(step)) return (object as unknown as Record<string, UiObject | undefined>)[step];
  const index = Number(step);
  if (!(object instanceof UiList)) return (object as UiComponent).children?.[index];
  const row = () => object.children[object.itemIndexToChildIndex(index)];
  if (!row()) object.scrollToView(index);
  return row();
}

/** The path by which `find` finds an object, where it is part of a screen's layout. */
export function pathOf(object: UiObject): string {
  const { above } = object;
  if (object instanceof FViewModule || !above) return object.name;
  if (above instanceof FViewModule)
    return above.guiComp === object ? above.name : `${above.name}.(${object.name || object.node.name})`;
  const member = `m_${object.name}`;
  if (memberOf(above, member) === object) return `${pathOf(above)}.${member}`;
  const index = object.parent?.getChildIndex(object) ?? 0;
  return `${pathOf(above)}.${above instanceof UiList ? above.childIndexToItemIndex(index) : index}`;
}

/** An object and all that shows inside it, the lowest first. */
export function shownIn(object: UiObject = UiRoot.inst): UiObject[] {
  if (!object.onStage) return [];
  const content = object instanceof UiLoader && object.component ? [object.component] : [];
  return [object, ...(object instanceof UiComponent ? object.children : content).flatMap(child => shownIn(child))];
}

/** What can be read on an object, without markup. */
export function textsOf(object?: UiObject): string[] {
  return shownIn(object)
    .filter(one => one instanceof UiTextBox)
    .map(plainText)
    .filter(text => text);
}

const plainText = (object: UiObject): string => object.text.replace(/<[^>]*>|\[\/?[a-z]+(=[^\]]*)?\]/g, '');

export function takesTouches(object: UiObject): boolean {
  const { CLICK, TOUCH_BEGIN, TOUCH_END } = UI_EVENT;
  if (object instanceof UiButton || object instanceof UiInput || object.parent instanceof UiList) return true;
  return object.draggable || [CLICK, TOUCH_BEGIN, TOUCH_END].some(type => object.has(type));
}

/** The topmost thing with this caption that a finger can reach. */
export function findByCaption(caption: string): UiObject {
  for (const label of shownIn().reverse()) {
    if (!(label instanceof UiTextBox) || plainText(label) !== caption) continue;
    let owner: UiObject | null = label;
    while (owner && !takesTouches(owner)) owner = owner.above;
    if (owner && !(owner instanceof FViewModule) && touchPoint(owner)) return owner;
  }
  throw new Error(`nothing to tap says "${caption}"`);
}

/** A place of the stage where a finger meets the object; none where it is covered, clipped or off the stage. */
export function touchPoint(object: UiObject): Point | null {
  const { width, height } = engine.screen.size;
  const area = (object instanceof UiComponent && object.hitArea) || {
    x: 0,
    y: 0,
    width: object.width,
    height: object.height,
  };
  for (const spot of SPOTS) {
    const at = object.localToGlobal(area.x + spot.x * area.width, area.y + spot.y * area.height);
    if (at.x < 0 || at.y < 0 || at.x >= width || at.y >= height) continue;
    if (UiRoot.inst.touchable && uiTouch.objectAt(at.x, at.y)?.isWithin(object)) return at;
  }
  return null;
}

export const middleOf = (object: UiObject): Point => object.localToGlobal(object.width / 2, object.height / 2);

/** Puts a finger on an object and takes it off. Fails where something else lies under the finger. */
export function tap(what: UiObject | string): void {
  tapAt(reach(typeof what === 'string' ? find(what) : what));
}

/** Like `touchPoint`, but fails with what lies in the way. */
export function reach(object: UiObject): Point {
  const at = touchPoint(object);
  if (at) return at;
  if (!object.onStage) throw new Error(`${pathOf(object)} is not shown`);
  const { x, y } = middleOf(object);
  const hit = uiTouch.objectAt(x, y);
  throw new Error(
    `a finger on ${pathOf(object)} (${Math.round(x)}, ${Math.round(y)}) meets ${hit ? pathOf(hit) : 'nothing'}`,
  );
}

export function tapAt(at: Point): void {
  finger.down(at);
  finger.up();
}

/** Places count from the upper left corner of the stage. */
export const finger = {
  down: ({ x, y }: Point): void => engine.input.begin(0, x, engine.screen.size.height - y),
  move: ({ x, y }: Point): void => engine.input.move(0, x, engine.screen.size.height - y),
  up: (): void => engine.input.end(0),
};
