import { Component } from './Component';
import { type Ease, eases } from './ease';
import { clamp, type Point } from './math';
import type { SceneNode } from './SceneNode';
import { type NodeTouch, type Touch, TOUCH_TYPES } from './TouchInput';

/** The distance in units that a finger must move to start a drag; less is a tap. */
const SLACK = 10;
/** Exponential decay of a glide's speed per second; past the ends the decay is stronger. */
const FRICTION = 4;
const EDGE_FRICTION = 20;
const SLOWEST = 20;
const RETURN_SECONDS = 0.4;

interface Motion {
  from: Point;
  to: Point;
  seconds: number;
  time: number;
  ease: Ease;
}

/**
 * Moves a wide content under the finger, within the rectangle of the content's parent. An offset is the distance
 * scrolled from the left and from the top. The content moves only by its `setPosition`, which may refuse.
 */
export class Scroller extends Component {
  content: SceneNode | null = null;
  horizontal = true;
  vertical = true;
  /** Glides on after a quick release. */
  inertia = true;
  /** Whether the content can be dragged past its ends and springs back. */
  elastic = true;

  private finger: Touch | null = null;
  private pulling = false;
  private motion: Motion | null = null;
  private speed: Point = { x: 0, y: 0 };
  /** Since the last frame. */
  private moved: Point = { x: 0, y: 0 };

  /** A finger is moving the content now. */
  get dragging(): boolean {
    return this.pulling;
  }

  get offset(): Point {
    const { x, y } = this.corner();
    return { x: x - this.content!.x, y: this.content!.y - y };
  }

  /** Where a timed scroll will end; the present offset without one. */
  get destination(): Point {
    return this.motion?.to ?? this.offset;
  }

  get maxOffset(): Point {
    const window = this.content!.parent!;
    return { x: Math.max(0, this.content!.width - window.width), y: Math.max(0, this.content!.height - window.height) };
  }

  scrollToOffset(offset: Point, seconds = 0): void {
    this.stop();
    const to = this.inside(offset);
    if (seconds > 0) this.motion = { from: this.offset, to, seconds, time: 0, ease: eases.quintOut };
    else this.place(to);
  }

  /** Ends a glide or a timed scroll where it is. */
  stop(): void {
    this.motion = null;
    this.speed = { x: 0, y: 0 };
  }

  override onLoad(): void {
    this.node
      .on('touchstart', this.onTouchStart, this)
      .on('touchmove', this.onTouchMove, this)
      .on('touchend', this.onTouchEnd, this)
      .on('touchcancel', this.onTouchEnd, this);
    for (const type of TOUCH_TYPES) this.node.on(type, this.swallow, this);
  }

  override onDisable(): void {
    this.finger = null;
    this.pulling = false;
    this.stop();
  }

  override onDestroy(): void {
    this.node.offAll(this);
  }

  override update(dt: number): void {
    if (!this.content?.parent || dt <= 0) return;
    if (this.pulling) {
      this.speed = { x: (this.speed.x + this.moved.x / dt) / 2, y: (this.speed.y + this.moved.y / dt) / 2 };
      this.moved = { x: 0, y: 0 };
    } else if (this.motion) this.follow(this.motion, dt);
    else if (this.speed.x || this.speed.y) this.glide(dt);
  }

  /** A touch on the scroller itself stays here; one on its children goes on to the parents. */
  private swallow(event: NodeTouch): void {
    if (this.running && event.target === this.node && this.node.swallowTouches) event.stop();
  }

  private onTouchStart({ touch }: NodeTouch): void {
    if (this.finger || !this.running || !this.content?.parent) return;
    this.finger = touch;
    this.moved = { x: 0, y: 0 };
    this.stop();
  }

  private onTouchMove({ touch }: NodeTouch): void {
    if (touch !== this.finger || !this.content?.parent) return;
    if (!this.pulling) {
      const far = Math.max(
        this.horizontal ? Math.abs(touch.x - touch.startX) : 0,
        this.vertical ? Math.abs(touch.y - touch.startY) : 0,
      );
      if (far < SLACK) return;
      this.pulling = true;
      touch.claimed = true;
    }
    const window = this.content.parent;
    const now = window.toLocal(touch.x, touch.y);
    const last = window.toLocal(touch.lastX, touch.lastY);
    this.pull({ x: this.horizontal ? last.x - now.x : 0, y: this.vertical ? now.y - last.y : 0 });
  }

  private onTouchEnd({ touch }: NodeTouch): void {
    if (touch !== this.finger) return;
    this.finger = null;
    if (!this.pulling) return;
    this.pulling = false;
    if (!this.inertia) this.stop();
    if (!this.speed.x && !this.speed.y) this.settle();
  }

  private pull(by: Point): void {
    const offset = this.offset;
    const max = this.maxOffset;
    const outside = (axis: 'x' | 'y') => offset[axis] + by[axis] < 0 || offset[axis] + by[axis] > max[axis];
    const next = { x: offset.x + by.x * (outside('x') ? 0.5 : 1), y: offset.y + by.y * (outside('y') ? 0.5 : 1) };
    this.moved = { x: this.moved.x + by.x, y: this.moved.y + by.y };
    this.place(this.elastic ? next : this.inside(next));
  }

  private follow(motion: Motion, dt: number): void {
    const { from, to, seconds, ease } = motion;
    motion.time += dt;
    const way = motion.time < seconds ? ease(motion.time / seconds) : 1;
    if (way === 1) this.motion = null;
    this.place({ x: from.x + (to.x - from.x) * way, y: from.y + (to.y - from.y) * way });
  }

  private glide(dt: number): void {
    const { offset, speed } = this;
    const next = { x: offset.x + speed.x * dt, y: offset.y + speed.y * dt };
    const inside = this.inside(next);
    const moved = this.place(this.elastic ? next : inside);
    const slow = (axis: 'x' | 'y') => {
      const left = speed[axis] * Math.exp(-(inside[axis] === next[axis] ? FRICTION : EDGE_FRICTION) * dt);
      return moved && Math.abs(left) > SLOWEST ? left : 0;
    };
    this.speed = { x: slow('x'), y: slow('y') };
    if (!this.speed.x && !this.speed.y) this.settle();
  }

  /** Springs back from an overscroll. */
  private settle(): void {
    const from = this.offset;
    const to = this.inside(from);
    if (to.x !== from.x || to.y !== from.y)
      this.motion = { from, to, seconds: RETURN_SECONDS, time: 0, ease: eases.cubicOut };
  }

  private inside(offset: Point): Point {
    const max = this.maxOffset;
    return { x: clamp(offset.x, 0, max.x), y: clamp(offset.y, 0, max.y) };
  }

  /** Returns false if the content's `setPosition` rejected the move. */
  private place(offset: Point): boolean {
    const content = this.content!;
    const { x, y } = content;
    const corner = this.corner();
    content.setPosition(this.horizontal ? corner.x - offset.x : x, this.vertical ? corner.y + offset.y : y);
    return content.x !== x || content.y !== y;
  }

  /** The content's position at offset 0. */
  private corner(): Point {
    const { width, height, anchorX, anchorY, parent: window } = this.content!;
    return {
      x: anchorX * width - window!.anchorX * window!.width,
      y: (1 - window!.anchorY) * window!.height - (1 - anchorY) * height,
    };
  }
}
