// What the pictures of the arena, the peak contest and the river crossing share.
import { oval, pen, word } from '../../lib/shapes.mjs';
import { lin, mix, path, r, rng, stroke, T, times } from '../../lib/svg.mjs';

const { ink, paper, gold, cinnabar } = T;

export const shape = pen(2);
export const fade = (id, from, to, way) =>
  lin(
    id,
    [
      [0, from],
      [1, to],
    ],
    way,
  );

/** A war drum on its stand, about 150 high at k = 1. */
export const drum = (x, y, k, sign = '武') =>
  `<g transform="translate(${x} ${y}) scale(${k})">` +
  stroke('M-44 0L-16 -70M44 0L16 -70M-36 -18H36', ink[800], 9) +
  oval(0, -96, 56, 56, cinnabar[600], `stroke="${ink[900]}" stroke-width="3"`) +
  oval(0, -96, 44, 44, paper[200], `stroke="${ink[900]}" stroke-width="2"`) +
  times(16, i => oval(50 * Math.cos(i * 0.393), 50 * Math.sin(i * 0.393) - 96, 2.4, 2.4, gold[300])).join('') +
  word(sign, 0, -96, 58, cinnabar[500]) +
  '</g>\n';

/** A raised ring with a red carpet; y is its front edge. */
export function ring(x, y, w) {
  const [half, deep, high] = [w / 2, w * 0.13, w * 0.07];
  const posts = times(9, i => `M${r(x - half + 8 + (i * (w - 16)) / 8)} ${y}v${r(high)}`).join('');
  return (
    shape(`M${x - half} ${y}h${w}v${r(high)}h${-w}Z`, '#4a2a1c') +
    stroke(posts, ink[900], 4) +
    shape(`M${x - half} ${y}l${r(w * 0.14)} ${r(-deep)}h${r(w * 0.72)}L${x + half} ${y}Z`, cinnabar[500]) +
    oval(x, y - deep / 2, w * 0.26, deep * 0.34, 'none', `stroke="${gold[300]}" stroke-width="2.5"`) +
    stroke(`M${x - half} ${y}h${w}`, gold[400], 4)
  );
}

/** Heads and shoulders of onlookers along the line y. */
export function crowd(x0, x1, y, color, k = 1) {
  const random = rng(`crowd${x0}${y}`);
  return times(Math.ceil((x1 - x0) / (34 * k)) + 1, i => {
    const [x, top] = [x0 + i * 34 * k + random.in(-6, 6), y - random.in(44, 58) * k];
    const hat = random() < 0.3 ? `M${r(x - 22 * k)} ${r(top - 2)}l${22 * k} ${-17 * k}l${22 * k} ${17 * k}Z` : '';
    return (
      oval(x, top, 11 * k, 12 * k, color) +
      (hat ? path(hat, color) : oval(x, top - 14 * k, 5 * k, 5 * k, color)) +
      path(
        `M${r(x - 24 * k)} ${y}Q${r(x - 24 * k)} ${r(top + 10 * k)} ${r(x)} ${r(top + 9 * k)}T${r(x + 24 * k)} ${y}Z`,
        color,
      )
    );
  }).join('');
}

/** Water or ground from y down to the end of a tall screen. */
export const ground = (y, from, to = mix(from, ink[900], 0.85)) => ({
  defs: lin('ground', [
    [0, from],
    [0.35, to],
    [1, ink[900]],
  ]),
  body: path(`M0 ${y}H750V1480H0Z`, 'url(#ground)'),
});
