// Visits to characters: their veranda and yard, the prize wheel, gifts; and the notice board of the errands.
import { glint, glow, loop, motes, rays, rim } from '../../lib/effects.mjs';
import {
  bamboo,
  banner,
  birds,
  fog,
  garland,
  hall,
  lantern,
  MOOD,
  mountains,
  pine,
  roof,
  scene,
  sky,
  slabs,
  tree,
  willow,
} from '../../lib/scenery.mjs';
import { block, sound } from '../../lib/sound.mjs';
import { pen, rimmed, word } from '../../lib/shapes.mjs';
import { lin, mix, path, r, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { at, crate, jar, table } from './props.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const shape = pen(3);
const turned = (degrees, body) => `<g transform="rotate(${degrees})">${body}</g>\n`;
const [WOOD, DARK] = ['#6b4529', '#3a2619'];
const rect = (x, y, w, h) => `M${x} ${y}h${w}v${h}h${-w}Z`;

const ground = (y, near, far) => ({
  body: path(rect(0, y, 750, 1480 - y), 'url(#ground)') + slabs(y, '#000000', 0.22),
  defs: lin('ground', [
    [0, near],
    [0.6, far],
  ]),
});

const veranda = m => [
  sky(m, 520, 270, 74, 750),
  mountains('far', 'visit2', 750, 500, 220, mix(m.far, m.haze, 0.4), m.haze, { len: 170 }),
  birds(150, 330, m.near, 0.9),
  fog('mist', 375, 500, 520, 60, m.haze, 0.9),
  mountains('near', 'visit9', 750, 620, 130, mix(m.far, m.near, 0.4), m.haze, { len: 240 }),
  tree(650, 640, 1.3, '#4a3a30', '#f2c4c4', 5),
  willow(70, 640, 400, mix(m.near, celadon[400], 0.5), 3),
  ground(640, '#8a6440', DARK),
  stroke(`M0 548H750M0 622H750${times(16, i => `M${i * 50} 548v74`).join('')}`, cinnabar[600], 9),
  shape(rect(-6, -145, 34, 800), cinnabar[600]) + shape(rect(722, -145, 34, 800), cinnabar[600]),
  shape(rect(0, -145, 750, 215), DARK) + stroke(`M0 104H750${times(16, i => `M${i * 50} 70v34`).join('')}`, WOOD, 6),
  stroke(times(11, i => `M${-75 + i * 90} -145L${25 + i * 70} 44`).join(''), WOOD, 14) +
    shape(rect(-4, 40, 758, 30), cinnabar[600]),
  stroke('M660 104v44', ink[800], 2) + lantern(660, 170, 1.1) + at(640, 720, 1.3, table()),
];

const post = (x, y, k) =>
  at(
    x,
    y,
    k,
    shape(rect(-13, -130, 26, 130), '#96693c', 2) +
      stroke('M-38 -98H38M0 -66H40M0 -40l-28 24', DARK, 8) +
      stroke('M-13 -116h26M-13 -110h26', paper[200], 3),
  );

const sparringYard = m => [
  sky(m, 375, 300, 130, 750),
  mountains('far', 'yard4', 750, 480, 230, mix(m.far, m.haze, 0.3), m.haze, { len: 160 }),
  fog('mist', 375, 500, 520, 60, m.haze, 0.9),
  bamboo(-10, 130, 600, 560, m.near, 4),
  pine(690, 560, 1.5, m.near, 8),
  path(rect(0, 530, 750, 90), paper[300]) + shape(rect(-4, 508, 758, 26), '#3d5157'),
  ground(620, '#9b9079', ink[700]),
  `<ellipse cx="375" cy="752" rx="270" ry="56" fill="none" stroke="${cinnabar[500]}" stroke-width="8" opacity=".7"/>`,
  banner(170, 640, 300, cinnabar[500], '武'),
  post(76, 740, 1.4),
];

function noticeBoard(m) {
  const R = rng('planks');
  const plank = i =>
    path(rect(30, 400 + i * 58, 690, 58), mix(DARK, WOOD, R.in(0.15, 0.5)), `stroke="${ink[900]}" stroke-width="2"`);
  return [
    sky(m, 600, 170, 56, 750),
    mountains('far', 'board1', 750, 380, 200, mix(m.far, m.haze, 0.3), m.haze, { len: 160 }),
    hall(40, 640, 300, m, { floors: 2, t: 0.3 }),
    hall(720, 640, 300, m, { floors: 2, t: 0.3 }),
    ground(620, '#6d6553', ink[800]),
    shape(rect(14, 330, 30, 900), cinnabar[600]) + shape(rect(706, 330, 30, 900), cinnabar[600]),
    shape(rect(30, 320, 690, 84), DARK) + times(12, plank).join(''),
    roof(375, 322, 800, 120, '#3d5157', gold[400]),
    shape(rect(245, 322, 260, 76), ink[800]) +
      path(rect(253, 330, 244, 60), 'none', `stroke="${gold[400]}" stroke-width="2"`),
    word('委托榜', 375, 360, 50, gold[200]),
    garland(44, 326, 240, 326, 26, 2, 0.8),
    at(90, 1300, 1.6, crate()) + at(670, 1300, 1.8, jar()),
  ];
}

/** 620 x 150: a sheet, pinned at its corners. */
const notice = () =>
  svg(
    620,
    150,
    shape('M4 8L300 4L616 7L613 124L590 146L280 143L6 146Z', paper[100], 2) +
      shape('M613 124L592 122L590 146Z', paper[300], 1.5) +
      [18, 602].map(x => rimmed(x, 18, 7, cinnabar[500], ink[900], 2)).join(''),
  );

/** Drawn 720 wide, with a sector for each prize; the small one has coins in place of the prizes. */
function prizeWheel(isSmall, count = 12) {
  const [x, y] = [r(316 * Math.sin(Math.PI / count)), r(-316 * Math.cos(Math.PI / count))];
  const sector = i =>
    turned(
      (i * 360) / count,
      path(
        `M0 0L${-x} ${y}A316 316 0 0 1 ${x} ${y}Z`,
        i % 2 ? paper[200] : mix(paper[100], cinnabar[400], isSmall ? 0.9 : 0.3),
        `stroke="${gold[500]}" stroke-width="3"`,
      ) + (isSmall ? rimmed(0, -240, 34, gold[300], ink[900], 6) : path('M0 -188l9 13l-9 13l-9 -13Z', cinnabar[500])),
    );
  const stud = i => turned(i * 15, rimmed(0, -336, i % 2 ? 10 : 6, i % 2 ? gold[200] : gold[400], ink[900], 2));
  const hub = isSmall
    ? shape('M0 -210L52 -40H-52Z', gold[300], 10) + rimmed(0, 0, 84, cinnabar[500], ink[900], 12)
    : rimmed(0, 0, 132, ink[800], gold[400], 4);
  const face =
    rimmed(0, 0, 356, cinnabar[600], ink[900], 6) +
    times(count, sector).join('') +
    rimmed(0, 0, 317, 'none', gold[400], 7) +
    times(24, stud).join('') +
    hub;
  return isSmall ? svg(240, 240, at(120, 120, 1 / 3, face)) : svg(720, 720, at(360, 360, 1, face));
}

/** 80 x 400; it turns around its middle. */
const wheelArrow = () =>
  svg(
    80,
    400,
    shape('M40 4L74 84L54 76L62 200H18L26 76L6 84Z', gold[300], 4) + path('M40 22L52 64L40 150L28 64Z', cinnabar[500]),
  );

/** 80 x 80: a red knot with tassels. */
const favourKnot = () =>
  svg(
    80,
    80,
    stroke('M36 54L30 76M44 54L50 76', ink[900], 9) +
      stroke('M36 54L30 76M44 54L50 76', gold[300], 5) +
      [
        [40, 12],
        [16, 34],
        [64, 34],
      ]
        .map(([x, y]) => rimmed(x, y, 8, 'none', ink[900], 8) + rimmed(x, y, 8, 'none', cinnabar[400], 4))
        .join('') +
      shape('M40 12L62 34L40 58L18 34Z', cinnabar[400], 2.5) +
      stroke('M33 20L55 42M26 27L47 50M47 20L25 42M54 27L33 50', gold[200], 1.8),
  );

/** 160 x 160: a basket of this and that. */
const giftBasket = () =>
  svg(
    160,
    160,
    stroke('M26 90C20 -12 140 -12 134 90', ink[900], 12) +
      stroke('M26 90C20 -12 140 -12 134 90', '#c2935a', 7) +
      at(58, 108, 1.5, jar(celadon[400])) +
      shape('M84 96L98 44L120 50L108 100Z', paper[100], 2.5) +
      rimmed(116, 84, 15, '#e8923c', ink[900], 2.5) +
      shape('M14 88H146L130 150H30Z', '#b88546') +
      stroke(`M20 108H140M25 129H135${times(6, i => `M${35 + i * 18} 90l${5 - i * 2} 58`).join('')}`, WOOD, 2) +
      shape('M80 98L102 120L80 142L58 120Z', cinnabar[500], 2) +
      word('换', 80, 120, 24, paper[50]),
  );

export const pictures = {
  'scene/veranda': scene(MOOD.spring, veranda),
  'scene/sparring-yard': scene(MOOD.dusk, sparringYard),
  'scene/notice-board': scene(MOOD.dusk, noticeBoard),
  'errand-notice': { size: [620, 150], scale: 1.25, draw: notice },
  'prize-wheel/large': { size: [720, 720], scale: 1.25, large: true, draw: () => prizeWheel(false) },
  'prize-wheel/eight': { size: [720, 720], scale: 1.25, large: true, draw: () => prizeWheel(false, 8) },
  'prize-wheel/small': { size: [240, 240], scale: 1.5, draw: () => prizeWheel(true) },
  'wheel-arrow': { size: [80, 400], scale: 1.5, draw: wheelArrow },
  'favour-knot': { size: [80, 80], draw: favourKnot },
  'gift-basket': { size: [160, 160], scale: 1.5, draw: giftBasket },
};

export const effects = {
  'World/Ani/ui_jbsaoguang': () => ({ play1: loop(2.4, rim({ w: 612, h: 142 }), glint({ x: -230, y: -40, at: 0.4 })) }),
  'Common/Ani/gongxihuode/modi_fx': () => ({
    show: loop(6, glow({ size: 480 }), rays({ size: 760 }), motes({ w: 600, h: 400 })),
  }),
};

/** The arrow passes the pegs ever more slowly, as its spin eases out. */
const clack = i => [block(i % 2 ? 900 : 1050), 7 * (1 - Math.cbrt(1 - i / 42)), 0.7];
export const sounds = { 'world/wheel': sound(5.4, 0.3, 0.05, () => times(42, clack)) };
