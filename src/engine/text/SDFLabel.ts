import { FontAsset, type JsonAsset } from '../assets/Asset';
import { Color } from '../Color';
import { engine } from '../engine';
import { log } from '../log';
import type { Point, Size } from '../math';
import { DeviceLetters } from './DeviceLetters';
import { fonts } from './fonts';
import { LateLayout } from './LateLayout';
import { publishedFont } from './publishedFont';
import { ITALIC, SDFAssembler } from './SDFAssembler';
import { type FontPage, SDFFontConfig, type SDFFontJson } from './SDFFontConfig';
import { FACE_ONLY, outlineOf, SdfUniform, type TextLayer } from './SdfUniform';
import { watched } from './watched';

export const SDF_LABEL = {
  BUNDLE_NAME: 'Loading',
  FONT_PATH: '3500',
  /** The brush face for titles, buttons and big numbers. */
  BRUSH_PATH: 'brush',
};

export type HorizontalAlign = 'left' | 'center' | 'right';
export type VerticalAlign = 'top' | 'middle' | 'bottom';
/** none: the box follows the text; clamp: cut at the box; shrink: smaller until it fits; height: the width stays, the height follows. */
export type Overflow = 'none' | 'clamp' | 'shrink' | 'height';

let defaultFont: FontAsset<SDFFontJson> | null = null;
let device: DeviceLetters | null = null;

const LayoutFields = watched(LateLayout, {
  /** 'text', 'brush', or the address of a font made of pictures. */
  face: 'text',
  /** The pages given to `setFont`; null while the label uses its face. With an empty list nothing is drawn. */
  textures: null as readonly (FontPage | null)[] | null,
  horizontalAlign: 'left' as HorizontalAlign,
  verticalAlign: 'top' as VerticalAlign,
  fontSize: 32,
  lineHeight: 32,
  spacingX: 0,
  overflow: 'none' as Overflow,
  enableWrapText: true,
  /** With `shrink`, one line that would have to be smaller than this is cut and ends in "…". */
  cutBelow: 0,
  enableItalic: false,
  enableUnderline: false,
  underlineOffset: -2,
  enableStrikethrough: false,
  strikethroughOffset: 0,
});

const LabelFields = watched(
  LayoutFields,
  { colorGradient: false, colorLB: Color.WHITE, colorRB: Color.WHITE, colorLT: Color.WHITE, colorRT: Color.WHITE },
  'recolored',
);

/**
 * Text drawn from a distance field, in the colour of its node. A shown label is laid out at the end of the frame,
 * a hidden one when it is shown; whoever needs the size before calls `forceLayout`, or reads `textWidth` or `textHeight`.
 */
export class SDFLabel extends LabelFields {
  /** Sets the default fonts of all labels from the loading bundle, which must already be loaded. */
  static initDefault(): void {
    const bundle = engine.assets.getBundle(SDF_LABEL.BUNDLE_NAME);
    const [text, brush] = [SDF_LABEL.FONT_PATH, SDF_LABEL.BRUSH_PATH].map(path => {
      const asset = bundle?.get(path, FontAsset<SDFFontJson>);
      return asset && { asset, font: publishedFont(asset) };
    });
    if (!text || !brush) return log.error('not find font!!!', SDF_LABEL);
    defaultFont = text.asset;
    fonts.clear();
    brush.font.fallback = text.font;
    device?.destroy();
    device = new DeviceLetters(text.asset.json);
    text.font.device = brush.font.device = device;
    fonts.set('text', text.font);
    fonts.set('brush', brush.font);
  }

  static getDefFont(): JsonAsset<SDFFontJson> | null {
    return defaultFont;
  }
  static getDefTexs(): readonly (FontPage | null)[] {
    return defaultFont?.pages ?? [];
  }
  static setLabelFMT(label: SDFLabel): void {
    label.setFont(defaultFont, SDFLabel.getDefTexs());
  }

  /** Read by the next layout. */
  lineSpace = 0;

  /** The font size of the last layout; less than `fontSize` after shrinking. */
  actualFontSize = 0;

  private text = '';
  private ownFont: JsonAsset<SDFFontJson> | null = null;
  private ownConfig: SDFFontConfig | null = null;
  /** For italics: the node's original box, and the box widened for the slant. */
  private slanted: { given: Size; made: Size } | null = null;
  private uniform: SdfUniform | null = null;
  private assembler = new SDFAssembler();
  private wide = 0;
  private high = 0;

  override onRect(): void {
    if (!this.laying) this.changed();
  }

  override onDestroy(): void {
    this.fontConfig?.device?.forget(this);
    if (this.node.isValid) this.node.view.setParts([]);
  }

  get string(): string {
    return this.text;
  }
  set string(value: string) {
    const text = String(value ?? '');
    if (text === this.text) return;
    this.text = text;
    this.changed();
  }

  /** The font description in use; absent until the font has loaded. */
  get fontConfig(): SDFFontConfig | null {
    return this.ownConfig ?? fonts.get(this.face);
  }
  /** -1 without a font. */
  get bmfontOriginalSize(): number {
    return this.fontConfig?.fontSize ?? -1;
  }
  get font(): JsonAsset<SDFFontJson> | null {
    return this.ownFont ?? defaultFont;
  }
  /** Keeps the description in use; only `setFont` builds a new one. */
  set font(value: JsonAsset<SDFFontJson> | null) {
    this.ownFont = value;
    this.changed();
    if (this.running) this.forceLayout();
  }

  /** A font of the label's own, in place of its face. */
  setFont(font: JsonAsset<SDFFontJson> | null, textures: readonly (FontPage | null)[]): void {
    if (!font) return log.error('params error!');
    if (font === defaultFont) {
      this.ownConfig = null;
      this.face = 'text';
    } else if (font instanceof FontAsset && textures === font.pages) this.ownConfig = publishedFont(font);
    else this.ownConfig = new SDFFontConfig(font.json, textures);
    this.textures = textures;
    this.font = font;
  }

  /** Takes the font of another label, and shares its description. */
  copyFont({ face, ownFont, ownConfig, textures }: SDFLabel): void {
    if (ownConfig !== this.ownConfig) this.changed();
    Object.assign(this, { face, ownFont, ownConfig, textures });
  }

  get sdfUniform(): SdfUniform {
    if (!this.uniform) {
      this.uniform = new SdfUniform();
      this.uniform.init(this);
    }
    return this.uniform;
  }

  /** An outline this many units wide outside the letters, at most 4. */
  setOutline(color: Color, width: number): void {
    Object.assign(this.sdfUniform, outlineOf(color, width));
  }

  /** The outline's colour and thickness stay. */
  hideOutline(): void {
    if (this.uniform) this.uniform.enableOutline = false;
  }

  /** Replaces all text effects; null removes them. */
  setEffects(values: Partial<SdfUniform> | null): void {
    if (!values && !this.uniform) return;
    this.uniform = null;
    if (values) Object.assign(this.sdfUniform, values);
    this.changed();
  }

  get layers(): readonly TextLayer[] {
    return this.uniform?.layers() ?? FACE_ONLY;
  }

  /** Hidden letters stay hidden, and moved ones where they are. */
  recolored(): void {
    if (!this.dirty) this.assembler.updateColorExtra(this);
  }

  // ---- layout ----

  /** The text's own extent, whatever the box. */
  get textWidth(): number {
    this.forceLayout();
    return this.wide;
  }
  get textHeight(): number {
    this.forceLayout();
    return this.high;
  }

  protected layout(): boolean {
    const font = this.fontConfig;
    if (font) this.assembler.updateRenderData(this, font);
    return !!font;
  }

  /** The box that the text must fit: the node's, without what italics added to it. */
  get limits(): Size {
    const { node, slanted } = this;
    if (!slanted) return node;
    const side = (name: keyof Size) => (node[name] === slanted.made[name] ? slanted.given : node)[name];
    return { width: side('width'), height: side('height') };
  }

  /** Called by the assembler with the measured text; resizes the box if the overflow mode allows it. */
  took(size: number, width: number, height: number): void {
    this.actualFontSize = size;
    this.wide = width;
    this.high = height;
    const { overflow, limits } = this;
    const given = { width: limits.width, height: overflow === 'height' ? height : limits.height };
    const box = overflow === 'none' ? { width, height } : { ...given };
    this.slanted = this.enableItalic && overflow !== 'none' ? { given, made: box } : null;
    if (this.slanted) {
      box.width += given.height * ITALIC.sin;
      if (overflow !== 'height') box.height *= ITALIC.cos;
    }
    this.node.setSize(box.width, box.height);
  }

  // ---- single letters, by their place in the string; until the next layout, and only while shown ----

  isVisible(index: number): boolean {
    return this.ready() && this.assembler.isVisble(index);
  }
  setVisible(index: number, visible: boolean): void {
    if (this.ready()) this.assembler.setVisible(this, index, visible);
  }
  /** Left bottom, right bottom, left top, right top; likewise below. */
  getColorExtraVertices(index: number): Color[] | null {
    return this.ready() ? this.assembler.getColorExtraVertices(index) : null;
  }
  setColorExtraVertices(index: number, colors: readonly Color[]): void {
    if (this.ready()) this.assembler.setColorExtraVertices(this, index, colors);
  }
  getPosVertices(index: number): Point[] | null {
    return this.ready() ? this.assembler.getPosVertices(index) : null;
  }
  setPosVertices(index: number, points: readonly Point[]): void {
    if (this.ready()) this.assembler.setPosVertices(this, index, points);
  }

  private ready(): boolean {
    if (this.running) this.forceLayout();
    return this.running;
  }
}
