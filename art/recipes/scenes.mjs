// Scenes that several features stand in.
import {
  birds,
  boat,
  fog,
  gate,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  scene,
  sky,
  slabs,
} from '../lib/scenery.mjs';
import { lin, mix, path, rad, stroke, svg, T } from '../lib/svg.mjs';

/** The land that the page shows on both sides of the stage, as large as a wide window. The stage hides its middle. */
const LAND = [2400, 1334];

/**
 * The arguments of `join` run from back to front, because SVG paints later shapes over earlier
 * ones. Sky, ranges and buildings come first, then the water, then the boat, banks and pines in
 * front. The spread makes a new mood with its own `sun` and `lamp`, so `MOOD.night`, which the
 * court scene also uses, keeps its values.
 */
function land() {
  const m = { ...MOOD.night, sun: '#8f9a8f', lamp: '#c99a55' },
    [W, H] = LAND,
    c = m.near;
  // Strings and objects with `defs` may be mixed here: `join` gathers them into one body and one
  // set of definitions. This picture does not go through `scene`, so it has to add `lampDef(m)`
  // itself. The two banks leave the bottom edge open from x 690 to 1900. The dark rectangle must
  // stay last, since its 35 percent of ink is meant to dim all that is painted before it.
  const { body, defs } = join(
    { defs: lampDef(m) },
    sky(m, 640, 250, 54, W),
    mountains('a', 'land2', W, 520, 250, mix(m.far, m.haze, 0.25), m.haze, { len: 260, step: 26, marks: 0.4 }),
    mountains('b', 'land5', W, 700, 340, mix(m.far, c, 0.25), m.haze, { len: 330, step: 26, marks: 0.4 }),
    fog('f1', 500, 730, 760, 70, m.haze, 0.8),
    fog('f2', 1900, 700, 760, 80, m.haze, 0.8),
    pagoda(1830, 742, 120, m, { t: 0.25 }),
    hall(425, 744, 190, m, { t: 0.25, floors: 2 }),
    mountains('c', 'land9', W, 900, 230, mix(m.far, c, 0.6), m.haze, { len: 380, step: 26, sharp: 1.1, marks: 0.4 }),
    path(`M0 960H${W}V${H}H0Z`, 'url(#water)'),
    {
      defs: lin('water', [
        [0, m.haze, 0.2],
        [0.25, mix(m.haze, m.far, 0.6)],
        [1, mix(m.far, c, 0.6)],
      ]),
    },
    ripples(0, W, 990, 1320, m.haze, 'land', 50),
    boat(1960, 1080, 0.9, c),
    path(
      `M0 ${H}V1130Q140 1070 330 1110Q560 1150 690 ${H}ZM${W} ${H}V1170Q2250 1130 2080 1210Q1960 1260 1900 ${H}Z`,
      c,
    ),
    pine(150, 1110, 2, c, 8),
    pine(2250, 1170, 1.5, c, 5),
    `<rect width="${W}" height="${H}" fill="${T.ink[900]}" opacity=".35"/>`,
  );
  // `LAND` feeds both this size and the `size` of the picture's entry, so the two agree. Many
  // places are plain numbers, though, such as the boat at x 1960 and the right bank from 1900. A
  // new width or height in `LAND` means moving those by hand.
  return svg(W, H, body, defs);
}

/**
 * An entry holds a size and a `draw` function, written out for `land` and made by `scene` from a
 * mood and a callback for the rest. Gradient ids are local to a picture: `land` and `scene/login`
 * both define `water` with different stops, which works as long as the two drawings are separate
 * SVG documents.
 */
export const pictures = {
  land: { size: LAND, scale: 1, large: true, draw: land },
  'scene/login': scene(MOOD.dawn, m => {
    // `W` reaches the helpers, but the water path below spells out 750 itself, so the two have to
    // change together.
    const W = 750,
      c = m.near;
    // The water covers whatever earlier pieces reach below y 930, so the ranges and both fogs must
    // come before it. The bank starts at x -10 to keep its left outline out of view, and the pine
    // follows it in order to stand in front.
    return [
      sky(m, 396, 330, 168, W),
      mountains('a', 'lg22', W, 600, 190, mix(m.far, m.haze, 0.5), m.haze, { len: 170 }),
      birds(580, 500, c, 1.1),
      mountains('b', 'lg7', W, 740, 330, mix(m.far, c, 0.12), m.haze, { len: 230, marks: 0.6 }),
      fog('f1', 250, 720, 460, 80, m.haze, 0.95),
      pagoda(150, 728, 84, m, { t: 0.34 }),
      mountains('c', 'lg4', W, 860, 240, mix(m.far, c, 0.5), m.haze, { len: 300, marks: 0.7, sharp: 1.1 }),
      fog('f2', 480, 880, 520, 80, m.haze, 0.95),
      path('M0 930H750V1480H0Z', 'url(#water)'),
      {
        defs: lin('water', [
          [0, m.haze, 0.2],
          [0.2, mix(m.haze, m.far, 0.5)],
          [1, mix(m.far, c, 0.5)],
        ]),
      },
      ripples(0, W, 960, 1460, '#ffffff', 'lg', 46),
      boat(470, 1004, 0.8, c),
      path('M-10 1480V1120Q60 1040 170 1086Q230 1110 250 1180Q330 1200 350 1290Q420 1330 430 1480Z', c) +
        stroke(
          'M20 1150q40 60 20 140M120 1110q30 70 10 150M220 1200q20 60 0 120M310 1260q20 50 10 110',
          '#000',
          5,
          'opacity=".35"',
        ),
      pine(110, 1100, 1.75, c, 8),
    ];
  }),
  'scene/battle': scene(MOOD.dusk, m => {
    const W = 750,
      f = '#6b6553';
    // The floor hides what was painted earlier below y 556, and `slabs` takes the same 556, so its
    // joints start at the floor's edge; move both together. The ellipse spans x -45 to 795, wider
    // than the picture, and its gradient ends at opacity 0, which lets the light run out softly.
    return [
      sky(m, 200, 130, 50, W),
      mountains('a', 'bt1', W, 330, 280, mix(m.far, m.haze, 0.25), m.haze, { len: 180 }),
      mountains('b', 'bt5', W, 450, 240, mix(m.far, m.near, 0.35), m.haze, { len: 240, marks: 0.6 }),
      fog('f1', 380, 470, 620, 70, m.haze, 0.9),
      hall(120, 560, 230, m, { t: 0.2, floors: 2 }),
      hall(640, 560, 230, m, { t: 0.2, floors: 2 }),
      gate(380, 562, 220, m, 0.12),
      path('M0 556H750V1480H0Z', 'url(#floor)'),
      {
        defs:
          lin('floor', [
            [0, mix('#8f866e', m.haze, 0.4)],
            [0.35, f],
            [1, '#2f2c25'],
          ]) +
          '\n' +
          rad('ring', [
            [0, '#f3dcae', 0.35],
            [1, '#f3dcae', 0],
          ]),
      },
      slabs(556, '#3c382d'),
      '<ellipse cx="375" cy="760" rx="420" ry="200" fill="url(#ring)"/>\n',
      lantern(40, 470, 1),
      lantern(710, 470, 1),
    ];
  }),
  'scene/court': scene(MOOD.night, m => {
    const W = 750;
    // The ellipse of light refers to `lamp`, an id that is not among the gradients written in this
    // list. It depends on the definitions that come in with the scene; if the id were not defined,
    // the ellipse would paint nothing. The floor path and `slabs` share the edge at y 736.
    return [
      sky(m, 0, 0, 0, W),
      mountains('a', 'ct1', W, 450, 320, m.far, m.haze, { len: 210 }),
      fog('f', 380, 490, 600, 80, m.haze, 0.7),
      hall(375, 730, 520, m, { floors: 2, t: 0.06 }),
      path('M0 736H750V1480H0Z', 'url(#fl)'),
      {
        defs: lin('fl', [
          [0, '#3f4a48'],
          [1, m.near],
        ]),
      },
      slabs(736, '#0d1518', 0.45),
      '<ellipse cx="375" cy="810" rx="340" ry="90" fill="url(#lamp)" opacity=".6"/>\n',
      lantern(110, 570, 1.3),
      lantern(640, 570, 1.3),
    ];
  }),
  'scene/road': scene(MOOD.rain, m => {
    const W = 750;
    // The road gives depth by its width: 40 across at y 742 (505 to 545) and 520 across at y 1480
    // (120 to 640). The three pale patches grow with it, 84, 150 and 230 wide. The hall comes
    // after the road and so covers its far end, and the lanterns stand 92 to either side of the
    // hall's x of 530.
    return [
      sky(m, 0, 0, 0, W),
      mountains('a', 'sn1', W, 470, 380, m.far, m.haze, { len: 190 }),
      mountains('b', 'sn3', W, 670, 330, mix(m.far, m.near, 0.35), m.haze, { len: 260, marks: 0.7 }),
      fog('f', 420, 640, 640, 90, m.haze, 0.8),
      path('M0 750Q200 700 420 740T750 720V1480H0Z', 'url(#field)'),
      {
        defs: lin('field', [
          [0, mix(m.far, m.haze, 0.4)],
          [0.4, mix(m.far, m.near, 0.4)],
          [1, m.near],
        ]),
      },
      path(
        'M505 742Q400 800 470 880T330 1060Q190 1210 120 1480H640Q560 1230 600 1080T600 880Q520 790 545 742Z',
        m.haze,
        'opacity=".28"',
      ),
      '<path d="M455 905q40-12 84 0q-30 14-84 0ZM360 1100q80-22 150 2q-70 24-150-2ZM250 1330q110-30 230 0q-110 36-230 0Z" fill="#dfe8e4" opacity=".35"/>\n',
      hall(530, 744, 190, m, { floors: 2, t: 0.12 }),
      lantern(438, 668, 0.6),
      lantern(622, 668, 0.6),
      pine(60, 780, 1.4, m.near),
    ];
  }),
};
