// Shapes that many drawings use. `more` are further attributes.
import { glyphs } from './glyph.mjs';
import { path, r, T } from './svg.mjs';

/** A pen for outlined shapes: its width and colour are the outline's where a shape names none. */
export const pen =
  (width, color = T.ink[900]) =>
  (d, fill, edge = width, line = color) =>
    path(d, fill, `stroke="${line}" stroke-width="${edge}" stroke-linejoin="round"`);
/** A plain rectangle. */
export const box = (x, y, w, h, fill, more = '') => path(`M${r(x)} ${r(y)}h${r(w)}v${r(h)}h${r(-w)}Z`, fill, more);
export const disc = (x, y, radius, fill, more = '') =>
  `<circle cx="${r(x)}" cy="${r(y)}" r="${r(radius)}" fill="${fill}" ${more}/>\n`;
/** A disc with an edge of another colour. */
export const rimmed = (x, y, radius, fill, edge, width, more = '') =>
  disc(x, y, radius, fill, `stroke="${edge}" stroke-width="${width}" ${more}`);
export const oval = (x, y, rx, ry, fill, more = '') =>
  `<ellipse cx="${r(x)}" cy="${r(y)}" rx="${r(rx)}" ry="${r(ry)}" fill="${fill}" ${more}/>\n`;
/** The left half of a drawing `w` wide, and its mirror image on the right. */
export const mirrored = (w, half) => `${half}<g transform="translate(${w} 0) scale(-1 1)">\n${half}</g>\n`;
/** Attributes of letters with an outline behind them. */
export const outlined = (color, width) =>
  `stroke="${color}" stroke-width="${width}" stroke-linejoin="round" paint-order="stroke"`;
/** Letters at a place as `glyphs` takes it, with an outline of ink `edge` wide behind them. */
export function lettered(text, place, fill, edge = 0) {
  const { d } = glyphs(text, place);
  return (edge ? pen(edge)(d, T.ink[900]) : '') + path(d, fill);
}
/** Brush letters, their middle at (x, y). */
export const word = (text, x, y, size, fill, edge = 0) => lettered(text, { size, x, y }, fill, edge);
