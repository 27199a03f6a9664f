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
  /** Takes four samples where a pixel of the screen covers so much of the texture that one would miss some. */
  SMOOTH: 64,
} as const;

/** Distance ranges are sent as a byte; this is the largest, in screen pixels. */
export const MAX_RANGE = 64;

/** The texture's pixels to a unit of the stage are sent as a byte too, in steps of one in so many. */
export const DENSITY_STEPS = 8;

/** Pixels of the texture that one linear sample takes in each way, and four side by side. */
const ONE_SAMPLE = 2;
const FOUR_SAMPLES = 4;
/** Fields narrower than this, in screen pixels, are those of letters with strokes thinner than a pixel. */
const THIN_FIELD = 3;

const vertex = `#version 300 es
  in vec2 aPosition;
  in vec2 aUV;
  in vec4 aColor;
  in vec2 aSlot;
  in vec4 aParams; // flags, density, field range, field edge
  uniform mat3 uProjectionMatrix;
  uniform mat3 uWorldTransformMatrix;
  uniform vec4 uWorldColorAlpha;
  out vec2 vUV;
  out vec4 vColor;
  flat out int vSlot;
  flat out int vFlags;
  flat out vec2 vField;
  flat out float vSpread; // of the four samples from the pixel's middle, in screen pixels

  void main() {
    gl_Position = vec4((uProjectionMatrix * uWorldTransformMatrix * vec3(aPosition, 1.0)).xy, 0.0, 1.0);
    vUV = aUV;
    vColor = vec4(aColor.rgb * aColor.a, aColor.a) * uWorldColorAlpha;
    vSlot = int(aSlot.y);
    vFlags = int(aParams.x * 255.0 + 0.5);
    // Packed in the stage's units; what lies above the batch's own transforms scales it too.
    float scale = length(uWorldTransformMatrix[0].xy);
    vField = vec2(aParams.z * ${MAX_RANGE}.0 * scale, aParams.w);
    float shrink = aParams.y * 255.0 / ${DENSITY_STEPS}.0 / scale;
    vSpread = 0.0;
    if ((vFlags & ${FLAG.SMOOTH}) == 0) return;
    if ((vFlags & ${FLAG.FIELD}) != 0) vSpread = vField.x < ${THIN_FIELD}.0 ? 0.25 : 0.0;
    else if (shrink > ${ONE_SAMPLE}.0) vSpread = (min(shrink, ${FOUR_SAMPLES}.0) - ${ONE_SAMPLE}.0) / 2.0 / shrink;
  }`;

const fragment = (textures: number) => `#version 300 es
  in vec2 vUV;
  in vec4 vColor;
  flat in int vSlot;
  flat in int vFlags;
  flat in vec2 vField;
  flat in float vSpread;
  uniform sampler2D uTextures[${textures}];
  out vec4 finalColor;

  vec4 sampled(vec2 uv) {
    vec4 texel;
    ${sample(0, textures)}
    return texel;
  }

  void main() {
    vec2 right = dFdx(vUV) * vSpread;
    vec2 down = dFdy(vUV) * vSpread;
    bool isField = (vFlags & ${FLAG.FIELD}) != 0;
    float range = max(vField.x, 0.5);
    float edge = max(vField.y, 0.5 / range); // or the field's far end would show as a box
    int samples = vSpread > 0.0 ? 4 : 1;
    vec4 texel = vec4(0.0);
    for (int i = 0; i < samples; i++) { // written once, as software renderers run and compile every branch
      vec4 one = sampled(vUV + right * float((i & 1) * 2 - 1) + down * float((i & 2) - 1));
      texel += isField ? vec4(clamp((one.r - edge) * range + 0.5, 0.0, 1.0)) : one;
    }
    texel /= float(samples);
    finalColor = texel * vColor;
    if ((vFlags & ${FLAG.STRAIGHT}) != 0) finalColor.rgb *= texel.a;
    if ((vFlags & ${FLAG.FLOOD}) != 0) finalColor = vColor * texel.a;
    if ((vFlags & ${FLAG.GRAY}) != 0) finalColor.rgb = vec3(dot(finalColor.rgb, vec3(0.299, 0.587, 0.114)));
    if ((vFlags & ${FLAG.ADD}) != 0) finalColor.a = 0.0;
    if ((vFlags & ${FLAG.STAMP}) != 0 && finalColor.a < 0.5) discard;
  }`;

/**
 * Samplers take no computed index; halving the range finds one in a few steps. The level is named, or some drivers would
 * sample all textures to know it.
 */
function sample(from: number, to: number): string {
  if (to - from === 1) return `texel = textureLod(uTextures[${from}], uv, 0.0);`;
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
