// Pictures of the auction: the hall with its stage and bidders, and the gavel.
import { lampDef, lantern, lattice, MOOD } from '../lib/scenery.mjs';
import { pen, word } from '../lib/shapes.mjs';
import { lin, mix, path, stroke, svg, T, times } from '../lib/svg.mjs';
import { fadedFoot } from '../lib/wash.mjs';

/**
 * Paints the auction hall and its gavel from small pieces drawn around their own origins, which
 * moved puts into place. The vase and the curtain are filled by the ids glaze and silk, which
 * auctionHall defines, so they need its defs around them. The gavel uses plain colours and can
 * therefore also stand alone in a picture of its own.
 */
const { ink, paper, gold, cinnabar, celadon } = T;

const shape = pen(2);
const moved = (transform, body) => `<g transform="${transform}">\n${body}</g>\n`;

/** Centred on the origin, about 160 wide. */
const gavel = () =>
  shape('M-62 52H18L24 70H-68Z', '#6b4326', 3) +
  stroke('M-60 58H16', gold[400], 2) +
  moved(
    'translate(-22 -8) rotate(24)',
    shape('M0 -6H98Q106 0 98 6H0Z', '#8a5a32', 3) +
      shape('M-21 -40H21V40H-21Z', cinnabar[500], 3) +
      shape('M-24 -44H24V-30H-24ZM-24 30H24V44H-24Z', gold[300], 3),
  );

/** Stands on the origin. */
const vase = () =>
  shape(
    'M-20 -128H20Q10 -116 12 -100Q52 -84 44 -46Q38 -18 22 0H-22Q-38 -18 -44 -46Q-52 -84 -12 -100Q-10 -116 -20 -128Z',
    'url(#glaze)',
  ) +
  stroke('M-34 -84Q0 -74 34 -84M-30 -14Q0 -6 30 -14', gold[300], 2.5) +
  word('宝', 0, -46, 40, paper[50]);

/**
 * Drawn for the left side. Its straight edge at x = 120 is hidden by the pillar, which is painted
 * afterwards from 104 to 128.
 */
const curtain = () =>
  shape('M120 0H280Q262 130 168 206Q182 270 172 340H120Z', 'url(#silk)') +
  stroke('M160 0Q168 120 150 204M204 0Q204 120 158 204M244 0Q236 120 164 204M146 216V338', cinnabar[600], 3) +
  shape('M120 198L172 202V214L120 216Z', gold[400]);

/** Seen from behind; with a number, the bidder holds up a paddle. */
function bidder(x, y, number) {
  // Put together even for bidders without a number, so the fallback to an empty text keeps
  // undefined from reaching word. The result is then dropped below.
  const paddle =
    stroke('M26 22L46 -34', ink[900], 11) +
    stroke('M46 -34L52 -62', '#8a5a32', 4) +
    `<circle cx="56" cy="-80" r="21" fill="${paper[100]}" stroke="${ink[900]}" stroke-width="2"/>\n` +
    word(number ?? '', 56, -80, 26, cinnabar[500]);
  const body = path(
    'M-44 120Q-46 16 -12 10A20 22 0 0 1 -7 -29A8 9 0 1 1 7 -29A20 22 0 0 1 12 10Q46 16 44 120Z',
    ink[900],
  );
  // The body follows the paddle and covers the lower end of the raised arm.
  return moved(`translate(${x} ${y})`, (number ? paddle : '') + body);
}

function auctionHall() {
  const mood = MOOD.dusk;
  const wall = mix(mood.wall, ink[900], 0.7);
  // The index of a colour is its stop, so this works for exactly two colours, at 0 and 1.
  const fade = (id, colors) =>
    lin(
      id,
      colors.map((color, i) => [i, color]),
      'h',
    );
  // The left wall, built once; scale(-1 1) with a shift of 750 mirrors it, so the pillar at 104
  // reappears with its outer edge at 646.
  const side =
    times(2, row => lattice(8, 110 + row * 112, 92, 104, mix(mood.lamp, wall, 0.5), wall)).join('') +
    curtain() +
    shape('M104 0H128V344H104Z', mood.wall) +
    lantern(206, 120, 0.6);
  // The first part carries nothing but defs, and the rest are painted in order, ending with the
  // bidders in front. The table's top is at 262, where the vase stands. The gavel's lowest point
  // is 70 * 0.34 = 23.8 below 238, which rests it on the same line.
  return fadedFoot(
    750,
    480,
    0.8,
    {
      defs: lampDef(mood) + fade('silk', [cinnabar[600], cinnabar[400]]) + fade('glaze', [celadon[300], celadon[500]]),
    },
    path('M0 0H750V480H0Z', wall),
    `<circle cx="375" cy="196" r="104" fill="${mood.sky[3]}" stroke="${gold[500]}" stroke-width="5"/>\n`,
    '<ellipse cx="375" cy="210" rx="260" ry="200" fill="url(#lamp)" opacity=".6"/>\n',
    shape('M0 330H750V480H0Z', mix(wall, ink[900], 0.4)) + stroke('M0 331H750', gold[500], 2),
    side + moved('translate(750 0) scale(-1 1)', side),
    shape('M272 272H478V334H272Z', cinnabar[600]) + shape('M256 262H494L486 278H264Z', '#6b4326'),
    stroke('M284 288H466V324H284Z', gold[400], 1.5) + word('价高者得', 375, 306, 26, gold[200]),
    moved('translate(375 262)', vase()),
    moved('translate(466 238) scale(.34)', gavel()),
    bidder(50, 330, '叁') + bidder(160, 340) + bidder(470, 366) + bidder(550, 338, '柒') + bidder(690, 326),
  );
}

/**
 * The gavel reaches further to the left and below than its origin suggests, hence the shift to 88,
 * 80 instead of the exact middle.
 */
export const pictures = {
  'auction-hall': { size: [750, 480], scale: 1.25, large: true, draw: auctionHall },
  'auction-gavel': { size: [170, 170], scale: 1.5, draw: () => svg(170, 170, moved('translate(88 80)', gavel())) },
};
