import { ExtensionType, type GlTexture, TextureSource } from 'pixi.js';

/** How bytes are uploaded, in WebGL constants. */
export interface RawFormat {
  format: number;
  /** The pixel type; compressed formats have none. */
  type?: number;
  /** Where it differs from `format`. */
  internalFormat?: number;
}

/** One byte for each pixel, in the red channel. */
export const R8: RawFormat = { format: 0x1903, internalFormat: 0x8229, type: 0x1401 };

/**
 * A texture whose bytes go to the GPU as they are: compressed blocks, or rows of pixels without padding. Its colours
 * are not premultiplied; the batch shader does that.
 */
export class RawSource extends TextureSource<Uint8Array> {
  override uploadMethodId = 'raw';

  constructor(
    resource: Uint8Array,
    width: number,
    height: number,
    readonly raw: RawFormat,
  ) {
    // This alpha mode keeps the renderer from converting on upload and from changing the batch's blend mode.
    super({ resource, width, height, alphaMode: 'premultiplied-alpha' });
  }
}

/** The renderer's own uploaders know neither ETC1, PVRTC and RGB565, nor rows whose length is no multiple of 4. */
export const rawUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'raw' },
  id: 'raw',

  upload({ resource, width, height, raw }: RawSource, texture: GlTexture, gl: WebGL2RenderingContext): void {
    const { format, type, internalFormat = format } = raw;
    if (type === undefined) gl.compressedTexImage2D(texture.target, 0, format, width, height, 0, resource);
    else {
      const packed = type === gl.UNSIGNED_BYTE ? null : resource;
      const pixels = packed ? new Uint16Array(packed.buffer, packed.byteOffset, packed.length / 2) : resource;
      gl.pixelStorei(gl.UNPACK_ALIGNMENT, 1);
      gl.texImage2D(texture.target, 0, internalFormat, width, height, 0, format, type, pixels);
      gl.pixelStorei(gl.UNPACK_ALIGNMENT, 4);
    }
    texture.width = width;
    texture.height = height;
  },
} as const;
