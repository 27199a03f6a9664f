import {
  Batcher,
  type BatcherOptions,
  Buffer,
  BufferUsage,
  colorBitGl,
  compileHighShaderGlProgram,
  ExtensionType,
  generateTextureBatchBitGl,
  Geometry,
  getBatchSamplersUniformGroup,
  roundPixelsBitGl,
  Shader,
} from 'pixi.js';
import { multiplyPacked } from '../Color';
import type { QuadPart } from './QuadPart';

/** 32-bit words of a vertex: x y | u v | colour | texture slot | outline rgb, width | is text, gray, field range */
const WORDS = 8;

/** Distance ranges are sent as a byte; this is the largest, in screen pixels. */
const MAX_RANGE = 64;

const uiBit = {
  name: 'ui',
  vertex: {
    header: 'in vec4 aOutline; in vec4 aParams; out vec4 vOutline; out vec4 vParams;',
    // The field's width is packed in the stage's units; what lies above the batch's own transforms scales it too.
    main: 'vOutline = aOutline; vParams = aParams; vParams.z *= length(worldTransformMatrix[0].xy);',
  },
  fragment: {
    header: 'in vec4 vOutline; in vec4 vParams;',
    end: `
      if (vParams.x > 0.5) {
        float d = outColor.r - 0.5;
        float s = vParams.z * ${MAX_RANGE}.0;
        float fill = clamp(d * s + 0.5, 0.0, 1.0);
        float w = min(vOutline.a, 1.0 - 1.0 / s) * 0.5;
        float edge = vOutline.a > 0.0 ? clamp((d + w) * s + 0.5, 0.0, 1.0) : 0.0;
        finalColor = vColor * fill + vec4(vOutline.rgb, 1.0) * (vColor.a * edge * (1.0 - fill));
      }
      finalColor.rgb = mix(finalColor.rgb, vec3(dot(finalColor.rgb, vec3(0.299, 0.587, 0.114))), vParams.y);`,
  },
};

function makeGeometry(): Geometry {
  const buffer = (data: Float32Array | Uint32Array, usage: BufferUsage) => new Buffer({ data, usage: usage | BufferUsage.COPY_DST, shrinkToFit: false });
  const vertices = buffer(new Float32Array(1), BufferUsage.VERTEX);
  const attribute = (format: 'float32x2' | 'unorm8x4' | 'uint16x2', word: number) => ({ buffer: vertices, format, stride: WORDS * 4, offset: word * 4 });
  return new Geometry({
    indexBuffer: buffer(new Uint32Array(1), BufferUsage.INDEX),
    attributes: {
      aPosition: attribute('float32x2', 0),
      aUV: attribute('float32x2', 2),
      aColor: attribute('unorm8x4', 4),
      aTextureIdAndRound: attribute('uint16x2', 5),
      aOutline: attribute('unorm8x4', 6),
      aParams: attribute('unorm8x4', 7),
    },
  });
}

/** One shader for pictures, text and gray, so that mixed lists stay in one draw call. */
export class UiBatcher extends Batcher {
  static extension = { type: [ExtensionType.Batcher], name: 'ui' } as const;

  name = 'ui';
  vertexSize = WORDS;
  geometry = makeGeometry();
  shader: Shader;

  constructor(options: BatcherOptions) {
    super(options);
    this.shader = new Shader({
      resources: { batchSamplers: getBatchSamplersUniformGroup(options.maxTextures!) },
      glProgram: compileHighShaderGlProgram({
        name: 'ui',
        bits: [colorBitGl, generateTextureBatchBitGl(options.maxTextures!), roundPixelsBitGl, uiBit],
      }),
    });
  }

  override packAttributes(element: unknown, floats: Float32Array, words: Uint32Array, index: number, slot: number): void {
    const part = element as QuadPart;
    const { view, positions, uvs, colors } = part;
    const { a, b, c, d, tx, ty } = view.groupTransform;
    const color = multiplyPacked(view.ownColor, view.groupColorAlpha);
    const range = part.range && Math.min(255, Math.round((part.range * Math.sqrt(Math.abs(a * d - b * c)) * 255) / MAX_RANGE));
    const params = ((part.range ? 0xff : 0) | (view.grayed ? 0xff00 : 0) | (range << 16)) >>> 0;
    for (let v = 0, n = part.attributeSize * 2; v < n; v += 2, index += WORDS) {
      const x = positions[v]!;
      const y = positions[v + 1]!;
      floats[index] = a * x + c * y + tx;
      floats[index + 1] = b * x + d * y + ty;
      floats[index + 2] = uvs[v]!;
      floats[index + 3] = uvs[v + 1]!;
      words[index + 4] = colors ? multiplyPacked(colors[v >> 1]!, color) : color;
      words[index + 5] = slot << 16;
      words[index + 6] = part.outline;
      words[index + 7] = params;
    }
  }

  override packQuadAttributes(): void {} // parts bring their own indices
}
