import type { JsonAsset, SpriteFrame } from '../assets/Asset';
import { Color } from '../Color';
import type { NodeTouch } from '../TouchInput';
import { SceneNode } from '../SceneNode';
import { Sprite } from '../Sprite';
import { colorOf } from './colorNames';
import { textSource } from './fonts';
import { HtmlTextParser, type TextRun, type TextStyle } from './HtmlTextParser';
import { LateLayout } from './LateLayout';
import type { FontPage, SDFFontJson } from './SDFFontConfig';
import { type HorizontalAlign, SDFLabel, type VerticalAlign } from './SDFLabel';
import { outlineOf, type SdfUniform } from './SdfUniform';
import { isWhite, letterEnd, unitEnd } from './textUnits';
import { watched } from './watched';

/** A piece of one run on one line. */
interface Segment {
  node: SceneNode;
  style: TextStyle;
  line: number;
  x: number;
}

const IDLE = 20;
const SLACK = 0.01;
const ANCHORS: Record<string, number> = { top: 1, center: 0.5, bottom: 0 };
const parser = new HtmlTextParser();
let pool: SceneNode[] = [];

const RichTextFields = watched(LateLayout, {
  face: 'text',
  /** A font in place of the face; its pages are `textures`. */
  font: null as JsonAsset<SDFFontJson> | null,
  horizontalAlign: 'left' as HorizontalAlign,
  /** Handed to every piece. */
  verticalAlign: 'top' as VerticalAlign,
  fontSize: 32,
  lineHeight: 32,
  /** Where lines break; 0 for never. */
  maxWidth: 0,
  /** Pictures by the names markup uses, for those without a "ui://" address. */
  imageAtlas: null as Readonly<Record<string, SpriteFrame>> | null,
  /** Whether it handles taps on its links itself; otherwise its owner calls `tap`. */
  handleTouchEvent: true,
});

/**
 * Text with markup: each piece of one style on a line is a label of its own, pictures stand between them. The node
 * takes the size of the text, or `maxWidth` where lines break there.
 */
export class SDFRichText extends RichTextFields {
  /** Empties the pool of pieces that all rich texts share. */
  static newPool(): void {
    for (const node of pool) node.destroy();
    pool = [];
  }

  /** Link handlers by the name used in the markup; each is called with the link's parameter. */
  readonly handlers = new Map<string, (param: string) => void>();
  /** The pages of `font`; read by the next layout. */
  textures: readonly (FontPage | null)[] = [];
  /** Every layout sets it back to 0: lines are always `lineHeight` apart. */
  lineSpace = 0;
  /** Never shown: it holds the font that measures the text and that all pieces share. */
  private ruler = new SDFLabel();
  private markup = '';
  private runs: readonly TextRun[] = [];
  private labels: Segment[] = [];
  private images: Segment[] = [];
  private usedLabels = 0;
  private outline: Partial<SdfUniform> | null = null;
  private lineWidths: number[] = [];
  private pen = 0;
  private wide = 0;

  override onLoad(): void {
    this.node.on('color', this.recolor, this);
  }

  override onDestroy(): void {
    this.node.offAll(this);
    this.usedLabels = 0;
    this.dropRest();
  }

  get string(): string {
    return this.markup;
  }
  set string(value: string) {
    const markup = String(value ?? '');
    if (markup === this.markup) return;
    this.markup = markup;
    this.updateRichByHtmlArray(parser.parse(markup));
  }

  /** Shows these runs in place of the string, as a text does that is typed out letter by letter. */
  updateRichByHtmlArray(runs: readonly TextRun[]): void {
    this.runs = runs;
    this.changed();
  }

  /** The outline of all runs that have none of their own, in the same units as a label's. */
  setOutline(color: Color, width: number): void {
    this.outline = outlineOf(color, width);
    this.changed();
  }

  hideOutline(): void {
    this.outline = null;
    this.changed();
  }

  /** Width of the longest line. */
  get textWidth(): number {
    this.forceLayout();
    return this.wide;
  }

  /** Calls the handler of the link at a place of the scene; tells whether there was one. */
  tap(x: number, y: number): boolean {
    for (const { node, style } of [...this.labels, ...this.images]) {
      const handler = style.event && this.handlers.get(style.event.click!);
      if (!handler || !node.containsWorld(x, y)) continue;
      handler(style.event!.param ?? '');
      return true;
    }
    return false;
  }

  private onTouchEnd({ touch }: NodeTouch): void {
    if (this.running) this.tap(touch.x, touch.y);
  }

  // ---- layout ----

  protected layout(): boolean {
    this.updateFont();
    if (!this.ruler.fontConfig) return false;
    const old = this.images; // the old pictures stay loaded until the new ones are set
    this.images = [];
    this.lineWidths = [];
    this.usedLabels = this.pen = this.lineSpace = 0;
    for (const run of this.runs) {
      if (run.style.isNewLine) this.endLine();
      else if (run.style.isImage) this.addImage(run.style);
      else
        run.text.split('\n').forEach((piece, i) => {
          if (i) this.endLine();
          this.addText(piece, run.style);
        });
    }
    this.endLine();
    this.dropRest();
    for (const { node } of old) node.destroy();
    this.wide = Math.max(...this.lineWidths);
    this.node.setSize(this.maxWidth || this.wide, this.lineWidths.length * this.lineHeight);
    this.arrange();
    this.node.off('touchend', this.onTouchEnd, this);
    if (this.handleTouchEvent && this.runs.some(run => run.style.event))
      this.node.on('touchend', this.onTouchEnd, this);
    return true;
  }

  private updateFont(): void {
    const { font, textures } = this;
    if (!font && this.ruler.textures) this.ruler = new SDFLabel();
    if (font && (font !== this.ruler.font || textures !== this.ruler.textures)) this.ruler.setFont(font, textures);
    if (!font) this.ruler.face = this.face;
  }

  /** Puts a piece on the line, and what does not fit on the next ones. */
  private addText(text: string, style: TextStyle): void {
    while (text) {
      let end = this.fitting(text, style, unitEnd);
      if (!end && !this.pen) end = Math.max(letterEnd(text, 0), this.fitting(text, style, letterEnd)); // a word longer than a line is cut
      const piece = text.slice(0, end);
      if (piece) this.addLabel(piece, style);
      text = text.slice(end);
      if (!text) return;
      this.pen -= this.measure(/\s*$/.exec(piece)![0], style);
      this.endLine();
    }
  }

  /** How much of a text fits on the current line; trailing spaces may overflow. */
  private fitting(text: string, style: TextStyle, step: (text: string, from: number) => number): number {
    if (!this.maxWidth) return text.length;
    let room = this.maxWidth - this.pen + SLACK;
    let end = 0;
    while (end < text.length) {
      const next = step(text, end);
      room -= this.measure(text.slice(end, next), style);
      if (room < 0 && !isWhite(text[end]!)) break;
      end = next;
    }
    return end;
  }

  private measure(text: string, style: TextStyle): number {
    return this.ruler.fontConfig!.measure(text, this.sizeOf(style));
  }

  private addLabel(text: string, style: TextStyle): void {
    const segment = (this.labels[this.usedLabels] ??= { node: this.takeNode(), style, line: 0, x: 0 });
    this.usedLabels++;
    const label = segment.node.getComponent(SDFLabel)!;
    this.applyStyle(label, style);
    label.string = text;
    this.place(segment, style, label.textWidth);
  }

  private addImage(style: TextStyle): void {
    const { src = '', imageWidth, imageHeight } = style;
    const frame = src.startsWith('ui://') ? this.fetch(src) : this.imageAtlas?.[src];
    if (!frame) return;
    // Without a size of its own it is as high as the line at most.
    const height =
      imageHeight || (imageWidth ? (imageWidth * frame.height) / frame.width : Math.min(frame.height, this.lineHeight));
    const width = imageWidth || (height * frame.width) / frame.height;
    if (this.maxWidth && this.pen && this.pen + width > this.maxWidth + SLACK) this.endLine();
    const node = new SceneNode('RICHTEXT_Image_CHILD');
    node.setAnchor(0, ANCHORS[style.imageAlign ?? ''] ?? 0.5);
    node.setSize(width, height);
    node.addComponent(Sprite).frame = frame;
    this.node.addChild(node);
    const segment = { node, style, line: 0, x: 0 };
    this.images.push(segment);
    this.place(segment, style, width);
  }

  /** A picture that loads later triggers a new layout. */
  private fetch(url: string): SpriteFrame | null {
    let found: SpriteFrame | null = null;
    textSource.picture(url, frame => {
      if (this.laying) found = frame;
      else if (frame && !this.destroyed) this.changed();
    });
    return found;
  }

  private place(segment: Segment, style: TextStyle, width: number): void {
    Object.assign(segment, { style, line: this.lineWidths.length, x: this.pen });
    this.pen += width;
  }

  private endLine(): void {
    this.lineWidths.push(this.pen);
    this.pen = 0;
  }

  private arrange(): void {
    const { width, height, anchorX, anchorY } = this.node;
    const share = { left: 0, center: 0.5, right: 1 }[this.horizontalAlign];
    const move = ({ node, line, x }: Segment, right: number, up: number) => {
      const indent = (width - this.lineWidths[line]!) * share;
      node.setPosition(
        indent + x - anchorX * width + right,
        height - (line + 1) * this.lineHeight - anchorY * height + up,
      );
    };
    for (const segment of this.labels) move(segment, 0, 0);
    for (const segment of this.images) {
      const [right, up] = offsetOf(segment.style.imageOffset);
      move(segment, right, up + segment.node.anchorY * this.lineHeight);
    }
  }

  // ---- pieces ----

  private takeNode(): SceneNode {
    const node = pool.pop() ?? new SceneNode('RICHTEXT_CHILD');
    if (!node.getComponent(SDFLabel)) node.addComponent(SDFLabel);
    node.setAnchor(0, 0);
    this.node.addChild(node);
    return node;
  }

  private dropRest(): void {
    for (const { node } of this.labels.splice(this.usedLabels)) {
      if (!node.isValid) continue;
      node.removeFromParent();
      if (pool.length < IDLE) pool.push(node);
      else node.destroy();
    }
  }

  private applyStyle(label: SDFLabel, style: TextStyle): void {
    label.node.color = this.colorOf(style);
    label.copyFont(this.ruler);
    label.verticalAlign = this.verticalAlign;
    label.fontSize = this.sizeOf(style);
    label.lineHeight = this.lineHeight;
    label.enableItalic = !!style.italic;
    label.enableUnderline = !!style.underline;
    label.enableStrikethrough = !!style.strikethrough;
    label.underlineOffset = style.offset || -2;
    label.strikethroughOffset = style.offset ?? 0;
    const gradient = style.colorGradient;
    label.colorGradient = !!gradient;
    if (gradient) {
      label.colorLB = readColor(gradient.lb);
      label.colorRB = readColor(gradient.rb);
      label.colorLT = readColor(gradient.lt);
      label.colorRT = readColor(gradient.rt);
    }
    label.setEffects(effectsOf(style, this.outline));
  }

  private sizeOf({ size }: TextStyle): number {
    return size! > 0 ? size! : this.fontSize;
  }

  private colorOf({ color, face }: TextStyle): Color {
    return (color && colorOf(color)) || (face && colorOf(face.color)) || this.node.color;
  }

  private recolor(): void {
    for (const { node, style } of this.labels) node.color = this.colorOf(style);
  }
}

function effectsOf(
  { face, outline, underlay, glow }: TextStyle,
  standard: Partial<SdfUniform> | null,
): Partial<SdfUniform> | null {
  if (!face && !outline && !underlay && !glow) return standard;
  return {
    ...standard,
    ...(face && { faceDilate: face.dilate, faceSoftness: face.softness }),
    ...(outline && {
      enableOutline: true,
      outlineColor: readColor(outline.color),
      outlineThickness: outline.thickness,
    }),
    ...(underlay && {
      enableUnderlay: true,
      underlayColor: readColor(underlay.color),
      underlayOffset: { x: underlay.x, y: underlay.y },
      underlayDilate: underlay.dilate,
      underlaySoftness: underlay.softness,
    }),
    ...(glow && {
      enableGlow: true,
      glowColor: readColor(glow.color),
      glowOffset: glow.offset,
      glowInner: glow.inner,
      glowOuter: glow.outer,
      glowPower: glow.power,
    }),
  };
}

const readColor = (text: string): Color => colorOf(text) ?? Color.WHITE;

/** Whole numbers only: one moves up, two move right and up. */
function offsetOf(text = ''): [number, number] {
  const numbers = text.split(',').map(Number);
  if (!text || numbers.length > 2 || !numbers.every(Number.isInteger)) return [0, 0];
  return numbers.length === 1 ? [0, numbers[0]!] : [numbers[0]!, numbers[1]!];
}
