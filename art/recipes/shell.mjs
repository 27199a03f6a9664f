// What shows over every screen: the mark of a touch, the curtain between two screens.
import { drawings, loop, sparks, sprite } from '../lib/effects.mjs';
import { placed, svg, T, times } from '../lib/svg.mjs';

/** A stroke of the curtain is longer than the stage is wide by its ragged ends. Together they cover the highest stage. */
const CURTAIN = { w: 1400, h: 340, count: 7, step: 244, delay: 0.035, seconds: 0.5 };

/** Strokes of ink from both sides in turn; `from` and `to` count in their lengths. */
function curtain(from, to, ease) {
  const { w, h, count, step, delay, seconds } = CURTAIN;
  const solid = `<rect x="260" y="36" width="${w - 520}" height="${h - 72}" fill="${T.ink[900]}"/>`;
  const stroke = svg(w, h, placed(drawings.band(w, h)) + solid);
  const one = i => {
    const side = i % 2 ? 1 : -1;
    const start = (((i * 3) % count) * delay) / seconds;
    const x = { [start]: side * from * w, [start + 1 - (count * delay) / seconds]: [side * to * w, ease] };
    return sprite(stroke, { pixels: 0.75, x, y: (i - (count - 1) / 2) * step, scaleX: -side });
  };
  return loop(seconds, times(count, one));
}

export const effects = {
  'Loading/Spine/dianji_fx/dianji_fx': () => ({
    dianji: [
      sprite(drawings.circle('ink'), {
        w: 112,
        pixels: 0.6,
        seconds: 0.4,
        scale: [0.25, [1, 'out']],
        angle: [-120, [0, 'out']],
        alpha: [0.5, 0.4, 0],
      }),
      sprite(drawings.circle('#f3d98f'), {
        w: 104,
        pixels: 0.6,
        seconds: 0.4,
        scale: [0.25, [1, 'out']],
        angle: [-120, [0, 'out']],
        alpha: [1, 0.9, 0],
      }),
      sparks({ size: 140, bit: 'diamond', bitSize: 24, count: 6, gravity: 0, seconds: 0.4 }),
    ],
  }),

  'Common/Ani/Transeffects/transeffects': () => ({
    transeffects_01: curtain(1, 0, 'out'),
    transeffects_02: curtain(0, -1, 'in'),
  }),
};
