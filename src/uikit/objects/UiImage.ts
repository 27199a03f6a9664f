import { Sprite, type SpriteFrame } from '#src/engine';
import type { ChildData, ChildProps } from '../packages/PackageData';
import { showPicture } from './showPicture';
import { type Hit, UiObject } from './UiObject';

/** A picture of the layout. Taps fall through it unless it is a panel or somebody listens for them. */
export class UiImage extends UiObject {
  readonly sprite = this.node.addComponent(Sprite);
  #src = '';
  #solid = false;

  override get icon(): string {
    return this.#src;
  }
  override set icon(value: string) {
    this.src = value;
  }

  /** Address of the picture in a package; empty for none. */
  get src(): string {
    return this.#src;
  }
  set src(value: string) {
    if (value === this.#src) return;
    this.#src = value;
    showPicture(this, value, this.sprite.frame, frame => this.show(frame));
  }

  override setupChild(data: ChildData): void {
    this.#solid = !!data.solid;
    super.setupChild(data);
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.src !== undefined) this.src = p.src;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), src: this.#src };
  }

  override hitTest(x: number, y: number): Hit {
    return this.#solid || this.heedsTouches ? super.hitTest(x, y) : null;
  }

  private show(frame: SpriteFrame | null): void {
    if (frame && !this.rawWidth && !this.rawHeight) this.setSize(frame.width, frame.height);
    this.sprite.mode = frame?.mode ?? 'simple';
    this.sprite.frame = frame;
  }
}
