// Skills, stars, stage and faction marks, seals, arrows and other small parts.
import { T, lin, rad, mix, rng, r } from '../lib/svg.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { P, word, diamond, goldV, ink, paper, gold, red, jade, Q, fadingOut, putInto } from './drawing.mjs';

export const marks = {};
const put = putInto(marks);

/* ---------- skills, stars, stage marks ---------- */
// The skill glyph is 64 px, gold-200.
put(
  'skill',
  104,
  104,
  null,
  `<circle cx="52" cy="52" r="50" fill="${ink[900]}"/>` +
    '\n' +
    `<circle cx="52" cy="52" r="46" fill="url(#p)" stroke="url(#g)" stroke-width="4"/>` +
    '\n' +
    `<circle cx="52" cy="52" r="40" fill="none" stroke="${gold[200]}" stroke-opacity=".25"/>`,
  goldV +
    '\n' +
    rad(
      'p',
      [
        [0, jade[400]],
        [1, jade[700]],
      ],
      0.5,
      0.35,
      0.7,
    ),
);
put(
  'skill-empty',
  104,
  104,
  null,
  `<circle cx="52" cy="52" r="46" fill="${ink[700]}" fill-opacity=".28" stroke="${gold[500]}" stroke-opacity=".9" stroke-width="2" stroke-dasharray="7 6"/>`,
);
for (const [k, ch, c] of [
  ['ultimate', '绝', red[500]],
  ['active', '主', jade[500]],
  ['heart', '被', '#5a4a8a'],
])
  put(
    'skill-' + k,
    40,
    40,
    null,
    `<circle cx="20" cy="20" r="19" fill="${ink[900]}"/>` +
      '\n' +
      `<circle cx="20" cy="20" r="17" fill="${c}" stroke="${gold[300]}" stroke-width="1.5"/>` +
      '\n' +
      word(ch, { size: 26, x: 20, y: 20 }, paper[50]),
  );
const star = 'M22 3L27.2 15.6L41 16.6L30.4 25.4L33.8 38.8L22 31.5L10.2 38.8L13.6 25.4L3 16.6L16.8 15.6Z';
for (const [k, a, b] of [
  ['off', '#8d8372', '#5e5548'],
  ['green', '#c9efb4', '#5c9b4d'],
  ['blue', '#bdeaf8', '#3d88a8'],
  ['purple', '#d9c8f7', '#7a5cb8'],
  ['yellow', '#fff0ae', '#d09a2a'],
  ['orange', '#ffd0a6', '#d8702c'],
  ['red', '#ffb0a0', '#cc3426'],
])
  put(
    'star-' + k,
    44,
    44,
    null,
    P(star, `fill="url(#p)" stroke="${ink[800]}" stroke-width="2.5" stroke-linejoin="round" paint-order="stroke"`) +
      (k === 'off' ? '' : P('M22 3L27.2 15.6L22 22L16.8 15.6Z', 'fill="#fff" opacity=".35"')),
    lin('p', [
      [0, a],
      [1, b],
    ]),
  );
// Stage pip: a cut jade. A rounded one with a tail reads as a 9 beside the seal.
const pip = 'M14 2L25 16L14 30L3 16Z';
for (const [k, c] of [
  ['off', null],
  ['yellow', Q[5]],
  ['pink', Q[6]],
  ['red', Q[7]],
  ['cyan', Q[8]],
  ['opal', Q[9]],
])
  put(
    'pip-' + k,
    28,
    32,
    null,
    P(pip, `fill="${c ? 'url(#p)' : ink[700]}" stroke="${ink[900]}" stroke-width="2" stroke-linejoin="round"`) +
      (c ? P('M14 6L21 16H7Z', 'fill="#fff" opacity=".35"') : ''),
    c
      ? lin('p', [
          [0, c.text],
          [1, c === Q[9] ? '#c3a8f0' : c.line],
        ])
      : '',
  );

/* ---------- faction and camp marks, seals ---------- */
for (const [id, f] of Object.entries(T.faction))
  put(
    'faction-' + id,
    56,
    56,
    null,
    P('M28 1L47 9L55 28L47 47L28 55L9 47L1 28L9 9Z', `fill="${ink[900]}"`) +
      P('M28 4L45 11L52 28L45 45L28 52L11 45L4 28L11 11Z', `fill="url(#p)" stroke="${f.trim}" stroke-width="2"`) +
      word(f.mark, { size: 36, x: 28, y: 28 }, '#fffaf0'),
    lin('p', [
      [0, mix(f.main, '#ffffff', 0.12)],
      [1, f.deep],
    ]),
  );
for (const [id, f] of Object.entries(T.camp))
  put(
    'camp-' + id,
    56,
    64,
    null,
    P(
      'M4 2H52V46Q52 52 28 62Q4 52 4 46Z',
      `fill="url(#p)" stroke="${gold[300]}" stroke-width="2.5" stroke-linejoin="round"`,
    ) + word(f.mark, { size: 38, x: 28, y: 28 }, '#fffaf0'),
    lin('p', [
      [0, f.main],
      [1, f.deep],
    ]),
  );
function seal(name, text, w, h, size, opt = {}) {
  const R = rng(name),
    e = [];
  const bite = 5; // worn edge
  for (let i = 0; i < 26; i++) {
    const s = R.in(0, 2 * (w + h)),
      q = R.in(1, bite * 0.6);
    const [x, y] = s < w ? [s, 0] : s < w + h ? [w, s - w] : s < 2 * w + h ? [s - w - h, h] : [0, s - 2 * w - h];
    e.push(`M${r(x - q)} ${r(y)}a${r(q)} ${r(q)} 0 1 0 ${r(2 * q)} 0a${r(q)} ${r(q)} 0 1 0 ${r(-2 * q)} 0Z`);
  }
  const g = glyphs(text, { size, x: w / 2, y: h / 2, ...opt }).d;
  put(
    name,
    w,
    h,
    null,
    `<g mask="url(#m)">` +
      '\n' +
      (opt.open
        ? `<rect x="4" y="4" width="${w - 8}" height="${h - 8}" rx="6" fill="none" stroke="${red[500]}" stroke-width="5"/>`
        : `<rect x="2" y="2" width="${w - 4}" height="${h - 4}" rx="6" fill="${opt.ground ?? red[500]}"/>`) +
      '\n' +
      P(g, `fill="${opt.open ? red[500] : paper[50]}"`) +
      '</g>',
    `<mask id="m">` +
      '\n' +
      `<rect width="${w}" height="${h}" fill="#fff"/>` +
      '\n' +
      P(e.join(''), 'fill="#000"') +
      '</mask>',
  );
}
// Seals are stamped turned by -6 to -12 degrees.
seal('seal-new', '新', 48, 48, 38);
seal('seal-got', '已领取', 132, 56, 40, { open: true });
seal('seal-sold', '售罄', 104, 56, 42, { open: true });
seal('seal-win', '胜', 148, 148, 128);
seal('seal-lose', '败', 148, 148, 128, { ground: ink[500] });
seal('seal-up', '上阵', 44, 78, 34, { vertical: true });

/* ---------- small parts ---------- */
// Points left; mirror it for right, turn it for up and down.
put(
  'arrow',
  44,
  64,
  null,
  P(
    'M34 4Q20 18 8 32Q20 46 34 60Q40 60 38 54Q28 42 22 32Q28 22 38 10Q40 4 34 4Z',
    `fill="url(#g)" stroke="${ink[800]}" stroke-width="2.5"`,
  ),
  goldV,
);
// A value went up.
put(
  'rise',
  28,
  28,
  null,
  P('M14 2L26 15H19V26H9V15H2Z', 'fill="#3f9a55" stroke="#fffaf0" stroke-width="2" stroke-linejoin="round"'),
);
put(
  'divider',
  240,
  16,
  [2, 110, 2, 110],
  `<rect y="7" width="240" height="2" fill="url(#l)"/>`,
  fadingOut('l', gold[400], 0.42, 0.9),
);
put(
  'divider-knot',
  240,
  24,
  null,
  `<rect y="11" width="106" height="2" fill="url(#l)"/>` +
    '\n' +
    `<rect x="134" y="11" width="106" height="2" fill="url(#k)"/>` +
    '\n' +
    P(diamond(120, 12, 9), `fill="none" stroke="${gold[400]}" stroke-width="2"`) +
    P(diamond(120, 12, 4), `fill="${red[500]}"`),
  lin(
    'l',
    [
      [0, gold[400], 0],
      [1, gold[400]],
    ],
    'h',
  ) +
    '\n' +
    lin(
      'k',
      [
        [0, gold[400]],
        [1, gold[400], 0],
      ],
      'h',
    ),
);
