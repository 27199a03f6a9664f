import { Container, extensions, RenderTexture, type Texture, WebGLRenderer } from 'pixi.js';
import { reportCaught } from '../log';
import type { SceneNode } from '../SceneNode';
import type { Screen } from '../Screen';
import { ClipPipe } from './Clip';
import { pictureUploader } from './PictureSource';
import { rawUploader } from './RawSource';
import { smoothing, UiBatcher } from './UiBatcher';
import { UiPipe } from './UiPipe';

/** For each family of compressed textures, whether the GPU takes it. */
export type CompressedSupport = Record<'s3tc' | 'etc1' | 'etc2' | 'pvrtc' | 'astc' | 'bptc', boolean>;

/** Draws the scene on a canvas. Everything else in the engine works without it. */
export class Painter {
  readonly stage = new Container({ isRenderGroup: true });

  private constructor(readonly renderer: WebGLRenderer) {}

  /** Nothing if the renderer can't start; the log then has the reason. */
  static async open(canvas: HTMLCanvasElement): Promise<Painter | null> {
    try {
      return await Painter.create(canvas);
    } catch (error) {
      reportCaught(error, 'the renderer could not start');
      return null;
    }
  }

  static async create(canvas: HTMLCanvasElement): Promise<Painter> {
    extensions.add(UiBatcher, UiPipe, ClipPipe, pictureUploader, rawUploader);
    const renderer = new WebGLRenderer();
    await renderer.init({
      canvas,
      width: canvas.width,
      height: canvas.height,
      background: 0x14110d,
      antialias: false,
      preference: 'webgl',
      skipExtensionImports: true,
    } as Parameters<WebGLRenderer['init']>[0]);
    const painter = new Painter(renderer);
    renderer.limits.maxBatchableTextures = painter.texturesPerBatch;
    return painter;
  }

  get textureUnits(): number {
    return this.renderer.limits.maxTextures;
  }

  /** One texture unit is reserved. */
  get texturesPerBatch(): number {
    return Math.min(this.textureUnits - 1, 16);
  }

  get compressedSupport(): CompressedSupport {
    const { s3tc, etc1, etc, pvrtc, astc, bptc } = this.renderer.context.extensions;
    return { s3tc: !!s3tc, etc1: !!etc1, etc2: !!etc, pvrtc: !!pvrtc, astc: !!astc, bptc: !!bptc };
  }

  /** Whether pictures and letters that are drawn far smaller than they were made take four samples a pixel. */
  set smooth(on: boolean) {
    smoothing.on = on;
    this.stage.renderGroup.structureDidChange = true; // the batch tells the shader
  }

  /**
   * Takes the window's size without a strip on either side, with so many pixels each way to one of the screen's, and lays
   * the stage on it.
   */
  fit({ frame, pixelRatio, scale, left, bottom }: Screen, side = 0, finer = 1): void {
    const pixels = (length: number) => Math.round(length * pixelRatio) * finer;
    this.renderer.resize(pixels(frame.width - 2 * side), pixels(frame.height));
    const ratio = pixelRatio * finer;
    this.stage.scale.set(scale * ratio);
    // Nodes count upwards from the stage's lower edge.
    this.stage.position.set((left - side) * ratio, (frame.height - bottom) * ratio);
  }

  show(root: SceneNode): void {
    this.stage.removeChildren();
    this.stage.addChild(root.view);
  }

  draw(): void {
    this.renderer.render(this.stage);
  }

  /** Captures the screen as a new texture. The caller destroys it. */
  capture(): Texture {
    const { width, height } = this.renderer;
    const target = RenderTexture.create({ width, height });
    target.source.autoGarbageCollect = false; // it could not be uploaded again
    this.renderer.render({ container: this.stage, target, clearColor: this.renderer.background.colorRgba });
    return target;
  }
}
