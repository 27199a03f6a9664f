// Pictures of the trials: the mountain with the bosses' ledges, the terrace, each boss's couplet, the trees at the sides.
import { fall, loop } from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import {
  birds,
  canvas,
  cloud,
  crag,
  fog,
  gate,
  join,
  MOOD,
  mountains,
  pine,
  scene,
  sky,
  slabs,
  tree,
} from '../lib/scenery.mjs';
import { lin, mix, path, r, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar } = T;
const PLUM = '#e58f98';

/** Where the bosses stand, from the highest; as in the layout KnightTrialMap, less the 145 above the design screen. */
const LEDGES = [
  [475, 366],
  [715, 576],
  [245, 686],
  [660, 996],
  [300, 1126],
];

/** By the code in `herochallenge_text`. */
const COUPLETS = {
  cz: ['钟声总比人先到', '拳脚从来慢半拍'],
  rsw: ['三碗下肚才说话', '一棍出门不讲理'],
  hxs: ['良药从来都不苦', '苦的是后面那招'],
  lsy: ['线放长时鱼自到', '鞭收回处客方知'],
  yj: ['十句话里留一句', '九招过后让三分'],
};

function map() {
  const m = MOOD.dawn;
  const steps = ([x0, y0], [x1, y1]) =>
    times(13, i => {
      const t = (i + 1) / 14;
      const [x, y] = [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + Math.sin(t * Math.PI) * 34];
      return path(
        `M${r(x - 22)} ${r(y)}h44l-6 10h-32Z`,
        mix(m.near, m.haze, 0.45),
        `stroke="${m.haze}" stroke-width="1.5"`,
      );
    }).join('');
  const ledge = ([x, y], i) => [
    i < LEDGES.length - 1 ? steps([x, y], LEDGES[i + 1]) : '',
    crag(x, y, 250 + i * 14, 330, m, 0.36 - i * 0.09),
    i % 2 ? tree(x + 104, y + 4, 0.62, m.near, PLUM) : pine(x - 104, y + 4, 0.8, mix(m.near, m.haze, 0.2 - i * 0.05)),
    fog(`ledge${i}`, x, y + 290, 300, 90, m.haze, 0.95),
  ];
  const { body, defs } = join(
    sky(m, 475, 230, 120, 950),
    mountains('far', 'trial-far', 950, 480, 300, m.far, m.haze),
    birds(700, 200, m.near, 0.9),
    cloud(200, 250, 0.9, paper[50], 0.7),
    mountains('mid', 'trial-mid', 950, 900, 320, mix(m.far, m.near, 0.2), m.haze),
    mountains('near', 'trial-near', 950, 1330, 300, mix(m.far, m.near, 0.5), m.haze),
    ...LEDGES.flatMap(ledge),
    cloud(800, 1160, 1.2, paper[50], 0.7),
  );
  return canvas(950, body, defs);
}

const terrace = m => [
  sky(m, 375, 330, 210, 750),
  mountains('far', 'terrace-far', 750, 600, 220, m.far, m.haze),
  fog('mist', 375, 660, 520, 70, m.haze),
  gate(375, 680, 560, m, 0.55),
  {
    body: path('M0 676H750V1479H0Z', 'url(#ground)'),
    defs: lin('ground', [
      [0, mix(m.haze, m.near, 0.5)],
      [0.3, m.near],
      [1, ink[900]],
    ]),
  },
  slabs(676, '#000000', 0.25),
];

/** One line of a couplet on a hanging scroll. */
function motto(code, line) {
  const letters = glyphs(COUPLETS[code][line - 1], { size: 48, x: 38, y: 212, vertical: true, gap: 2 });
  const body =
    path('M4 12H72V412H4Z', cinnabar[600]) +
    path('M10 26H66V398H10Z', paper[100], `stroke="${gold[400]}" stroke-width="1.5"`) +
    path(letters.d, ink[800]) +
    stroke('M3 12H73M3 414H73', ink[800], 7) +
    stroke('M20 10L38 1L56 10', gold[400], 1.5);
  return svg(76, 420, body);
}

/** A plum or a pine that leans in from one side. */
function frame(kind, side) {
  const plant = kind === 'mei' ? tree(20, 660, 2, ink[800], PLUM, 'frame') : pine(30, 660, 3, '#17251f', 'frame');
  const soil = path('M0 630Q90 626 150 680H0Z', ink[800]);
  return svg(300, 680, `<g${side === 'right' ? ' transform="matrix(-1 0 0 1 300 0)"' : ''}>${plant}${soil}</g>`);
}

export const pictures = {
  'trial-map': { size: [950, 1624], scale: 1, large: true, draw: map },
  'scene/trial-terrace': scene(MOOD.dusk, terrace),
  'trial-motto': { size: [76, 420], scale: 1.4, draw: motto },
  'trial-frame': { size: [300, 680], scale: 1, draw: frame },
  'trial-clouds': {
    size: [560, 120],
    scale: 1,
    draw: () => svg(560, 120, cloud(390, 76, 1.25, gold[300], 0.5) + cloud(130, 52, 0.9, gold[300], 0.35)),
  },
};

export const effects = {
  'KnightTrial/Ani/petals': () => ({
    box: [-375, -812, 750, 1624],
    idle: loop(14, fall({ color: PLUM, count: 16, size: 22 })),
  }),
};
