// Pictures of the towers: the five on their peaks, the storeys of one, their names, drifting clouds.
import { glow, loop, motes, sprite, wave } from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import {
  birds,
  cloud,
  crag,
  fog,
  lampDef,
  lantern,
  lattice,
  MOOD,
  mountains,
  pine,
  roof,
  scene,
  sky,
} from '../lib/scenery.mjs';
import { box } from '../lib/shapes.mjs';
import { lin, mix, path, r, rng, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, gold, paper } = T;
/**
 * Windows and lit edges take the night lamp in every picture of this file, whatever the mood of
 * the scene behind them, so houses and storeys match.
 */
const LAMP = MOOD.night.lamp;
const STONE = '#6d7370';

/** Colours of tiles and pillars by tower. */
const PAINT = {
  100801: { tiles: '#a9772c', wood: '#9c3322' },
  100802: { tiles: '#2f7468', wood: '#6f3a28' },
  100803: { tiles: '#b7bec0', wood: '#5a4a40' },
  100804: { tiles: '#a53b2a', wood: '#7d4a26' },
  100805: { tiles: '#34466a', wood: '#4a3a48' },
};

const darker = (color, by) => mix(color, '#000000', by);

/**
 * `foot` is the lowest y a star may have. The number of stars is fixed at 110, so a lower foot
 * spreads them thinner: 565 units of height in `peaks`, 665 in `heights`.
 */
function stars(seed, foot) {
  // A new generator from a fixed seed, so the same sky comes out at each drawing. Every star draws
  // x, y, radius and opacity in that order; another draw in between would move all the stars after
  // it.
  const R = rng(seed);
  const star = () =>
    `<circle cx="${r(R.in(0, 750))}" cy="${r(R.in(-145, foot))}" r="${r(R.in(0.8, 2.4))}" fill="${paper[50]}" opacity="${r(R.in(0.3, 0.9))}"/>`;
  return times(110, star).join('');
}

/**
 * Three rows from back to front, with fog between them to part the distances. The five crags are
 * as many as the towers in `PAINT`, but no tower is drawn here: 'tower-house' is a picture of its
 * own, so a crag that moves takes the ground from under the tower set on it.
 */
const peaks = m => [
  sky(m, 520, 170, 58, 750),
  stars('peaks', 420),
  mountains('far', 'towers-far', 750, 560, 260, m.far, m.haze),
  fog('high', 375, 660, 560, 90, m.haze),
  crag(112, 556, 230, 260, m, 0.35),
  crag(638, 556, 230, 260, m, 0.35),
  mountains('mid', 'towers-mid', 750, 900, 200, mix(m.far, m.near, 0.4), m.haze),
  crag(375, 704, 340, 520, m, 0.15),
  pine(256, 712, 0.5, m.near),
  fog('low', 375, 960, 600, 110, m.haze, 0.9),
  mountains('near', 'towers-near', 750, 1330, 240, m.near, m.near, { fade: 1 }),
  crag(150, 992, 290, 480, m),
  crag(600, 992, 290, 480, m),
  pine(24, 1004, 0.7, m.near),
  pine(730, 1004, 0.6, m.near),
  fog('foot', 375, 1190, 620, 110, m.haze, 0.6),
];

/**
 * The ridges lie much lower than in `peaks`, the far one at 860 instead of 560, which leaves more
 * open sky and makes the view seem higher. The stars stop at 520, well above the ridge.
 */
const heights = m => [
  sky(m, 660, 250, 52, 750),
  stars('heights', 520),
  birds(30, 520, m.near, 0.7),
  mountains('far', 'heights-far', 750, 860, 260, m.far, m.haze),
  fog('mist', 375, 960, 600, 90, m.haze),
  mountains('near', 'heights-near', 750, 1240, 300, mix(m.far, m.near, 0.6), m.haze),
];

/** A whole tower, 200 x 400. The main one has more storeys. */
function house(id) {
  const { tiles, wood } = PAINT[id];
  // The id is compared as text. A number would still find its colours in `PAINT` but get five
  // storeys here.
  const count = id === '100801' ? 7 : 5;
  // The height of 330 is shared out among the storeys, so both kinds of tower end up about equally
  // tall: a step is 47.1 for seven storeys and 66 for five.
  const step = 330 / count;
  const storey = i => {
    // Storey 0 is the lowest. The width shrinks from 128 to 74.9 at the top of seven storeys, or
    // 78.4 of five; the foot climbs from 388 by one step each time.
    const [w, foot] = [128 - (i * 62) / count, 388 - i * step];
    // The wall takes 0.62 of a step and leaves 0.38 for the eaves. With a step of 66 and the foot
    // at 388 the wall starts at 347.1, and the next storey's foot is at 322.
    const [left, top] = [100 - w / 2, foot - step * 0.62];
    // Four pillars bound three bays; each window is 5 narrower than its bay on both sides to leave
    // room for them. The last storey gets a taller roof, 0.62 of a step instead of 0.42, as
    // nothing stands on it.
    return (
      box(left, top, w, step * 0.62 + 2, darker(wood, 0.55)) +
      times(3, k =>
        lattice(left + (k * w) / 3 + 5, top + step * 0.16, w / 3 - 10, step * 0.34, LAMP, darker(wood, 0.5)),
      ).join('') +
      stroke(times(4, k => `M${r(left + (k * w) / 3)} ${r(top)}V${r(foot)}`).join(''), wood, 4.5) +
      roof(100, top + 1, w * 1.34, step * (i === count - 1 ? 0.62 : 0.42), tiles, mix(tiles, LAMP, 0.55))
    );
  };
  // The spire is drawn before the storeys so that the top roof can cover its lower end. The
  // storeys follow from the ground up, each laid over the roof below it.
  const body =
    `<ellipse cx="100" cy="230" rx="100" ry="170" fill="url(#lamp)" opacity=".4"/>` +
    stroke('M100 60V8M92 36h16M94 26h12', gold[300], 3) +
    `<circle cx="100" cy="9" r="5" fill="${gold[200]}"/>` +
    path('M26 386H174L184 400H16Z', STONE) +
    times(count, storey).join('');
  return svg(200, 400, body, lampDef(MOOD.night));
}

/**
 * Left edges of windows 104 wide, mirrored about the middle: 160 to 264 and 486 to 590. `storey`
 * draws them dark and `lights` draws them lit in the same spots, so both must go on using this
 * list.
 */
const WINDOWS = [160, 486];
/**
 * `lights` does not use this path but has its own, 3 further in on each side and ending at 217, so
 * that the door's frame still shows around the glow. A change here has to be repeated there.
 */
const DOOR = 'M312 226V150Q312 112 375 112Q438 112 438 150V226Z';

/** One unlit storey under its eaves, 750 x 250; storeys stack without a seam. */
function storey(id) {
  const { tiles, wood } = PAINT[id];
  const dark = darker(wood, 0.62);
  const brackets = times(12, i => path(`M${146 + i * 39} 84h30l-6 12h-18Z`, i % 2 ? gold[500] : darker(tiles, 0.2)));
  // Two rails from 112 to 638 and 23 posts between them. The last post is at 122 + 22 x 23 = 628,
  // as far from its end as the first from the other.
  const rail = `M112 220H638M112 244H638${times(23, i => `M${122 + i * 23} 220v24`).join('')}`;
  // Painted from the wall outwards: windows and door, pillars, brackets, then the tiles over the
  // tops of the pillars, and the rail last, in front of the door. Wall and pillars run down to
  // 250, the full height, so that they meet the picture below. The 29 tile lines fan out from 16.4
  // apart at the ridge to 21.4 at the eaves, counted from the middle one, i = 14.
  const body =
    box(130, 60, 490, 190, 'url(#wall)') +
    WINDOWS.map(x => lattice(x, 116, 104, 88, '#33434a', dark)).join('') +
    path(DOOR, ink[900], `stroke="${wood}" stroke-width="5"`) +
    stroke('M375 114V226', dark, 3) +
    [136, 288, 462, 614].map(x => box(x - 9, 70, 18, 180, wood) + box(x + 3, 70, 6, 180, darker(wood, 0.3))).join('') +
    brackets.join('') +
    box(170, 0, 410, 30, darker(STONE, 0.5)) +
    path('M140 0H610Q640 52 712 50Q696 84 650 84H100Q54 84 38 50Q110 52 140 0Z', 'url(#tiles)') +
    stroke(
      times(
        29,
        i => `M${r(375 + (i - 14) * 16.4)} 2Q${r(375 + (i - 14) * 17.6)} 50 ${r(375 + (i - 14) * 21.4)} 80`,
      ).join(''),
      darker(tiles, 0.5),
      2.4,
      'opacity=".6"',
    ) +
    stroke('M38 50Q54 84 100 84H650Q696 84 712 50', mix(tiles, LAMP, 0.5), 4) +
    stroke('M38 50Q110 52 140 2H610Q640 52 712 50', darker(tiles, 0.4), 5) +
    stroke(rail, mix(wood, LAMP, 0.12), 5);
  // The wall is darkest at the top and lightens downwards, which reads as the shadow of the eaves.
  const defs =
    lin('wall', [
      [0, darker(wood, 0.85)],
      [0.5, dark],
      [1, darker(wood, 0.5)],
    ]) +
    lin('tiles', [
      [0, darker(tiles, 0.5)],
      [1, darker(tiles, 0.12)],
    ]);
  return svg(750, 250, body, defs);
}

/** Laid over a storey that was cleared. */
const lights = () =>
  svg(
    750,
    250,
    WINDOWS.map(
      x =>
        `<ellipse cx="${x + 52}" cy="160" rx="110" ry="84" fill="url(#lamp)"/>` +
        lattice(x, 116, 104, 88, LAMP, '#5a2a18'),
    ).join('') +
      path('M315 217V150Q315 115 375 115Q435 115 435 150V217Z', 'url(#hall)') +
      [84, 666].map(x => lantern(x, 118, 1.35)).join(''),
    lampDef(MOOD.night) +
      lin('hall', [
        [0, '#b5642c'],
        [1, LAMP],
      ]),
  );

function base() {
  const m = MOOD.night;
  // Three courses of stone, 32 high. Every other course moves its upright joints by 32, half of
  // their spacing of 64, so joints never stand right above each other: 110, then 142, then 110.
  const joints = times(
    3,
    row => `M84 ${row * 32 + 32}H666` + times(9, i => `M${110 + i * 64 + (row % 2) * 32} ${row * 32}v32`).join(''),
  );
  // The stair widens from 130 to 270 over 250, which is 0.28 per unit on each side. Steps are 22
  // apart, so each is 6.2 longer at both ends to keep to the slanting edges. Change the slope and
  // the 6.2 must follow. The thick side lines come later and cover the ends of the steps.
  const body =
    path('M0 250V120Q120 84 375 90Q630 84 750 126V250Z', mix(m.near, m.far, 0.35)) +
    path('M100 0H650L670 100H80Z', STONE) +
    stroke(joints.join(''), darker(STONE, 0.4), 2) +
    path('M310 0H440L510 250H240Z', mix(STONE, paper[200], 0.25)) +
    stroke(times(11, i => `M${r(308 - i * 6.2)} ${10 + i * 22}H${r(442 + i * 6.2)}`).join(''), darker(STONE, 0.35), 3) +
    stroke('M310 0L240 250M440 0L510 250', darker(STONE, 0.2), 10) +
    pine(56, 220, 1, m.near) +
    pine(700, 230, 1.1, m.near) +
    [212, 538].map(x => stroke(`M${x} 220V110`, ink[800], 6) + lantern(x, 128, 1.3)).join('');
  return svg(750, 250, body, lampDef(m));
}

/**
 * The outline lies under the filled letters, so only its outer half shows: for size 50 it is 5.6
 * wide and 2.8 of that is seen. Drawn after the fill it would thin the strokes of the letters.
 */
function gilded(text, w, h, size) {
  const { d } = glyphs(text, { size, x: w / 2, y: h / 2, gap: 2 });
  return svg(
    w,
    h,
    stroke(d, ink[900], size / 9) + path(d, 'url(#gilt)'),
    lin('gilt', [
      [0, paper[50]],
      [1, gold[300]],
    ]),
  );
}

export const pictures = {
  'scene/towers': scene(MOOD.dusk, peaks),
  'scene/tower-heights': scene(MOOD.night, heights),
  'tower-house': { size: [200, 400], scale: 1.6, draw: house },
  'tower-storey': { size: [750, 250], scale: 1, draw: storey },
  'tower-lights': { size: [750, 250], scale: 1, draw: lights },
  'tower-base': { size: [750, 250], scale: 1, draw: base },
  'tower-name': { size: [180, 60], draw: name => gilded(name, 180, 60, 50) },
  /** By character code; "c" stands for the word "floor". */
  'tower-numeral': {
    size: [24, 40],
    // The code arrives as text and is compared as such; `fromCharCode` turns it into a number by
    // itself, so '49' gives "1". As 99 is the code of "c", that letter itself can't be drawn with
    // this picture.
    draw: code => (code === '99' ? gilded('层', 24, 40, 25) : gilded(String.fromCharCode(code), 24, 40, 34)),
  },
};

/**
 * The cloud sways by `way` to either side of x. A negative `way` swaps the two ends, so that
 * neighbours drift against each other: x 300 with -60 goes between 360 and 240.
 */
const drifting = (x, y, scale, way) =>
  sprite(svg(270, 110, cloud(135, 66, 1, paper[100], 1)), { x: wave(x - way, x + way), y, scale, alpha: 0.3 });

/**
 * The box of the clouds is a whole screen of 750 x 1334 around the origin, so heights run from
 * -667 to 667, unlike the scenes above, which count from the top. The four clouds alternate
 * between left and right and between a positive and a negative sway.
 */
export const effects = {
  'Tower/Ani/clouds': () => ({
    box: [-375, -667, 750, 1334],
    idle: loop(
      18,
      drifting(-290, -330, 0.9, 50),
      drifting(300, -90, 1.1, -60),
      drifting(-250, 170, 1.3, 70),
      drifting(240, 370, 0.9, -40),
    ),
  }),
  /** At the door of the floor to fight. */
  'Tower/Ani/door': () => ({
    box: [-150, -90, 300, 180],
    idle: loop(2.4, glow({ size: 360 }), motes({ w: 420, h: 150, count: 10, size: 22, rise: 40, rounds: 1 })),
  }),
};
