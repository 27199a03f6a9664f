// Places of offers among houses: lanes, yards and squares.
import { banner, cloud, fog, garland, gate, hall, lantern, MOOD, pine, tree } from '../../lib/scenery.mjs';
import { disc, oval, word } from '../../lib/shapes.mjs';
import { mix, r, stroke, times, T } from '../../lib/svg.mjs';
import { crowd, drum, ring as fightRing } from '../arena/props.mjs';
import { at, well } from '../world/props.mjs';
import { air, floor, hills, noon, paving, row, standing, sun } from './parts.mjs';
import * as t from './things.mjs';

/**
 * Holds the places among houses, each a mood paired with a function that returns its layers from
 * back to front. All start with the sky; houses, halls or walls come next, and then the ground,
 * which hides their feet. Stalls, tables and other props are laid on the ground after that, and
 * garlands or lanterns tend to come late so that they hang in front. offers.mjs merges this table
 * with the rooms and the countryside, and placeOf runs a function when its place is asked for.
 */
const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * box and flat take a left edge, a top, a width and a height, so a thing that must reach the
 * ground needs its top and height changed together. The posts in dojo do this with i % 2: even
 * ones start at 300 and are 92 high, odd ones start at 326 and are 66 high, and both end at 392.
 * The oval on each post repeats the same top, so a change to one has to be made in the other as
 * well.
 */
const { box, DARK, flat, light, STONE, WOOD } = t;
/**
 * house, hall and gate are given the whole mood, while roofTop and the roof strip in backyard take
 * only m.roof. A change of mood therefore reaches the buildings, the hills and the sky, but not
 * the paving, whose colour is written out for each place and has to be matched to the new hour by
 * hand. The dark windows in shutters do not follow from night either: each house there is told
 * lit: false, and the night houses in roof and bazaar are not.
 */
const { dusk, dawn, night, spring, ember } = MOOD;

/**
 * Stalls go from far to near: in bazaar they stand at 366, 380 and the default 384, at 0.68, 0.78
 * and 0.88. In kites all strings end at 560, 350, and the barrow at x 560 is drawn later, over
 * that end. The scraps in opening are scattered by remainders, not by chance, so each drawing is
 * alike: scrap 4 gets 380 + 388 % 360 = 408 and 380 + 124 % 30 = 384. The upper parcel there sits
 * at 318, which is 384 less 1.1 times the 60 of the one below.
 */
export const STREETS = {
  drying: [
    noon,
    m => [
      air(m),
      ...hills(m, 'books', 300, 120),
      hall(610, 372, 300, m, { t: 0.2 }),
      ...paving('#c2bda6'),
      stroke('M330 392V150M746 392V150', DARK, 9),
      at(330, 158, 1, t.sheets(416, 8)),
      standing([420, 0.9, t.table(at(-30, 0, 1, t.cup()))]),
    ],
  ],
  lane: [
    dusk,
    m => [
      air(m),
      ...hills(m, 'lane', 250, 110),
      standing(
        [300, 1, t.house(150, 130, m)],
        [420, 1, t.house(130, 110, m)],
        [720, 1, t.house(210, 170, m, { sign: '布庄' })],
      ),
      ...paving('#857a64'),
      standing([410, 0.78, t.stall(190, celadon[400], row([t.basket('#c9803a'), t.basket('#8fae5a')], -44, 84)), 376]),
      standing([
        610,
        1,
        t.stall(220, cinnabar[500], row([t.parcel(), t.parcel(60, 66, celadon[300]), t.parcel(66, 42)], -70, 72, 0.8)),
      ]),
      garland(300, 96, 760, 70, 24, 6, 0.7),
    ],
  ],
  door: [
    dawn,
    m => [
      air(m),
      sun(m, 340, 150, 34),
      ...hills(m, 'door', 310, 140),
      flat(450, 96, 310, 290, '#e2d6b8') + flat(450, 330, 310, 60, STONE),
      box(500, 130, 190, 256, '#3a2318', 5) + light(596, 270, 130, 0.9),
      at(508, 136, 1, t.curtain(176, 82, '#2f4a63', '客来')),
      stroke('M450 386V90M745 386V90', '#7a3426', 18),
      flat(420, 66, 340, 32, '#3d5157', `stroke="${ink[900]}" stroke-width="3"`) +
        stroke(times(16, i => `M${428 + i * 22} 68v28`).join(''), ink[800], 3),
      ...paving('#b5ae96'),
      standing([595, 1, t.steps(230, 3), 414]),
      lantern(472, 132, 1) + lantern(722, 132, 1),
      pine(400, 392, 0.9, m.near, 4),
    ],
  ],
  roof: [
    night,
    m => [
      air(m),
      sun(m, 470, 160, 54),
      ...hills(m, 'roof', 320, 110),
      standing([330, 1, t.house(150, 120, m)], [720, 1, t.house(170, 150, m)], [540, 1, t.house(150, 96, m)]),
      t.roofTop(346, 120, m.roof),
      at(404, 332, 1, t.cat()),
    ],
  ],
  kites: [
    spring,
    m => [
      air(m),
      cloud(420, 140, 0.7, paper[50], 0.7) + cloud(690, 220, 0.5, paper[50], 0.6),
      ...hills(m, 'kites', 340, 120),
      [
        [470, 120, 44, cinnabar[400]],
        [610, 84, 34, celadon[400]],
        [690, 150, 28, gold[400]],
      ]
        .map(
          ([x, y, k, color]) =>
            stroke(`M${x} ${y + k}Q${x - 40} ${y + 130} 560 350`, ink[600], 1.6) +
            t.shape(`M${x} ${y - k}L${x + k * 0.75} ${y}L${x} ${y + k}L${x - k * 0.75} ${y}Z`, color) +
            stroke(`M${x} ${y - k}v${k * 2}M${x - k * 0.75} ${y}h${k * 1.5}`, paper[100], 2.4),
        )
        .join(''),
      ...paving('#b9b596', 352),
      standing(
        [
          560,
          0.95,
          t.barrow(
            row([t.parcel(64, 52), t.parcel(56, 44, celadon[300])], -60, 66) +
              at(-26, -50, 1, t.parcel(60, 40, cinnabar[300])),
          ),
        ],
        [690, 0.9, t.parcel(80, 60)],
      ),
    ],
  ],
  opening: [
    noon,
    m => [
      air(m),
      ...hills(m, 'open', 260, 90),
      standing([590, 1, t.house(330, 272, m, { sign: '开张' })]),
      t.shape('M420 222Q510 262 590 222Q670 262 760 222V206H420Z', cinnabar[400]) +
        disc(590, 226, 15, cinnabar[500], `stroke="${ink[900]}" stroke-width="2.4"`),
      ...paving('#c9c1a6'),
      at(436, 176, 1, t.crackers(170)) + at(738, 176, 1, t.crackers(170)),
      standing(
        [500, 0.95, drum(0, 0, 1, '喜')],
        [660, 1.1, t.parcel(90, 60, paper[200])],
        [690, 0.8, t.parcel(66, 40, celadon[300]), 318],
      ),
      times(26, i => flat(r(380 + ((i * 97) % 360)), r(392 - 12 + ((i * 31) % 30)), 7, 4, cinnabar[400])).join(''),
    ],
  ],
  courtyard: [
    noon,
    m => [
      air(m),
      tree(690, 210, 0.9, m.near, '#7fa05c', 6),
      ...hills(m, 'court', 340, 90),
      flat(400, 350, 260, 60, '#9fb184') + pine(560, 372, 0.8, mix(m.near, m.haze, 0.3), 5),
      t.moonGate(520, 372, 104),
      ...paving('#cfc7ab'),
      at(700, 384, 0.95, t.plantain(1)),
      standing([394, 0.9, t.jar('#4f6a62')]),
    ],
  ],
  dojo: [
    ember,
    m => [
      air(m),
      ...hills(m, 'dojo', 260, 110),
      gate(580, 374, 360, m) + word('踢馆', 580, 209, 30, gold[300]),
      ...paving('#8a7458'),
      [430, 480, 690, 734]
        .map(
          (x, i) =>
            box(x - 11, 300 + (i % 2) * 26, 22, 92 - (i % 2) * 26, WOOD) +
            oval(x, 300 + (i % 2) * 26, 11, 4, paper[300]),
        )
        .join(''),
      standing([580, 0.85, drum(0, 0, 1)]),
    ],
  ],
  banquet: [
    night,
    m => [
      air(m),
      hall(560, 330, 420, m, { t: 0.1 }),
      ...paving('#4d5450', 330),
      garland(330, 110, 770, 110, 34, 7, 0.8),
      standing(
        [480, 1.1, t.table(row([t.cup(), at(0, 0, 0.7, t.jar()), t.cup()], -36, 36))],
        [650, 1.2, t.table(row([t.cup(), at(0, 2, 0.9, t.teapot('#8a5c36')), t.cup()], -44, 42)), 400],
      ),
    ],
  ],
  shutters: [
    night,
    m => [
      air(m),
      standing(
        [330, 1, t.house(220, 190, m, { lit: false }), 380],
        [560, 1, t.house(230, 220, m, { lit: false }), 380],
        [760, 1, t.house(190, 180, m, { lit: false }), 380],
      ),
      ...paving('#353f3f'),
      fog('haze', 480, 380, 420, 60, m.haze, 0.7),
      lantern(448, 200, 1),
    ],
  ],
  bazaar: [
    night,
    m => [
      air(m),
      ...hills(m, 'bazaar', 230, 90),
      standing(
        [380, 1, t.house(130, 116, m), 330],
        [500, 1, t.house(150, 134, m, { sign: '茶' }), 330],
        [650, 1, t.house(180, 160, m, { sign: '米' }), 330],
      ),
      ...paving('#56503f', 326),
      standing([420, 0.68, t.stall(190, gold[400], row([t.basket('#c9803a'), t.basket('#c94a33')], -44, 84)), 366]),
      standing([560, 0.78, t.stall(200, cinnabar[500], row([t.teapot(), t.teapot('#8a5c36')], -40, 80, 0.8)), 380]),
      standing([704, 0.88, t.stall(200, celadon[400], row([t.parcel(), t.parcel(60, 40, paper[100])], -44, 84, 0.8))]),
      garland(300, 126, 760, 96, 30, 7, 0.9),
    ],
  ],
  cookhouse: [
    ember,
    m => [
      air(m),
      ...hills(m, 'cook', 290, 130),
      standing([420, 1, t.house(250, 190, m, { sign: '饭' })]),
      ...paving('#94704e'),
      standing([470, 0.95, t.stove(), 398]),
      t.steam(470, 300, 1),
      standing([350, 0.8, t.sack()]),
    ],
  ],
  backyard: [
    spring,
    m => [
      air(m),
      flat(0, 190, 750, 190, '#e6e0cb') +
        flat(0, 168, 750, 26, m.roof, `stroke="${ink[900]}" stroke-width="2.6"`) +
        stroke(times(34, i => `M${i * 23} 170v22`).join(''), ink[800], 3, 'opacity=".5"'),
      tree(680, 392, 1.25, '#4a3a30', '#f0b8b4', 4),
      ...paving('#b9b496'),
      standing(
        [470, 1.1, t.table(at(0, 0, 1.1, t.teapot('#a5694c')) + at(48, 4, 1, t.cup()))],
        [360, 1, t.stool()],
        [580, 1, t.stool()],
      ),
      t.steam(470, 280, 0.45),
    ],
  ],
  chores: [
    dawn,
    m => [
      air(m),
      ...hills(m, 'chores', 280, 120),
      standing([300, 1, t.house(210, 160, m)]),
      ...paving('#b5ae96'),
      standing([430, 1.25, well()], [560, 1, t.woodpile()]),
      pine(720, 388, 1.1, m.near, 4),
    ],
  ],
  ring: [
    ember,
    m => [
      air(m),
      ...hills(m, 'ring', 250, 110),
      hall(440, 300, 340, m, { t: 0.15 }),
      floor('#7a5a40', 300),
      crowd(230, 760, 330, mix(m.near, m.far, 0.25), 0.8),
      fightRing(470, 384, 420),
    ],
  ],
  gathering: [
    night,
    m => [
      air(m),
      ...hills(m, 'guild', 280, 120),
      gate(440, 376, 340, m),
      word('同道', 440, 222, 28, gold[300]),
      ...paving('#4d5450'),
      [280, 330, 560]
        .map((x, i) => banner(x, 386 - (i % 2) * 8, 230, [celadon[500], cinnabar[500], '#3b3550'][i]))
        .join(''),
      lantern(386, 300, 0.9) + lantern(494, 300, 0.9),
    ],
  ],
};
