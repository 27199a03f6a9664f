// Pictures of the star challenge: the night over the observatory, the star chart, level buttons, chapter banners.
import { burst, glint, glow, loop, motes, rays, rim } from '../lib/effects.mjs';
import { cloud, fog, MOOD, mountains, pagoda, pine, scene } from '../lib/scenery.mjs';
import { disc, lettered, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, r, rad, rng, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, gold, cinnabar, paper } = T;
const NUMERALS = '零一二三四五六七八九十';
const MANSIONS = '角亢氐房心尾箕斗牛女虚危室壁奎娄胃昴毕觜参井鬼柳星张翼轸';
/** From the zenith to the horizon; the chapters take them in turn. */
const SKIES = [
  ['#0b1526', '#1b3350', '#55788a'],
  ['#130f2a', '#352c5c', '#94708f'],
  ['#081b1f', '#174043', '#6f9a86'],
  ['#1c0f1a', '#4d2433', '#b9704f'],
];

const hoop = (x, y, size, color, width, more = '') =>
  disc(x, y, size, 'none', `stroke="${color}" stroke-width="${width}" ${more}`);
const gradient = colors =>
  lin(
    'night',
    colors.map((color, i) => [i / 2, color]),
  );

function starfield(seed, count, w, top, h) {
  const random = rng(seed);
  const star = () =>
    disc(random() * w, top + random() * h, 0.7 + random() ** 4 * 2, paper[50], `opacity="${r(0.3 + random() * 0.6)}"`);
  return times(count, star).join('');
}

/** An armillary sphere that stands on x, y. */
function armillary(x, y, color) {
  const band = (angle, flat) =>
    `<ellipse cx="${x}" cy="${y - 104}" rx="64" ry="${64 * flat}" fill="none" stroke="${color}" stroke-width="4" transform="rotate(${angle} ${x} ${y - 104})"/>`;
  return (
    [band(0, 1), band(0, 0.25), band(-32, 0.4), band(62, 0.5), disc(x, y - 104, 9, gold[300])].join('') +
    stroke(`M${x - 44} ${y - 176}L${x + 44} ${y - 32}M${x} ${y - 40}V${y}`, color, 5) +
    path(`M${x - 50} ${y}q50 -34 100 0v16h-100Z`, color)
  );
}

const night = (colors, side) =>
  scene({ ...MOOD.dream, haze: colors[2], near: mix(colors[0], '#000000', 0.3) }, m => [
    { body: path('M0 -145H750V900H0Z', 'url(#night)') + path('M0 899H750V1479H0Z', colors[2]), defs: gradient(colors) },
    `<g transform="rotate(${side * 38} 375 380)">`,
    fog('river', 375, 380, 760, 120, mix(colors[2], '#ffffff', 0.4), 0.3),
    starfield('river', 240, 750, 300, 160),
    '</g>',
    starfield(colors[0], 260, 750, -145, 920),
    mountains('far', `wuji${side}`, 750, 830, 150, mix(colors[1], colors[2], 0.25), colors[2]),
    pagoda(375 - side * 290, 880, 96, m, { t: 0.15 }),
    path('M0 880Q190 846 375 872T750 858V1479H0Z', m.near),
    armillary(375 + side * 285, 856, mix(gold[500], m.near, 0.45)),
    cloud(200, 1060, 1.3, colors[1], 0.5),
    cloud(580, 1170, 1.1, colors[1], 0.5),
  ]);

/** The twenty-eight mansions around their rings. */
function chart() {
  const c = 300;
  const turned = (angle, body) => `<g transform="rotate(${r(angle)} ${c} ${c})">${body}</g>`;
  const mansion = (letter, i) =>
    turned((i * 360) / 28, word(letter, c, 30, 26, gold[300])) +
    turned(((i + 0.5) * 360) / 28, stroke(`M${c} 10V50`, gold[300], 1) + stroke(`M${c} 50V200`, gold[300], 0.4));
  const rings = [
    [296, 2],
    [290, 1],
    [250, 1],
    [176, 0.8],
    [100, 1],
  ].map(([size, width]) => hoop(c, c, size, gold[300], width));
  return svg(600, 600, `<g opacity=".34">${rings.join('')}${[...MANSIONS].map(mansion).join('')}</g>`);
}

const NODES = {
  lit: ['#4f86a8', '#16304a', gold[300]],
  new: [cinnabar[400], cinnabar[600], gold[200]],
  dark: ['#3a3d48', '#191b22', '#6d6f78'],
};

function node(state) {
  const [light, deep, edge] = NODES[state];
  const point = i => path('M60 1L67 16H53Z', edge, `transform="rotate(${i * 45} 60 60) translate(0 ${(i % 2) * 6})"`);
  const body =
    times(8, point).join('') +
    disc(60, 60, 46, 'url(#orb)', `stroke="${ink[900]}" stroke-width="7"`) +
    hoop(60, 60, 46, edge, 3.5) +
    hoop(60, 60, 39, edge, 1, 'opacity=".6"');
  const stops = [
    [0, light],
    [1, deep],
  ];
  return svg(120, 120, body, rad('orb', stops, 0.5, 0.3, 0.7));
}

/** A constellation of its own over a ridge. */
function chapter(id) {
  const colors = SKIES[(id - 1) % SKIES.length];
  const random = rng(`chapter${id}`);
  const points = times(7, i => [380 + i * 48 + random() * 16, 26 + random() * 92]);
  const ridge = mountains('ridge', `chapter${id}`, 720, 215, 80, mix(colors[0], colors[1], 0.6), colors[0]);
  const frame = notch(2, 2, 716, 246, 12);
  const view =
    path(frame, 'url(#night)') +
    starfield(`field${id}`, 110, 720, 0, 190) +
    stroke(`M${points.map(([x, y]) => `${r(x)} ${r(y)}`).join('L')}`, gold[300], 1.5, 'opacity=".7"') +
    points.map(([x, y]) => disc(x, y, 10, gold[200], 'opacity=".2"') + disc(x, y, 4, gold[200])).join('') +
    ridge.body +
    pine(320 + id * 50, 236, 0.55, colors[0], id) +
    path('M0 214Q240 186 460 216T720 204V250H0Z', colors[0]);
  const body = `<g clip-path="url(#frame)">${view}</g>${stroke(frame, gold[400], 3)}`;
  return svg(720, 250, body, `${gradient(colors)}${ridge.defs}<clipPath id="frame">${path(frame, '#000')}</clipPath>`);
}

const perfect = () =>
  svg(
    210,
    76,
    path(notch(3, 3, 204, 70, 8), cinnabar[500]) +
      stroke(notch(9, 9, 192, 58, 6), gold[200], 2) +
      word('三星圆满', 105, 38, 42, paper[50]),
  );

export const pictures = {
  'scene/wuji-odd': night(SKIES[0], 1),
  'scene/wuji-even': night(SKIES[1], -1),
  'wuji-chart': { size: [600, 600], scale: 1.25, draw: chart },
  'wuji-node': { size: [120, 120], draw: node },
  'wuji-line': {
    size: [64, 14],
    slice: [2, 2, 2, 2],
    draw: () => svg(64, 14, path('M0 2H64V12H0Z', gold[300], 'opacity=".18"') + path('M0 5.5H64V8.5H0Z', gold[200])),
  },
  'wuji-chapter': { size: [720, 250], scale: 1, draw: chapter },
  'wuji-numeral': {
    size: [48, 60],
    draw: n => svg(48, 60, lettered(NUMERALS[n], { size: 46, x: 24, y: 30 }, gold[200], 5)),
  },
  'wuji-perfect': { size: [210, 76], draw: perfect },
};

export const effects = {
  'Wuji/Spine/ui_jjhz_dqgk/ui_jjhz_dqgk': () => ({
    play1: [burst({ size: 170, color: 'blue', count: 5, seconds: 0.45 }), glint({ size: 70, x: 26, y: -26, at: 0.1 })],
    play2: loop(3, glow({ size: 250 }), rays({ size: 260 }), rim({ w: 112, round: true })),
  }),
  'Wuji/Spine/ui_jjhz_bxgm/ui_jjhz_bxgm': () => ({ play1: loop(3, glow({ size: 170 }), rays({ size: 180 })) }),
  'Wuji/Ani/sky': () => ({
    box: [-375, -812, 750, 1624],
    idle: loop(12, motes({ w: 750, h: 900, y: -200, color: 'white' })),
  }),
  'Wuji/Ani/newChapter': () => ({
    box: [-375, -375, 750, 750],
    idle: loop(6, glow({ size: 700, color: 'blue' }), rays({ size: 760 }), motes({ w: 640 })),
  }),
};
