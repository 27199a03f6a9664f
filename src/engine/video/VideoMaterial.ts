import { Geometry, GlProgram, RenderTexture, Shader, State, type Texture } from 'pixi.js';
import { engine } from '../engine';
import { VideoPixelFormat } from './VideoPixelFormat';

/** For each format that is not RGB already, the shader expression that reads U and V. */
const CHROMA: Partial<Record<VideoPixelFormat, string>> = {
  [VideoPixelFormat.I420]: 'vec2(texture(texture1, vUV).r, texture(texture2, vUV).r)',
  [VideoPixelFormat.NV12]: 'texture(texture1, vUV).rg',
  [VideoPixelFormat.NV21]: 'texture(texture1, vUV).gr',
};

const vertex = `#version 300 es
  in vec2 aPosition;
  out vec2 vUV;

  void main() {
    gl_Position = vec4(aPosition, 0.0, 1.0);
    vUV = aPosition * 0.5 + 0.5;
  }`;

/** BT.601, limited range. */
const fragment = (chroma: string) => `#version 300 es
  in vec2 vUV;
  uniform sampler2D texture0;
  uniform sampler2D texture1;
  uniform sampler2D texture2;
  out vec4 finalColor;

  void main() {
    float y = (texture(texture0, vUV).r - 16.0 / 255.0) * 1.164;
    vec2 c = ${chroma} - 128.0 / 255.0;
    finalColor = vec4(y + 1.596 * c.y, y - 0.392 * c.x - 0.813 * c.y, y + 2.017 * c.x, 1.0);
  }`;

/**
 * Turns a decoder's textures into one RGB texture, which is then batched, clipped and tinted like any picture. YUV
 * planes are converted on the GPU, in one pass for each frame.
 */
export class VideoMaterial {
  private pass: { shader: Shader; geometry: Geometry; state: State; target: RenderTexture } | null = null;

  constructor(readonly pixelFormat: VideoPixelFormat) {}

  /** The texture that shows the planes' current frame. */
  convert(planes: readonly Texture[]): Texture {
    const first = planes[0]!;
    const chroma = CHROMA[this.pixelFormat];
    const renderer = engine.painter?.renderer;
    if (!chroma || !renderer) return first;
    const resources = Object.fromEntries(planes.map(({ source }, i) => [`texture${i}`, source]));
    const { shader, geometry, state, target } = (this.pass ??= {
      shader: new Shader({
        glProgram: GlProgram.from({ name: 'video', vertex, fragment: fragment(chroma) }),
        resources,
      }),
      geometry: new Geometry({ attributes: { aPosition: [-1, -1, 3, -1, -1, 3] } }), // one triangle covers the target
      state: Object.assign(State.for2d(), { blend: false }),
      target: RenderTexture.create({ width: first.width, height: first.height }),
    });
    Object.assign(shader.resources, resources); // the decoder may have replaced its textures
    target.resize(first.width, first.height);
    renderer.renderTarget.bind({ target, clear: false });
    renderer.encoder.draw({ geometry, shader, state });
    return target;
  }

  destroy(): void {
    this.pass?.shader.destroy();
    this.pass?.geometry.destroy(true);
    this.pass?.target.destroy(true);
    this.pass = null;
  }
}
