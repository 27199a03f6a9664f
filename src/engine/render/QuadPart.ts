import type { Batch, Batcher, Texture, UVs } from 'pixi.js';
import type { NodeView } from './NodeView';

export type Blend = 'normal' | 'add' | 'multiply';

const CORNERS = [0, 1, 2, 0, 2, 3];

/**
 * Quads of one texture that a node draws: the four corners of each in turn, in the node's space with y downward.
 * Text has one part for each font page. Spare quads stay at zero size, so that changing numbers rebuilds nothing.
 */
export class QuadPart {
  readonly positions: Float32Array;
  readonly uvs: Float32Array;
  /** A packed colour for each corner; null where the view's colour is enough. */
  colors: Uint32Array | null = null;
  /** In place of the view's colour. */
  tint: number | null = null;
  /** Width of the distance field in units at the drawn size; 0 draws a plain picture. */
  range = 0;
  /** The field's value, from 0 to 1, at which letters end. */
  edge = 0.5;
  /** Only the picture's shape shows, filled with the colour. */
  flood = false;
  /** Adding costs no draw call of its own, multiplying does. Set before the part is shown. */
  blend: Blend = 'normal';

  // Fields that the batcher requires of an element.
  readonly batcherName = 'ui';
  readonly packAsQuad = false;
  readonly topology = 'triangle-list';
  readonly attributeOffset = 0;
  readonly indexOffset = 0;
  readonly attributeSize: number;
  readonly indexSize: number;
  readonly indices: Uint16Array;
  _indexStart = 0;
  _attributeStart = 0;
  _textureId = 0;
  _batcher: Batcher = null!;
  _batch: Batch = null!;

  constructor(
    readonly view: NodeView,
    public texture: Texture,
    readonly quads: number,
  ) {
    this.attributeSize = quads * 4;
    this.indexSize = quads * 6;
    this.positions = new Float32Array(quads * 8);
    this.uvs = new Float32Array(quads * 8);
    this.indices = indicesFor(quads);
  }

  get blendMode() {
    return this.blend === 'multiply' ? 'multiply' : 'normal';
  }

  /** An upright quad; u and v are shares of the whole texture source. */
  setQuad(
    i: number,
    x0: number,
    y0: number,
    x1: number,
    y1: number,
    u0: number,
    v0: number,
    u1: number,
    v1: number,
  ): void {
    const p = this.positions;
    const t = this.uvs;
    const o = i * 8;
    p[o] = p[o + 6] = x0;
    p[o + 2] = p[o + 4] = x1;
    p[o + 1] = p[o + 3] = y0;
    p[o + 5] = p[o + 7] = y1;
    t[o] = t[o + 6] = u0;
    t[o + 2] = t[o + 4] = u1;
    t[o + 1] = t[o + 3] = v0;
    t[o + 5] = t[o + 7] = v1;
  }

  /** An upright quad showing a part of a region, in shares of that; the region may lie turned on its page. */
  setRegion(
    i: number,
    x0: number,
    y0: number,
    x1: number,
    y1: number,
    region: UVs,
    s0: number,
    t0: number,
    s1: number,
    t1: number,
  ): void {
    this.setQuad(i, x0, y0, x1, y1, 0, 0, 0, 0);
    const right = region.x1 - region.x0;
    const rightV = region.y1 - region.y0;
    const down = region.x3 - region.x0;
    const downV = region.y3 - region.y0;
    for (let corner = 0, o = i * 8; corner < 4; corner++, o += 2) {
      const s = corner === 0 || corner === 3 ? s0 : s1;
      const t = corner < 2 ? t0 : t1;
      this.uvs[o] = region.x0 + right * s + down * t;
      this.uvs[o + 1] = region.y0 + rightV * s + downV * t;
    }
  }

  /** The texture's pixels to a unit of the node, along the denser side of the quad whose numbers begin at `o`. */
  densityOf(o: number): number {
    const { positions: p, uvs: t } = this;
    const { pixelWidth: w, pixelHeight: h } = this.texture.source;
    let most = 0;
    for (let i = o; i < o + 4; i += 2) {
      const length = (p[i + 2]! - p[i]!) ** 2 + (p[i + 3]! - p[i + 1]!) ** 2;
      if (length) most = Math.max(most, (((t[i + 2]! - t[i]!) * w) ** 2 + ((t[i + 3]! - t[i + 1]!) * h) ** 2) / length);
    }
    return Math.sqrt(most);
  }

  /** Makes all quads from an index on invisible. */
  clearFrom(i: number): void {
    this.positions.fill(0, i * 8);
  }
}

const shared: Uint16Array[] = [];

function indicesFor(quads: number): Uint16Array {
  return (shared[quads] ??= Uint16Array.from({ length: quads * 6 }, (_, i) => Math.floor(i / 6) * 4 + CORNERS[i % 6]!));
}
