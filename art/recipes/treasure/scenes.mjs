// The lands that treasures come from, the hall of the draws, and the scrolls that are drawn from.
import { inlay } from '../../lib/icons.mjs';
import {
  bamboo,
  birds,
  boat,
  bridge,
  cloud,
  fog,
  garland,
  gate,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  ridge,
  ripples,
  room,
  scene,
  willow,
} from '../../lib/scenery.mjs';
import { disc, word } from '../../lib/shapes.mjs';
import { lin, mix, notch, path, rad, stroke, svg, T, times } from '../../lib/svg.mjs';
import { fadedFoot } from '../../lib/wash.mjs';

const { ink, gold, cinnabar } = T;
/**
 * The alcove takes its width from W too, but sets its own heights, so a change of W reaches beyond
 * the lands.
 */
const [W, H] = [750, 400];

const ground = (y, color) => path(`M0 ${y}H${W}V${H}H0Z`, color);
/**
 * t runs from 0 for the far colour to 1 for the near one, so nearer ranges get a larger t. The id
 * has to differ between ranges of one picture, as "far" and "near" do.
 */
const range = (id, seed, y, amp, m, t, options) =>
  mountains(id, seed, W, y, amp, mix(m.far, m.near, t), m.haze, options);
/**
 * The crest is at x = crest, 44 above y, and the slopes run out to y + 30 at the left and y + 14
 * at the right. For 268 and 170 that is a crest at 170, 224 between ends at 298 and 282. The shape
 * is closed along the bottom, so later dunes cover it.
 */
const dune = (y, crest, color) =>
  path(
    `M0 ${y + 30}Q${crest - 140} ${y + 20} ${crest} ${y - 44}Q${crest + 110} ${y + 24} ${W} ${y + 14}V${H}H0Z`,
    color,
  );
/**
 * x, y is the ground between the feet, and the legs reach up into the body so that no gap shows.
 */
const camel = (x, y, color) =>
  `<g transform="translate(${x} ${y})">${path('M-20 -18Q-16 -38 -8 -27Q0 -40 8 -25Q16 -22 17 -36Q20 -42 29 -36L22 -33Q22 -14 10 -13H-16Z', color)}${stroke('M-17 -15L-20 0M-12 -15L-9 0M4 -15L1 0M8 -15L12 0', color, 2.5)}</g>\n`;

/** Each with its mood, the place of its sun, and its parts. */
const LANDS = {
  all: [
    MOOD.dawn,
    [520, 170],
    m => [
      range('far', 'land0', 290, 170, m, 0),
      fog('mist', 380, 290, 480, 40, m.haze),
      range('near', 'land1', 380, 170, m, 0.6),
      cloud(440, 230, 0.8, m.haze),
      birds(330, 170, m.near),
    ],
  ],
  central: [
    MOOD.dusk,
    [390, 170],
    m => [
      range('far', 'land2', 270, 130, m, 0),
      pagoda(640, 310, 76, m, { t: 0.35 }),
      hall(120, 310, 190, m, { t: 0.3, floors: 2 }),
      ground(306, m.near),
      hall(530, 312, 130, m, { t: 0.15 }),
      gate(350, 316, 230, m),
      birds(200, 140, m.near, 0.8),
    ],
  ],
  southern: [
    MOOD.spring,
    [330, 150],
    m => [
      range('far', 'land3', 250, 90, m, 0, { sharp: 1 }),
      hall(600, 252, 150, m, { t: 0.3 }),
      ground(250, mix(m.far, m.haze, 0.45)),
      ripples(0, W, 258, 380, m.sun, 'land'),
      bridge(250, 560, 300, m),
      boat(150, 286, 0.6, m.near),
      willow(40, 330, 260, m.near),
      willow(720, 330, 220, m.near),
    ],
  ],
  bashu: [
    MOOD.night,
    [400, 140],
    m => [
      range('far', 'land4', 290, 230, m, 0, { len: 90 }),
      fog('mist', 380, 270, 480, 44, m.haze),
      range('near', 'land5', 380, 200, m, 0.6, { len: 120 }),
      hall(470, 300, 120, m, { floors: 2 }),
      path('M370 400L400 298H550L590 400Z', m.near),
      bamboo(0, 190, 400, 340, m.near),
      bamboo(620, 750, 400, 280, m.near, 4),
    ],
  ],
  foreign: [
    MOOD.ember,
    [400, 190],
    m => [
      range('far', 'land6', 250, 70, m, 0),
      pagoda(640, 262, 56, m, { t: 0.4 }),
      dune(268, 170, mix(m.haze, m.far, 0.35)),
      dune(300, 600, mix(m.haze, m.far, 0.7)),
      path('M0 296Q300 268 750 330V400H0Z', mix(m.far, m.near, 0.6)),
      times(4, i => camel(250 + i * 66, 290 + i * 2.5, m.near)).join(''),
    ],
  ],
  pavilion: [
    MOOD.night,
    [250, 190],
    m => [
      range('far', 'land7', 300, 150, m, 0),
      fog('mist', 380, 300, 480, 40, m.haze),
      ground(350, m.near),
      hall(400, 356, 250, m, { floors: 3, tall: 0.27, top: true }),
      pine(690, 360, 1.1, m.near, 5),
      pine(60, 370, 0.9, m.near, 8),
      garland(500, 230, 750, 200, 40, 4, 0.6),
    ],
  ],
};

/**
 * The same mood colours the sky, the lamp gradient and every part, so a land is relit by changing
 * its one MOOD entry. An unknown name throws when it is unpacked.
 */
function land(name) {
  const [mood, [x, y], parts] = LANDS[name];
  // Stops are 0.19 apart: five colours end at 0.76 and the last one fills the rest. Up to six fit
  // before a stop passes 1.
  const sky = lin(
    'sky',
    mood.sky.map((color, i) => [i * 0.19, color]),
  );
  // The sun and its glow come before the parts, so ranges and roofs can cover them. Within the
  // parts the order of the list runs from back to front.
  return fadedFoot(
    W,
    H,
    0.84,
    { body: path(`M0 0H${W}V${H}H0Z`, 'url(#sky)'), defs: lampDef(mood) + sky },
    disc(x, y, 170, 'url(#lamp)', 'opacity=".5"') + disc(x, y, 56, mood.sun),
    ...parts(mood),
  );
}

// ---- the scrolls: gold on indigo, so that the light of a draw shows on them

const SILK = '#17283f';
const gilt = (d, width = 2) => stroke(d, gold[400], width);
/**
 * Fills with #hill and #crest, which scroll defines, so this works only inside a scroll. The
 * crest's line fades out downwards, which leaves the foot of the hills without an edge.
 */
const hills = (seed, x, y, w, amp) =>
  `<g transform="translate(${x} 0)">${path(ridge(seed, w, y, amp, y + 6, { len: 46, step: 6 }).d, 'url(#hill)', `stroke="url(#crest)" stroke-width="2.5" stroke-linejoin="round"`)}</g>\n`;
/**
 * There are 48 marks, 7.5 degrees apart, and every fourth is long, which makes twelve long ones.
 * For a radius of 210 they start at 206 and end at 198 or 188, short of the inner ring at 184.
 */
const dial = radius =>
  disc(345, 320, radius, 'none', `stroke="${gold[400]}" stroke-width="2"`) +
  disc(345, 320, radius - 26, 'none', `stroke="${gold[500]}"`) +
  times(
    48,
    i => `<g transform="translate(345 320) rotate(${i * 7.5})">${gilt(`M0 ${-radius + 4}v${i % 4 ? 8 : 18}`, 1.5)}</g>`,
  ).join('');

function map() {
  const places = [
    ['西域', 150, 190],
    ['中原', 450, 240],
    ['巴蜀', 200, 440],
    ['江南', 540, 450],
  ];
  // The dotted roads all meet at 345, 330. The shine and the chest come last and cover that
  // crossing, while the names lie over the roads.
  return [
    hills('m1', 70, 160, 240, 70),
    hills('m2', 370, 180, 250, 90),
    hills('m3', 80, 390, 230, 110),
    hills('m4', 330, 530, 150, 50),
    stroke(
      'M60 270C170 220 230 330 330 290S520 330 630 280M60 520C170 480 250 520 340 420S540 370 630 390',
      '#5f93a8',
      7,
      'opacity=".6"',
    ),
    ripples(490, 630, 500, 560, gold[500], 'map', 14),
    stroke(
      'M150 230Q250 260 345 330Q400 320 450 280M345 330Q290 400 236 430M345 330Q450 370 510 424',
      gold[200],
      3,
      'stroke-dasharray="2 12"',
    ),
    ...places.map(([name, x, y]) => word(name, x, y, 36, gold[300])),
    disc(345, 330, 90, 'url(#shine)'),
    inlay('open-treasure-chest', 'gold', { size: 130, x: 345, y: 322 }),
  ];
}

/** One large thing in a dial, and four small ones around it. */
const study = (main, small) => () => [
  dial(210),
  disc(345, 320, 190, 'url(#shine)'),
  inlay(...main, { size: 230, x: 345, y: 316 }),
  ...small.map((glyph, i) =>
    inlay(glyph, main[1], { size: 76, x: i % 2 ? 576 : 114, y: i < 2 ? 130 : 510, id: `small${i}` }),
  ),
];

/**
 * Each value is a function that scroll calls for its list of parts. A study places its small
 * glyphs by index: 0 and 1 at the top, 2 and 3 at the bottom, even ones left and odd ones right. A
 * fifth would land on the third, so each list holds four.
 */
const PAINTINGS = {
  map,
  forge: study(['anvil-impact', 'gold'], ['katana', 'pocket-bow', 'kimono', 'boots']),
  jade: study(['crystal-cluster', 'jade'], ['gem-pendant', 'ring', 'emerald', 'prayer-beads']),
};

function scroll(name) {
  // The rod is 18 wide and centred behind the 34 wide roll, beyond which it sticks out by 22 at
  // both ends. Placed at 1 and 655, the two rollers leave a margin of 1 in the width of 690.
  const roller = x =>
    path(`M${x + 8} 2h18v636h-18Z`, 'url(#knob)', `stroke="${ink[900]}" stroke-width="2"`) +
    path(`M${x} 24h34v592h-34Z`, 'url(#roll)', `stroke="${ink[900]}" stroke-width="2"`);
  // The silk is 18 shorter than the red sheet at top and bottom, which leaves the red borders. The
  // rollers follow the painting because they have to cover the ends of the sheet.
  const { body, defs } = join(
    path('M20 36H670V604H20Z', cinnabar[700], `stroke="${ink[900]}" stroke-width="3"`),
    path('M20 54H670V586H20Z', 'url(#silk)'),
    gilt('M20 54H670M20 586H670'),
    gilt(notch(52, 70, 586, 500, 14), 1.5),
    ...PAINTINGS[name](),
    roller(1),
    roller(655),
  );
  // The bright colour lies at 0.4 and the dark one at both sides, so a flat strip looks like a
  // round bar lit from slightly left.
  const across = (id, a, b) =>
    lin(
      id,
      [
        [0, b],
        [0.4, a],
        [1, b],
      ],
      'h',
    );
  // The paintings refer to these gradients by id, so renaming one here means changing hills, map
  // or study as well.
  return svg(
    690,
    640,
    body,
    defs +
      rad(
        'silk',
        [
          [0, mix(SILK, '#4a7090', 0.35)],
          [1, SILK],
        ],
        0.5,
        0.5,
        0.7,
      ) +
      rad('shine', [
        [0, gold[300], 0.4],
        [1, gold[300], 0],
      ]) +
      lin('hill', [
        [0, '#4f8a86', 0.9],
        [1, '#4f8a86', 0],
      ]) +
      lin('crest', [
        [0.5, gold[300]],
        [0.95, gold[300], 0],
      ]) +
      across('roll', cinnabar[500], cinnabar[700]) +
      across('knob', gold[200], gold[600]),
  );
}

// ---- the alcove in which one treasure is shown

/** Shelves of uneven height at the left edge, or at the right. */
function curioShelf(isRight, glyphNames) {
  const x = isRight ? 612 : 0;
  const cells = times(glyphNames.length, i => {
    // Compartments are 128 high in steps of 140, so 12 of wood remains between them. The right
    // shelf is set 40 lower than the left. The fourth on the left ends at 270 + 6 + 128 = 404,
    // exactly where the table begins.
    const y = (isRight ? -110 : -150) + i * 140;
    return (
      path(notch(x + 8, y + 6, 122, 128, 10), ink[900], `fill-opacity=".6" stroke="${gold[600]}" stroke-width="3"`) +
      `<ellipse cx="${x + 69}" cy="${y + 110}" rx="56" ry="26" fill="url(#lamp)" opacity=".3"/>\n`
    );
  });
  const curios = glyphNames.map((glyph, i) => {
    // This is the top of the same compartment plus 80 on either side, so both pairs of numbers
    // have to move together.
    const y = (isRight ? -30 : -70) + i * 140;
    // x is part of the id because both shelves end up in one picture, where the left curio0-1 must
    // not clash with the right curio612-1.
    const { body, defs } = join(
      inlay(glyph, i % 2 ? 'gold' : 'jade', { size: 76, x: x + 69, y, id: `curio${x}-${i}` }),
    );
    // Only the body is dimmed; the defs are handed on apart so that join can collect them with the
    // others.
    return { body: `<g opacity=".45">${body}</g>`, defs };
  });
  return join(...cells, ...curios);
}

/** A round window on the night, between shelves and over a table that carries the lamps. */
const alcove = m => {
  const wood = mix(m.wall, ink[900], 0.55);
  // Joined on its own so that the whole view can be wrapped in one clipped group, while its defs
  // stay outside that group.
  const view = join(
    disc(375, 250, 210, 'url(#night)'),
    range('far', 'alcove', 380, 150, m, 0),
    fog('mist', 375, 390, 300, 36, m.haze),
    bamboo(170, 250, 460, 330, m.near, 3),
    pine(590, 420, 0.8, m.near, 5),
  );
  // The view is cut at radius 206. The frame covers 205 to 219 and so hides the cut. The table
  // begins at 404 and is painted after the window, whose lower part down to 456 disappears behind
  // it; the shelves come before the table for the same reason.
  return [
    path(`M0 -145H${W}V1480H0Z`, wood),
    {
      body: `<g clip-path="url(#window)">${view.body}</g>\n`,
      defs:
        view.defs +
        `<clipPath id="window">${disc(375, 250, 206, '#fff')}</clipPath>` +
        lin('night', [
          [0, m.sky[1]],
          [1, m.sky[4]],
        ]) +
        lin('table', [
          [0, mix(m.wall, gold[500], 0.25)],
          [0.22, wood],
          [1, ink[900]],
        ]),
    },
    disc(375, 250, 212, 'none', `stroke="${m.wall}" stroke-width="14"`),
    disc(375, 250, 204, 'none', `stroke="${gold[500]}" stroke-width="2.5"`),
    curioShelf(false, ['ring', 'porcelain-vase', 'scroll-unfurled', 'teapot']),
    curioShelf(true, ['emerald', 'prayer-beads', 'gem-pendant']),
    path(`M0 404H${W}V1480H0Z`, 'url(#table)'),
    stroke(`M0 404H${W}`, gold[500], 2.5),
    `<ellipse cx="375" cy="440" rx="330" ry="70" fill="url(#lamp)" opacity=".4"/>\n`,
  ];
};

/** A painting at the foot of a sheet of paper: somebody has been digging. */
function digging() {
  const [far, near] = [mix(T.paper[300], T.paper[100], 0.4), mix(T.paper[400], T.paper[300], 0.5)];
  // Only these parts go under the mask, so hills and pines fade towards the sides while the spade,
  // the mound and the hat stay solid.
  const { body, defs } = join(
    mountains('hills', 'digging', 668, 250, 170, far, T.paper[100], { marks: 0.3, len: 120 }),
    pine(96, 296, 0.95, near, 4),
    pine(592, 300, 0.75, near, 9),
  );
  // Drawn around 0, 0 and moved into place by the group below. It is joined separately because it
  // must not be masked.
  const { body: spade, defs: metal } = inlay('spade', 'bronze', { size: 150, x: 0, y: 0, id: 'metal' });
  const hat =
    path('M372 300L420 258L468 300Q420 314 372 300Z', gold[300], `stroke="${ink[500]}" stroke-width="3"`) +
    stroke('M420 260L394 304M420 260L446 304M420 260V307', gold[500], 2);
  // Used as a mask: black hides and white shows. The painting fades in over the first 14 percent,
  // about 94 of the 668 units, and out over the last.
  const sides = lin(
    'sides',
    [
      [0, '#000'],
      [0.14, '#fff'],
      [0.86, '#fff'],
      [1, '#000'],
    ],
    'h',
  );
  // The mound follows the spade and covers the end of its lower half, so the spade seems to stick
  // in the earth. The hat comes after the mound because it lies on it.
  return svg(
    668,
    320,
    `<g mask="url(#edge)">${body}</g><g transform="translate(290 206)">${spade}</g>` +
      path('M170 314Q262 226 356 280Q410 296 470 314Z', near) +
      hat +
      word('挖累了，歇会儿', 510, 124, 30, ink[400]),
    `${defs}${metal}${sides}<mask id="edge">${path('M0 0H668V320H0Z', 'url(#sides)')}</mask>`,
  );
}

/**
 * The entries made by scene pass a mood and a function that turns it into a list of parts from
 * back to front. In the hall the lanterns hang 90 from either side of the 750 width.
 */
export const pictures = {
  'scene/treasure-alcove': scene(MOOD.night, alcove),
  'treasure-land': { size: [W, H], scale: 1, draw: land },
  'treasure-digging': { size: [668, 320], scale: 1, draw: digging },
  'treasure-scroll': { size: [690, 640], scale: 1.2, draw: scroll },
  'scene/treasure-hall': scene(MOOD.night, m => [room(m, 860), lantern(90, 150, 1.3), lantern(660, 150, 1.3)]),
};
