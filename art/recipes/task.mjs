// Pictures of the tasks, the achievements, the battle pass and the timed events.
import { closedChest, loop, motes, rays } from '../lib/effects.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import {
  banner,
  birds,
  fog,
  garland,
  gate,
  hall,
  lampDef,
  lantern,
  lattice,
  MOOD,
  mountains,
  pagoda,
  pine,
  scene,
  sky,
  slabs,
  tree,
} from '../lib/scenery.mjs';
import { disc, lettered, pen, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, placed, stroke, svg, T, times } from '../lib/svg.mjs';
import { fadedFoot } from '../lib/wash.mjs';
import { offerPlace } from './places/offers.mjs';
import { PLACE } from './places/parts.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * From light to dark; `innWall` and the counters pick by position, so a shade put in between would
 * shift their colours.
 */
const WOOD = ['#a97243', '#7a4d28', '#452a14', '#2b1a0e'];
/**
 * Height of every `header` picture. Several landscapes below write 520 straight into their paths,
 * so a greater height here would leave a gap under them.
 */
const HEADER = 520;

/**
 * Gives path data, not markup: it has to go through `path` or `shape` to be drawn.
 */
const box = (x, y, w, h) => `M${x} ${y}h${w}v${h}h${-w}Z`;
const shape = pen(3);
/**
 * SVG applies the last transform first: the body is scaled, then turned, then moved. So bodies are
 * drawn around their own origin, and x, y are not affected by the scale. The ledger's right edge
 * at 104, with scale 0.9 and x 470, lands on 563.6.
 */
const at = (x, y, scale, angle, body) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})">\n${body}</g>\n`;
/**
 * Spreads the colours evenly: three get stops at 0, 0.5 and 1. It needs at least two, since a
 * single one would divide 0 by 0.
 */
const wash = (id, colors) =>
  lin(
    id,
    colors.map((color, i) => [i / (colors.length - 1), color]),
  );
/**
 * The cord ends at 0.3 of the length and the skirt starts at 0.34. The knob is drawn last to hide
 * that gap: for length 90 the gap runs from 27 to 30.6, the knob from 21 to 33.
 */
const tassel = (x, y, length) =>
  stroke(`M${x} ${y}v${length * 0.3}`, cinnabar[400], 3) +
  shape(`M${x - 4} ${y + length * 0.34}h8l6 ${length * 0.66}h-20Z`, cinnabar[400], 1.5) +
  disc(x, y + length * 0.3, 6, gold[300], `stroke="${ink[900]}" stroke-width="1.5"`);

/** The top of a screen; its left side is darkened for the words. */
const header = (mood, parts, shade = 0.6) => ({
  size: [750, HEADER],
  scale: 1,
  large: true,
  // The words of the request go on to `parts` after the mood; `passBanner` uses them, the other
  // headers ignore them. Nothing here relies on `this`, so the object can be spread into another
  // entry and `draw` still works.
  draw(...words) {
    const m = MOOD[mood];
    // These gradients serve the whole header: parts may use `url(#lamp)` without defining it. In
    // return a part must not name a gradient of its own 'lamp', 'air' or 'shade'.
    const defs =
      lampDef(m) +
      wash('air', m.sky.slice(0, 4)) +
      lin(
        'shade',
        [
          [0, ink[900], shade],
          [0.62, ink[900], 0],
        ],
        'h',
      );
    const whole = fill => path(box(0, 0, 750, HEADER), fill);
    // Order matters: the sky goes behind the parts and the shade over them, where it darkens their
    // left side and runs out at 0.62 of the width, x 465.
    return fadedFoot(
      750,
      HEADER,
      0.84,
      { defs, body: whole('url(#air)') },
      ...parts(m, ...words),
      whole('url(#shade)'),
    );
  },
});

/**
 * Far ridge, mist, near ridge, each over the one before. The near ridge has the seed with a "2"
 * added, so its outline does not repeat the far one. For y 300 the mist lies at 320 and the near
 * ridge at 430.
 */
const range = (m, seed, y = 330) => [
  mountains('far', seed, 750, y, 170, m.far, m.haze, { len: 160 }),
  fog('mist', 380, y + 20, 480, 44, m.haze, 0.8),
  mountains('near', `${seed}2`, 750, y + 130, 130, mix(m.far, m.near, 0.6), m.far),
];

/** Boards, a lit window and a beam. */
const innWall = (m, windowX) => [
  { defs: wash('wall', [WOOD[3], WOOD[2], WOOD[3]]), body: path(box(0, 0, 750, HEADER), 'url(#wall)') },
  times(12, i => stroke(`M${30 + i * 64} 0V${HEADER}`, ink[900], 2, 'opacity=".35"')).join(''),
  disc(windowX + 130, 230, 300, 'url(#lamp)', 'opacity=".5"'),
  lattice(windowX, 120, 260, 210, m.lamp, WOOD[3]),
  shape(box(-5, 84, 760, 22), WOOD[1]),
];

// ---- tasks ----

/** A wooden tag on its string, hanging from the origin. */
const chore = (text, isDone) =>
  stroke('M0 0V34', paper[300], 2) +
  shape('M-21 42L0 28L21 42V138H-21Z', paper[300], 2.5) +
  lettered(text, { size: 32, x: 0, y: 90, vertical: true }, ink[800]) +
  (isDone ? stroke('M-14 112L-2 128L24 92', cinnabar[400], 5) : '');

/**
 * The cover comes first and shows as a rim around the two pages, which mirror each other about x
 * 0. Of the four strokes on the right page the last two are short, 9 instead of 20, so the writing
 * breaks off there.
 */
const ledger = () =>
  shape('M-104 14L-86 -22H86L104 14Z', celadon[600]) +
  shape('M-96 6L-80 -30Q-36 -42 0 -26V10Q-44 -4 -96 6Z', paper[50], 2) +
  shape('M96 6L80 -30Q36 -42 0 -26V10Q44 -4 96 6Z', paper[100], 2) +
  times(4, i => stroke(`M${-68 + i * 15} -26l-6 20M${22 + i * 15} -26l5 ${i < 2 ? 20 : 9}`, ink[500], 2.5)).join('');

/**
 * The figure is drawn before the counter, whose top at y 384 cuts it off at the body; the ledger
 * comes after and lies on the board. The tags hang from y 104, just above the beam's lower edge at
 * 106, so no gap shows over their strings. `seal: false` must follow the spread, or a `seal` from
 * `person` would win.
 */
const counter = header('dusk', m => [
  ...innWall(m, 440),
  at(318, 104, 0.9, 4, chore('挑水', true)) +
    at(366, 104, 1.05, -3, chore('送信')) +
    at(412, 104, 0.8, 5, chore('补瓦')),
  placed(hero({ ...person('1021304'), seal: false }), { x: 462, y: 92, w: 250 }),
  shape(box(-5, 384, 760, 26), WOOD[0]) + shape(box(-5, 410, 760, 120), WOOD[2]),
  at(470, 380, 0.9, 0, ledger()),
  stroke('M716 106V150', ink[900], 2) + lantern(716, 180, 1.1),
]);

// ---- achievements ----

/** A lacquered board with gilt letters, centred on the origin. */
const plaque = (text, color) =>
  shape(notch(-150, -54, 300, 108, 12), gold[400], 4) +
  shape(notch(-138, -42, 276, 84, 9), color, 2) +
  word(text, 0, 0, 60, gold[200]) +
  stroke('M-156 -48Q-78 -18 0 -60Q78 -18 156 -48M-154 -48Q-170 0 -160 60M154 -48Q170 0 160 60', cinnabar[400], 11) +
  times(6, i => at(Math.cos(i * 1.05) * 14, Math.sin(i * 1.05) * 14 - 62, 1, 0, disc(0, 0, 12, cinnabar[500]))).join(
    '',
  ) +
  disc(0, -62, 9, gold[300]);

/**
 * x is the left edge and y the foot; the box grows upwards. The tag scales with the height: for y
 * 396 and h 84 the box starts at 312 and the tag sits at 360.7 with scale 0.93. The ribbon goes
 * over the lid, and the tag over both.
 */
const giftBox = (x, y, w, h, color) =>
  shape(box(x, y - h, w, h), color) +
  shape(box(x - 6, y - h, w + 12, h * 0.26), mix(color, paper[50], 0.18)) +
  shape(box(x + w / 2 - 9, y - h, 18, h), gold[300], 2) +
  at(x + w / 2, y - h * 0.42, h / 90, 45, shape(box(-19, -19, 38, 38), paper[100], 2)) +
  word('礼', x + w / 2, y - h * 0.42, h * 0.3, cinnabar[600]);

/**
 * The dark sheet starts at 106, the lower edge of the beam, and is laid before the plaques, so it
 * dims the wall and leaves them bright.
 */
const honours = header('dusk', m => [
  ...innWall(m, 400),
  path(box(0, 106, 750, 420), ink[900], 'opacity=".35"'),
  at(520, 226, 1.12, -2, plaque('有来有往', ink[800])),
  at(420, 368, 0.5, 3, plaque('路遥知马', celadon[600])) + at(622, 370, 0.5, -4, plaque('记得你好', cinnabar[700])),
]);

/**
 * The upper box stands on the large one: 398 - 120 = 278 is the top of the large box and the foot
 * given to the upper. Change both together.
 */
const presents = header('ember', m => [
  ...innWall(m, 400),
  garland(330, 108, 760, 108, 36, 4, 0.7),
  shape(box(-5, 384, 760, 140), WOOD[1]),
  giftBox(350, 396, 110, 84, celadon[400]) + giftBox(470, 398, 170, 120, cinnabar[500]),
  giftBox(500, 278, 112, 84, celadon[500]) + giftBox(648, 396, 84, 66, cinnabar[400]),
]);

// ---- the battle pass ----

/** A token of command with one letter, centred on the origin and about 300 high. */
function token(letter, color) {
  // The outline scaled about the origin: factor 1 is the gilt body, 0.84 the coloured field in it.
  // The rim that stays visible is about 12 wide at the shoulders and 20 at the foot.
  const outline = k => `M${-78 * k} ${-84 * k}L0 ${-140 * k}L${78 * k} ${-84 * k}L${62 * k} ${126 * k}H${-62 * k}Z`;
  // Uses `url(#gilt)` but brings no gradient, so each caller has to add one named 'gilt', as
  // `passBanner` and 'pass-token' do. Cord and tassel come before the body, which covers the
  // places where they are tied on.
  return (
    stroke('M0 -130Q-26 -176 0 -196Q26 -176 0 -130', cinnabar[400], 6) +
    tassel(0, 122, 90) +
    shape(outline(1), 'url(#gilt)', 5) +
    shape(outline(0.84), color, 3, gold[600]) +
    disc(0, -88, 10, gold[300], `stroke="${ink[900]}" stroke-width="2"`) +
    word(letter, 0, -14, 88, gold[200]) +
    word('令', 0, 66, 50, gold[300])
  );
}

/**
 * Takes a place name, a letter and a palette name from the request. The shade is 0.8 instead of
 * the usual 0.6, as the place behind the words is a full picture.
 */
const passBanner = header(
  'night',
  (m, name, letter, color) => {
    const { body, defs } = offerPlace(name);
    // The place is 855 wide from x -60, so it passes the left edge by 60 and the right by 45. The
    // lamp's glow lies between it and the token, on the same centre as the token.
    return [
      placed(svg(PLACE.w, PLACE.h, body, defs), { x: -60, w: 855 }),
      {
        defs: wash('gilt', [gold[200], gold[400], gold[500]]),
        body: disc(596, 250, 230, 'url(#lamp)', 'opacity=".7"'),
      },
      at(596, 250, 0.95, 9, token(letter, T[color][600])),
    ];
  },
  0.8,
);

// ---- sprints ----

/** Steps from the lower left to a summit, with flags along them. */
const stairway = header(
  'dawn',
  m => [
    disc(600, 170, 62, m.sun),
    ...range(m, 'sprint', 300),
    birds(400, 150, m.near, 0.8),
    shape('M250 520L420 380L520 300L590 214H668L750 330V520Z', mix(m.near, m.far, 0.25), 0),
    times(15, i => shape(box(340 + i * 17.5, 470 - i * 18, 86 - i * 3, 11), paper[200], 1.5)).join(''),
    pagoda(630, 216, 62, m, { floors: 3 }),
    banner(470, 440, 130, cinnabar[500], '争') +
      banner(556, 356, 110, cinnabar[500], '先') +
      pine(728, 320, 0.7, m.near, 5),
  ],
  0.72,
);

// ---- the fourteen-day road ----

const milestone = (x, y, k, text) =>
  at(x, y, k, 0, shape('M-20 0V-44Q0 -66 20 -44V0Z', paper[300], 2.5) + word(text, 0, -26, 28, cinnabar[600]));

/**
 * Distance comes from size: the stones for "one", "seven" and "last" shrink from 1.05 to 0.8 and
 * 0.55 while they climb from y 270 to 206, and the road narrows to 24 at the hall. A stone moved
 * along the road needs a scale to match. The shade is only 0.15, so the left part of the road
 * stays readable.
 */
const longRoad = header(
  'spring',
  m => [
    disc(330, 130, 44, m.sun),
    ...range(m, 'road', 190),
    path('M0 230Q200 180 420 196T750 170V520H0Z', mix(m.near, m.far, 0.55)),
    path(
      'M40 330Q140 250 330 246T520 206Q560 194 600 186H624Q590 204 590 214Q540 270 380 272T250 340V520H0Z',
      paper[200],
    ),
    hall(630, 188, 100, m, { floors: 2, t: 0.1 }),
    milestone(130, 270, 1.05, '一') + milestone(340, 244, 0.8, '七') + milestone(520, 206, 0.55, '末'),
    tree(712, 290, 0.7, m.near, '#e9a9a0', 4),
  ],
  0.15,
);

// ---- the ten best guilds ----

/** A hanging standard, 220 x 400, in the colour of its place. */
function standard(place) {
  // Places count from 1, the list from 0. The subtraction also turns a place given as text into a
  // number. Only 1 to 3 have a colour.
  const color = [cinnabar[600], celadon[600], '#3b3550'][place - 1];
  return svg(
    220,
    400,
    shape('M16 20H204V350L110 394L16 350Z', 'url(#cloth)', 4) +
      stroke('M28 34H192V342L110 380L28 342Z', gold[400], 2) +
      shape(box(4, 10, 212, 14), gold[400]) +
      disc(110, 112, 62, ink[900], `opacity=".5" stroke="${gold[300]}" stroke-width="2"`),
    wash('cloth', [mix(color, paper[50], 0.14), color, mix(color, ink[900], 0.45)]),
  );
}

// ---- the celebration ----

/** A tile that lies face down. */
const tile = () =>
  svg(
    120,
    120,
    shape(notch(3, 3, 114, 114, 10), 'url(#lacquer)', 3) +
      stroke(notch(11, 11, 98, 98, 8), gold[400], 2) +
      at(60, 60, 1, 45, shape(box(-27, -27, 54, 54), cinnabar[700], 2, gold[400])) +
      word('福', 60, 60, 42, gold[300]),
    wash('lacquer', [cinnabar[500], cinnabar[700]]),
  );

/**
 * The two honour entries spread a finished header and then set `scale`; written before the spread,
 * 0.8 would be overwritten by the header's 1. `size`, `large` and `draw` carry over.
 */
export const pictures = {
  'task-counter': counter,
  'honour-wall': { ...honours, scale: 0.8 },
  'honour-gifts': { ...presents, scale: 0.8 },
  'pass-banner': passBanner,
  'pass-token': {
    size: [76, 100],
    // At scale 0.34 around y 50 the body of the token reaches from 2.4 to 92.8 and so fills the
    // height of 100, while the tassel runs on past the lower edge. The gradient 'gilt' is added
    // here because `token` lacks it.
    draw: (letter, color) =>
      svg(76, 100, at(38, 50, 0.34, 0, token(letter, T[color][600])), wash('gilt', [gold[200], gold[400], gold[500]])),
  },
  'sprint-stairway': stairway,
  'long-road': longRoad,
  'guild-standard': { size: [220, 400], scale: 1.2, draw: standard },
  'festival-tile': { size: [120, 120], scale: 1.5, draw: tile },
  'scene/guild-gate': scene(MOOD.night, m => [
    sky(m, 600, 130, 46, 750),
    mountains('far', 'guilds', 750, 420, 240, m.far, m.haze),
    path(box(0, 640, 750, 900), m.near),
    slabs(640, m.haze, 0.2),
    gate(375, 650, 760, m, 0.15),
  ]),
  'scene/festival': scene(MOOD.dream, m => [
    sky(m, 560, 170, 70, 750),
    mountains('far', 'festival', 750, 340, 170, m.far, m.haze),
    pagoda(620, 420, 110, m) + hall(420, 430, 220, m, { floors: 2, t: 0.2 }),
    path(box(0, 420, 750, 1100), m.near),
    garland(-10, 90, 760, 60, 60, 8, 0.7),
  ]),
};

export const effects = {
  'Task/Ani/renwurichang/renwurichang_fx': () => ({ renwurichang: loop(1.8, closedChest({ size: 70 })) }),
  'Activity/Ani/winners': () => ({
    box: [-310, -310, 620, 620],
    play: loop(8, rays({ size: 620 }), motes({ w: 600, h: 380 })),
  }),
};
