import type { TextureSource } from 'pixi.js';
import { type RawFormat, RawSource } from '../render/RawSource';

/** What a transcoder makes of a packed texture: one level, ready for the GPU. */
export interface TranscodedPicture {
  /** null after a failure. */
  _data: Uint8Array | null;
  /** The WebGL constant of its format. */
  _basis: number;
  _compressed: boolean;
  toInfo: RawFormat;
  width: number;
  height: number;
}

export const isTranscoded = (content: unknown): content is TranscodedPicture =>
  !!content && typeof content === 'object' && '_compressed' in content;

export function transcodedSource({ _data, toInfo, width, height }: TranscodedPicture): TextureSource {
  if (!_data) throw new Error('not a picture');
  return new RawSource(_data, width, height, toInfo);
}
