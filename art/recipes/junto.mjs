// Pictures of the guild: its compound in five layers, its buildings, the views above its screens, red packets.
import { fall, glow, loop, motes, rays } from '../lib/effects.mjs';
import { figure } from '../lib/figure.mjs';
import { person } from '../lib/people.mjs';
import {
  bamboo,
  banner,
  birds,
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
  roof,
  room,
  sky,
  tree,
} from '../lib/scenery.mjs';
import { box, oval, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, rng, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const DAY = MOOD.spring;
const [WOOD, DARK_WOOD, STONE, BLOSSOM] = ['#8a5c36', '#4f3320', '#a9a68f', '#f0aeb0'];

/** The theme's ink ground, at the height where the views end. */
const INK_GROUND = '#202829';

const EDGE = `stroke="${ink[800]}" stroke-width="2" stroke-linejoin="round"`;
/**
 * Moves first and scales second, so a thing grows about its own origin, the point where it touches
 * the ground, and keeps its footing at any size. Outlines scale along with it.
 */
const at = (x, y, k, body) => `<g transform="translate(${x} ${y}) scale(${k})">\n${body}</g>\n`;
/**
 * The number is half the shadow's width. It is centred a little below the origin and belongs first
 * in a drawing, so that the thing covers its upper part.
 */
const shadow = w => oval(0, 10, w, 20, ink[900], 'opacity=".16"');
/**
 * Lightens the mood's roof colour with its lamp for the second tone, so that small roofs match the
 * season without extra colours.
 */
const eaves = (y, w, h, m) => roof(0, y, w, h, m.roof, mix(m.roof, m.lamp, 0.35));

// ---- things, each standing on the origin ----

const jar = (x, y, k = 1) =>
  at(
    x,
    y,
    k,
    path('M-10 -44H10Q30 -30 16 0H-16Q-30 -30 -10 -44Z', '#5b3a2a', EDGE) +
      box(-12, -51, 24, 9, cinnabar[500], EDGE) +
      path('M0 -33L11 -22L0 -11L-11 -22Z', cinnabar[400]),
  );
const chest = (x, y, k = 1) =>
  at(
    x,
    y,
    k,
    path('M-28 0V-26Q-28 -40 0 -40Q28 -40 28 -26V0Z', cinnabar[600], EDGE) +
      stroke('M-28 -23H28M-16 -38V0M16 -38V0', gold[400], 3) +
      box(-5, -28, 10, 12, gold[200]),
  );
const bowl = (x, y, k = 1) =>
  at(x, y, k, path('M-13 -12H13Q11 0 0 0Q-11 0 -13 -12Z', paper[50], EDGE) + stroke('M-10 -7H10', '#5f86a8', 2));

function longTable(w) {
  const half = w / 2;
  // One place for each full 46 of width, then spread evenly: 240 gives 5 places, 48 apart. A width
  // below 46 gives none.
  const places = Math.floor(w / 46);
  // From back to front: shadow, legs, top, front edge, then what stands on it and the stools.
  // Every fourth place, beginning with the third, holds a jar in place of a bowl, so a table of 10
  // places has jars at the third and seventh.
  return (
    shadow(half + 20) +
    stroke(`M${20 - half} 4V-36M${half - 20} 4V-36M0 4V-36`, DARK_WOOD, 9) +
    path(`M${14 - half} -62H${half - 14}L${half} -40H${-half}Z`, mix(WOOD, gold[300], 0.3), EDGE) +
    box(-half, -40, w, 10, WOOD, EDGE) +
    times(places, i => (i % 4 === 2 ? jar : bowl)((i + 0.5) * (w / places) - half, -47, i % 4 === 2 ? 0.6 : 0.9)).join(
      '',
    ) +
    times(Math.floor(w / 70), i => {
      // Stools use their own spacing, one for each full 70. At 240 there are 3, set at -80, 0 and
      // 80; below 70 the list is empty, so the division by zero is never reached.
      const x = (i + 0.5) * (w / Math.floor(w / 70)) - half;
      return stroke(`M${x - 13} 22V2M${x + 13} 22V2`, DARK_WOOD, 5) + box(x - 20, -4, 40, 8, WOOD, EDGE);
    }).join('')
  );
}

const greatHall = m =>
  shadow(220) +
  hall(0, 0, 360, m, { floors: 2, tall: 0.32 }) +
  [-150, -62, 62, 150].map(x => lantern(x, -86, 0.9)).join('');

/**
 * Twelve door studs come from one index: the remainder by 4 picks the column and the quotient the
 * row, at -52, -32 and -12. The columns keep clear of the middle, where the doors meet. The eaves
 * follow the wall to cover its upper edge, and the chests come last to stand in front.
 */
const coffers = m =>
  shadow(140) +
  box(-100, -128, 200, 128, paper[100], EDGE) +
  box(-106, -30, 212, 36, STONE, EDGE) +
  stroke('M-106 -12H106M-70 -30v18M-20 -12v18M70 -30v18', ink[500], 1.5) +
  path('M-38 6V-62Q0 -104 38 -62V6Z', cinnabar[600], EDGE) +
  stroke('M0 6V-82', ink[800], 2) +
  times(12, i => oval([-26, -12, 12, 26][i % 4], -52 + Math.floor(i / 4) * 20, 2.6, 2.6, gold[300])).join('') +
  [-70, 70].map(x => oval(x, -80, 17, 17, gold[400], EDGE) + box(x - 5, -85, 10, 10, ink[700])).join('') +
  eaves(-124, 250, 62, m) +
  chest(-104, 20, 0.9) +
  chest(98, 22) +
  chest(104, -14, 0.7);

/**
 * The awning is 8 strips of 26, from -104 to 104. The lean (i - 3) * 3 runs from -9 to 12, which
 * makes the strips fan outwards. Goods placed at y -38 stand on the upper edge of the counter
 * board, so the two heights must change together.
 */
const store = m =>
  shadow(150) +
  hall(0, -6, 250, m, { tall: 0.46 }) +
  times(8, i =>
    path(`M${i * 26 - 104} -104h26l${(i - 3) * 3} 30q-14 12 -29 0Z`, i % 2 ? paper[100] : celadon[400], EDGE),
  ).join('') +
  box(-92, -30, 184, 40, WOOD, EDGE) +
  box(-100, -38, 200, 10, DARK_WOOD) +
  jar(-66, -38, 0.6) +
  bowl(-26, -38) +
  chest(60, -38, 0.55) +
  jar(-126, 20) +
  banner(128, 16, 200, celadon[500], '铺');

function bountyBoard(m) {
  // A fixed seed, started afresh on each call, serves to tilt the sheets alike in the compound and
  // in the single picture of the board.
  const random = rng('bounty');
  // Lays the sheets in two rows of four, 42 apart from -63 to 63. Number 5, the second of the
  // lower row, is the golden one.
  const sheet = i =>
    `<g transform="translate(${(i % 4) * 42 - 63} ${i < 4 ? -118 : -70}) rotate(${Math.round(random.in(-7, 7))})">` +
    box(-16, -20, 32, 40, i === 5 ? gold[200] : paper[50]) +
    stroke('M8 -13v24M0 -13v18M-8 -13v12', ink[500], 2) +
    oval(-8, 11, 4, 4, cinnabar[400]) +
    '</g>';
  return (
    shadow(120) +
    stroke('M-92 6V-156M92 6V-156', m.wall, 13) +
    box(-88, -146, 176, 106, DARK_WOOD, EDGE) +
    times(8, sheet).join('') +
    [-92, 92].map(x => box(x - 14, -8, 28, 18, STONE, EDGE)).join('') +
    eaves(-150, 230, 44, m)
  );
}

/**
 * The opening is drawn after the rope and covers its lower end, which makes the rope seem to go
 * down into the water. The stone wall likewise hides the feet of the posts.
 */
const well = m =>
  shadow(60) +
  stroke('M-38 -20V-104M38 -20V-104M-38 -76H38', DARK_WOOD, 7) +
  stroke('M0 -76V-40', paper[300], 2) +
  path('M-44 -36V0Q0 18 44 0V-36Z', STONE, EDGE) +
  oval(0, -36, 44, 11, ink[700], EDGE) +
  eaves(-102, 110, 26, m);

/**
 * The rails and uprights come last so that the spears stand behind them.
 */
const weaponRack = () =>
  shadow(70) +
  times(
    5,
    i => stroke(`M${i * 22 - 44} 0V-112`, WOOD, 4) + path(`M${i * 22 - 44} -138l6 26h-12Z`, paper[100], EDGE),
  ).join('') +
  stroke('M-62 6V-84M62 6V-84M-66 -76H66M-62 -16H62', DARK_WOOD, 7);

/** By `BuildId`, with the scale that fills a picture. */
const BUILDINGS = { 0: [greatHall, 1.1], 1: [coffers, 1.6], 2: [store, 1.42], 4: [bountyBoard, 1.64] };

function building(id) {
  // An id without an entry, such as 3, makes this destructuring throw. An id given as text works
  // too, since object keys are text.
  const [draw, k] = BUILDINGS[id];
  // The feet stand at y 366, which leaves 54 below. A shadow reaches 30 under the origin, or about
  // 49 at the largest scale of 1.64, so a bigger scale needs a higher footing.
  return svg(540, 420, at(270, 366, k, draw(DAY)), lampDef(DAY));
}

// ---- the compound ----

/** A strip of a scene, from the height `top` down. */
function strip(w, top, h, m, parts, { fadeFrom } = {}) {
  const { body, defs } = join({ defs: lampDef(m) }, ...parts);
  // Parts keep the heights of the whole scene, and this shift brings the wanted stretch into the
  // picture: with top 900, a tree at 1230 stands at 330. A negative top moves the scene down and
  // shows what lies above its zero line.
  const moved = `<g transform="translate(0 ${-top})">\n${body}</g>`;
  // The layers of the compound end here, since they are stacked and must keep their clear areas.
  // The full screen views go on to get a fade.
  if (!fadeFrom) return svg(w, h, moved, defs);
  // Both stops have the same colour and differ in opacity, so the picture sinks into the ground
  // colour without passing through another tint.
  const foot = lin('foot', [
    [fadeFrom, INK_GROUND, 0],
    [1, INK_GROUND, 1],
  ]);
  // The fade stands outside the shifted group, because it is measured on the finished picture and
  // not on the scene.
  return svg(w, h, moved + box(0, 0, w, h, 'url(#foot)'), defs + foot);
}

/**
 * Always runs down to 1480, whatever its start, so y must stay below that. The gradient spans the
 * box, so a lower start squeezes the same three greens together. It brings its own definition,
 * which join picks up.
 */
const ground = (w, y) => ({
  body: box(0, y, w, 1480 - y, 'url(#yard)'),
  defs: lin('yard', [
    [0, '#b9bd9c'],
    [0.4, '#97a37c'],
    [1, '#4d6247'],
  ]),
});

/** Paving that widens towards the viewer. */
function paving(x, y) {
  // Half the width of the path at a given distance below its start: 150 at the top and about 503
  // at 840. Rows, joints and outline all use it, so they stay in line with one another.
  const halfAt = depth => 150 + depth * 0.42;
  // The square term makes rows grow towards the viewer: 0, 20.4, 49.6 and so on to 825.6, just
  // inside the 840 of the outline. More rows would run past its foot.
  const rows = times(13, i => i * 16 + i * i * 4.4);
  const joints = rows.map((depth, i) => {
    // The last row has no successor, so its joints begin and end at the same depth and have no
    // length.
    const next = rows[i + 1] ?? depth;
    const across = times(5, k => {
      // Places a joint as a share of the half width, so its two ends widen with the path and keep
      // the perspective. Odd and even rows shift by a quarter in opposite directions: the leftmost
      // share is about -0.87 in even rows and -0.67 in odd ones, which staggers the stones.
      const share = (k - 2 + (i % 2 ? 0.25 : -0.25)) / 2.6;
      return `M${Math.round(x + share * halfAt(depth))} ${y + depth}L${Math.round(x + share * halfAt(next))} ${y + next}`;
    });
    return `M${x - halfAt(depth)} ${y + depth}H${x + halfAt(depth)}${across.join('')}`;
  });
  return (
    path(`M${x - 150} ${y}h300L${x + halfAt(840)} ${y + 840}H${x - halfAt(840)}Z`, '#cfc9ac', 'opacity=".85"') +
    stroke(joints.join(''), ink[500], 2, 'opacity=".22"')
  );
}

const blossom = (x, y, k) => tree(x, y, k, '#3b2f28', BLOSSOM);
const rock = (x, y, k, m) =>
  at(x, y, k, path('M-120 60Q-116 -20 -60 -36Q-30 -84 30 -56Q96 -50 124 60Z', mix(m.near, m.far, 0.22)));

/** Width, the height in the scene at which the picture begins, and its own height; from the front to the back. */
const LAYERS = [
  [
    1850,
    900,
    579,
    m => [
      blossom(90, 1230, 1.25),
      blossom(1770, 1230, 1.25),
      ...[60, 300, 560, 1300, 1540, 1800].map((x, i) => rock(x, 1196 + (i % 2) * 22, 1.1, m)),
      path('M0 1230Q460 1196 925 1222T1850 1216V1480H0Z', m.near),
    ],
  ],
  [
    1650,
    800,
    340,
    m => [
      at(640, 1078, 1, store(m)),
      at(1100, 1070, 1, well(m)),
      at(330, 1070, 1, weaponRack()),
      at(1400, 1076, 0.8, longTable(240)),
      jar(1170, 1090),
      pine(170, 1090, 1.2, m.near),
      blossom(1560, 1090, 0.9),
    ],
  ],
  [
    1400,
    600,
    310,
    m => [
      hall(130, 850, 200, m),
      hall(1270, 850, 200, m),
      blossom(275, 860, 0.8),
      blossom(1130, 866, 0.8),
      at(440, 856, 0.92, coffers(m)),
      at(952, 862, 0.86, bountyBoard(m)),
    ],
  ],
  [
    1150,
    180,
    1299,
    m => [
      mountains('ridge', 'guild-r', 1150, 560, 300, mix(m.far, m.near, 0.3), m.haze, { marks: 0.7, len: 240 }),
      pagoda(1060, 560, 90, m, { t: 0.3 }),
      fog('mist', 575, 560, 760, 60, m.haze, 0.8),
      bamboo(0, 170, 620, 360, mix(m.near, m.haze, 0.35), 5),
      ground(1150, 600),
      box(0, 566, 1150, 44, paper[100]) + box(0, 556, 1150, 13, m.roof) + box(0, 604, 1150, 8, STONE),
      paving(575, 640),
      pine(400, 610, 0.9, mix(m.near, m.haze, 0.15)),
      pine(760, 610, 0.85, mix(m.near, m.haze, 0.15)),
      hall(284, 630, 130, m, { floors: 2, tall: 0.5, top: true }) + lantern(226, 590, 0.7) + lantern(342, 590, 0.7),
      gate(862, 636, 190, m),
      at(575, 624, 1, greatHall(m)),
      banner(384, 690, 190, cinnabar[500], '义') + banner(740, 690, 190, cinnabar[500], '饭'),
      at(575, 840, 0.92, longTable(290)),
    ],
  ],
  [
    900,
    -145,
    800,
    m => [
      sky(m, 690, 200, 56, 900),
      mountains('a', 'guild-a', 900, 430, 290, mix(m.far, m.haze, 0.4), m.haze, { marks: 0.25, len: 170 }),
      cloud(180, 230, 0.9, paper[50], 0.7),
      cloud(720, 300, 0.7, paper[50], 0.7),
      birds(420, 210, m.near),
    ],
  ],
];

/** The dark way through the gate, to the world boss. */
const door = () =>
  svg(
    70,
    98,
    path('M2 98V18H68V98Z', 'url(#deep)'),
    lin('deep', [
      [0, ink[900]],
      [1, cinnabar[500]],
    ]),
  );

// ---- the views above full screens; each fades into the ink ground ----

const view = (h, m, parts, top = 0) => ({
  size: [750, h],
  scale: 1,
  large: true,
  // The fade covers the last 100 of the height, whatever the height: at 440 it begins at about
  // 0.77. The parts are made inside draw, so defining a view costs no drawing.
  draw: () => strip(750, top, h, m, parts(m), { fadeFrom: 1 - 100 / h }),
});

const FLAGS = [
  [46, cinnabar[500], '义'],
  [166, celadon[500], '镖'],
  [500, '#8a6428', '酒'],
  [600, '#3b5586', '剑'],
];

const street = m => [
  sky(m, 375, 210, 66, 750),
  mountains('far', 'guild-s', 750, 300, 170, m.far, m.haze, { len: 160 }),
  hall(110, 340, 200, m, { t: 0.25 }) + hall(640, 340, 200, m, { t: 0.25 }),
  box(0, 350, 750, 120, m.near),
  gate(375, 356, 290, m),
  ...FLAGS.map(([x, color, sign]) => banner(x, 370, 240, color, sign)),
];

function hallInside(m) {
  // The room is drawn 820 high and squeezed to 0.56 of that, about 459, to fit a wide and low
  // view. Only the room goes through the squeeze; the sign, lanterns and table are added outside
  // it and keep their proportions. The view starts at 180, so the table at 478 appears at 298.
  const { body, defs } = room(m, 820);
  return [
    { body: `<g transform="scale(1 .56)">${body}</g>`, defs },
    box(262, 274, 226, 74, ink[800], `stroke="${gold[400]}" stroke-width="4"`) +
      word('来了就坐', 375, 311, 46, gold[200]),
    lantern(226, 330, 1.3) + lantern(524, 330, 1.3),
    at(375, 478, 1.25, longTable(500)),
  ];
}

/**
 * With a top of -145 the ground at 470 appears 615 down. The view is 905 high and ends at scene
 * height 760, so the yard, which runs to 1480, fills its foot.
 */
const site = m => [
  sky(m, 620, 170, 50, 750),
  mountains('far', 'guild-b', 750, 400, 260, m.far, m.haze, { len: 180 }),
  cloud(130, 190, 0.8, paper[50], 0.7),
  ground(750, 470),
  fog('mist', 375, 470, 520, 44, m.haze, 0.9),
  blossom(30, 540, 1),
  pine(716, 540, 1.2, m.near),
];

/**
 * The upper garland starts and ends 20 outside the 750 wide picture, so its ends are not seen
 * hanging in the air.
 */
const lanterns = m => [
  sky(m, 375, 330, 70, 750),
  mountains('far', 'guild-l', 750, 370, 150, m.far, m.haze, { len: 170 }),
  hall(570, 400, 210, m, { floors: 2, top: true }),
  tree(110, 430, 0.95, m.near, cinnabar[400]),
  garland(-20, 96, 770, 110, 36, 7, 1.25),
  garland(-20, 210, 470, 226, 22, 5, 0.8),
];

// ---- red packets ----

const RED = lin('red', [
  [0, cinnabar[400]],
  [1, cinnabar[600]],
]);
const TRIM = `stroke="${gold[300]}" stroke-width="4" stroke-linejoin="round"`;

function redPacket(state) {
  // The pocket's upper edge sags by half of the 170 in its curve: from top 130 it is lowest at
  // 215. Its foot stays put, so top alone decides how much shows above it.
  const cover = top =>
    path(`M4 ${top}Q240 ${top + 170} 476 ${top}V616Q476 636 456 636H24Q4 636 4 616Z`, 'url(#red)', TRIM);
  const clouds = cloud(110, 590, 0.7, cinnabar[400], 0.5) + cloud(376, 570, 0.6, cinnabar[400], 0.5);
  // When open, the order is raised flap, slip, pocket: the slip reaches from 84 to 284 and the
  // pocket hides the part below its edge. Any other state gives the closed packet, where the flap
  // comes last and hangs over the pocket down to about 213.
  const body =
    state === 'open'
      ? path('M4 130L200 12Q240 -6 280 12L476 130V300H4Z', cinnabar[600], TRIM) +
        box(60, 84, 360, 200, gold[200], EDGE) +
        cover(130)
      : cover(100) + path('M24 4H456Q476 4 476 24V130Q240 296 4 130V24Q4 4 24 4Z', cinnabar[500], TRIM);
  return svg(480, 640, body + clouds, RED);
}

/**
 * The curve is lowest at 170 + (316 - 170) / 2 = 243, which with half of the trim ends at 245 and
 * just fits the height of 250.
 */
const flap = () =>
  svg(
    620,
    250,
    path('M14 2H606Q618 2 618 14V170Q310 316 2 170V14Q2 2 14 2Z', 'url(#red)', TRIM) +
      cloud(100, 60, 0.6, cinnabar[600], 0.5) +
      cloud(520, 70, 0.6, cinnabar[600], 0.5),
    RED,
  );

const coin = sign =>
  svg(
    140,
    140,
    oval(70, 70, 67, 67, gold[300], `stroke="${gold[500]}" stroke-width="5"`) +
      oval(70, 70, 55, 55, gold[200], `stroke="${gold[400]}" stroke-width="2"`) +
      word(sign, 70, 70, 78, cinnabar[600]),
  );

/** Three letters in a frame; with `ground` on a slip of paper, for where the red would not show. */
const stamp = (text, ground) =>
  svg(
    150,
    62,
    path(notch(3, 3, 144, 56, 6), ground ? paper[100] : 'none', `stroke="${cinnabar[500]}" stroke-width="4"`) +
      word(text, 75, 31, 40, cinnabar[500]),
  );

// Also drawn with in banquet.mjs.
export { at, bowl, DARK_WOOD, EDGE, jar, longTable, STONE, strip, view, WOOD };

/**
 * The number in guild-map-0 to guild-map-4 is the place in LAYERS, with 0 in front, so reordering
 * the list renames the pictures. Size and strip take width and height from the same entry and
 * cannot drift apart.
 */
export const pictures = {
  ...Object.fromEntries(
    LAYERS.map(([w, top, h, parts], i) => [
      `guild-map-${i}`,
      { size: [w, h], scale: 1, large: true, draw: () => strip(w, top, h, DAY, parts(DAY)) },
    ]),
  ),
  'guild-door': { size: [70, 98], scale: 1, draw: door },
  'guild-building': { size: [540, 420], scale: 1, draw: building },
  'guild-street': view(440, MOOD.dusk, street),
  'guild-hall': view(440, MOOD.dusk, hallInside, 180),
  'guild-site': view(905, DAY, site, -145),
  'guild-lanterns': view(480, MOOD.ember, lanterns),
  'guild-stamp': { size: [150, 62], draw: stamp },
  'red-packet': { size: [480, 640], scale: 1, draw: redPacket },
  'packet-flap': { size: [620, 250], scale: 1, draw: flap },
  'packet-coin': { size: [140, 140], scale: 1.5, draw: coin },
};

export const figures = Object.fromEntries(
  [1020402, 1020403].map(id => [`Junto/Ani/member/${id}`, () => figure(person(id), { pixels: 1.2 })]),
);

/**
 * Boxes are given as corner and size around a middle origin: the petals' one, from -375 and -667,
 * is 750 x 1334. The petals share BLOSSOM with the trees of the compound, so that both change
 * together.
 */
export const effects = {
  'Junto/Ani/door': () => ({
    box: [-50, -60, 100, 120],
    idle: loop(3, glow({ size: 130, color: 'red' }), motes({ w: 60, h: 70, color: 'fire', count: 5 })),
  }),
  'Junto/Ani/petals': () => ({ box: [-375, -667, 750, 1334], idle: loop(14, fall({ color: BLOSSOM, count: 12 })) }),
  'Junto/Ani/packetLight': () => ({
    box: [-450, -450, 900, 900],
    idle: loop(6, rays({ size: 900 }), motes({ w: 640, h: 760 })),
  }),
};
