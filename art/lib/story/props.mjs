// Things of the opening story, shared by the comic and the film. Each is a part of a scene, with its middle at x, y.
import { banner, crag, hall, lantern, pine } from '../scenery.mjs';
import { lettered } from '../shapes.mjs';
import { mix, path, r, rng, stroke, T, times } from '../svg.mjs';

const { ink, paper, cinnabar, gold } = T;
const EDGE = `stroke="${ink[800]}" stroke-width="3" stroke-linejoin="round"`;

export const at = (x, y, k, angle, body) =>
  `<g transform="translate(${r(x)} ${r(y)}) rotate(${r(angle)}) scale(${k})">${body}</g>`;

const writing = (x, y, columns, long, seed) => {
  const random = rng(seed);
  const dashes = times(columns, c => {
    let d = '';
    for (let top = 0; top < long - 14; top += 17)
      if (random() > 0.12) d += `M${x + c * 22} ${y + top}v${r(random.in(6, 11))}`;
    return d;
  });
  return stroke(dashes.join(''), ink[600], 7, 'opacity=".75"');
};

/** A torn page, 110 x 150 at k = 1. */
export const leaf = (x, y, k, angle, seed = 1) =>
  at(
    x,
    y,
    k,
    angle,
    path('M-52 -74Q0 -84 56 -72Q50 0 58 72Q0 62 -50 76L-58 52L-49 30L-59 6L-50 -20L-58 -46Z', paper[100], EDGE) +
      writing(-30, -52, 4, 100, seed) +
      path('M-38 44h16v16h-16Z', cinnabar[500]),
  );

/** The ledger, closed: 170 x 230 at k = 1. */
export const ledger = (x, y, k, angle = 0) =>
  at(
    x,
    y,
    k,
    angle,
    path('M-78 -108H92V122H-78Z', paper[200], EDGE) +
      path('M-85 -115H85V115H-85Z', '#2f4a63', EDGE) +
      stroke(`M62 -115V115${times(4, i => `M62 ${-84 + i * 56}H85`).join('')}`, paper[200], 3) +
      path('M-68 -98h56v160h-56Z', paper[100], EDGE) +
      lettered('人情簿', { size: 46, x: -40, y: -18, vertical: true }, ink[800]),
  );

/** The ledger, open: 340 x 220 at k = 1. With `torn`, only a stub is left of the right page. */
export const openLedger = (x, y, k, angle = 0, torn = false) =>
  at(
    x,
    y,
    k,
    angle,
    path('M-176 -100H176V118H-176Z', '#2f4a63', EDGE) +
      path('M0 -96Q-80 -122 -166 -106V104Q-80 90 0 112Z', paper[100], EDGE) +
      writing(-142, -80, 6, 170, 'left') +
      path('M0 -96Q80 -122 166 -106V104Q80 90 0 112Z', paper[torn ? 300 : 50], EDGE) +
      (torn
        ? path('M0 -96L34 -104L22 -70L40 -36L20 0L38 40L22 72L36 102L0 112Z', paper[50], EDGE)
        : writing(32, -80, 6, 140, 'right') + path('M40 62h22v22h-22ZM106 58h22v22h-22Z', cinnabar[500])),
  );

export const key = (x, y, k, angle) => {
  const shape = 'M-70 0a30 30 0 1 0 -60 0a30 30 0 1 0 60 0H110M104 0v34M76 0v24';
  return at(
    x,
    y,
    k,
    angle,
    stroke('M-128 8Q-170 30 -160 96M-160 96l-12 44M-160 96l2 48M-160 96l14 42', cinnabar[400], 7) +
      stroke(shape, ink[800], 20) +
      stroke(shape, gold[300], 13),
  );
};

/** The inn on its ledge, standing on y. */
export const inn = (x, y, w, m) =>
  crag(x, y + 14, w * 1.9, w * 1.5, m) +
  pine(x + w * 0.72, y + 10, w / 190, m.near, 3) +
  hall(x, y, w, m, { floors: 2 }) +
  banner(x - w * 0.82, y + 14, w * 0.8, mix(cinnabar[500], m.near, 0.2), '客栈') +
  [-0.42, 0.42].map(side => lantern(x + side * w, y - w * 0.24, w / 280)).join('');

export function rain(w, h, count, shift = 0) {
  const random = rng('rain');
  const drop = () => {
    const y = (random() * h + shift * random.in(0.8, 1.2)) % h;
    return `M${r(random() * (w + h * 0.2) - y * 0.2)} ${r(y)}l-7 36`;
  };
  return stroke(times(count, drop).join(''), '#cfe0e2', 1.6, 'opacity=".35"');
}
