// Pictures of the shops: the place of each, and the numerals of the title shop's tiers.
import { glyphs } from '../lib/glyph.mjs';
import { lampDef, lantern, MOOD } from '../lib/scenery.mjs';
import { outlined, pen } from '../lib/shapes.mjs';
import { mix, path, rng, stroke, svg, T, times } from '../lib/svg.mjs';
import { faded } from '../lib/wash.mjs';
import { shopPlace } from './places/shops.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const WOOD = '#5a3b22';

const shape = pen(2);
const box = (x, y, w, h) => `M${x} ${y}h${w}v${h}h${-w}Z`;

/** What stands on a shelf, with the middle of its foot at x, y. */
const WARES = [
  (x, y, color) =>
    shape(`M${x - 14} ${y}c-20 -16 -18 -42 2 -48v-8h24v8c20 6 22 32 2 48Z`, color) +
    shape(`M${x} ${y - 38}l12 13l-12 13l-12 -13Z`, cinnabar[500]),
  (x, y, color) =>
    shape(`M${x - 9} ${y}c-18 -14 -10 -34 4 -42v-16l-5 -6h20l-5 6v16c14 8 22 28 4 42Z`, color) +
    stroke(`M${x - 15} ${y - 22}h30`, paper[200], 3),
  (x, y, color) =>
    times(3, i => shape(box(x - 26 + (i % 2) * 5, y - 13 * (i + 1), 48, 13), i % 2 ? paper[300] : color)).join(''),
  (x, y, color) =>
    shape(box(x - 25, y - 36, 50, 36), color) + stroke(`M${x} ${y - 36}v36M${x - 25} ${y - 18}h50`, gold[300], 3),
];

/** The grocer's shelves under their awning. */
function shelves() {
  const random = rng('shelves');
  const colors = [celadon[400], gold[500], '#7a4a2c', celadon[500], paper[400]];
  const pick = list => list[Math.floor(random() * list.length)];
  const shelf = y =>
    times(11, i => pick(WARES)(34 + i * 68, y, pick(colors))).join('') + shape(box(-4, y, 758, 12), WOOD);
  const awning = times(10, i =>
    shape(`M${i * 75} -4h75v84q-37.5 38 -75 0Z`, i % 2 ? mix(paper[300], ink[800], 0.45) : cinnabar[600]),
  );
  const body =
    path(box(0, 0, 750, 460), '#2a1c12') +
    [176, 256, 336, 416].map(shelf).join('') +
    [-6, 240, 736].map(x => shape(box(x, 0, 20, 460), WOOD)).join('') +
    path(box(0, 0, 750, 460), ink[900], 'opacity=".42"') +
    '<circle cx="126" cy="230" r="230" fill="url(#lamp)" opacity=".7"/>\n' +
    awning.join('') +
    lantern(22, 128, 0.9) +
    lantern(236, 118, 0.7);
  return { body, defs: lampDef(MOOD.dusk) };
}

/** By `ShopType`; those from 401 on are the tiers of the title shop, from 1001 on the pedlars on the road. */
const PLACES = {
  0: 'market',
  2: 'towerFoot',
  3: 'portraits',
  5: 'trial',
  6: 'arms',
  7: 'swordPeak',
  301: 'storehouse',
  901: 'porridge',
  902: 'debts',
  903: 'caravan',
};
const placeOf = type => PLACES[type] ?? (type > 1000 ? 'peddler' : 'ranks');

/** 750 x 460; the lower edge fades into the ink ground. */
function shop(type) {
  const { body, defs } = type === '1' ? shelves() : shopPlace(placeOf(+type));
  const lift = type === '1' ? 0 : 58; // the goods hide the ground
  return faded(
    750,
    460,
    [
      [0.66, '#fff'],
      [0.86, '#000'],
    ],
    'v',
    { body: `<g transform="translate(0 ${-lift})">\n${body}</g>`, defs },
    path(box(0, 0, 750, 460), ink[900], 'opacity=".14"'),
  );
}

function tierNumeral(code, state) {
  const { d } = glyphs(String.fromCodePoint(+code), { size: 36, x: 11, y: 18 });
  const [color, edge] = state === 'chosen' ? [ink[800], paper[100]] : ['#fff3d6', ink[900]];
  return svg(22, 36, path(d, color, outlined(edge, 4)));
}

export const pictures = {
  'shop-place': { size: [750, 460], scale: 1, large: true, draw: shop },
  'tier-numeral': { size: [22, 36], draw: tierNumeral },
};
