// What stands on the road, in its mazes and on its popups.
import {
  burst,
  chestDrawing,
  dust,
  glint,
  glow,
  group,
  loop,
  motes,
  rays,
  slash,
  slot,
  sparks,
  sprite,
  wave,
} from '../../lib/effects.mjs';
import { glyphs } from '../../lib/glyph.mjs';
import { feature } from '../../lib/icons.mjs';
import { bamboo, banner, boat, cloud, gate, hall, lampDef, lantern, MOOD, pine, tree } from '../../lib/scenery.mjs';
import { plate } from '../../lib/signs.mjs';
import { oval } from '../../lib/shapes.mjs';
import { brush, lin, mix, notch, path, placed, r, rad, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { table } from '../../lib/tables.mjs';
import { at, beds, rack, townHouse } from '../world/props.mjs';
import { building } from './buildings.mjs';
import { LANDS, rock } from './lands.mjs';
import { LATER_LANDS, mat } from './laterLands.mjs';

const { ink, gold, paper, cinnabar } = T;
const MIST = '#dfe4d8';
/**
 * Returns an attribute string that goes last into path or oval, so every caller gets the same
 * round corners and overrides only the width.
 */
const edge = (color, width = 2) => `stroke="${color}" stroke-width="${width}" stroke-linejoin="round"`;

/**
 * The key is the name that chapterScroll and chapterTitle receive. land has to be a key of LANDS
 * or LATER_LANDS, where the later set wins if both hold it. section is compared with === against
 * row.ID, so it stays a number.
 */
const CHAPTERS = {
  c1: { land: 'outskirts', house: 'Build_Inn', number: '一', section: 1 },
  c2: { land: 'river', house: 'Build_Ferry', number: '二', section: 2 },
  c3: { land: 'city', house: 'Build_Bowl', number: '三', section: 3 },
  c4: { land: 'slope', house: 'Build_Elixir', number: '四', section: 4 },
  c5: { land: 'books', house: 'Build_Airing', number: '五', section: 5 },
};

/** The horizon of a landscape with a building before it, cut to `shape`. */
function view(w, h, shape, { land, house }) {
  // The renderer aborts on a translucent or clipped layer far outside the picture, so the landscape gets none.
  const whole = { ...LANDS, ...LATER_LANDS }[land]
    .draw()
    .replace(/ opacity=("[\d.]+")/g, ' fill-opacity=$1 stroke-opacity=$1')
    .replace(/ clip-path="[^"]+"/g, '');
  // The landscape is as wide as the view and shifts up by a further 0.12 of the width when a house
  // stands before it. In the 612 x 320 scroll its top lies at 320 - 612 * 0.84 = -194, and the
  // house is 240 wide at 208, 94.
  const scenery =
    placed(whole, { y: h - w * (house ? 0.84 : 0.72), w }) +
    (house ? placed(building(house), { x: w * 0.34, y: h - 226, w: 240 }) : '');
  // The id is fixed, so one svg can hold only one view. The clip sits on the outer group, where it
  // cuts the landscape and the house together.
  return `<clipPath id="view"><path d="${shape}"/></clipPath><g clip-path="url(#view)">${scenery}</g>`;
}

/** An unrolled hand scroll with the chapter's landscape. */
function chapterScroll(key) {
  // x is the left side of the rod. The paper wound on it is one unit wider on each side and 20
  // shorter at both ends, so the rod shows as knobs above and below.
  const roller = x =>
    path(notch(x, 0, 26, 400, 4), '#4a2a1c', edge(gold[400])) +
    path(`M${x - 1} 20h28v360h-28Z`, paper[200], edge(ink[600], 1.5));
  // The frame repeats the bounds of the view: 44 + 612 = 656 and 40 + 320 = 360. The rollers come
  // last because they hide the raw ends of the sheet at 20 and 680; at 2 and 672 they leave the
  // same margin on both sides.
  return svg(
    700,
    400,
    path('M20 22H680V378H20Z', paper[100]) +
      `<g transform="translate(44 40)">${view(612, 320, 'M0 0H612V320H0Z', CHAPTERS[key])}</g>` +
      path('M44 40H656V360H44Z', 'none', edge(gold[500])) +
      roller(2) +
      roller(672),
  );
}

function chapterTitle(key) {
  const { number, section } = CHAPTERS[key];
  // Each section in CHAPTERS needs its row in the table, since find gives undefined otherwise and
  // reading Name throws. Only the outline data is kept, because the same shape is painted twice
  // below.
  const name = glyphs(table('travelsection').find(row => row.ID === section).Name, {
    size: 84,
    x: 280,
    y: 112,
    gap: 8,
  }).d;
  // The dark copy has to come first. Its stroke of 8 is centred on the outline, so 4 units stick
  // out around the pale copy that covers the rest.
  return svg(
    560,
    170,
    path(glyphs(`第${number}章`, { size: 34, x: 280, y: 36, gap: 10 }).d, gold[300]) +
      path(name, ink[900], edge(ink[900], 8)) +
      path(name, '#ffe9ae'),
  );
}

/**
 * Looked up by the first character of a room's key: the chapter's number, or "o" for "out".
 */
const ROOM_TOPS = { 1: '#a9bb84', 2: '#c9c497', 3: '#a39a80', 4: '#8db580', 5: '#e3d3a8', o: '#c8bb94' };
/**
 * Its foot is at y 0, so that at() can set it down on the floor. Scaled by 0.3, the 280 x 400
 * clump takes up about 84 x 120.
 */
const grove = () => bamboo(-130, 150, 0, 400, '#4f8a5c', 4);
/**
 * Each entry takes the mood and returns markup in the coordinates of floatingGround. Parts joined
 * later paint over earlier ones. A new key needs a first character that ROOM_TOPS knows.
 */
const ROOM_PROPS = {
  '1a': m => hall(130, 128, 112, m) + tree(220, 150, 0.34, '#4a3a30', '#f2c4c4', 2),
  '1b': m => pine(84, 140, 0.7, m.near, 4) + rock(200, 146, 0.6, '#8f9884'),
  '2a': m => hall(116, 128, 104, m, { tall: 0.42 }) + banner(206, 146, 116, T.celadon[500], '渡'),
  '2b': m => boat(130, 128, 0.9, m.near) + rock(216, 156, 0.4, '#989a86'),
  '3a': m => hall(140, 128, 108, m, { floors: 2 }) + lantern(64, 112, 0.6) + lantern(216, 112, 0.6),
  '3b': m => tree(84, 146, 0.44, '#2f2620', '#d9683f', 3) + hall(186, 132, 84, m, { lit: false }),
  '4a': m => at(200, 146, 0.3, grove()) + hall(92, 130, 96, { ...m, wall: '#5f7f6f' }),
  '4b': () => at(78, 146, 0.3, grove()) + at(196, 152, 0.9, beds()),
  '5a': () => at(92, 146, 1.05, townHouse()) + at(172, 130, 0.62, mat([2, 1], 1)),
  '5b': () => at(84, 150, 0.95, rack()) + at(204, 140, 0.8, townHouse()),
  out: m => gate(140, 150, 180, m),
};

/** A piece of ground that floats in the mist; `Room_1a` is the first kind of chapter 1. */
export function room(name) {
  // The prefix is cut off by length and not checked. "Room_3b" gives "3b", hence top "3" and props
  // "3b"; "Room_out" gives "out", hence top "o". A key without props throws.
  const key = name.slice('Room_'.length);
  return floatingGround(ROOM_TOPS[key[0]], ROOM_PROPS[key](MOOD.dawn));
}

/** 280 x 260, with the middle of its floor at 140, 154. */
export function floatingGround(top, props) {
  // The rock is derived from the colour of the ground, so a new top needs no second colour. The
  // floor is painted after the cliff and its cracks and hides their upper ends; the props go on
  // top of everything.
  const cliff = mix(top, ink[800], 0.62);
  return svg(
    280,
    260,
    path('M14 156L30 196L66 206L92 238L128 230L150 256L178 226L218 214L240 190L266 156Z', cliff, edge(ink[900])) +
      stroke(
        'M58 186L66 206M104 198L92 236M150 202L150 250M196 196L180 224M232 180L220 210',
        ink[900],
        2,
        'opacity=".45"',
      ) +
      oval(140, 154, 128, 44, top, edge(mix(top, ink[800], 0.7))) +
      oval(140, 162, 78, 22, paper[100], 'opacity=".4"') +
      props,
    lampDef(MOOD.dawn),
  );
}

/**
 * Seven stones 34 apart have their middles from 18 to 222, which with a radius of 13 just fits the
 * width of 240. The fixed seed makes each build draw the same wobble.
 */
function steppingStones() {
  const R = rng('stones');
  return svg(
    240,
    40,
    times(7, i => oval(18 + i * 34, r(20 + R.in(-4, 4)), 13, 11, paper[200], edge(ink[700]))).join(''),
  );
}

/**
 * The dark oval lies 4 lower and reaches 2 further out than the coloured one, which gives the disc
 * its thickness.
 */
const node = color =>
  svg(
    64,
    40,
    oval(32, 23, 29, 15, ink[800], 'opacity=".45"') +
      oval(32, 19, 27, 14, color, edge(gold[300], 3)) +
      oval(32, 19, 13, 6, gold[200]),
  );

/** Coins heaped at the foot of a chest. */
function heap(count) {
  // Seeding by the count gives each size of heap its own, repeatable layout. Coins are sorted by y
  // so that nearer ones overlap those behind; a count of 0 yields an empty string.
  const R = rng(`heap${count}`);
  return times(count, () => [R.in(40, 280), R.in(268, 300)])
    .sort((a, b) => a[1] - b[1])
    .map(([x, y]) => oval(r(x), r(y), 20, 10, gold[300], edge(gold[500], 3)))
    .join('');
}
/**
 * By level: the kind of chest, whether it is open, and the number of coins. Other levels have no
 * entry and fail when unpacked.
 */
const INCOME = { 1: ['wood', false, 0], 2: ['silver', false, 7], 3: ['gold', true, 22] };

/** The mist between the rooms of a maze and the landscape below. */
function mist() {
  // All banks draw from this one sequence, so an extra draw in one of them moves every bank after
  // it.
  const chance = rng('maze mist');
  const bank = i => {
    // The banks step down by 105 with a jitter of 30 either way: the first lies near 330 and the
    // twelfth near 330 + 11 * 105 = 1485. The order of the three draws is part of the result.
    const [x, y, k] = [chance.in(-60, 700), 330 + i * 105 + chance.in(-30, 30), chance.in(0.9, 1.6)];
    return cloud(x, y, k, MIST, 0.55);
  };
  // The veil thickens from 0.1 at the top to 0.5 at 30 percent of the height and 0.78 at the foot.
  // The banks have the same colour, so they show only as denser patches.
  return svg(
    750,
    1624,
    path('M0 0H750V1624H0Z', 'url(#mist)') + times(12, bank).join(''),
    lin('mist', [
      [0, MIST, 0.1],
      [0.3, MIST, 0.5],
      [1, MIST, 0.78],
    ]),
  );
}

/**
 * Each size repeats the width and height that its draw function hands to svg, so the two change
 * together; hero-gift leaves its svg to plate. The arguments of draw pick the variant.
 */
export const pictures = {
  'maze-mist': { size: [750, 1624], scale: 1, large: true, draw: mist },
  'road-node': { size: [64, 40], draw: kind => node(kind === 'summary' ? T.celadon[400] : cinnabar[500]) },
  'road-shadow': {
    size: [96, 28],
    // The oval touches all four sides of the picture, so the gradient has to reach zero at its rim
    // or the shadow would end in a hard line.
    draw: () =>
      svg(
        96,
        28,
        oval(48, 14, 48, 14, 'url(#s)'),
        rad('s', [
          [0, ink[900], 0.5],
          [1, ink[900], 0],
        ]),
      ),
  },
  'road-light': {
    size: [110, 40],
    draw: () =>
      svg(110, 40, oval(55, 20, 50, 16, 'none', edge(gold[200], 3)) + oval(55, 20, 42, 12, gold[200], 'opacity=".3"')),
  },
  'road-coin': {
    size: [44, 44],
    // The square in the middle is painted, not cut out, so the ground does not show through it.
    draw: () =>
      svg(
        44,
        44,
        oval(22, 22, 19, 19, 'url(#c)', edge('#5b3d14')) +
          oval(22, 22, 14, 14, 'none', edge(gold[500], 1.5)) +
          path('M17 17h10v10h-10Z', '#5b3d14'),
        lin('c', [
          [0, '#ffeeb0'],
          [1, '#d6a23e'],
        ]),
      ),
  },
  'road-button': {
    size: [190, 190],
    // The icon starts at 52 and is 86 wide, which centres it on 95. It begins at 24, well above
    // the middle of the disc.
    draw: () =>
      svg(
        190,
        190,
        oval(95, 95, 92, 92, ink[800], edge(gold[400], 4)) +
          oval(95, 95, 80, 80, 'url(#b)', edge(gold[300])) +
          placed(feature('mountain-road', 84, 'gold'), { x: 52, y: 24, w: 86 }),
        lin('b', [
          [0, cinnabar[400]],
          [1, cinnabar[600]],
        ]),
      ),
  },
  'income-chest': {
    size: [160, 160],
    draw(level) {
      const [kind, open, coins] = INCOME[level];
      // Chest and coins share a drawing space of 320 units that is halved here. The lowest coin
      // reaches 300 + 10 there, or 155 of the 160.
      return svg(160, 160, `<g transform="scale(.5)">${placed(chestDrawing(kind, open))}${heap(coins)}</g>`);
    },
  },
  'road-view': {
    size: [588, 190],
    scale: 1.25,
    // No house is passed, so view places the land by its 0.72 rule. The gold edge is drawn outside
    // the clip, which would otherwise cut off its outer half.
    draw: land =>
      svg(
        588,
        190,
        view(588, 190, notch(1, 1, 586, 188, 10), { land }) + path(notch(1, 1, 586, 188, 10), 'none', edge(gold[500])),
      ),
  },
  'hero-gift': {
    size: [168, 44],
    scale: 1.5,
    // The id is turned into a number because RoleID is compared with ===. An id without a row
    // throws.
    draw: id => plate(table('role').find(row => row.RoleID === +id).RoleName, 'red'),
  },
  'chapter-scroll': { size: [700, 400], scale: 1, draw: chapterScroll },
  'chapter-stroke': {
    size: [700, 190],
    scale: 1,
    draw: key => svg(700, 190, path(brush(0, 6, 700, 178, key, 130), ink[900], 'opacity=".92"')),
  },
  'chapter-title': { size: [560, 170], scale: 1.25, draw: chapterTitle },
  'maze-room': { size: [280, 260], scale: 1.5, draw: room },
  'maze-road': { size: [240, 40], draw: steppingStones },
};

/** A pin over a maze room. It lands in "idle" and bursts in "show". */
function marker(color, face) {
  // The arc of radius 42 over a chord of 36 has its middle at about 48, 46, which is where letter
  // and sign centre the face. The tip is at 112, with the rest of the height left for the edge.
  const pin = svg(
    96,
    116,
    path('M48 112L30 84A42 42 0 1 1 66 84Z', 'url(#p)', edge(gold[300], 4)) + face,
    lin('p', [
      [0, mix(color, '#ffffff', 0.15)],
      [1, mix(color, ink[900], 0.45)],
    ]),
  );
  // The pivot is the middle of the bottom side, so a change of scale makes the pin grow upwards
  // while its tip stays on the room.
  const standing = moves => sprite(pin, { pivot: [0.5, 1], pixels: 2, ...moves });
  // The origin is the foot of the pin, hence the negative box. Key times are shares of the loop:
  // in 0.6 s the pin falls for 0.3 s, hops up by 14 at 0.45 s and is down again at the end. In
  // "show" the scale starts and ends at 1, so the loop closes without a jump.
  return {
    box: [-48, -116, 96, 116],
    idle: loop(
      0.6,
      glow({ size: 200, y: -66 }),
      standing({ y: { 0: -70, 0.5: [0, 'in'], 0.75: [-14, 'out'], 1: [0, 'in'] }, alpha: { 0: 0, 0.3: 1 } }),
    ),
    show: [loop(0.4, standing({ scale: [1, 1.3, 1] })), burst({ size: 240, y: -66, count: 6, seconds: 0.4 })],
  };
}
const letter = text => path(glyphs(text, { face: 'text', size: 64, x: 48, y: 46 }).d, paper[50], edge(paper[50], 3));
const sign = name => placed(feature(name, 84, 'paper'), { x: 18, y: 16, w: 60 });

/**
 * Spread into the alpha of all three slots so that they fade with the dark sheet, whose own keys
 * repeat these times. At 2.8 s the fade runs from 2.46 s to the end.
 */
const leaving = { 0.88: 1, 1: 0 };

/**
 * Each entry is a function, so nothing is drawn until it is called. In the chapter's opening the
 * key times are shares of 2.8 s while the burst's is in seconds: the title lands at 0.31 * 2.8 =
 * 0.87 s, just as the burst starts at 0.85. Change one and the other must follow. The burst stands
 * before slot3 so that the title stays on top of it.
 */
export const effects = {
  'Travel/spine/tanhao_fx/tanhao_fx': () => marker('#c98f2f', letter('!')),
  'Travel/spine/wenhao_fx/wenhao_fx': () => marker('#4f7fa8', letter('?')),
  'Travel/spine/zhandoubiaoshi_fx/zhandoubiaoshi_fx': () => marker(cinnabar[400], sign('crossed-swords')),
  'Travel/spine/men_fx/men_fx': () => marker(T.celadon[400], sign('exit-door')),

  // A scuffle in a cloud of dust.
  'Travel/spine/guaji_yan_fx': () => ({
    guaji_yan: [
      times(4, i => dust({ size: 230, at: i * 0.4, y: -14 - (i % 2) * 30, seed: `scuffle${i}` })),
      times(4, i => slash({ size: 170, angle: [-30, 200, 40, 150][i], x: 24, y: -60, at: 0.1 + i * 0.4 })),
      times(3, i => sparks({ size: 180, count: 6, x: 30, y: -60, at: 0.2 + i * 0.55, seed: `blow${i}` })),
    ].flat(),
  }),

  // Code puts the chapter's scroll, stroke and title into the three slots.
  'Travel/zhangjie_mingzi_fx': () => ({
    zhangjie_mingzi: group(
      { seconds: 2.8 },
      sprite(svg(8, 8, path('M0 0H8V8H0Z', ink[900])), {
        w: 1000,
        h: 2000,
        alpha: { 0: 0, 0.12: 0.7, 0.88: 0.7, 1: 0 },
      }),
      slot('slot1', {
        w: 700,
        h: 400,
        y: -150,
        scaleX: { 0: 0.06, 0.22: [1, 'out'] },
        alpha: { 0: 0, 0.06: 1, ...leaving },
      }),
      slot('slot2', {
        w: 700,
        h: 190,
        y: 130,
        scaleX: { 0.1: 0.1, 0.26: [1, 'out'] },
        alpha: { 0.1: 0, 0.16: 1, ...leaving },
      }),
      burst({ size: 560, y: 140, at: 0.85 }),
      slot('slot3', {
        w: 560,
        h: 170,
        y: 128,
        scale: { 0.2: 1.8, 0.31: [1, 'in'] },
        alpha: { 0.2: 0, 0.28: 1, ...leaving },
      }),
    ),
  }),

  'Travel/spine/halo': () => ({
    box: [-350, -350, 700, 700],
    idle: loop(6, rays({ size: 760 }), motes({ w: 600, h: 500, rounds: 2 })),
  }),

  // The light behind a hero on offer.
  'Common/Ani/Recruit/huankazhanshi': () => ({
    play: loop(
      4,
      glow({ size: 520, alpha: 0.5 }),
      motes({ w: 420, h: 520, count: 8, size: 60 }),
      group({ scale: wave(0.9, 1.1) }, glint({ size: 160, x: 120, y: -160, at: 1 })),
    ),
  }),
};
