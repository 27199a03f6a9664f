// What the drawings of the theme share: its colours from tokens.json, short forms of SVG, and ornaments.
import { glyphs } from '../lib/glyph.mjs';
import { lin, r, svg, T } from '../lib/svg.mjs';

export const { ink, paper, gold, cinnabar: red, celadon: jade, mist, quality: Q } = T;

/** Adds pieces to that object. `slice` are the margins [top, right, bottom, left], or one for all. */
export const putInto =
  pieces =>
  (name, w, h, slice, body, defs = '') => {
    pieces[name] = {
      svg: svg(w, h, body, defs),
      size: [w, h],
      ...(slice && { slice: typeof slice === 'number' ? [slice, slice, slice, slice] : slice }),
    };
  };

export const P = (d, a = '') => `<path d="${d}" ${a}/>\n`;
export const line = (d, c, w = 1.5, a = '') => P(d, `fill="none" stroke="${c}" stroke-width="${w}" ${a}`);
export const word = (t, o, fill) => P(glyphs(t, o).d, `fill="${fill}"`);
export const diamond = (x, y, s) => `M${r(x)} ${r(y - s)}L${r(x + s)} ${r(y)}L${r(x)} ${r(y + s)}L${r(x - s)} ${r(y)}Z`;
export const goldV = lin('g', [
  [0, gold[200]],
  [0.5, gold[400]],
  [1, gold[500]],
]);

export const corner = (w, h, i, s) =>
  [
    [i, i],
    [w - i, i],
    [i, h - i],
    [w - i, h - i],
  ]
    .map(([x, y]) => diamond(x, y, s))
    .join('');
export const cloud = (x, y, k, s = 1) =>
  `M${r(x)} ${r(y)}c${r(s * 5 * k)} ${r(-9 * k)} ${r(s * 17 * k)} ${r(-8 * k)} ${r(s * 18 * k)} 0c${r(0)} ${r(6 * k)} ${r(-s * 9 * k)} ${r(6 * k)} ${r(-s * 9 * k)} ${r(1 * k)}`;
export const opal = lin(
  'o',
  [
    [0, '#fff4d8'],
    [0.3, '#f4b8e4'],
    [0.55, '#c3c9ff'],
    [0.8, '#a9f0e2'],
    [1, '#fff4d8'],
  ],
  'd',
);

/** A gradient along x that is clear at both ends and has `alpha` from the share `from` to the same distance from the end. */
export const fadingOut = (id, color, from, alpha) =>
  lin(
    id,
    [
      [0, color, 0],
      [from, color, alpha],
      [+(1 - from).toFixed(3), color, alpha],
      [1, color, 0],
    ],
    'h',
  );
