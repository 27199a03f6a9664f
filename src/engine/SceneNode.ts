import type { Action } from './actions/Action';
import { type Component, type ComponentClass, componentByName } from './Component';
import { Color } from './Color';
import { Emitter } from './Emitter';
import { engine } from './engine';
import { log } from './log';
import { type Point, RAD, type Rect } from './math';
import { NodeView } from './render/NodeView';
import { TOUCH_TYPES, type TouchType } from './TouchInput';

/** The object that wraps a node, such as a toolkit object. It is notified when the node is shown or hidden. */
export interface NodeOwner {
  onNodeActive(active: boolean): void;
  /** True while the node is attached to a foreign parent; it then survives when that parent is destroyed. */
  readonly isGuest?: boolean;
}

/**
 * A place in the scene. x runs right and y up from the parent's origin; the node's rectangle lies around its
 * anchor. Events: `size`, `anchor`, `color`, `position`, the four touch events, and any custom one.
 */
export class SceneNode extends Emitter {
  /** Nodes not yet destroyed, for leak hunting. */
  static alive = 0;

  readonly view = new NodeView();
  readonly children: SceneNode[] = [];
  readonly components: Component[] = [];
  parent: SceneNode | null = null;
  owner: NodeOwner | null = null;
  isValid = true;
  /** Active together with all ancestors up to the scene's root. */
  activeInTree = false;
  /** Children are sorted by this number, then by insertion order. */
  order = 0;
  /**
   * When false, a touch on this node also reaches the nodes below it, and a scroller here passes it on to its parents.
   */
  swallowTouches = true;

  private px = 0;
  private py = 0;
  private sx = 1;
  private sy = 1;
  private turn = 0;
  private w = 0;
  private h = 0;
  private ax = 0.5;
  private ay = 0.5;
  private tint = Color.WHITE;
  private fade = 1;
  private switchedOn = true;
  private gray = false;
  private cut: Rect | null = null;
  private mask: SceneNode | null = null;
  /** The node that uses this one as its mask. */
  private masked: SceneNode | null = null;

  constructor(public name = '') {
    super();
    SceneNode.alive++;
  }

  // ---- place ----

  get x(): number {
    return this.px;
  }
  set x(value: number) {
    this.setPosition(value, this.py);
  }
  get y(): number {
    return this.py;
  }
  set y(value: number) {
    this.setPosition(this.px, value);
  }

  /** Every position change goes through here; callers may wrap it to reject positions. */
  setPosition(x: number, y: number): void {
    if (x === this.px && y === this.py) return;
    this.px = x;
    this.py = y;
    this.view.position.set(x, -y);
    if (this.has('position')) this.emit('position'); // most nodes have no listeners, and many move in every frame
  }

  get scaleX(): number {
    return this.sx;
  }
  set scaleX(value: number) {
    this.setScale(value, this.sy);
  }
  get scaleY(): number {
    return this.sy;
  }
  set scaleY(value: number) {
    this.setScale(this.sx, value);
  }
  setScale(x: number, y = x): void {
    if (x === this.sx && y === this.sy) return;
    this.sx = x;
    this.sy = y;
    this.view.scale.set(x, y);
  }

  /** Degrees, counter-clockwise. */
  get angle(): number {
    return this.turn;
  }
  set angle(value: number) {
    this.turn = value;
    this.view.rotation = -value * RAD;
  }

  // ---- rectangle ----

  get width(): number {
    return this.w;
  }
  set width(value: number) {
    this.setSize(value, this.h);
  }
  get height(): number {
    return this.h;
  }
  set height(value: number) {
    this.setSize(this.w, value);
  }
  setSize(width: number, height: number): void {
    if (width === this.w && height === this.h) return;
    this.w = width;
    this.h = height;
    for (const component of this.components) component.onRect?.();
    this.emit('size');
  }

  get anchorX(): number {
    return this.ax;
  }
  get anchorY(): number {
    return this.ay;
  }
  setAnchor(x: number, y: number): void {
    if (x === this.ax && y === this.ay) return;
    this.ax = x;
    this.ay = y;
    for (const component of this.components) component.onRect?.();
    this.emit('anchor');
  }

  // ---- look ----

  /** Colours the node's own picture, not its children. */
  get color(): Color {
    return this.tint;
  }
  set color(value: Color) {
    if (value.equals(this.tint)) return;
    this.tint = value;
    this.view.setColor(value);
    this.emit('color');
  }

  /** From 0 to 1; also applies to the children. */
  get opacity(): number {
    return this.fade;
  }
  set opacity(value: number) {
    this.fade = value;
    this.view.alpha = value;
  }

  /** Drawn in grayscale, children included. */
  get grayed(): boolean {
    return this.gray;
  }
  set grayed(value: boolean) {
    if (value === this.gray) return;
    this.gray = value;
    this.passGray(!!this.parent?.view.grayed);
  }

  /** Stops drawing the node and its children, while their components keep running. */
  set drawn(value: boolean) {
    this.view.renderable = value;
  }
  get drawn(): boolean {
    return this.view.renderable;
  }

  /** Clips the node and its children to a rectangle in local space; null disables clipping. */
  get clip(): Rect | null {
    return this.cut;
  }
  setClip(rect: Rect | null): void {
    this.cut = rect;
    this.view.setClip(rect && { x: rect.x, y: -rect.y - rect.height, width: rect.width, height: rect.height });
  }

  /**
   * Masks the node and its children with another node's picture, optionally inverted. The mask node is no longer
   * drawn. It may be anywhere in the scene, preferably next to the masked node.
   */
  setMask(mask: SceneNode | null, inverted = false): void {
    if (this.mask) this.mask.masked = null;
    mask?.masked?.setMask(null);
    this.mask = mask;
    if (mask) mask.masked = this;
    this.view.setShape(mask?.view ?? null, inverted);
  }

  get active(): boolean {
    return this.switchedOn;
  }
  set active(value: boolean) {
    if (value === this.switchedOn) return;
    this.switchedOn = value;
    this.view.visible = value;
    this.passActive(!!this.parent?.activeInTree);
  }

  // ---- tree ----

  addChild(child: SceneNode, order = child.order): void {
    child.order = order;
    let index = this.children.length;
    while (index > 0 && this.children[index - 1]!.order > order && this.children[index - 1] !== child) index--;
    this.insertChild(child, index);
  }

  /** Inserts a child at an index, ignoring its order number. An existing child is moved. */
  insertChild(child: SceneNode, index: number): void {
    if (child.parent === this) {
      const from = this.children.indexOf(child);
      const to = Math.min(index, this.children.length - 1);
      if (from === to) return;
      this.children.splice(from, 1);
      this.children.splice(to, 0, child);
      this.view.setChildIndex(child.view, to);
      return;
    }
    child.removeFromParent();
    const at = Math.min(index, this.children.length);
    this.children.splice(at, 0, child);
    this.view.addChildAt(child.view, at);
    child.parent = this;
    child.passGray(this.view.grayed);
    child.passActive(this.activeInTree);
  }

  /** Reorders all children in one call, for lists that are sorted by depth every frame. */
  setChildOrder(sorted: readonly SceneNode[]): void {
    let same = true;
    for (let i = 0; i < sorted.length; i++) {
      if (this.children[i] === sorted[i]) continue;
      same = false;
      this.children[i] = sorted[i]!;
      this.view.children[i] = sorted[i]!.view;
    }
    if (!same) this.view.structureChanged();
  }

  removeFromParent(): void {
    const parent = this.parent;
    if (!parent) return;
    parent.children.splice(parent.children.indexOf(this), 1);
    parent.view.removeChild(this.view);
    this.parent = null;
    this.passGray(false);
    this.passActive(false);
  }

  removeAllChildren(): void {
    for (const child of this.children.slice()) child.removeFromParent();
  }

  isInside(ancestor: SceneNode): boolean {
    let node: SceneNode | null = this;
    while (node && node !== ancestor) node = node.parent;
    return !!node;
  }

  child(name: string): SceneNode | undefined {
    return this.children.find(c => c.name === name);
  }

  destroy(): void {
    if (!this.isValid) return;
    this.removeFromParent();
    this.isValid = false;
    SceneNode.alive--;
    this.masked?.setMask(null);
    this.setMask(null);
    for (const component of this.components.slice()) this.removeComponent(component);
    for (const child of this.children.slice()) {
      if (child.owner?.isGuest) child.removeFromParent();
      else child.destroy();
    }
    this.offAll();
    this.owner = null;
    this.view.destroy();
  }

  // ---- components ----

  addComponent<T extends Component>(cls: ComponentClass<T>): T;
  addComponent(name: string): Component | null;
  addComponent(which: ComponentClass | string): Component | null {
    const cls = typeof which === 'string' ? componentByName(which) : which;
    if (!cls) {
      log.error(`no component ${which as string}`);
      return null;
    }
    const component = new cls();
    component.node = this;
    this.components.push(component);
    component.onLoad?.();
    this.refreshComponent(component);
    return component;
  }

  // Also accepts an abstract base class, and then matches any subclass.
  getComponent<T extends Component>(cls: abstract new () => T): T | undefined {
    return this.components.find((c): c is T => c instanceof cls);
  }

  removeComponent(component: Component): void {
    const i = this.components.indexOf(component);
    if (i < 0) return;
    this.components.splice(i, 1);
    this.switchComponent(component, false);
    component.destroyed = true;
    component.onDestroy?.();
  }

  /** Called when a component is enabled or disabled, or the node's visibility changes. */
  refreshComponent(component: Component): void {
    this.switchComponent(component, component.enabled && this.activeInTree && !component.destroyed);
  }

  private switchComponent(component: Component, running: boolean): void {
    if (component.running === running) return;
    component.running = running;
    engine.frame.watch(component, running);
    if (running) component.onEnable?.();
    else component.onDisable?.();
  }

  // ---- actions ----

  runAction(action: Action): void {
    engine.actions.run(this, action);
  }

  stopAllActions(): void {
    engine.actions.stopAll(this);
  }

  // ---- points ----

  /** From this node's space to the scene's: right and up from the lower left corner of the stage. */
  toWorld(x: number, y: number): Point {
    let node: SceneNode | null = this;
    while (node) {
      const r = node.turn * RAD;
      const cos = Math.cos(r);
      const sin = Math.sin(r);
      const a = x * node.sx;
      const b = y * node.sy;
      x = a * cos - b * sin + node.px;
      y = a * sin + b * cos + node.py;
      node = node.parent;
    }
    return { x, y };
  }

  toLocal(x: number, y: number): Point {
    const p = this.parent ? this.parent.toLocal(x, y) : { x, y };
    return this.fromParent(p.x, p.y);
  }

  /** Converts a point from the parent's space to this node's. */
  fromParent(x: number, y: number): Point {
    const r = -this.turn * RAD;
    const cos = Math.cos(r);
    const sin = Math.sin(r);
    const a = x - this.px;
    const b = y - this.py;
    return { x: (a * cos - b * sin) / (this.sx || 1e-9), y: (a * sin + b * cos) / (this.sy || 1e-9) };
  }

  /** Whether a place in the node's space lies in its rectangle. */
  covers(x: number, y: number): boolean {
    const left = x + this.ax * this.w;
    const up = y + this.ay * this.h;
    return left >= 0 && up >= 0 && left < this.w && up < this.h;
  }

  containsWorld(x: number, y: number): boolean {
    const p = this.toLocal(x, y);
    return this.covers(p.x, p.y);
  }

  /** Whether the node has a touch listener. */
  get hearsTouches(): boolean {
    return TOUCH_TYPES.some(type => this.has(type));
  }

  // ---- passing things down ----

  protected override onListening(type: string, _listening: boolean): void {
    if (TOUCH_TYPES.includes(type as TouchType)) engine.input.watch(this, this.hearsTouches);
  }

  /** Only for the root, which has no parent to inherit its active state from. */
  enterTree(inTree: boolean): void {
    this.passActive(inTree);
  }

  private passActive(parentActive: boolean): void {
    const active = parentActive && this.switchedOn && this.isValid;
    if (active === this.activeInTree) return;
    this.activeInTree = active;
    for (const component of this.components.slice()) this.refreshComponent(component);
    this.owner?.onNodeActive(active);
    for (const child of this.children.slice()) if (child.parent === this) child.passActive(this.activeInTree);
  }

  private passGray(parentGray: boolean): void {
    const gray = parentGray || this.gray;
    if (gray === this.view.grayed) return;
    this.view.setGrayed(gray);
    for (const child of this.children) child.passGray(gray);
  }
}
