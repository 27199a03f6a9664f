/*
 * Lays out a label's text and fills quad buffers with it, one for each text layer on each font
 * page. `updateRenderData` is the way in: it reads and fits the text, makes room for the quads,
 * writes letters and bars, then shifts the layers and clears what is left over. The methods for
 * single letters work on the result through each letter's `quadsIndex`, where -1 means that
 * nothing is drawn, and their changes last until the next layout. The buffers count y downwards,
 * so y changes its sign on the way in and out.
 */
import { Color } from '../Color';
import { log } from '../log';
import type { Point } from '../math';
import { QuadPart } from '../render/QuadPart';
import type { SDFFontConfig, SDFFontLetter } from './SDFFontConfig';
import type { SDFLabel } from './SDFLabel';
import type { TextLayer } from './SdfUniform';
import { type PlacedLetter, TextBlock } from './TextBlock';
import { lettersOf } from './textUnits';

/** Letters of one font page: their quads once for each layer of the text, the face last. */
interface PageQuads {
  page: number;
  /**
   * Quads written in this layout, and so the next free index. It is the same in all layers, so one
   * index finds a letter in each of them.
   */
  used: number;
  layers: QuadPart[];
}

/** A rectangle of a font's page. */
type PagePiece = Pick<SDFFontLetter, 'textureId' | 'u' | 'v' | 'w' | 'h'>;

/** The first and last letter of a line's underlined range. */
interface LineBar {
  first: PlacedLetter;
  last: PlacedLetter;
}

/** Italics lean by 15 degrees. */
export const ITALIC = { sin: Math.sin(Math.PI / 12), cos: Math.cos(Math.PI / 12) };
const UNDERSCORE = 95;
/** A quad's corners in the order letters are asked for: left bottom, right bottom, left top, right top. */
const CORNERS = [3, 2, 0, 1];
/** The fraction of the free space that lies before the text. */
const SHARES = { left: 0, center: 0.5, right: 1, top: 0, middle: 0.5, bottom: 1 };
/** Quad capacity grows in steps of this size, so that a growing number does not rebuild the batch. */
const STEP = 8;
/** The step between the font sizes tried when shrinking. */
const FINEST = 0.5;
/** The overflow that still counts as fitting. */
const SLACK = 0.5;

/** Lays a label's text out and writes its quads; x and y count upwards from the label's node. */
export class SDFAssembler {
  private block = new TextBlock();
  private pages: PageQuads[] = [];
  /**
   * Indexed by line, with holes for lines that have nothing to underline.
   */
  private bars: LineBar[] = [];

  private font!: SDFFontConfig;
  /**
   * Label units for each pixel of the font's page: a font made at 40 and shown at 20 gives 0.5.
   */
  private scale = 1;
  private left = 0;
  private bottom = 0;
  private italic = false;
  private layers: readonly TextLayer[] = [];

  updateRenderData(label: SDFLabel, font: SDFFontConfig): void {
    const { node, overflow } = label;
    const { block } = this;
    this.font = font;
    block.read(label.string, font);
    // Mode `height` wraps in any case and `none` not at all; the others follow the label's switch.
    // A width of 0 tells `fit` not to wrap.
    const wraps = overflow === 'height' || (overflow !== 'none' && label.enableWrapText);
    const size = this.fit(label, wraps ? label.limits.width : 0);
    this.scale = size / font.fontSize;
    label.took(size, block.width, block.height);
    // The text has been measured and reported by now, so a label with an empty list of textures
    // still has its size, but no quads.
    if (label.textures?.length === 0) return this.clear(label);
    // The box's lower left corner seen from the node: an anchor of 0.5 and a width of 200 give
    // -100. Read after `took`, so that a size set there already counts.
    this.left = -node.anchorX * node.width;
    this.bottom = -node.anchorY * node.height;
    this.italic = label.enableItalic;
    this.layers = font.json.distance ? label.layers : label.layers.slice(-1); // plain pictures have no outline to draw
    this.preparePages(label);
    this.writeLetters(label, size);
    this.finish(label);
  }

  /** The font size to use: the label's own or, in shrink mode, the largest that fits. */
  private fit(label: SDFLabel, maxWidth: number): number {
    const { fontSize, lineHeight, lineSpace, spacingX, limits } = label;
    const { block } = this;
    const place = (size: number) => {
      // Line height and spacings shrink with the letters: with font size 40 and line height 50,
      // trying 20 gives a share of 0.5 and a line height of 25.
      const share = fontSize ? size / fontSize : 1;
      block.place({
        size,
        lineHeight: lineHeight * share,
        lineSpace: lineSpace * share,
        spacingX: spacingX * share,
        maxWidth,
      });
      const height = block.height - lineHeight * share + size; // the padding around the letters may overflow
      // A limit of 0 means no limit in that direction.
      return (
        (!limits.width || block.width <= limits.width + SLACK) && (!limits.height || height <= limits.height + SLACK)
      );
    };
    if (place(fontSize) || label.overflow !== 'shrink') return fontSize;
    // Bisection in steps of FINEST: `fits` is the largest step known to fit, with 0 taken for
    // granted, and `tooLarge` the smallest known not to. Font size 20 starts with 0 and 40.
    let fits = 0;
    let tooLarge = Math.ceil(fontSize / FINEST);
    while (tooLarge - fits > 1) {
      const middle = (fits + tooLarge) >> 1;
      if (place(middle * FINEST)) fits = middle;
      else tooLarge = middle;
    }
    const size = Math.max(1, fits) * FINEST;
    const least = Math.min(label.cutBelow, fontSize);
    // Wrapped text is not cut, however small it gets. The block holds the size tried last, which
    // need not be the one chosen, so it is placed once more.
    if (size >= least || maxWidth) {
      place(size);
      return size;
    }
    place(least);
    // Drops one letter after another from the end until the width fits, keeping at least the
    // first. The block then holds the shortened text, and letter indexes refer to that.
    for (const letters = lettersOf(label.string); letters.length > 1 && block.width > limits.width + SLACK;) {
      letters.pop();
      block.read(`${letters.join('').trimEnd()}…`, this.font);
      place(least);
    }
    return least;
  }

  // ---- quads ----

  private clear(label: SDFLabel): void {
    this.pages = [];
    // Indexes from an earlier layout would point into pages that are gone.
    for (const record of this.block.letters) record.quadsIndex = -1;
    label.node.view.setParts([]);
  }

  /** Reserves quads for all letters on each page. Existing quads are reused, because new ones force a new batch. */
  private preparePages(label: SDFLabel): void {
    const { layers, pages, block } = this;
    const need = new Map<number, number>();
    const count = (letter: SDFFontLetter | null, times: number) => {
      // Also a letter that found no room has to be looked for again.
      if (letter && letter.textureId < 0) this.font.device?.watch(label);
      // Asking for the page also starts loading it and registers the label. Until it has come, its
      // letters get no room and `writeQuad` skips them.
      if (letter?.w && times && this.font.requestTexture(letter.textureId, label))
        need.set(letter.textureId, (need.get(letter.textureId) ?? 0) + times);
    };
    for (const { letter } of block.letters) count(letter, 1);
    // Three pieces for each bar and line: underline and strikethrough on two lines need 12. Lines
    // of white space alone use none of theirs, so this is an upper bound.
    count(
      this.font.letterOf(UNDERSCORE),
      (+label.enableUnderline + +label.enableStrikethrough) * 3 * block.lineWidths.length,
    );

    const room = (page: number) => pages.find(p => p.page === page)?.layers[0]!.quads ?? 0;
    // Buffers are kept unless they are too small or far too big: for 10 quads, any room from 10 to
    // 56 will do. Pages no longer needed do not count here and are merely emptied.
    const fits = [...need].every(([page, quads]) => room(page) >= quads && room(page) <= quads * 4 + STEP * 2);
    if (!fits || pages.some(p => p.layers.length !== layers.length)) {
      this.pages = [];
      need.forEach((quads, page) => {
        const { texture } = this.font.getTexture(page)!;
        const size = Math.ceil(quads / STEP) * STEP;
        this.pages.push({ page, used: 0, layers: layers.map(() => new QuadPart(label.node.view, texture, size)) });
      });
      // Ordered by layer first and by page second, so that no page's outline comes after another
      // page's face.
      label.node.view.setParts(layers.flatMap((_, i) => this.pages.map(p => p.layers[i]!)));
    }
    // Goes through `this.pages`, since the local `pages` is the old list if new ones were just
    // made.
    for (const page of this.pages) {
      page.used = 0;
      const texture = this.font.getTexture(page.page)?.texture;
      page.layers.forEach((part, i) => {
        if (texture) part.texture = texture;
        // Null stands for all white; it drops the colours and hidden letters of the last layout.
        part.colors = null;
        this.style(part, layers[i]!);
      });
    }
  }

  private style(part: QuadPart, layer: TextLayer): void {
    part.tint = layer.color && layer.color.packed;
    const { distance } = this.font.json;
    if (!distance) return;
    const [outside, inside] = distance;
    const range = (outside + inside) * this.scale;
    // A wider blur makes the range smaller and the edge softer; values below 1 count as 1.
    part.range = range / Math.max(1, layer.blur);
    // The edge as a share of the range, counted from outside: distances 4 and 4 at scale 0.5 give
    // 0.5, and growing by 1 moves it out to 0.25.
    part.edge = (outside * this.scale - layer.grow) / range;
  }

  private writeLetters(label: SDFLabel, size: number): void {
    const { overflow, horizontalAlign, verticalAlign } = label;
    const { width, height } = label.node;
    const { block } = this;
    const clamp = overflow === 'clamp';
    // Counted up from the bottom of the box: a height of 100, a block of 40 and middle alignment
    // give 70.
    const top = height - (height - block.height) * SHARES[verticalAlign];
    const indent = (line: number) => (width - block.lineWidths[line]!) * SHARES[horizontalAlign];
    // 0 turns clipping off in `write`.
    const limit = clamp ? height : 0;
    const barred = label.enableUnderline || label.enableStrikethrough;
    this.bars.length = 0;
    for (const record of block.letters) {
      const { letter } = record;
      record.hidden = false;
      record.quadsIndex = -1;
      if (!letter) continue;
      const x = record.x + indent(record.line);
      // White space does not extend a bar, so none sticks out at a line's ends, while gaps between
      // words are covered.
      if (barred && !record.white) this.extendBar(record);
      if (clamp && width && x > width) continue;
      record.quadsIndex = this.write(letter, x, record.y + top, letter.w * this.scale, limit);
    }
    if (!barred) return;
    const underscore = this.font.letterOf(UNDERSCORE);
    if (!underscore) return log.error("Can't find letter definition in textures. letter: _");
    for (const bar of this.bars) {
      if (!bar) continue;
      const x = bar.first.x + indent(bar.first.line);
      // The field around the underscore is no part of the bar.
      const lineTop =
        bar.first.y + bar.first.letter!.offsetY * this.scale + top + (this.font.json.distance?.[0] ?? 0) * this.scale;
      if (label.enableUnderline)
        this.writeBar(bar, underscore, x, lineTop - size + label.underlineOffset * this.scale, limit);
      if (label.enableStrikethrough)
        this.writeBar(bar, underscore, x, lineTop - size / 2 + label.strikethroughOffset * this.scale, limit);
    }
  }

  /**
   * The first letter of a line fixes the left end and each later one moves the right end, so
   * letters must come from left to right.
   */
  private extendBar(record: PlacedLetter): void {
    const bar = this.bars[record.line];
    if (bar) bar.last = record;
    else this.bars[record.line] = { first: record, last: record };
  }

  /** The underscore in three pieces: its ends as they are, its middle stretched. */
  private writeBar({ first, last }: LineBar, underscore: SDFFontLetter, x: number, top: number, limit: number): void {
    const { scale } = this;
    const { u, w } = underscore;
    const total = last.x + last.letter!.w * scale - first.x;
    // An underscore 24 wide at scale 0.5 covers 12: a bar of 50 gets ends of 4 and a middle of 42.
    // A bar of 6 is shorter than the underscore and gets two ends of 3 with no middle.
    const cap = total >= w * scale ? (w * scale) / 3 : total / 2;
    const middle = total - 2 * cap;
    const end = cap / scale;
    this.write({ ...underscore, w: end }, x, top, cap, limit);
    this.write({ ...underscore, u: u + w - end, w: end }, x + cap + middle, top, cap, limit);
    if (middle > 0) this.write({ ...underscore, u: u + end, w: w - 2 * end }, x + cap, top, middle, limit);
  }

  /** Writes a quad, clipped to the top limit and the bottom of the box. Returns its index on the page, or -1. */
  private write(piece: PagePiece, x: number, top: number, width: number, limit: number): number {
    const { scale } = this;
    if (limit && top > limit) {
      // In page pixels: a top 10 above the limit at scale 0.5 cuts 20 rows off the picture. The
      // piece is copied, because the letter belongs to the font and is shared.
      const excess = (top - limit) / scale;
      piece = { ...piece, v: piece.v + excess, h: piece.h - excess };
      top = limit;
    }
    // A piece wholly below the box gets height 0 and thus no quad.
    if (limit && top - piece.h * scale < 0) piece = { ...piece, h: Math.max(0, top / scale) };
    return piece.w > 0 && piece.h > 0 ? this.writeQuad(piece, x + this.left, top + this.bottom, width) : -1;
  }

  private writeQuad({ textureId, u, v, w, h }: PagePiece, x: number, top: number, width: number): number {
    const quads = this.pages.find(({ page }) => page === textureId);
    if (!quads) return -1;
    const lift = 2 * this.font.padBottom * this.scale;
    let y0 = top + lift;
    let y1 = y0 - h * this.scale;
    const half = (y0 - y1) / 2;
    const slant = this.italic ? half * ITALIC.sin : 0;
    // Leaning shortens the letter: 20 high, it loses about 0.34 at top and bottom, while its top
    // moves 2.6 to the right and its bottom as far to the left.
    if (this.italic) {
      y0 -= half * (1 - ITALIC.cos);
      y1 += half * (1 - ITALIC.cos);
    }
    const index = quads.used++;
    for (const part of quads.layers) {
      const { width: pageWidth, height: pageHeight } = part.texture.source;
      part.setQuad(
        index,
        x,
        -y0,
        x + width,
        -y1,
        u / pageWidth,
        v / pageHeight,
        (u + w) / pageWidth,
        (v + h) / pageHeight,
      );
      if (slant)
        for (let corner = 0; corner < 4; corner++)
          part.positions[index * 8 + corner * 2]! += corner < 2 ? slant : -slant;
    }
    return index;
  }

  private finish(label: SDFLabel): void {
    for (const { used, layers } of this.pages)
      layers.forEach((part, i) => {
        const { x, y } = this.layers[i]!;
        if (x || y)
          for (let p = 0; p < used * 8; p += 2) {
            part.positions[p]! += x;
            part.positions[p + 1]! -= y;
          }
        // Quads left from a longer text would otherwise still be drawn.
        part.clearFrom(used);
      });
    if (label.colorGradient) this.updateColorExtra(label);
    label.node.view.changed();
  }

  // ---- single letters ----

  isVisble(index: number): boolean {
    const letter = this.block.letters[index];
    return !!letter?.letter && !letter.white && !letter.hidden;
  }

  setVisible(label: SDFLabel, index: number, visible: boolean): void {
    const letter = this.block.letters[index];
    // Nothing to do for letters without a quad, or already in the wanted state.
    if (!letter || letter.quadsIndex < 0 || letter.hidden === !visible) return;
    letter.hidden = !visible;
    this.paint(label, letter);
    label.node.view.changed();
  }

  /** Gives every letter the gradient's corners, and clear ones to hidden letters. */
  updateColorExtra(label: SDFLabel): void {
    // This also overwrites colours given to single letters by `setColorExtraVertices`.
    for (const letter of this.block.letters) this.paint(label, letter);
    label.node.view.changed();
  }

  getColorExtraVertices(index: number): Color[] | null {
    // Undefined means that the letter has no quad, null that its page is still all white.
    const colors = this.face(index)?.colors;
    if (colors === undefined) return null;
    const at = this.block.letters[index]!.quadsIndex * 4;
    return CORNERS.map(corner => (colors ? Color.unpack(colors[at + corner]!) : Color.WHITE));
  }

  setColorExtraVertices(label: SDFLabel, index: number, colors: readonly Color[]): void {
    const part = this.face(index);
    if (!part || colors.length !== 4) return;
    write(part, this.block.letters[index]!.quadsIndex, colors);
    label.node.view.changed();
  }

  getPosVertices(index: number): Point[] | null {
    const part = this.face(index);
    if (!part) return null;
    const at = this.block.letters[index]!.quadsIndex * 8;
    return CORNERS.map(corner => ({ x: part.positions[at + corner * 2]!, y: -part.positions[at + corner * 2 + 1]! }));
  }

  /** Outline and shadow move along. */
  setPosVertices(label: SDFLabel, index: number, points: readonly Point[]): void {
    const old = this.getPosVertices(index);
    if (!old || points.length !== 4) return;
    const { quadsIndex: quad } = this.block.letters[index]!;
    // Each layer is moved by the difference from the face's old corners, not set to the new ones,
    // so that it keeps its own shift.
    for (const { positions } of this.partsOf(this.block.letters[index]!))
      CORNERS.forEach((corner, i) => {
        positions[quad * 8 + corner * 2]! += points[i]!.x - old[i]!.x;
        positions[quad * 8 + corner * 2 + 1]! -= points[i]!.y - old[i]!.y;
      });
    label.node.view.changed();
  }

  private face(index: number): QuadPart | null {
    const letter = this.block.letters[index];
    if (!letter || letter.quadsIndex < 0 || letter.white) return null;
    return this.partsOf(letter).at(-1)!;
  }

  /** For a letter that has a quad. */
  private partsOf({ letter }: PlacedLetter): readonly QuadPart[] {
    return this.pages.find(p => p.page === letter!.textureId)!.layers;
  }

  private paint(label: SDFLabel, letter: PlacedLetter): void {
    const { quadsIndex: quad, hidden } = letter;
    if (quad < 0) return;
    const layers = this.partsOf(letter);
    const clear = Color.WHITE.withAlpha(0);
    const plain = Array<Color>(4).fill(hidden ? clear : Color.WHITE);
    const corners = [label.colorLB, label.colorRB, label.colorLT, label.colorRT];
    for (const part of layers) {
      const gradient = label.colorGradient && part === layers.at(-1);
      // A part without colours is white already; once it has some, white must be written too, or a
      // hidden letter would not come back.
      if (!part.colors && !gradient && !hidden) continue; // white already
      write(part, quad, gradient ? corners.map(c => (hidden ? c.withAlpha(0) : c)) : plain);
    }
  }
}

function write(part: QuadPart, quad: number, colors: readonly Color[]): void {
  // The first colour on a part fills all its other quads with white, so that they, bars included,
  // look as before.
  part.colors ??= new Uint32Array(part.quads * 4).fill(0xffffffff);
  CORNERS.forEach((corner, i) => (part.colors![quad * 4 + corner] = colors[i]!.packed));
}
