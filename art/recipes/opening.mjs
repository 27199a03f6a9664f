// The opening story: the places behind it, what is asked, and what may be chosen.
import { drawings, fall, loop, sparks, sprite } from '../lib/effects.mjs';
import { table } from '../lib/tables.mjs';
import { T, svg } from '../lib/svg.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { pictures as scenes } from './scenes.mjs';

const { ink, paper } = T;
const WIDTH = 380,
  HEIGHT = 60;

/** One choice, 380 x 60: in ink for paper, or in paper for a coloured ground. */
function choice(text, tone) {
  const size = Math.min(36, (WIDTH - 16) / [...text].length);
  const { d } = glyphs(text, { size, x: WIDTH / 2, y: HEIGHT / 2 });
  const [fill, edge] = tone === 'ink' ? [ink[800], 'none'] : [paper[50], ink[900]];
  return svg(
    WIDTH,
    HEIGHT,
    `<path d="${d}" fill="${fill}" stroke="${edge}" stroke-width="3" stroke-linejoin="round" paint-order="stroke"/>`,
  );
}

/** A question on a stroke of ink, 700 x 120. Long ones take two lines, parted at the comma. */
function question(text) {
  const [first, rest] = text.split(/(?<=，)/);
  const lines = rest ? [first, rest] : [first];
  const d = lines
    .map((line, i) => glyphs(line, { size: rest ? 34 : 38, x: 350, y: 60 + (i - (lines.length - 1) / 2) * 42 }).d)
    .join('');
  return svg(
    700,
    120,
    `<path d="M40 16Q200 2 360 12T680 18Q694 60 660 104Q480 118 330 108T30 110Q6 58 40 16Z" fill="${ink[900]}" opacity=".9"/>\n<path d="${d}" fill="${paper[100]}"/>`,
  );
}

export const pictures = { choice: { size: [WIDTH, HEIGHT], draw: choice } };

const roadOverCourt = alpha => [
  sprite(scenes['scene/court'].draw()),
  sprite(scenes['scene/road'].draw(), { seconds: 0.5, stay: true, alpha }),
];
const asked = text => sprite(question(text), { pixels: 2, seconds: 0.5, stay: true, scale: [1.08, [1, 'out']] });

export const effects = {
  'AccompanyGift/Ani/piantou_bg': () => ({ play1: roadOverCourt([1, 0]), play2: roadOverCourt([0, 1]) }),

  'AccompanyGift/Ani/piantou_hj': () => ({
    play1: loop(1.6, fall({ bit: 'rain', size: 110, count: 30, color: 'white', wind: -160 })),
  }),

  'AccompanyGift/Ani/piantou_bt': () =>
    Object.fromEntries(table('beforehand').map(row => [row.TitleIcon, asked(row.TitleText)])),

  'AccompanyGift/Ani/piantou_bq': () => ({
    play1: [
      sprite(drawings.band(440, 100, 'gold'), {
        light: true,
        pixels: 1,
        seconds: 0.6,
        scale: [0.85, [1.2, 'out']],
        alpha: [0.8, 0],
      }),
      sparks({ size: 480, bit: 'diamond', gravity: 0, seconds: 0.6 }),
    ],
  }),
};
