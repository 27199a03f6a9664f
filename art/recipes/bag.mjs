// Pictures of the bag's panels: the wash and tassel on an item's sheet, the lacquer compass, and the lights on it.
import { burst, gather, glint, glow, loop, motes, rays, ring, sparks } from '../lib/effects.mjs';
import { birds, mountains } from '../lib/scenery.mjs';
import { disc, pen, rimmed, word } from '../lib/shapes.mjs';
import { lin, rad, stroke, svg, T, times } from '../lib/svg.mjs';
import { wash } from '../lib/wash.mjs';

/**
 * Draws the decorations of the bag's panels and the lights that play over them. The compass is the
 * main piece: it is built around the origin from rings and from parts repeated by around, then
 * moved to the middle of its picture as a whole. Its parts are drawn pointing straight up, at
 * negative y, and rotation alone spreads them over the circle.
 */
const { ink, paper, gold, cinnabar, celadon, mist } = T;

const shape = pen(2);
/**
 * Turns copy i by first + i * 360 / count degrees about the origin, so make must draw at the
 * distance from the origin where its part belongs. Twelve copies are 30 degrees apart.
 */
const around = (count, make, first = 0) =>
  times(count, i => `<g transform="rotate(${first + (i * 360) / count})">${make(i)}</g>\n`).join('');

/**
 * The farther range is painted before the nearer one, which is lower in height and stands further
 * down.
 */
const sheetWash = () =>
  wash(
    400,
    160,
    '.38',
    [
      [0, '#000'],
      [0.6, '#fff'],
      [0.93, '#fff'],
      [1, '#000'],
    ],
    `<circle cx="292" cy="54" r="20" fill="${cinnabar[300]}"/>`,
    mountains('far', 'bag1', 400, 108, 76, mist[300], paper[100], { len: 80 }),
    mountains('near', 'bag5', 400, 134, 46, mist[500], paper[100], { len: 110 }),
    birds(212, 44, mist[600], 0.5),
  );

/** 56 x 220: a cord with a knot, a jade ring and a tassel. */
const tassel = () =>
  svg(
    56,
    220,
    stroke('M28 4V150', ink[900], 6) +
      stroke('M28 4V150', cinnabar[400], 3) +
      shape('M28 26L47 45L28 64L9 45Z', cinnabar[500]) +
      stroke('M22 33L40 51M16 39L34 57M34 33L16 51M40 39L22 57', cinnabar[300], 1.5) +
      `<g transform="translate(28 100)">${rimmed(0, 0, 14, 'none', ink[900], 17)}${rimmed(0, 0, 14, 'none', celadon[300], 13)}</g>` +
      stroke('M15 94A14 14 0 0 1 24 86', paper[50], 2.5) +
      shape('M20 148H36C41 172 43 196 42 214H14C13 196 15 172 20 148Z', cinnabar[500]) +
      stroke('M24 156L20 211M28 156V211M32 156L36 211', cinnabar[300], 1.2) +
      shape('M21 138H35L37 153H19Z', gold[300]),
  );

const fold = () => svg(24, 16, shape('M2 2H22L12 14Z', gold[200]));

/** Three lines, whole or broken by the bits of `i`. */
const trigram = i =>
  times(3, line => {
    const y = -158 + line * 9;
    return stroke((i >> line) & 1 ? `M-18 ${y}H18` : `M-18 ${y}H-4M4 ${y}H18`, gold[400], 4.5);
  }).join('');

/** 600 x 600. The slots of the ring lie on the band at a radius of 225. */
function compass(kind) {
  // Any kind other than forge, or none at all, gets the green core.
  const [core, rim] = kind === 'forge' ? [cinnabar[600], '#2a1410'] : [celadon[500], '#14221f'];
  // Twelve letters for i from 0 to 11, set at 226, midway between the rings at 184 and 268.
  const branch = i => word('子丑寅卯辰巳午未申酉戌亥'[i], 0, -226, 34, gold[400]);
  // Larger discs come first, as later ones cover them. There is a tick every 3 degrees, with every
  // fifth one longer. The dividers start at 15 degrees, which puts them between the letters, and
  // the first sign is turned by 22.5.
  const body =
    disc(0, 0, 297, ink[900]) +
    rimmed(0, 0, 291, 'url(#lacquer)', gold[400], 4) +
    around(120, i => stroke(`M0 -286V${i % 5 ? -279 : -272}`, gold[500], 1.5)) +
    rimmed(0, 0, 268, 'none', gold[500], 1.5) +
    around(12, () => stroke('M0 -268V-184', gold[500], 1), 15) +
    around(12, branch) +
    rimmed(0, 0, 184, 'url(#core)', gold[300], 3) +
    rimmed(0, 0, 176, 'none', gold[500], 1) +
    `<g opacity=".6">${around(8, trigram, 22.5)}</g>` +
    rimmed(0, 0, 122, 'none', gold[400], 1.5, 'stroke-dasharray="2 7" opacity=".7"');
  const defs =
    lin('lacquer', [
      [0, ink[600]],
      [1, ink[800]],
    ]) +
    rad('core', [
      [0, core],
      [1, rim],
    ]);
  // Rotations need the centre at the origin, so the shift to 300, 300 is applied once, around
  // everything.
  return svg(600, 600, `<g transform="translate(300 300)">\n${body}</g>`, defs);
}

export const pictures = {
  'bag-wash': { size: [400, 160], scale: 1, draw: sheetWash },
  'bag-tassel': { size: [56, 220], draw: tassel },
  'bag-fold': { size: [24, 16], draw: fold },
  'bag-compass': { size: [600, 600], scale: 1.5, large: true, draw: compass },
};

/**
 * Each box is x, y, width and height around the origin, so -120 goes with 240 and -60 with 120.
 */
export const effects = {
  'Bag/Ani/compass': () => ({
    box: [-120, -120, 240, 240],
    idle: loop(6, rays({ size: 330 }), glow({ size: 240, beats: 2 }), motes({ w: 220, h: 220 })),
  }),

  // "play1" goes with a material on its way to the centre, "play2" is the new piece.
  'Common/Ani/ui_zhuanbeijinji/ui_zhuanbeijinji': () => ({
    box: [-60, -60, 120, 120],
    play1: [gather({ size: 260, color: 'fire' }), glow({ size: 240, color: 'fire', seconds: 0.7 }), glint({ at: 0.3 })],
    play2: [
      burst({ size: 620, seconds: 0.8 }),
      ring({ size: 640, color: 'fire', at: 0.1 }),
      sparks({ size: 560, color: 'fire', at: 0.05 }),
    ],
  }),
};
