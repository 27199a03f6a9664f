// The ring around a faction's sign: as many arcs as heroes are wanted, dark ones, or one of them lit.
import { drawings, glow, loop, ring, sparks, sprite, wave } from '../lib/effects.mjs';
import { r, stroke, svg, T, times } from '../lib/svg.mjs';

const SIZE = 72;
const RADIUS = 31;
/** Degrees between two arcs. */
const GAP = 14;

/** Clockwise from the top. */
function arc(count, index) {
  const step = 360 / count;
  const [from, to] = [index * step + GAP / 2, (index + 1) * step - GAP / 2].map(
    angle => ((angle - 90) * Math.PI) / 180,
  );
  const isLong = +(360 / count - GAP > 180);
  const at = angle => `${r(SIZE / 2 + RADIUS * Math.cos(angle))} ${r(SIZE / 2 + RADIUS * Math.sin(angle))}`;
  return `M${at(from)}A${RADIUS} ${RADIUS} 0 ${isLong} 1 ${at(to)}`;
}

/** `lit` counts from 1; without it, the whole ring without light. */
function arcs(count, lit) {
  if (!lit)
    return svg(
      SIZE,
      SIZE,
      Array.from({ length: count }, (_, i) => arc(count, i))
        .map(d => stroke(d, T.ink[900], 8) + stroke(d, T.ink[600], 4.5))
        .join(''),
    );
  const d = arc(count, lit - 1);
  return svg(SIZE, SIZE, stroke(d, T.ink[900], 8) + stroke(d, T.gold[300], 5) + stroke(d, T.gold[200], 2));
}

const lightUp = drawing =>
  sprite(drawing, { pixels: 2, seconds: 0.3, stay: true, scale: [1.4, [1, 'back']], alpha: { 0: 0, 0.3: 1 } });

export const pictures = { arcs: { size: [SIZE, SIZE], draw: (count, lit) => arcs(+count, +lit) } };

export const effects = {
  // play1 to play3 light an arc of a faction's ring, play4 to play10 one of the loners' ring, each with as many arcs as
  // the table wants heroes; play11 is the bonus won, play12 while it lasts.
  'Battle/Spine/Jiban/ui_jiban': () => ({
    box: [-SIZE / 2, -SIZE / 2, SIZE, SIZE],
    ...Object.fromEntries(
      [
        [2, 3],
        [1, 7],
      ]
        .flatMap(([count, marks]) => times(marks, i => arcs(count, i + 1)))
        .map((drawing, i) => [`play${i + 1}`, lightUp(drawing)]),
    ),
    play11: [
      glow({ size: 150, seconds: 0.5 }),
      ring({ size: 124 }),
      sparks({ size: 140, count: 8, gravity: 0, seconds: 0.5 }),
    ],
    play12: loop(2.4, sprite(drawings.shock('gold'), { w: 78, light: true, alpha: wave(0.2, 0.7) })),
  }),
};
