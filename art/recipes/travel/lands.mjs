// The landscapes of the first three chapters, and the road that climbs through them.
import { fall, loop, motes } from '../../lib/effects.mjs';
import {
  bamboo,
  banner,
  birds,
  boat,
  fog,
  hall,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  scene,
  sky,
  tree,
  willow,
} from '../../lib/scenery.mjs';
import { oval } from '../../lib/shapes.mjs';
import { lin, mix, path, r, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { table } from '../../lib/tables.mjs';

const W = 750;
/**
 * Wraps the opacity for `oval`, so callers give a plain number.
 */
export const ellipse = (x, y, rx, ry, fill, opacity = 1) => oval(x, y, rx, ry, fill, `opacity="${opacity}"`);

/** The ground from the outline `edge` downwards, in three washes from far to near. */
export const ground = (edge, [far, middle, near]) => ({
  body: path(`${edge}V1480H0Z`, 'url(#ground)'),
  defs: lin('ground', [
    [0, far],
    [0.4, middle],
    [1, near],
  ]),
});

/** Scatters things over the ground; nearer ones are larger. */
export function scatter(seed, count, [top, bottom], draw) {
  // The places come from a generator seeded by name, so a land keeps its pattern from one drawing
  // to the next. Another seed or count lays everything out anew.
  const R = rng(seed);
  // All places are picked before the first thing is drawn, so a change in how `draw` uses `R`
  // leaves them where they are. Sorting by y paints the near things last, over the far ones. The
  // scale follows from y as well: 0.8 at 420, 1 at 700 and 1.5 at 1400.
  return times(count, () => [R.in(0, W), R.in(top, bottom)])
    .sort((a, b) => a[1] - b[1])
    .map(([x, y]) => draw(x, y, 0.5 + y / 1400, R))
    .join('');
}

/**
 * Each tuft has three blades that start 3 apart: one bends left, one stands upright and one bends
 * right. At y = 700 the middle one is 17 high.
 */
export const tufts = (seed, range, color) =>
  scatter(seed, 90, range, (x, y, k) =>
    stroke(
      `M${r(x)} ${r(y)}q${r(-2 * k)} ${r(-9 * k)} ${r(-9 * k)} ${r(-13 * k)}M${r(x + 3)} ${r(y)}v${r(-17 * k)}M${r(x + 6)} ${r(y)}q${r(2 * k)} ${r(-8 * k)} ${r(9 * k)} ${r(-11 * k)}`,
      color,
      r(2 * k),
      'opacity=".5"',
    ),
  );
/**
 * Broad, nearly clear ellipses that break up the even gradient of the ground. Where several
 * overlap, the tint deepens.
 */
export const washes = (seed, range, color) =>
  scatter(seed, 22, range, (x, y, k, R) => ellipse(x, y, R.in(70, 170) * k, R.in(10, 24) * k, color, 0.13));
/**
 * Clumps of four dots, each with a colour of its own. The dots grow towards the viewer, but their
 * spread of 16 to either side stays the same.
 */
export const flowers = (seed, range, colors) =>
  scatter(seed, 26, range, (x, y, k, R) =>
    times(4, () => ellipse(x + R.in(-16, 16), y + R.in(-6, 6), 2.8 * k, 2.4 * k, R.pick(colors), 0.9)).join(''),
  );

/**
 * (x, y) is the middle of the rock's foot; at k = 1 it is 96 wide and 52 high. The shadow is
 * painted first and works `k` into its own numbers, while the other shapes get it through the
 * shared transform.
 */
export function rock(x, y, k, color) {
  // The transform scales the width of the cracks too, so they stay in proportion on a small rock.
  const at = `transform="translate(${r(x)} ${r(y)}) scale(${k})"`;
  return (
    ellipse(x + 6 * k, y, 58 * k, 11 * k, '#000000', 0.18) +
    path('M-48 0L-40 -30L-14 -52L18 -46L40 -22L48 0Q0 9 -48 0Z', color, at) +
    path('M-40 -30L-14 -52L18 -46L4 -28L-18 -22Z', mix(color, '#ffffff', 0.25), at) +
    stroke('M4 -28L12 0M-18 -22L-26 -2', mix(color, '#000000', 0.4), 2, `${at} opacity=".5"`)
  );
}

/**
 * Posts stand at both ends, hence the division by `posts - 1`: six posts from 470 to 640 are 34
 * apart. There must be at least two, since a single one would divide by zero. The rails run 28 and
 * 13 above the foot of the 38 high posts.
 */
export const fence = (x0, y0, x1, y1, posts, color) =>
  stroke(
    times(posts, i => `M${r(x0 + ((x1 - x0) * i) / (posts - 1))} ${r(y0 + ((y1 - y0) * i) / (posts - 1))}v-38`).join(
      '',
    ),
    color,
    5,
  ) + stroke(`M${x0} ${y0 - 28}L${x1} ${y1 - 28}M${x0} ${y0 - 13}L${x1} ${y1 - 13}`, color, 3);

export function reeds(x, y, count, color) {
  // The seed is made from the place, so clumps in different places differ, and moving a clump also
  // reshapes it.
  const R = rng(`reeds${x}${y}`);
  return times(count, () => {
    const [foot, h, lean] = [x + R.in(-46, 46), R.in(46, 96), R.in(-16, 22)];
    // The ear starts exactly where the stem ends, at `foot + lean` and `y - h`, and carries on a
    // third of the lean: a stem that leans 21 has an ear that leans 7.
    return (
      stroke(`M${r(foot)} ${y}q0 ${r(-h / 2)} ${r(lean)} ${r(-h)}`, color, 2.4) +
      stroke(`M${r(foot + lean)} ${r(y - h)}l${r(lean / 3)} -15`, '#efe2bf', 5)
    );
  }).join('');
}

/**
 * (x, y) is the foot of the trunk. Everything is drawn around zero inside the group, so `k`
 * shrinks the shadow, wood and leaves together. The leaves come after the wood and hang over it.
 */
export const willowTree = (x, y, k, wood, leaves) =>
  `<g transform="translate(${x} ${y}) scale(${k})">` +
  ellipse(0, 0, 120, 18, '#000000', 0.16) +
  stroke('M0 0Q-22 -130 4 -250Q16 -320 0 -370M2 -240Q60 -300 110 -336M-2 -200Q-60 -290 -112 -334', wood, 17) +
  willow(0, -384, 290, leaves, x, 34) +
  '</g>';

/**
 * Listed from far to near, which is the order of painting. The fog follows the ground to soften
 * its upper edge, and what stands on the meadow comes after the washes and tufts. The pond is a
 * dark ellipse with a smaller, lighter one 2 higher on top, so its rim looks thicker at the front.
 */
const outskirts = m => [
  sky(m, 400, 190, 52, W),
  mountains('a', 'road1', W, 330, 250, mix(m.far, m.haze, 0.4), m.haze, { len: 170 }),
  birds(250, 230, m.near, 0.8),
  mountains('b', 'road7', W, 400, 210, mix(m.far, m.near, 0.2), m.haze, { len: 260, marks: 0.7 }),
  pagoda(470, 352, 46, m, { t: 0.45 }),
  ground('M0 372Q140 330 320 366T750 350', ['#cfd6ae', '#a9bb84', '#5c7a55']),
  fog('f', 375, 362, 560, 40, m.haze, 0.9),
  stroke(
    'M-10 520Q120 470 210 500M470 470Q620 420 760 460M-10 700Q110 650 240 690M520 930Q640 880 760 900M200 1130Q420 1070 600 1120',
    '#e6e8c2',
    7,
    'opacity=".4"',
  ),
  washes('w1', [420, 1400], '#3f6247'),
  tufts('t1', [420, 1440], '#3f6247'),
  flowers('f1', [520, 1400], ['#fbf5e6', '#f0c9c0', '#f3e2b3']),
  pine(60, 470, 0.6, mix(m.near, m.haze, 0.35), 1) +
    pine(120, 452, 0.45, mix(m.near, m.haze, 0.45), 2) +
    pine(720, 470, 0.6, mix(m.near, m.haze, 0.35), 3),
  tree(84, 650, 0.62, '#4a3a30', '#f2c4c4', 4),
  rock(300, 700, 0.6, '#8f9884') + rock(690, 760, 0.8, '#87907e'),
  fence(470, 1010, 640, 960, 6, '#6b5236'),
  ellipse(400, 1090, 120, 32, '#587a62') +
    ellipse(400, 1088, 110, 26, '#a9cbc4') +
    ripples(310, 490, 1074, 1104, '#ffffff', 'pond', 7) +
    rock(505, 1106, 0.5, '#7d8676'),
  tree(716, 960, 0.85, '#3f3128', '#f4d2cc', 9),
  bamboo(-30, 50, 1480, 560, m.near, 3),
];

/**
 * The ripples cover the whole width and are painted before the bank, which hides those that fall
 * on land. Washes, tufts and flowers are scattered over the whole width too, so the clip `land`
 * keeps them off the water. It follows the outline of the bank only roughly, with numbers of its
 * own: whoever moves the bank must move the clip as well.
 */
const river = m => [
  sky(m, 540, 196, 56, W),
  mountains('a', 'ferry3', W, 306, 170, mix(m.far, m.near, 0.3), m.haze, { len: 200, sharp: 1.1 }),
  birds(400, 210, m.near, 0.8),
  {
    body: path('M0 300H750V1480H0Z', 'url(#water)'),
    defs: lin('water', [
      [0, m.sky[4]],
      [0.14, '#a9c0bb'],
      [1, '#4a7478'],
    ]),
  },
  fog('f', 375, 304, 560, 34, m.haze, 0.95),
  ripples(0, W, 320, 1460, '#ffffff', 'ferry', 110),
  boat(130, 372, 0.5, mix(m.near, m.haze, 0.3)) + boat(670, 420, 0.42, mix(m.near, m.haze, 0.35)),
  path(
    'M250 384Q380 344 520 372Q600 400 590 470Q700 520 672 620Q620 700 700 770Q760 790 780 800V1500H190Q260 1300 130 1160Q40 1060 110 950Q30 850 84 720Q170 640 150 560Q150 430 250 384Z',
    'url(#bank)',
    'stroke="#e9dfbd" stroke-width="14" stroke-linejoin="round"',
  ),
  {
    defs:
      lin('bank', [
        [0, '#d9d5ab'],
        [0.4, '#b4b985'],
        [1, '#6d8058'],
      ]) + '<clipPath id="land"><path d="M250 400H540L640 600L750 820V1480H240L140 1060L110 760Z"/></clipPath>',
  },
  `<g clip-path="url(#land)">${washes('w2', [420, 1400], '#4d6647')}${tufts('t2', [420, 1440], '#4d6647')}${flowers('f2', [520, 1400], ['#fbf5e6', '#ecd58f'])}</g>`,
  willowTree(212, 560, 0.46, '#4a3d30', '#6f9460'),
  reeds(650, 660, 12, '#5d6f48') + reeds(92, 790, 12, '#55693f') + reeds(150, 1170, 16, '#44573a'),
  stroke('M250 1010v-84M370 1030v-84M250 932Q310 966 370 952', '#5b452e', 5) +
    stroke(
      times(8, i => `M${258 + i * 15} ${r(938 + i * 3)}l4 56`).join('') +
        times(4, i => `M256 ${950 + i * 13}Q310 ${980 + i * 13} 368 ${968 + i * 13}`).join(''),
      '#5b452e',
      1.2,
      'opacity=".7"',
    ),
  rock(470, 740, 0.55, '#989a86') + rock(430, 1120, 0.7, '#858a76'),
  boat(56, 1010, 0.7, m.near),
];

/**
 * In the far row every second hall has two floors and stands 8 lower, so the ones at 150 and 500
 * rise above the rest. The paving has to follow the ground and come before the near houses, trees
 * and lamps, or it would run across them.
 */
const city = m => [
  sky(m, 150, 200, 46, W),
  mountains('a', 'bowl2', W, 290, 200, mix(m.far, m.haze, 0.15), m.haze, { len: 220 }),
  pagoda(590, 300, 70, m, { t: 0.4 }),
  [30, 150, 270, 500, 700].map((x, i) => hall(x, 326 + (i % 2) * 8, 140, m, { t: 0.42, floors: 1 + (i % 2) })).join(''),
  ground('M0 340H750', ['#b8a988', '#8f866e', '#4a473c']),
  fog('f', 375, 340, 560, 36, m.haze, 0.7),
  paving(),
  hall(20, 490, 190, m, { t: 0.18, floors: 2 }) + hall(740, 470, 170, m, { t: 0.18 }),
  tree(70, 720, 0.7, '#2f2620', '#d9683f', 3) + tree(716, 900, 0.8, '#2f2620', '#e0893f', 6),
  [
    [130, 620],
    [690, 740],
    [430, 1000],
    [40, 900],
  ]
    .map(([x, y]) => lampPost(x, y))
    .join(''),
  banner(560, 1010, 170, T.cinnabar[500], '面'),
  rock(300, 1110, 0.6, '#6f6c5d'),
];

function paving() {
  const R = rng('paving');
  // The first row starts 12 below the horizon of the city, which lies at 340. `y` is declared here
  // because the loop below counts in both `y` and `h`.
  let [slabs, y] = ['', 352];
  for (let h = 12; y < 1480; y += h + 3, h *= 1.075)
    for (let x = -R.in(0, 60), w; x < W; x += w + 4) {
      // The width follows the height of the row, so slabs grow in both directions towards the
      // viewer. The loop moves `y` on by the old height before `h` grows by 7.5 percent: rows
      // start at 352, 367 and 382.9, and the gap stays 3. Each row begins up to 60 outside the
      // picture, so the joints don't line up.
      w = h * R.in(2.4, 4.4);
      // The light colour stands twice in the list, so about two slabs in three are lighter than
      // the ground and one is darker.
      slabs += `<rect x="${r(x)}" y="${r(y)}" width="${r(w)}" height="${r(h)}" rx="4" fill="${R.pick(['#fff3d6', '#fff3d6', '#14110d'])}" opacity="${R.in(0.03, 0.1).toFixed(2)}"/>`;
    }
  return slabs;
}

/**
 * The pool of light is painted first and lies under the post. It refers to a gradient with the id
 * `lamp`, which the picture around it has to define.
 */
const lampPost = (x, y) =>
  `<ellipse cx="${x + 20}" cy="${y}" rx="110" ry="34" fill="url(#lamp)" opacity=".7"/>` +
  stroke(`M${x} ${y}v-132h30`, T.ink[700], 6) +
  lantern(x + 26, y - 108, 0.85);

export const LANDS = {
  outskirts: scene(MOOD.spring, outskirts),
  river: scene(MOOD.dawn, river),
  city: scene(MOOD.dusk, city),
};

/** A smooth line from below the screen through the nodes of a map, as points about 3 px apart. */
function course(nodes) {
  // `Position1` holds x and y as text with a comma between them. `Math.abs` turns each into a
  // number and drops its sign, so '200,-1100' becomes 200 and 1100.
  const stops = nodes.map(node => node.Position1.split(',').map(value => Math.abs(value)));
  const [x, y] = stops[0];
  // Two points lead in from below, offset towards the middle of the screen. A first node at (200,
  // 1100) gets (350, 1400) and (260, 1217) before it; 1400 lies below the lower edge at 1334, so
  // the road has no visible start.
  const way = [[x + (x < W / 2 ? 150 : -150), 1400], [x + (x < W / 2 ? 60 : -60), (y + 1334) / 2], ...stops];
  // Holds the index inside the list, so the first and last points stand in for the neighbours that
  // `blend` needs beyond the ends.
  const at = i => way[Math.max(0, Math.min(way.length - 1, i))];
  // A Catmull-Rom curve on one axis: it gives `b` at t = 0 and `c` at t = 1, so the road runs
  // through every node and not just near it. `a` and `d` set the direction at both ends, which
  // keeps the joins smooth.
  const blend = (a, b, c, d, t) =>
    0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3);
  // `slice(1)` only makes the count right, one round for each stretch between two points; round
  // `i` runs from point `i` to the next. The steps stop at 23/24 because the next stretch begins
  // with the end of this one.
  const points = way
    .slice(1)
    .flatMap((_, i) =>
      times(24, step =>
        [0, 1].map(axis => r(blend(at(i - 1)[axis], at(i)[axis], at(i + 1)[axis], at(i + 2)[axis], step / 24))),
      ),
    );
  // No stretch follows the last node, so it is added here by hand. Five nodes make seven points,
  // six stretches and 145 points in all.
  return `M${[...points, way.at(-1)].map(point => point.join(' ')).join('L')}`;
}

/** The whole road, or the trail that marks it as walked. */
function road(name, kind) {
  // The order of the rows in the table is the order of the road. At least one row must carry this
  // name, as `course` reads the first stop.
  const nodes = table('travel').filter(node => node.RoadPic === name);
  const d = course(nodes);
  // The course is made of many short straight pieces, and round joins keep the wide strokes from
  // showing corners between them.
  const round = 'stroke-linejoin="round"';
  // The trail uses the same course and size as the road, so laid over it the marks run along its
  // middle, one every 18 px.
  if (kind === 'walked') return svg(W, 1334, stroke(d, T.cinnabar[500], 7, `${round} stroke-dasharray="1 17"`));
  // Three strokes on one line, widest first: the shade shows 5 beyond the road on both sides, and
  // the light middle leaves 10 of the road's colour at either edge.
  return svg(
    W,
    1334,
    stroke(d, '#4a3d28', 58, `${round} opacity=".2"`) +
      stroke(d, '#dcc89a', 48, round) +
      stroke(d, '#ebdcb4', 28, `${round} opacity=".8"`),
  );
}

export const pictures = {
  ...Object.fromEntries(Object.entries(LANDS).map(([name, land]) => [`land/${name}`, land])),
  road: { size: [W, 1334], scale: 1, large: true, draw: road },
};

/**
 * The box has its origin in the middle: x runs from -375 to 375 and y from -812 to 812. All layers
 * given here share one loop.
 */
export const weather = (...layers) => ({ box: [-375, -812, W, 1624], idle: loop(14, ...layers) });

export const effects = {
  'SceneMap/weather/petals': () => weather(fall({ color: '#f6d3d0', count: 14, size: 18 })),
  'SceneMap/weather/catkins': () => weather(fall({ bit: 'dot', color: 'white', count: 18, size: 12, wind: 220 })),
  'SceneMap/weather/embers': () => weather(motes({ w: W, h: 1200, count: 20, rounds: 3 })),
};
