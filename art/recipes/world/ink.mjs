// Small drawing helpers of the characters', mazes' and practice rooms' pictures.
import { glyphs } from '../../lib/glyph.mjs';
import { path, r, T } from '../../lib/svg.mjs';

export const edged = (d, fill, width = 3) =>
  path(d, fill, `stroke="${T.ink[900]}" stroke-width="${width}" stroke-linejoin="round"`);
export const circle = (x, y, radius, fill, edge = 'none', width = 0) =>
  `<circle cx="${r(x)}" cy="${r(y)}" r="${radius}" fill="${fill}" stroke="${edge}" stroke-width="${width}"/>\n`;
export const letters = (text, x, y, size, fill) => path(glyphs(text, { size, x, y }).d, fill);
export const turned = (degrees, body) => `<g transform="rotate(${degrees})">${body}</g>\n`;
