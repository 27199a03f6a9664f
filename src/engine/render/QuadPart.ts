import type { Batch, Batcher, Texture } from 'pixi.js';
import type { NodeView } from './NodeView';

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

  // What the batcher asks of an element.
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
    return this.view.groupBlendMode;
  }

  /** An upright quad; u and v are shares of the whole texture source. */
  setQuad(i: number, x0: number, y0: number, x1: number, y1: number, u0: number, v0: number, u1: number, v1: number): void {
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

  /** Makes all quads from an index on invisible. */
  clearFrom(i: number): void {
    this.positions.fill(0, i * 8);
  }
}

const shared: Uint16Array[] = [];

function indicesFor(quads: number): Uint16Array {
  return (shared[quads] ??= Uint16Array.from({ length: quads * 6 }, (_, i) => Math.floor(i / 6) * 4 + CORNERS[i % 6]!));
}
