/*
 * Draws marked-up text on an inner node, so that the text's extent and the box can differ. Writing
 * text, size or fit leads to measure, which lays out a box that follows its text at once only if
 * it is on stage or has followers; otherwise that waits until a size is read. When the inner node
 * changes size, followText resizes the box if the fit asks for it and places the text anew.
 */
import { type Color, engine, SceneNode, SDFRichText } from '../engine';
import type { ChildData, ChildProps } from './PackageData';
import { UI_EVENT, type UiEvent } from './UiEvent';
import type { Hit } from './UiObject';
import { UiTextBox } from './UiTextBox';

/** Text with markup, pictures and links. Taps fall through it unless it has links or somebody listens for them. */
export class UiRichText extends UiTextBox {
  /** What draws it; it also takes ready-made runs in place of a text. */
  readonly rich: SDFRichText;
  private readonly inner = new SceneNode('rich');
  private line = 1.25;
  #valign: 'top' | 'middle' | 'bottom' = 'top';

  constructor() {
    super();
    this.node.addChild(this.inner);
    this.inner.setAnchor(0, 1);
    this.rich = this.inner.addComponent(SDFRichText);
    this.rich.handleTouchEvent = false;
    this.inner.on('size', this.followText, this);
    this.fontSize = 24;
  }

  override get text(): string {
    return this.rich.string;
  }
  override set text(value: string) {
    this.rich.string = value;
    this.measure();
  }

  /** A tap on a link that bears this name in the markup calls back with the link's parameter; the last one given counts. */
  setLink(name: string, tapped: (param: string) => void): void {
    this.rich.handlers.set(name, tapped);
  }

  get fontSize(): number {
    return this.rich.fontSize;
  }
  set fontSize(value: number) {
    this.rich.fontSize = value;
    this.rich.lineHeight = value * this.line;
    this.measure();
  }

  get align(): 'left' | 'center' | 'right' {
    return this.rich.horizontalAlign;
  }
  set align(value: 'left' | 'center' | 'right') {
    this.rich.horizontalAlign = value;
  }

  get valign(): 'top' | 'middle' | 'bottom' {
    return this.#valign;
  }
  set valign(value: 'top' | 'middle' | 'bottom') {
    this.#valign = value;
    this.place();
  }

  get textWidth(): number {
    return this.rich.textWidth;
  }
  get textHeight(): number {
    this.rich.forceLayout();
    return this.inner.height;
  }

  override get color(): Color {
    return super.color;
  }
  override set color(value: Color) {
    super.color = value;
    this.inner.color = value;
  }

  override setupChild(data: ChildData): void {
    const { font } = data;
    if (font) {
      // This alone leaves the line height as it is; the next write of fontSize applies it, so size
      // 20 with a share of 1.5 gives 30.
      this.line = font.line ?? 1.25;
      this.rich.face = font.face ?? 'text';
      this.align = font.align ?? 'left';
      this.valign = font.valign ?? 'top';
      this.fit = font.fit ?? 'height';
    }
    super.setupChild(data);
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.size !== undefined) this.fontSize = p.size;
    if (p.text !== undefined) this.text = p.text;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), size: this.fontSize, text: this.text };
  }

  override hitTest(x: number, y: number): Hit {
    return this.rich.handlers.size || this.heedsTouches ? super.hitTest(x, y) : null;
  }

  /** A tap on a link is none on what lies around. */
  override receive(event: UiEvent): void {
    // The link test gets y turned over: 300 on a screen 1000 high becomes 700. Once a link has
    // taken the tap, super does not see it.
    if (event.type === UI_EVENT.CLICK && this.rich.tap(event.x, engine.screen.size.height - event.y)) event.stop();
    else super.receive(event);
  }

  protected override onSizeChanged(): void {
    this.onFit();
    this.place();
  }

  protected override placeNode(): void {
    super.placeNode();
    // Unset until the base constructors are done, so a placement called from them must not reach
    // place.
    if (this.inner) this.place();
  }

  protected override onFit(): void {
    // Reads boxWidth, since width would settle and start a layout from inside this step.
    this.rich.maxWidth = this.fit === 'both' ? 0 : this.boxWidth;
  }

  protected override layoutText(): void {
    this.rich.forceLayout();
  }

  private followText(): void {
    const { width, height } = this.inner;
    // Text of 180 by 60 in a box of 200 by 30 makes the box 180 by 60 with 'both' and 200 by 60
    // with 'height'; other fits keep it.
    if (this.fit === 'both') this.setSize(width, height);
    else if (this.fit === 'height') this.setSize(this.boxWidth, height);
    this.place();
  }

  private place(): void {
    const share = { top: 0, middle: 0.5, bottom: 1 }[this.#valign];
    // Height left over, negative where the text is taller than the box. With a box of 100, text of
    // 40, pivotY 0 and 'middle', 60 are left and the text's top goes to -30.
    const room = this.boxHeight - this.inner.height;
    this.inner.setPosition(-this.pivotX * this.boxWidth, this.pivotY * this.boxHeight - room * share);
  }
}
