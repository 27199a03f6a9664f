/*
 * Packs the quads of node views into one vertex layout, read by a single shader. Positions are
 * moved by the view's group transform here on the CPU, while colour, texture slot and drawing
 * flags travel with each vertex, so parts that differ in these can share a draw call. The word
 * offsets in the geometry, the packing loop and the shader's inputs must agree.
 */
import { Batcher, type BatcherOptions, Buffer, BufferUsage, ExtensionType, Geometry, type Shader } from 'pixi.js';
import { multiplyPacked } from '../Color';
import { clamp } from '../math';
import type { QuadPart } from './QuadPart';
import { RawSource } from './RawSource';
import { DENSITY_STEPS, FLAG, makeUiShader, MAX_RANGE } from './uiShader';

/** Whether what is drawn far smaller than it was made takes four samples a pixel. A change counts for what is packed after. */
export const smoothing = { on: true };

/** 32-bit words of a vertex: x y | u v | colour | texture slot | flags, density, field range, field edge */
const WORDS = 7;

function makeGeometry(): Geometry {
  const buffer = (data: Float32Array | Uint32Array, usage: BufferUsage) =>
    new Buffer({ data, usage: usage | BufferUsage.COPY_DST, shrinkToFit: false });
  const vertices = buffer(new Float32Array(1), BufferUsage.VERTEX);
  const attribute = (format: 'float32x2' | 'unorm8x4' | 'uint16x2', word: number) => ({
    buffer: vertices,
    format,
    stride: WORDS * 4,
    offset: word * 4,
  });
  return new Geometry({
    indexBuffer: buffer(new Uint32Array(1), BufferUsage.INDEX),
    attributes: {
      aPosition: attribute('float32x2', 0),
      aUV: attribute('float32x2', 2),
      aColor: attribute('unorm8x4', 4),
      aSlot: attribute('uint16x2', 5),
      aParams: attribute('unorm8x4', 6),
    },
  });
}

/** One shader for pictures, text and gray, so that mixed lists stay in one draw call. */
export class UiBatcher extends Batcher {
  static extension = { type: [ExtensionType.Batcher], name: 'ui' } as const;

  /**
   * Parts name this batcher in their batcherName, so the two must match.
   */
  name = 'ui';
  vertexSize = WORDS;
  geometry = makeGeometry();
  shader: Shader;

  constructor(options: BatcherOptions) {
    super(options);
    this.shader = makeUiShader(options.maxTextures!);
  }

  override packAttributes(
    element: unknown,
    floats: Float32Array,
    words: Uint32Array,
    index: number,
    slot: number,
  ): void {
    const part = element as QuadPart;
    const { view, positions, uvs, colors } = part;
    const { a, b, c, d, tx, ty } = view.groupTransform;
    const color = multiplyPacked(part.tint ?? view.ownColor, view.groupColorAlpha);
    // The root of the area's growth, which turning and mirroring leave alone: scales of 2 and 8
    // give 4.
    const scale = Math.sqrt(Math.abs(a * d - b * c));
    // The field's width in stage units as a byte: a range of 4 at scale 2 is 8, sent as 32. Widths
    // from 64 up are held at 255.
    const range = part.range && Math.min(255, Math.round((part.range * scale * 255) / MAX_RANGE));
    const flags =
      (part.range && FLAG.FIELD) |
      (view.grayed ? FLAG.GRAY : 0) |
      (part.flood ? FLAG.FLOOD : 0) |
      (part.blend === 'add' ? FLAG.ADD : 0) |
      (part.texture.source instanceof RawSource ? FLAG.STRAIGHT : 0) |
      (view.stamp ? FLAG.STAMP : 0) |
      (smoothing.on ? FLAG.SMOOTH : 0);
    // From the lowest byte up: flags, density, range, edge. An edge of 0.5 becomes 128 and sets
    // the sign bit, so the shift by zero makes the word unsigned again.
    const params = (flags | (range << 16) | (Math.round(clamp(part.edge, 0, 1) * 255) << 24)) >>> 0;
    let density = 0;
    for (let v = 0, n = part.attributeSize * 2; v < n; v += 2, index += WORDS) {
      // Eight numbers make a quad, so its first corner sets the density for all four. With 6
      // pixels to a unit at scale 2, 3 times 8 sends 24.
      if (v % 8 === 0 && !range) density = Math.min(255, Math.floor((part.densityOf(v) / scale) * DENSITY_STEPS)) << 8;
      const x = positions[v]!;
      const y = positions[v + 1]!;
      floats[index] = a * x + c * y + tx;
      floats[index + 1] = b * x + d * y + ty;
      floats[index + 2] = uvs[v]!;
      floats[index + 3] = uvs[v + 1]!;
      words[index + 4] = colors ? multiplyPacked(colors[v >> 1]!, color) : color;
      // The shader reads the slot from the second 16-bit half.
      words[index + 5] = slot << 16;
      words[index + 6] = params | density;
    }
  }

  override packQuadAttributes(): void {} // parts bring their own indices
}
