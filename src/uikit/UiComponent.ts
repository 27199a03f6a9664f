import { SceneNode } from '../engine';
import type { Transition } from './Transition';
import { UiObject } from './UiObject';
import { UiTween } from './UiTween';

/** An object that holds others. Children lie in their order, the last on top. */
export class UiComponent extends UiObject {
  /** May be sorted in place; call `rebuildOrder` afterwards. */
  readonly children: UiObject[] = [];
  readonly transitions: Transition[] = [];
  /** Holds the children's nodes; its origin is the component's upper left corner. Plain nodes may join them. */
  readonly container = new SceneNode();

  constructor() {
    super();
    this.container.setAnchor(0, 1);
    this.node.addChild(this.container);
  }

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
    this.placeChildNode(child, to);
    this.onChildrenChanged();
  }

  swapChildren(a: UiObject, b: UiObject): void {
    const i = this.children.indexOf(a);
    const j = this.children.indexOf(b);
    if (i < 0 || j < 0) return;
    this.setChildIndex(a, j);
    this.setChildIndex(b, i);
  }

  /** Draws the children in the order their list has now. */
  rebuildOrder(): void {
    const mine = new Set(this.children.map(c => c.node));
    const sorted = this.children.filter(c => c.node.parent === this.container).map(c => c.node);
    let next = 0;
    this.container.setChildOrder(this.container.children.map(n => (mine.has(n) ? sorted[next++]! : n)));
  }

  /** The list of children, or their order, is another now. */
  protected onChildrenChanged(): void {}

  getTransition(name: string): Transition | undefined {
    return this.transitions.find(t => t.name === name);
  }

  override onNodeActive(active: boolean): void {
    super.onNodeActive(active);
    for (const transition of this.transitions) transition.onShown(active);
  }

  protected override placeNode(): void {
    super.placeNode();
    this.container?.setPosition(-this.pivotX * this.width, this.pivotY * this.height);
    this.container?.setSize(this.width, this.height);
  }

  override dispose(): void {
    if (this.disposed) return;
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
