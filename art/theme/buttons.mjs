// Buttons and tabs.
import { notch, lin, rad, mix } from '../lib/svg.mjs';
import { P, line, goldV, ink, paper, gold, red, jade, putInto } from './drawing.mjs';

export const buttons = {};
const put = putInto(buttons);

/* ---------- buttons ---------- */
const skins = {
  primary: { hi: '#d65a40', a: red[400], b: red[500], edge: red[700], rim: gold[300] },
  secondary: { hi: '#5f9387', a: jade[400], b: jade[500], edge: jade[700], rim: gold[300] },
  danger: { hi: '#4d4338', a: ink[600], b: ink[700], edge: ink[900], rim: red[400] },
};
function button(name, w, h, c, s, sl, states = ['', '-down', '-off']) {
  const off = { hi: '#b3a88f', a: '#a39881', b: '#8e846f', edge: '#6b624f', rim: paper[300] };
  for (const state of states) {
    const k = state === '-off' ? off : s,
      y = state === '-down' ? 3 : 0,
      d = state === '-down';
    put(
      name + state,
      w,
      h,
      sl,
      P(notch(1, 3, w - 2, h - 4, c), `fill="${k.edge}"`) +
        P(notch(1, 1 + y, w - 2, h - 7, c), 'fill="url(#f)"') +
        line(notch(6, 6 + y, w - 12, h - 17, c - 2), k.rim, 1.5, d || state ? 'opacity=".55"' : 'opacity=".9"') +
        (state ? '' : `<rect x="${c + 4}" y="2" width="${w - 2 * c - 8}" height="1.5" fill="#fff" opacity=".28"/>`),
      d
        ? lin('f', [
            [0, k.b],
            [1, mix(k.a, k.b, 0.5)],
          ])
        : lin('f', [
            [0, k.hi],
            [0.16, k.a],
            [1, k.b],
          ]),
    );
  }
}
for (const k in skins) button('btn-' + k, 200, 84, 11, skins[k], [24, 24, 26, 24], ['', '-down']);
button('btn', 200, 84, 11, skins.primary, [24, 24, 26, 24], ['-off']);
button('btn-small', 120, 60, 8, skins.secondary, [18, 18, 20, 18]);
const gilt = { hi: '#fbedc0', a: '#eccb7c', b: '#cf9f48', edge: '#7a5620', rim: '#8a6426' };
button('btn-claim', 120, 60, 8, gilt, [18, 18, 20, 18], ['', '-down']);
const disc = (w, st) => {
  // round tool button: an ink coin with a gold rim
  const c = w / 2,
    d = st === '-down',
    o = st === '-off';
  return [
    `<circle cx="${c}" cy="${c}" r="${c - 1}" fill="${ink[900]}"/>` +
      '\n' +
      `<circle cx="${c}" cy="${c + (d ? 1 : 0)}" r="${c - 4}" fill="url(#p)" stroke="${o ? ink[400] : 'url(#g)'}" stroke-width="2.5"/>` +
      '\n' +
      `<circle cx="${c}" cy="${c + (d ? 1 : 0)}" r="${c - 9}" fill="none" stroke="${gold[300]}" stroke-opacity="${o ? 0.1 : 0.3}"/>`,
    goldV +
      '\n' +
      rad(
        'p',
        d
          ? [
              [0, ink[800]],
              [1, ink[900]],
            ]
          : [
              [0, o ? ink[500] : '#4a4036'],
              [1, o ? ink[600] : ink[800]],
            ],
        0.5,
        0.3,
        0.75,
      ),
  ];
};
for (const st of ['', '-down', '-off']) put('btn-round' + st, 84, 84, null, ...disc(84, st));
for (const st of ['', '-down']) {
  const [b, d] = disc(76, st),
    c = st ? gold[500] : gold[200];
  put(
    'btn-close' + st,
    76,
    76,
    null,
    b + line('M27 27Q36 37 50 50M50 26Q40 36 27 50', c, 5, 'stroke-linecap="round"'),
    d,
  );
  // The coin is smaller than its picture, which is the area to touch.
  const [coin, coinDefs] = disc(64, st);
  const question = line(
    'M24 26Q24 18 32 18Q40 18 40 25Q40 29 35 32Q32 34 32 38M32 46v.1',
    c,
    4.5,
    'stroke-linecap="round"',
  );
  put('btn-help' + st, 84, 84, null, `<g transform="translate(10 10)">${coin}${question}</g>`, coinDefs);
  put(
    'btn-back' + st,
    120,
    84,
    null,
    P('M1 12Q1 1 12 1H104Q119 42 104 83H12Q1 83 1 72Z', `fill="${ink[900]}"`) +
      P('M4 12Q4 4 12 4H101Q114 42 101 80H12Q4 80 4 72Z', `fill="url(#p)" stroke="url(#g)" stroke-width="2"`) +
      line('M66 20Q48 32 34 42Q50 50 66 64M38 42H84', c, 6, 'stroke-linecap="round" stroke-linejoin="round"'),
    goldV +
      '\n' +
      lin(
        'p',
        st
          ? [
              [0, ink[800]],
              [1, ink[900]],
            ]
          : [
              [0, '#4a4036'],
              [1, ink[800]],
            ],
      ),
  );
}
for (const [n, d] of [
  ['plus', 'M22 13V31M13 22H31'],
  ['minus', 'M13 22H31'],
])
  for (const st of ['', '-off'])
    put(
      `btn-${n}${st}`,
      44,
      44,
      null,
      P(
        notch(1, 1, 42, 42, 6),
        `fill="${st ? '#9c917b' : jade[500]}" stroke="${st ? '#7a705c' : gold[400]}" stroke-width="2"`,
      ) + line(d, st ? paper[300] : gold[200], 4, 'stroke-linecap="round"'),
    );

/* ---------- tabs ---------- */
// Text paper-300, 28 px.
put(
  'tab',
  120,
  64,
  [16, 22, 10, 22],
  P(
    `M1 64V12A11 11 0 0 0 12 1H108A11 11 0 0 0 119 12V64Z`,
    `fill="url(#p)" stroke="${gold[500]}" stroke-opacity=".7" stroke-width="1.5"`,
  ),
  lin('p', [
    [0, ink[600]],
    [1, ink[800]],
  ]),
);
// Text ink-800, 32 px; 8 px taller than its neighbours.
put(
  'tab-on',
  120,
  72,
  [16, 22, 14, 22],
  P(`M1 72V12A11 11 0 0 0 12 1H108A11 11 0 0 0 119 12V72Z`, `fill="url(#p)" stroke="${gold[300]}" stroke-width="2"`) +
    `<rect x="22" y="6" width="76" height="3" fill="${red[500]}"/>`,
  lin('p', [
    [0, paper[50]],
    [1, paper[200]],
  ]),
);
// Upright text.
put(
  'tab-side',
  84,
  132,
  [22, 14, 22, 14],
  P(
    `M84 1H14A12 12 0 0 1 2 13V119A12 12 0 0 1 14 131H84Z`,
    `fill="url(#p)" stroke="${gold[500]}" stroke-opacity=".7" stroke-width="1.5"`,
  ),
  lin(
    'p',
    [
      [0, ink[800]],
      [1, ink[600]],
    ],
    'h',
  ),
);
put(
  'tab-side-on',
  84,
  132,
  [22, 14, 22, 14],
  P(`M84 1H14A12 12 0 0 1 2 13V119A12 12 0 0 1 14 131H84Z`, `fill="url(#p)" stroke="${gold[300]}" stroke-width="2"`) +
    `<rect x="7" y="26" width="3" height="80" fill="${red[500]}"/>`,
  lin(
    'p',
    [
      [0, paper[200]],
      [1, paper[50]],
    ],
    'h',
  ),
);
// Filter choice.
put(
  'pill',
  80,
  48,
  [10, 24, 10, 24],
  `<rect x="1" y="1" width="78" height="46" rx="23" fill="${ink[900]}" fill-opacity=".55" stroke="${gold[400]}" stroke-opacity=".5" stroke-width="1.5"/>`,
);
// Text ink-900.
put(
  'pill-on',
  80,
  48,
  [10, 24, 10, 24],
  `<rect x="1" y="1" width="78" height="46" rx="23" fill="url(#p)" stroke="${gold[200]}" stroke-width="1.5"/>`,
  lin('p', [
    [0, gold[300]],
    [1, gold[400]],
  ]),
);
