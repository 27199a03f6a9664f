import { Color, Emitter, engine, type NodeOwner, type Point, type Rect, SceneNode } from '#src/engine';
import { type ClickListener, Clicks } from '../touch/Clicks';
import { LongPress } from '../touch/LongPress';
import { uiTouch } from '../touch/UiTouch';
import type { ChildData, ChildProps, Relation } from '../packages/PackageData';
import type { PageSwitch } from '../layout/PageSwitch';
import { Relations } from '../layout/Relations';
import type { UiComponent } from './UiComponent';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { UiItem } from '../packages/UiPackage';

let nextId = 0;

/** What a touch found: an object, or a plain node that listens for touches itself. */
export type Hit = UiObject | SceneNode | null;

/**
 * The base of all UI objects. x runs right and y down from the parent's upper left corner. The object's scene node may
 * be attached elsewhere temporarily, such as to a skeleton's slot.
 */
export class UiObject extends Emitter implements NodeOwner {
  readonly id = ++nextId;
  readonly node: SceneNode;
  /** What this was built from, if it came from a package. */
  item: UiItem | null = null;
  parent: UiComponent | null = null;
  /** The object that displays this one without being its parent, such as a loader. */
  holder: UiObject | null = null;
  /**
   * The sibling group or picture that this object belongs to. Its movement, visibility, alpha and graying also apply
   * here.
   */
  group: UiObject | null = null;
  /** The objects whose group this is. */
  #members: UiObject[] | null = null;
  /** The name among the parent's children; the node has a separate name. */
  name = '';
  disposed = false;
  /** Free for the caller's own data. */
  tag: unknown = undefined;
  data: unknown = undefined;
  /** The scale that its layout gives it, whatever moves it just now. */
  laidScale = 1;
  /** Applies the parent's controller pages to this object. */
  pageSwitch: PageSwitch | null = null;
  /** The relations of others that follow this object. */
  readonly followers: Relations[] = [];

  #stake: string | number | undefined;
  #px = 0;
  #py = 0;
  #w = 0;
  #h = 0;
  /** Unrounded values; relations use these to avoid drift. */
  #rawW = 0;
  #rawH = 0;
  #pivX = 0;
  #pivY = 0;
  #anchored = false;
  #shown = true;
  #shownByPages = true;
  #shownByGroup = true;
  #alpha = 1;
  #groupAlpha = 1;
  #gray = false;
  #groupGray = false;
  #relations: Relations | null = null;
  #clicks: Clicks | null = null;
  #longPress: LongPress | null = null;

  /** Taps reach it; where off, they fall through to what lies below. */
  touchable = true;
  /** Follows the finger, within a rectangle of the parent's space if there is one. */
  draggable = false;
  dragBounds: Rect | null = null;

  constructor() {
    super();
    this.node = new SceneNode();
    this.node.owner = this;
    this.node.setAnchor(0, 1);
  }

  get url(): string {
    return this.item?.url ?? '';
  }

  /** The object's text, if it has one; labels and buttons pass it to their title. */
  get text(): string {
    return '';
  }
  set text(_value: string) {}

  /** Address of its picture, for kinds that have one. */
  get icon(): string {
    return '';
  }
  set icon(_value: string) {}

  // ---- hooks for classes ----

  /** Called after children, controllers and transitions are built, before the object is returned to the caller. */
  protected onConstruct(): void {}
  /** It became visible on the stage: first shown, or uncovered. */
  protected onEnable(): void {}
  protected onDisable(): void {}
  protected onSizeChanged(): void {}
  protected onDispose(): void {}

  // ---- place ----

  get x(): number {
    return this.#px;
  }
  set x(value: number) {
    this.setXY(value, this.#py);
  }
  get y(): number {
    return this.#py;
  }
  set y(value: number) {
    this.setXY(this.#px, value);
  }

  setXY(x: number, y: number): void {
    const dx = x - this.#px;
    const dy = y - this.#py;
    if (!dx && !dy) return;
    this.#px = x;
    this.#py = y;
    this.placeNode();
    if (this.#members) for (const member of this.#members) member.moveBy(dx, dy);
    this.tellFollowers();
    this.emit(UI_EVENT.POSITION_CHANGED);
  }

  /** Moves the object on behalf of its group or a relation, and shifts its page positions by the same amount. */
  moveBy(dx: number, dy: number): void {
    this.pageSwitch?.follow(dx, dy, 0, 0);
    this.setXY(this.#px + dx, this.#py + dy);
  }

  get width(): number {
    return this.#w;
  }
  set width(value: number) {
    this.setSize(value, this.#rawH);
  }
  get height(): number {
    return this.#h;
  }
  set height(value: number) {
    this.setSize(this.#rawW, value);
  }

  /** All changes of size pass here; the size shown is rounded up to whole units. */
  setSize(width: number, height: number): void {
    const dw = width - this.#rawW;
    const dh = height - this.#rawH;
    if (!dw && !dh) return;
    this.#rawW = width;
    this.#rawH = height;
    const w = Math.ceil(width - 1e-6);
    const h = Math.ceil(height - 1e-6);
    if (w !== this.#w || h !== this.#h) {
      this.#w = w;
      this.#h = h;
      this.node.setSize(w, h);
      this.placeNode();
    }
    if (this.#relations) {
      const [dx, dy] = this.#relations.shift(dw, dh);
      if (dx || dy) this.setXY(this.#px + dx, this.#py + dy);
    }
    this.onSizeChanged();
    this.tellFollowers();
    this.emit(UI_EVENT.SIZE_CHANGED);
  }

  get rawWidth(): number {
    return this.#rawW;
  }
  get rawHeight(): number {
    return this.#rawH;
  }

  get pivotX(): number {
    return this.#pivX;
  }
  get pivotY(): number {
    return this.#pivY;
  }
  get pivotAsAnchor(): boolean {
    return this.#anchored;
  }
  /** The point that x and y name, as shares of the size. */
  get anchorX(): number {
    return this.#anchored ? this.#pivX : 0;
  }
  get anchorY(): number {
    return this.#anchored ? this.#pivY : 0;
  }

  /** Shares of the size around which the object turns and scales; as anchor, x and y name that point. */
  setPivot(x: number, y: number, asAnchor = false): void {
    this.#pivX = x;
    this.#pivY = y;
    this.#anchored = asAnchor;
    this.node.setAnchor(x, 1 - y);
    this.placeNode();
  }

  get scaleX(): number {
    return this.node.scaleX;
  }
  set scaleX(value: number) {
    this.node.scaleX = value;
  }
  get scaleY(): number {
    return this.node.scaleY;
  }
  set scaleY(value: number) {
    this.node.scaleY = value;
  }
  setScale(x: number, y = x): void {
    this.node.setScale(x, y);
  }

  /** Degrees, clockwise. */
  get rotation(): number {
    return -this.node.angle;
  }
  set rotation(value: number) {
    this.node.angle = -value;
  }

  /** Puts it in the middle of the parent; with `keep` it stays there when the parent's size changes. */
  center(keep = false): void {
    const parent = this.parent;
    if (!parent) return;
    const { width, height } = this;
    this.setXY((parent.width - width) / 2 + this.anchorX * width, (parent.height - height) / 2 + this.anchorY * height);
    if (keep) this.addRelation(parent, 'center-center', 'middle-middle');
  }

  protected placeNode(): void {
    const toPivotX = this.#anchored ? 0 : this.#pivX * this.#w;
    const toPivotY = this.#anchored ? 0 : this.#pivY * this.#h;
    this.node.setPosition(this.#px + toPivotX, -(this.#py + toPivotY));
  }

  // ---- relations ----

  /** Follows the target when that moves or changes its size. */
  addRelation(target: UiObject, ...relations: Relation[]): void {
    (this.#relations ??= new Relations(this)).add(target, relations);
  }
  /** Without relations named, all to that target. */
  removeRelation(target: UiObject, ...relations: Relation[]): void {
    this.#relations?.remove(target, relations);
  }
  clearRelations(): void {
    this.#relations?.clear();
  }

  /** For relations: sets the computed upper left corner and size. */
  takeBox(left: number, top: number, width: number, height: number): void {
    const x = left + this.anchorX * width;
    const y = top + this.anchorY * height;
    this.pageSwitch?.follow(x - this.#px, y - this.#py, width - this.#rawW, height - this.#rawH);
    this.setSize(width, height);
    this.setXY(x, y);
  }

  private tellFollowers(): void {
    if (this.followers.length) (this.#relations ??= new Relations(this)).tell(this.followers.slice());
  }

  // ---- look ----

  get visible(): boolean {
    return this.#shown;
  }
  set visible(value: boolean) {
    this.#shown = value;
    this.refreshVisible();
  }

  /** Pages and groups can hide an object independently of `visible`; it shows only if none of them hides it. */
  showByPages(value: boolean): void {
    this.#shownByPages = value;
    this.refreshVisible();
  }
  private showByGroup(value: boolean): void {
    this.#shownByGroup = value;
    this.refreshVisible();
  }

  /** It and all its ancestors are visible, and it is on the stage. */
  get onStage(): boolean {
    return this.node.activeInTree;
  }

  get alpha(): number {
    return this.#alpha;
  }
  set alpha(value: number) {
    this.#alpha = value;
    this.refreshLook();
  }

  /** Affects only the appearance: a grayed button still takes taps. */
  get grayed(): boolean {
    return this.#gray;
  }
  set grayed(value: boolean) {
    this.#gray = value;
    this.refreshLook();
  }

  private lookByGroup(alpha: number, gray: boolean): void {
    this.#groupAlpha = alpha;
    this.#groupGray = gray;
    this.refreshLook();
  }

  /** Colours the object's own picture or text. */
  get color(): Color {
    return this.node.color;
  }
  set color(value: Color) {
    this.node.color = value;
  }

  protected refreshVisible(): void {
    this.node.active = this.#shown && this.#shownByPages && this.#shownByGroup;
    if (this.#members) for (const member of this.#members) member.showByGroup(this.node.active);
  }

  protected refreshLook(): void {
    this.node.opacity = this.#alpha * this.#groupAlpha;
    this.node.grayed = this.#gray || this.#groupGray;
    if (this.#members) for (const member of this.#members) member.lookByGroup(this.node.opacity, this.node.grayed);
  }

  /** Adds the other object to this one's group. */
  carry(member: UiObject): void {
    member.leaveGroup();
    member.group = this;
    (this.#members ??= []).push(member);
    member.showByGroup(this.node.active);
    member.lookByGroup(this.node.opacity, this.node.grayed);
  }

  leaveGroup(): void {
    const { group } = this;
    if (!group) return;
    group.#members = group.#members!.filter(member => member !== this);
    this.group = null;
    this.showByGroup(true);
    this.lookByGroup(1, false);
  }

  // ---- what packages set ----

  /** For the builder: applies this child's layout data, except what depends on its siblings. */
  setupChild(data: ChildData): void {
    this.applyProps(data);
  }

  /** Applies properties from a layout or a page; subclasses add their own. */
  applyProps(p: ChildProps): void {
    if (p.w !== undefined || p.h !== undefined) this.setSize(p.w ?? this.#rawW, p.h ?? this.#rawH);
    if (p.x !== undefined || p.y !== undefined) this.setXY(p.x ?? this.#px, p.y ?? this.#py);
    if (p.scale !== undefined) {
      const [x, y] = typeof p.scale === 'number' ? [p.scale, p.scale] : p.scale;
      this.setScale(x, y);
      this.laidScale = Math.abs(y);
    }
    if (p.rotation !== undefined) this.rotation = p.rotation;
    if (p.alpha !== undefined) this.alpha = p.alpha;
    if (p.color !== undefined) this.color = Color.hex(p.color);
    if (p.gray !== undefined) this.grayed = !!p.gray;
    if (p.touch !== undefined) this.touchable = !!p.touch;
  }

  readProps(): ChildProps {
    return {
      x: this.#px,
      y: this.#py,
      w: this.#rawW,
      h: this.#rawH,
      scale: [this.scaleX, this.scaleY],
      rotation: this.rotation,
      alpha: this.#alpha,
      color: this.color.toHex(),
      gray: this.#gray ? 1 : 0,
      touch: this.touchable ? 1 : 0,
    };
  }

  // ---- points ----

  /** From the object's space to the root's. */
  localToGlobal(x = 0, y = 0): Point {
    const p = this.node.toWorld(x - this.#pivX * this.#w, this.#pivY * this.#h - y);
    return { x: p.x, y: engine.screen.size.height - p.y };
  }

  globalToLocal(x: number, y: number): Point {
    const p = this.node.toLocal(x, engine.screen.size.height - y);
    return { x: p.x + this.#pivX * this.#w, y: this.#pivY * this.#h - p.y };
  }

  /** This object's rectangle in the space of another, or of the root; upright, around all corners. */
  rectTo(other: UiObject | null): Rect {
    const corners = [
      this.localToGlobal(0, 0),
      this.localToGlobal(this.#w, 0),
      this.localToGlobal(0, this.#h),
      this.localToGlobal(this.#w, this.#h),
    ];
    const points = other ? corners.map(p => other.globalToLocal(p.x, p.y)) : corners;
    const [xs, ys] = [points.map(p => p.x), points.map(p => p.y)];
    const left = Math.min(...xs);
    const top = Math.min(...ys);
    return { x: left, y: top, width: Math.max(...xs) - left, height: Math.max(...ys) - top };
  }

  /** Hit-tests a point in the object's own space. */
  hitTest(x: number, y: number): Hit {
    return this.covers(x, y) ? this : null;
  }

  /** Whether it has touch listeners; without any, pictures and texts let touches through. */
  protected get heedsTouches(): boolean {
    return this.has(UI_EVENT.CLICK) || this.has(UI_EVENT.TOUCH_BEGIN) || this.draggable;
  }

  /** The question that a tap on it answers. When that changes, the next tap goes nowhere for a moment. */
  set stake(value: string | number) {
    if (this.#stake !== undefined && value !== this.#stake) uiTouch.changed(this, true);
    this.#stake = value;
  }

  /** What a button says, without prices and counts. */
  get words(): string {
    return '';
  }

  /** Whether taps in it are meant for it, unless something inside it takes them. */
  get takesClicks(): boolean {
    return this.has(UI_EVENT.CLICK) || !!this.parent?.hasRows;
  }

  protected covers(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.#w && y < this.#h;
  }

  // ---- events ----

  /** Listens for taps. With an interval, taps sooner after the last accepted one do not count. */
  onClick(listener: ClickListener, target?: unknown, minIntervalMs = 0, hookArg?: unknown, skipHook = false): void {
    (this.#clicks ??= new Clicks(this)).add(listener, target, minIntervalMs, hookArg, skipHook);
  }
  /** Replaces all listeners for taps: for the buttons of rows, which are drawn again and again. */
  setClick(...args: Parameters<UiObject['onClick']>): void {
    this.clearClick();
    this.onClick(...args);
  }
  offClick(listener: ClickListener, target?: unknown): void {
    this.#clicks?.remove(listener, target);
  }
  clearClick(): void {
    if (this.#clicks) this.#clicks.clear();
    else this.off(UI_EVENT.CLICK);
  }

  /** Calls back when a finger was held still on the object for a second; letting it go is then no click. */
  onLongPress<A extends unknown[]>(callback: (...args: A) => void, thisArg?: unknown, ...args: A): void {
    (this.#longPress ??= new LongPress(this)).listen(() => callback.apply(thisArg, args));
  }
  stopLongPressTimer(): void {
    this.#longPress?.stop();
  }
  /** Whether the current or last touch triggered a long press. */
  get bLongPressCall(): boolean {
    return !!this.#longPress?.called;
  }

  /** The next object that an event bubbles to. */
  get above(): UiObject | null {
    return this.parent ?? this.holder;
  }

  /** Whether it is that object or lies in it. */
  isWithin(holder: UiObject): boolean {
    return this === holder || !!this.above?.isWithin(holder);
  }

  /** Fires an event here and on each ancestor until one stops it. */
  bubble(event: UiEvent, except: readonly UiObject[] = []): void {
    for (let o: UiObject | null = this; o && !event.stopped; o = o.above) if (!except.includes(o)) o.receive(event);
  }

  /** Built-in event handling for subclasses; it is unaffected by listeners that screens add or clear. */
  receive(event: UiEvent): void {
    event.sender = this;
    this.emit(event.type, event);
  }

  // ---- life ----

  /** For the builder: called after all package data has been applied. */
  construct(): void {
    this.onConstruct();
  }

  /** Takes it off its parent; it stays alive and may be shown again. */
  removeFromParent(): void {
    this.parent?.removeChild(this);
  }

  dispose(): void {
    if (this.disposed) return;
    this.removeFromParent();
    this.disposed = true;
    this.onDispose();
    this.#longPress?.stop();
    this.clearRelations();
    for (const one of this.followers.slice()) one.remove(this, []);
    for (const member of this.#members ?? []) member.leaveGroup();
    this.offAll();
    this.node.destroy();
  }

  /** Whether its node is attached to something other than its parent, such as a skeleton. */
  get isGuest(): boolean {
    return !!this.parent && this.node.parent !== this.parent.container;
  }

  onNodeActive(active: boolean): void {
    if (active) this.onEnable();
    else this.onDisable();
  }
}
