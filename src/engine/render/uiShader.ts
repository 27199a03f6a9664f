import { getBatchSamplersUniformGroup, GlProgram, Shader } from 'pixi.js';

/** The bits of a vertex's `flags`, which select how the texture is drawn. */
export const FLAG = {
  /** It is a distance field, as letters are. */
  FIELD: 1,
  GRAY: 2,
  /** The vertex colour fills its shape. */
  FLOOD: 4,
  /** Additive blending. */
  ADD: 8,
  /** The shape of a mask. */
  STAMP: 16,
  /** The texture's colours are not premultiplied. */
  STRAIGHT: 32,
} as const;

/** Distance ranges are sent as a byte; this is the largest, in screen pixels. */
export const MAX_RANGE = 64;

const vertex = `#version 300 es
  in vec2 aPosition;
  in vec2 aUV;
  in vec4 aColor;
  in vec2 aSlot;
  in vec4 aParams; // flags, -, field range, field edge
  uniform mat3 uProjectionMatrix;
  uniform mat3 uWorldTransformMatrix;
  uniform vec4 uWorldColorAlpha;
  out vec2 vUV;
  out vec4 vColor;
  flat out int vSlot;
  flat out int vFlags;
  flat out vec2 vField;

  void main() {
    gl_Position = vec4((uProjectionMatrix * uWorldTransformMatrix * vec3(aPosition, 1.0)).xy, 0.0, 1.0);
    vUV = aUV;
    vColor = vec4(aColor.rgb * aColor.a, aColor.a) * uWorldColorAlpha;
    vSlot = int(aSlot.y);
    vFlags = int(aParams.x * 255.0 + 0.5);
    // Packed in the stage's units; what lies above the batch's own transforms scales it too.
    vField = vec2(aParams.z * ${MAX_RANGE}.0 * length(uWorldTransformMatrix[0].xy), aParams.w);
  }`;

const fragment = (textures: number) => `#version 300 es
  in vec2 vUV;
  in vec4 vColor;
  flat in int vSlot;
  flat in int vFlags;
  flat in vec2 vField;
  uniform sampler2D uTextures[${textures}];
  out vec4 finalColor;

  void main() {
    vec4 texel;
    ${sample(0, textures)}
    finalColor = texel * vColor;
    if (vFlags == 0) return;
    if ((vFlags & ${FLAG.STRAIGHT}) != 0) finalColor.rgb *= texel.a;
    if ((vFlags & ${FLAG.FIELD}) != 0) {
      float range = max(vField.x, 0.5);
      float edge = max(vField.y, 0.5 / range); // or the field's far end would show as a box
      finalColor = vColor * clamp((texel.r - edge) * range + 0.5, 0.0, 1.0);
    }
    if ((vFlags & ${FLAG.FLOOD}) != 0) finalColor = vColor * texel.a;
    if ((vFlags & ${FLAG.GRAY}) != 0) finalColor.rgb = vec3(dot(finalColor.rgb, vec3(0.299, 0.587, 0.114)));
    if ((vFlags & ${FLAG.ADD}) != 0) finalColor.a = 0.0;
    if ((vFlags & ${FLAG.STAMP}) != 0 && finalColor.a < 0.5) discard;
  }`;

/** Samplers take no computed index; halving the range finds one in a few steps. */
function sample(from: number, to: number): string {
  if (to - from === 1) return `texel = texture(uTextures[${from}], vUV);`;
  const middle = (from + to) >> 1;
  return `if (vSlot < ${middle}) { ${sample(from, middle)} } else { ${sample(middle, to)} }`;
}

export function makeUiShader(textures: number): Shader {
  return new Shader({
    resources: { batchSamplers: getBatchSamplersUniformGroup(textures) },
    // Half precision is too coarse for places on a large page.
    glProgram: GlProgram.from({
      name: 'ui',
      vertex,
      fragment: fragment(textures),
      preferredFragmentPrecision: 'highp',
    }),
  });
}
