// Pictures of the world boss: the gate that he towers over, his name, the multipliers, the torn pages in the air.
import { fall, glow, loop, motes, rays } from '../lib/effects.mjs';
import { banner, cloud, fog, garland, hall, MOOD, mountains, scene, sky } from '../lib/scenery.mjs';
import { lettered } from '../lib/shapes.mjs';
import { lin, notch, path, stroke, svg, T } from '../lib/svg.mjs';

const { ink, gold, paper, cinnabar } = T;
const RATE_COLORS = { 1: '#77c356', 2: '#e7c839', 3: '#dc5951' };

const word = (text, [w, h], size, fill) => svg(w, h, lettered(text, { size, x: w / 2, y: h / 2, gap: 4 }, fill, 5));

/** The houses are small, so that he looks as large as a hill. */
const yard = m => [
  sky(m, 375, 250, 230, 750),
  cloud(90, 150, 1, m.far, 0.6),
  cloud(680, 330, 1.2, m.far, 0.6),
  mountains('far', 'boss-far', 750, 560, 200, m.far, m.haze),
  fog('mist', 375, 620, 520, 70, m.haze),
  hall(70, 640, 190, m, { floors: 2, t: 0.25 }),
  hall(680, 640, 190, m, { floors: 3, t: 0.25 }),
  garland(0, 520, 750, 520, 60, 13, 0.5),
  banner(600, 700, 250, cinnabar[500], '武'),
  path('M0 636H750V1479H0Z', m.near),
];

const nameTag = () =>
  svg(
    76,
    270,
    path(notch(3, 3, 70, 264, 9), ink[800], `stroke="${gold[400]}" stroke-width="3"`) +
      stroke(notch(10, 10, 56, 250, 6), cinnabar[500], 2) +
      lettered('无面先生', { size: 50, x: 38, y: 135, vertical: true, gap: 6 }, gold[200]),
  );

function bannerPicture() {
  const m = MOOD.ember;
  const ridge = mountains('ridge', 'boss-banner', 620, 170, 70, m.far, m.near);
  const frame = notch(2, 2, 616, 180, 10);
  const view = `${path(frame, 'url(#dusk)')}<circle cx="540" cy="84" r="76" fill="${m.sun}" opacity=".85"/>${ridge.body}`;
  const stops = [
    [0, m.near],
    [0.6, m.wall],
    [1, m.haze],
  ];
  const defs = `${lin('dusk', stops, 'h')}${ridge.defs}<clipPath id="frame">${path(frame, '#000')}</clipPath>`;
  return svg(620, 184, `<g clip-path="url(#frame)">${view}</g>${stroke(frame, gold[400], 3)}`, defs);
}

/** Pale, since code tints it. */
function bar() {
  const stops = [
    [0, '#ffffff'],
    [1, '#9a9a9a'],
  ];
  return svg(48, 28, '<rect width="48" height="28" rx="6" fill="url(#shine)"/>', lin('shine', stops));
}

export const pictures = {
  'scene/boss-hall': scene(MOOD.ember, yard),
  'boss-name': { size: [76, 270], draw: nameTag },
  'boss-banner': { size: [620, 184], scale: 1, draw: bannerPicture },
  'boss-bar': { size: [48, 28], slice: [8, 8, 8, 8], draw: bar },
  'boss-word': { size: [120, 52], draw: text => word(text, [120, 52], 38, '#fff3d6') },
  'boss-rate': { size: [84, 56], draw: rate => word(`${rate}倍`, [84, 56], 42, RATE_COLORS[rate]) },
};

export const effects = {
  'WorldBoss/Ani/pages': () => ({
    box: [-375, -812, 750, 1624],
    idle: loop(14, fall({ color: paper[200], count: 14, size: 30 }), motes({ w: 750, h: 700, y: -250, color: 'fire' })),
  }),
  'WorldBoss/Ani/boxDue': () => ({
    box: [-80, -80, 160, 160],
    idle: loop(3, glow({ size: 180 }), rays({ size: 190 })),
  }),
};
