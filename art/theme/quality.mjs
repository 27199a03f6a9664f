// Item cells, cards and heads by quality.
import { notch, lin, rad, mix, r } from '../lib/svg.mjs';
import { P, line, diamond, goldV, corner, cloud, opal, ink, paper, gold, red, mist, Q, putInto } from './drawing.mjs';

export const quality = {};
const put = putInto(quality);

/* ---------- item cells, cards and heads by quality ---------- */
// Ornament grows with quality, so that the order can be read without colour.
const bracket = (w, h, i, l) =>
  `M${i} ${i + l}V${i}H${i + l}M${w - i - l} ${i}H${w - i}V${i + l}M${w - i} ${h - i - l}V${h - i}H${w - i - l}M${i + l} ${h - i}H${i}V${h - i - l}`;
const curl = (w, h, i, s) =>
  [
    [i, i, 1, 1],
    [w - i, i, -1, 1],
    [i, h - i, 1, -1],
    [w - i, h - i, -1, -1],
  ]
    .map(
      ([x, y, a, b]) =>
        `M${x} ${r(y + b * s)}q0 ${r(-b * s)} ${r(a * s)} ${r(-b * s)}q${r(a * s * 0.5)} ${r(b * s * 0.1)} ${r(a * s * 0.35)} ${r(b * s * 0.5)}q${r(-a * s * 0.3)} ${r(b * s * 0.2)} ${r(-a * s * 0.45)} ${r(-b * s * 0.1)}`,
    )
    .join('');
for (const q in Q) {
  const c = Q[q],
    n = +q,
    rim = n === 9 ? 'url(#o)' : c.line;
  put(
    `item-q${q}`,
    120,
    120,
    null,
    P(notch(1, 1, 118, 118, 8), `fill="${ink[900]}"`) +
      P(notch(3, 3, 114, 114, 8), 'fill="url(#p)"') +
      `<circle cx="60" cy="56" r="52" fill="url(#h)"/>` +
      '\n' +
      (n >= 8
        ? line(
            cloud(16, 98, 1.4) + cloud(104, 98, 1.4, -1) + cloud(40, 106, 1.1) + cloud(80, 106, 1.1, -1),
            c.text,
            1.5,
            'opacity=".4"',
          )
        : '') +
      line(notch(3.5, 3.5, 113, 113, 8), rim, n > 2 ? 3.5 : 2.5) +
      (n >= 3 ? line(notch(8, 8, 104, 104, 7), c.text, 1, 'opacity=".4"') : '') +
      (n >= 5
        ? P(corner(120, 120, 8, n >= 7 ? 6 : 4.5), `fill="${n === 9 ? gold[200] : c.text}" stroke="${ink[800]}"`)
        : '') +
      (n >= 7
        ? P(diamond(60, 4, 7) + diamond(60, 116, 7), `fill="${n === 9 ? '#fff' : c.text}" stroke="${ink[800]}"`)
        : ''),
    lin('p', [
      [0, c.deep],
      [1, c.dark],
    ]) +
      '\n' +
      rad('h', [
        [0, c.text, 0.55],
        [0.5, c.line, 0.25],
        [1, c.line, 0],
      ]) +
      (n === 9 ? '\n' + opal : ''),
  );
  put(
    `head-q${q}`,
    120,
    120,
    null,
    line(notch(4, 4, 112, 112, 8), ink[900], 7) +
      line(notch(4, 4, 112, 112, 8), rim, n > 2 ? 4 : 3) +
      line(notch(9, 9, 102, 102, 7), c.text, 1, 'opacity=".5"') +
      (n >= 5
        ? P(corner(120, 120, 8, n >= 7 ? 6 : 4.5), `fill="${n === 9 ? gold[200] : c.text}" stroke="${ink[800]}"`)
        : ''),
    n === 9 ? opal : '',
  );
  put(
    `card-back-q${q}`,
    160,
    216,
    null,
    P(notch(2, 2, 156, 212, 8), 'fill="url(#p)"') + `<circle cx="80" cy="84" r="92" fill="url(#h)"/>`,
    lin('p', [
      [0, mix(c.deep, ink[700], 0.45)],
      [0.55, mix(c.deep, mist[600], 0.3)],
      [1, c.dark],
    ]) +
      '\n' +
      rad('h', [
        [0, mix(c.text, paper[200], 0.55), 0.8],
        [0.45, mix(c.text, paper[300], 0.5), 0.42],
        [1, c.line, 0],
      ]),
  );
  put(
    `card-frame-q${q}`,
    160,
    216,
    null,
    `<rect x="3" y="150" width="154" height="62" fill="url(#s)"/>` +
      '\n' +
      line(notch(2, 2, 156, 212, 9), ink[900], 4) +
      line(notch(4, 4, 152, 208, 8), rim, n > 2 ? 4 : 3) +
      line(notch(9, 9, 142, 198, 7), c.text, 1, 'opacity=".45"') +
      (n >= 5
        ? line(curl(160, 216, 9, 18), n === 9 ? gold[200] : c.text, 2.5, 'stroke-linecap="round"')
        : n >= 3
          ? line(bracket(160, 216, 9, 12), c.text, 2.5)
          : '') +
      (n >= 7
        ? P(
            diamond(80, 5, 8) + diamond(80, 211, 8),
            `fill="${n === 9 ? '#fff' : c.text}" stroke="${ink[900]}" stroke-width="1.5"`,
          )
        : ''),
    lin('s', [
      [0, ink[900], 0],
      [0.6, ink[900], 0.72],
      [1, ink[900], 0.88],
    ]) + (n === 9 ? '\n' + opal : ''),
  );
}
put(
  'item-empty',
  120,
  120,
  null,
  P(
    notch(2, 2, 116, 116, 8),
    `fill="${ink[900]}" fill-opacity=".16" stroke="${gold[400]}" stroke-opacity=".45" stroke-width="2"`,
  ) + P(diamond(60, 60, 9), `fill="none" stroke="${gold[400]}" stroke-opacity=".4" stroke-width="1.5"`),
);
// Lies 6 px outside the chosen cell.
put(
  'item-chosen',
  132,
  132,
  30,
  line(notch(4, 4, 124, 124, 10), gold[200], 4) + line(notch(9, 9, 114, 114, 9), red[400], 2),
);
// Free place in a line-up.
put(
  'card-empty',
  160,
  216,
  null,
  P(
    notch(2, 2, 156, 212, 9),
    `fill="${ink[900]}" fill-opacity=".4" stroke="${gold[400]}" stroke-opacity=".45" stroke-width="1.5" stroke-dasharray="8 6"`,
  ) + line('M80 88V128M60 108H100', gold[300], 3, 'opacity=".5" stroke-linecap="round"'),
);
// Mark on the ground where nobody stands.
put(
  'card-gap',
  160,
  216,
  null,
  P(
    notch(14, 14, 132, 188, 10),
    `fill="${ink[900]}" fill-opacity=".16" stroke="${paper[200]}" stroke-opacity=".28" stroke-width="1.5"`,
  ) + P(diamond(80, 108, 14), `fill="none" stroke="${paper[200]}" stroke-opacity=".35" stroke-width="1.5"`),
);
// Frame of a player’s round head, picture 104 px.
put(
  'head-ring',
  120,
  120,
  null,
  `<circle cx="60" cy="60" r="56" fill="none" stroke="${ink[900]}" stroke-width="7"/>` +
    '\n' +
    `<circle cx="60" cy="60" r="55" fill="none" stroke="url(#g)" stroke-width="4"/>` +
    '\n' +
    P(
      diamond(60, 5, 5) + diamond(60, 115, 5) + diamond(5, 60, 5) + diamond(115, 60, 5),
      `fill="${red[400]}" stroke="${gold[200]}"`,
    ),
  goldV,
);
// Under a count in the lower right corner of a cell, whose frame is scooped there.
put(
  'count',
  92,
  34,
  [4, 10, 10, 60],
  P('M0 0H92V26Q85 27 84 34H0Z', 'fill="url(#f)"'),
  lin(
    'f',
    [
      [0, ink[900], 0],
      [0.35, ink[900], 0.8],
      [1, ink[900], 0.8],
    ],
    'h',
  ),
);
