// From vector sources to pixels, each made once.
import fs from 'node:fs';
import { deflateSync, inflateSync } from 'node:zlib';
import { renderAsync } from '@resvg/resvg-js';
import { few } from './few.mjs';
import { cached, hash } from './output.mjs';

/** Everything is drawn anew when this file or the library that draws has changed. */
export const drawingVersion = hash(
  ...['pictures.mjs', '../../node_modules/@resvg/resvg-js/package.json'].map(file =>
    fs.readFileSync(new URL(file, import.meta.url)),
  ),
);
const known = new Map();
const drawing = few(8);
/** The packed pixels are preceded by a header of six numbers, which every build reads. */
const HEAD = 24;

/**
 * {width, height, trim, pixels()}: cut to what is visible unless `whole`; `trim` tells left, top and the full size.
 * Pixels are straight RGBA.
 */
export async function rasterize(svg, scale, whole = false) {
  const load = () =>
    cached('pixels', [drawingVersion, scale, whole, svg], () => drawing(() => draw(svg, scale, whole)));
  const key = `${scale}${whole}${svg}`;
  if (!known.has(key)) {
    const packed = await load();
    const [left, top, width, height, fullWidth, fullHeight] = new Int32Array(
      packed.buffer.slice(packed.byteOffset, packed.byteOffset + HEAD),
    );
    known.set(key, { width, height, trim: [left, top, fullWidth, fullHeight] });
  }
  return { ...known.get(key), pixels: async () => inflateSync((await load()).subarray(HEAD)) };
}

async function draw(svg, scale, whole) {
  const image = await renderAsync(svg, { fitTo: { mode: 'zoom', value: scale }, font: { loadSystemFonts: false } });
  const { width, height, pixels } = image;
  let [left, top, right, bottom] = whole ? [0, 0, width, height] : [width, height, 0, 0];
  for (let y = whole ? height : 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      if (!pixels[(y * width + x) * 4 + 3]) continue;
      left = Math.min(left, x);
      right = Math.max(right, x + 1);
      top = Math.min(top, y);
      bottom = y + 1;
    }
  if (right <= left) [left, top, right, bottom] = [0, 0, 1, 1]; // an empty picture keeps one clear pixel
  const [w, h] = [right - left, bottom - top];
  const out = Buffer.alloc(w * h * 4);
  for (let y = 0; y < h; y++)
    for (let x = 0; x < w; x++) {
      const from = ((y + top) * width + x + left) * 4;
      const to = (y * w + x) * 4;
      const alpha = pixels[from + 3];
      for (let c = 0; c < 3; c++) out[to + c] = alpha ? Math.min(255, Math.round((pixels[from + c] * 255) / alpha)) : 0;
      out[to + 3] = alpha;
    }
  return Buffer.concat([
    Buffer.from(Int32Array.of(left, top, w, h, width, height).buffer),
    deflateSync(out, { level: 1 }),
  ]);
}
