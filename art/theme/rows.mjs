// Rows, fields, bars, plates and notices.
import { notch, lin, rad, brush } from '../lib/svg.mjs';
import { P, line, diamond, goldV, ink, paper, gold, red, jade, fadingOut, putInto } from './drawing.mjs';

export const rows = {};
const put = putInto(rows);

/* ---------- rows and fields ---------- */
// List row on paper or ink.
put(
  'row',
  120,
  120,
  22,
  P(notch(1, 1, 118, 118, 8), `fill="url(#p)" stroke="${gold[400]}" stroke-opacity=".75" stroke-width="1.5"`) +
    `<rect x="12" y="3" width="96" height="1.5" fill="#fff" opacity=".7"/>`,
  lin('p', [
    [0, paper[50]],
    [1, '#eee2c6'],
  ]),
);
// The chosen row, or the player’s own.
put(
  'row-on',
  120,
  120,
  22,
  P(notch(1.5, 1.5, 117, 117, 8), `fill="${'#fff6dc'}" stroke="${red[400]}" stroke-width="3"`) +
    line(notch(6, 6, 108, 108, 7), gold[400], 1),
);
// List row that shows things, names in quality colours.
put(
  'row-ink',
  120,
  120,
  22,
  P(notch(1, 1, 118, 118, 8), `fill="url(#p)" stroke="${gold[400]}" stroke-opacity=".45" stroke-width="1.5"`),
  lin('p', [
    [0, '#3a332b', 0.94],
    [1, ink[800], 0.94],
  ]),
);
put(
  'input',
  120,
  68,
  [16, 20, 16, 20],
  P(notch(1, 1, 118, 66, 8), `fill="${paper[50]}" fill-opacity=".92" stroke="${ink[500]}" stroke-width="1.5"`) +
    `<rect x="10" y="3" width="100" height="3" fill="${ink[500]}" opacity=".16"/>`,
);
put(
  'input-on',
  120,
  68,
  [16, 20, 16, 20],
  P(notch(1.5, 1.5, 117, 65, 8), `fill="#fffaf0" stroke="${red[400]}" stroke-width="2.5"`),
);
const barFill = {
  gold: ['#f4dd9a', gold[400], gold[500]],
  jade: ['#a9dcae', '#5b9c69', '#3a7049'],
  red: ['#f09a80', '#c8432f', '#8c2418'],
  blue: ['#b5e3f0', '#5d9fb8', '#3a6f8b'],
};
// Track of a progress bar; the fill lies 3 px inside.
put(
  'bar',
  60,
  20,
  [6, 10, 6, 10],
  `<rect x="1" y="1" width="58" height="18" rx="9" fill="${ink[900]}" fill-opacity=".85" stroke="${gold[500]}" stroke-width="1.5"/>`,
);
for (const k in barFill)
  put(
    'bar-' + k,
    40,
    14,
    [4, 7, 4, 7],
    `<rect width="40" height="14" rx="7" fill="url(#p)"/>` +
      '\n' +
      `<rect x="5" y="2" width="30" height="2.5" rx="1.2" fill="#fff" opacity=".35"/>`,
    lin(
      'p',
      barFill[k].map((c, i) => [[0, 0.4, 1][i], c]),
    ),
  );
// Slides on bar with bar-gold.
put(
  'slider-knob',
  48,
  48,
  null,
  `<circle cx="24" cy="24" r="22" fill="${ink[800]}"/>` +
    '\n' +
    `<circle cx="24" cy="24" r="19" fill="url(#g)"/>` +
    '\n' +
    P(diamond(24, 24, 8), `fill="${red[500]}"`),
  goldV,
);
put('check', 48, 48, null, P(notch(3, 3, 42, 42, 6), `fill="${paper[50]}" stroke="${ink[500]}" stroke-width="2.5"`));
put(
  'check-on',
  48,
  48,
  null,
  P(notch(3, 3, 42, 42, 6), `fill="${paper[50]}" stroke="${ink[600]}" stroke-width="2.5"`) +
    P('M11 24Q15 23 20 31Q28 14 44 5Q31 19 23 40Q20 43 17 38Q15 30 11 24Z', `fill="${red[500]}"`),
);
put(
  'scroll-thumb',
  10,
  60,
  [8, 2, 8, 2],
  `<rect x="1" y="1" width="8" height="58" rx="4" fill="${gold[400]}" stroke="${ink[700]}" stroke-opacity=".4"/>`,
);

// Small plates behind single words: ink for names in quality colours, red for offers and ranks, gold for privileges.
for (const [k, a, b, c] of [
  ['', '#3a332b', ink[900], gold[400]],
  ['-red', red[400], red[600], gold[300]],
  ['-gold', gold[200], gold[400], gold[500]],
])
  put(
    'plate' + k,
    60,
    36,
    [10, 12, 10, 12],
    P(notch(1, 1, 58, 34, 5), `fill="url(#p)" stroke="${c}" stroke-opacity=".8" stroke-width="1.5"`),
    lin('p', [
      [0, a],
      [1, b],
    ]),
  );
// Price of a thing, money icon on the left.
put(
  'price',
  100,
  44,
  [8, 24, 8, 24],
  `<rect x="1" y="1" width="98" height="42" rx="21" fill="url(#p)" stroke="${gold[400]}" stroke-width="1.5"/>`,
  lin('p', [
    [0, '#453c32'],
    [1, ink[900]],
  ]),
);

/* ---------- notices ---------- */
// Centre it on the top right corner of its owner, 4 px inside.
put(
  'dot',
  28,
  28,
  null,
  `<circle cx="14" cy="14" r="13" fill="${paper[50]}"/>` + '\n' + `<circle cx="14" cy="14" r="10.5" fill="url(#p)"/>`,
  rad(
    'p',
    [
      [0, '#ff7a5c'],
      [0.6, '#e03a22'],
      [1, '#b3220f'],
    ],
    0.4,
    0.32,
    0.7,
  ),
);
// Red dot with a number, 22 px paper-50.
put(
  'dot-num',
  40,
  34,
  [6, 16, 6, 16],
  `<rect x=".5" y=".5" width="39" height="33" rx="16.5" fill="${paper[50]}"/>` +
    '\n' +
    `<rect x="3" y="3" width="34" height="28" rx="14" fill="url(#p)"/>`,
  lin('p', [
    [0, '#ee5238'],
    [1, '#b92813'],
  ]),
);
put(
  'lock',
  44,
  52,
  null,
  line('M12 24V17A10 10 0 0 1 32 17V24', gold[400], 5) +
    P(notch(4, 22, 36, 28, 5), `fill="url(#g)" stroke="${ink[800]}" stroke-width="2"`) +
    P('M22 30A4 4 0 0 1 24 37L25 44H19L20 37A4 4 0 0 1 22 30Z', `fill="${ink[800]}"`),
  goldV,
);
// One line, 28 px paper-50, centred.
put('toast', 300, 72, [10, 130, 10, 130], P(brush(8, 8, 284, 56, 'toast2', 90), `fill="${ink[900]}" opacity=".88"`));
put(
  'marquee',
  200,
  48,
  [8, 60, 8, 60],
  `<rect width="200" height="48" fill="url(#s)"/>` + '\n' + `<rect y="46.5" width="200" height="1.5" fill="url(#l)"/>`,
  fadingOut('s', ink[900], 0.3, 0.82) + '\n' + fadingOut('l', gold[400], 0.3, 0.9),
);
// Someone else’s chat line.
put(
  'bubble',
  120,
  84,
  [28, 24, 24, 34],
  P(
    'M14 12A10 10 0 0 0 24 2H108A10 10 0 0 0 118 12V72A10 10 0 0 0 108 82H24A10 10 0 0 0 14 72V38L2 28L14 24Z',
    `fill="${paper[50]}" stroke="${gold[400]}" stroke-width="1.5"`,
  ),
);
// Own chat line.
put(
  'bubble-me',
  120,
  84,
  [28, 34, 24, 24],
  P(
    'M106 12A10 10 0 0 1 96 2H12A10 10 0 0 1 2 12V72A10 10 0 0 1 12 82H96A10 10 0 0 1 106 72V38L118 28L106 24Z',
    `fill="${jade[200]}" stroke="${jade[400]}" stroke-width="1.5"`,
  ),
);

/* ---------- bars of the screen ---------- */
// Stretch sideways only.
put(
  'top-bar',
  120,
  96,
  [4, 4, 12, 4],
  `<rect width="120" height="93" fill="url(#p)"/>` +
    '\n' +
    `<rect y="91" width="120" height="2" fill="${gold[400]}" opacity=".75"/>` +
    '\n' +
    `<rect y="94.5" width="120" height="1" fill="${gold[400]}" opacity=".35"/>`,
  lin('p', [
    [0, ink[900], 0.96],
    [1, ink[700], 0.93],
  ]),
);
// Stretch sideways only.
put(
  'bottom-bar',
  120,
  128,
  [14, 4, 4, 4],
  `<rect y="3" width="120" height="125" fill="url(#p)"/>` +
    '\n' +
    `<rect y="3" width="120" height="2" fill="${gold[400]}" opacity=".85"/>` +
    '\n' +
    `<rect y="9" width="120" height="1" fill="${gold[400]}" opacity=".35"/>`,
  lin('p', [
    [0, '#3a322a', 0.97],
    [1, ink[900], 0.98],
  ]),
);
// An amount of money; its 48 px icon sits on the left end.
put(
  'amount',
  120,
  44,
  [8, 20, 8, 20],
  `<rect x="1" y="1" width="118" height="42" rx="21" fill="${ink[900]}" fill-opacity=".86" stroke="${gold[400]}" stroke-opacity=".55" stroke-width="1.5"/>`,
);
// Upright sign of a building; brush letters, 28 px.
put(
  'name-tag',
  52,
  132,
  [26, 10, 26, 10],
  P(notch(1, 1, 50, 130, 9), `fill="url(#p)" stroke="url(#g)" stroke-width="2"`) +
    line(notch(5, 5, 42, 122, 8), gold[300], 1, 'opacity=".4"'),
  goldV +
    '\n' +
    lin('p', [
      [0, '#8f2f22'],
      [1, red[700]],
    ]),
);
