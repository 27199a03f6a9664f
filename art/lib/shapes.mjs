// Shapes that many drawings use. `more` are further attributes.
import { glyphs } from './glyph.mjs';
import { path, r } from './svg.mjs';

export const disc = (x, y, radius, fill, more = '') =>
  `<circle cx="${r(x)}" cy="${r(y)}" r="${r(radius)}" fill="${fill}" ${more}/>\n`;
export const oval = (x, y, rx, ry, fill, more = '') =>
  `<ellipse cx="${r(x)}" cy="${r(y)}" rx="${r(rx)}" ry="${r(ry)}" fill="${fill}" ${more}/>\n`;
/** Brush letters, their middle at (x, y). */
export const word = (text, x, y, size, fill) => path(glyphs(text, { size, x, y }).d, fill);
