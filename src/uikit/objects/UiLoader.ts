/*
 * Fits one piece of content into the object's box: either a component built from a package or a
 * picture drawn by a sprite on a child node. Setting `src` decides between the two, and
 * `showFrame` clears the old component before anything new appears. `place` then scales and
 * positions the content, and runs again whenever size, pivot, position or fit change. The
 * component is held through `holder`, not as a child, so the loader itself passes touches to it
 * and disposes it.
 */
import { type Color, SceneNode, Sprite, type SpriteFrame } from '#src/engine';
import type { ChildData, ChildProps } from '../packages/PackageData';
import { showPicture } from './showPicture';
import { UiComponent } from './UiComponent';
import { type Hit, UiObject } from './UiObject';
import { UiPackage } from '../packages/UiPackage';

export type LoaderFit = NonNullable<ChildData['fit']>;

/** Shows the picture or component at an address. A loaded component's children are accessible. */
export class UiLoader extends UiObject {
  /** The component shown, if the address names one. */
  component: UiComponent | null = null;
  /** Taps on the box stop here. */
  opaque = true;

  #src = '';
  #fit: LoaderFit = 'contain';
  private picture: SceneNode | null = null;

  override get icon(): string {
    return this.#src;
  }
  override set icon(value: string) {
    this.src = value;
  }

  /** Empty for nothing. */
  get src(): string {
    return this.#src;
  }
  set src(value: string) {
    // An unchanged address is not loaded again. The exception is the empty one: setting `frame`
    // empties the address, so `src = ''` must still remove that picture.
    if (value === this.#src && (value || !this.frame)) return; // code may have given it a frame
    this.#src = value;
    if (UiPackage.itemByUrl(value)?.data.component) this.showComponent(UiPackage.create(value));
    else showPicture(this, value, this.frame, frame => this.showFrame(frame));
  }

  /** A picture that has no address, in place of what was shown. */
  get frame(): SpriteFrame | null {
    return this.picture ? this.sprite.frame : null;
  }
  set frame(value: SpriteFrame | null) {
    // Forgetting the address lets the same one be set again later and replace this frame.
    this.#src = '';
    this.showFrame(value);
  }

  /** What draws the picture. */
  get sprite(): Sprite {
    // The node is made on first use, so merely reading `sprite` creates it; `frame` checks
    // `picture` first to avoid that. The colour is copied because the `color` setter reaches only
    // a picture that exists.
    if (!this.picture) {
      this.picture = new SceneNode('picture');
      this.picture.color = this.node.color;
      this.picture.addComponent(Sprite);
      this.node.addChild(this.picture);
    }
    return this.picture.getComponent(Sprite)!;
  }

  /** none: its own size, in the middle. contain: all of it. cover: all of the box. stretch: the box's shape. */
  get fit(): LoaderFit {
    return this.#fit;
  }
  set fit(value: LoaderFit) {
    this.#fit = value;
    this.place();
  }

  override get color(): Color {
    return super.color;
  }
  override set color(value: Color) {
    super.color = value;
    if (this.picture) this.picture.color = value;
  }

  override setupChild(data: ChildData): void {
    // Set before the base applies size and address, so that the content is placed with the right
    // fit from the start.
    if (data.fit) this.#fit = data.fit;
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
    const { component } = this;
    if (component?.touchable) {
      // Converts by way of the root's space, which takes the component's scale and offset inside
      // the box into account.
      const global = this.localToGlobal(x, y);
      const p = component.globalToLocal(global.x, global.y);
      const hit = component.hitTest(p.x, p.y);
      if (hit) return hit;
    }
    return this.opaque ? super.hitTest(x, y) : null;
  }

  override dispose(): void {
    // The component is in no list of children, so nobody else would dispose it along with the
    // loader.
    this.component?.dispose();
    super.dispose();
  }

  protected override onSizeChanged(): void {
    this.place();
  }

  protected override placeNode(): void {
    super.placeNode();
    this.place();
  }

  private showComponent(object: UiObject | null): void {
    if (!(object instanceof UiComponent)) return;
    // Must come before `component` is assigned, since it disposes whatever component is held at
    // that moment.
    this.showFrame(null);
    this.component = object;
    // Without a parent, the component's events bubble on to the loader through this.
    object.holder = this;
    this.node.addChild(object.node);
    this.place();
  }

  private showFrame(frame: SpriteFrame | null): void {
    this.component?.dispose();
    this.component = null;
    // Nothing to clear, and going on would create a picture node just to leave it empty.
    if (!frame && !this.picture) return;
    this.sprite.mode = frame?.mode ?? 'simple';
    this.sprite.frame = frame;
    this.place();
  }

  private place(): void {
    const { component, width, height, pivotX, pivotY } = this;
    const content = component ?? this.frame;
    if (!content) return;
    // A box without any size takes that of its content and keeps it, so content loaded later is
    // fitted into that size.
    if (!width && !height) return this.setSize(content.width, content.height); // this also positions it
    // A box of 200 by 100 and content of 100 by 100 give the factors 2 and 1: contain uses 1,
    // cover 2, stretch both. Content without width or height counts as 1 to avoid dividing by
    // zero.
    const [sx, sy] = scaleFor(this.#fit, width / (content.width || 1), height / (content.height || 1));
    const w = content.width * sx;
    const h = content.height * sy;
    if (component) {
      component.setScale(sx, sy);
      // The loader's node has its origin at the pivot, hence the shift. With a width of 200, a
      // pivot of 0.5 and content 100 wide, x is 50 - 100 = -50.
      component.setXY((width - w) / 2 - pivotX * width, (height - h) / 2 - pivotY * height);
    } else {
      this.picture!.setSize(w, h);
      // The middle of the box as seen from the pivot, with y running up as in the scene.
      this.picture!.setPosition((0.5 - pivotX) * width, (pivotY - 0.5) * height);
    }
    // Half a unit of tolerance spares content that fits but for rounding a clip. An earlier clip
    // is removed once nothing spills over.
    const spills = this.#fit === 'cover' && (w > width + 0.5 || h > height + 0.5);
    if (spills || this.node.clip)
      this.node.setClip(spills ? { x: -pivotX * width, y: (pivotY - 1) * height, width, height } : null);
  }
}

function scaleFor(fit: LoaderFit, x: number, y: number): [number, number] {
  if (fit === 'stretch') return [x, y];
  const scale = fit === 'none' ? 1 : fit === 'contain' ? Math.min(x, y) : Math.max(x, y);
  return [scale, scale];
}
