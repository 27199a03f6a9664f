// The smithy, the star altar, the chimes and the jade furnace.
import { flame, glint, glow, loop, motes, sparks, sweep } from '../lib/effects.mjs';
import { lettering } from '../lib/effects/drawings.mjs';
import { cloud, fog, join, lampDef, MOOD, mountains, pine, room, scene } from '../lib/scenery.mjs';
import { box, disc, mirrored, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, placed, rad, rng, sizeOf, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;

/**
 * Gives ready-made attributes that callers paste into a shape, so the text must stay valid inside
 * a tag. Calling it without a number gives a 3 wide outline.
 */
const edge = (width = 3) => `stroke="${ink[900]}" stroke-width="${width}" stroke-linejoin="round"`;
/**
 * Spreads colours evenly from 0 to 1: three colours land on 0, 0.5 and 1. It needs at least two,
 * since a single colour would divide 0 by 0 and give NaN as its stop.
 */
const ramp = colors => colors.map((color, i) => [i / (colors.length - 1), color]);
/**
 * This is the definition, not the fill. A shape that says url(#bronze) finds it where the same svg
 * carries this text among its defs, as furnace does.
 */
const BRONZE = lin('bronze', ramp([ink[800], celadon[500], celadon[400], celadon[500], ink[800]]), 'h');
const BRASS = lin('brass', ramp([gold[500], gold[200], gold[400], mix(gold[500], ink[900], 0.4)]), 'h');

const [W, H] = [644, 240];

/** The picture at the head of a sheet, in a frame of the house shape. */
const sheetHead = (m, colors, parts) => ({
  size: [W, H],
  scale: 1.25,
  // The parts are built here, on each draw, and not when the module loads. They come back to
  // front, as plain strings or as { body, defs }, and join folds both kinds into one body and one
  // set of definitions. The sky goes in first so that everything else covers it.
  draw() {
    // The inset of 1 leaves room for the outer half of the 2 wide gold line, which would otherwise
    // be cut off at the picture's edge.
    const frame = notch(1, 1, W - 2, H - 2, 12);
    const { body, defs } = join(box(0, 0, W, H, 'url(#air)'), ...parts(m));
    // Every sheet head gets the lamp, the brass and the clip, so smithy, starAltar and chimeRack
    // can use url(#lamp) and url(#brass) without supplying them. Parts must not reuse the ids air,
    // brass and frame.
    const shared = `${lampDef(m)}${BRASS}${lin('air', ramp(colors))}<clipPath id="frame">${path(frame, '#fff')}</clipPath>`;
    // The gold line stands outside the clipped group, because the clip follows the same outline
    // and would shave off half its width.
    return svg(W, H, `<g clip-path="url(#frame)">${body}</g>${stroke(frame, gold[500], 2)}`, defs + shared);
  },
});

function smithy(m) {
  // Rows are 30 high with joints 64 apart, and odd rows shift by 32 so that the joints alternate.
  // Seven rows end at 210, just above the floor at 214.
  const bricks = times(
    7,
    row => `M0 ${row * 30}H${W}${times(11, i => `M${i * 64 + (row % 2) * 32} ${row * 30}v30`).join('')}`,
  );
  // Hangs point down from the hilt, with x as its middle. The tip lies at 132 + length + 10, so
  // the longest one here, 66, ends at 208 and still clears the floor at 214.
  const blade = (x, length) =>
    path(`M${x - 5} 132v${length}l5 10l5 -10v${-length}Z`, '#8d9a9c', edge(2)) +
    box(x - 11, 126, 22, 6, gold[400], edge(2)) +
    box(x - 3, 106, 6, 20, cinnabar[600], edge(2));
  // The order is from back to front. The six coals lie over the fire, and the hearth's ledge at y
  // 202 comes after them to hide their lower edges.
  return [
    stroke(bricks.join(''), ink[900], 2, 'opacity=".4"'),
    disc(322, 140, 210, 'url(#lamp)', 'opacity=".75"'),
    box(0, 214, W, 26, m.near),
    path('M14 218V120L52 60V0H128V60L166 120V218Z', '#3a2420', edge()),
    {
      defs: rad('hearth', ramp(['#fff3c4', '#f59a3c', '#a8321c']), 0.5, 0.95, 0.9),
      body: path('M44 202V160A46 46 0 0 1 136 160V202Z', 'url(#hearth)', edge(4)),
    },
    times(6, i => disc(54 + i * 14.5, 199 - (i % 2) * 5, 9, '#4a1a10')).join(''),
    box(8, 202, 164, 16, '#2a1a17', edge()),
    box(470, 112, 150, 9, '#3a2420', edge(2)) + blade(494, 62) + blade(530, 50) + blade(566, 66) + blade(600, 44),
    path(
      'M200 182H416V176H440V202H384Q364 214 392 228V242H252V228Q280 214 262 204Q224 202 200 182Z',
      '#4b5558',
      edge(),
    ),
    stroke('M212 185H412', m.lamp, 3, 'opacity=".8"'),
    `<g transform="rotate(24 446 236)">${box(442, 176, 8, 60, '#8a5a34', edge(2))}${box(426, 214, 40, 22, '#6c787b', edge(2))}</g>`,
  ];
}

function starAltar(m) {
  const random = rng('altar');
  // Joining the list leans on the way an array turns into text: [[36,66],[82,56]] becomes
  // "36,66L82,56", which is valid path data. A figure is closed by naming a star twice, as [150,
  // 94] is in the first one.
  const figure = stars =>
    stroke(`M${stars.join('L')}`, gold[300], 1, 'opacity=".55"') +
    stars.map(([x, y]) => disc(x, y, 9, 'url(#lamp)') + disc(x, y, 2.6, paper[50])).join('');
  // The altar's three steps are 19 high and start at 222, 203 and 184, so each rests on the one
  // below. A width of 240 spans x 202 to 442, centred on 322 like the glow behind it.
  return [
    times(60, () => disc(random.in(0, W), random.in(0, 170), random.in(0.5, 1.3), paper[50], 'opacity=".7"')).join(''),
    figure([
      [36, 66],
      [82, 56],
      [116, 72],
      [150, 94],
      [156, 130],
      [206, 134],
      [218, 92],
      [150, 94],
    ]),
    figure([
      [440, 104],
      [474, 66],
      [520, 88],
      [560, 50],
      [606, 78],
    ]),
    mountains('far', 'altar2', W, 214, 80, m.far, m.haze, { len: 120 }),
    disc(322, 124, 130, 'url(#lamp)', 'opacity=".55"'),
    fog('mist', 322, 226, 400, 26, m.haze, 0.8),
    pine(620, 250, 0.6, m.near, 4),
    ...[
      [222, 240],
      [203, 190],
      [184, 144],
    ].map(
      ([y, w]) =>
        box(322 - w / 2, y, w, 19, '#4a5a60', edge(2)) + stroke(`M${326 - w / 2} ${y + 3}h${w - 8}`, gold[300], 2),
    ),
  ];
}

/** Five bells, one for each piece that is worn. */
function chimeRack(m) {
  // The origin is the top of the cord, so scaling keeps the bells hung from one line at y 78 while
  // their mouths drop lower: at 1.18 the rim reaches 78 + 106 * 1.18, about 203. Studs pair up by
  // i % 2 for the side and by half of i for the row, at 28, 42 and 56.
  const bell = (x, k) =>
    `<g transform="translate(${x} 78) scale(${k})">${stroke('M0 0V16', cinnabar[400], 4)}` +
    path('M-22 16H22L34 106Q0 82 -34 106Z', 'url(#brass)', edge()) +
    stroke('M-25 66H25M-8 18V66M8 18V66', ink[700], 1.5) +
    times(6, i => disc(i % 2 ? 16 : -16, 28 + Math.floor(i / 2) * 14, 2.8, ink[700])).join('') +
    '</g>';
  // The beam comes after the bells because it reaches down to y 80 and so covers the cord tops at
  // 78. With a step of 90 from 142, the third and largest bell hangs at 322, the middle of the
  // picture.
  return [
    mountains('far', 'chime3', W, 210, 110, m.far, m.haze, { len: 140 }),
    cloud(70, 190, 0.5, paper[100], 0.5) + cloud(560, 170, 0.4, paper[100], 0.5),
    times(3, i =>
      disc(322, 140, 150 + i * 70, 'none', `stroke="${gold[200]}" stroke-width="2" opacity="${0.4 - i * 0.1}"`),
    ).join(''),
    box(0, 226, W, 14, m.near),
    mirrored(W, box(70, 70, 16, 160, cinnabar[600], edge()) + box(54, 218, 48, 14, ink[700], edge())),
    [0.85, 1, 1.18, 1, 0.85].map((k, i) => bell(142 + i * 90, k)).join(''),
    path('M34 48Q48 62 80 62H564Q596 62 610 48Q606 80 570 80H74Q38 80 34 48Z', cinnabar[500], edge()),
    stroke('M84 71H560', gold[300], 2, 'stroke-dasharray="14 8"'),
  ];
}

/** A square cauldron; the places for jades lie on its dark face. */
function furnace() {
  const fret = times(13, i => `M${96 + i * 36} 132h24v-16h-16v8h8`).join('');
  // Handle, foot and brass flanges are drawn for the left side, and mirrored supplies the right.
  // Coordinates here should stay below 330, the middle of the 660 wide picture.
  const half =
    path('M120 84V18Q120 6 132 6H186Q198 6 198 18V84H176V30H142V84Z', celadon[500], edge(4)) +
    stroke('M131 78V18H187V78', gold[400], 2) +
    path('M118 470H196Q190 510 186 536L200 560H110L126 536Q124 506 118 470Z', celadon[500], edge(4)) +
    stroke('M138 504H176M140 520H174', gold[400], 2) +
    times(4, i => path(`M84 ${170 + i * 74}H56L46 ${190 + i * 74}L62 ${222 + i * 74}H88Z`, 'url(#brass)', edge())).join(
      '',
    );
  // The body is laid over the handles and feet to hide where they join it. This picture does not
  // pass through sheetHead, so it has to bring its own bronze, brass and inside gradients.
  return svg(
    660,
    564,
    mirrored(660, half) +
      path('M68 100H592L580 450Q578 486 540 486H120Q82 486 80 450Z', 'url(#bronze)', edge(5)) +
      stroke(fret, gold[400], 2) +
      path(notch(48, 74, 564, 32, 8), 'url(#brass)', edge(4)) +
      path(notch(109, 144, 442, 328, 12), 'url(#inside)', `stroke="${gold[400]}" stroke-width="3"`) +
      disc(330, 92, 30, cinnabar[500], edge(4)) +
      word('炼', 330, 92, 40, gold[200]),
    BRONZE + BRASS + rad('inside', ramp(['#6a2a14', ink[800], ink[900]]), 0.5, 1.05, 0.95),
  );
}

function heading(text, color) {
  const letters = lettering(text, 76, color);
  const [w, h] = sizeOf(letters);
  // Centres the lettering by its measured size. Text wider than 420 gives a negative x, for
  // example -40 at a width of 500, and runs over both sides equally.
  return svg(420, 108, placed(letters, { x: (420 - w) / 2, y: (108 - h) / 2 }));
}

export const pictures = {
  smithy: sheetHead(MOOD.ember, ['#1e0f0e', '#43201a', '#5a2a1c'], smithy),
  'star-altar': sheetHead(MOOD.night, MOOD.night.sky.slice(0, 4), starAltar),
  'chime-rack': sheetHead(MOOD.dusk, MOOD.dusk.sky.slice(0, 4), chimeRack),
  'jade-furnace': { size: [660, 564], scale: 1.25, large: true, draw: furnace },
  'scene/furnace-room': scene(MOOD.ember, m => [room(m, 640), box(0, -145, 750, 1624, ink[900], 'opacity=".4"')]),
  heading: { size: [420, 108], scale: 1.25, draw: heading },
  // Points to the right; code turns it.
  'trend-arrow': {
    size: [28, 28],
    // The shape is the same for both directions, and only the colour depends on the word: anything
    // but 'up' gives the red one.
    draw: way => svg(28, 28, path('M3 10H13V3L26 14L13 25V18H3Z', way === 'up' ? '#7fd08a' : cinnabar[400], edge(2))),
  },
};

/**
 * Effects count from the middle of the sheet head, pictures from its corner. To match them, take
 * 322 from x and 120 from y: the smithy's flame at (-232, 80) sits at (90, 200), the foot of the
 * hearth.
 */
const HEAD = [-W / 2, -H / 2, W, H];

/**
 * Each entry is a function, so an effect is built when it is asked for. In the furnace, x ? 110 :
 * 150 makes the middle flame the large one because its x is 0, and the seed carries x so that the
 * three flames get different seeds.
 */
export const effects = {
  'Animation/Equip/Progress/qianghuan_jingdutiao': () => ({
    jingdutiao: [sweep({ w: 590, h: 30 }), sparks({ size: 420, at: 0.15 }), glint({ x: 280, size: 110, at: 0.35 })],
  }),
  'Knight/Ani/embers': () => ({
    box: HEAD,
    play1: loop(
      4,
      flame({ size: 70, x: -232, y: 80, rounds: 4 }),
      motes({ w: 480, h: 140, y: 20, color: 'fire', bit: 'dot', size: 14, rise: 50 }),
    ),
  }),
  'Knight/Ani/starlight': () => ({
    box: HEAD,
    play1: loop(5, motes({ w: 580, h: 130, y: -20, count: 10, size: 26, rise: 0 })),
  }),
  'Knight/Ani/furnace': () => ({
    box: [-250, -150, 500, 300],
    play1: loop(
      4,
      glow({ size: 520, color: 'fire', alpha: 0.6 }),
      ...[-70, 0, 70].map(x => flame({ size: x ? 110 : 150, x, y: 16, rounds: 4, seed: `furnace${x}` })),
      motes({ w: 320, h: 120, y: -50, color: 'fire', bit: 'dot', size: 16 }),
    ),
  }),
};
