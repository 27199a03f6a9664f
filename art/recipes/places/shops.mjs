// The places of the shops. A keeper stands on the left, and his words hang on the right.
import {
  bamboo,
  banner,
  cloud,
  crag,
  fog,
  gate,
  hall,
  lantern,
  lattice,
  MOOD,
  pine,
  tree,
} from '../../lib/scenery.mjs';
import { word } from '../../lib/shapes.mjs';
import { mix, path, stroke, times, T } from '../../lib/svg.mjs';
import { drum } from '../arena/props.mjs';
import { at, camel, tent } from '../world/props.mjs';
import { air, floor, hills, inside, jarsOn, paving, placeOf, row, standing, sun } from './parts.mjs';
import * as t from './things.mjs';

/**
 * Holds the places of the shops and offers them through one lookup, shopPlace; the table itself
 * stays private. Places under a roof start from inside, the others from air, and both then work
 * forward through walls and ground to the goods. Houses and walls are drawn before the paving and
 * reach a little below its upper edge, so the paving covers their feet and no gap shows: in market
 * the houses stand at 330 and the paving begins at 326.
 */
const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * STONE is mixed further towards m.near with each step in ranks, from 0.1 at the top to 0.4 at the
 * bottom. Each of the eleven steps moves 17 left and grows 34 wider, so the middle stays at 480,
 * under the hall: the first spans 410 to 550, the last 240 to 720. They are 14 high and 14 apart,
 * which leaves no gap and ends the flight at 392.
 */
const { box, DARK, flat, light, STONE } = t;
/**
 * caravan and peddler need skies of their own, so they give air a copy of the mood with another
 * sky. The spread leaves the shared MOOD object as it is for other places, and the rest of the
 * layers still read the plain m. Four colours are enough there, as air reads no more.
 */
const { dusk, dawn, night, spring, ember, dream, snow } = MOOD;

/**
 * Depth comes from order, y and size together: the far stall in market is drawn first, at 376 and
 * 0.85, the near one after it, at 396 and 1. Lanterns in ranks are set in pairs around 480, at 392
 * and 568, then 342 and 618, then 292 and 668, growing from 0.7 to 1.06 as they come down. The
 * five stalls in swordPeak take their colours by index, so a sixth position needs a sixth colour.
 */
const PLACES = {
  market: [
    dawn,
    m => [
      air(m),
      sun(m, 330, 150, 36),
      ...hills(m, 'morning', 260, 90),
      standing([300, 1, t.house(140, 110, m), 330], [720, 1, t.house(170, 130, m), 330]),
      ...paving('#b3a88a', 326),
      standing([330, 0.85, t.stall(200, '#8fae5a', row([t.basket('#c9803a'), t.basket('#c94a33')], -44, 84)), 376]),
      standing([560, 1, t.stall(230, cinnabar[400], row([t.basket('#8fae5a'), t.basket('#d9c27a')], -46, 88)), 396]),
    ],
  ],
  towerFoot: [
    dusk,
    m => [
      air(m),
      ...hills(m, 'foot', 300, 120),
      flat(420, 0, 340, 390, mix(m.wall, ink[900], 0.25)) +
        lattice(460, 150, 90, 110, m.lamp, ink[900]) +
        lattice(620, 150, 90, 110, m.lamp, ink[900]),
      flat(400, 92, 360, 22, m.roof, `stroke="${ink[900]}" stroke-width="3"`) +
        stroke('M420 114V390M586 114V390', cinnabar[600], 18),
      ...paving('#857a64'),
      standing([500, 1, t.steps(330, 5), 396]),
      lantern(398, 150, 1.2),
    ],
  ],
  portraits: [
    dusk,
    () => [
      ...inside('#7a5238', 420),
      at(250, 112, 1, t.faces(6)),
      standing([500, 1, t.counter(620, 84)], [330, 0.9, t.parcel(80, 20, '#2f4a63'), 292]),
    ],
  ],
  trial: [
    snow,
    m => [
      air(m),
      ...hills(m, 'trial', 320, 240),
      gate(490, 392, 500, m, 0.1) + word('试炼', 490, 164, 36, gold[300]),
      ...paving('#b9c3c4', 380),
      pine(300, 386, 1.1, m.near, 7),
      [400, 560]
        .map(
          x =>
            stroke(`M${x} 392V300`, DARK, 10) +
            box(x - 17, 300, 34, 50, paper[300]) +
            stroke(`M${x - 30} 322H${x + 30}`, DARK, 8),
        )
        .join(''),
    ],
  ],
  arms: [
    ember,
    m => [
      air(m),
      ...hills(m, 'arms', 300, 110),
      flat(0, 220, 750, 170, mix('#a5694c', m.near, 0.45)) +
        flat(0, 200, 750, 24, m.roof, `stroke="${ink[900]}" stroke-width="3"`),
      ...paving('#8a7458'),
      standing([350, 1.25, t.weapons()], [620, 1.25, t.weapons()], [486, 0.9, drum(0, 0, 1)]),
      banner(272, 380, 300, cinnabar[500]) + banner(690, 380, 300, cinnabar[500]),
    ],
  ],
  swordPeak: [
    dream,
    m => [
      air(m),
      sun(m, 330, 170, 44),
      ...hills(m, 'sword', 340, 250),
      crag(470, 384, 620, 200, m),
      [290, 370, 450, 530, 610]
        .map((x, i) =>
          at(x + 20, 390, 0.56, t.stall(130, [cinnabar[400], celadon[400], gold[400], '#6f8fc9', '#8a6aa5'][i])),
        )
        .join(''),
      cloud(330, 436, 1.1, m.haze, 0.8) + cloud(640, 430, 1.2, m.haze, 0.8),
    ],
  ],
  storehouse: [
    night,
    () => [
      ...inside('#5f5444', 420, 0.9),
      jarsOn(270, 180, 8, 58, 0.72) + jarsOn(270, 268, 8, 58, 0.72),
      standing(
        [330, 1.2, t.sack()],
        [404, 1.1, t.sack(paper[200])],
        [520, 1.1, t.chest()],
        [650, 1.1, t.jar('#6b4434', '义')],
      ),
      stroke('M300 86V104', ink[900], 2) + lantern(300, 130, 1.1),
    ],
  ],
  ranks: [
    dusk,
    m => [
      air(m),
      ...hills(m, 'ranks', 300, 160),
      hall(480, 232, 230, m, { floors: 2, t: 0.12 }),
      times(11, i => box(410 - i * 17, 238 + i * 14, 140 + i * 34, 14, mix(STONE, m.near, 0.1 + i * 0.03), 2)).join(''),
      [0, 1, 2]
        .map(
          i =>
            lantern(392 - i * 50, 244 + i * 44, 0.7 + i * 0.18) + lantern(568 + i * 50, 244 + i * 44, 0.7 + i * 0.18),
        )
        .join(''),
    ],
  ],
  porridge: [
    night,
    m => [
      air(m),
      standing(
        [300, 1, t.house(190, 170, m, { lit: false }), 380],
        [700, 1, t.house(230, 200, m, { lit: false }), 380],
      ),
      ...paving('#3f4644'),
      light(440, 280, 230),
      standing([400, 1.05, t.stove()], [590, 1, t.table(row([t.cup(), t.cup()], -26, 52))]),
      t.steam(396, 290, 1.1),
      stroke('M500 390V130H470', DARK, 7) + lantern(470, 162, 1.2),
    ],
  ],
  debts: [
    spring,
    m => [
      air(m),
      tree(700, 230, 1, '#4a3a30', '#8fae5a', 3),
      flat(0, 190, 750, 200, '#d9cdaf') + flat(0, 168, 750, 26, m.roof, `stroke="${ink[900]}" stroke-width="2.6"`),
      at(250, 210, 0.9, t.sheets(520, 11, 'debts')),
      ...paving('#b9b496'),
      standing(
        [330, 1, t.table(row([at(0, 0, 0.8, t.jar('#b5763a')), t.cup()], -26, 52))],
        [600, 1.1, t.jar('#b5763a', '赊')],
      ),
    ],
  ],
  caravan: [
    ember,
    m => [
      air({ ...m, sky: ['#7c4034', '#c9703f', '#e9a860', '#f3d7a0'] }),
      sun(m, 360, 180, 46),
      path('M0 330Q200 260 400 316T750 280V460H0Z', '#c98f55') +
        path('M0 376Q260 330 480 372T750 350V460H0Z', '#a9713f'),
      at(660, 372, 1.2, tent()),
      at(350, 388, 1.4, camel()) + at(450, 378, 1.1, camel()),
      standing([540, 0.9, t.sack()], [594, 0.8, t.parcel()]),
    ],
  ],
  peddler: [
    spring,
    m => [
      air({ ...m, sky: ['#4f6f66', '#7f9c8a', '#b5c4a8', '#d5dfc6'] }),
      bamboo(230, 760, 370, 380, mix('#4f7d5a', m.haze, 0.5), 9),
      fog('haze', 460, 330, 420, 70, m.haze, 0.8),
      floor('#7f8f62', 356),
      bamboo(680, 770, 392, 400, '#2f5544', 3) + bamboo(236, 290, 392, 400, '#2f5544', 2),
      standing([440, 1, t.barrow(row([t.jar(), t.parcel(64, 50), t.basket('#c9803a')], -80, 62, 0.9))]),
    ],
  ],
};

/**
 * Takes a name and returns the joined picture, building it anew on each call; a name that is not
 * in PLACES throws.
 */
export const shopPlace = placeOf(PLACES);
