import { clamp, engine, type Rect, type Size } from '#src/engine';
import { Motion } from '../motion/Motion';
import type { ComponentData } from '../packages/PackageData';
import { ScrollAxis } from './ScrollAxis';
import { scrollDefaults } from './scrollDefaults';
import { UiComponent } from '../objects/UiComponent';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { UiObject } from '../objects/UiObject';
import { uiTouch } from '../touch/UiTouch';

/** A finger that moved less may still click, though the content has followed it a little. */
const CLICK_SLACK = 12;
/** The overscroll distance from which a release fires a pull event. */
const PULL = 20;
const SECONDS = 0.3;

/** false jumps, true animates briefly, and a number animates for that many seconds. */
export type ScrollMotion = boolean | number;

export type ScrollDirection = NonNullable<ComponentData['scroll']>;

export interface ScrollSource {
  /** The content size; called whenever it may have changed. */
  measure(): Size;
  /** Called when the position changes, so that rows coming into view can be built. */
  scrolled?(): void;
}

/** Panes under one touch, innermost first; the first move settles which of them follows the finger. */
const rivals = new WeakMap<UiEvent, ScrollPane[]>();

/**
 * Scrolls what a component holds. Positions count from the upper left corner of the content, in units, and are kept
 * inside it. Setting one without motion ends a motion that runs. Fires on its component: `scroll` at every step,
 * `scrollEnd`, and `pullDownRelease` and `pullUpRelease` when let go past the start or the end.
 */
export class ScrollPane extends Motion {
  /** Whether fingers scroll; code always can. */
  touchEffect = true;

  private readonly h = new ScrollAxis();
  private readonly v = new ScrollAxis();
  private touchId = -1;
  private panes: ScrollPane[] = [];
  private held = false;
  private startX = 0;
  private startY = 0;
  private lastX = 0;
  private lastY = 0;

  constructor(
    readonly owner: UiComponent,
    direction: ScrollDirection,
    private readonly source: ScrollSource = { measure: () => extent(owner) },
  ) {
    super();
    this.direction = direction;
    owner.clips = owner.opaque = true;
    owner.on(UI_EVENT.SIZE_CHANGED, this.refresh, this);
  }

  /** For mice: moves the innermost pane at a place of the stage that has something left to show that way. */
  static turnWheel(x: number, y: number, degrees: number): void {
    for (let o = uiTouch.objectAt(x, engine.screen.size.height - y); o; o = o.parent) {
      const pane = o instanceof UiComponent ? o.scrollPane : null;
      if (!pane?.touchEffect) continue;
      pane.refresh();
      const axis = pane.v.enabled ? pane.v : pane.h;
      if (!axis.canFollow(-degrees)) continue;
      const to = axis.pos + degrees * scrollDefaults.step;
      return pane.scroll(axis, () => to);
    }
  }

  get direction(): ScrollDirection {
    return !this.h.enabled ? 'down' : this.v.enabled ? 'both' : 'right';
  }
  set direction(value: ScrollDirection) {
    this.h.enabled = value !== 'down';
    this.v.enabled = value !== 'right';
  }

  // ---- sizes ----

  get viewWidth(): number {
    return this.owner.width;
  }
  get viewHeight(): number {
    return this.owner.height;
  }
  get contentWidth(): number {
    return this.source.measure().width;
  }
  get contentHeight(): number {
    return this.source.measure().height;
  }

  /** Whether the content goes on past its ends and springs back. */
  get bounce(): boolean {
    return this.v.bounces;
  }
  set bounce(value: boolean) {
    this.h.bounces = this.v.bounces = value;
  }

  /** How far the start and the end can be pulled past, as shares of the view. */
  setOverscroll(start: number, end: number): void {
    this.h.over = [start, end];
    this.v.over = [start, end];
  }

  // ---- position ----

  get posX(): number {
    return this.h.pos;
  }
  set posX(value: number) {
    this.setPosX(value);
  }
  get posY(): number {
    return this.v.pos;
  }
  set posY(value: number) {
    this.setPosY(value);
  }
  /** As a share of the way from start to end. */
  get percX(): number {
    return share(this.h);
  }
  set percX(value: number) {
    this.setPercX(value);
  }
  get percY(): number {
    return share(this.v);
  }
  set percY(value: number) {
    this.setPercY(value);
  }

  setPosX(value: number, motion?: ScrollMotion): void {
    this.scroll(this.h, () => value, motion);
  }
  setPosY(value: number, motion?: ScrollMotion): void {
    this.scroll(this.v, () => value, motion);
  }
  setPercX(value: number, motion?: ScrollMotion): void {
    this.scroll(this.h, () => value * this.h.max, motion);
  }
  setPercY(value: number, motion?: ScrollMotion): void {
    this.scroll(this.v, () => value * this.v.max, motion);
  }

  scrollTop(motion?: ScrollMotion): void {
    this.setPosY(0, motion);
  }
  scrollBottom(motion?: ScrollMotion): void {
    this.setPercY(1, motion);
  }

  /** Moves no further than needed to show a part of the content, or brings it to the start of the view. */
  showPart(part: () => Rect, motion?: ScrollMotion, first = false): void {
    this.scroll(this.h, () => this.h.toShow(part().x, part().width, first), motion);
    this.scroll(this.v, () => this.v.toShow(part().y, part().height, first), motion);
  }

  scrollToView(child: UiObject, motion?: ScrollMotion, first = false): void {
    const part = () => {
      const r = child.rectTo(this.owner);
      return { ...r, x: r.x + this.posX, y: r.y + this.posY };
    };
    this.showPart(part, motion, first);
  }

  // ---- motion ----

  get dragging(): boolean {
    return this.held;
  }

  /** Every pane lets go of its finger and stands still, within its ends. */
  static stopAll(): void {
    for (const pane of Motion.filter(motion => motion instanceof ScrollPane) as ScrollPane[]) {
      pane.letGo();
      pane.setPosX(pane.posX);
      pane.setPosY(pane.posY);
      pane.kill();
    }
  }

  /** Ends every motion but the return from past an end; a finger keeps its hold. */
  override kill(): void {
    this.h.stop();
    this.v.stop();
    if (!this.held && !this.h.moving && !this.v.moving) this.end();
  }

  /** Call when the content or the view may have resized; clamps the position to the new range. */
  refresh(): void {
    const { width, height } = this.source.measure();
    const x = this.h.resize(this.owner.width, width);
    const y = this.v.resize(this.owner.height, height);
    if (x || y) this.tell();
  }

  /** Rows before the view have another length; what is in view stays in its place. */
  grow(x: number, y: number): void {
    this.h.grow(x);
    this.v.grow(y);
    this.owner.placeContainer();
  }

  advance(dt: number): void {
    this.refresh();
    if (this.held) {
      this.h.sample(dt);
      this.v.sample(dt);
      return;
    }
    if (this.touchId >= 0) return; // a finger rests on it
    const { pos: x } = this.h;
    const { pos: y } = this.v;
    const h = this.h.advance(dt);
    const v = this.v.advance(dt);
    if (!h && !v) this.end();
    if (x !== this.h.pos || y !== this.v.pos) this.tell();
    if (!this.running) this.owner.emit(UI_EVENT.SCROLL_END, this.owner);
  }

  dispose(): void {
    this.letGo();
    this.end();
  }

  private scroll(axis: ScrollAxis, to: () => number, motion: ScrollMotion = false): void {
    if (!axis.enabled) return;
    this.refresh();
    const seconds = motion === true ? SECONDS : +motion;
    // Rows built at the destination may differ from their estimated size, which moves the target.
    for (let tries = 0; tries < 5; tries++) {
      const before = axis.pos;
      axis.scrollTo(to, seconds);
      if (axis.pos === before) break;
      this.tell();
    }
    if (axis.moving) this.begin();
  }

  private tell(): void {
    this.owner.placeContainer();
    this.source.scrolled?.();
    this.owner.emit(UI_EVENT.SCROLL, this.owner);
  }

  // ---- touches ----

  /** What the component receives. */
  onTouch(event: UiEvent): void {
    if (event.type === UI_EVENT.TOUCH_BEGIN) this.onTouchBegin(event);
    else if (event.touchId !== this.touchId) return;
    else if (event.type === UI_EVENT.TOUCH_MOVE) this.onTouchMove(event);
    else if (event.type === UI_EVENT.TOUCH_END) this.onTouchEnd(event);
  }

  private onTouchBegin(event: UiEvent): void {
    const other = this.touchId >= 0 && this.touchId !== event.touchId;
    if (!this.touchEffect || (other && engine.input.touches.has(this.touchId))) return;
    this.letGo(); // the end of the last touch may have got lost
    this.refresh();
    event.capture(this.owner);
    this.touchId = event.touchId;
    this.panes = rivals.get(event) ?? [];
    this.panes.push(this);
    rivals.set(event, this.panes);
    this.startX = this.lastX = event.x;
    this.startY = this.lastY = event.y;
    if (this.h.fast || this.v.fast) uiTouch.cancelClick(event.touchId); // the finger only stops the list
    this.h.stop();
    this.v.stop();
  }

  private onTouchMove(event: UiEvent): void {
    if (!this.held && !uiTouch.draggingPane && !uiTouch.dragging)
      this.settle(event.x - this.startX, event.y - this.startY);
    if (this.held) this.follow(event);
    this.lastX = event.x;
    this.lastY = event.y;
  }

  private onTouchEnd(event: UiEvent): void {
    const { held } = this;
    this.letGo();
    if (!held && !this.h.moving && !this.v.moving) return;
    if (held) this.release(event);
    this.begin();
  }

  /** Which pane follows: the innermost that has something to show that way, else the innermost that scrolls that way. */
  private settle(dx: number, dy: number): void {
    const slack = scrollDefaults.sensitivity;
    if (Math.abs(dx) < slack && Math.abs(dy) < slack) return;
    const sideways = Math.abs(dx) > Math.abs(dy);
    const main = (pane: ScrollPane) => (sideways ? pane.h : pane.v);
    const panes = this.panes.filter(p => p.touchEffect && p.touchId === this.touchId);
    const first =
      panes.find(p => main(p).canFollow(sideways ? dx : dy)) ??
      panes.find(p => main(p).enabled) ??
      panes.find(p => Math.abs(sideways ? dy : dx) >= slack && (sideways ? p.v : p.h).enabled);
    first?.take();
  }

  /** Captures the touch for this pane. */
  take(): void {
    this.held = true;
    uiTouch.draggingPane = this;
    this.h.grab();
    this.v.grab();
    this.begin();
  }

  private follow(event: UiEvent): void {
    if (Math.hypot(event.x - this.startX, event.y - this.startY) >= CLICK_SLACK) uiTouch.cancelClick(this.touchId);
    // The pane or one of its ancestors may be scaled.
    const from = this.owner.globalToLocal(this.lastX, this.lastY);
    const to = this.owner.globalToLocal(event.x, event.y);
    const { pos: x } = this.h;
    const { pos: y } = this.v;
    this.h.pull(to.x - from.x);
    this.v.pull(to.y - from.y);
    if (x !== this.h.pos || y !== this.v.pos) this.tell();
  }

  private letGo(): void {
    if (uiTouch.draggingPane === this) uiTouch.draggingPane = null;
    this.touchId = -1;
    this.panes = [];
    this.held = false;
  }

  private release(event: UiEvent): void {
    if (this.h.fast || this.v.fast) uiTouch.cancelClick(event.touchId);
    const beyond = this.v.enabled ? this.v.beyond : this.h.beyond;
    if (beyond <= -PULL) this.owner.emit(UI_EVENT.PULL_DOWN_RELEASE, this.owner);
    else if (beyond >= PULL) this.owner.emit(UI_EVENT.PULL_UP_RELEASE, this.owner);
  }
}

const share = (axis: ScrollAxis) => (axis.max ? clamp(axis.pos / axis.max, 0, 1) : 0);

/** As far as the shown children reach. */
function extent(owner: UiComponent): Size {
  const size = { width: 0, height: 0 };
  for (const child of owner.children) {
    if (!child.node.active) continue;
    const x = child.x + (child.pivotAsAnchor ? -child.pivotX * child.width : 0);
    const y = child.y + (child.pivotAsAnchor ? -child.pivotY * child.height : 0);
    size.width = Math.max(size.width, x + child.width);
    size.height = Math.max(size.height, y + child.height);
  }
  return size;
}
