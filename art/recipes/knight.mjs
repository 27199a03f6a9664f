// The places where heroes stand, and the lights of their growth.
import * as fx from '../lib/effects.mjs';
import {
  bamboo,
  banner,
  birds,
  cloud,
  crag,
  fog,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  pine,
  scene,
  sky,
  tree,
} from '../lib/scenery.mjs';
import { box, disc, word } from '../lib/shapes.mjs';
import { lin, mix, path, r, rad, rng, stroke, svg, T, times } from '../lib/svg.mjs';
import { faded, fadedFoot } from '../lib/wash.mjs';

const { ink, paper, gold, cinnabar, celadon, mist } = T;

const drawing = (w, h, ...parts) => {
  const { body, defs } = join(...parts);
  return svg(w, h, body, defs);
};

/** The picture above a list. */
const header = (h, m, parts) => ({
  size: [750, h],
  scale: 1.25,
  large: true,
  draw: () =>
    fadedFoot(
      750,
      h,
      0.8,
      {
        defs:
          lampDef(m) +
          lin(
            'air',
            m.sky.map((color, i) => [i * 0.2, color]),
          ),
      },
      box(0, 0, 750, h, 'url(#air)'),
      ...parts(m),
    ),
});

/** Darkens a scene from y downwards, where panels lie. */
const dusk = y => ({
  defs: lin('foot', [
    [0, ink[900], 0],
    [0.3, ink[900], 0.85],
    [1, ink[900]],
  ]),
  body: box(0, y, 750, 1480 - y, 'url(#foot)'),
});

const stars = (count, color) => {
  const R = rng('stars');
  return times(count, () =>
    disc(R.in(0, 750), R.in(-140, 380), r(R.in(0.8, 2)), color, `opacity="${r(R.in(0.3, 0.9))}"`),
  ).join('');
};

const terrace = m => [
  sky(m, 470, 270, 150, 750),
  stars(60, m.sun),
  mountains('far', 'terrace1', 750, 560, 260, mix(m.far, m.haze, 0.5), m.haze, { len: 170 }),
  cloud(200, 330, 0.8, mix(m.haze, m.sun, 0.35), 0.5),
  cloud(590, 410, 0.65, mix(m.haze, m.sun, 0.35), 0.5),
  mountains('near', 'terrace8', 750, 700, 220, mix(m.far, m.near, 0.35), m.haze, { len: 240 }),
  fog('low', 375, 700, 640, 80, mix(m.haze, m.sun, 0.3), 0.75),
  crag(375, 726, 470, 420, m),
  pine(150, 724, 0.8, m.near, 4),
  dusk(720),
];

const summit = m => [
  sky(m, 375, 430, 190, 750),
  mountains('far', 'summit3', 750, 680, 250, mix(m.far, m.haze, 0.3), m.haze, { len: 160 }),
  birds(90, 300, m.near, 0.9),
  fog('low', 375, 740, 700, 80, m.haze, 0.8),
  crag(375, 780, 520, 420, m),
  dusk(760),
];

const aboveClouds = m => [
  sky(m, 375, 420, 210, 750),
  stars(80, m.sun),
  mountains('far', 'clouds2', 750, 760, 200, m.far, m.haze, { len: 140 }),
  fog('low', 375, 760, 760, 110, m.sky[4], 0.9),
  ...[
    [90, 330, 0.8],
    [670, 470, 0.9],
    [100, 690, 1.3],
    [660, 720, 1.4],
    [375, 790, 2.1],
  ].map(([x, y, k]) => cloud(x, y, k, m.sky[4], 0.9)),
  dusk(800),
];

/** A wooden practice dummy standing on x, y. */
const dummy = (x, y, c) =>
  stroke(`M${x} ${y}v-96`, c, 17) +
  stroke(`M${x - 30} ${y - 76}l60 6M${x} ${y - 52}h32M${x} ${y - 30}l-24 10v18`, c, 7);

const practiceYard = m => [
  disc(300, 190, 190, 'url(#lamp)', 'opacity="0.5"') + disc(300, 190, 64, m.sun),
  mountains('far', 'yard4', 750, 290, 150, mix(m.far, m.haze, 0.25), m.haze, { len: 150 }),
  fog('mist', 330, 290, 480, 36, m.haze, 0.9),
  hall(400, 312, 230, m, { t: 0.12, floors: 2 }),
  box(0, 308, 750, 110, mix(m.near, m.far, 0.25)),
  bamboo(-10, 90, 330, 260, m.near, 4),
  banner(236, 326, 170, cinnabar[500], '侠'),
  dummy(130, 328, m.near) + dummy(196, 322, mix(m.near, m.far, 0.15)),
  pine(740, 320, 0.9, m.near, 6),
];

function wishTree(m) {
  const R = rng('threads');
  const thread = () => {
    const [x, y, long] = [R.in(250, 590), R.in(130, 220), R.in(40, 100)];
    return (
      stroke(`M${r(x)} ${r(y)}q6 ${r(long / 2)} -2 ${r(long)}`, cinnabar[400], 2) +
      box(r(x - 8), r(y + long), 12, 26, R.pick([cinnabar[400], gold[300]]), `stroke="${ink[900]}" stroke-width="1.5"`)
    );
  };
  return [
    disc(420, 210, 260, 'url(#lamp)', 'opacity="0.45"') + disc(420, 210, 130, m.sun, 'opacity="0.9"'),
    mountains('far', 'wish2', 750, 400, 170, m.far, m.haze, { len: 170 }),
    fog('mist', 375, 400, 520, 40, m.haze, 0.9),
    path('M0 500V440Q220 380 430 392T750 430V500Z', m.near),
    tree(420, 400, 1.3, m.near, '#e58a9a', 7),
    times(14, thread).join(''),
    hall(110, 428, 130, m),
    lantern(300, 250, 0.7) + lantern(540, 262, 0.7),
  ];
}

/** 660 x 240, pale enough to read text over. */
const wash = () =>
  faded(
    660,
    240,
    [
      [0, '#000'],
      [0.2, '#555'],
      [0.8, '#555'],
      [1, '#000'],
    ],
    'h',
    mountains('far', 'wash6', 660, 150, 110, mist[300], paper[100], { len: 120 }),
    mountains('near', 'wash2', 660, 190, 70, mist[500], paper[100], { len: 150 }),
  );

/** Somebody sitting cross-legged on x, y, seen from the side and facing right. */
const sitter = (x, y, robe, reaches) =>
  `<g transform="translate(${x} ${y})" stroke="${ink[900]}" stroke-width="3" stroke-linejoin="round">\n` +
  path('M-40 0Q-44 -50 -22 -84Q0 -94 16 -82Q26 -56 24 -32Q64 -30 66 -8Q60 2 40 0Z', robe) +
  disc(-8, -132, 9, ink[800]) +
  disc(0, -106, 20, '#ecc9a4') +
  path('M-20 -104Q-22 -130 4 -127Q16 -124 19 -114Q-2 -116 -8 -96Z', ink[800]) +
  path(reaches ? 'M-8 -78L72 -70V-54Q30 -40 -8 -54Z' : 'M-8 -76Q14 -60 44 -34L34 -22Q0 -30 -14 -54Z', robe) +
  (reaches ? path('M72 -54V-72Q76 -88 82 -84V-54Z', '#ecc9a4') : '') +
  '</g>\n';

/** 600 x 250: an elder's palms on a pupil's back. */
const powerPass = () =>
  faded(
    600,
    250,
    [
      [0, '#000'],
      [0.15, '#fff'],
      [0.85, '#fff'],
      [1, '#000'],
    ],
    'h',
    {
      defs: rad('warmth', [
        [0, gold[200]],
        [0.4, gold[300], 0.7],
        [1, gold[300], 0],
      ]),
    },
    disc(470, 62, 30, cinnabar[300], 'opacity="0.7"'),
    mountains('far', 'pass3', 600, 170, 120, mist[300], paper[100], { len: 120 }),
    disc(310, 150, 100, 'url(#warmth)'),
    pine(110, 222, 0.75, ink[600], 2),
    `<ellipse cx="305" cy="222" rx="170" ry="16" fill="${paper[400]}"/>\n`,
    sitter(350, 220, celadon[400], false) + sitter(228, 220, cinnabar[500], true),
    stroke('M300 116q-12 -16 2 -30t0 -30M322 108q12 -14 0 -28', gold[400], 3),
  );

/** 600 x 1020, on two rollers. */
function hangingScroll() {
  const edge = `stroke="${ink[900]}" stroke-width="3"`;
  const roller = (y, h) => box(0, y + 3, 600, h - 6, gold[400], edge) + box(22, y, 556, h, ink[700], edge);
  return drawing(
    600,
    1020,
    stroke('M190 44L300 4L410 44', cinnabar[400], 4),
    box(30, 50, 540, 940, celadon[500], edge) +
      box(56, 110, 488, 820, paper[100], `stroke="${gold[400]}" stroke-width="3"`),
    disc(270, 330, 150, cinnabar[300], 'opacity="0.35"'),
    { defs: '<clipPath id="sheet"><path d="M58 112H542V928H58Z"/></clipPath>', body: '<g clip-path="url(#sheet)">' },
    mountains('far', 'scroll5', 600, 620, 240, mist[300], paper[100], { len: 130 }),
    mountains('near', 'scroll9', 600, 800, 170, mist[500], paper[100], { len: 170 }),
    `<ellipse cx="280" cy="822" rx="150" ry="18" fill="${ink[500]}" opacity=".3"/></g>\n`,
    birds(90, 190, mist[600], 0.7),
    box(478, 856, 44, 44, cinnabar[500]) + word('侠', 500, 878, 36, paper[50]),
    roller(40, 22) + roller(982, 34),
  );
}

const gainArrow = () =>
  svg(
    48,
    32,
    path(
      'M3 11H26V3L45 16L26 29V21H3L8 16Z',
      gold[300],
      `stroke="${ink[800]}" stroke-width="2" stroke-linejoin="round"`,
    ),
  );

export const pictures = {
  'scene/terrace': scene(MOOD.night, terrace),
  'scene/summit': scene(MOOD.ember, summit),
  'scene/above-clouds': scene(MOOD.dream, aboveClouds),
  'practice-yard': header(410, MOOD.dusk, practiceYard),
  'wish-tree': header(500, MOOD.dream, wishTree),
  'knight-wash': { size: [660, 240], scale: 1, draw: wash },
  'power-pass': { size: [600, 250], scale: 1.5, draw: powerPass },
  'hanging-scroll': { size: [600, 1020], scale: 1, large: true, draw: hangingScroll },
  'gain-arrow': { size: [48, 32], draw: gainArrow },
};

const { beam, burst, dust, fall, gather, glow, loop, motes, rays, ring, sparks, sweep } = fx;
/** From the middle of a hero's figure to the feet. */
const FEET = 310;
const STAGE_WIDE = [-375, -375, 750, 750];

export const effects = {
  'Knight/Ani/terrace': () => ({
    box: STAGE_WIDE,
    play1: loop(8, motes({ w: 560, h: 600, color: 'jade', count: 14, bit: 'dot', size: 22 })),
  }),
  'Knight/Ani/halo': () => ({
    box: STAGE_WIDE,
    play1: loop(8, rays({ size: 900, alpha: 0.7 }), motes({ w: 640, h: 640 })),
    play2: loop(8, rays({ size: 1000, color: 'q8', alpha: 0.6 }), fall({ h: 900, count: 16 })),
  }),
  'Common/Ani/KnightLevelUpAnim/xiake_shengji_fx': () => ({
    xiake_shengji: [
      ring({ size: 520, flat: 0.25, y: FEET }),
      beam({ size: 340, h: 680, y: FEET, seconds: 0.8, alpha: 0.7 }),
      sparks({ size: 900, y: FEET, spread: 50, gravity: 0 }),
    ],
  }),
  'Common/Ani/KnightLevelUpAnim/ui_tuopo_guangmang': () => ({
    play1: loop(6, rays({ size: 560 }), motes({ w: 420, h: 300 })),
  }),
  'Common/Ani/IconAnim/ui_ty_guangmang': () => ({ play1: loop(6, glow({ size: 220 }), rays({ size: 320 })) }),
  // "jinjie_b" plays behind the hero and "jinjie_a" in front.
  'Common/Ani/jinjie_fx/jinjie_fx': () => ({
    jinjie_b: [gather({ size: 800, count: 22 }), beam({ size: 480, h: 900, y: FEET, at: 0.45, seconds: 0.8 })],
    jinjie_a: [
      burst({ size: 820, count: 20, at: 0.5 }),
      ring({ size: 760, flat: 0.25, y: FEET, at: 0.5 }),
      dust({ size: 640, y: FEET, at: 0.5, seconds: 0.7 }),
    ],
  }),
  'Knight/Ani/KnightFetterAnim/jiban_fx': () => ({
    jiban: [
      sweep({ w: 660, h: 200 }),
      ring({ size: 260, color: 'cinnabar', brush: true, x: 244 }),
      sparks({ x: 244, color: 'red' }),
    ],
  }),
};
