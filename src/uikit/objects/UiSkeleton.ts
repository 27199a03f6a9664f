import { engine, log, type Point, SceneNode, Skeleton, SkeletonAsset, type SkeletonData } from '#src/engine';
import type { ChildProps } from '../packages/PackageData';
import { type Hit, UiObject } from './UiObject';

/**
 * Holds a jointed figure. Its node carries the container, and that the figure's own node, so that each can be sized
 * and placed for itself. A figure named by the layout stands in the middle of the object's lower edge, as large as
 * fits; one given by code stands where the object's pivot is.
 */
export class UiSkeleton extends UiObject {
  readonly container = new SceneNode('container');
  /** The figure; what else it can do is done here. */
  readonly content: Skeleton;

  /** The newest figure and animation that code asked for; a load that no longer matches them is dropped. */
  aniBundle = '';
  aniPath = '';
  aniName: string | null = null;
  /**
   * Where it stood when code first gave it a figure. Offsets count from here, so they never add up. It moves along when a
   * group or a relation moves the object.
   */
  srcPos: Point | null = null;

  #src = '';
  #animation = '';
  #loop = true;

  constructor() {
    super();
    this.node.addChild(this.container);
    const figure = new SceneNode('skeleton');
    this.container.addChild(figure);
    this.content = figure.addComponent(Skeleton);
  }

  /** Bundle and path of a figure, as "RoleAni/role_1/role_1"; empty for none. */
  get src(): string {
    return this.#src;
  }
  set src(value: string) {
    if (value === this.#src && (value || !this.figure)) return; // code may have given it a figure
    this.#src = value;
    if (value) this.load(value);
    else this.show(null);
  }

  /** A figure that has been loaded; the same one again goes on as it is. Null also drops listeners and pause. */
  get figure(): SkeletonAsset | null {
    return this.content.data;
  }
  set figure(asset: SkeletonAsset | null) {
    if (this.#src) {
      this.#src = '';
      this.container.setPosition(0, 0);
      this.container.setScale(1);
    }
    this.show(asset);
  }

  get animationName(): string {
    return this.#animation;
  }
  /** Plays as soon as there is a figure that has it. */
  set animationName(value: string) {
    this.#animation = value;
    this.play();
  }

  get loop(): boolean {
    return this.#loop;
  }
  set loop(value: boolean) {
    this.#loop = value;
    this.play();
  }

  get playing(): boolean {
    return !this.content.paused;
  }
  set playing(value: boolean) {
    this.content.paused = !value;
  }

  /** Shows nothing from now on, also when a load that is under way arrives. */
  clear(): void {
    this.aniBundle = this.aniPath = this.#animation = '';
    this.aniName = null;
    this.figure = null;
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.src !== undefined) this.src = p.src;
    if (p.play !== undefined) this.animationName = p.play;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), src: this.#src, play: this.#animation };
  }

  override hitTest(x: number, y: number): Hit {
    return this.heedsTouches ? super.hitTest(x, y) : null;
  }

  override moveBy(dx: number, dy: number): void {
    this.moveSrcPos(dx, dy);
    super.moveBy(dx, dy);
  }
  override takeBox(left: number, top: number, width: number, height: number): void {
    const { x, y } = this;
    super.takeBox(left, top, width, height);
    this.moveSrcPos(this.x - x, this.y - y);
  }
  private moveSrcPos(dx: number, dy: number): void {
    if (this.srcPos) this.srcPos = { x: this.srcPos.x + dx, y: this.srcPos.y + dy };
  }

  protected override placeNode(): void {
    super.placeNode();
    if (this.#src) this.place();
  }

  private load(src: string): void {
    const slash = src.indexOf('/');
    const fail = (error: unknown) => log.error(`no figure ${src}`, error);
    engine.assets.loadBundle(src.slice(0, slash), (error, bundle) => {
      if (!bundle) return fail(error);
      bundle.load(src.slice(slash + 1), SkeletonAsset, (reason, asset) => {
        if (!asset) fail(reason);
        else if (!this.disposed && this.#src === src) this.show(asset);
      });
    });
  }

  private show(asset: SkeletonAsset | null): void {
    if (!asset) return this.content.reset();
    if (asset === this.content.data) return;
    this.content.data = asset;
    if (this.#src) this.place();
    this.play();
  }

  private play(): void {
    if (this.#animation && this.content.data) this.content.play(this.#animation, this.#loop);
  }

  private place(): void {
    const { width, height, pivotX, pivotY, container } = this;
    const data = this.figure?.json as SkeletonData | undefined;
    if (!data) return;
    const [left, bottom, w, h] = data.box;
    if (!width && !height) return this.setSize(w, h); // this also positions it
    const scale = Math.min(width / w, height / h);
    container.setScale(scale);
    container.setPosition((0.5 - pivotX) * width - (left + w / 2) * scale, (pivotY - 1) * height - bottom * scale);
  }
}
