// Parts of ink-wash scenes: mountains, mist, roofs, water, trees. A part is SVG text, or {body, defs}; `id` names its
// gradient and differs within a scene.
// Heights: the picture is 1624 high; y 0 to 1334 is the design screen, the rest is spare for tall phones.
import { lampDef } from './scenery/buildings.mjs';
import { svg } from './svg.mjs';

export * from './scenery/buildings.mjs';
export * from './scenery/nature.mjs';

export const canvas = (w, body, defs, h = 1624) => svg(w, h, `<g transform="translate(0 145)">\n${body}</g>`, defs);

/** Mood of a scene: sky from top to horizon, the haze far things fade into, lamp light, roof and wall colours. */
export const MOOD = {
  dusk: {
    sky: ['#1f3541', '#45606a', '#a79c86', '#ecc98f', '#f3dcae'],
    haze: '#b9ad95',
    far: '#6f8386',
    near: '#1d2a2d',
    lamp: '#ffcf7a',
    roof: '#2c4148',
    wall: '#7a3426',
    sun: '#fff0c4',
  },
  dawn: {
    sky: ['#8fa9ab', '#b9c7c0', '#e2ddc8', '#f2e6cb', '#f6ecd4'],
    haze: '#e4dfcc',
    far: '#8ea3a2',
    near: '#34474b',
    lamp: '#ffdc94',
    roof: '#3d5157',
    wall: '#8a4a38',
    sun: '#e26a4c',
  },
  night: {
    sky: ['#0e171d', '#182831', '#27404a', '#3e5a60', '#5c7672'],
    haze: '#4d666a',
    far: '#35505a',
    near: '#0d1518',
    lamp: '#ffc766',
    roof: '#1b2b32',
    wall: '#5a261d',
    sun: '#f3edd4',
  },
  spring: {
    sky: ['#6f9c98', '#9dbcae', '#cfdcc2', '#e8ead0', '#f1edd6'],
    haze: '#d5dfc6',
    far: '#7fa391',
    near: '#22392f',
    lamp: '#ffe2a0',
    roof: '#3a5750',
    wall: '#8a4a38',
    sun: '#fffbe6',
  },
  ember: {
    sky: ['#2a1214', '#5a211c', '#a8482a', '#e69450', '#f2c27e'],
    haze: '#c98a5c',
    far: '#7c4034',
    near: '#1e0f0e',
    lamp: '#ffc766',
    roof: '#33201f',
    wall: '#7a2a1c',
    sun: '#ffe3a8',
  },
  dream: {
    sky: ['#191733', '#37315c', '#73608c', '#c79fa8', '#ecd0bc'],
    haze: '#a592ac',
    far: '#5f5885',
    near: '#17142a',
    lamp: '#ffd99a',
    roof: '#2c2948',
    wall: '#66303f',
    sun: '#fdf3dc',
  },
  snow: {
    sky: ['#6d8390', '#98aab0', '#c5ced0', '#e3e6e3', '#eeeee8'],
    haze: '#dfe3e2',
    far: '#9fb0b6',
    near: '#3a4a52',
    lamp: '#ffcf7a',
    roof: '#dfe6e8',
    wall: '#6f3a2e',
    sun: '#fffdf2',
  },
  rain: {
    sky: ['#26353c', '#3a4d54', '#556a6f', '#738788', '#8b9b98'],
    haze: '#8b9b98',
    far: '#566c71',
    near: '#182428',
    lamp: '#ffcf7a',
    roof: '#22343a',
    wall: '#6a3024',
    sun: '#e8ece4',
  },
};

export const join = (...a) => ({
  body: a.map(x => (typeof x === 'string' ? x : (x.body ?? ''))).join(''),
  defs: a.map(x => x.defs ?? '').join(''),
});

/** The recipe of a full-screen scene. `parts` takes the mood and gives the parts from back to front. */
export const scene = (mood, parts) => ({
  size: [750, 1624],
  scale: 1,
  large: true,
  draw() {
    const { body, defs } = join({ defs: lampDef(mood) }, ...parts(mood));
    return canvas(750, body, defs);
  },
});
