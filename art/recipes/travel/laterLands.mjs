// The landscapes of the fourth and fifth chapters: the bamboo slope, and the town that airs its books.
import {
  bamboo,
  birds,
  boat,
  fog,
  lattice,
  MOOD,
  mountains,
  pagoda,
  ripples,
  scene,
  sky,
  tree,
} from '../../lib/scenery.mjs';
import { mix, path, r, rng, stroke, T, times } from '../../lib/svg.mjs';
import { at, beds, jar, stove, townHouse } from '../world/props.mjs';
import { ellipse, fence, flowers, ground, rock, tufts, washes, willowTree } from './lands.mjs';

const W = 750;
const { ink, cinnabar } = T;

/** A bamboo shoot in its sheaths, about 100 high at k = 1. */
const shoot = (x, y, k) =>
  at(
    x,
    y,
    k,
    ellipse(4, 0, 34, 7, '#1d3a2a', 0.28) +
      path('M-24 0Q-27 -52 0 -104Q27 -52 24 0Q0 7 -24 0Z', '#8a7042') +
      path('M-24 0Q-25 -34 -13 -60Q6 -34 10 3Q-8 5 -24 0Z', '#a58a55') +
      path('M24 0Q25 -30 15 -56Q0 -30 -4 3Q12 5 24 0Z', '#b99d64') +
      path('M-13 -58Q-9 -82 0 -104Q12 -80 15 -56Q4 -46 -13 -58Z', '#9b7f4b') +
      stroke('M0 -104q-9 -8 -14 -6M0 -104q7 -10 14 -9M15 -56q10 -7 15 -4M-13 -60q-9 -6 -15 -2', '#7fa35a', 3.4) +
      stroke('M-14 -12Q-10 -36 -4 -50M14 -10Q12 -30 8 -42', '#6e5832', 1.6, 'opacity=".6"'),
  );

/**
 * The origin is the middle of the brim, so the hat can be set on the tip of a shoot. On the slope,
 * the shoot with its foot at 1130 and a scale of 1.08 ends at about 1018; the hat at 1028 sits 10
 * lower and covers the tip.
 */
const strawHat = (x, y, k) =>
  at(
    x,
    y,
    k,
    path('M-38 0Q0 14 38 0Q20 -7 14 -24Q0 -32 -14 -24Q-20 -7 -38 0Z', '#e3c987') +
      stroke('M-15 -18Q0 -11 15 -18', cinnabar[500], 5) +
      stroke('M-30 0Q0 8 30 0', '#b8985a', 1.6),
  );

/** The earth below a terrace's edge; `line` is a path without its start. */
const step = (start, line, height, y) =>
  path(
    `M0 ${start}${line}V${y + height}Q500 ${y + height + 22} 250 ${start + height + 2}T0 ${start + height}Z`,
    '#6f7a4c',
  ) +
  stroke(`M0 ${start}${line}`, '#dbe3b4', 5) +
  stroke(
    times(
      24,
      i => `M${i * 32 + 8} ${r(start + ((y - start) * i) / 24 + height * 0.45)}l${(i % 3) * 4 - 4} ${r(height * 0.5)}`,
    ).join(''),
    '#4b5c3a',
    2.4,
    'opacity=".45"',
  );

/**
 * The last argument of each `step` repeats the y at which its line ends, 500, 744 and 1036,
 * because the earth is closed downwards from there; the two must change together. The steps are
 * 22, 28 and 34 high, growing towards the viewer. Washes and tufts come before them, so no grass
 * lies over the bare earth, and the share of haze in the bamboo falls from 0.62 to 0.25 to none at
 * the front.
 */
const slope = m => [
  sky(m, 470, 150, 46, W),
  mountains('a', 'slope far', W, 300, 230, mix(m.far, m.haze, 0.45), m.haze, { len: 210 }),
  birds(300, 190, m.near, 0.7),
  bamboo(-20, W, 400, 300, mix('#6fa577', m.haze, 0.62), 17),
  fog('f0', 375, 380, 600, 90, m.haze, 0.9),
  ground('M0 430Q200 400 420 366T750 330', ['#cbdcae', '#8db580', '#3c6a4c']),
  bamboo(-30, 210, 450, 270, mix('#4f8a5c', m.haze, 0.25), 6),
  bamboo(560, 790, 372, 250, mix('#4f8a5c', m.haze, 0.25), 6),
  fog('f', 375, 396, 560, 36, m.haze, 0.8),
  washes('s1', [430, 1440], '#2c5a3f'),
  tufts('s2', [430, 1440], '#2f5f42'),
  step(560, 'Q250 590 500 520T750 500', 22, 500),
  step(800, 'Q230 838 470 760T750 744', 28, 744),
  step(1096, 'Q260 1140 500 1060T750 1036', 34, 1036),
  flowers('s3', [460, 1400], ['#fbf5e6', '#e8dd9a']),
  at(468, 730, 0.95, beds()) + at(70, 676, 0.8, beds()),
  at(330, 545, 0.62, stove()) + at(388, 547, 0.5, jar('#5f7f6f')),
  at(640, 950, 1.15, beds()) + fence(560, 972, 716, 938, 6, '#6b5236'),
  rock(318, 1000, 0.5, '#87907e') + rock(52, 1060, 0.7, '#7d8676'),
  shoot(262, 746, 0.5) + shoot(690, 690, 0.62) + shoot(60, 930, 0.86) + shoot(112, 950, 0.56) + shoot(560, 1186, 0.9),
  shoot(292, 1130, 1.08) + strawHat(292, 1028, 1),
  bamboo(-40, 50, 1480, 700, m.near, 3) + bamboo(700, 800, 1480, 640, m.near, 3),
];

/** Clear noon: the only day on which no lamp is lit. */
const NOON = {
  ...MOOD.spring,
  sky: ['#5f9fae', '#8fc0c2', '#cfe2cf', '#f3eccb', '#f8eed0'],
  haze: '#efe9cf',
  far: '#8fb0a6',
  sun: '#fff8dc',
};

/** An open book that lies on the ground, about 40 wide at k = 1. */
function openBook(x, y, k, turn, cover) {
  const lines = times(3, i => `M-15 ${-5 + i * 4}L-4 ${-3 + i * 4}M15 ${-5 + i * 4}L4 ${-3 + i * 4}`).join('');
  // The book is drawn around its own middle, and the transform scales first, then turns and then
  // moves, so it turns in place. The cover reaches 3 beyond the pages on both sides, and the right
  // page is darker than the left, which shows the fold.
  return (
    `<g transform="translate(${r(x)} ${r(y)}) rotate(${r(turn)}) scale(${k.toFixed(2)})">` +
    path('M-22 -8L0 -3L22 -8V10L0 14L-22 10Z', cover) +
    path('M-19 -10Q-9 -13 0 -6V10Q-9 4 -19 8Z', '#fffdf2') +
    path('M19 -10Q9 -13 0 -6V10Q9 4 19 8Z', '#f4ecd2') +
    stroke(lines, '#8a8672', 1.1) +
    '</g>\n'
  );
}
/**
 * `nearHouse` picks from this list by index and `street` counts round it by 4. A shorter list
 * would leave books without a cover colour, and `street` wouldn't reach a fifth entry.
 */
const COVERS = ['#3f5f7a', '#4f7d73', cinnabar[500], '#7a5a3a'];

/** A straw mat with books in rows. */
export function mat([columns, rows], seed) {
  // Two mats of the same size need different seeds, or their books would lie exactly alike.
  const R = rng(`mat${seed}`);
  // 50 for each column and 30 for each row, plus a margin: three columns and one row make 166 by
  // 44. The books start at 33 and stand 50 apart, so the last one at 133 leaves 33 on the right as
  // well.
  const [w, h] = [columns * 50 + 16, rows * 30 + 14];
  // The mat is 14 wider on each side at its lower edge, as if seen from above. The lines of the
  // weave widen by only 1.5 a side for each step of 10 and so stay inside the slanted edges.
  return (
    path(`M8 6h${w}l16 ${h}H${-8}Z`, '#5d5a44', 'opacity=".22"') +
    path(`M0 0h${w}l14 ${h}H-14Z`, '#d9bf83') +
    stroke(times(rows * 3, i => `M${r(-i * 1.5)} ${6 + i * 10}h${r(w + i * 3)}`).join(''), '#b39a5f', 1.4) +
    times(rows, row =>
      times(columns, i => openBook(33 + i * 50 + R.in(-4, 4), 20 + row * 30, 1, R.in(-9, 9), R.pick(COVERS))).join(''),
    ).join('')
  );
}

/** Loose pages on a line between two poles. */
const pageLine = (x0, y0, x1, y1, count) =>
  stroke(`M${x0} ${y0}v-92M${x1} ${y1}v-92`, '#6b5236', 6) +
  stroke(`M${x0} ${y0 - 84}Q${(x0 + x1) / 2} ${(y0 + y1) / 2 - 66} ${x1} ${y1 - 84}`, ink[600], 2) +
  times(count, i => {
    // Spreads the pages evenly and keeps the first and last clear of the poles by the same amount:
    // five pages run from 0.13 to 0.87 of the way.
    const t = (i + 0.7) / (count + 0.4);
    // The last term is the sag of the line. Its control point lies 18 below the height of the
    // ends, which makes the curve hang `36 * t * (1 - t)` lower, 9 in the middle. So the pages
    // touch the line exactly; changing the 66 in the curve means changing the 36 here.
    const [x, y] = [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t - 84 + 36 * t * (1 - t)];
    // The origin is the point on the line, so each page turns about where it hangs. The turn goes
    // through -6, -1 and 4 degrees, and the third page of every four is yellowed.
    return (
      `<g transform="translate(${r(x)} ${r(y)}) rotate(${(i % 3) * 5 - 6})">` +
      path(
        'M-12 0h24q3 18 -1 35h-24q4 -17 1 -35Z',
        i % 4 === 2 ? '#f0dfb4' : '#fffdf2',
        'stroke="#b9ad8c" stroke-width="1"',
      ) +
      stroke('M-6 6v22M0 6v22M6 6v16', '#8a8672', 1.3) +
      '</g>\n'
    );
  }).join('');

/** A house at the left edge, seen from above: books on its tiles, and a cat. */
function nearHouse(x, y, k) {
  // Each row ends 13 further right and 26 lower than the one above, which follows the slanted
  // right edge of the roof, from (300, 0) to (392, 180).
  const rows = times(6, i => `M-20 ${36 + i * 25}L${312 + i * 13} ${26 + i * 26}`).join('');
  // The lines start 26 apart at the ridge and end 33 apart at the eaves, so they fan out with the
  // roof.
  const tiles = times(13, i => `M${-20 + i * 26} 12L${-50 + i * 33} 186`).join('');
  // The wall, its shade, the door and the windows come before the roof, which covers the upper
  // edge of the wall. Ridge, eaves, books and cat follow on top. Everything is in the coordinates
  // of the house, so `k` scales the books and the cat with it.
  return at(
    x,
    y,
    k,
    path('M-20 180H352V286H-20Z', '#f6f1e1') +
      path('M-20 180H352V214H-20Z', '#8f8a78', 'opacity=".5"') +
      path('M150 222h58v64h-58Z', '#5b3524') +
      lattice(40, 222, 70, 38, '#e9dcb4', '#4a3a30') +
      lattice(250, 222, 70, 38, '#e9dcb4', '#4a3a30') +
      path('M-20 12L300 0L392 180L-20 190Z', '#4b5f63') +
      stroke(rows, '#2f4246', 2.4, 'opacity=".7"') +
      stroke(tiles, '#667d82', 4, 'opacity=".8"') +
      stroke('M-20 10L306 -3', '#2b3b40', 15) +
      stroke('M-20 190L394 180', '#2b3b40', 9) +
      stroke(times(14, i => `M${-14 + i * 31} ${r(192 - i * 0.7)}v.1`).join(''), '#93a5a3', 15) +
      openBook(72, 54, 1.5, -8, COVERS[0]) +
      openBook(158, 52, 1.5, 4, COVERS[2]) +
      openBook(112, 118, 1.7, -3, COVERS[1]) +
      openBook(214, 112, 1.7, -12, COVERS[3]) +
      openBook(308, 122, 1.7, 5, COVERS[0]) +
      cat(256, 34),
  );
}

/**
 * Defined below the function that uses it, which works because `nearHouse` runs only when `town`
 * is drawn, and `town` is handed over further down. The tail comes after the body and curls over
 * it.
 */
const cat = (x, y) =>
  at(
    x,
    y,
    1,
    ellipse(0, 2, 32, 9, '#1f2c2f', 0.4) +
      path('M-26 0Q-30 -24 -4 -24Q26 -24 28 -4Q14 6 -26 0Z', '#e8a55a') +
      path('M-32 -4Q-38 -20 -32 -30L-25 -24H-17L-10 -30Q-6 -14 -12 -5Q-22 2 -32 -4Z', '#f0b46c') +
      stroke('M-29 -13q3 3 6 0M-19 -13q3 3 6 0', ink[800], 1.8) +
      stroke('M26 -4Q38 6 16 5Q0 5 -4 2', '#d98f45', 6) +
      stroke('M4 -23v8M12 -22v8', '#c67a35', 3),
  );

/** A low stone bridge under the road, with a post every few steps. */
function footbridge([x0, y0], [x1, y1]) {
  // One parapet, `dx` away from the middle of the bridge: the rail, six posts that divide the
  // length into five, and a pale cap on each post. Both ends get a post.
  const side = dx =>
    stroke(`M${x0 + dx} ${y0 - 16}L${x1 + dx} ${y1 - 16}`, '#8f8a76', 9) +
    stroke(
      times(6, i => `M${r(x0 + dx + ((x1 - x0) * i) / 5)} ${r(y0 + ((y1 - y0) * i) / 5)}v-30`).join(''),
      '#77735f',
      9,
    ) +
    stroke(
      times(6, i => `M${r(x0 + dx + ((x1 - x0) * i) / 5)} ${r(y0 + ((y1 - y0) * i) / 5 - 28)}v-4`).join(''),
      '#d8d2bb',
      11,
    );
  // The deck is 100 wide and is painted first; the parapets stand at 46 to either side, just
  // inside its edges.
  return path(`M${x0 - 50} ${y0}H${x0 + 50}L${x1 + 50} ${y1}H${x1 - 50}Z`, '#c4bea6') + side(-46) + side(46);
}

function flagstones() {
  // A seed of its own, so the pattern stays the same at each drawing and doesn't depend on the
  // mats.
  const R = rng('flagstones');
  let [slabs, y] = ['', 404];
  for (let h = 13; y < 1480; y += h + 3, h *= 1.08)
    for (let x = -R.in(0, 60), w; x < W; x += w + 4) {
      w = h * R.in(2, 3.6);
      // Two colours are light and one is dark, each as likely as the others. The low opacity lets
      // the gradient of the ground show through.
      slabs += `<rect x="${r(x)}" y="${r(y)}" width="${r(w)}" height="${r(h)}" rx="5" fill="${R.pick(['#ffffff', '#fff3cf', '#8f8460'])}" opacity="${R.in(0.05, 0.15).toFixed(2)}"/>`;
    }
  return slabs;
}

/** A row of houses with books on the ridges. */
const street = (y, count, size, shift) =>
  times(count, i => {
    // The houses divide the width into `count - 1` gaps, so there must be at least two. Eight
    // houses with a shift of -18 stand about 107 apart, from -18 to 732. The size goes round in
    // three steps of 0.13.
    const [x, k] = [shift + i * (W / (count - 1)), size + (i % 3) * 0.13];
    // Every second house stands 10 lower, and its books drop with it. They lie 92 above the foot
    // and 12 to either side of the middle, both times `k`, so they stay on the ridge at any size.
    return (
      at(x, y + (i % 2) * 10, k, townHouse()) +
      times(2, n =>
        openBook(x + (n * 24 - 12) * k, y + (i % 2) * 10 - 92 * k, 0.55 * k, n * 8 - 4, COVERS[(i + n) % 4]),
      ).join('')
    );
  }).join('');

/**
 * Painted from far to near: the small row of houses goes in before the ground, the larger one
 * after the flagstones it stands on. The canal has to come before the boat and the footbridge,
 * whose ends at 1018 and 1146 lie beyond both banks. The book at (262, 1066) follows the boat and
 * so lies in it.
 */
const town = m => [
  sky(m, 470, 140, 54, W),
  mountains('a', 'books far', W, 310, 190, mix(m.far, m.haze, 0.4), m.haze, { len: 230 }),
  birds(290, 200, mix(m.near, m.haze, 0.3), 0.8),
  pagoda(316, 322, 58, m, { t: 0.35 }),
  street(352, 10, 0.62, 10),
  ground('M0 388H750', ['#f1ebd7', '#d5d0b8', '#9a9882']),
  fog('f', 375, 392, 560, 26, m.haze, 0.9),
  flagstones(),
  street(418, 8, 0.86, -18),
  path(
    'M-20 1040Q190 1018 380 1040T770 1026V1118Q560 1140 380 1132T-20 1128Z',
    '#6fa9ae',
    'stroke="#cbbf9a" stroke-width="13"',
  ) + ripples(10, 740, 1058, 1112, '#ffffff', 'book canal', 20),
  boat(266, 1092, 0.66, m.near) + openBook(262, 1066, 0.84, 4, COVERS[2]),
  at(230, 476, 0.62, mat([3, 1], 3)) + at(590, 640, 0.78, mat([2, 2], 4)),
  at(330, 850, 0.86, mat([2, 2], 5)) + at(560, 1000, 0.9, mat([2, 1], 2)),
  pageLine(560, 812, 716, 800, 5),
  willowTree(716, 1010, 0.62, '#4a3d30', '#7fa86a'),
  tree(20, 700, 0.55, '#4a3a30', '#f2c4c4', 5),
  footbridge([418, 1018], [380, 1146]),
  nearHouse(0, 786, 0.76),
  at(20, 1190, 1, mat([4, 2], 6)),
];

/**
 * `scene` gets the functions themselves and not finished drawings; each takes its mood as `m`.
 */
export const LATER_LANDS = { slope: scene(MOOD.spring, slope), books: scene(NOON, town) };

export const pictures = Object.fromEntries(Object.entries(LATER_LANDS).map(([name, land]) => [`land/${name}`, land]));
