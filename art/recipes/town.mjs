// The town: its layers, what moves in it, and the entrances at its edges.
import { loop, motes, rays } from '../lib/effects.mjs';
import { figure } from '../lib/figure.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { feature } from '../lib/icons.mjs';
import { person } from '../lib/people.mjs';
import {
  birds,
  boat,
  bridge,
  canvas,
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
  ripples,
  sky,
  willow,
} from '../lib/scenery.mjs';
import { lettered, outlined } from '../lib/shapes.mjs';
import { lin, mix, notch, path, placed, rad, stroke, svg, T } from '../lib/svg.mjs';

/**
 * The layers and the moving parts are separate pictures meant to be seen together, so they all
 * take their colours from this one mood. Changing it for one picture alone would set that picture
 * apart from the rest.
 */
const m = MOOD.dusk;

/** The sizes of the five layers, nearest first; what a nearer layer hides for good is left out. */
const TOWN = [
  [2040, 1624],
  [1800, 1310],
  [1450, 1160],
  [1150, 900],
  [900, 1160],
];
/**
 * Draws one layer; `layer` is an index into `TOWN`, so 0 is the nearest and 4 the farthest. Each
 * branch gathers its pieces with `join` in painting order, where a later piece covers an earlier
 * one, and leaves the body and the definitions in `g` for the canvas. An index outside 0 to 4
 * already fails when the size is read.
 */
function lobby(layer) {
  const [W, H] = TOWN[layer];
  let g;
  if (layer === 4)
    g = join(
      sky(m, 600, 250, 62, W),
      mountains('a', 'lob-a', W, 440, 300, mix(m.far, m.haze, 0.45), m.haze, { marks: 0.25, len: 190 }),
      mountains('b', 'lob-b9', W, 560, 250, mix(m.far, m.haze, 0.1), m.haze, { marks: 0.4, len: 210 }),
      fog('f1', 300, 560, 520, 70, m.haze, 0.8),
      fog('f2', 760, 600, 420, 60, m.sky[3], 0.6),
    );
  // From here forwards the `t` of the buildings falls layer by layer: 0.32 to 0.4 here, 0.2 to
  // 0.24 in layer 2 and 0.02 to 0.04 in layer 1. The fog comes last so that it lies over the feet
  // of the halls, which stand at about 480 to 500.
  if (layer === 3)
    g = join(
      mountains('a', 'l3-c', W, 640, 360, mix(m.far, m.near, 0.28), m.haze, { marks: 0.65, len: 260, sharp: 1.4 }),
      hall(160, 486, 92, m, { t: 0.4 }),
      hall(560, 500, 104, m, { t: 0.4 }),
      pagoda(1046, 476, 76, m, { t: 0.4 }),
      gate(904, 500, 120, m, 0.38),
      pagoda(362, 440, 100, m, { t: 0.34 }),
      hall(740, 474, 190, m, { t: 0.32, floors: 2 }),
      pine(470, 480, 0.62, mix(m.near, m.haze, 0.3)),
      pine(610, 486, 0.56, mix(m.near, m.haze, 0.3)),
      pine(966, 490, 0.6, mix(m.near, m.haze, 0.3)),
      pine(240, 482, 0.6, mix(m.near, m.haze, 0.3)),
      fog('f1', 300, 500, 330, 46, m.haze, 0.85),
      fog('f2', 850, 530, 360, 46, m.haze, 0.8),
      fog('f3', 560, 640, 760, 80, m.haze, 0.8),
    );
  if (layer === 2) {
    // The large halls with several floors take `k` itself; the small ones between them take 0.04
    // more, which brings them to 0.24, the same share of haze that the pines get in `c`.
    const k = 0.2,
      c = mix(m.near, m.haze, 0.24);
    g = join(
      mountains('a', 'l2-q', W, 840, 230, mix(m.near, m.far, 0.42), m.haze, { marks: 0.6, len: 320, sharp: 1.1 }),
      hall(250, 740, 250, m, { t: k, floors: 2 }),
      hall(60, 770, 150, m, { t: k + 0.04 }),
      hall(690, 700, 210, m, { t: k, floors: 3, tall: 0.3, top: true }),
      hall(500, 752, 160, m, { t: k + 0.04 }),
      hall(890, 762, 170, m, { t: k + 0.04 }),
      hall(1150, 752, 270, m, { t: k, floors: 2 }),
      hall(1360, 778, 150, m, { t: k + 0.04 }),
      pine(470, 770, 0.9, c),
      pine(820, 772, 0.8, c),
      pine(1010, 786, 0.9, c),
      pine(40, 790, 1, c),
      pine(1230, 790, 0.7, c),
      fog('f1', 400, 796, 560, 50, m.haze, 0.82),
      fog('f2', 1120, 806, 520, 52, m.haze, 0.8),
    );
  }
  if (layer === 1) {
    const near = mix(m.near, m.wall, 0.1);
    // Each row holds x, foot, width and number of floors. The order counts only among houses with
    // the same number of floors, because they are drawn in two passes.
    const houses = [
      [270, 1036, 250, 1],
      [560, 1010, 340, 2],
      [880, 1040, 280, 1],
      [1180, 1016, 350, 2],
      [1345, 1054, 130, 1],
      [1510, 1040, 250, 1],
      [1716, 1020, 240, 2],
      [84, 1020, 240, 2],
    ];
    // Two-storey houses are painted first and the low ones over them. The house at 1345 is 130
    // wide and stands only 165 from the 350 wide one at 1180, so the two overlap and the low one
    // has to come second. `url(#ground)` may stand before its gradient, since SVG finds it by id
    // wherever it is defined.
    g = join(
      { defs: lampDef(m) },
      path(`M0 1000Q300 960 700 990T1400 985T${W} 1000V1480H0Z`, 'url(#ground)'),
      {
        defs:
          lin('ground', [
            [0, mix('#6e6a58', m.haze, 0.1)],
            [0.3, '#4b4a3f'],
            [1, m.near],
          ]) + '\n',
      },
      ...houses.filter(h => h[3] === 2).map(([x, y, w]) => hall(x, y, w, m, { floors: 2, t: 0.04, tall: 0.3 })),
      ...houses.filter(h => h[3] === 1).map(([x, y, w]) => hall(x, y, w, m, { t: 0.02, tall: 0.38 })),
      gate(1030, 1070, 210, m),
      pine(405, 1050, 1.05, near),
      pine(730, 1060, 0.95, near),
      pine(1616, 1062, 0.8, near),
      garland(118, 915, 392, 905, 26, 3),
      garland(724, 904, 1010, 912, 30, 4),
      garland(1334, 905, 1622, 912, 28, 4),
    );
  }
  // The pale line along the shore repeats the upper edge of the water 2 higher, 1128 for 1130 and
  // so on, so both paths have to change together. The bridge comes last and stands over water,
  // ripples and shore line.
  if (layer === 0)
    g = join(
      {
        defs:
          lampDef(m) +
          lin('water', [
            [0, mix(m.haze, m.roof, 0.55)],
            [0.25, mix(m.roof, '#31545a', 0.5)],
            [1, m.near],
          ]) +
          '\n',
      },
      path(`M0 1130Q500 1096 1000 1120T${W} 1112V1480H0Z`, 'url(#water)'),
      ripples(0, W, 1150, 1470, mix(m.lamp, m.haze, 0.4), 'lob', 90),
      stroke(`M0 1128Q500 1094 1000 1118T${W} 1110`, mix(m.haze, '#ffffff', 0.2), 3, 'opacity=".6"'),
      bridge(720, 1240, 1196, m),
    );
  return canvas(W, g.body, g.defs, H);
}
/** What moves in the town, each a picture of its own. */
const TOWN_PARTS = {
  'town-willow': [330, 500],
  'town-boat': [170, 130],
  'town-birds': [130, 50],
  'town-mist': [900, 120],
  'town-glow': [96, 96],
};
/**
 * Looks the part up in a table of functions, so only the named one is drawn. Each returns a list
 * with the body and, where the body refers to a gradient or to the lamp, its definitions; the
 * willow and the birds get by without.
 */
function townPart(name) {
  const [w, h] = TOWN_PARTS[name],
    drawing = {
      'town-willow': () => [
        stroke('M0 46Q150 -20 260 66', m.near, 13) + willow(130, 40, 430, mix(m.near, '#3f5a45', 0.55), 3),
      ],
      'town-boat': () => [boat(86, 96, 1, m.near) + lantern(58, 58, 0.62), lampDef(m)],
      'town-birds': () => [birds(4, 34, m.near)],
      'town-mist': () => {
        // The centre and the radii are both half the size, here 450 and 60, so the mist fills its
        // picture of 900 by 120 and ends at the edges.
        const f = fog('f', w / 2, h / 2, w / 2, h / 2, m.haze, 0.75);
        return [f.body, f.defs];
      },
      'town-glow': () => [
        '<circle cx="48" cy="48" r="48" fill="url(#g)"/>\n',
        rad('g', [
          [0, m.lamp, 0.7],
          [0.4, m.lamp, 0.25],
          [1, m.lamp, 0],
        ]),
      ],
    };
  // The list is spread into the last arguments of `svg`, so its order must stay body first,
  // definitions second.
  return svg(w, h, ...drawing[name]());
}

/** A way into an offer, as it stands at the town's edge: a small picture over its name. A chosen tab is written in ink. */
function entrance(text, glyph = text, stuff, state) {
  // The name is turned into path data, so the picture needs no font where it is shown. 56 is the
  // middle of the 112 wide picture.
  const { d } = glyphs(text, { face: 'text', size: 21, x: 56, y: 88 });
  // Any state other than 'chosen', including none, gives light letters with a dark edge.
  const [color, edge] = state === 'chosen' ? [T.ink[800], T.paper[100]] : ['#fff3d6', T.ink[900]];
  const name = path(d, color, outlined(edge, 5));
  // The icon is 56 wide and starts at 28, which leaves 28 on its right as well. It ends at 67,
  // above the baseline of the name at 88. Without a `glyph` of its own, the entrance looks its
  // icon up by the text.
  return svg(112, 104, placed(feature(glyph, 56, stuff), { x: 28, y: 11 }) + name);
}

/** A notice on the door of a building that nobody can enter yet: its name, and why. */
function notice(name, reason) {
  const line = (text, place, fill) => lettered(text, { x: 66, ...place }, fill);
  // The strings are painted before the board because they end at 18, 2 below its upper edge at 16,
  // and the board hides those ends. The paper is 4 smaller than the board both ways and sits 2
  // further in, which leaves a dark rim of 2 all round.
  return svg(
    132,
    80,
    stroke('M66 4L36 18M66 4L96 18', T.ink[700], 2) +
      `<circle cx="66" cy="5" r="4" fill="${T.gold[400]}" stroke="${T.ink[900]}" stroke-width="1.5"/>\n` +
      path(notch(2, 16, 128, 62, 7), T.ink[800]) +
      path(notch(4, 18, 124, 58, 6), 'url(#paper)', `stroke="${T.paper[400]}" stroke-width="1.5"`) +
      line(name, { size: 27, y: 34 }, T.ink[900]) +
      line(reason, { face: 'text', size: 21, y: 60 }, T.cinnabar[600]),
    lin('paper', [
      [0, T.paper[50]],
      [1, T.paper[200]],
    ]),
  );
}

/**
 * The index in `TOWN` becomes part of the picture's name, so reordering the sizes would rename the
 * layers and part them from their branches in `lobby`. Layers and parts bind their own argument;
 * the notice and the entrance take theirs from whoever calls `draw`.
 */
export const pictures = {
  ...Object.fromEntries(TOWN.map((size, i) => [`town-${i}`, { size, scale: 1, large: true, draw: () => lobby(i) }])),
  ...Object.fromEntries(
    Object.entries(TOWN_PARTS).map(([name, size]) => [name, { size, scale: 1, draw: () => townPart(name) }]),
  ),
  'town-notice': { size: [132, 80], scale: 1.5, sheet: 'feature', draw: notice },
  entrance: { size: [112, 104], scale: 1.5, sheet: 'feature', draw: entrance },
};

/** They stand small in the street, so small pictures do. */
const walker = id => [`Lobby/Ani/walker/${id}`, () => figure(person(id), { pixels: 1.2 })];

/**
 * Each entry pairs a path with a function, so no figure is drawn until that function is called.
 */
export const figures = Object.fromEntries([1021304, 1020401, 1020302].map(walker));

export const effects = {
  'Common/Ani/ActivityBtnAnim/tongyonghuodong': () => ({
    box: [-48, -48, 96, 96],
    play: loop(4, rays({ size: 132 }), motes({ w: 80, h: 50, rise: 24, count: 5, size: 18 })),
  }),
};
