import { clamp, Color, type HorizontalAlign, type SDFLabel, type SDFRichText, type VerticalAlign } from '#src/engine';
import type { ChildData, ChildProps, TextData } from '../packages/PackageData';
import { type Hit, UiObject } from '../objects/UiObject';

export type TextFit = NonNullable<TextData['fit']>;

const SHARES = { left: 0, center: 0.5, right: 1 };

/**
 * Text in a box that may resize to fit; reading the size forces a pending layout. Taps fall through unless it has a
 * listener.
 */
export abstract class UiTextBox extends UiObject {
  /** Draws the text; use it for settings that this class does not expose. */
  abstract readonly label: SDFLabel | SDFRichText;
  abstract valign: VerticalAlign;

  /** Line height as a share of the font size. */
  private line = 1.25;
  #fit: TextFit = 'both';
  #outline = Color.BLACK;
  #outlineWidth = 0;
  #least = 0;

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

  get align(): HorizontalAlign {
    return this.label.horizontalAlign;
  }
  set align(value: HorizontalAlign) {
    this.label.horizontalAlign = value;
  }

  /** A stroke along the letters' edges, half of it outside, at most 8 wide. 0 removes it; without a width, that of before. */
  setOutline(color: Color, width = this.#outlineWidth): void {
    this.#outline = color;
    this.#outlineWidth = width;
    if (width) this.label.setOutline(color, width / 2);
    else this.label.hideOutline();
  }

  /** The text's own extent, whatever its box. */
  get textWidth(): number {
    return this.label.textWidth;
  }
  abstract get textHeight(): number;

  // ---- the box ----

  /** How text and box go together; see the package's format. */
  get fit(): TextFit {
    return this.#fit;
  }
  set fit(value: TextFit) {
    this.#fit = value;
    this.onFit();
    this.measure();
  }

  protected abstract onFit(): void;

  protected get follows(): boolean {
    return this.#fit === 'both' || this.#fit === 'height';
  }

  /** Called after a change. The layout of a hidden box without relations is deferred until its size is read. */
  private measure(): void {
    if (this.followers.length || this.onStage) this.settle();
  }

  protected override onEnable(): void {
    if (this.#least) this.keepReadable();
  }

  /** How large the layouts around it show it. */
  protected get scaleAround(): number {
    let scale = 1;
    for (let { above } = this; above; above = above.above) scale *= above.laidScale;
    return scale;
  }

  /** Grows where the layouts around it are scaled down: away from the edges of its parent that it lies at. */
  private keepReadable(): void {
    const growth = Math.max(1, this.#least / (this.fontSize * this.scaleAround));
    if (growth === this.scaleX) return;
    const room = this.parent!.height - this.height;
    this.setPivot(SHARES[this.align], room > 0 ? clamp(this.y / room, 0, 1) : 0.5);
    this.setScale(growth);
  }

  private settle(): void {
    if (this.follows) this.label.forceLayout();
  }

  /** The current box, without forcing a text layout. */
  protected get boxWidth(): number {
    return super.width;
  }
  protected get boxHeight(): number {
    return super.height;
  }

  override get width(): number {
    this.settle();
    return super.width;
  }
  override set width(value: number) {
    super.width = value;
  }
  override get height(): number {
    this.settle();
    return super.height;
  }
  override set height(value: number) {
    super.height = value;
  }
  override get rawWidth(): number {
    this.settle();
    return super.rawWidth;
  }
  override get rawHeight(): number {
    this.settle();
    return super.rawHeight;
  }

  // ---- what packages set ----

  override setupChild(data: ChildData): void {
    const { font } = data;
    if (font) {
      this.line = font.line ?? 1.25;
      this.label.face = font.face ?? 'text';
      this.align = font.align ?? 'left';
      this.valign = font.valign ?? 'top';
      this.fit = font.fit ?? 'one';
      this.#least = font.least ?? 0;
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
    this.settle();
    return { ...super.readProps(), size: this.fontSize, text: this.text, outline: this.#outline.toHex() };
  }

  override hitTest(x: number, y: number): Hit {
    return this.heedsTouches ? super.hitTest(x, y) : null;
  }
}
