// The ring around a faction's sign: as many arcs as heroes are wanted, dark ones, or one of them lit.
import { T, svg, r } from './lib/svg.mjs';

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
  const at = angle => `${r(SIZE / 2 + RADIUS * Math.cos(angle))} ${r(SIZE / 2 + RADIUS * Math.sin(angle))}`;
  return `M${at(from)}A${RADIUS} ${RADIUS} 0 0 1 ${at(to)}`;
}
const stroke = (d, color, width) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>\n`;

/** `lit` counts from 1; without it, the whole ring without light. */
export function arcs(count, lit) {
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

/** A soft light behind the sign, and the ring that runs out from it. */
export const glow = () =>
  svg(
    100,
    100,
    '<circle cx="50" cy="50" r="50" fill="url(#g)"/>',
    `<radialGradient id="g"><stop offset=".4" stop-color="${T.gold[200]}" stop-opacity="0"/><stop offset=".62" stop-color="${T.gold[200]}" stop-opacity=".8"/><stop offset="1" stop-color="${T.gold[400]}" stop-opacity="0"/></radialGradient>`,
  );
export const wave = () =>
  svg(100, 100, `<circle cx="50" cy="50" r="44" fill="none" stroke="${T.gold[200]}" stroke-width="4"/>`);
