import { BufferImageSource, CompressedSource, type TEXTURE_FORMATS, type TextureSource } from 'pixi.js';

/** What a transcoder makes of a packed texture: one level, ready for the GPU. */
export interface TranscodedPicture {
  _data: Uint8Array | null;
  /** The WebGL constant of its format. */
  _basis: number;
  _compressed: boolean;
  width: number;
  height: number;
}

const RGB = 0x1907;
const COMPRESSED: Record<number, TEXTURE_FORMATS> = {
  0x83f0: 'bc1-rgba-unorm',
  0x83f3: 'bc3-rgba-unorm',
  0x8e8c: 'bc7-rgba-unorm',
  0x8d64: 'etc2-rgb8unorm', // reads the older format too
  0x9278: 'etc2-rgba8unorm',
  0x93b0: 'astc-4x4-unorm',
};

export const isTranscoded = (content: unknown): content is TranscodedPicture =>
  !!content && typeof content === 'object' && '_compressed' in content;

export function transcodedSource({
  _data: data,
  _basis,
  _compressed,
  width,
  height,
}: TranscodedPicture): TextureSource {
  if (!data) throw new Error('not a picture');
  if (!_compressed)
    return new BufferImageSource({
      resource: _basis === RGB ? fromRgb565(data) : data,
      width,
      height,
      format: 'rgba8unorm',
    });
  const format = COMPRESSED[_basis];
  if (!format) throw new Error(`no way to draw texture format ${_basis}`);
  return new CompressedSource({ resource: [data], width, height, format });
}

function fromRgb565(data: Uint8Array): Uint8Array {
  const out = new Uint8Array(data.length * 2);
  for (let i = 0, o = 0; i < data.length; i += 2, o += 4) {
    const value = data[i]! | (data[i + 1]! << 8);
    out[o] = ((value >> 11) * 255) / 31;
    out[o + 1] = (((value >> 5) & 63) * 255) / 63;
    out[o + 2] = ((value & 31) * 255) / 31;
    out[o + 3] = 255;
  }
  return out;
}
