import { TextureSource } from 'pixi.js';
import { type Picture, PictureSource } from '../render/PictureSource';
import type { Done } from './AsyncCache';
import { isTranscoded, transcodedSource } from './TranscodedPicture';

const toBitmap = (file: Uint8Array): Promise<Picture> => createImageBitmap(new Blob([file as Uint8Array<ArrayBuffer>]));

/** Decodes image files; null without a renderer, as in tests. Platforms without a DOM set their own decoder here. */
export const picturePlatform = {
  open: (typeof createImageBitmap === 'function' ? toBitmap : null) as typeof toBitmap | null,
};

/** Makes a texture of an image file or of what a parser made of one. Where nothing can draw, it has its size and no pixels. */
export function decodePicture(content: unknown, done: Done<TextureSource>): void {
  if (isTranscoded(content)) return done(null, transcodedSource(content));
  const { open } = picturePlatform;
  if (!open) return done(null, new TextureSource(sizeOf(content as Uint8Array)));
  open(content as Uint8Array).then(
    resource => done(null, new PictureSource({ resource })),
    (reason: unknown) => done(new Error(`not a picture: ${String(reason)}`), null),
  );
}

/** Reads the size from the head of a PNG or WebP file. */
function sizeOf(file: Uint8Array): { width: number; height: number } {
  const at = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const word = (offset: number) => String.fromCharCode(...file.subarray(offset, offset + 4));
  if (word(1) === 'PNG\r') return { width: at.getUint32(16), height: at.getUint32(20) };
  const size = (width: number, height: number) => ({ width, height });
  if (word(0) === 'RIFF' && word(8) === 'WEBP') {
    const kind = word(12);
    const long = (offset: number) => at.getUint32(offset, true);
    if (kind === 'VP8 ') return size(at.getUint16(26, true) & 0x3fff, at.getUint16(28, true) & 0x3fff);
    if (kind === 'VP8L') return size((long(21) & 0x3fff) + 1, ((long(21) >>> 14) & 0x3fff) + 1);
    if (kind === 'VP8X') return size((long(24) & 0xffffff) + 1, (long(26) >>> 8) + 1);
  }
  throw new Error('not a picture');
}
