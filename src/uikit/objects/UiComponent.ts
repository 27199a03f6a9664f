import { contains, log, type Rect, SceneNode } from '#src/engine';
import type { ChildData, ComponentData } from '../packages/PackageData';
import type { ScrollPane } from '../lists/ScrollPane';
import type { Transition } from '../motion/Transition';
import type { UiController } from '../layout/UiController';
import type { UiEvent } from '../UiEvent';
import { type Hit, UiObject } from './UiObject';
import { UiTween } from '../motion/UiTween';

/** A scratch buffer for `rebuildOrder`. */
const order: SceneNode[] = [];

/** An object that holds others. Children lie in their order, the last on top. */
export class UiComponent extends UiObject {
  /** May be sorted in place; call `rebuildOrder` afterwards. */
  readonly children: UiObject[] = [];
  readonly transitions: Transition[] = [];
  readonly controllers: UiController[] = [];
  /** Holds the children's nodes; its origin is the component's upper left corner. Plain nodes may join them. */
  readonly container = new SceneNode();
  /** Set for components that can scroll. */
  scrollPane: ScrollPane | null = null;
  /** Taps on its empty area stop here. */
  opaque = false;
  /** A hit area in the component's space. When set, the children are not hit-tested. */
  hitArea: Rect | null = null;

  #clips = false;
  #mask: UiObject | null = null;
  #inverted = false;

  constructor() {
    super();
    this.container.setAnchor(0, 1);
    this.node.addChild(this.container);
  }

  // ---- children ----

  get numChildren(): number {
    return this.children.length;
  }

  addChild<T extends UiObject>(child: T): T {
    return this.addChildAt(child, this.children.length);
  }

  /** An index outside the range counts as the nearest inside it. */
  addChildAt<T extends UiObject>(child: T, index: number): T {
    if (child.parent === this) {
      this.setChildIndex(child, index);
      if (child.node.parent !== this.container) this.placeChildNode(child, this.getChildIndex(child)); // its node was attached elsewhere
      return child;
    }
    child.removeFromParent();
    const at = Math.max(0, Math.min(index, this.children.length));
    this.children.splice(at, 0, child);
    child.parent = this;
    this.placeChildNode(child, at);
    this.onChildrenChanged();
    return child;
  }

  removeChild(child: UiObject, dispose = false): void {
    const index = this.children.indexOf(child);
    if (index >= 0) this.removeChildAt(index, dispose);
  }

  removeChildAt(index: number, dispose = false): UiObject | undefined {
    const child = this.children[index];
    if (!child) return undefined;
    this.children.splice(index, 1);
    child.parent = null;
    child.leaveGroup();
    child.node.removeFromParent();
    UiTween.killOf(child);
    this.onChildrenChanged();
    if (dispose) child.dispose();
    return child;
  }

  removeChildren(dispose = false): void {
    for (let i = this.children.length - 1; i >= 0; i--) this.removeChildAt(i, dispose);
  }

  getChildAt(index: number): UiObject | undefined {
    return this.children[index];
  }

  getChild(name: string): UiObject | undefined {
    return this.children.find(c => c.name === name);
  }

  getChildIndex(child: UiObject): number {
    return this.children.indexOf(child);
  }

  setChildIndex(child: UiObject, index: number): void {
    const from = this.children.indexOf(child);
    const to = Math.max(0, Math.min(index, this.children.length - 1));
    if (from < 0 || from === to) return;
    this.children.splice(from, 1);
    this.children.splice(to, 0, child);
    if (child.node.parent === this.container) this.placeChildNode(child, to);
    this.onChildrenChanged();
  }

  swapChildren(a: UiObject, b: UiObject): void {
    const i = this.children.indexOf(a);
    const j = this.children.indexOf(b);
    if (i < 0 || j < 0) return;
    this.setChildIndex(a, j);
    this.setChildIndex(b, i);
  }

  /** Draws the children in the order their list has now. Cheap enough for every frame. */
  rebuildOrder(): void {
    const { children, container } = this;
    let next = 0;
    order.length = 0;
    for (const node of container.children) {
      if (!(node.owner instanceof UiObject) || node.owner.parent !== this) {
        order.push(node);
        continue;
      }
      while (children[next]!.node.parent !== container) next++;
      order.push(children[next++]!.node);
    }
    container.setChildOrder(order);
  }

  /** Called when the children or their order change. */
  protected onChildrenChanged(): void {}

  getTransition(name: string): Transition | undefined {
    return this.transitions.find(t => t.name === name);
  }

  override onNodeActive(active: boolean): void {
    super.onNodeActive(active);
    for (const transition of this.transitions) transition.onShown(active);
  }

  // ---- what of it shows ----

  /** Uses this child as the mask of the others, optionally inverted. The mask is no longer drawn itself. */
  get mask(): UiObject | null {
    return this.#mask;
  }
  setMask(mask: UiObject | null, inverted = false): void {
    this.#mask = mask;
    this.#inverted = inverted;
    this.container.setMask(mask?.node ?? null, inverted);
  }

  // ---- what packages set ----

  /** For the builder: applies the component's own data after its children exist. */
  setup(data: ComponentData): void {
    if (data.mask !== undefined) this.setMask(this.children[data.mask] ?? null, !!data.inverted);
  }

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    for (const [name, page] of Object.entries(data.pages ?? {})) {
      const controller = this.getController(name);
      if (controller) controller.selectedPage = page;
      else log.error(`${this.item?.name} has no pages ${name}`);
    }
  }

  // ---- pages ----

  getController(name: string): UiController | undefined {
    return this.controllers.find(c => c.name === name);
  }

  /** Lets the children follow a new page. */
  applyPages(_controller: UiController): void {
    for (const child of this.children) child.pageSwitch?.refresh();
  }

  /** Shows the children, and lets touches reach them, only inside the component's bounds. */
  get clips(): boolean {
    return this.#clips;
  }
  set clips(value: boolean) {
    this.#clips = value;
    this.placeClip();
  }

  // ---- touches ----

  override hitTest(x: number, y: number): Hit {
    const { container, pivotX, pivotY, width, height } = this;
    const p = container.fromParent(x - pivotX * width, pivotY * height - y);
    const mask = this.#mask?.node;
    const inMask = mask?.fromParent(p.x, p.y);
    if (inMask && mask!.covers(inMask.x, inMask.y) === this.#inverted) return null;
    if (this.hitArea) return this.covers(x, y) ? this : null;
    if (this.#clips && !super.covers(x, y)) return null;
    for (let i = container.children.length - 1; i >= 0; i--) {
      const node = container.children[i]!;
      if (!node.active || node === mask) continue;
      const { owner } = node;
      const hit = owner instanceof UiObject ? hitObject(owner, p.x, p.y) : hitNode(node, p.x, p.y);
      if (hit) return hit;
    }
    return this.opaque && this.covers(x, y) ? this : null;
  }

  /** Whether its children are there to be chosen. */
  get hasRows(): boolean {
    return false;
  }

  override receive(event: UiEvent): void {
    this.scrollPane?.onTouch(event);
    super.receive(event);
  }

  protected override covers(x: number, y: number): boolean {
    const area = this.hitArea;
    return area ? contains(area, x, y) : super.covers(x, y);
  }

  // ---- life ----

  protected override placeNode(): void {
    super.placeNode();
    if (!this.container) return;
    this.placeContainer();
    this.container.setSize(this.width, this.height);
    if (this.#clips) this.placeClip();
  }

  private placeClip(): void {
    const { node, width, height } = this;
    const rect = { x: -this.pivotX * width, y: (this.pivotY - 1) * height, width, height };
    const old = node.clip;
    if (!this.#clips) node.setClip(null);
    else if (old?.x !== rect.x || old.y !== rect.y || old.width !== width || old.height !== height) node.setClip(rect);
  }

  /** The children's space begins at the upper left corner, or where scrolling has taken it. */
  placeContainer(): void {
    const { scrollPane: pane } = this;
    this.container.setPosition(
      -this.pivotX * this.width - (pane?.posX ?? 0),
      this.pivotY * this.height + (pane?.posY ?? 0),
    );
  }

  override dispose(): void {
    if (this.disposed) return;
    this.scrollPane?.dispose();
    for (const transition of this.transitions) transition.stop(false);
    for (const child of this.children.slice().reverse()) child.dispose();
    super.dispose();
  }

  /** Behind the node of the next child above, so that plain nodes in between keep their places. */
  private placeChildNode(child: UiObject, index: number): void {
    const above = this.children.slice(index + 1).find(c => c.node.parent === this.container);
    if (above) {
      const at = this.container.children.indexOf(above.node);
      const own = this.container.children.indexOf(child.node);
      this.container.insertChild(child.node, own >= 0 && own < at ? at - 1 : at);
    } else this.container.addChild(child.node);
  }
}

function hitObject(object: UiObject, x: number, y: number): Hit {
  if (!object.touchable) return null;
  const p = object.node.fromParent(x, y);
  return object.hitTest(p.x + object.pivotX * object.width, object.pivotY * object.height - p.y);
}

/** The topmost node in this branch that listens for touches itself. */
function hitNode(node: SceneNode, x: number, y: number): SceneNode | null {
  if (!node.active) return null;
  const p = node.fromParent(x, y);
  for (let i = node.children.length - 1; i >= 0; i--) {
    const hit = hitNode(node.children[i]!, p.x, p.y);
    if (hit) return hit;
  }
  return node.hearsTouches && node.covers(p.x, p.y) ? node : null;
}
