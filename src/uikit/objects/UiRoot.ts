import { engine, SceneNode } from '#src/engine';
import { ScrollPane } from '../lists/ScrollPane';
import { UiComponent } from './UiComponent';
import { uiTouch } from '../touch/UiTouch';

/**
 * The root of all UI objects, as large as the stage and the first to receive every touch. There is one at a time.
 * Fires `sizeChanged` after the stage is resized.
 */
export class UiRoot extends UiComponent {
  private static current: UiRoot | null = null;

  /** Made on first use, under the scene's root. */
  static get inst(): UiRoot {
    return (this.current ??= new UiRoot());
  }

  /** Whether there is one, without making it. */
  static get exists(): boolean {
    return !!this.current;
  }

  constructor(parent: SceneNode | null = engine.root) {
    super();
    UiRoot.current?.dispose();
    UiRoot.current = this;
    this.name = this.node.name = 'Root';
    parent?.addChild(this.node);
    uiTouch.root = this;
    engine.input.processor = uiTouch;
    engine.screen.on('resize', this.fit, this);
    engine.input.on('wheel', ScrollPane.turnWheel, this);
    this.fit();
  }

  /** Hides everything without notifying the objects, as while a film plays. */
  get drawn(): boolean {
    return this.node.drawn;
  }
  set drawn(value: boolean) {
    if (!value) engine.input.cancelAll(); // their end events would never be delivered
    this.node.drawn = value;
    this.touchable = value;
  }

  /** Where the root hangs: its upper left corner is that of the stage, whatever the design's height. */
  restore(): void {
    this.placeNode();
  }

  protected override placeNode(): void {
    this.node.setPosition(
      this.x + this.pivotX * this.width,
      engine.screen.size.height - this.y - this.pivotY * this.height,
    );
    this.container?.setPosition(-this.pivotX * this.width, this.pivotY * this.height);
    this.container?.setSize(this.width, this.height);
  }

  override dispose(): void {
    if (this.disposed) return;
    super.dispose();
    engine.screen.offAll(this);
    engine.input.offAll(this);
    if (UiRoot.current !== this) return;
    UiRoot.current = null;
    if (engine.input.processor === uiTouch) engine.input.processor = null;
    uiTouch.reset();
  }

  private fit(): void {
    const { width, height } = engine.screen.size;
    this.setSize(width, height);
    this.placeNode(); // the stage's height counts also where the size is the same after rounding
  }
}
