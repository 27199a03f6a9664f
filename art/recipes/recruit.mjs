// Recruitment: the scenes of the pools, their titles and tabs, the lights of a draw and of a hero's entrance.
import {
  beam,
  burst,
  event,
  fall,
  gather,
  glow,
  into,
  loop,
  motes,
  rays,
  rim,
  ring,
  seal,
  sparks,
  splash,
  sprite,
  wave,
} from '../lib/effects.mjs';
import { barTab } from '../lib/barTab.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import {
  bamboo,
  banner,
  birds,
  cloud,
  crag,
  fog,
  garland,
  hall,
  MOOD,
  mountains,
  room,
  scene,
  sky,
  slabs,
  tree,
} from '../lib/scenery.mjs';
import { lettered, pen, rimmed } from '../lib/shapes.mjs';
import { brush, lin, mix, notch, path, placed, r, rad, rng, stroke, svg, T, times } from '../lib/svg.mjs';
import { invitationBack } from './sharedViews.mjs';

const { ink, paper, gold, cinnabar } = T;

const shape = pen(3);

/** Paving from the line y down, which darkens towards the buttons. */
const yard = (m, y) => [
  {
    defs: lin('yard', [
      [0, mix('#8f866e', m.haze, 0.4)],
      [0.3, mix('#6b6553', m.near, 0.25)],
      [0.7, mix(m.near, ink[900], 0.5)],
    ]),
  },
  path(`M0 ${y}H750V1480H0Z`, 'url(#yard)'),
  slabs(y, m.near),
];

/** Darkens the foot of a scene, where the controls lie. */
const darkFoot = () => [
  {
    defs: lin('foot', [
      [0, ink[900], 0],
      [0.45, ink[900], 0.92],
    ]),
  },
  path('M0 900H750V1480H0Z', 'url(#foot)'),
];

/**
 * Layers are painted in the order of the list, from the sky forwards. The paving starts at 750, so
 * it covers the feet of hills and bamboo, and the hall comes after it to stand on top. Nearly all
 * colours come from the mood, which lets the same stall serve by day and at dusk.
 */
const teaStall = m => [
  sky(m, 560, 330, 80, 750),
  mountains('far', 'stall3', 750, 600, 300, m.far, m.haze, { len: 190 }),
  birds(130, 330, m.near),
  fog('mist', 375, 640, 620, 70, m.haze),
  mountains('near', 'stall7', 750, 760, 200, mix(m.far, m.near, 0.4), m.haze),
  bamboo(600, 760, 770, 470, mix(m.near, m.far, 0.3)),
  ...yard(m, 750),
  hall(400, 756, 440, m, { t: 0.12 }),
  tree(20, 790, 1.7, m.near, '#e9a8a8', 4),
  banner(640, 800, 400, cinnabar[500], '开张'),
];

/**
 * The side halls come before the paving and the main hall after it. The paving begins at 600, so
 * it runs over the side halls set at 606, while the main hall at 610 stays whole. At x 20 and 730
 * the side halls run past the edges and frame the yard.
 */
const innYard = m => [
  sky(m, 190, 236, 70, 750),
  mountains('far', 'yard2', 750, 410, 320, m.far, m.haze, { len: 190 }),
  fog('mist', 375, 470, 700, 80, m.haze),
  hall(20, 606, 300, m, { t: 0.25, floors: 2 }),
  hall(730, 606, 300, m, { t: 0.25, floors: 2 }),
  ...yard(m, 600),
  hall(375, 610, 500, m, { floors: 2 }),
  garland(-20, 250, 770, 250, 30, 8, 0.9),
  banner(668, 690, 280, cinnabar[500], '客栈'),
];

/** Wish slips hang from the tree on red threads. */
function wishingTree(m) {
  // A generator seeded by name, not Math.random, so the slips hang in the same places at each
  // drawing. All slips draw from it in turn; an added or reordered call moves the slips after it.
  const random = rng('slips');
  const slip = i => {
    // Steps of 36 with a shift of up to 10 keep the slips between 60 and 692, inside the width of
    // 750. The lowest possible end is 380 + 70 + 38 = 488.
    const [x, y, long] = [r(70 + i * 36 + random.in(-10, 10)), r(random.in(200, 380)), r(random.in(20, 70))];
    // The slip starts where the thread ends and is 12 wide, with a notch 6 deep at its foot. Every
    // third one, from index 0, is gold: six of the eighteen.
    return (
      stroke(`M${x} ${y}v${long}`, cinnabar[400], 1.5) +
      path(`M${x - 6} ${y + long}h12v38l-6 -6l-6 6Z`, i % 3 ? cinnabar[500] : gold[300])
    );
  };
  // The slips follow the tree so that they hang in front of its crown. The veil comes after tree,
  // slips and crag and dims them all by a quarter; darkFoot returns a gradient and a path, hence
  // the spread.
  return [
    sky(m, 375, 520, 170, 750),
    mountains('far', 'wish4', 750, 860, 300, m.far, m.haze, { len: 200 }),
    cloud(40, 760, 1, m.haze, 0.6) + cloud(560, 820, 1.1, m.haze, 0.6),
    mountains('near', 'wish9', 750, 1180, 260, mix(m.far, m.near, 0.7), m.near),
    tree(375, 900, 3.5, m.near, '#c9788c', 2),
    times(18, slip).join(''),
    crag(375, 890, 760, 520, m),
    path('M0 -145H750V1480H0Z', ink[900], 'opacity=".25"'),
    ...darkFoot(),
  ];
}

/**
 * Here the veil lies before the crag, unlike in the wishing tree's scene: it halves the light of
 * the landscape but leaves the crag its full colours, so that the stage stands out.
 */
const heroStage = m => [
  sky(m, 375, 520, 250, 750),
  mountains('far', 'stage5', 750, 880, 360, m.far, m.haze, { len: 200 }),
  cloud(-30, 720, 1.2, m.haze, 0.6) + cloud(540, 640, 1.1, m.haze, 0.6),
  mountains('near', 'stage2', 750, 1200, 300, mix(m.far, m.near, 0.7), m.near),
  path('M0 -145H750V1480H0Z', ink[900], 'opacity=".5"'),
  crag(375, 900, 520, 600, m),
  ...darkFoot(),
];

/** In the upper left corner; the stroke begins beyond the edge. */
const poolTitle = (name, line) =>
  svg(
    350,
    124,
    path(brush(-60, 4, 400, 76, name, 90), ink[900], 'opacity=".88"') +
      lettered(name, { size: 58, x: 154, y: 42, gap: 4 }, gold[200], 5) +
      lettered(line, { size: 25, x: 160, y: 104 }, paper[100], 5),
  );

/** The wooden name token that a hero known already leaves. It hangs over a card's edge. */
const heroToken = () =>
  svg(
    44,
    70,
    stroke('M22 0V14', cinnabar[400], 4) +
      shape(notch(4, 12, 36, 54, 7), '#a8743f') +
      stroke(notch(8, 16, 28, 46, 5), gold[300], 1.6) +
      lettered('名', { size: 26, x: 22, y: 40 }, ink[900]),
  );

/**
 * The measures repeat the size of the 'pool-tab' picture; text and state go straight to the shared
 * tab drawing.
 */
const poolTab = (text, state) => barTab({ w: 124, h: 122, text, state });

/** A hanging scroll with the portrait of one of the camp's masters. */
function campScroll(name, color, roleId) {
  // Rods at 30 and 502 are painted last and are 14 high, so they cover the raw ends of the silk at
  // 40 and 504.
  const rod = y =>
    shape(`M2 ${y}H214V${y + 14}H2Z`, ink[700], 2) + path(`M2 ${y}h10v14h-10ZM204 ${y}h10v14h-10Z`, gold[400]);
  // The portrait is 224 wide from x -4, wider than the window of 22 to 194, so the clip path cuts
  // it to the upper field. The gold line is drawn after it and covers the cut. The color must name
  // a palette in T with shades 400 and 500; an unknown name throws.
  return svg(
    216,
    520,
    stroke('M50 34L108 3L166 34', gold[400], 2) +
      shape('M12 40H204V504H12Z', mix(T[color][500], ink[900], 0.2)) +
      path('M22 72H194V474H22Z', paper[100]) +
      path('M22 72H194V344H22Z', 'url(#wash)') +
      `<g clip-path="url(#picture)">${placed(hero(person(roleId)), { x: -4, y: 44, w: 224 })}</g>` +
      stroke('M22 72H194V474H22ZM22 344H194', gold[400], 2) +
      lettered(name, { size: 66, x: 108, y: 410 }, ink[800]) +
      rod(30) +
      rod(502),
    lin('wash', [
      [0, mix(T[color][400], paper[100], 0.5)],
      [1, T[color][500]],
    ]) + '<clipPath id="picture"><path d="M22 72H194V344H22Z"/></clipPath>',
  );
}

/**
 * The gold is nearly full up to half the radius and fades to nothing at the rim, so the ellipse
 * shows no edge although it touches all four sides.
 */
const scrollHalo = () =>
  svg(
    380,
    700,
    '<ellipse cx="190" cy="350" rx="190" ry="350" fill="url(#halo)"/>',
    rad('halo', [
      [0.5, gold[200], 0.95],
      [1, gold[200], 0],
    ]),
  );

/**
 * The thread ends at 30, just over the eyelet at 32, so the tag seems to hang from it. The color
 * has to be a palette name with a shade 500.
 */
const wishTag = (name, color) =>
  svg(
    80,
    180,
    stroke('M40 0V30', cinnabar[400], 3) +
      shape('M22 18H58L74 34V176L40 160L6 176V34Z', T[color][500]) +
      `<circle cx="40" cy="32" r="5" fill="${gold[300]}"/>` +
      lettered(name, { size: 46, x: 40, y: 98, vertical: true }, paper[50], 4),
  );

const wishRing = () =>
  svg(
    570,
    570,
    rimmed(285, 285, 278, 'none', gold[300], 2, 'opacity=".7"') +
      rimmed(285, 285, 208, 'none', gold[300], 2, 'opacity=".5" stroke-dasharray="3 12"'),
  );

/**
 * The middle card is last in the list and so lies on top of the two turned ones. They turn about
 * 210, 380, well below the picture's foot at 270, which spreads them like a hand of cards.
 */
const invitationFan = () =>
  svg(
    420,
    270,
    [-24, 24, 0]
      .map(angle => `<g transform="rotate(${angle} 210 380)">${placed(invitationBack(), { x: 130, y: 22 })}</g>`)
      .join(''),
  );

/** Marks a hero who is new to the player: one who has just come, or one who is only looked at. */
const newFriend = () =>
  svg(
    140,
    140,
    shape(notch(6, 6, 128, 128, 12), cinnabar[500]) +
      stroke(notch(15, 15, 110, 110, 8), paper[100], 2.5) +
      lettered('新鲜', { size: 46, x: 70, y: 47 }, paper[50]) +
      lettered('面孔', { size: 46, x: 70, y: 93 }, paper[50]),
  );

/**
 * The arguments of a picture reach its draw function by position, so the order in signatures such
 * as campScroll(name, color, roleId) is part of how the picture is asked for. Both tea stall
 * scenes use the same composition under different moods.
 */
export const pictures = {
  'scene/tea-stall': scene(MOOD.spring, teaStall),
  'scene/tea-stall-dusk': scene(MOOD.ember, teaStall),
  'scene/inn-yard': scene(MOOD.dusk, innYard),
  'scene/wishing-tree': scene(MOOD.dream, wishingTree),
  'scene/guest-hall': scene(MOOD.night, m => [room(m, 880, [])]), // scrolls hang there
  'scene/hero-stage': scene(MOOD.night, heroStage),
  'pool-title': { size: [350, 124], scale: 1.5, draw: poolTitle },
  'hero-token': { size: [44, 70], draw: heroToken },
  'pool-tab': { size: [124, 122], scale: 1.5, draw: poolTab },
  'camp-scroll': { size: [216, 520], scale: 1.5, draw: campScroll },
  'scroll-halo': { size: [380, 700], scale: 0.25, draw: scrollHalo },
  'wish-tag': { size: [80, 180], draw: wishTag },
  'wish-ring': { size: [570, 570], scale: 1, draw: wishRing },
  'wish-cloud': { size: [280, 140], scale: 1.5, draw: () => svg(280, 140, cloud(140, 84, 1, paper[100], 1)) },
  'wish-slot-chosen': {
    size: [134, 134],
    // Half of the 6 wide stroke falls outside the outline, so the frame spans 1 to 133 and just
    // fits into 134.
    draw: () => svg(134, 134, stroke(notch(4, 4, 126, 126, 10), cinnabar[400], 6)),
  },
  'invitation-fan': { size: [420, 270], scale: 1.5, draw: invitationFan },
  'new-friend': { size: [140, 140], draw: newFriend },
};

/** Behind a card that is still face down. */
const aura = (color, isRare) =>
  loop(
    isRare ? 4 : 2.4,
    glow({ size: isRare ? 460 : 380, color }),
    ...(isRare ? [rays({ size: 440, color })] : []),
    rim({ w: 186, h: 249, color }),
  );

/** The card lifts and trembles while light gathers, and bursts at "replace". */
function goldenCard() {
  // The card swells quickly to 1.25 within the first 0.36 seconds (0.4 of 0.9) and then creeps to
  // 1.32. It has no stay, as its time ends together with the 'replace' event.
  const trembling = {
    w: 180,
    seconds: 0.9,
    scale: { 0: 1, 0.4: [1.25, 'out'], 1: 1.32 },
    // The time u runs from 0 to 1, so the shaking grows from nothing towards 5 degrees. 44 radians
    // are almost exactly seven full swings, which leaves the card nearly upright at the end: 5 *
    // sin(44) is about 0.09 degrees.
    angle: u => 5 * u * Math.sin(u * 44),
  };
  // The burst starts at 0.8, a tenth of a second before 'replace', so the flash is already up when
  // the card changes. 'change' comes halfway through the trembling.
  return {
    play_a: [gather({ size: 520, color: 'q5' })],
    play_b: [
      sprite(invitationBack(), trembling),
      gather({ size: 620, color: 'q5', count: 22, seconds: 0.9 }),
      event(0.45, 'change'),
      burst({ size: 640, color: 'q5', count: 18, at: 0.8 }),
      event(0.9, 'replace'),
    ],
  };
}

/**
 * The same light runs into play1 and is the whole of play2, so the glow goes on when the entrance
 * is over. The burst at 0.7 starts just before the gathering ends at 0.75, leaving no dark moment
 * between them, and the ring follows at 0.8.
 */
function rareEntrance() {
  const light = loop(
    8,
    rays({ size: 1200, color: 'q5', alpha: 0.6 }),
    motes({ w: 700, h: 900, count: 24, color: 'q5' }),
  );
  return {
    play1: [
      into(light),
      gather({ size: 1000, color: 'q7', count: 24, seconds: 0.75 }),
      burst({ size: 1100, color: 'q7', count: 22, at: 0.7 }),
      ring({ size: 1200, color: 'q5', at: 0.8 }),
    ],
    play2: light,
  };
}

/**
 * Each entry is a function, so nothing is drawn until it is called; goldenCard and rareEntrance
 * are therefore given without parentheses. The animation names inside are keys that must match
 * exactly. In the wish, the gathering ends at 0.9 as the burst starts, and 'chuxian' follows at
 * 1.2.
 */
export const effects = {
  'Recruit/card_aura': () => ({ q4: aura('q4'), q5: aura('q5', true), q6: aura('q6', true), q7: aura('q7', true) }),
  'Recruit/jinsekapai_chuxian': goldenCard,
  'Recruit/qifu': () => ({
    animation: [
      gather({ size: 760, count: 24, seconds: 0.9 }),
      seal('愿', { size: 200, at: 0.1, alpha: { 0.8: 1, 1: 0 }, stay: false }),
      beam({ size: 320, h: 760, y: 180, at: 0.6 }),
      burst({ size: 760, count: 20, at: 0.9 }),
      event(1.2, 'chuxian'),
    ],
  }),
  'Common/Ani/QFAnim/jianghuling_guangquan_fx': () => ({
    jianghuling_guangquan: loop(
      6,
      glow({ size: 380, alpha: 0.5, beats: 2 }),
      fall({ w: 700, h: 800, color: '#e9a8b4', count: 12 }),
    ),
  }),
  'Common/Ani/QFAnim/jianghuling_zhuanquan_fx': () => ({
    jianghuling_zhuanquan: loop(
      6,
      rays({ size: 520, alpha: wave(0.4, 0.7) }),
      rim({ w: 416, round: true }),
      fall({ w: 700, h: 800, color: '#e9a8b4', count: 12 }),
    ),
  }),
  'Common/Ani/Recruit/eff_zm_chengse_01': () => ({
    play1: [
      splash({ size: 760, seconds: 0.6 }),
      beam({ size: 460, h: 1100, y: 310, color: 'q5', seconds: 0.9 }),
      ring({ size: 900, y: 310, flat: 0.25, color: 'q5' }),
      sparks({ size: 900, color: 'q5' }),
    ],
  }),
  'Common/Ani/Recruit/eff_zm_jueshi_01': rareEntrance,
};
