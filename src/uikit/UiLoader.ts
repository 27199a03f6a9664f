import type { ChildProps } from './PackageData';
import type { UiComponent } from './UiComponent';
import { type Hit, UiObject } from './UiObject';
import { UiPackage } from './UiPackage';

/** A box for whatever is named by an address: a picture, or a component. */
export class UiLoader extends UiObject {
  #src = '';
  /** The component shown, if the address names one. */
  component: UiComponent | null = null;

  override get icon(): string {
    return this.src;
  }
  override set icon(value: string) {
    this.src = value;
  }

  /** Empty for nothing. */
  get src(): string {
    return this.#src;
  }
  set src(value: string) {
    if (value === this.#src) return;
    this.#src = value;
    this.component?.dispose();
    this.component = null;
    if (!UiPackage.itemByUrl(value)?.data.component) return;
    this.component = UiPackage.create(value) as UiComponent | null;
    if (this.component) this.node.addChild(this.component.node);
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.src !== undefined) this.src = p.src;
  }

  override hitTest(x: number, y: number): Hit {
    return this.component?.hitTest(x, y) ?? super.hitTest(x, y);
  }
}
