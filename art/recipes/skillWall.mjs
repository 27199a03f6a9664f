// The cave wall behind the skill trees: the stances of a school, carved by whoever was here first.
import { join, lampDef, lantern, MOOD } from '../lib/scenery.mjs';
import { lettered } from '../lib/shapes.mjs';
import { lin, path, r, rad, rng, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold } = T;
/**
 * The places of the lamps serve three times: for the glow and the cord in `wall`, and for the
 * lanterns that `draw` hangs over them. The cord stops 30 above the given y, where the lantern
 * takes over.
 */
const LAMPS = [
  [46, 452],
  [704, 474],
];
const STONE = { light: '#4a6062', mid: '#2f4246', deep: '#1a2629' };

/** Stances in a box of 100 x 150: the head, the strokes of the body from thick to thin, and the sword. */
const STANCES = [
  {
    head: [44, 24],
    body: [
      'M46 40Q50 64 48 84',
      'M48 84Q30 96 8 140',
      'M48 84Q74 92 80 138',
      'M47 48Q66 54 80 46',
      'M47 48Q26 58 16 78',
    ],
    sword: 'M80 46L128 30',
  },
  {
    head: [52, 20],
    body: [
      'M52 36Q54 60 50 82',
      'M50 82Q48 112 52 144',
      'M50 82Q74 82 72 110',
      'M52 44Q68 30 74 8',
      'M52 46Q34 58 18 54',
    ],
    sword: 'M74 8L66 -38',
  },
  {
    head: [50, 34],
    body: [
      'M50 50Q50 70 50 92',
      'M50 92Q22 92 18 142',
      'M50 92Q78 92 82 142',
      'M50 58Q26 62 4 56',
      'M50 58Q74 62 96 56',
    ],
  },
  {
    head: [30, 44],
    body: [
      'M34 58Q50 70 58 88',
      'M58 88Q44 112 20 140',
      'M58 88Q88 100 112 140',
      'M38 62Q22 78 2 82',
      'M38 62Q60 50 76 30',
    ],
    sword: 'M2 82L-44 96',
  },
  {
    head: [58, 12],
    body: [
      'M56 28Q48 46 44 66',
      'M44 66Q22 70 4 92',
      'M44 66Q62 84 46 110',
      'M55 34Q76 40 92 28',
      'M55 34Q38 26 22 34',
    ],
    sword: 'M92 28L132 2',
  },
  {
    head: [48, 26],
    body: [
      'M48 42Q46 64 50 86',
      'M50 86Q36 112 30 144',
      'M50 86Q66 112 72 144',
      'M48 50Q66 62 60 78',
      'M48 50Q30 62 44 76',
    ],
    sword: 'M52 78L52 132',
  },
  {
    head: [50, 44],
    body: ['M50 60V104', 'M50 108Q10 104 8 128', 'M50 108Q90 104 92 128', 'M50 66Q24 80 38 106', 'M50 66Q76 80 62 106'],
  },
];

/** A groove: its shadow above, and the light that its lower edge catches. */
const carved = draw =>
  `<g transform="translate(0 -2.5)" opacity=".7">${draw(ink[900])}</g>\n` +
  `<g transform="translate(0 2)" opacity=".34">${draw(paper[200])}</g>\n` +
  `<g opacity=".85">${draw(STONE.deep)}</g>\n`;

/**
 * Returns a function of the colour instead of a drawing, because `carved` paints the same figure
 * three times, as shadow, light and groove.
 */
function stance({ head: [x, y], body, sword }) {
  const limb = (d, width, color) => stroke(d, color, width);
  // The widths go by position: the trunk 15, two legs 12, two arms 9. A stance therefore needs its
  // strokes in that order and no more than five, since a sixth would have no width. The sword may
  // be left out.
  return color =>
    `<ellipse cx="${x}" cy="${y}" rx="10" ry="12" fill="${color}"/>\n` +
    body.map((d, i) => limb(d, [15, 12, 12, 9, 9][i], color)).join('') +
    (sword ? limb(sword, 4, color) : '');
}

/**
 * Place and stance are paired by index. A place without a stance would fail in `stance`, which
 * takes its argument apart at once. The place is the top left corner of the box, which grows from
 * 100 x 150 to 112 x 168.
 */
const figures = [
  [80, 168],
  [572, 176],
  [76, 630],
  [572, 622],
  [72, 846],
  [576, 844],
  [386, 1034],
].map(([x, y], i) => `<g transform="translate(${x} ${y}) scale(1.12)">${carved(stance(STANCES[i]))}</g>\n`);

/** The slab's edge has broken off in places. */
function slab() {
  // `wall` calls `slab` twice, for the face and for its light edge, and the two outlines must
  // match. Starting the generator afresh from the same seed in each call ensures that; one shared
  // generator would give two different shapes.
  const chance = rng('skillWall');
  const side = (x0, y0, x1, y1, count) =>
    times(count, i => {
      // `t` stays below 1, because the end of a side is the first point of the next one.
      const t = i / count;
      return `${r(x0 + (x1 - x0) * t + chance.in(-9, 9))} ${r(y0 + (y1 - y0) * t + chance.in(-9, 9))}`;
    });
  const corners = [
    [34, 104],
    [716, 92],
    [728, 1322],
    [20, 1336],
  ];
  // Top and bottom get 8 points, the long sides 15, so the breaks are about equally far apart:
  // some 85 units across and 82 down. The remainder by 4 leads the last side back to the first
  // corner.
  const points = corners.flatMap(([x, y], i) => side(x, y, ...corners[(i + 1) % 4], i % 2 ? 15 : 8));
  return `M${points.join('L')}Z`;
}

function cracks() {
  const chance = rng('cracks');
  return times(26, () => {
    const [x, y] = [chance.in(0, 750), chance.in(0, 1624)];
    // A step may lean left or right but goes down by at least 8, so a crack of three steps falls
    // between 24 and 138 units. Each call draws new random numbers, so an added call would change
    // all the cracks after it.
    const step = () => `l${r(chance.in(-34, 34))} ${r(chance.in(8, 46))}`;
    return stroke(`M${r(x)} ${r(y)}${step()}${step()}${step()}`, ink[900], 2, 'opacity=".35"');
  }).join('');
}

/**
 * The glow of the lamps comes last so that it warms the slab, the figures and the title alike. The
 * light edge is the slab's own outline moved down by 5.
 */
const wall = () => ({
  defs:
    lin('rock', [
      [0, '#0d1416'],
      [0.5, '#1c2a2d'],
      [1, '#0b1113'],
    ]) +
    lin('slab', [
      [0, STONE.light],
      [0.5, STONE.mid],
      [0.9, STONE.deep],
    ]) +
    rad('glow', [
      [0, '#ffc766', 0.42],
      [0.45, '#d98a3c', 0.14],
      [1, '#d98a3c', 0],
    ]),
  body:
    path('M0 0H750V1624H0Z', 'url(#rock)') +
    path(slab(), 'url(#slab)', `stroke="${ink[900]}" stroke-width="6" stroke-linejoin="round"`) +
    stroke(slab(), '#7f9694', 2, 'opacity=".55" transform="translate(0 5)"') +
    cracks() +
    figures.join('') +
    carved(color => lettered('百家武学', { size: 42, x: 375, y: 146, gap: 14 }, color)) +
    LAMPS.map(
      ([x, y]) =>
        `<ellipse cx="${x}" cy="${y}" rx="300" ry="430" fill="url(#glow)"/>\n` +
        stroke(`M${x} 0V${y - 30}`, gold[500], 2),
    ).join(''),
});

export const pictures = {
  // Unlike other scenes it hangs from the top of the screen, as the tree does.
  'scene/skill-wall': {
    size: [750, 1624],
    scale: 1,
    large: true,
    draw() {
      // This picture is put together without `scene`, so it must bring `lampDef` for the lanterns
      // itself. They follow the wall in order to hang in front of it.
      const { body, defs } = join({ defs: lampDef(MOOD.night) }, wall(), ...LAMPS.map(([x, y]) => lantern(x, y, 1.5)));
      return svg(750, 1624, body, defs);
    },
  },
};
