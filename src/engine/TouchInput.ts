import { Emitter } from './Emitter';
import { contains } from './math';
import type { SceneNode } from './SceneNode';

const NO_FINGER = -1;

export type TouchType = 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel';

/** One finger, or the mouse, from its going down to its going up; places in stage units, y upward. */
export class Touch {
  x: number;
  y: number;
  lastX: number;
  lastY: number;
  /** Something is being dragged with it, so that nothing is clicked when it goes up. */
  claimed = false;

  constructor(
    readonly id: number,
    readonly startX: number,
    readonly startY: number,
  ) {
    this.x = this.lastX = startX;
    this.y = this.lastY = startY;
  }
}

/** What a node's listener gets. */
export class NodeTouch {
  stopped = false;

  constructor(
    readonly type: TouchType,
    readonly touch: Touch,
    /** The topmost listening node under the finger when it went down. */
    readonly target: SceneNode,
  ) {}

  /** Keeps the event from the target's ancestors. */
  stop(): void {
    this.stopped = true;
  }
}

/** The toolkit's share of the input: it hears every touch before any node does. */
export interface TouchProcessor {
  onTouch(type: TouchType, touch: Touch): void;
  /** Whether a node under the finger may have the touch too, or a toolkit object covers it. */
  allows(node: SceneNode, touch: Touch): boolean;
}

/**
 * Touches of the window, of tests and of replays alike. Fires `keydown` with the key's name, and `show` and
 * `hide` when the application comes to the front or leaves it, and `wheel` with a place and the degrees turned there.
 */
export class TouchInput extends Emitter {
  processor: TouchProcessor | null = null;
  readonly touches = new Map<number, Touch>();

  private listening = new Set<SceneNode>();
  /** The target of each touch and its ancestors of that moment: they hear the end even when the target has gone by then. */
  private paths = new Map<number, SceneNode[]>();

  /** Nodes report here when they get their first touch listener or lose the last. */
  watch(node: SceneNode, listening: boolean): void {
    this.listening[listening ? 'add' : 'delete'](node);
  }

  begin(id: number, x: number, y: number): void {
    if (this.touches.has(id)) this.cancel(id); // its end got lost
    const touch = new Touch(id, x, y);
    this.touches.set(id, touch);
    this.processor?.onTouch('touchstart', touch);
    const node = this.nodeAt(touch);
    if (!node) return;
    this.paths.set(id, pathOf(node));
    this.pass('touchstart', touch);
  }

  move(id: number, x: number, y: number): void {
    const touch = this.touches.get(id);
    if (!touch || (touch.x === x && touch.y === y)) return;
    touch.lastX = touch.x;
    touch.lastY = touch.y;
    touch.x = x;
    touch.y = y;
    this.processor?.onTouch('touchmove', touch);
    this.pass('touchmove', touch);
  }

  end(id: number, x?: number, y?: number): void {
    if (x !== undefined && y !== undefined) this.move(id, x, y);
    this.finish(id, 'touchend');
  }

  cancel(id: number): void {
    this.finish(id, 'touchcancel');
  }

  /** The node that a touch at this place would reach also gets `wheel`, with the degrees alone. */
  turnWheel(x: number, y: number, degrees: number): void {
    this.emit('wheel', x, y, degrees);
    this.nodeAt(new Touch(NO_FINGER, x, y))?.emit('wheel', degrees);
  }

  cancelAll(): void {
    for (const id of [...this.touches.keys()]) this.cancel(id);
  }

  reset(): void {
    this.touches.clear();
    this.paths.clear();
    this.listening.clear();
    this.processor = null;
    this.offAll();
  }

  private finish(id: number, type: 'touchend' | 'touchcancel'): void {
    const touch = this.touches.get(id);
    if (!touch) return;
    this.touches.delete(id);
    this.processor?.onTouch(type, touch);
    this.pass(type, touch);
    this.paths.delete(id);
  }

  private nodeAt(touch: Touch): SceneNode | undefined {
    const hit = [...this.listening].filter(
      n => n.activeInTree && isShownAt(n, touch.x, touch.y) && (this.processor?.allows(n, touch) ?? true),
    );
    return hit.reduce<SceneNode | undefined>((top, n) => (!top || isAbove(n, top) ? n : top), undefined);
  }

  private pass(type: TouchType, touch: Touch): void {
    const path = this.paths.get(touch.id);
    if (!path) return;
    const event = new NodeTouch(type, touch, path[0]!);
    for (const node of path) if (!event.stopped) node.emit(type, event);
  }
}

/** Whether a point lies in the node's rectangle and in all clips around it. */
function isShownAt(node: SceneNode, x: number, y: number): boolean {
  if (!node.containsWorld(x, y)) return false;
  for (let n: SceneNode | null = node; n; n = n.parent) {
    const p = n.clip && n.toLocal(x, y);
    if (p && !contains(n.clip!, p.x, p.y)) return false;
  }
  return true;
}

/** Whether one node is drawn over another. */
function isAbove(a: SceneNode, b: SceneNode): boolean {
  const [left, right] = [pathOf(a).reverse(), pathOf(b).reverse()];
  let i = 0;
  while (i < left.length && left[i] === right[i]) i++;
  if (i === left.length || i === right.length) return left.length > right.length; // children lie on their parent
  const { children } = left[i - 1]!;
  return children.indexOf(left[i]!) > children.indexOf(right[i]!);
}

/** A node and its ancestors. */
function pathOf(node: SceneNode): SceneNode[] {
  const path: SceneNode[] = [];
  for (let n: SceneNode | null = node; n; n = n.parent) path.push(n);
  return path;
}
