// Every stock effect, and scenery, to choose from: `npm run art -- sampler`. No screen shows these.
import * as fx from '../lib/effects.mjs';
import { item } from '../lib/icons.mjs';
import {
  bamboo,
  banner,
  cloud,
  crag,
  fog,
  gate,
  lantern,
  MOOD,
  mountains,
  pagoda,
  room,
  scene,
  sky,
  slabs,
  tree,
} from '../lib/scenery.mjs';
import { mix, path, T } from '../lib/svg.mjs';

const { loop, sprite } = fx;

/**
 * Returns a list, so the scenes spread it before their own layers. The mood's sun colour stands
 * where other scenes pass a fixed text to name the range, so the range depends on the mood.
 */
const land = m => [
  sky(m, 480, 260, 70, 750),
  mountains('far', m.sun, 750, 620, 320, m.far, m.haze),
  fog('haze', 375, 680, 600, 90, m.haze),
];
/**
 * Begins at 800 and covers what was painted before it, so distant things come before it and near
 * ones after.
 */
const ground = m => path('M0 800H750V1480H0Z', mix(m.near, m.far, 0.45));

/**
 * The order within each list makes the depth. In the grove the far bamboo is painted before the
 * ground, which hides its feet, and the near bamboo after it. In the field the slabs start at 800,
 * the line where the ground begins.
 */
export const pictures = {
  'scene/sampler-grove': scene(MOOD.spring, m => [
    ...land(m),
    bamboo(0, 750, 810, 800, m.far, 12),
    ground(m),
    bamboo(-20, 170, 1200, 1300, m.near, 4),
    tree(600, 1000, 1.6, m.near, '#eea6ae'),
  ]),
  'scene/sampler-field': scene(MOOD.ember, m => [
    ...land(m),
    ground(m),
    slabs(800, m.near),
    gate(375, 806, 420, m),
    banner(50, 960, 440, T.cinnabar[500], '论剑'),
    tree(670, 980, 1.4, m.near, '#d4553c'),
  ]),
  'scene/sampler-heights': scene(MOOD.dream, m => [
    ...land(m),
    crag(560, 640, 220, 220, m, 0.3),
    pagoda(560, 626, 110, m, { t: 0.25 }),
    cloud(600, 820, 1.2, m.haze),
    crag(300, 940, 460, 460, m),
    cloud(130, 1240, 1.7, T.paper[100]),
  ]),
  'scene/sampler-room': scene(MOOD.dusk, m => [room(m), lantern(270, 310, 1.5), lantern(480, 310, 1.5)]),
};

/**
 * Each key is an animation, given as a single layer or as a list of layers. In 'once' the effects
 * run through a single time, with delays such as 0.2 for the second ring; those in 'lasting' are
 * wrapped in loop to repeat. For 'sweep', sprite and gleam need the same item and the same width
 * of 260, or the light would miss the shape.
 */
export const effects = {
  'Gallery/sampler/once': () => ({
    burst: fx.burst(),
    ring: [fx.ring({ color: 'jade' }), fx.ring({ color: 'paper', brush: true, at: 0.2 })],
    sparks: [fx.sparks({ color: 'fire' }), fx.sparks({ bit: 'coin', spread: 90, gravity: 160 })],
    gather: [fx.gather({ color: 'violet' }), fx.glint({ size: 240, color: 'violet', at: 0.5 })],
    beam: fx.beam({ color: 'jade', h: 380, y: 160 }),
    sweep: [sprite(item({ name: '元宝' }), { w: 260 }), fx.sweep({ over: item({ name: '元宝' }), w: 260 })],
  }),
  'Gallery/sampler/strokes': () => ({
    slash: fx.slash({ color: 'blue' }),
    arc: fx.arc({ color: 'fire' }),
    splash: fx.splash(),
    dust: fx.dust({ size: 420, y: 60 }),
    seal: fx.seal('通关'),
    title: fx.title('恭喜获得', { w: 500, size: 72 }),
  }),
  'Gallery/sampler/lasting': () => ({
    glow: loop(2.4, fx.glow({ color: 'red' })),
    rays: loop(4, fx.rays({ size: 460 })),
    motes: loop(4, fx.motes({ w: 360 })),
    fall: loop(5, fx.fall({ w: 360, h: 400, color: '#f0a0b0', wind: -60, count: 14 })),
    flame: loop(2.4, fx.flame({ size: 220, y: 110 })),
    rim: loop(2.4, fx.rim({ w: 250, h: 84, y: -90 }), fx.rim({ round: true, color: 'q8', y: 70 })),
  }),
};
