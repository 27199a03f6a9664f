import { BufferImageSource, Texture } from 'pixi.js';

/** Pixels of the picture from its middle to the disc's edge, and from there to its own. */
const RADIUS = 32;
const BORDER = 16;
const SIZE = 2 * (RADIUS + BORDER);

/** A disc as a distance field, from which rounded shapes of any size are cut with sharp edges. */
export const disc = {
  /** The field's width, and the border around the disc, in shares of the disc's radius. */
  range: (2 * BORDER) / RADIUS,
  border: BORDER / RADIUS,
  get texture(): Texture {
    return (texture ??= make());
  },
};

let texture: Texture | null = null;

function make(): Texture {
  const pixels = new Uint8Array(SIZE * SIZE * 4);
  const middle = SIZE / 2;
  for (let i = 0; i < SIZE * SIZE; i++) {
    const x = (i % SIZE) + 0.5 - middle;
    const y = Math.floor(i / SIZE) + 0.5 - middle;
    const inside = 0.5 + (RADIUS - Math.hypot(x, y)) / (2 * BORDER);
    pixels.fill(Math.round(Math.max(0, Math.min(1, inside)) * 255), i * 4, i * 4 + 3);
    pixels[i * 4 + 3] = 255;
  }
  return new Texture({
    source: new BufferImageSource({ resource: pixels, width: SIZE, height: SIZE, format: 'rgba8unorm' }),
  });
}
