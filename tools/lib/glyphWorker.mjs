// Draws the distance fields of some letters; a thread of tools/lib/glyphs.mjs.
import { parentPort } from 'node:worker_threads';
import { face } from '../../art/lib/faces.mjs';
import { distanceField } from './sdf.mjs';

parentPort.on('message', ({ name, codes, size, distance }) => {
  const glyphs = codes.map(code => {
    const glyph = face(name).glyph(code);
    if (!glyph) return null;
    const field = distanceField(glyph, size, distance);
    return { advance: glyph.advance * size, ...field, pixels: field ? field.pixels.toString('base64') : '' };
  });
  parentPort.postMessage(glyphs);
});
