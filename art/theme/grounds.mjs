// Grounds of screens, panels and titles.
import { notch, lin, rad, brush, rng, r } from '../lib/svg.mjs';
import { P, line, diamond, goldV, corner, cloud, ink, paper, gold, red, mist, fadingOut, putInto } from './drawing.mjs';

export const grounds = {};
const put = putInto(grounds);

/* ---------- grounds ---------- */
{
  const R = rng('paper'),
    W = 750,
    H = 1624;
  let fib = '';
  for (let i = 0; i < 90; i++) {
    const x = R.in(0, W),
      y = R.in(0, H),
      a = R.in(0, 6.3),
      l = R.in(14, 46);
    fib += `M${r(x)} ${r(y)}q${r((Math.cos(a) * l) / 2 + R.in(-6, 6))} ${r((Math.sin(a) * l) / 2)} ${r(Math.cos(a) * l)} ${r(Math.sin(a) * l)}`;
  }
  const hill = (y, amp, seed) => {
    const S = rng(seed);
    let d = `M0 ${H}V${y}`,
      x = 0;
    while (x < W) {
      const s = S.in(70, 150),
        up = S.in(0.3, 1) * amp;
      d += `c${r(s * 0.3)} ${r(-up * 0.2)} ${r(s * 0.42)} ${r(-up)} ${r(s * 0.6)} ${r(-up)}s${r(s * 0.4)} ${r(up * 0.8)} ${r(s * 0.7)} ${r(up)}`;
      x += s * 1.3;
    }
    return d + `V${H}Z`;
  };
  // Ground of reading screens; keep the top edge, cut below.
  put(
    'bg-paper',
    W,
    H,
    null,
    `<rect width="${W}" height="${H}" fill="url(#p)"/>` +
      '\n' +
      P(hill(1400, 150, 'a'), 'fill="url(#m1)"') +
      P(hill(1500, 110, 'b3'), 'fill="url(#m2)"') +
      line(fib, gold[500], 1, 'opacity=".16" stroke-linecap="round"') +
      `<rect width="${W}" height="${H}" fill="url(#v)"/>`,
    lin('p', [
      [0, paper[200]],
      [0.25, paper[100]],
      [0.7, paper[100]],
      [1, paper[200]],
    ]) +
      '\n' +
      lin('m1', [
        [0, mist[400], 0.26],
        [0.6, mist[400], 0],
      ]) +
      '\n' +
      lin('m2', [
        [0, mist[500], 0.3],
        [0.9, mist[400], 0],
      ]) +
      '\n' +
      rad(
        'v',
        [
          [0.6, ink[500], 0],
          [1, ink[500], 0.28],
        ],
        0.5,
        0.45,
        0.75,
      ),
  );
  // Ground of screens that show things: bag, heroes, shop.
  put(
    'bg-ink',
    W,
    H,
    null,
    `<rect width="${W}" height="${H}" fill="url(#p)"/>` +
      '\n' +
      `<circle cx="560" cy="250" r="120" fill="url(#s)"/>` +
      '\n' +
      P(hill(470, 260, 'far7'), 'fill="url(#m1)"') +
      P(hill(640, 210, 'mid2'), 'fill="url(#m2)"') +
      P(hill(1480, 90, 'low'), 'fill="url(#m3)"') +
      `<rect width="${W}" height="${H}" fill="url(#v)"/>`,
    lin('p', [
      [0, mist[700]],
      [0.3, '#223036'],
      [0.55, '#1d2426'],
      [1, ink[800]],
    ]) +
      '\n' +
      rad('s', [
        [0, gold[200], 0.5],
        [0.55, gold[200], 0.36],
        [0.6, gold[200], 0.12],
        [1, gold[200], 0],
      ]) +
      '\n' +
      lin('m1', [
        [0, mist[500], 0.55],
        [0.42, mist[600], 0],
      ]) +
      '\n' +
      lin('m2', [
        [0, mist[700], 0.95],
        [0.4, mist[700], 0],
      ]) +
      '\n' +
      lin('m3', [
        [0, ink[900], 0.8],
        [1, ink[900], 0.2],
      ]) +
      '\n' +
      rad(
        'v',
        [
          [0.55, ink[900], 0],
          [1, ink[900], 0.55],
        ],
        0.5,
        0.45,
        0.8,
      ),
  );
}

/* ---------- panels: heavy (a dialog), middle (a block on it), light (a strip on a scene) ---------- */
// Dialogs; text on it is ink.
put(
  'panel-paper',
  160,
  160,
  44,
  `<rect x="1" y="1" width="158" height="158" rx="5" fill="${ink[700]}"/>` +
    '\n' +
    `<rect x="4" y="4" width="152" height="152" rx="3" fill="url(#p)"/>` +
    '\n' +
    line(notch(11, 11, 138, 138, 13), gold[400], 2) +
    line(notch(16, 16, 128, 128, 12), gold[400], 1, 'opacity=".45"') +
    P(corner(160, 160, 13, 3.5), `fill="${red[500]}"`),
  lin('p', [
    [0, paper[50]],
    [0.12, paper[100]],
    [0.88, paper[100]],
    [1, paper[200]],
  ]),
);
// Holds things on ink screens; text on it is paper.
put(
  'panel-ink',
  160,
  160,
  44,
  `<rect x="1" y="1" width="158" height="158" rx="5" fill="${ink[900]}"/>` +
    '\n' +
    `<rect x="3" y="3" width="154" height="154" rx="4" fill="url(#p)"/>` +
    '\n' +
    line(notch(9, 9, 142, 142, 12), gold[400], 1.5, 'opacity=".8"') +
    P(corner(160, 160, 11, 3), `fill="${gold[300]}"`),
  lin('p', [
    [0, '#38312a'],
    [0.1, ink[700]],
    [1, ink[800]],
  ]),
);
// A block inside a paper panel.
put(
  'panel-paper-in',
  80,
  80,
  18,
  P(
    notch(1, 1, 78, 78, 7),
    `fill="${paper[50]}" fill-opacity=".75" stroke="${gold[400]}" stroke-opacity=".6" stroke-width="1.5"`,
  ),
);
// A block inside an ink panel, or a light panel on a scene.
put(
  'panel-ink-in',
  80,
  80,
  18,
  P(
    notch(1, 1, 78, 78, 7),
    `fill="${ink[900]}" fill-opacity=".5" stroke="${gold[400]}" stroke-opacity=".4" stroke-width="1.5"`,
  ),
);
// Text laid straight on a scene.
put(
  'strip',
  240,
  56,
  [8, 110, 8, 110],
  `<rect width="240" height="56" fill="url(#s)"/>` +
    '\n' +
    `<rect width="240" height="1.5" fill="url(#l)"/>` +
    '\n' +
    `<rect y="54.5" width="240" height="1.5" fill="url(#l)"/>`,
  fadingOut('s', ink[900], 0.4, 0.78) + '\n' + fadingOut('l', gold[300], 0.42, 0.8),
);

/* ---------- titles ---------- */
// Title of a dialog; hangs half over its top edge.
put(
  'title-plate',
  320,
  76,
  [30, 96, 30, 96],
  P(notch(1, 3, 318, 70, 16), `fill="${ink[900]}"`) +
    P(notch(4, 6, 312, 64, 14), 'fill="url(#p)"') +
    line(notch(8, 10, 304, 56, 13), 'url(#g)', 2) +
    line(cloud(34, 38, 1.5) + cloud(286, 38, 1.5, -1), gold[300], 2, 'stroke-linecap="round"') +
    P(diamond(8, 38, 6) + diamond(312, 38, 6), `fill="${red[400]}" stroke="${gold[300]}" stroke-width="1.5"`),
  goldV +
    '\n' +
    lin('p', [
      [0, '#3b332a'],
      [1, ink[800]],
    ]),
);
// Name of a full screen, a single brush stroke.
put(
  'title-screen',
  420,
  88,
  [8, 180, 8, 180],
  P(brush(20, 12, 380, 60, 'title9', 70), 'fill="url(#p)"') +
    P(brush(6, 52, 408, 12, 'tail4', 90), `fill="${ink[900]}" opacity=".55"`),
  lin(
    'p',
    [
      [0, ink[900], 0.75],
      [0.2, ink[900], 0.95],
      [0.8, ink[900], 0.95],
      [1, ink[900], 0.6],
    ],
    'h',
  ),
);
// Heading inside a panel; the text fills the middle.
put(
  'title-section',
  240,
  40,
  [4, 60, 4, 60],
  P(diamond(20, 20, 7), `fill="${red[500]}"`) +
    P(diamond(220, 20, 7), `fill="${red[500]}"`) +
    `<rect x="32" y="19" width="26" height="2" fill="${gold[400]}"/>` +
    '\n' +
    `<rect x="182" y="19" width="26" height="2" fill="${gold[400]}"/>`,
);
