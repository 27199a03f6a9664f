import { ExtensionType, type GlTexture, TextureSource } from 'pixi.js';

/** What the renderer can upload. */
export type Picture = ImageBitmap | HTMLImageElement;

/** A decoded picture. Its pixels are given up once they are on the GPU, or memory would hold them twice. */
export class PictureSource extends TextureSource<Picture> {
  override uploadMethodId = 'picture';
  /** Called when it is drawn after the GPU has lost it, as with a drawing context: it must be decoded again. */
  onLost?: () => void;

  closePixels(): void {
    (this.resource as Partial<ImageBitmap> | null)?.close?.();
    this.resource = null!; // its type knows no picture without pixels
  }
}

export const pictureUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'picture' },
  id: 'picture',

  upload(source: PictureSource, texture: GlTexture, gl: WebGL2RenderingContext): void {
    const { target, internalFormat, format, type } = texture;
    const { resource, pixelWidth: width, pixelHeight: height } = source;
    if (resource) {
      gl.texImage2D(target, 0, internalFormat, width, height, 0, format, type, resource);
      source.closePixels();
    } else {
      gl.texImage2D(target, 0, internalFormat, 1, 1, 0, format, type, null);
      source.onLost?.();
    }
  },
} as const;
