// Treasure hunts: the charts, and the light in a maze and at its end.
import { glow, loop, motes, rays } from '../../lib/effects.mjs';
import { pen, rimmed } from '../../lib/shapes.mjs';
import { mix, path, r, rad, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { at, pavilion, well } from './props.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const shape = pen(3);
const CHARTS = {
  low: { w: 300, h: 490, ground: paper[300], line: ink[600], mark: cinnabar[500] },
  high: { w: 300, h: 490, ground: '#2b3c55', line: gold[300], mark: cinnabar[300] },
  wide: { w: 600, h: 290, ground: paper[300], line: ink[600], mark: cinnabar[500] },
};

/** A sheet with torn edges: hills, a river, and a dotted way to a cross. */
function chart(kind) {
  const { w, h, ground, line, mark } = CHARTS[kind];
  const R = rng(`chart${kind}`);
  const rough = () => R.in(4, 13);
  const edge = [
    ...times(12, i => [10 + (i * (w - 20)) / 12, rough()]),
    ...times(12, i => [w - rough(), 10 + (i * (h - 20)) / 12]),
    ...times(12, i => [w - 10 - (i * (w - 20)) / 12, h - rough()]),
    ...times(12, i => [rough(), h - 10 - (i * (h - 20)) / 12]),
  ];
  const [X, Y] = [share => r(share * w), share => r(share * Math.min(h, 300))];
  const hills = (x, y) =>
    stroke(`M${x - 30} ${y}l17 -30l11 17l13 -30l22 43M${x - 13} ${y - 30}l-2 16M${x + 11} ${y - 43}l-3 24`, line, 2.5);
  return svg(
    w,
    h,
    shape(`M${edge.map(([x, y]) => `${r(x)} ${r(y)}`).join('L')}Z`, 'url(#sheet)', 2.5) +
      path(`M24 24H${w - 24}V${h - 24}H24Z`, 'none', `stroke="${line}" stroke-width="1.2" opacity=".55"`) +
      stroke(
        `M26 ${Y(0.5)}Q${X(0.25)} ${Y(0.36)} ${X(0.45)} ${Y(0.58)}T${w - 26} ${Y(0.66)}`,
        celadon[300],
        12,
        'opacity=".6"',
      ) +
      hills(X(0.22), Y(0.32)) +
      hills(X(0.46), Y(0.28)) +
      hills(X(0.8), Y(0.86)) +
      at(X(0.19), Y(0.86), 0.55, kind === 'high' ? pavilion(gold[500]) : well()) +
      stroke(
        `M${X(0.27)} ${Y(0.82)}C${X(0.7)} ${Y(0.9)} ${X(0.4)} ${Y(0.45)} ${X(0.76)} ${Y(0.36)}`,
        mark,
        4,
        'stroke-dasharray="2 11"',
      ) +
      rimmed(X(0.8), Y(0.3), 23, 'none', mark, 2) +
      stroke(`M${X(0.8) - 12} ${Y(0.3) - 12}l24 24m0 -24l-24 24`, mark, 6),
    rad('sheet', [
      [0.3, mix(ground, paper[50], kind === 'high' ? 0.1 : 0.5)],
      [1, ground],
    ]),
  );
}

export const pictures = Object.fromEntries(
  Object.entries(CHARTS).map(([kind, { w, h }]) => [
    `treasure-chart/${kind}`,
    { size: [w, h], scale: 1.25, draw: () => chart(kind) },
  ]),
);

const BOX = [-200, -200, 400, 400];

export const effects = {
  'World/Ani/maze_air': () => ({ box: BOX, play1: loop(9, motes({ w: 720, h: 1100, count: 22, color: 'jade' })) }),
  'World/Ani/triumph': () => ({
    box: BOX,
    play1: loop(6, glow({ size: 520 }), rays({ size: 820 }), motes({ w: 620, h: 460 })),
  }),
};
