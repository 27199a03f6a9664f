// The pictures of the battle screen: numerals, word art and the signs of its buttons.
import { drawings, tone } from '../../lib/effects.mjs';
import { glyphs } from '../../lib/glyph.mjs';
import { brush, lin, notch, path, placed, r, rng, svg, T, times } from '../../lib/svg.mjs';
import { trend } from './buffs.mjs';

/**
 * Draws the still pictures of the battle screen as SVG and lists them with their size, an optional
 * scale and a `draw` function. Lettering is built in layers from the same outline: wide strokes in
 * dark colours first, then a face filled with a gradient. Gradients are referred to by short ids,
 * so two within one picture need different ids, while separate pictures may reuse them.
 */
const INK = T.ink[900];
/**
 * The stroke lies centred on the outline, so half its width shows outside: a width of 8 gives a
 * rim of 4. Round joins keep sharp corners from growing spikes.
 */
const edge = (d, color, width) => path(d, color, `stroke="${color}" stroke-width="${width}" stroke-linejoin="round"`);

/** Top and foot of a numeral, and its edge. */
const NUMERALS = {
  plain: ['#ffffff', '#ffe9d8', '#5d160c'],
  critical: ['#fff3a8', '#ff9e2c', '#7a1408'],
  special: ['#f6dcff', '#c880f0', '#2e1048'],
  heal: ['#eaffd8', '#6fe070', '#0e3a18'],
  weapon: ['#fff6dc', '#e8c060', '#3a2606'],
  shield: ['#eaf8ff', '#7cc8f8', '#0c2a48'],
};
/** Drawn by hand, since the brush's own are too faint. */
const MARKS = { '-': 'M6 27H24V34H6Z', '+': 'M4 27H12V19H19V27H27V34H19V42H12V34H4Z' };

/**
 * `style` must be a key of `NUMERALS`, or taking its colours apart throws.
 */
function numeral(code, style) {
  const letter = String.fromCodePoint(code);
  const [top, foot, rim] = NUMERALS[style];
  // Codes above 255 count as written characters and get a wider canvas with smaller type. Code 53,
  // the digit 5, gives 29 wide at size 54; a Chinese character gives 48 wide at size 44.
  const isWord = code > 255;
  const w = isWord ? 48 : 29;
  const d = MARKS[letter] ?? glyphs(letter, { size: isWord ? 44 : 54, x: w / 2, y: 30 }).d;
  const face = path(d, 'url(#n)', 'stroke="url(#n)" stroke-width="1.6" stroke-linejoin="round"');
  return svg(
    w,
    60,
    edge(d, rim, 8) + face,
    lin('n', [
      [0.2, top],
      [1, foot],
    ]),
  );
}

function word(text, color) {
  const { core, main, deep } = tone(color);
  const { d } = glyphs(text, { size: 58, x: 70, y: 38 });
  // The face covers the inner half of both strokes. What shows is 3 of the deep colour (half of 6)
  // and then 2.5 of ink (half of 11, less 3), so the wider stroke must come first.
  return svg(
    140,
    76,
    edge(d, INK, 11) + edge(d, deep, 6) + path(d, 'url(#w)'),
    lin('w', [
      [0.15, core],
      [1, main],
    ]),
  );
}

const SIGNS = {
  pause: 'M12 8H21V40H12ZM27 8H36V40H27Z',
  speed: 'M5 10L24 22V10L45 24L24 38V26L5 38Z',
  skip: 'M8 9L32 22V9H39V39H32V26L8 39Z',
  buffs: 'M15 4L27 19H20V36H10V19H3ZM33 44L45 29H38V12H28V29H21Z',
};
const sign = name =>
  svg(
    48,
    48,
    path(SIGNS[name], 'url(#g)', `stroke="${INK}" stroke-width="1.5" stroke-linejoin="round"`),
    lin('g', [
      [0, T.gold[200]],
      [1, T.gold[400]],
    ]),
  );

/**
 * Opacity climbs over the first quarter, holds, and falls over the last, which leaves no hard
 * ends. The id is a parameter because the heading uses two of these in one picture.
 */
const fading = (id, color, alpha) =>
  lin(
    id,
    [
      [0, color, 0],
      [0.25, color, alpha],
      [0.75, color, alpha],
      [1, color, 0],
    ],
    'h',
  );
const heading = () =>
  svg(
    400,
    88,
    path('M0 0H400V88H0Z', 'url(#i)') + path('M0 0H400V2H0ZM0 86H400V88H0Z', 'url(#g)'),
    fading('i', INK, 0.8) + fading('g', T.gold[300], 1),
  );

/** Flames of ink around a hero card of 160 x 216, the highest above it. */
function bossFlames() {
  // A fixed seed gives the same flames on each draw. The numbers are taken in sequence, so an
  // added or removed call reshapes the flames after it.
  const random = rng('chief');
  const [left, top, w, h] = [40, 64, 160, 216];
  // Nine feet run along the card's top, with lengths from 30 at the corners to 58 in the middle.
  // The other twelve go up the sides in pairs, an even index left and an odd one right, from y =
  // 268 to y = 98 in steps of 34.
  const feet = [
    ...times(9, i => [left + (w * i) / 8, top + 10, 58 - Math.abs(i - 4) * 7]),
    ...times(12, i => [left + 8 + (i % 2) * (w - 16), top + h - 12 - Math.floor(i / 2) * 34, 40]),
  ];
  const flames = feet.map(([x, y, length]) => {
    // Flames lean away from the card's middle: about -27 at its left edge, 0 at the centre and 27
    // at the right, with up to 8 of chance either way.
    const lean = (x - left - w / 2) / 3 + random.in(-8, 8);
    const [tipX, tipY] = [x + lean, y - length * random.in(0.75, 1.25)];
    const half = random.in(13, 19);
    const sway = random.in(-10, 10);
    return `M${r(x - half)} ${r(y)}C${r(x - half - 4)} ${r(y - length * 0.4)} ${r(tipX - sway)} ${r(y - length * 0.5)} ${r(tipX)} ${r(tipY)}C${r(tipX + 6 - sway / 2)} ${r(y - length * 0.5)} ${r(x + half + 6)} ${r(y - length * 0.35)} ${r(x + half)} ${r(y)}Z`;
  });
  const d = flames.join('');
  const rim = (color, width, more = '') =>
    path(d, color, `stroke="${color}" stroke-width="${width}" stroke-linejoin="round" ${more}`);
  const body = rim(T.cinnabar[500], 14, 'opacity=".35"') + rim(T.cinnabar[400], 5) + path(d, T.ink[900]);
  // Cuts out the middle, 6 inside the card's edge on each side, so the ink still reaches a little
  // under the card and leaves no gap around it.
  const hole = `<clipPath id="c">${path('M0 0H240V300H0ZM46 70V274H194V70Z', '#000', 'clip-rule="evenodd"')}</clipPath>`;
  return svg(240, 300, `<g clip-path="url(#c)">${body}</g>`, hole);
}

/**
 * `numeral` converts its code with `+`, so a code given as text works too. For `battle-trend`,
 * `up` gives a green arrow upwards and anything else a red one downwards.
 */
export const pictures = {
  'boss-flames': { size: [240, 300], scale: 1.5, draw: bossFlames },
  numeral: { size: [31, 60], draw: (code, style) => numeral(+code, style) },
  'battle-word': { size: [140, 76], scale: 1.5, draw: word },
  'battle-sign': { size: [48, 48], draw: sign },
  'battle-trend': { size: [20, 23], draw: way => trend(way === 'up' ? 'green' : 'red', way === 'up') },
  'battle-heading': { size: [400, 88], scale: 1, draw: heading },
  'battle-stroke': {
    size: [320, 64],
    scale: 1,
    draw: () => svg(320, 64, path(brush(0, 2, 320, 60, 'tip', 26), INK, 'opacity=".82"')),
  },
  'battle-veil': {
    size: [160, 216],
    scale: 0.5,
    draw: () => svg(160, 216, path(notch(0, 0, 160, 216, 9), INK, 'opacity=".6"')),
  },
  'battle-fallen': {
    size: [104, 104],
    scale: 1.5,
    draw: () => svg(104, 104, placed(drawings.print('败', 'cinnabar'), { w: 104 })),
  },
  'battle-dot': {
    size: [44, 44],
    // Radius 20 plus half the stroke makes 21.25, which just fits the 22 from centre to edge.
    draw: () =>
      svg(
        44,
        44,
        `<circle cx="22" cy="22" r="20" fill="${T.cinnabar[500]}" stroke="${T.gold[300]}" stroke-width="2.5"/>`,
      ),
  },
  /** Darkens any battlefield, most at its ends, so that cards and light stand out. */
  'battle-shade': {
    size: [75, 163],
    scale: 1,
    draw: () =>
      svg(
        75,
        163,
        path('M0 0H75V163H0Z', 'url(#s)'),
        lin('s', [
          [0, INK, 0.6],
          [0.3, INK, 0.2],
          [0.6, INK, 0.2],
          [1, INK, 0.6],
        ]),
      ),
  },
};
