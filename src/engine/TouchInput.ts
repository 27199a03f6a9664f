import { Emitter } from './Emitter';
import { contains } from './math';
import type { SceneNode } from './SceneNode';

const NO_FINGER = -1;

export const TOUCH_TYPES = ['touchstart', 'touchmove', 'touchend', 'touchcancel'] as const;
export type TouchType = (typeof TOUCH_TYPES)[number];

/** One touch or mouse press, from down to up. Positions are in stage units, y upward. */
export class Touch {
  x: number;
  y: number;
  lastX: number;
  lastY: number;
  /** Set once the touch drags something, so that releasing it is not a click. */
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
    /** A listening node under the finger when it went down: the topmost, or one below those that do not swallow. */
    readonly target: SceneNode,
  ) {}

  /** Keeps the event from the target's ancestors. */
  stop(): void {
    this.stopped = true;
  }
}

/** The toolkit's input hook; it receives every touch before any node does. */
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
  /**
   * The targets of each touch with their ancestors at its start, so they get the end event even if the target is
   * removed.
   */
  private paths = new Map<number, SceneNode[][]>();

  /** Nodes report here when they get their first touch listener or lose the last. */
  watch(node: SceneNode, listening: boolean): void {
    this.listening[listening ? 'add' : 'delete'](node);
  }

  begin(id: number, x: number, y: number): void {
    if (this.touches.has(id)) this.cancel(id); // the previous touch with this id never ended
    const touch = new Touch(id, x, y);
    this.touches.set(id, touch);
    this.processor?.onTouch('touchstart', touch);
    this.paths.set(id, this.targetsAt(touch).map(pathOf));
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

  /** The nodes that a touch at this place would reach also get `wheel`, with the degrees alone. */
  turnWheel(x: number, y: number, degrees: number): void {
    this.emit('wheel', x, y, degrees);
    for (const node of this.targetsAt(new Touch(NO_FINGER, x, y))) node.emit('wheel', degrees);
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

  /** From the top down, as far as the first that swallows touches. */
  private targetsAt(touch: Touch): SceneNode[] {
    const hit = [...this.listening].filter(
      n => n.activeInTree && isShownAt(n, touch.x, touch.y) && (this.processor?.allows(n, touch) ?? true),
    );
    hit.sort((a, b) => (isAbove(a, b) ? -1 : 1));
    return hit.slice(0, hit.findIndex(node => node.swallowTouches) + 1 || hit.length);
  }

  private pass(type: TouchType, touch: Touch): void {
    const heard = new Set<SceneNode>(); // a shared ancestor gets each event only once
    for (const path of this.paths.get(touch.id) ?? []) {
      const event = new NodeTouch(type, touch, path[0]!);
      for (const node of path) {
        if (event.stopped || heard.has(node)) break;
        heard.add(node);
        node.emit(type, event);
      }
    }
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
  if (i === left.length || i === right.length) return left.length > right.length; // children are drawn over their parent
  const { children } = left[i - 1]!;
  return children.indexOf(left[i]!) > children.indexOf(right[i]!);
}

/** A node and its ancestors. */
function pathOf(node: SceneNode): SceneNode[] {
  const path: SceneNode[] = [];
  for (let n: SceneNode | null = node; n; n = n.parent) path.push(n);
  return path;
}
