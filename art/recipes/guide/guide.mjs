// The guide's finger and card, the things of story events, and the pictures of the advice and teaching pages.
import {
  burst,
  glow,
  group,
  held,
  into,
  loop,
  motes,
  rays,
  ring,
  slot,
  sparks,
  splash,
  sprite,
  wave,
} from '../../lib/effects.mjs';
import {
  bridge,
  cloud,
  crag,
  fog,
  garland,
  hall,
  join,
  lampDef,
  lantern,
  lattice,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  scene,
  sky,
} from '../../lib/scenery.mjs';
import { at, leaf, ledger, openLedger } from '../../lib/story/props.mjs';
import { lin, mix, notch, path, rad, stroke, svg, T, times } from '../../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const EDGE = `stroke="${ink[900]}" stroke-width="4" stroke-linejoin="round"`;

/** Its fingertip is at (40, 4). */
const hand = () =>
  svg(
    112,
    156,
    path(
      'M30 14a10 10 0 0 1 20 0V52a9 9 0 0 1 18 3a9 9 0 0 1 17 5a8 8 0 0 1 16 6V88Q101 108 90 120H42Q26 104 10 78Q5 66 15 64Q22 64 30 78Z',
      '#f6dcbc',
      EDGE,
    ) +
      stroke('M50 52V70M68 55V72M85 60V74', ink[600], 3) +
      path('M36 116H96L106 152H26Z', cinnabar[500], EDGE) +
      stroke('M36 126H96', gold[300], 5),
  );

/**
 * The tip is at (32, 68), so the arrow points down as drawn. The drag lesson turns it by -90 to
 * make it point right.
 */
const arrow = () =>
  svg(
    64,
    72,
    path('M20 4H44V34H60L32 68L4 34H20Z', 'url(#g)', EDGE),
    lin('g', [
      [0, gold[200]],
      [1, gold[400]],
    ]),
  );

/** A writing desk under a window, 750 x 420: where the advice is kept. */
function study() {
  const m = MOOD.dusk;
  // The wall colour is darkened once and shared by the back wall and the window, so that the two
  // stay in tune when the mood changes.
  const dark = mix(m.wall, '#000000', 0.62);
  // Heights repeat in threes, 62, 71 and 80, and the colour follows (i + y) % 4. The shelves at
  // 170 and 271 leave remainders 2 and 3, so their colours are out of step. y has to be a whole
  // number, or the colour lookup finds nothing.
  const shelf = y =>
    times(9, i =>
      path(
        `M${36 + i * 22} ${y}v${-62 - ((i * 7) % 3) * 9}h18V${y}Z`,
        ['#2f4a63', celadon[500], cinnabar[600], paper[400]][(i + y) % 4],
        `stroke="${ink[900]}" stroke-width="2"`,
      ),
    ).join('') + stroke(`M20 ${y + 5}H250`, '#7a5230', 10);
  // The glow lies over the books and windows but under the lantern and desk, which would otherwise
  // look washed out. The last path fades the lower 120 from clear to solid, so it must stay at the
  // end to cover the desk and whatever lies on it.
  return svg(
    750,
    420,
    path('M0 0H750V420H0Z', mix(dark, m.near, 0.4)) +
      times(2, i => lattice(470 + i * 124, 96, 116, 170, mix(m.lamp, dark, 0.3), dark)).join('') +
      shelf(170) +
      shelf(271) +
      '<circle cx="400" cy="250" r="300" fill="url(#lamp)" opacity=".7"/>' +
      lantern(340, 130, 1.5) +
      path('M0 290H750V420H0Z', '#5d3f24') +
      stroke('M0 290H750', '#96683c', 6) +
      openLedger(420, 268, 0.62, -4) +
      ledger(610, 276, 0.42, 12) +
      stroke('M250 300L300 214', '#c9a36a', 7) +
      stroke('M250 300l-9 16', ink[900], 10) +
      path('M0 300H750V420H0Z', 'url(#foot)'),
    lampDef(m) +
      lin('foot', [
        [0, '#1b2529', 0],
        [1, '#1b2529'],
      ]),
  );
}

/** Three boxes stand on it, 750 x 520. */
function boxTable() {
  const { body, defs } = join(
    '<ellipse cx="375" cy="260" rx="375" ry="260" fill="url(#pool)"/>',
    path('M24 318H726L750 372H0Z', '#7a5230', EDGE),
    path('M0 372H750V396H0Z', '#4a3220', EDGE),
    path('M70 318H680L700 372V420Q375 436 50 420V372Z', cinnabar[600], EDGE),
    stroke('M62 404Q375 420 688 404', gold[400], 3),
  );
  // The pool of light touches all four sides of the picture. Its outer stop is the same gold at
  // opacity 0, so no rim shows where the ellipse ends.
  return svg(
    750,
    520,
    body,
    defs +
      rad('pool', [
        [0, gold[300], 0.4],
        [1, gold[300], 0],
      ]),
  );
}

export const pictures = {
  'story-shade': {
    size: [8, 256],
    slice: [0, 2, 0, 2],
    // The same ink is used at three opacities, 0.15, 0.5 and 0.9, so that the shade deepens
    // downwards without changing its hue.
    draw: () =>
      svg(
        8,
        256,
        path('M0 0H8V256H0Z', 'url(#g)'),
        lin('g', [
          [0, ink[900], 0.15],
          [0.55, ink[900], 0.5],
          [1, ink[900], 0.9],
        ]),
      ),
  },
  'box-table': { size: [750, 520], scale: 1, draw: boxTable },
  'guide-arrow': { size: [64, 72], draw: arrow },
  'guide-frame': {
    size: [64, 64],
    slice: [24, 24, 24, 24],
    // One outline is stroked twice, a wide faint line below a narrow clear one, to look like a
    // glow. The outline begins at 7 because half of the wide line is 6, which leaves 1 to spare at
    // the edge.
    draw: () =>
      svg(
        64,
        64,
        stroke(notch(7, 7, 50, 50, 6), gold[300], 12, 'opacity=".25"') + stroke(notch(7, 7, 50, 50, 6), gold[200], 4),
      ),
  },
  study: { size: [750, 420], scale: 1, draw: study },
  'scene/far-bank': scene(MOOD.dream, m => [
    sky(m, 375, 400, 90, 750),
    mountains('a', 'bank', 750, 560, 260, m.far, m.haze),
    fog('f', 375, 580, 560, 70, m.haze),
    path('M0 590H750V1480H0Z', mix(m.far, m.near, 0.55)),
    ripples(0, 750, 620, 1400, '#ffffff', 'bank', 40),
    hall(70, 590, 190, m, { floors: 2 }),
    pagoda(690, 590, 110, m),
    bridge(180, 570, 590, m),
    garland(60, 380, 690, 360, 30, 7, 0.7),
  ]),
  'scene/lesson': scene(MOOD.dawn, m => [
    sky(m, 375, 450, 150, 750),
    mountains('a', 'summit', 750, 680, 300, m.far, m.haze),
    cloud(130, 380, 0.9, paper[50]),
    cloud(640, 520, 1.1, paper[50]),
    mountains('b', 'summit2', 750, 1100, 380, mix(m.far, m.near, 0.5), m.haze),
    crag(375, 716, 620, 1500, m),
    pine(590, 716, 1.3, m.near, 2),
  ]),
};

/** The fingertip lies on the origin. */
const finger = moves => sprite(hand(), { w: 92, pivot: [0.36, 0.03], angle: -28, ...moves });
/**
 * Shared by the icon, rays, motes, burst and seal of one effect, so that they move together when
 * it changes.
 */
const ICON_Y = -150;

/**
 * The finger's pivot is its tip as a share of the drawing, 40 / 112 and 4 / 156, so x and y place
 * the tip itself. In the drag it presses before it moves at 0.2, lifts after 0.8, and is clear at
 * both ends so that the loop shows no jump. The drifting page lands at 0.48 of 2.4 seconds, about
 * 1.15, which is why splash and burst start at 1.1 and 1.15; change these times together.
 */
export const effects = {
  'Guide/skeleton': () => ({
    box: [-50, -50, 100, 100],
    hand: loop(0.1, finger()),
    hand_texiao: loop(
      1.1,
      ring({ size: 190, at: 0.45, seconds: 0.6 }),
      finger({ scale: { 0: 1.06, 0.42: [0.88, 'in'], 0.8: 1.06 } }),
    ),
    // Shows the drag: down on a card, across to the next place, and up.
    jiantou: loop(
      1.8,
      times(3, i => sprite(arrow(), { w: 34, x: 50 + i * 42, angle: -90, alpha: wave(0.2, 1, 1, -i / 6) })),
      finger({
        x: { 0.2: 0, 0.75: 131 },
        scale: { 0: 1.15, 0.15: 0.92, 0.8: 0.92, 1: 1.15 },
        alpha: { 0: 0, 0.1: 1, 0.85: 1, 1: 0 },
      }),
    ),
  }),

  'Guide/gongnengkaiqi': () => {
    // Full size is reached at 0.7 of the 0.6 seconds, and the icon then stays. The same value goes
    // into the opening as it is and into Idle through held, so size and place agree when one
    // follows the other.
    const icon = slot('gnkq01', {
      w: 190,
      h: 190,
      y: ICON_Y,
      seconds: 0.6,
      stay: true,
      scale: { 0: 0, 0.7: [1, 'back'] },
    });
    const light = loop(6, rays({ size: 560, y: ICON_Y }), motes({ w: 420, h: 320, y: ICON_Y }));
    // The rays and motes are likewise shared by the opening and Idle, with into marking their
    // entrance. The splash gets its height from the group around it.
    return {
      start2_zi: [into(light), icon, burst({ y: ICON_Y, at: 0.15 })],
      Idle: [light, held(icon)],
      start1_di: [group({ y: ICON_Y }, splash({ size: 460, stay: true, color: 'cinnabar' }))],
    };
  },

  'Travel/spine/boxPick/boxPick': () => ({
    play1: [
      glow({ size: 380, seconds: 0.6 }),
      burst({ size: 420, seconds: 0.6 }),
      sparks({ bit: 'diamond', spread: 120, toward: -90 }),
    ],
  }),

  // A page drifts down, and its ink comes alive.
  'Animation/Event/yinwo/yinwo': () => ({
    animation: [
      splash({ size: 760, at: 1.1, seconds: 1.3 }),
      sprite(svg(260, 340, at(130, 170, 1, 0, leaf(0, 0, 2, 0))), {
        seconds: 2.4,
        x: { 0: 260, 0.25: -110, 0.48: 0 },
        y: { 0: -700, 0.48: [0, 'out'] },
        angle: { 0: 50, 0.25: -24, 0.48: 4 },
        alpha: { 0.85: 1, 1: 0 },
      }),
      burst({ size: 560, at: 1.15 }),
    ],
  }),
};
