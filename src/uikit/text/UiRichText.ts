/*
 * Draws marked-up text on a child node, so that the text can differ in height from its box and be
 * shifted inside it. When that node changes size, the box is resized if the fit asks for it, and
 * the text is placed again by pivot and vertical alignment. Taps reach links through the object's
 * own click event, since the label's touch handling is switched off.
 */
import { type Color, engine, SceneNode, SDFRichText, type VerticalAlign } from '#src/engine';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { Hit } from '../objects/UiObject';
import { UiTextBox } from './UiTextBox';

/** Text with markup, pictures and links. Its label also takes ready-made runs in place of a text. */
export class UiRichText extends UiTextBox {
  readonly label: SDFRichText;
  private readonly inner = new SceneNode('rich');
  #valign: VerticalAlign = 'top';

  constructor() {
    super();
    this.node.addChild(this.inner);
    this.inner.setAnchor(0, 1);
    this.label = this.inner.addComponent(SDFRichText);
    this.label.handleTouchEvent = false;
    this.inner.on('size', this.followText, this);
    // Has to come after the label is made, because the setter writes font size and line height
    // straight to it.
    this.fontSize = 24;
  }

  /** Sets the handler for links with this name, replacing any earlier one. It is called with the link's parameter. */
  setLink(name: string, tapped: (param: string) => void): void {
    this.label.handlers.set(name, tapped);
  }

  get valign(): VerticalAlign {
    return this.#valign;
  }
  set valign(value: VerticalAlign) {
    this.#valign = value;
    this.place();
  }

  get textHeight(): number {
    this.label.forceLayout();
    return this.inner.height;
  }

  override get color(): Color {
    return super.color;
  }
  override set color(value: Color) {
    super.color = value;
    this.inner.color = value;
  }

  override hitTest(x: number, y: number): Hit {
    // One link handler is enough to make the whole box take touches, even where the base class
    // would let them fall through.
    return this.label.handlers.size && this.covers(x, y) ? this : super.hitTest(x, y);
  }

  override get takesClicks(): boolean {
    return this.label.handlers.size > 0 || super.takesClicks;
  }

  /** A tap on a link does not bubble to the ancestors. */
  override receive(event: UiEvent): void {
    // UiTouch turned y over when it made the event; the label gets it turned back to the engine's
    // direction.
    if (event.type === UI_EVENT.CLICK && this.label.tap(event.x, engine.screen.size.height - event.y)) event.stop();
    else super.receive(event);
  }

  protected override onSizeChanged(): void {
    this.onFit();
    this.place();
  }

  protected override placeNode(): void {
    super.placeNode();
    this.place();
  }

  protected onFit(): void {
    this.label.maxWidth = this.fit === 'both' ? 0 : this.boxWidth;
  }

  private followText(): void {
    const { width, height } = this.inner;
    if (this.fit === 'both') this.setSize(width, height);
    else if (this.fit === 'height') this.setSize(this.boxWidth, height);
    this.place();
  }

  private place(): void {
    const share = { top: 0, middle: 0.5, bottom: 1 }[this.#valign];
    const room = this.boxHeight - this.inner.height;
    // The text hangs by its top left corner and y grows upwards. With pivot 0, a box 100 high and
    // text 40 high, 'middle' leaves room 60 and puts the text at y -30.
    this.inner.setPosition(-this.pivotX * this.boxWidth, this.pivotY * this.boxHeight - room * share);
  }
}
