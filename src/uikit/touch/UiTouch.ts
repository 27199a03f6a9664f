import {
  engine,
  type Point,
  reportCaught,
  SceneNode,
  type Touch,
  type TouchProcessor,
  type TouchType,
} from '#src/engine';
import { uiSlots } from '../slots';
import type { UiComponent } from '../objects/UiComponent';
import { UI_EVENT, UiEvent } from '../UiEvent';
import type { Hit, UiObject } from '../objects/UiObject';

/** A draggable object follows the finger from this distance on. */
const DRAG_SLACK = 10;
/** Seconds for which a repeated tap goes nowhere after something else has come under it. */
const QUIET = 0.3;
/** Taps that are no further apart are on the same spot. */
const SPOT = 60;
/** The touch that is fed in a second time. */
const REPLAY_ID = 999;

const EVENTS: Record<TouchType, string> = {
  touchstart: UI_EVENT.TOUCH_BEGIN,
  touchmove: UI_EVENT.TOUCH_MOVE,
  touchend: UI_EVENT.TOUCH_END,
  touchcancel: UI_EVENT.TOUCH_END,
};

/** What is known of a touch until it ends. */
interface Finger {
  hit: Hit;
  /** What lay under it when it went down, innermost first. */
  downTargets: UiObject[];
  captors: readonly UiObject[];
  clicks: boolean;
}

/** One touch, also if it was turned away. */
interface Tap extends Point {
  /** What lay under it, innermost first. */
  path: readonly UiObject[];
  /** What it was meant for, and what that said then. */
  button: UiObject | undefined;
  words: string;
  time: number;
  /** For how many seconds that had not changed. After a touch that was turned away only a pause counts. */
  still: number;
}
const NO_TAP: Tap = { x: -Infinity, y: 0, path: [], button: undefined, words: '', time: -Infinity, still: Infinity };

interface Drag {
  object: UiObject;
  touchId: number;
  /** From the finger to the object's place, in the space of its parent. */
  dx: number;
  dy: number;
}

/** Gives the toolkit's objects their touches, before plain nodes get theirs. */
class UiTouch implements TouchProcessor {
  root: UiComponent | null = null;
  /** The scroll pane that a finger moves now; it may be set aside for a while. */
  draggingPane: unknown = null;

  /** Called first for every new touch, so that popups can close on a touch outside them. */
  onBegin: ((targets: readonly UiObject[]) => void) | null = null;

  last = NO_TAP;

  private fingers = new Map<number, Finger>();
  private drag: Drag | null = null;
  /**
   * What has changed since a touch was last let through, and when; whether that matters to every touch, or only to one that
   * repeats the last.
   */
  private changes = new WeakMap<UiObject, { time: number; forAll: boolean }>();
  /** The last touch, if it was turned away. */
  private refused: Touch | null = null;

  /** Touches now down. */
  get count(): number {
    return engine.input.touches.size;
  }

  /** The object that a finger drags now. */
  get dragging(): UiObject | null {
    return this.drag?.object ?? null;
  }

  /** What lay under a touch when it went down, innermost first. */
  downTargets(touchId: number): readonly UiObject[] {
    return this.fingers.get(touchId)?.downTargets ?? [];
  }

  /** The deepest object at a place of the root; the root itself where a plain node takes the touch. */
  objectAt(x: number, y: number): UiObject | null {
    const hit = this.hitAt(x, y);
    return hit instanceof SceneNode ? this.root : hit;
  }

  /** Whether a touch here is meant for what lay there until a moment ago. */
  hitsNew(x: number, y: number): boolean {
    return this.tapAt(x, y, this.hitAt(x, y)).still < QUIET;
  }

  private tapAt(x: number, y: number, hit: Hit): Tap {
    const { last } = this;
    const { seenTime: time } = engine.frame;
    const path = pathOf(ownerOf(hit));
    const button = hit instanceof SceneNode ? undefined : path.find(object => object.takesClicks);
    const words = button?.words ?? '';
    const repeats = isOneSpot(last, { x, y });
    const isReplaced = last.button?.onStage === false && !!words && words !== last.words;
    const changes = [...(repeats ? last.path : []), ...path].map(object => this.changes.get(object));
    const times = changes.map(change => (change && (repeats || change.forAll) ? change.time : -Infinity));
    if (repeats && (this.refused || isReplaced)) times.push(last.time);
    return { x, y, path, button, words, time, still: time - Math.max(...times) };
  }

  /** Whether it lay under the last touch. */
  wasTouched(object: UiObject): boolean {
    return this.last.path.includes(object);
  }

  /** Whether it, or what it lies in, has come or changed since the last touch. */
  isNew(object: UiObject): boolean {
    return pathOf(object).some(one => this.changes.has(one));
  }

  /** How far down an object would have to lie, or up, for a tap that repeats the last one not to meet it; 0 where none does. */
  wayOffFinger(object: UiObject): number {
    const { x, y } = this.last;
    const [from, to] = [object.localToGlobal(0, 0), object.localToGlobal(object.width, object.height)];
    const isNear = x > from.x - SPOT && x < to.x + SPOT && y > from.y - SPOT && y < to.y + SPOT;
    if (!isNear) return 0;
    const [down, up] = [y + SPOT - from.y, y - SPOT - to.y];
    return down < -up ? down : up;
  }

  /** Whether letting this touch go may still be a click. */
  willClick(touchId: number): boolean {
    return !!this.fingers.get(touchId)?.clicks;
  }

  /** Cancels the click of this touch, or of all current touches if no id is given. */
  cancelClick(touchId?: number): void {
    for (const [id, finger] of this.fingers) if (touchId === undefined || id === touchId) finger.clicks = false;
  }

  /** Leaves the dragged object where it is. */
  stopDrag(): void {
    this.drag = null;
  }

  /** Feeds a touch in once more, as if one object were not there, so that what lies below gets it too. */
  replay(event: UiEvent, without: UiObject): void {
    const { touchable } = without;
    const pane = this.draggingPane;
    const [x, y] = [event.x, engine.screen.size.height - event.y];
    without.touchable = false;
    this.draggingPane = null;
    guard(() => {
      if (event.type === UI_EVENT.TOUCH_BEGIN) engine.input.begin(REPLAY_ID, x, y);
      else if (event.type === UI_EVENT.TOUCH_MOVE) engine.input.move(REPLAY_ID, x, y);
      else engine.input.end(REPLAY_ID, x, y);
    });
    this.draggingPane = pane;
    without.touchable = touchable;
  }

  /** Reports a screen that comes or goes, a popup that closes, or a button that says something else. */
  changed(object: UiObject, forAll = false): void {
    this.changes.set(object, { time: engine.frame.seenTime, forAll });
  }

  reset(): void {
    this.root = null;
    this.last = NO_TAP;
    this.refused = null;
    this.draggingPane = null;
    this.onBegin = null;
    this.drag = null;
    this.fingers.clear();
  }

  // ---- for the engine ----

  onTouch(type: TouchType, touch: Touch): void {
    const root = this.root;
    if (!root || (type === 'touchstart' && !root.touchable)) return;
    if (!root.touchable) this.cancelClick(touch.id); // the object that captured the touch must still get its end
    const y = engine.screen.size.height - touch.y;
    const hit = this.hitAt(touch.x, y);
    const under = hit instanceof SceneNode || !hit ? root : hit;
    const event = new UiEvent(EVENTS[type], under, touch.id, touch.x, y);
    if (type !== 'touchstart') return this.goOn(type, touch, event);
    if (touch.id === REPLAY_ID) return this.begin(touch, hit, event);
    const tap = this.tapAt(touch.x, y, hit);
    this.refused = tap.still < QUIET ? touch : null;
    this.last = tap;
    if (this.refused) return;
    this.changes = new WeakMap();
    this.begin(touch, hit, event);
  }

  allows(node: SceneNode, touch: Touch): boolean {
    if (touch === this.refused) return false;
    const finger = this.fingers.get(touch.id);
    const hit = finger ? finger.hit : this.hitAt(touch.x, engine.screen.size.height - touch.y);
    if (!hit || hit === node) return true;
    const host = hostOf(node);
    return !!host && pathOf(ownerOf(hit)).includes(host);
  }

  // ---- steps of a touch ----

  private begin(touch: Touch, hit: Hit, event: UiEvent): void {
    const finger: Finger = { hit, downTargets: pathOf(event.initiator), captors: event.captors, clicks: true };
    this.fingers.set(touch.id, finger);
    guard(() => this.onBegin?.(finger.downTargets));
    guard(() => uiSlots.touched?.(event, finger.downTargets));
    tell(event.initiator, event);
  }

  private goOn(type: TouchType, touch: Touch, event: UiEvent): void {
    const finger = this.fingers.get(touch.id);
    if (!finger) return;
    guard(() => uiSlots.touched?.(event, finger.downTargets));
    for (const captor of finger.captors.slice()) if (!captor.disposed) guard(() => captor.receive(event));
    tell(event.initiator, event, finger.captors);
    if (type === 'touchmove') return this.moveDragged(touch, finger);
    this.fingers.delete(touch.id);
    if (this.drag?.touchId === touch.id) {
      this.report(UI_EVENT.DRAG_END, touch);
      this.drag = null;
    }
    if (type === 'touchend' && finger.clicks && !touch.claimed) this.click(finger, event);
  }

  /** Only if the same thing is under the finger as at the start: whoever slides off a button calls it off. */
  private click(finger: Finger, event: UiEvent): void {
    const now = pathOf(event.initiator);
    const [meant, left] = [finger.downTargets, now].map(path => path.find(o => o.takesClicks));
    if (finger.downTargets[0] !== now[0] && (!meant || meant !== left)) return;
    const clicked = finger.downTargets.find(o => now.includes(o) && o.onStage);
    if (clicked) tell(clicked, new UiEvent(UI_EVENT.CLICK, clicked, event.touchId, event.x, event.y));
  }

  private moveDragged(touch: Touch, finger: Finger): void {
    if (!this.drag) this.startDrag(touch, finger);
    if (this.drag?.touchId !== touch.id) return;
    const { object, dx, dy } = this.drag;
    if (!object.parent) return this.stopDrag();
    const at = placeIn(object.parent, touch.x, touch.y);
    const b = object.dragBounds;
    const x = b ? Math.max(b.x, Math.min(at.x + dx, b.x + b.width - object.width)) : at.x + dx;
    const y = b ? Math.max(b.y, Math.min(at.y + dy, b.y + b.height - object.height)) : at.y + dy;
    object.setXY(x, y);
    this.report(UI_EVENT.DRAG_MOVE, touch);
  }

  private startDrag(touch: Touch, finger: Finger): void {
    if (!finger.clicks || this.draggingPane || Math.hypot(touch.x - touch.startX, touch.y - touch.startY) < DRAG_SLACK)
      return;
    const object = finger.downTargets.find(o => o.draggable);
    if (!object?.parent) return;
    finger.clicks = false;
    const at = placeIn(object.parent, touch.startX, touch.startY);
    this.drag = { object, touchId: touch.id, dx: object.x - at.x, dy: object.y - at.y };
    this.report(UI_EVENT.DRAG_START, touch);
  }

  private report(type: string, touch: Touch): void {
    const object = this.drag!.object;
    guard(() => object.receive(new UiEvent(type, object, touch.id, touch.x, engine.screen.size.height - touch.y)));
  }

  private hitAt(x: number, y: number): Hit {
    const root = this.root;
    if (!root?.onStage) return null;
    const p = root.globalToLocal(x, y);
    return root.hitTest(p.x, p.y);
  }
}

export const uiTouch = new UiTouch();

export const isOneSpot = (a: Point, b: Point): boolean => Math.hypot(a.x - b.x, a.y - b.y) <= SPOT;

/** Where a touch is in an object's space. */
function placeIn(object: UiObject, x: number, y: number): Point {
  return object.globalToLocal(x, engine.screen.size.height - y);
}

function pathOf(object: UiObject | null): UiObject[] {
  const path: UiObject[] = [];
  for (let o = object; o; o = o.above) path.push(o);
  return path;
}

const ownerOf = (hit: Hit): UiObject | null => (hit instanceof SceneNode ? hostOf(hit) : hit);

/** The object inside which a plain node lies. */
function hostOf(node: SceneNode): UiObject | null {
  for (let n: SceneNode | null = node; n; n = n.parent) if (n.owner) return n.owner as UiObject;
  return null;
}

/** Bubbles from an object to the root; an exception in a listener does not interrupt the touch. */
function tell(object: UiObject, event: UiEvent, except: readonly UiObject[] = []): void {
  guard(() => object.bubble(event, except));
}

function guard(action: () => void): void {
  try {
    action();
  } catch (error) {
    reportCaught(error, 'a listener of a touch failed');
  }
}
