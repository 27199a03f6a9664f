/*
 * Draws plain text with a label on the object's own node, so label and box share one node size.
 * Setters that can change the extent write to the label and then measure; the node's size event
 * brings the result back through followLabel, which resizes the box only for fits that follow the
 * text.
 */
import { Color, SDFLabel } from '../engine';
import type { ChildData, ChildProps } from './PackageData';
import type { Hit } from './UiObject';
import { UiTextBox } from './UiTextBox';

/** Text of one colour. Taps fall through it unless somebody listens for them. */
export class UiText extends UiTextBox {
  /** Draws the text, and has all that is not named here: underline, spacing, single letters. */
  readonly label = this.node.addComponent(SDFLabel);
  /** Line height as a share of the font size. */
  private line = 1.25;
  #outlineWidth = 0;

  constructor() {
    super();
    this.fontSize = 24;
    this.node.on('size', this.followLabel, this);
  }

  override get text(): string {
    return this.label.string;
  }
  override set text(value: string) {
    this.label.string = value;
    this.measure();
  }

  /** 'text', 'brush', or the address of a font made of pictures. */
  get font(): string {
    return this.label.face;
  }
  set font(value: string) {
    this.label.face = value;
    this.measure();
  }

  get fontSize(): number {
    return this.label.fontSize;
  }
  set fontSize(value: number) {
    this.label.fontSize = value;
    this.label.lineHeight = value * this.line;
    this.measure();
  }

  get align(): 'left' | 'center' | 'right' {
    return this.label.horizontalAlign;
  }
  set align(value: 'left' | 'center' | 'right') {
    this.label.horizontalAlign = value;
  }

  get valign(): 'top' | 'middle' | 'bottom' {
    return this.label.verticalAlign;
  }
  set valign(value: 'top' | 'middle' | 'bottom') {
    this.label.verticalAlign = value;
  }

  /**
   * A colour without a width keeps the last width: after a layout that gave 3, applyProps with
   * only an outline colour still draws 3. Before any was given it is 0.
   */
  setOutline(color: Color, width = this.#outlineWidth): void {
    this.#outlineWidth = width;
    this.label.setOutline(color, width);
  }

  /** The text's own extent, whatever its box. */
  get textWidth(): number {
    return this.label.textWidth;
  }
  get textHeight(): number {
    return this.label.textHeight;
  }

  override setupChild(data: ChildData): void {
    const { font } = data;
    // Without font data the fit stays at the base class's 'both'; font data that names no fit
    // makes it 'one'.
    if (font) {
      this.line = font.line ?? 1.25;
      // Goes past the font setter and its measuring; setting fit below measures for face, spacing
      // and alignment together.
      this.label.face = font.face ?? 'text';
      this.label.spacingX = font.space ?? 0;
      this.align = font.align ?? 'left';
      this.valign = font.valign ?? 'top';
      this.fit = font.fit ?? 'one';
      if (font.outline) this.setOutline(Color.hex(font.outline[0]), font.outline[1]);
    }
    super.setupChild(data);
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.size !== undefined) this.fontSize = p.size;
    if (p.outline !== undefined) this.setOutline(Color.hex(p.outline));
    if (p.text !== undefined) this.text = p.text;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), size: this.fontSize, text: this.text };
  }

  override hitTest(x: number, y: number): Hit {
    return this.heedsTouches ? super.hitTest(x, y) : null;
  }

  protected override onFit(): void {
    const { label, fit } = this;
    // 'one' and 'box' both shrink, and wrapping alone tells them apart: on for 'box', off for
    // 'one'.
    label.overflow = fit === 'both' ? 'none' : fit === 'height' ? 'height' : 'shrink';
    label.enableWrapText = fit === 'box' || fit === 'height';
  }

  protected override layoutText(): void {
    this.label.forceLayout();
  }

  private followLabel(): void {
    const { width, height } = this.node;
    // Compares with boxWidth and boxHeight, as reading width or height would start a layout again.
    // A box of 100 by 30 whose node grows to 100 by 60 is resized; a further event with equal
    // numbers ends here.
    if (this.follows && (width !== this.boxWidth || height !== this.boxHeight)) this.setSize(width, height);
  }
}
