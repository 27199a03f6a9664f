// What treasures stand on and in: the cabinet, stands, lamps, medallions, and the talent wheel.
import { item } from '../../lib/icons.mjs';
import { box, disc, mirrored, pen } from '../../lib/shapes.mjs';
import { lin, mix, notch, path, r, rad, stroke, svg, T, times } from '../../lib/svg.mjs';

const { ink, gold, cinnabar, celadon } = T;
const WOOD = ['#7a4426', '#542a18', '#2e150c'];
/**
 * A drawing that fills with url(#wood) has to pass this along in its defs, as the users of beam
 * also must.
 */
const woodDef = lin('wood', [
  [0, WOOD[0]],
  [0.45, WOOD[1]],
  [1, WOOD[2]],
]);

const shape = pen(2.5);
/**
 * Has no fill, so what lies beneath stays visible. The line is centred on the radius: 80 with a
 * width of 2.5 covers 78.75 to 81.25.
 */
const hoop = (x, y, radius, color, width, more = '') =>
  disc(x, y, radius, 'none', `stroke="${color}" stroke-width="${width}" ${more}`);
/**
 * The part is drawn around 0, 0 with negative y pointing outwards, then moved to x, y. The first
 * copy is not turned; with a count of 16 the next ones follow every 22.5 degrees.
 */
const around = (x, y, count, part) =>
  times(count, i => `<g transform="translate(${x} ${y}) rotate(${r((360 * i) / count)})">${part}</g>`).join('');

/** One compartment of the cabinet; they tile without a gap. */
function cubby() {
  const fret = 'M6 58H20V22H56V6M6 36H36V6M20 22V6';
  // Only the left side is described; mirrored supplies the right one. The fret is stroked at 8 and
  // again at 4, which leaves a dark border of 2 on either side. The post comes later and covers
  // the fret's ends at the wall.
  const side =
    path('M6 6L24 20V196L6 214Z', '#000', 'opacity=".4"') +
    stroke(fret, ink[900], 8) +
    stroke(fret, WOOD[0], 4) +
    box(0, 0, 6, 250, WOOD[1]) +
    stroke('M6 6V214', gold[600], 1.5);
  // The ledge is painted after the sides and covers the posts from 214 down. Each post is 6 wide
  // and touches the border, so two neighbours form one post of 12.
  return svg(
    232,
    250,
    box(0, 0, 232, 250, 'url(#back)') +
      path('M6 214L24 196H208L226 214Z', mix(WOOD[1], ink[900], 0.35)) +
      mirrored(232, side) +
      box(0, 0, 232, 6, WOOD[2]) +
      box(0, 214, 232, 36, 'url(#wood)') +
      stroke('M0 215H232', gold[500], 2),
    woodDef +
      rad(
        'back',
        [
          [0, '#2c3a3a'],
          [1, '#11171a'],
        ],
        0.5,
        0.45,
        0.7,
      ),
  );
}

/**
 * The picture is stretched with slices of 36. The corner ornament ends at 31, so it stays inside
 * its slice and keeps its form. One ornament turned by quarter turns serves all corners, which
 * needs the square size and the middle at 60, 60.
 */
const cabinet = () =>
  svg(
    120,
    120,
    shape('M1.5 1.5H118.5V118.5H1.5Z', WOOD[1], 3) +
      stroke('M5 5H115V115H5Z', gold[500], 1.5) +
      shape('M12 12H108V108H12Z', '#141b1d', 2) +
      around(60, 60, 4, shape('M-59 -59H-29L-35 -48H-48V-35L-59 -29Z', gold[400], 1.5)),
  );

/** A carved stand before a disc in the quality's colour. Awakened, the disc has petals and the stand is lacquered. */
function stand(quality, state) {
  const c = T.quality[quality];
  // Any state other than "awake" gives the plain stand.
  const awake = state === 'awake';
  // The petals reach from radius 76 to 100. They are painted before the disc of radius 80, which
  // hides their flat inner ends.
  const petals = awake ? around(116, 104, 16, shape('M-15 -76Q-13 -92 0 -100Q13 -92 15 -76Z', 'url(#gilt)', 1.5)) : '';
  // This is the left half up to x 116, the axis of the 232 wide picture; its mirror image meets it
  // there without a seam.
  const leg = shape(
    'M50 184Q36 198 46 208Q40 210 40 214H66Q62 202 76 198H116V184Z',
    awake ? cinnabar[700] : 'url(#wood)',
    2,
  );
  // The disc reaches down to 184, so the board at 174 is painted last and stands before its foot.
  // The halo starts to fade at 0.6 * 104 = 62, under the disc, and is gone at its own rim.
  return svg(
    232,
    250,
    disc(116, 104, 104, 'url(#halo)') +
      petals +
      disc(116, 104, 80, 'url(#disc)') +
      hoop(116, 104, 80, awake ? gold[200] : c.line, 2.5) +
      hoop(116, 104, 73, c.text, 1.5, 'opacity=".45" stroke-dasharray="1 7" stroke-linecap="round"') +
      mirrored(232, leg) +
      shape('M40 174V184Q116 208 192 184V174Z', awake ? cinnabar[600] : WOOD[2]) +
      `<ellipse cx="116" cy="174" rx="76" ry="13" fill="${awake ? cinnabar[400] : WOOD[0]}" stroke="${gold[400]}" stroke-width="2"/>\n`,
    woodDef +
      lin('gilt', [
        [0, gold[200]],
        [1, gold[500]],
      ]) +
      rad('halo', [
        [0.6, c.line, 0.45],
        [1, c.line, 0],
      ]) +
      rad('disc', [
        [0, mix(c.line, c.deep, 0.35)],
        [0.7, c.deep],
        [1, c.dark],
      ]),
  );
}

/** An oil lamp; its wick ends at 36, 40. */
const lamp = () =>
  svg(
    72,
    84,
    shape('M31 58H41L43 72Q56 74 58 81H14Q16 74 29 72Z', 'url(#bronze)') +
      shape('M6 44H66Q60 64 36 64Q12 64 6 44Z', 'url(#bronze)') +
      `<ellipse cx="36" cy="44" rx="30" ry="6" fill="${ink[700]}" stroke="${gold[300]}" stroke-width="2"/>\n` +
      stroke('M36 45V37', T.paper[200], 3),
    lin('bronze', [
      [0, gold[300]],
      [1, gold[600]],
    ]),
  );

/** A disc that hangs on a knotted cord, with a tassel. */
function medallion(state) {
  const [cord, rim, face] = state === 'on' ? [cinnabar[400], gold[300], celadon[400]] : [ink[500], ink[400], ink[600]];
  // The cord starts and ends at radius 50. The disc and its rim are painted later and cover those
  // ends, so the loops seem to come from behind.
  const loops = around(70, 66, 4, stroke('M0 -50Q-16 -66 0 -64Q16 -66 0 -50', cord, 4));
  return svg(
    140,
    140,
    loops +
      shape('M64 116H76L82 138H58Z', cord, 1.5) +
      disc(70, 66, 53, 'url(#face)', `stroke="${ink[900]}" stroke-width="3"`) +
      hoop(70, 66, 50, rim, 3) +
      around(70, 66, 12, disc(0, -43, 1.6, rim)),
    rad('face', [
      [0, face],
      [1, mix(face, ink[900], 0.7)],
    ]),
  );
}

/**
 * Nothing changes along its length, so pieces of any width join up and the middle can be
 * stretched. The two lines lie just inside the 16 units of height.
 */
const beam = w =>
  box(0, 0, w, 16, 'url(#wood)') + stroke(`M0 1H${w}`, gold[500], 2) + stroke(`M0 15H${w}`, ink[900], 2);

/** A bell on its piece of the beam: gilt once it rings, green with age before. */
function bell(state) {
  const isOn = state === 'on';
  // The gradient runs from top to foot; line colours the ornaments, the studs and the edge of the
  // boss.
  const [top, foot, line] = isOn ? ['#f3d68c', '#8a5f22', gold[200]] : ['#56645b', '#272d2a', '#7d8a7f'];
  const body = 'M44 40Q82 30 120 40L140 136Q82 118 24 136Z';
  // Pairs at 46, 58 and 106, 118 lie evenly about the bell's axis at 82.
  const studs = [46, 106].flatMap(x => times(2, k => disc(x + k * 12, 56, 3, line)));
  // The straps run from the underside of the beam at 16 to the crown at 40, and the body is
  // painted over their ends. Only a ringing bell gets the light, which has to lie behind
  // everything.
  return svg(
    164,
    148,
    (isOn ? disc(82, 84, 80, 'url(#light)') : '') +
      beam(164) +
      stroke('M66 16V40M98 16V40', cinnabar[isOn ? 400 : 600], 5) +
      shape(body, 'url(#bell)', 3) +
      stroke('M41 62Q82 52 123 62M30 122Q82 104 134 122', line, 2, 'opacity=".8"') +
      studs.join('') +
      disc(82, 88, 33, isOn ? celadon[500] : ink[800], `stroke="${line}" stroke-width="2"`),
    woodDef +
      lin('bell', [
        [0, top],
        [1, foot],
      ]) +
      rad('light', [
        [0.3, gold[300], 0.55],
        [1, gold[300], 0],
      ]),
  );
}

/** An astrolabe with six seats, 235 from its middle. */
function wheel() {
  // Seats count clockwise from the top: 0 is at 340, 105 and 1 at 543.5, 222.5. The radius of 235
  // is repeated in the ring and the arrowheads below and has to match them.
  const seat = i => [340 + 235 * Math.sin((i * Math.PI) / 3), 340 - 235 * Math.cos((i * Math.PI) / 3)].map(r).join(' ');
  // Two triangles, through seats 0, 2, 4 and 1, 3, 5, make the six-pointed star.
  const star = times(2, k => `M${seat(k)}L${seat(k + 2)}L${seat(k + 4)}Z`).join('');
  // Each arrowhead is first turned about its own place on the ring, so that it points clockwise,
  // and then moved by 30 degrees to lie midway between two seats. The dark disc comes after the
  // star and the petals and hides what runs into the middle.
  return svg(
    680,
    680,
    disc(340, 340, 330, 'url(#plate)', `stroke="${ink[900]}" stroke-width="6"`) +
      hoop(340, 340, 324, gold[400], 5) +
      hoop(340, 340, 300, gold[500], 1.5) +
      around(340, 340, 72, stroke('M0 -302V-316', gold[500], 2)) +
      hoop(340, 340, 235, gold[400], 3) +
      stroke(star, gold[500], 1.5, 'opacity=".7"') +
      around(
        340,
        340,
        6,
        `<g transform="rotate(30) rotate(-90 0 -235)">${shape('M-9 -244L0 -226L9 -244L0 -238Z', gold[300], 0)}</g>`,
      ) +
      around(340, 340, 16, shape('M-20 -96Q-17 -116 0 -128Q17 -116 20 -96Z', celadon[500], 1.5)) +
      disc(340, 340, 102, ink[800]) +
      hoop(340, 340, 102, gold[400], 4) +
      hoop(340, 340, 93, gold[600], 1.5),
    rad('plate', [
      [0, celadon[500]],
      [0.6, celadon[600]],
      [1, celadon[700]],
    ]),
  );
}

const nameplate = () =>
  svg(176, 32, shape(notch(1, 1, 174, 30, 6), ink[900], 1) + stroke(notch(2.5, 2.5, 171, 27, 6), gold[500], 1.5));

/**
 * Without a fill the middle stays open. The lines stay within 5 units of the border, well inside
 * the slices of 12, so stretching leaves their width alone.
 */
const frame = () => svg(48, 48, stroke('M2 2H46V46H2Z', ink[900], 5) + stroke('M3 3H45V45H3Z', gold[400], 2.5));

/**
 * Quality is converted to a number for item, while stand uses it only as a key and takes it as it
 * comes. The sliced pictures keep their corners or ends and stretch in between.
 */
export const pictures = {
  /** An item's picture, sharp enough to be shown large. */
  curio: { size: [104, 104], scale: 2.4, sheet: 'curio', draw: (name, quality) => item({ name, quality: +quality }) },
  'treasure-cubby': { size: [232, 250], scale: 1.5, draw: cubby },
  'treasure-cabinet': { size: [120, 120], slice: [36, 36, 36, 36], draw: cabinet },
  'treasure-frame': { size: [48, 48], slice: [12, 12, 12, 12], draw: frame },
  'treasure-stand': { size: [232, 250], scale: 1.5, draw: stand },
  'treasure-nameplate': { size: [176, 32], draw: nameplate },
  'treasure-lamp': { size: [72, 84], draw: lamp },
  'treasure-medallion': { size: [140, 140], scale: 1.5, draw: medallion },
  'treasure-bell': { size: [164, 148], scale: 1.5, draw: bell },
  'treasure-beam': { size: [120, 16], slice: [0, 20, 0, 20], draw: () => svg(120, 16, beam(120), woodDef) },
  'treasure-wheel': { size: [680, 680], scale: 1, draw: wheel },
};
