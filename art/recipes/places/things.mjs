// Things in the places where something is sold or given, each standing on 0, 0 unless it hangs there.
import { lattice, roof } from '../../lib/scenery.mjs';
import { box as flat, disc, oval, pen, word } from '../../lib/shapes.mjs';
import { mix, path, r, rng, stroke, T, times } from '../../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * Fixed colours that the drawings below share. The lighter tones of a counter, stall or stool are
 * mixed from WOOD, so a change here shifts those too.
 */
export const [WOOD, DARK, STONE] = ['#8a5c36', '#4a3022', '#9b9887'];
/**
 * Draws the outlined paths of this file. Where roofTop and moonGate outline a flat rectangle, they
 * write the same width of 2.6 by hand and must be kept in step with it.
 */
export const shape = pen(2.6);
/**
 * The library's box under another name, since box below is taken by the outlined one. Its sixth
 * argument is a string of attributes, as roofTop passes it, while that of the local box is the
 * width of the edge.
 */
export { flat };
/**
 * The path starts at the upper left corner and runs clockwise. As y grows downwards, a thing that
 * stands on 0 begins at -h. The edge goes on to shape as it comes.
 */
export const box = (x, y, w, h, fill, edge) => shape(`M${r(x)} ${r(y)}h${r(w)}v${r(h)}h${r(-w)}Z`, fill, edge);
/**
 * The fill is a reference, so the finished picture must carry a paint with the id lamp in its
 * defs, or no glow appears.
 */
export const light = (x, y, radius, opacity = 1) => disc(x, y, radius, 'url(#lamp)', `opacity="${opacity}"`);

/** A counter `w` wide and `h` high, with panels in front. */
export const counter = (w, h, color = WOOD) => {
  // One panel for about 90 units of width, but never fewer than two. A counter 300 wide gets 3,
  // since 300 / 90 rounds down to 3.
  const panels = Math.max(2, Math.round(w / 90));
  // A step is a panel and its gap of 16. At 300 wide it is 284 / 3, about 94.7, so the panels are
  // 78.7 wide and run from -134 to 134, with the same margin of 16 at both ends. They are h - 42
  // high, so h has to be more than 42. The board is drawn last to cover the upper edge.
  const step = (w - 16) / panels;
  return (
    box(-w / 2, -h, w, h, color) +
    stroke(
      times(
        panels,
        i => `M${r(i * step - w / 2 + 16)} ${r(28 - h)}h${r(step - 16)}v${r(h - 42)}h${r(16 - step)}Z`,
      ).join(''),
      mix(color, ink[900], 0.45),
      3,
    ) +
    box(-w / 2 - 10, -h - 10, w + 20, 18, mix(color, paper[200], 0.3))
  );
};

/**
 * The width of a drawer; its height is 0.72 of that, 31.68. Five columns by three rows thus take
 * 220 by 95.04, and the dark case adds 6 on each side.
 */
const DRAWER = 44;
/** Small drawers with brass rings, `columns` by `rows`, hanging from its upper left corner. */
export const drawers = (columns, rows) =>
  flat(-6, -6, columns * DRAWER + 12, rows * DRAWER * 0.72 + 12, DARK) +
  times(columns * rows, i => {
    // Turns the running number into column and row, filling row by row. With 5 columns, number 7
    // is column 2 of row 1 and lands on 88, 31.68.
    const [x, y] = [(i % columns) * DRAWER, Math.floor(i / columns) * DRAWER * 0.72];
    return (
      box(x + 2, y + 2, DRAWER - 4, DRAWER * 0.72 - 4, WOOD, 1.6) +
      disc(x + DRAWER / 2, y + DRAWER * 0.4, 4, gold[400], `stroke="${ink[900]}" stroke-width="1.2"`)
    );
  }).join('');

/**
 * The sign is centred on 0, -30, the middle of the paper diamond, so the two must move together.
 * Pass a string: a falsy sign is joined on as it is, and null would end up as text in the markup.
 */
export const jar = (color = '#6b4434', sign = '') =>
  shape('M-16 -62H16Q44 -42 24 0H-24Q-44 -42 -16 -62Z', color) +
  shape('M-19 -74Q0 -82 19 -74L16 -60H-16Z', cinnabar[500]) +
  shape('M0 -48L17 -30L0 -12L-17 -30Z', paper[200], 1.6) +
  (sign && word(sign, 0, -30, 20, ink[800]));

/**
 * The cord comes after the cloth to lie over its neck, and the folds are mixed from the given
 * colour so that they suit any sack.
 */
export const sack = (color = paper[300]) =>
  shape('M-9 -54Q-40 -36 -34 -8Q-20 4 0 3Q22 4 34 -8Q40 -36 9 -54L16 -68Q0 -74 -16 -68Z', color) +
  stroke('M-11 -54H11', cinnabar[400], 5) +
  stroke('M-18 -38Q-24 -22 -18 -10M14 -40Q20 -26 16 -12', mix(color, ink[700], 0.4), 2);

/**
 * The straps start at -68 because the curve of the lid passes there at 32 to either side; another
 * lid needs another start. The lock is drawn last and hides the band that runs behind it at -42.
 */
export const chest = () =>
  shape('M-52 0V-44Q-52 -72 0 -72Q52 -72 52 -44V0Z', cinnabar[600]) +
  stroke('M-52 -42H52M-32 -68V0M32 -68V0', gold[400], 5) +
  box(-10, -52, 20, 22, gold[300], 2);

/** Ingots in a heap of so many rows. */
export const ingots = rows =>
  times(rows, row =>
    times(rows - row, i => {
      // Each row has one ingot fewer than the one below and is centred again, which moves it by
      // half a space. With 3 rows the lowest stands at -46, 0 and 46, the next at -23 and 23 on
      // -22, the last at 0 on -44. Lower rows are drawn first, so that upper ones overlap them.
      const [x, y] = [(i - (rows - row - 1) / 2) * 46, -row * 22];
      return (
        shape(
          `M${x - 24} ${y - 24}Q${x - 16} ${y} ${x} ${y}Q${x + 16} ${y} ${x + 24} ${y - 24}Q${x} ${y - 10} ${x - 24} ${y - 24}Z`,
          gold[400],
        ) +
        shape(
          `M${x - 15} ${y - 18}Q${x - 12} ${y - 34} ${x} ${y - 34}Q${x + 12} ${y - 34} ${x + 15} ${y - 18}Q${x} ${y - 10} ${x - 15} ${y - 18}Z`,
          gold[200],
        )
      );
    }).join(''),
  ).join('');

/** Parcels tied with red cord. */
export const parcel = (w = 70, h = 50, color = paper[300]) =>
  box(-w / 2, -h, w, h, color) +
  stroke(`M0 0V${-h}M${-w / 2} ${-h / 2}H${w / 2}`, cinnabar[400], 5) +
  stroke(`M0 ${-h}q-14 -14 -18 -2q4 8 18 2q14 -14 18 -2q-4 8 -18 2`, cinnabar[400], 4);

/** A striped cloth roof on two poles, `w` wide and `h` high. */
export const awning = (w, h, color) => {
  // Strips of about 30 units, with the width divided evenly among them: 200 gives 7 strips of
  // 28.57. Below a width of 15 the count rounds to 0 and there is no cloth, so keep w above that.
  const strips = Math.round(w / 30);
  const step = w / strips;
  return (
    stroke(`M${8 - w / 2} 0V${-h}M${w / 2 - 8} 0V${-h}`, DARK, 7) +
    times(strips, i => {
      // The lower left corner of the strip. The upper edge uses the same x times 0.88, so the roof
      // narrows towards the top around its middle and neighbours still share their corners. In an
      // awning 180 wide the first strip runs from -90 to -60 below and from -79.2 to -52.8 above.
      // The scallop hangs 8 below the edge, half of its control point's 16.
      const x = i * step - w / 2;
      return shape(
        `M${r(x * 0.88)} ${-h - 46}H${r((x + step) * 0.88)}L${r(x + step)} ${-h}q${r(-step / 2)} 16 ${r(-step)} 0Z`,
        i % 2 ? paper[200] : color,
        2,
      );
    }).join('')
  );
};

/** A stall with its goods: what lies on it is drawn around the middle of its board. */
export const stall = (w, color, goods = '') =>
  awning(w, 150, color) +
  box(8 - w / 2, -62, w - 16, 62, WOOD) +
  box(2 - w / 2, -70, w - 4, 14, mix(WOOD, paper[200], 0.3)) +
  `<g transform="translate(0 -70)">${goods}</g>`;

/** Fruit in a basket. */
export const basket = color =>
  [-16, 0, 16, -8, 8]
    .map((x, i) => disc(x, i < 3 ? -20 : -31, 10, color, `stroke="${ink[900]}" stroke-width="1.8"`))
    .join('') +
  shape('M-32 -20H32L24 0H-24Z', '#b98f55') +
  stroke('M-28 -10H28', DARK, 1.6);

/** Short curtains over a door, hanging from its upper left corner. */
export const curtain = (w, h, color, text) =>
  times(text.length, i => {
    // One piece of cloth for each character, found by index, so a character that takes two code
    // units would be split. At 80 wide with two characters a step is 40: the cloths are 37 wide
    // with a gap of 3, and the characters at most 28 high. Every second cloth is 6 shorter at its
    // sides.
    const step = w / text.length;
    return (
      shape(
        `M${r(i * step)} 0H${r((i + 1) * step - 3)}V${h - (i % 2) * 6}Q${r((i + 0.5) * step)} ${h + 8} ${r(i * step)} ${h - (i % 2) * 6}Z`,
        color,
        2,
      ) + word(text[i], (i + 0.5) * step - 1, h * 0.46, Math.min(h * 0.6, step * 0.7), paper[100])
    );
  }).join('') + stroke(`M-8 -3H${w + 6}`, DARK, 8);

/** Sheets hung up to dry on a line `w` long. */
export const sheets = (w, count, seed = 'sheets') => {
  // One generator serves the whole line. Each sheet draws its length, its tilt and then three
  // lines of writing, so one more draw or another order changes all the numbers that follow.
  const random = rng(seed);
  return (
    stroke(`M0 0Q${w / 2} 26 ${w} 0`, ink[600], 2.4) +
    times(count, i => {
      // The middle of the sheet's share of the line: four sheets hang at 0.125, 0.375, 0.625 and
      // 0.875.
      const t = (i + 0.5) / count;
      // The y is the height of the curve drawn above at t. Its control point lies at 26, which
      // gives 2 * 26 * t * (1 - t), or 13 at the middle. Change the 52 together with that 26, or
      // the sheets will leave their line.
      const [x, y, long] = [t * w, 52 * t * (1 - t), random.in(84, 120)];
      return (
        `<g transform="translate(${r(x)} ${r(y)}) rotate(${r(random.in(-4, 4))})">` +
        shape(`M-22 0H22V${r(long)}H-22Z`, paper[i % 3 ? 50 : 200], 2) +
        stroke(
          times(3, c => `M${c * 12 - 12} 14v${r(random.in(0.5, 0.85) * (long - 24))}`).join(''),
          ink[600],
          4,
          'stroke-dasharray="7 8"',
        ) +
        flat(-16, long - 22, 11, 11, cinnabar[500]) +
        '</g>'
      );
    }).join('')
  );
};

/** Tiles of a roof seen from above its ridge, filling the foot of a picture from y down. */
export const roofTop = (y, h, color) => ({
  defs: '',
  body:
    path(`M-5 ${y}H755V${y + h}H-5Z`, color) +
    stroke(
      times(
        32,
        i =>
          `M${i * 25 - 12} ${y + 12}Q${r(375 + (i * 25 - 387) * 1.1)} ${y + h * 0.5} ${r(375 + (i * 25 - 387) * 1.25)} ${y + h}`,
      ).join(''),
      mix(color, '#000000', 0.45),
      4,
    ) +
    stroke(
      times(4, i => `M0 ${y + 24 + i * 20}H750`).join(''),
      mix(color, '#ffffff', 0.14),
      2,
      'stroke-dasharray="20 6"',
    ) +
    flat(-5, y - 16, 760, 18, mix(color, '#ffffff', 0.12), `stroke="${ink[900]}" stroke-width="2.6"`) +
    stroke(times(38, i => `M${i * 20 + 4} ${y - 7}h11`).join(''), mix(color, '#000000', 0.35), 5),
});

/**
 * Body and tail share one colour so that they merge into a single silhouette; change both
 * together. The eyes must follow the body, which would cover them.
 */
export const cat = () =>
  path('M-18 0Q-26 -34 -6 -44L-10 -62L-1 -55H8L16 -62L14 -42Q28 -20 20 0Z', ink[800]) +
  stroke('M18 -2Q46 -4 40 -30', ink[800], 7) +
  disc(1, -47, 1.8, gold[300]) +
  disc(9, -47, 1.8, gold[300]);

/** A white wall under tiles that stands on y, with a round gate at x through which one sees what is behind. */
export function moonGate(x, y, radius) {
  const tiles = '#3d5157';
  // The centre lies less than a radius above the ground, so the circle is cut by it and one can
  // walk through. With y at 400 and a radius of 100 the wall begins at 180, the centre is at 314
  // and the circle reaches from 214 to 414.
  const [top, middle] = [y - radius * 2.2, y - radius * 0.86];
  // The circle is made of two half arcs, to the right and back again, because an SVG arc that ends
  // where it starts is not drawn.
  const hole = `M${x - radius} ${r(middle)}a${radius} ${radius} 0 1 0 ${radius * 2} 0a${radius} ${radius} 0 1 0 ${-radius * 2} 0Z`;
  // Wall and circle are one path, and evenodd leaves open what lies inside both, so the scenery
  // drawn earlier shows through. The two strokes that follow cover the cut edge: 12 of ink under 6
  // of stone leaves a dark rim of 3 on either side.
  const wall = (from, color) => path(`M-5 ${r(from)}H755V${y}H-5Z${hole}`, color, 'fill-rule="evenodd"');
  return (
    wall(top, '#ece6d3') +
    stroke(hole, ink[800], 12) +
    stroke(hole, STONE, 6) +
    flat(-5, top - 22, 760, 26, tiles, `stroke="${ink[900]}" stroke-width="2.6"`) +
    stroke(times(34, i => `M${i * 23} ${r(top - 20)}v24`).join(''), mix(tiles, '#000000', 0.4), 3)
  );
}

/**
 * The base from which plantain mixes its leaves, by turns darker and lighter so that neighbours
 * stand apart. Their lengths go through 130, 146 and 162.
 */
const LEAF = '#5f8f5a';
/** Broad leaves from one root. */
export const plantain = k =>
  `<g transform="scale(${k})">` +
  [-62, -34, -8, 20, 46, 70]
    .map(
      (angle, i) =>
        `<g transform="rotate(${angle})">${shape(`M0 0Q${-22 - (i % 2) * 6} -70 0 ${-130 - (i % 3) * 16}Q${24 + (i % 2) * 6} -70 0 0Z`, mix(LEAF, i % 2 ? '#ffffff' : ink[900], 0.14), 2)}${stroke('M0 0V-118', mix(LEAF, ink[900], 0.4), 2)}</g>`,
    )
    .join('') +
  '</g>';

/** Firecrackers `h` long, hanging. */
export const crackers = h =>
  stroke(`M0 0V${h}`, gold[500], 3) +
  times(Math.floor(h / 15), i =>
    [-1, 1]
      .map(
        side =>
          `<g transform="translate(0 ${i * 15 + 12}) rotate(${side * 56})">${box(-4, 2, 8, 20, cinnabar[400], 1.6)}</g>`,
      )
      .join(''),
  ).join('');

/**
 * The pole is drawn first, and the cloth hides its upper end. The ribs run from the top to -42, 0
 * and 42, where the scallops meet, so they have to follow any change of the hem.
 */
export const umbrella = color =>
  stroke('M0 0V-96', DARK, 4) +
  shape('M-84 -66Q-60 -118 0 -122Q60 -118 84 -66Q62 -78 42 -66Q22 -78 0 -66Q-22 -78 -42 -66Q-62 -78 -84 -66Z', color) +
  stroke('M0 -122L-42 -67M0 -122V-67M0 -122L42 -67', mix(color, ink[900], 0.35), 2);

/** Steps `w` wide that rise to the back. */
export const steps = (w, count) =>
  times(count, i => box((i * 9 - w) / 2, -(i + 1) * 14, w - i * 9, 14, mix(STONE, paper[100], i * 0.06), 2)).join('');

/** A low table with two stools. */
export const table = (things = '') =>
  stroke('M-58 0L-50 -52M58 0L50 -52', DARK, 9) +
  shape('M-84 -52L-66 -70H66L84 -52V-42H-84Z', WOOD) +
  `<g transform="translate(0 -60)">${things}</g>`;
/**
 * The seat covers -36 to -26 and is drawn after the legs, whose ends at -28 it hides.
 */
export const stool = () =>
  stroke('M-18 0L-12 -28M18 0L12 -28', DARK, 7) + box(-24, -36, 48, 10, mix(WOOD, paper[200], 0.2));

/**
 * An open line has no edge of its own, so it is drawn twice: 12 wide in ink, then 7 wide in
 * colour, which leaves a rim of 2.5. The body follows and covers where it begins. The wheel of
 * barrow and the logs of campfire are edged in the same way.
 */
export const teapot = (color = celadon[400]) =>
  stroke('M-26 -34Q-44 -46 -46 -24', ink[900], 12) +
  stroke('M-26 -34Q-44 -46 -46 -24', color, 7) +
  shape('M22 -22L44 -42L48 -36L30 -8Z', color) +
  shape('M-26 -18Q-28 -44 0 -44Q28 -44 26 -18Q22 0 0 0Q-22 0 -26 -18Z', color) +
  shape('M-12 -42Q0 -52 12 -42Z', mix(color, paper[100], 0.3)) +
  disc(0, -51, 4, gold[300], `stroke="${ink[900]}" stroke-width="1.6"`);
export const cup = () => shape('M-11 -14H11Q9 0 0 0Q-9 0 -11 -14Z', paper[50], 2) + stroke('M-8 -8H8', celadon[400], 2);

/** A wok on a brick stove with a fire in it. */
export const stove = () =>
  box(-80, -78, 160, 78, '#a5694c') +
  stroke('M-80 -52H80M-80 -26H80M-40 -78V-52M10 -78V-52M-60 -52V-26M40 -52V-26M54 -26V0', '#5f3526', 2.4) +
  shape('M-26 0V-28A26 26 0 0 1 26 -28V0Z', ink[900]) +
  path('M-18 0Q-24 -24 -6 -34Q-4 -22 4 -30Q6 -18 14 -22Q24 -8 16 0Z', '#f0a03c') +
  path('M-9 0Q-10 -14 0 -18Q10 -10 8 0Z', '#ffe3a0') +
  shape('M-70 -80Q-58 -50 0 -50Q58 -50 70 -80Z', ink[600]) +
  oval(0, -80, 70, 10, ink[800], `stroke="${ink[900]}" stroke-width="2.4"`) +
  oval(0, -81, 56, 6, '#d8a860');
/**
 * The shift is written before the scale, so x and y are not scaled. Everything else is, the width
 * of the lines too: with k at 0.5 they are 3.5 wide. The highest wisp ends 106 * k above y.
 */
export const steam = (x, y, k = 1) =>
  `<g transform="translate(${x} ${y}) scale(${k})" fill="none" stroke="#ffffff" stroke-width="7" stroke-linecap="round" stroke-opacity=".4"><path d="M-26 0q-14 -22 2 -44t0 -46M6 -6q-16 -24 0 -48t2 -52M36 0q-12 -20 2 -40t0 -40"/></g>`;

/** Ladles and pans on a rail `w` long, hanging. */
export const ladles = w =>
  stroke(`M0 0H${w}`, DARK, 6) +
  times(Math.floor(w / 46), i => {
    // Each tool has a place of 46. A rail of 200 carries four, at 22, 68, 114 and 160, and what is
    // left over stays bare at its right end; below 46 there is only the rail.
    const x = i * 46 + 22;
    // Pans and ladles take turns, beginning with a ladle.
    return i % 2
      ? stroke(`M${x} 0V34`, '#8a8f92', 5) + disc(x, 50, 17, ink[600], `stroke="${ink[900]}" stroke-width="2.4"`)
      : stroke(`M${x} 0V46`, WOOD, 5) +
          shape(`M${x - 13} 46H${x + 13}Q${x + 10} 64 ${x} 64Q${x - 10} 64 ${x - 13} 46Z`, '#b98f55');
  }).join('');

/** A cart on one wheel with a load. */
export const barrow = (load = '') =>
  stroke('M-110 -44L60 -34', DARK, 9) +
  `<g transform="translate(10 -42)">${load}</g>` +
  disc(34, -24, 25, 'none', `stroke="${ink[900]}" stroke-width="11"`) +
  disc(34, -24, 25, 'none', `stroke="${WOOD}" stroke-width="6"`) +
  stroke('M34 -48V0M10 -24H58', WOOD, 4) +
  stroke('M-50 -40L-58 0', DARK, 7);

/** A small house with a lit window and, perhaps, a sign over its door. */
export const house = (w, h, m, { sign = '', lit = true } = {}) =>
  flat(-w / 2, -h, w, h, mix(m.wall, ink[900], 0.35)) +
  lattice(-w * 0.4, -h * 0.74, w * 0.3, h * 0.4, lit ? m.lamp : mix(m.wall, ink[900], 0.6), ink[900]) +
  flat(w * 0.02, -h * 0.74, w * 0.34, h * 0.74, mix(m.wall, ink[900], 0.7)) +
  stroke(`M${-w / 2} 0V${-h}M${w / 2} 0V${-h}`, m.wall, 8) +
  roof(0, -h + 4, w * 1.2, h * 0.42, m.roof, mix(m.roof, m.lamp, 0.35)) +
  (sign &&
    box(-w * 0.18, -h * 0.98, w * 0.56, h * 0.2, ink[800], 2) + word(sign, w * 0.1, -h * 0.88, h * 0.17, gold[300]));

/** A platform on poles with a fire on it. */
export const watchtower = () =>
  stroke('M-52 0L-34 -170M52 0L34 -170M-46 -56L40 -112M46 -56L-40 -112M-48 -40H48M-40 -116H40', DARK, 9) +
  box(-56, -188, 112, 20, WOOD) +
  stroke('M-52 -188V-214M0 -188V-214M52 -188V-214M-56 -212H56', DARK, 6) +
  path('M-26 -190Q-34 -226 -8 -246Q-6 -226 6 -240Q10 -214 24 -222Q34 -204 24 -190Z', '#f08a34') +
  path('M-13 -190Q-16 -212 0 -222Q14 -206 13 -190Z', '#ffe3a0');

/** The seat of honour. */
export const seat = () =>
  shape('M-54 -60Q-60 -150 -34 -162Q-16 -186 0 -178Q16 -186 34 -162Q60 -150 54 -60Z', '#6b3a24') +
  stroke('M-38 -66Q-42 -134 -24 -146Q0 -166 24 -146Q42 -134 38 -66Z', gold[400], 4) +
  disc(0, -112, 20, cinnabar[500], `stroke="${gold[300]}" stroke-width="3"`) +
  box(-64, -62, 128, 26, cinnabar[500]) +
  box(-70, -40, 140, 18, '#6b3a24') +
  stroke('M-60 -22V0M60 -22V0M-74 -92V-40M74 -92V-40', '#4a2416', 11) +
  stroke('M-84 -92H-58M84 -92H58', gold[400], 10);

/** Drawings of people who are looked for, hanging in a row. */
export const faces = count =>
  times(count, i => {
    // Hat and tilt go round in threes, paper and height in twos, so a poster looks the same again
    // only after six. Posters are 64 wide and stand 82 apart, the first with its left edge near 2.
    const hat = ['M-20 -14L0 -30L20 -14Z', 'M-13 -12Q0 -30 13 -12Z', 'M-6 -16a6 6 0 1 1 12 0Z'][i % 3];
    return (
      `<g transform="translate(${i * 82 + 34} ${(i % 2) * 10}) rotate(${(i % 3) * 2 - 2})">` +
      stroke('M0 -14V0', ink[900], 2) +
      box(-32, 0, 64, 104, paper[i % 2 ? 200 : 50], 2) +
      `<g transform="translate(0 52)">${path(hat, ink[700])}${disc(0, -2, 12, ink[600])}${path('M-24 30Q-20 10 0 10Q20 10 24 30Z', ink[600])}</g>` +
      stroke('M-20 92H8', ink[500], 4, 'stroke-dasharray="7 6"') +
      flat(14, 84, 11, 11, cinnabar[500]) +
      '</g>'
    );
  }).join('');

/** Spears and blades in their rack. */
export const weapons = () =>
  times(5, i => {
    // Five places from -48 to 48. The even ones hold the three spears, the odd ones the two curved
    // blades. The rack comes after the loop, so its bars lie in front of the shafts.
    const x = i * 24 - 48;
    return (
      stroke(`M${x} 0V-112`, WOOD, 5) +
      shape(
        i % 2
          ? `M${x - 3} -104Q${x - 14} -136 ${x + 12} -150Q${x + 14} -124 ${x + 4} -104Z`
          : `M${x} -148L${x + 8} -116L${x} -106L${x - 8} -116Z`,
        '#dfe6e4',
        2,
      ) +
      stroke(`M${x - 8} -104H${x + 8}`, cinnabar[400], 5)
    );
  }).join('') + stroke('M-66 4V-84M66 4V-84M-72 -74H72M-72 -20H72', DARK, 9);

/**
 * Rows are centred like those of ingots, so each log lies over a gap: the lowest row runs from -54
 * to 54, the next from -40.5 to 40.5. The rows are flattened into one list of points, the lowest
 * first.
 */
export const woodpile = () =>
  [5, 4, 3]
    .flatMap((count, row) => times(count, i => [(i - (count - 1) / 2) * 27, -14 - row * 23]))
    .map(
      ([x, y]) =>
        disc(x, y, 13, '#c29a63', `stroke="${ink[900]}" stroke-width="2.4"`) +
        disc(x, y, 6, 'none', `stroke="${WOOD}" stroke-width="2"`),
    )
    .join('');

/** Bamboo steamers in a pile, the upper one with buns. */
export const steamers = count =>
  times(
    count,
    i => box(-46, -26 * (i + 1), 92, 24, i % 2 ? '#d9b97c' : '#c9a260') + stroke(`M-46 ${-26 * i - 8}H46`, DARK, 2),
  ).join('') +
  [-26, 0, 26]
    .map(x =>
      shape(
        `M${x - 15} ${-26 * count}Q${x - 15} ${-26 * count - 20} ${x} ${-26 * count - 23}Q${x + 15} ${-26 * count - 20} ${x + 15} ${-26 * count}Z`,
        paper[50],
      ),
    )
    .join('');

/**
 * The logs come after the flames to lie in front of their foot. Both are edged in one stroke
 * before either is filled, so no dark line cuts through the crossing.
 */
export const campfire = () =>
  path('M-24 -8Q-34 -46 -8 -70Q-6 -48 6 -60Q10 -34 24 -44Q32 -20 22 -8Z', '#f08a34') +
  path('M-12 -8Q-14 -34 0 -44Q14 -26 12 -8Z', '#ffe3a0') +
  stroke('M-38 0L34 -14M38 0L-34 -14', ink[900], 13) +
  stroke('M-38 0L34 -14M38 0L-34 -14', WOOD, 8);
