import { Texture } from 'pixi.js';
import { R8, type RawFormat, RawSource } from '../render/RawSource';
import { VideoPixelFormat } from './VideoPixelFormat';

interface Plane {
  channels: 1 | 2 | 3 | 4;
  /** Has one sample for 2 x 2 pixels. */
  halved?: true;
}

const LUMA: Plane = { channels: 1 };
const PLANES: Partial<Record<VideoPixelFormat, Plane[]>> = {
  [VideoPixelFormat.I420]: [LUMA, { channels: 1, halved: true }, { channels: 1, halved: true }],
  [VideoPixelFormat.NV12]: [LUMA, { channels: 2, halved: true }],
  [VideoPixelFormat.NV21]: [LUMA, { channels: 2, halved: true }],
  [VideoPixelFormat.RGB]: [{ channels: 3 }],
  [VideoPixelFormat.RGBA]: [{ channels: 4 }],
};

const UNSIGNED_BYTE = 0x1401;
/** By the number of channels: RED, RG, RGB, RGBA. */
const FORMATS: Record<Plane['channels'], RawFormat> = {
  1: R8,
  2: { format: 0x8227, internalFormat: 0x822b, type: UNSIGNED_BYTE },
  3: { format: 0x1907, type: UNSIGNED_BYTE },
  4: { format: 0x1908, type: UNSIGNED_BYTE },
};

/** The textures of a decoder that delivers its frames as bytes: one for each plane. */
export class VideoPlanes {
  readonly textures: Texture<RawSource>[];

  constructor(pixelFormat: VideoPixelFormat, width: number, height: number) {
    this.textures = (PLANES[pixelFormat] ?? []).map(({ channels, halved }) => {
      const [w, h] = halved ? [Math.ceil(width / 2), Math.ceil(height / 2)] : [width, height];
      return new Texture({ source: new RawSource(new Uint8Array(w * h * channels), w, h, FORMATS[channels]) });
    });
  }

  /** Takes one frame: its planes one after another, rows without padding. */
  write(frame: Uint8Array): void {
    let start = 0;
    for (const { source } of this.textures) {
      const end = start + source.resource.length;
      source.resource.set(frame.subarray(start, end));
      source.update();
      start = end;
    }
  }

  destroy(): void {
    for (const texture of this.textures) texture.destroy(true);
  }
}
