// Draws the distance fields of some letters; a thread of tools/lib/fonts/glyphs.mjs. Opened faces are too large for each to have.
import { parentPort } from 'node:worker_threads';
import { distanceField } from './sdf.mjs';

parentPort.on('message', ({ outlines, size, distance }) => {
  const glyphs = outlines.map(glyph => {
    if (!glyph) return null;
    const field = distanceField(glyph, size, distance);
    return { advance: glyph.advance * size, ...field, pixels: field ? field.pixels.toString('base64') : '' };
  });
  parentPort.postMessage(glyphs);
});
