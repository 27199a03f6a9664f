// The world map: one hand scroll in blue and green, a vignette for each region, and the clouds over locked ones.
import {
  bamboo,
  banner,
  birds,
  boat,
  canvas,
  cloud,
  crag,
  gate,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  tree,
} from '../../lib/scenery.mjs';
import { lettered, word } from '../../lib/shapes.mjs';
import { lin, notch, path, r, rad, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { table } from '../../lib/tables.mjs';
import { ellipse, reeds, rock, willowTree } from '../travel/lands.mjs';
import * as p from './props.mjs';

const { at } = p;
const { ink, gold, paper, cinnabar } = T;
const { dawn, dusk, dream, night, snow, spring } = MOOD;
const WIDTH = 2600;
/**
 * Shared by the cloth, the far hills and the last stop of the peak tints, so that fading parts
 * pass into the background without a visible seam.
 */
const SILK = '#e6d6ac';
const WATER = '#8fb8b4';
/**
 * Runs from -20 to 2620, past both edges of the cloth, so the ends of the stroke do not show.
 * Stroked several times in scroll; isDry holds a rough copy of its course and has to follow if the
 * river moves.
 */
const RIVER =
  'M-20 690Q240 640 380 790Q470 880 620 900T860 1030Q1000 1130 1130 1020T1330 700Q1420 600 1620 740T2060 920Q2300 980 2620 940';

/** A peak in mineral colours that fades into the silk at its foot. */
function peak(x, y, w, h, fill = 'url(#jade)') {
  // Seeded by position, so a peak keeps its outline from one drawing to the next, and moving it
  // gives it another.
  const R = rng(`peak${x}${y}`);
  // The summit strays up to 12% of the width from the middle. The shoulders balance each other: a
  // left one at 0.42 of the height puts the right one at 1.1 - 0.42 = 0.68.
  const [top, side] = [x + R.in(-0.12, 0.12) * w, R.in(0.42, 0.62)];
  // From the left foot over shoulder, summit and shoulder to the right foot. The path is left
  // open: the fill closes it along the base, but no outline is drawn there.
  const d = `M${r(x - w / 2)} ${y}Q${r(x - w * 0.36)} ${r(y - h * side)} ${r(x - w * 0.24)} ${r(y - h * side)}Q${r(top - w * 0.14)} ${r(y - h)} ${r(top)} ${r(y - h)}Q${r(top + w * 0.13)} ${r(y - h)} ${r(x + w * 0.22)} ${r(y - h * (1.1 - side))}Q${r(x + w * 0.36)} ${r(y - h * (1.1 - side))} ${r(x + w / 2)} ${y}`;
  const folds = `M${r(top)} ${r(y - h * 0.9)}q${r(-w * 0.02)} ${r(h * 0.3)} ${r(-w * 0.13)} ${r(h * 0.55)}M${r(x + w * 0.2)} ${r(y - h * (1.08 - side))}q${r(-w * 0.02)} ${r(h * 0.2)} ${r(-w * 0.08)} ${r(h * 0.34)}`;
  return path(d, fill, 'stroke="url(#outline)" stroke-width="2"') + stroke(folds, ink[700], 1.4, 'opacity=".3"');
}
/**
 * Opaque down to the middle, then thinning to nothing at the foot, which is what lets a peak stand
 * on any ground without a hard base line.
 */
const tint = (id, top, middle) =>
  lin(id, [
    [0, top],
    [0.5, middle],
    [0.85, '#c9b67e', 0.8],
    [1, SILK, 0],
  ]);
/**
 * The ids are the names that peaks and wilderness use as fills. A picture that draws peaks has to
 * include these definitions, outline too, or the references find nothing.
 */
const PEAK_DEFS =
  tint('jade', '#2f6f6a', '#79a583') +
  tint('azure', '#2f5f86', '#6a9c98') +
  tint('ice', '#ffffff', '#b9cad2') +
  tint('rust', '#a8482a', '#d49a5a') +
  tint('sand', '#b8863b', '#dcbc78') +
  tint('gloom', '#25304a', '#4f6f6a') +
  lin('outline', [
    [0, ink[700], 0.7],
    [0.8, ink[700], 0],
  ]);

/**
 * Triples of x, width and height on a common base line at 190; a later peak covers an earlier one.
 */
const peaks = (fill, ...all) => all.map(([x, w, h]) => peak(x, 190, w, h, `url(#${fill})`)).join('');
const lake = (color = WATER) => ellipse(170, 200, 160, 40, color) + ripples(30, 310, 180, 226, '#ffffff', 'lake', 9);

/** By map id: the colour of its ground, and what it is known by. */
const REGIONS = {
  1: [
    '#a9bb84',
    () =>
      peaks('jade', [110, 200, 170], [230, 190, 120]) +
      pagoda(112, 92, 38, spring, { floors: 3 }) +
      hall(180, 190, 116, dawn, { floors: 2 }) +
      hall(80, 200, 74, dawn) +
      at(280, 206, 0.9, p.blossom()),
  ],
  2: [
    '#b4c4a4',
    () =>
      lake() +
      willowTree(84, 196, 0.36, '#4a3d30', '#6f9460') +
      hall(190, 168, 104, dawn) +
      banner(250, 186, 120, T.celadon[500], '渡') +
      boat(140, 206, 0.6, dawn.near),
  ],
  3: [
    '#b8a988',
    () =>
      pagoda(250, 150, 60, dusk) +
      hall(90, 146, 90, dusk, { floors: 2 }) +
      path(
        `M26 212V162${times(12, () => 'h12v8h12v-8').join('')}V212Z`,
        '#948d78',
        `stroke="${ink[600]}" stroke-width="2"`,
      ) +
      hall(170, 150, 120, dusk, { floors: 2 }) +
      path('M152 212v-20a18 18 0 0 1 36 0v20Z', ink[800]),
  ],
  4: [
    '#b9c7c0',
    () =>
      peaks('azure', [80, 150, 150], [180, 190, 186], [276, 120, 120]) +
      crag(190, 130, 130, 80, dawn, 0.3) +
      hall(190, 116, 80, dawn, { floors: 2 }) +
      cloud(90, 182, 0.6, paper[50]) +
      cloud(256, 198, 0.6, paper[50]) +
      at(290, 36, 0.7, p.kite()),
  ],
  11: [
    '#8fb884',
    () =>
      peaks('jade', [170, 280, 130]) +
      at(170, 196, 0.36, bamboo(-300, 300, 0, 400, '#6fa070', 13)) +
      hall(170, 196, 100, { ...spring, wall: '#5f7f6f' }) +
      at(170, 214, 0.36, bamboo(-300, -190, 0, 380, '#35624a', 3) + bamboo(200, 300, 0, 340, '#35624a', 3)),
  ],
  12: [
    '#c4ccb0',
    () =>
      lake() +
      [
        [70, 164, 0.9],
        [270, 168, 1],
        [130, 158, 1.25],
        [206, 162, 1.05],
      ]
        .map(([x, y, k]) => at(x, y, k, p.townHouse()))
        .join('') +
      at(170, 204, 0.9, p.arch()),
  ],
  13: [
    '#d9a868',
    () =>
      peaks('rust', [100, 190, 150], [230, 200, 176]) +
      tree(98, 206, 0.45, '#3a2620', '#c9402a', 4) +
      tree(246, 206, 0.46, '#3a2620', '#e0693f', 7) +
      at(172, 204, 0.95, p.pavilion(dream.roof)),
  ],
  14: [
    '#dcc890',
    () =>
      peaks('azure', [250, 160, 130]) +
      lake('#6f9ea6') +
      ellipse(110, 186, 96, 22, '#dcc890') +
      gate(116, 188, 150, { ...dawn, wall: '#4f6f7a' }) +
      rock(280, 206, 0.6, '#858a76') +
      boat(220, 206, 0.45, dawn.near),
  ],
  15: [
    '#eef1f0',
    () =>
      peaks('ice', [84, 160, 150], [180, 200, 188], [270, 130, 130]) +
      stroke('M30 196Q100 170 170 196T312 186', '#8b949a', 22) +
      hall(206, 178, 90, snow, { floors: 2 }) +
      at(96, 204, 0.85, p.beacon()),
  ],
  16: [
    '#dcc07e',
    () =>
      peaks('sand', [110, 220, 110], [230, 210, 140]) +
      cloud(100, 70, 0.5, paper[50]) +
      at(176, 178, 0.8, p.tent()) +
      at(96, 206, 1.1, p.tent()) +
      at(240, 208, 0.95, p.camel()),
  ],
  17: [
    '#6f9478',
    () =>
      peaks('gloom', [76, 150, 180], [264, 150, 170]) +
      hall(170, 194, 104, { ...night, roof: '#2f5546' }, { floors: 2 }) +
      [
        [130, 60],
        [206, 44],
        [62, 150],
        [286, 130],
      ]
        .map(([x, y]) => at(x, y, 0.9, p.moth()))
        .join(''),
  ],
  18: [
    '#7f8f9c',
    () =>
      ellipse(256, 60, 34, 34, '#fdf3dc') +
      peaks('gloom', [110, 210, 120]) +
      lake('#4f6a80') +
      hall(130, 166, 100, night, { lit: false }) +
      reeds(64, 206, 7, '#33443a') +
      boat(226, 194, 0.9, ink[800]),
  ],
  19: [
    '#c9b4b8',
    () =>
      ellipse(170, 90, 76, 76, '#e26a4c', 0.85) +
      crag(170, 160, 290, 90, dream, 0.35) +
      at(104, 162, 0.8, p.stall('#6f8fc9')) +
      at(196, 164, 0.9, p.stall()) +
      at(280, 162, 0.6, p.stele()) +
      lantern(44, 130, 0.6) +
      cloud(80, 214, 0.55, paper[50]) +
      cloud(266, 216, 0.55, paper[50]),
  ],
};

/**
 * The soil goes first, as an ellipse that is solid to 0.6 of its radius and then fades, so the
 * region has no edge on the map. The lamp gradient is supplied for the lanterns, moths and beacon
 * in the vignettes.
 */
function region(id = 1) {
  const [soil, draw] = REGIONS[id];
  return svg(
    340,
    260,
    ellipse(170, 200, 170, 58, 'url(#soil)') + draw(),
    PEAK_DEFS +
      lampDef(dusk) +
      rad('soil', [
        [0.6, soil],
        [1, soil, 0],
      ]),
  );
}

/** Ranges and copses wherever there is no region. */
function wilderness(places) {
  // A fixed seed keeps the map the same at each drawing. All 230 spots are drawn before any is
  // dropped, so a new region leaves the spots alone but can change the size and colour of those
  // that remain.
  const R = rng('wilds');
  // Keeps 215 clear to either side of a place, 190 above and 220 below; a region reaches 170
  // sideways, so 45 remain between. A spot need be outside on just one axis.
  const isFree = ([x, y]) =>
    places.every(place => Math.abs(x - place.x) > 215 || y < place.y - 190 || y > place.y + 220);
  // Treats the river as four level stretches with 110 kept clear on both sides. At x 1000 the
  // level is 1020, so y 900 is 120 away and dry, while y 930 is 90 away and dropped.
  const isDry = ([x, y]) => Math.abs(y - (x < 800 ? 760 : x < 1250 ? 1020 : x < 1700 ? 720 : 920)) > 110;
  // Sorted by y after the filter, so that what stands lower on the map, and so nearer, covers what
  // is behind it.
  return times(230, () => [r(R.in(80, WIDTH - 80)), r(R.in(200, 1400))])
    .filter(spot => isFree(spot) && isDry(spot))
    .sort((a, b) => a[1] - b[1])
    .map(([x, y], i) => {
      // One spot in three becomes a copse of three small pines, the middle one 8 lower.
      if (i % 3 === 2) return times(3, k => pine(x + k * 20 - 20, y + (k % 2) * 8, 0.2, '#4d6f5a', x + k)).join('');
      // Snow peaks fill the upper stretch between x 1450 and 2050. Elsewhere jade is listed twice,
      // which makes it twice as likely as azure.
      const fill = x > 1450 && x < 2050 && y < 420 ? 'ice' : R.pick(['jade', 'jade', 'azure']);
      return `<g opacity=".62">${peak(x, y, R.in(130, 210), R.in(60, y > 1200 ? 170 : 110), `url(#${fill})`)}</g>`;
    })
    .join('');
}

function scroll() {
  // Rows with a MapType are left out. The rest need an entry in REGIONS under their MapID, since
  // the washes below read its colour and would throw without one.
  const places = table('world_map')
    .filter(row => !row.MapType)
    .map(({ MapID, Position }) => {
      const [x, y] = Position.split(',').map(Number);
      // Turns the corner of a region's picture into its anchor: 170 is half its width, 190 the
      // base line of its peaks. A Position of '100,200' becomes 270, 390.
      return { id: MapID, x: x + 170, y: y + 190 };
    });
  // Links the places in the order of the table. The control point is the midpoint moved by 60 and
  // 40, which bends the line: from 100, 100 to 300, 200 it lies at 260, 190.
  const route = places
    .map(({ x, y }, i) =>
      i ? `Q${(x + places[i - 1].x) / 2 + 60} ${(y + places[i - 1].y) / 2 + 40} ${x} ${y}` : `M${x} ${y}`,
    )
    .join('');
  // The rollers run from -145 to 1479, the same 1624 as the cloth and the picture's height.
  const roller = x => path(`M${x} -145h36v1624h-36Z`, 'url(#roller)');
  // The order of the parts is the order of painting: cloth, hills, washes, river, wild peaks,
  // route, boats, title, and the rollers last to cover the cloth's ends. The washes share one
  // picture, so their gradient ids carry the map id; a common id would give them all one colour.
  const { body, defs } = join(
    {
      defs:
        PEAK_DEFS +
        lin(
          'roller',
          [
            [0, '#2c1a12'],
            [0.4, '#8a5634'],
            [1, '#2c1a12'],
          ],
          'h',
        ) +
        lin('silk', [
          [0, '#c9cdb4'],
          [0.2, '#eee0ba'],
          [0.7, SILK],
          [1, '#cdb985'],
        ]),
    },
    path(`M0 -145H${WIDTH}V1479H0Z`, 'url(#silk)'),
    mountains('far', 'scroll', WIDTH, 200, 240, '#8fa9a4', SILK, { len: 210 }),
    ...places.map(({ id, x, y }) => ({
      body: ellipse(x, y, 330, 220, `url(#wash${id})`),
      defs: rad(`wash${id}`, [
        [0, REGIONS[id][0], 0.75],
        [1, REGIONS[id][0], 0],
      ]),
    })),
    stroke(RIVER, '#f3ead0', 84) +
      stroke(RIVER, WATER, 68) +
      stroke(RIVER, '#b4d2cb', 30) +
      stroke(RIVER, '#ffffff', 2, 'stroke-dasharray="40 70" opacity=".7"'),
    wilderness(places),
    stroke(route, paper[50], 11, 'opacity=".55"') + stroke(route, cinnabar[500], 5, 'stroke-dasharray="2 15"'),
    boat(200, 684, 0.4, dawn.near) +
      boat(1930, 872, 0.4, dawn.near) +
      birds(1040, 250, ink[600]) +
      birds(2000, 200, ink[600], 0.8),
    lettered('神州行旅图', { size: 46, x: 1190, y: 330, vertical: true }, ink[700]),
    path(notch(1228, 380, 36, 36, 3), cinnabar[500]) + word('游', 1246, 398, 26, paper[100]),
    stroke(`M44 -145V1479M${WIDTH - 44} -145V1479`, gold[500], 14) + roller(0) + roller(WIDTH - 36),
  );
  return canvas(WIDTH, body, defs);
}

/**
 * The seed moves each puff up or down by at most 10, so banks differ slightly while their outline
 * still covers a region.
 */
function bank(seed = 'a') {
  const R = rng(`bank${seed}`);
  // The first three are the greyer ones at the back; the split at index 3 below depends on this
  // order.
  const puffs = [
    [220, 70, 1.15],
    [130, 116, 0.95],
    [312, 120, 0.95],
    [220, 150, 1.3],
    [128, 200, 0.95],
    [314, 204, 0.95],
  ];
  return svg(
    440,
    290,
    ellipse(220, 140, 220, 140, 'url(#mist)') +
      puffs.map(([x, y, k], i) => cloud(x, r(y + R.in(-10, 10)), k, i < 3 ? '#ece8dc' : paper[50], 0.96)).join(''),
    rad('mist', [
      [0.55, '#f1ecdd', 0.92],
      [1, '#f1ecdd', 0],
    ]),
  );
}

/**
 * The scroll's height of 1624 is the 145 above zero plus the 1479 below it, so it changes with the
 * cloth and the rollers.
 */
export const pictures = {
  'world-scroll': { size: [WIDTH, 1624], scale: 0.75, large: true, draw: scroll },
  'world-region': { size: [340, 260], scale: 1.25, draw: region },
  'world-cloud': { size: [440, 290], scale: 1, draw: bank },
  'world-wisp': { size: [360, 110], scale: 1, draw: () => svg(360, 110, cloud(182, 66, 1.35, paper[50], 1)) },
};
