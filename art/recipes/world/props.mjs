// Things that stand in the world. Each is drawn around 0, 0, the middle of its foot, and is about 100 wide.
import { boat, bridge, lantern, lattice, MOOD, roof, ripples, tree } from '../../lib/scenery.mjs';
import { pen } from '../../lib/shapes.mjs';
import { mix, path, r, rng, stroke, T, times } from '../../lib/svg.mjs';
import { ellipse } from '../travel/lands.mjs';

const { ink, paper, gold, cinnabar } = T;
const [WOOD, DARK, STONE, TILE] = ['#96693c', '#4a3022', '#9b9887', '#3d5157'];
/**
 * Repeats the outline of the pen below as plain attributes, for the circle of a gear, which is not
 * a path. Change the two together.
 */
const EDGE = `stroke="${ink[800]}" stroke-width="1.6" stroke-linejoin="round"`;
const shape = pen(1.6, ink[800]);
/**
 * Takes the upper left corner, and y grows downwards, so a box standing on the ground has y equal
 * to minus its height, as in crate: -34 and 34.
 */
const box = (x, y, w, h, fill) => shape(`M${r(x)} ${r(y)}h${r(w)}v${r(h)}h${r(-w)}Z`, fill);
const eaves = (y, w, h, color = TILE) => roof(0, y, w, h, color, gold[400]);
/**
 * A pair of posts, mirrored about the middle and rising from the ground line; x is half the
 * distance between them.
 */
const posts = (x, h, color = WOOD) => stroke(`M${-x} 0v${-h}M${x} 0v${-h}`, color, 6);

/** Puts a drawing at x, y, k times as large. */
export const at = (x, y, k, drawing) => `<g transform="translate(${r(x)} ${r(y)}) scale(${k})">${drawing}</g>\n`;

/**
 * The point is the middle of the bowl's foot, so y is the surface it stands on.
 */
const bowl = (x, y) => shape(`M${x - 9} ${y - 9}h18q-2 9 -9 9t-9 -9Z`, paper[50]);
export const steam = (x, y) =>
  stroke(`M${x - 7} ${y}q-8 -10 0 -18t0 -18M${x + 7} ${y}q-8 -10 0 -18t0 -14`, '#ffffff', 3, 'opacity=".6"');
export const jar = (color = '#7a5238') =>
  shape('M-10 0Q-26 -22 -9 -36H9Q26 -22 10 0Z', color) +
  box(-11, -41, 22, 6, cinnabar[500]) +
  shape('M0 -27l8 9l-8 9l-8 -9Z', paper[100]);
/**
 * The top is seen slightly from above, from -42 to -28, so the bowls at -32 and the jar at -34
 * stand on it and not on its front edge.
 */
export const table = () =>
  posts(34, 30, DARK) +
  shape('M-48 -28L-38 -42H38L48 -28v5H-48Z', WOOD) +
  bowl(-18, -32) +
  bowl(20, -32) +
  at(1, -34, 0.45, jar());
/**
 * The flame follows the dark opening it burns in. The lid peaks at -62, and the steam starts 6
 * above it.
 */
export const stove = () =>
  box(-40, -42, 80, 42, '#a5755a') +
  stroke('M-40 -28h80M-40 -14h80M-24 -42v14M24 -28v14', DARK, 1.2) +
  shape('M-14 0v-14a14 14 0 0 1 28 0V0Z', ink[900]) +
  path('M-9 0q-2 -12 5 -14q1 5 4 -7q12 12 9 21Z', '#f0a03c') +
  shape('M-30 -42q0 -20 30 -20t30 20Z', ink[600]) +
  steam(0, -68);

/**
 * The seed settles heights and colours, so the same number gives the same shelf on each drawing. A
 * book takes two values in turn from the generator; drawing another value anywhere changes the
 * books after it.
 */
export function shelf(seed = 1) {
  const R = rng(`shelf${seed}`);
  // Row 0 is the lowest, and y is worked out from the board: in row 2 the books stand at -60 and
  // reach -81 at most, below the case's top at -88. Seven books 8 apart end at x 27, inside the
  // case's 33.
  const book = (i, row) => {
    const h = R.in(14, 21);
    return box(-28 + i * 8, -6 - row * 27 - h, 7, h, R.pick(['#3f5f7a', paper[200], cinnabar[500], '#4f7d73']));
  };
  return (
    box(-33, -88, 66, 88, DARK) +
    times(3, row => times(7, i => book(i, row)).join('') + box(-33, -6 - row * 27, 66, 4, WOOD)).join('')
  );
}

export const crate = () => box(-22, -34, 44, 34, WOOD) + stroke('M-22 -34L22 0M22 -34L-22 0', DARK, 2);
/**
 * Built from back to front. The rope ends at -44, 2 below the bucket's upper edge, and the bucket
 * is drawn over its end.
 */
export const well = () =>
  posts(30, 76) +
  shape('M-36 -26v20q36 16 72 0v-20Z', STONE) +
  ellipse(0, -26, 36, 10, '#c4c1ae') +
  ellipse(0, -26, 27, 6, '#22383d') +
  stroke('M-30 -60h60M4 -60v16', DARK, 3) +
  box(-3, -46, 14, 12, WOOD) +
  eaves(-74, 92, 22);
export const bell = () =>
  posts(36, 88, cinnabar[600]) +
  shape('M-22 -26q6 -10 6 -30q0 -18 16 -18t16 18q0 20 6 30Z', '#b8863b') +
  stroke('M-16 -50h32M-19 -34h38', DARK, 1.5) +
  eaves(-86, 108, 26);
/**
 * The awning is six strips that flare, 15 wide at the top and 19 at the bottom, so it widens from
 * 90 to 114 without gaps. Even strips take the given colour.
 */
export const stall = (color = cinnabar[500]) =>
  posts(44, 76) +
  box(-46, -30, 92, 30, WOOD) +
  bowl(-26, -30) +
  bowl(-4, -30) +
  at(26, -30, 0.55, jar()) +
  times(6, i =>
    shape(`M${-45 + i * 15} -94h15L${-57 + (i + 1) * 19} -70q-9.5 10 -19 0Z`, i % 2 ? paper[100] : color),
  ).join('') +
  lantern(56, -50, 0.55);
export const stage = () =>
  box(-54, -18, 108, 18, WOOD) +
  box(-44, -80, 88, 62, ink[700]) +
  shape('M-44 -80h36q-6 36 -26 42v20h-10ZM44 -80h-36q6 36 26 42v20h10Z', cinnabar[400]) +
  eaves(-78, 128, 28) +
  lantern(-56, -56, 0.5) +
  lantern(56, -56, 0.5);

/**
 * Centred on 0, 0 and not on a foot. Ten teeth at 36 degrees close the circle; they come first so
 * that the disc covers their inner 4, leaving 6 outside the radius.
 */
export function gear(radius) {
  const teeth = times(
    10,
    i => `<rect x="-4" y="${-radius - 6}" width="8" height="10" fill="${gold[500]}" transform="rotate(${i * 36})"/>`,
  );
  return (
    `${teeth.join('')}<circle r="${radius}" fill="${gold[400]}" ${EDGE}/>` +
    stroke(`M${-radius} 0H${radius}M0 ${-radius}V${radius}`, DARK, 2.5) +
    ellipse(0, 0, 5, 5, DARK)
  );
}
/**
 * Three steps, each 20 lower than the last, with a vessel on each. Water from the first leaves at
 * -68 and falls 8 to -60, the rim of the second, so the 20 must stay the same in all three parts.
 */
export const waterClock = () =>
  times(
    3,
    i =>
      box(-48 + i * 32, -54 + i * 20, 32, 54 - i * 20, STONE) +
      shape(`M${-46 + i * 32} ${-80 + i * 20}h28l-3 26h-22Z`, '#6f8f7f') +
      stroke(`M${-18 + i * 32} ${-68 + i * 20}q10 -2 12 8`, '#bfe6ee', 2.5),
  ).join('');
/**
 * Sheets 0 to 3 hang from the upper rail at -62 and 4 to 7 from the lower at -34, matching the two
 * strokes.
 */
export const rack = () =>
  posts(46, 64) +
  stroke('M-50 -62H50M-46 -34H46', DARK, 3) +
  times(8, i => box(-39 + (i % 4) * 20, i < 4 ? -62 : -34, 17, 21, i % 3 ? paper[50] : '#6f8fc9')).join('');
/**
 * Posts begin at 0, so they are lifted by 8 to stand on the base. Their tops end at -66, and the
 * roof at -64 comes last to cover them.
 */
export const pavilion = (color = TILE) =>
  box(-46, -8, 92, 8, STONE) +
  at(0, -8, 1, posts(36, 58, cinnabar[600]) + posts(14, 58, cinnabar[600])) +
  stroke('M-36 -24H-14M14 -24H36', cinnabar[600], 3) +
  eaves(-64, 112, 36, color);
/**
 * The glow refers to a gradient called lamp that is not defined here; the picture around it has to
 * supply one, as for the moth. The tower follows the flame so that its battlements hide the
 * flame's foot.
 */
export const beacon = () =>
  `<circle cy="-106" r="52" fill="url(#lamp)"/>` +
  path('M-14 -88q-8 -18 6 -26q2 8 8 -18q22 26 14 44Z', '#f08a34') +
  shape('M-38 0L-28 -78h-5v-16h13v7h13v-7h14v7h13v-7h13v16h-5L38 0Z', '#8b8879') +
  stroke('M-30 -58h60M-33 -38h66M-35 -19h70', ink[600], 1.2) +
  shape('M-9 0v-18a9 9 0 0 1 18 0V0Z', ink[800]);
export const tent = () =>
  shape('M-48 0v-34Q-30 -62 0 -70Q30 -62 48 -34V0Q0 8 -48 0Z', paper[100]) +
  stroke('M-47 -33Q0 -25 47 -33', cinnabar[400], 7) +
  box(-11, -24, 22, 27, '#b0713f') +
  stroke('M0 -70v-18l16 5l-16 5', cinnabar[500], 3);
export const camel = () =>
  stroke('M-24 -26V0M-14 -26V0M14 -26V0M22 -26V0', '#8f6238', 5) +
  shape(
    'M-30 -28q-4 -26 10 -32q7 0 10 12q5 -14 12 -12q10 4 14 16q12 0 12 -24q8 -8 20 2q0 6 -10 6q0 30 -18 34Z',
    '#c2935a',
  ) +
  box(-16, -46, 14, 18, cinnabar[400]);
export const stele = () =>
  box(-34, -12, 68, 12, '#7d7a6b') +
  shape('M-22 -12v-68q22 -22 44 0v68Z', '#b4b2a3') +
  stroke('M-14 -20v-54q14 -14 28 0v54Z', '#7d7a6b', 1.5);
export const kite = (color = cinnabar[400]) =>
  stroke('M0 16Q-10 60 -44 86', ink[600], 1) +
  shape('M0 -22L17 -3L0 20L-17 -3Z', color) +
  stroke('M0 -22V20M-17 -3H17M0 20q12 8 6 18t8 14', paper[100], 1.6);
export const moth = () =>
  `<circle r="18" fill="url(#lamp)"/>` + shape('M0 0q-16 -16 -14 0q2 10 14 2q12 8 14 -2q2 -16 -14 0Z', '#d6ecb4');
/**
 * The rows rise by 13 and narrow from a half width of 54 to 48 and 42, which makes them recede.
 */
export const beds = () =>
  times(
    3,
    row =>
      ellipse(0, -row * 13, 54 - row * 6, 6, '#5b452e') +
      times(6, i =>
        stroke(`M${-38 + i * 15} ${-row * 13}l-5 -10m5 10v-13m0 13l5 -10`, row % 2 ? '#8fbf6a' : '#4f7d4a', 2.6),
      ).join(''),
  ).join('');
export const pond = (color = '#86b3b0') =>
  ellipse(0, 0, 70, 18, mix(color, ink[800], 0.4)) +
  ellipse(0, -1, 65, 15, color) +
  ripples(-56, 56, -8, 8, '#ffffff', 'pool', 4) +
  ellipse(-26, 0, 12, 4, '#4f7d4a') +
  ellipse(-24, -5, 5, 5, '#f2c4c4');
/**
 * Includes the water, so callers need no pond of their own.
 */
export const pier = () =>
  at(16, 0, 1.2, pond()) +
  times(5, i => box(-70 + i * 13, -8, 12, 20, WOOD)).join('') +
  stroke('M-68 -8v-18M-10 -8v-18', DARK, 5) +
  boat(46, -8, 0.6, MOOD.dawn.near);
/**
 * The bridge is drawn large and shrunk to 0.24. Its span of 110 to 490 has its middle at 300, and
 * 300 times 0.24 is 72, hence the shift of -72 that centres it.
 */
export const arch = () => at(-72, -44, 0.24, bridge(110, 490, 150, MOOD.dawn));
export const blossom = (crown = '#f2c4c4', seed = 2) => tree(0, 0, 0.4, '#4a3a30', crown, seed);
/** White walls under dark tiles. */
export const townHouse = () =>
  shape('M-42 0v-58h12v-14h14v-14h32v14h14v14h12V0Z', '#f1eee2') +
  stroke('M-47 -58h19M-35 -72h21M-21 -86h42M14 -72h21M28 -58h19M-16 -34h32', ink[700], 5) +
  box(-10, -30, 20, 30, DARK) +
  box(-5, -62, 10, 12, ink[700]);
/** The back wall of a room indoors. */
export const wall = () =>
  box(-92, -86, 184, 86, '#dcc9a0') +
  lattice(-26, -68, 52, 36, '#ffdc94', DARK) +
  box(-92, -18, 184, 18, '#7a5238') +
  posts(92, 88, cinnabar[600]) +
  eaves(-86, 216, 24);
