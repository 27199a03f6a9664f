// The landscapes of the regions that lie beyond the road, and the veil over a landscape inside a building.
import { fall } from '../../lib/effects.mjs';
import {
  bamboo,
  birds,
  boat,
  cloud,
  crag,
  fog,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  scene,
  sky,
  tree,
} from '../../lib/scenery.mjs';
import { mix, path, rad, stroke, svg, times } from '../../lib/svg.mjs';
import {
  ellipse,
  fence,
  flowers,
  ground,
  rock,
  scatter,
  tufts,
  washes,
  weather,
  willowTree,
} from '../travel/lands.mjs';
import { arch, at, beacon, kite, pond, townHouse } from './props.mjs';

const W = 750;
const FIELD = [420, 1440];

const horizon = (m, seed, colors, sunX = 560) => [
  sky(m, sunX, 200, 48, W),
  mountains('a', seed, W, 320, 260, mix(m.far, m.haze, 0.3), m.haze, { len: 180 }),
  mountains('b', `${seed}near`, W, 390, 190, mix(m.far, m.near, 0.25), m.haze, { len: 260 }),
  ground('M0 380Q160 340 360 372T750 356', colors),
  fog('f', 375, 366, 560, 40, m.haze, 0.9),
];

const grove = m => [
  ...horizon(m, 'shoots', ['#c4d6ae', '#86ad7c', '#3f6a4c']),
  bamboo(0, W, 420, 330, mix('#5f9468', m.haze, 0.5), 15),
  washes('g1', FIELD, '#2c5a3f'),
  tufts('g2', FIELD, '#2c5a3f'),
  scatter('shoots', 16, [560, 1300], (x, y, k) =>
    at(x, y, k, path('M-7 0Q-6 -18 0 -30Q6 -18 7 0Z', '#8f7a44') + stroke('M-6 -6l10 -8M-4 -16l7 -5', '#e6e8c2', 1.4)),
  ),
  at(540, 1010, 1.6, pond()) + rock(650, 1030, 0.7, '#7d8676') + rock(400, 1060, 0.4, '#87907e'),
  bamboo(-20, 60, 900, 620, '#3f7350', 3) + bamboo(690, 780, 820, 600, '#3f7350', 3),
  bamboo(-30, 70, 1480, 620, m.near, 3) + bamboo(660, 780, 1480, 620, m.near, 4),
];

const cliff = m => [
  sky(m, 170, 230, 54, W),
  mountains('a', 'peaks', W, 520, 380, mix(m.far, m.haze, 0.3), m.haze, { len: 150, sharp: 2.2 }),
  mountains('b', 'peaks2', W, 900, 330, mix(m.far, m.haze, 0.1), m.haze, { len: 190 }),
  birds(300, 250, m.near),
  crag(550, 530, 400, 420, m, 0.35) + pine(716, 530, 0.7, m.near, 2),
  stroke('M380 540Q380 720 330 830', '#c9b184', 22) +
    stroke('M380 540Q380 720 330 830', '#6b5236', 22, 'stroke-dasharray="0.1 26" opacity=".35"'),
  cloud(600, 900, 1.5, '#f6f1e0') + cloud(90, 560, 1.1, '#f6f1e0'),
  crag(200, 850, 500, 520, m, 0.18) + pine(30, 850, 0.9, m.near, 5),
  crag(660, 1120, 260, 400, m, 0.05) + pine(670, 1120, 0.9, m.near, 7),
  at(130, 380, 0.8, kite()),
  fog('f', 375, 1380, 700, 220, '#f6f1e0', 0.95),
  cloud(330, 1200, 1.8, '#f6f1e0'),
];

const jiangnan = m => [
  ...horizon(m, 'canal', ['#d9d9c0', '#b0bb9c', '#6f8872'], 600),
  pagoda(330, 330, 54, m, { t: 0.4 }),
  times(9, i => at(30 + i * 88, 384 + (i % 2) * 12, 0.8 + (i % 3) * 0.14, townHouse())).join(''),
  washes('j1', FIELD, '#4d6647'),
  tufts('j2', FIELD, '#4d6647'),
  flowers('j3', FIELD, ['#fbf5e6', '#f0c9c0']),
  path(
    'M750 760Q520 800 500 930T0 1080V1230Q560 1220 640 1030T750 930Z',
    '#8fb5b4',
    'stroke="#d8d2b8" stroke-width="14"',
  ),
  ripples(60, 440, 1100, 1170, '#ffffff', 'canal', 12),
  at(590, 930, 1.5, arch()) + boat(260, 1140, 0.9, m.near),
  willowTree(50, 620, 0.5, '#4a3d30', '#7fa86a') + willowTree(700, 1300, 0.8, '#4a3d30', '#6f9460'),
];

const maple = m => [
  ...horizon(m, 'maple', ['#e3c28c', '#c99558', '#7a4a2c'], 220),
  times(9, i => tree(20 + i * 90, 410 + (i % 2) * 16, 0.42, '#6b4434', i % 2 ? '#e0893f' : '#d0563a', i)).join(''),
  washes('m1', FIELD, '#7a2a1c'),
  tufts('m2', FIELD, '#6b4426'),
  flowers('m3', FIELD, ['#c9402a', '#f0b050']),
  at(520, 1040, 1.7, pond('#d9b9a0')) + rock(400, 1070, 0.6, '#94806a'),
  tree(40, 620, 0.8, '#3a2620', '#c9402a', 4) +
    tree(700, 900, 1.05, '#3a2620', '#d9583a', 7) +
    tree(50, 1260, 1.15, '#2f2620', '#b83524', 9),
];

const snowPine = (x, y, k) => pine(x, y, k, '#f6f8f8', x) + pine(x, y + 7 * k, k, MOOD.snow.near, x);
const snow = m => [
  ...horizon(m, 'pass', ['#f1f3f2', '#dde5e8', '#a9bcc6']),
  stroke('M-10 400Q160 340 330 392T760 360', '#8b949a', 26) +
    stroke('M-10 384Q160 324 330 376T760 344', '#f6f8f8', 9, 'stroke-dasharray="6 18"'),
  at(90, 384, 0.7, beacon()) + at(330, 408, 0.6, beacon()),
  washes('s1', FIELD, '#7f9cb0'),
  times(16, i => ellipse(380 + Math.sin(i / 2.4) * 70 + (i % 2) * 16, 640 + i * 40, 8, 4, '#8fa6b4', 0.6)).join(''),
  snowPine(50, 600, 0.8) + snowPine(690, 800, 1) + snowPine(620, 1130, 1.3) + snowPine(50, 1240, 1.3),
  fence(190, 1080, 330, 1050, 5, '#5b452e') + rock(520, 900, 0.7, '#c5ced0'),
];

const footpath = () =>
  svg(
    W,
    1624,
    [
      [44, 0.2],
      [24, 0.3],
    ]
      .map(([width, alpha]) =>
        stroke('M330 1624Q420 1300 260 1120T400 860Q560 760 470 640T300 530', '#f1e4bd', width, `opacity="${alpha}"`),
      )
      .join(''),
  );

const VEILS = {
  Outskirts: 'spring',
  River: 'dawn',
  City: 'dusk',
  Cliff: 'dawn',
  Bamboo: 'spring',
  Slope: 'spring',
  Jiangnan: 'dawn',
  Maple: 'ember',
  Snow: 'night',
};

/** Mist between the land and the rooms that float over it. Small, since it is stretched over the screen. */
const veil = ({ near, haze }) => ({
  size: [47, 102],
  draw: () =>
    svg(
      47,
      102,
      path('M0 0H47V102H0Z', 'url(#v)'),
      rad(
        'v',
        [
          [0, mix(haze, '#ffffff', 0.35), 0.68],
          [0.55, mix(haze, '#ffffff', 0.2), 0.5],
          [1, mix(near, '#000000', 0.2), 0.6],
        ],
        0.5,
        0.55,
        0.7,
      ),
    ),
});

export const pictures = {
  'land/bamboo': scene(MOOD.spring, grove),
  'land/cliff': scene(MOOD.dawn, cliff),
  'land/jiangnan': scene(MOOD.dawn, jiangnan),
  'land/maple': scene({ ...MOOD.dusk, far: '#96705f', haze: '#e0bd92' }, maple),
  'land/snow': scene(MOOD.snow, snow),
  footpath: { size: [W, 1624], scale: 0.25, draw: footpath },
  ...Object.fromEntries(
    Object.entries(VEILS).map(([name, mood]) => [`SceneMap/Obscure/SceneMap${name}`, veil(MOOD[mood])]),
  ),
};

export const effects = {
  'SceneMap/weather/bambooLeaves': () => weather(fall({ color: '#8fbf6a', count: 12, size: 20 })),
  'SceneMap/weather/mapleLeaves': () => weather(fall({ color: '#d9583a', count: 16, size: 22 })),
  'SceneMap/weather/snow': () => weather(fall({ bit: 'dot', color: 'white', count: 36, size: 14 })),
};
