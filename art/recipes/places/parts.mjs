// What the places of shops and offers are put together from. A place is 750 x 460, with its ground at 392.
import { fog, join, lampDef, lattice, MOOD, mountains, ripples } from '../../lib/scenery.mjs';
import { disc } from '../../lib/shapes.mjs';
import { lin, mix, rad, stroke, T, times } from '../../lib/svg.mjs';
import { at } from '../world/props.mjs';
import * as t from './things.mjs';

/**
 * Supplies the layers that places are built from, and placeOf, which turns a table of places into
 * a lookup that joins one place's layers into a picture. Layers with a gradient are objects of
 * defs and body under fixed ids such as 'air' and 'floor', so each belongs in a place once; inside
 * already brings a floor. The helpers write 750 and 460 out, so a change to w or h here does not
 * reach them.
 */
export const PLACE = { w: 750, h: 460, ground: 392 };
const { ink, paper, gold } = T;
const { DARK, flat, light } = t;
const FLOOR = PLACE.ground;
/** High, white daylight. */
export const noon = {
  ...MOOD.spring,
  sky: ['#7fb0bd', '#a9cdd0', '#d3e4dc', '#eef0df', '#f6f1df'],
  haze: '#dfe8dc',
  far: '#8fb0ac',
  near: '#3c5a50',
};

/**
 * Reads four sky colours at most, at 0, 0.29, 0.59 and 0.88; a fifth, as in noon, is left out.
 */
export const air = m => ({
  defs: lin(
    'air',
    m.sky.slice(0, 4).map((color, i) => [i / 3.4, color]),
  ),
  body: flat(0, 0, 750, 460, 'url(#air)'),
});
/**
 * The halo is three times as wide as the disc, so its first stop, 0.3, falls just inside the
 * disc's edge.
 */
export const sun = (m, x, y, radius) => ({
  defs: rad('halo', [
    [0.3, m.sun, 0.4],
    [1, m.sun, 0],
  ]),
  body: disc(x, y, radius * 3, 'url(#halo)') + disc(x, y, radius, m.sun, 'opacity=".9"'),
});
export const hills = (m, seed, y = 330, high = 150) => [
  mountains('far', seed, 750, y, high, m.far, m.haze, { len: 170 }),
  fog('mist', 420, y + 20, 520, 46, m.haze, 0.85),
];
export const floor = (color, y = FLOOR - 22) => ({
  defs: lin('floor', [
    [0, color],
    [1, mix(color, ink[900], 0.55)],
  ]),
  body: flat(0, y, 750, 460 - y, 'url(#floor)'),
});
/**
 * The joints fan out from x 375: the outermost left one runs from 25 at the top to -85 at 460.
 */
export const paving = (color, y = FLOOR - 22) => [
  floor(color, y),
  stroke(
    `M0 ${y + 14}H750M0 ${y + 36}H750${times(11, i => `M${375 + (i - 5) * 70} ${y}L${375 + (i - 5) * 92} 460`).join('')}`,
    mix(color, ink[900], 0.24),
    2,
  ),
];
export const water = (m, y) => [
  {
    defs: lin('water', [
      [0, mix(m.haze, m.far, 0.45)],
      [1, mix(m.far, m.near, 0.6)],
    ]),
    body: flat(0, y, 750, 460 - y, 'url(#water)'),
  },
  ripples(0, 750, y + 10, 450, '#ffffff', `water${y}`, 34),
];
/** The inside of a house: boards, a beam, a floor, and the light of a lamp around x. */
export const inside = (wood, x, lamp = 1) => [
  {
    defs: lin('boards', [
      [0, mix(wood, ink[900], 0.62)],
      [0.7, mix(wood, ink[900], 0.3)],
    ]),
    body: flat(0, 0, 750, 460, 'url(#boards)'),
  },
  stroke(times(13, i => `M${i * 62 + 8} 0V${FLOOR}`).join(''), ink[900], 2.5, 'opacity=".4"'),
  light(x, 230, 300, lamp),
  flat(0, 66, 750, 20, mix(wood, ink[900], 0.5)) + stroke('M0 86H750', gold[500], 2, 'opacity=".6"'),
  floor(mix(wood, ink[900], 0.2)),
];
export const paperWindow = (x, y, w, h, m) =>
  lattice(x, y, w, h, mix(m.lamp, paper[50], 0.25), DARK) + stroke(`M${x} ${y}h${w}v${h}h${-w}Z`, DARK, 7);
export const row = (list, x, step, k = 1) => list.map((drawing, i) => at(x + i * step, 0, k, drawing)).join('');
/**
 * Without a y a thing stands at 384, which is also the first joint of paving at its default
 * height. Later things cover earlier ones.
 */
export const standing = (...things) => things.map(([x, k, drawing, y = FLOOR - 8]) => at(x, y, k, drawing)).join('');
/**
 * The shelf starts 34 before the first jar and ends step - 22 past the last, which is even on both
 * sides at the default 56.
 */
export const jarsOn = (x, y, count, step = 56, k = 0.7) =>
  times(count, i => at(x + i * step, y, k, t.jar(['#6b4434', '#4f6a62', '#8a5c36', '#39474b'][i % 4]))).join('') +
  flat(x - 34, y, count * step + 12, 9, DARK);

/** Finds a place by its name: [its hour, its parts from the back to the front]. */
export const placeOf = places => name => {
  if (!places[name]) throw new Error(`there is no place ${name}`);
  const [mood, parts] = places[name];
  // flat opens one level, so a function may return a helper's list unspread.
  return join({ defs: lampDef(mood) }, ...parts(mood).flat());
};
