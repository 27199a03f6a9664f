// Pictures of the guild's bounty boards and of its banquet.
import { burst, glint, glow, loop, motes, ring, sparks, sweep } from '../lib/effects.mjs';
import {
  birds,
  fog,
  garland,
  gate,
  hall,
  lantern,
  lattice,
  MOOD,
  mountains,
  pine,
  roof,
  sky,
  tree,
} from '../lib/scenery.mjs';
import { box, oval, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, rng, stroke, svg, T, times } from '../lib/svg.mjs';
import { at, bowl, DARK_WOOD, EDGE, jar, longTable, STONE, strip, view, WOOD } from './junto.mjs';

/**
 * Draws the bounty boards and the banquet hall, with the small plates, labels and lights that go
 * with them. Scenes are functions that take a mood and return layers from back to front, and view
 * or strip turns those layers into a picture. Furniture such as tables, jars and bowls is shared
 * with the junto recipes. The hall is laid out in fixed coordinates on a width of 1450 and a floor
 * line at 850, so its windows, pillars and beams have to be moved together.
 */
const { ink, paper, gold, cinnabar } = T;

// ---- bounties ----

function notice(x, y, sign, random) {
  // Three upright strokes at x = -16, -3 and 10, with lengths between 16 and 38. They draw from
  // the shared generator before the tilt does, so another call in between changes every notice
  // that follows.
  const lines = times(3, i => `M${i * 13 - 16} -2v${Math.round(random.in(16, 38))}`).join('');
  return (
    `<g transform="translate(${x} ${y}) rotate(${Math.round(random.in(-6, 6))})">` +
    box(-32, -46, 64, 92, sign === '急' ? gold[200] : paper[100], EDGE) +
    word(sign, 0, -22, 34, sign === '急' ? cinnabar[500] : ink[700]) +
    stroke(lines, ink[400], 3) +
    box(15, 26, 12, 12, cinnabar[400]) +
    oval(0, -43, 3, 3, ink[800]) +
    '</g>'
  );
}

function wall(m) {
  // One generator with a fixed seed serves the whole board. Each notice takes five values from it:
  // its height, three stroke lengths and its tilt.
  const random = rng('notices');
  // The six notices stand 79 apart, from x = 118 to 513, inside the board that spans 70 to 560.
  // The roof is painted after the posts and the board and covers their tops.
  return [
    sky(m, 610, 130, 40, 750),
    mountains('far', 'bounty', 750, 230, 130, m.far, m.haze, { len: 160 }),
    box(0, 236, 750, 240, mix(paper[200], m.haze, 0.5)) + box(0, 222, 750, 16, m.roof),
    birds(690, 120, m.near, 0.7),
    stroke('M62 460V160M568 460V160', m.wall, 20),
    box(70, 170, 490, 190, DARK_WOOD, EDGE),
    [...'赏寻急鹅赏募'].map((sign, i) => notice(118 + i * 79, 244 + random.in(-10, 10), sign, random)).join(''),
    roof(315, 172, 600, 70, m.roof, mix(m.roof, m.lamp, 0.35)),
    lantern(32, 216, 1.1),
  ];
}

/**
 * The track lies between the ground and the gate in the order. It is 30 wide at the horizon, y =
 * 220, and 70 high where it leaves at the right, running to x = 760 so that its end stays out of
 * sight.
 */
const road = m => [
  sky(m, 590, 130, 46, 750),
  mountains('far', 'bounty-a', 750, 190, 140, m.far, m.haze, { len: 170 }),
  fog('mist', 375, 210, 480, 34, m.haze, 0.9),
  box(0, 220, 750, 240, mix(m.near, m.haze, 0.45)),
  path('M470 220Q400 250 520 270L760 340V270Q500 246 500 220Z', mix(paper[200], m.haze, 0.4)),
  gate(110, 272, 190, m),
  pine(700, 280, 0.85, m.near),
  birds(380, 110, m.near),
];

/**
 * Things nearer to the viewer come later and stand lower: the hall at 332, the table at 352, the
 * jars at 360 and 366.
 */
const porch = m => [
  sky(m, 610, 120, 46, 750),
  mountains('far', 'bounty-p', 750, 290, 190, m.far, m.haze, { len: 170 }),
  box(0, 320, 750, 160, mix(STONE, m.near, 0.35)),
  hall(375, 332, 380, m),
  pine(60, 370, 1.1, m.near),
  at(375, 352, 0.8, longTable(420)),
  jar(640, 360, 1.2) + jar(688, 366, 0.9),
];

/** Behind a task's name, in the colour of its quality. */
function band(quality) {
  // A quality without an entry in T.quality throws here.
  const { deep, dark } = T.quality[quality];
  // Nearly solid up to 75% of the width, so that the name stays readable, then fading to nothing
  // at the right end.
  const fade = [
    [0, dark, 1],
    [0.75, deep, 0.95],
    [1, deep, 0],
  ];
  return svg(480, 46, path(notch(0, 0, 480, 46, 6), 'url(#band)'), lin('band', fade, 'h'));
}

/**
 * The inner plate is inset by 6 on all sides, which leaves an even wooden rim. The cords come
 * first, so the plate covers their lower ends.
 */
const tablet = () =>
  svg(
    112,
    140,
    stroke('M56 2L30 26M56 2L82 26', cinnabar[400], 4) +
      path(notch(4, 24, 104, 112, 12), DARK_WOOD, EDGE) +
      path(notch(10, 30, 92, 100, 10), ink[800], `stroke="${gold[400]}" stroke-width="2"`),
  );

/**
 * The signs are centred at 19, 46 and 73, which leaves 19 both above the first centre and below
 * the last in a height of 92.
 */
const helping = () =>
  svg(
    40,
    92,
    path(notch(1, 1, 38, 90, 5), cinnabar[500], `stroke="${gold[300]}" stroke-width="2"`) +
      [...'协助中'].map((sign, i) => word(sign, 20, 19 + i * 27, 27, paper[50])).join(''),
  );

// ---- the banquet ----

const HALL = { W: 1450, FLOOR: 850 };

function banquetHall(m) {
  const { W, FLOOR } = HALL;
  const dark = mix(m.wall, ink[900], 0.6);
  // Three columns and two rows of lattice, 2 * 74 + 66 = 214 wide. A bay at 38 ends at 252 and so
  // fits between the pillars at 14 and 274, which are 40 wide.
  const bay = x =>
    times(3, i =>
      times(2, row => lattice(x + i * 74, 500 + row * 112, 66, 104, mix(m.lamp, dark, 0.25 + row * 0.12), dark)).join(
        '',
      ),
    ).join('');
  // The shaft runs 14 past the floor line and its foot starts at 4 past it, so the two overlap
  // without a gap.
  const pillar = x =>
    box(x - 20, 0, 40, FLOOR + 14, cinnabar[600], EDGE) +
    box(x - 12, 0, 8, FLOOR + 14, cinnabar[400], 'opacity=".45"') +
    box(x - 30, FLOOR + 4, 60, 24, mix(STONE, dark, 0.4), EDGE);
  // Made for five signs, 44 apart: their centres run from 550 to 726, 30 away from both ends of
  // the board.
  const couplet = (x, text) =>
    box(x - 27, 520, 54, 236, cinnabar[500], `stroke="${gold[400]}" stroke-width="2"`) +
    [...text].map((sign, i) => word(sign, x, 550 + i * 44, 40, gold[200])).join('');
  // Seams fan out from the middle to suggest depth: 62 apart at the floor line and 120 apart at
  // the bottom. The middle one, i = 12, is upright at x = 725.
  const planks = times(25, i => `M${(i - 12) * 62 + W / 2} ${FLOOR}L${(i - 12) * 120 + W / 2} 1624`).join('');
  // The inset moves all four sides inwards, so the same shape gives the rug at 0 and its dashed
  // border at 22. The lower edge is wider than the upper one, in keeping with the planks.
  const rug = inset =>
    `M${50 + inset} ${1010 + inset}H${W - 50 - inset}L${W + 10 - inset} ${1410 - inset}H${inset - 10}Z`;
  const feast = x => at(x, 950, 1.3, longTable(330));
  const tones = (id, from, to) =>
    lin(id, [
      [0, from],
      [1, to],
    ]);
  // The first layer holds the two gradients that later ones refer to by id. The pillars follow the
  // windows and the wall, the beams cross over the pillars, and the tables and jars are last
  // because they stand nearest.
  return [
    {
      defs: tones('back', ink[900], mix(m.wall, ink[900], 0.25)) + tones('planks', mix(WOOD, ink[900], 0.3), ink[800]),
    },
    box(0, 0, W, FLOOR, 'url(#back)'),
    [38, 298, 938, 1198].map(bay).join(''),
    box(0, 740, W, FLOOR - 740, dark) +
      stroke(times(16, i => `M${i * 90 + 16} 760h68v68h-68Z`).join(''), mix(dark, m.lamp, 0.18), 3),
    box(0, FLOOR, W, 1624 - FLOOR, 'url(#planks)') + stroke(planks, ink[900], 2, 'opacity=".35"'),
    path(rug(0), mix(cinnabar[600], ink[900], 0.15), `stroke="${gold[500]}" stroke-width="6"`),
    path(rug(22), 'none', `stroke="${gold[500]}" stroke-width="2" stroke-dasharray="22 10"`),
    [245, 725, 1205]
      .map(x =>
        [150, 110, 40]
          .map(r => oval(x, 1200, r, r * 0.5, 'none', `stroke="${gold[500]}" stroke-width="3" opacity=".45"`))
          .join(''),
      )
      .join(''),
    oval(W / 2, 1080, 700, 260, 'url(#lamp)', 'opacity=".3"'),
    oval(W / 2, 700, 146, 146, mix(m.lamp, dark, 0.35), `stroke="${gold[400]}" stroke-width="8"`),
    tree(W / 2 - 20, 830, 0.85, dark, cinnabar[400]),
    oval(W / 2, 700, 230, 230, 'url(#lamp)', 'opacity=".6"'),
    [14, 274, 540, 910, 1176, 1436].map(pillar).join(''),
    [250, 440].map(y => box(0, y, W, 36, dark) + stroke(`M0 ${y + 36}H${W}`, gold[500], 3)).join(''),
    couplet(540, '江湖明日事') + couplet(910, '今晚且加餐'),
    box(590, 478, 270, 80, ink[800], `stroke="${gold[400]}" stroke-width="4"`) +
      word('管饱堂', W / 2, 518, 56, gold[200]),
    garland(-20, 470, 540, 470, 30, 5, 1.15) + garland(910, 470, W + 20, 470, 30, 5, 1.15),
    box(620, 838, 210, 22, WOOD, EDGE) + box(636, 860, 178, 60, DARK_WOOD, EDGE),
    times(4, i => bowl(668 + i * 38, 914, 1)).join(''),
    jar(590, 930, 1.3) + jar(862, 930, 1.3),
    feast(300) + feast(1150),
  ];
}

/**
 * The body is painted first, then the cloth over its mouth, then the label, whose diamond and sign
 * share the centre 85, 120.
 */
const greatJar = () =>
  svg(
    170,
    200,
    path('M56 44H114Q200 84 130 196H40Q-30 84 56 44Z', 'url(#glaze)', EDGE) +
      stroke('M40 80Q22 108 34 146', gold[200], 5, 'opacity=".35"') +
      path('M46 48Q40 14 66 18Q85 -2 104 18Q130 14 124 48Q85 60 46 48Z', cinnabar[500], EDGE) +
      stroke('M48 42Q85 54 122 42', gold[300], 4) +
      path('M85 72L133 120L85 168L37 120Z', cinnabar[400], EDGE) +
      word('酒', 85, 120, 56, ink[900]),
    lin('glaze', [
      [0, '#7a5138'],
      [1, '#33201a'],
    ]),
  );

export const pictures = {
  'bounty-wall': view(470, MOOD.dawn, wall),
  'bounty-road': view(400, MOOD.dawn, road),
  'bounty-porch': view(470, MOOD.dusk, porch),
  'bounty-band': { size: [480, 46], scale: 1, draw: band },
  'bounty-tablet': { size: [112, 140], draw: tablet },
  'bounty-heading': { size: [260, 70], draw: text => svg(260, 70, word(text, 130, 35, 56, ink[800])) },
  'bounty-helping': { size: [40, 92], draw: helping },
  'banquet-hall': {
    size: [HALL.W, 1624],
    scale: 1,
    large: true,
    // The mood goes to strip and to banquetHall separately, and both must get the same one. The
    // height of 1624 also appears in the hall's floor and planks.
    draw: () => strip(HALL.W, 0, 1624, MOOD.dusk, banquetHall(MOOD.dusk)),
  },
  'banquet-jar': { size: [170, 200], draw: greatJar },
};

/**
 * Effects are placed from their middle, so negative x moves the ring and its sparks to the left
 * part of the sweep: -266 within a half width of 338, -207 within 240. The banquet's box is as
 * wide as the hall, from -725 to 725.
 */
export const effects = {
  'Common/Ani/Junto/ui_xssx': () => ({
    play1: [
      sweep({ w: 676, h: 180 }),
      ring({ size: 260, brush: true, color: 'q5', x: -266, y: 26 }),
      sparks({ x: -266, y: 26 }),
    ],
  }),
  'Common/Ani/Junto/ui_xsdj': () => ({
    play1: [burst({ size: 420 }), ring({ size: 380, brush: true, color: 'cinnabar' })],
    play2: [sweep({ w: 480, h: 60 }), ring({ size: 110, brush: true, color: 'cinnabar', x: -207 }), glint({ x: -207 })],
  }),
  'Junto/Ani/banquet': () => ({ box: [-725, -350, 1450, 700], idle: loop(8, motes({ w: 1400, h: 640, count: 26 })) }),
  'Junto/Ani/gleam': () => ({
    box: [-80, -80, 160, 160],
    idle: loop(2.4, glow({ size: 190 }), motes({ w: 110, h: 110, count: 5 })),
  }),
};
