// What passes over the stage between two screens: broad strokes of ink from both sides, that then run on and off it.
import { rng, svg, T } from '../../art/lib/svg.mjs';
import { pack } from '../lib/atlas.mjs';

const PATH = 'Ani/Transeffects/transeffects';
/** A stroke is longer than the stage is wide by its ragged ends. */
const STROKE = [1160, 290];
const RAGGED = 190;
const HAIRS = 16;
/** They overlap, and cover the highest stage. */
const STROKES = 7;
const STEP = 244;
const SECONDS = 0.5;
const DELAY = 0.035;

export async function make(output) {
  await pack(output, 'Common', 'transition', [{ path: `${PATH}/stroke`, svg: stroke(), scale: 1 }]);
  output.put('Common', PATH, 'skeleton', 'json', JSON.stringify(figure()));
}

/** Each hair of the brush begins and ends where it likes. */
function stroke() {
  const [w, h] = STROKE;
  const random = rng('stroke');
  const thick = h / HAIRS;
  const hairs = Array.from({ length: HAIRS }, (_, i) => {
    const [start, end] = [random() * RAGGED, w - random() * RAGGED];
    return `<rect x="${Math.round(start)}" y="${Math.round(i * thick)}" width="${Math.round(end - start)}" height="${Math.ceil(thick) + 1}" rx="${Math.round(thick / 2)}"/>`;
  });
  return svg(
    w,
    h,
    `<g fill="${T.ink[900]}">${hairs.join('')}<rect x="${RAGGED}" width="${w - 2 * RAGGED}" height="${h}"/></g>`,
  );
}

function figure() {
  const [w, h] = STROKE;
  const all = Array.from({ length: STROKES }, (_, i) => i);
  const bones = all.map(i => ({ name: `stroke${i}`, y: (i - (STROKES - 1) / 2) * -STEP, scale: 1 }));
  const slots = all.map(i => ({ name: `stroke${i}`, bone: i, picture: 'stroke', pictures: { stroke: { w, h } } }));
  const run = (from, to, ease) => ({
    seconds: SECONDS,
    tracks: all.map(i => {
      const side = i % 2 ? 1 : -1;
      const start = ((i * 3) % STROKES) * DELAY;
      return {
        bone: i,
        prop: 'x',
        keys: [
          [start, side * from],
          [start + SECONDS - STROKES * DELAY, side * to],
        ],
        ease,
      };
    }),
  });
  const animations = { transeffects_01: run(w, 0, 'cubicOut'), transeffects_02: run(0, -w, 'quadIn') };
  return { box: [-w / 2, (-STROKES * STEP) / 2, w, STROKES * STEP], bones, slots, animations };
}
