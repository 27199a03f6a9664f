// The places of the offers. What is given stands on the right; the left is left calm for words.
import {
  bamboo,
  banner,
  birds,
  boat,
  bridge,
  cloud,
  crag,
  fog,
  garland,
  gate,
  hall,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  tree,
} from '../../lib/scenery.mjs';
import { disc, oval, word } from '../../lib/shapes.mjs';
import { lin, mix, path, r, stroke, times, T } from '../../lib/svg.mjs';
import { crowd, drum, ring as fightRing } from '../arena/props.mjs';
import { willowTree } from '../travel/lands.mjs';
import { at, gear, tent, waterClock, well } from '../world/props.mjs';
import {
  air,
  floor,
  hills,
  inside,
  jarsOn,
  noon,
  paperWindow,
  paving,
  placeOf,
  row,
  standing,
  sun,
  water,
} from './parts.mjs';
import * as t from './things.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
const { box, DARK, flat, light, STONE, WOOD } = t;
const { dusk, dawn, night, spring, ember, dream, snow } = MOOD;

const PLACES = {
  bank: [
    dusk,
    () => [
      ...inside('#8a5c36', 520),
      at(330, 122, 1, t.drawers(9, 6)),
      standing([560, 1, t.counter(420, 118)], [510, 1.05, t.ingots(3), 256], [650, 1, t.chest(), 256]),
      stroke('M372 86V132M712 86V120', ink[900], 2) + lantern(372, 156, 1.1) + lantern(712, 146, 1.2),
    ],
  ],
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
  pier: [
    dawn,
    m => [
      air(m),
      sun(m, 560, 196, 46),
      ...hills(m, 'ferry', 290, 130),
      ...water(m, 300),
      boat(430, 330, 1.5, mix(m.near, m.haze, 0.15)),
      times(10, i => box(470 + i * 29, 362 - i * 0.6, 27, 40, i % 2 ? WOOD : '#7d5230', 2)).join(''),
      stroke('M484 366V300M584 364V292M690 362V284M484 314Q534 334 584 306Q640 330 690 298', DARK, 9),
      standing([640, 0.85, t.chest(), 374], [548, 0.85, t.sack(), 378]),
      birds(330, 150, m.near, 0.8),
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
  tea: [
    spring,
    m => [
      air(m),
      ...hills(m, 'tea', 280, 120),
      ...water(m, 290),
      floor('#a9b78a', 330),
      willowTree(700, 372, 0.85, '#4a3a2c', '#7fa05c'),
      standing([590, 1.9, t.umbrella('#c9603f'), 386]),
      standing(
        [560, 1.15, t.table(at(-8, 0, 1.2, t.teapot()) + at(44, 4, 1, t.cup()) + at(-56, 4, 1, t.cup()))],
        [438, 1.1, t.stool()],
        [684, 1.1, t.stool()],
      ),
      t.steam(566, 256, 0.5),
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
  camp: [
    ember,
    m => [
      air(m),
      ...hills(m, 'camp', 320, 190),
      light(680, 130, 130) + at(680, 366, 1, t.watchtower()),
      floor(mix(m.near, '#7a5238', 0.5), 344),
      banner(430, 386, 250, cinnabar[500], '令') + banner(520, 372, 200, ink[700]) + banner(366, 372, 180, ink[700]),
      standing([600, 0.95, drum(0, 0, 1, '令')]),
    ],
  ],
  study: [
    dream,
    m => [
      ...inside('#6a4a4a', 560, 0.8),
      disc(470, 214, 92, m.sky[2], `stroke="${DARK}" stroke-width="13"`) + disc(500, 196, 26, m.sun, 'opacity=".9"'),
      bamboo(400, 470, 300, 150, mix(m.near, m.far, 0.4), 3),
      stroke('M640 110V250M700 110V250', DARK, 3) +
        box(616, 110, 48, 130, paper[100]) +
        box(676, 110, 48, 130, paper[100]) +
        word('行', 640, 174, 34, ink[700]) +
        word('便', 700, 174, 34, ink[700]),
      standing(
        [560, 1, t.counter(400, 92, '#6b3a2c')],
        [470, 0.9, t.parcel(86, 22, '#2f4a63'), 286],
        [470, 0.9, t.parcel(80, 18, paper[100]), 266],
      ),
      stroke('M640 286V238M656 286L664 240M626 286L618 244', DARK, 5) +
        box(614, 262, 56, 26, celadon[400]) +
        lantern(392, 110, 1),
    ],
  ],
  milestone: [
    dawn,
    m => [
      air(m),
      ...hills(m, 'mile', 270, 190),
      birds(560, 130, m.near, 0.9),
      mountains('near', 'mile2', 750, 370, 130, mix(m.far, m.near, 0.4), m.haze),
      floor('#9fa882', 348),
      path('M430 460Q560 400 520 372T600 330L616 330Q590 352 606 372T640 460Z', '#e0d3ab'),
      standing([470, 1.5, box(-22, -66, 44, 66, STONE) + word('十四', 0, -34, 18, ink[800])]),
      pine(690, 388, 1.15, m.near, 3),
      standing([384, 0.8, t.sack('#b9a376')]),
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
  cellar: [
    night,
    () => [
      flat(0, 0, 750, 460, '#1b1d1f'),
      stroke(
        times(
          9,
          i => `M0 ${i * 46 + 12}H750${times(9, k => `M${k * 92 + (i % 2) * 46} ${i * 46 + 12}v46`).join('')}`,
        ).join(''),
        '#3a3a36',
        3,
      ),
      light(540, 210, 280, 1),
      path(
        'M330 392V190Q330 80 540 80T750 190V392H700V200Q690 130 540 130T380 200V392Z',
        '#55524a',
        `stroke="${ink[900]}" stroke-width="3"`,
      ),
      floor('#4c463b'),
      standing(
        [430, 1.05, t.jar('#6b4434', '酒')],
        [680, 1.15, t.jar('#4f3a2c', '醋')],
        [560, 1.3, t.chest()],
        [494, 0.8, t.jar('#39474b')],
      ),
      stroke('M540 130V150', ink[900], 3) + lantern(540, 176, 1.2),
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
  kitchen: [
    ember,
    m => [
      ...inside('#7a4a34', 560),
      at(380, 120, 1, t.ladles(190)),
      paperWindow(610, 116, 110, 92, m),
      jarsOn(390, 262, 3, 54, 0.62),
      standing([610, 1.25, t.stove()], [440, 0.95, t.basket('#8fae5a')], [408, 0.8, t.sack()]),
      t.steam(604, 270, 1.1),
    ],
  ],
  guild: [
    dusk,
    () => [
      ...inside('#5a2f28', 560, 0.9),
      [400, 730].map(x => flat(x - 15, 0, 30, 392, cinnabar[600], `stroke="${ink[900]}" stroke-width="3"`)).join(''),
      [452, 516, 612, 676]
        .map(
          (x, i) =>
            t.shape(`M${x - 24} 92h48v136l-24 22l-24 -22Z`, [celadon[500], '#3b3550', '#6b4434', ink[600]][i]) +
            word('山水风月'[i], x, 160, 34, gold[300]),
        )
        .join(''),
      standing([564, 1, t.steps(260, 2)], [564, 1, t.seat(), 356]),
    ],
  ],
  lanterns: [
    dream,
    m => [
      air(m),
      ...hills(m, 'float', 270, 120),
      bridge(430, 760, 330, m),
      ...water(m, 330),
      [
        [400, 372, 0.9],
        [480, 400, 1.1],
        [566, 366, 0.8],
        [640, 396, 1.15],
        [710, 374, 0.9],
      ]
        .map(
          ([x, y, k]) =>
            light(x, y, 46 * k) +
            at(
              x,
              y,
              k,
              t.shape('M-20 0Q-30 -14 -16 -18Q0 -30 16 -18Q30 -14 20 0Q0 10 -20 0Z', '#e59a8c') +
                path('M-5 -16Q0 -34 5 -16Z', '#ffe3a0'),
            ),
        )
        .join(''),
      [
        [450, 120, 0.8],
        [560, 80, 0.6],
        [690, 140, 0.9],
        [620, 180, 0.5],
      ]
        .map(([x, y, k]) => light(x, y, 40 * k) + at(x, y, k, t.shape('M-15 -22H15L20 18H-20Z', '#f0b45e', 2)))
        .join(''),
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
  race: [
    snow,
    m => [
      air(m),
      ...hills(m, 'race', 300, 230),
      {
        defs: lin('snow', [
          [0, '#f6f7f3'],
          [1, '#b5c2c6'],
        ]),
        body: path('M0 370Q240 300 460 330T750 250V460H0Z', 'url(#snow)'),
      },
      stroke('M420 440Q560 400 600 340T730 262', '#c3ced1', 16, 'opacity=".8"'),
      [
        [470, 420, 150],
        [592, 362, 120],
        [690, 300, 90],
      ]
        .map(([x, y, h], i) => banner(x, y, h, cinnabar[500], '争先'[i] ?? ''))
        .join(''),
      pine(400, 350, 0.8, m.near, 2) + pine(734, 392, 1, m.near, 8),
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
  auction: [
    dusk,
    () => [
      ...inside('#6b4030', 570),
      t.shape('M390 86H470Q466 230 400 300V372H380ZM750 86H670Q674 230 740 300V372H760Z', cinnabar[500]),
      t.shape(
        'M380 86H760V118Q730 150 697 118Q665 150 633 118Q602 150 570 118Q538 150 507 118Q475 150 443 118Q412 150 380 118Z',
        cinnabar[600],
      ),
      standing(
        [570, 1, t.counter(200, 74, '#5a2f28')],
        [570, 1, disc(0, -40, 44, '#ffe6b0', 'opacity=".35"') + t.jar('#5f86a8'), 300],
      ),
      standing([450, 0.8, t.stool()], [690, 0.8, t.stool()]),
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
  peaks: [
    snow,
    m => [
      air(m),
      sun(m, 560, 150, 40),
      ...hills(m, 'peaks', 330, 250),
      cloud(400, 330, 1, paper[50], 0.8) + cloud(720, 300, 0.9, paper[50], 0.8),
      crag(570, 318, 240, 200, m),
      stroke('M540 318L530 214M604 318L616 214', ink[800], 12) +
        stroke('M540 318L530 214M604 318L616 214', '#dfe6e4', 7) +
        stroke('M516 236L548 230M600 230L632 236', gold[400], 8),
      cloud(500, 420, 1.1, paper[50], 0.9) + cloud(680, 430, 1, paper[50], 0.9),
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
  pavilion: [
    dawn,
    m => [
      air(m),
      sun(m, 450, 150, 40),
      ...hills(m, 'lake', 280, 110),
      ...water(m, 280),
      hall(620, 330, 200, m, { t: 0.08, lit: false }),
      times(6, i => oval(400 + i * 52, 376 + (i % 3) * 16, 27, 8, '#6f8f5f')).join('') +
        [430, 540].map(x => disc(x, 366, 9, '#e9a9a0')).join(''),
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
  desk: [
    dawn,
    m => [
      ...inside('#96693c', 470, 0.9),
      paperWindow(330, 112, 170, 150, m),
      [0, 1, 2]
        .map(
          i =>
            box(530 + i * 24, 112, 17, 70, i % 2 ? paper[200] : paper[300], 2) +
            stroke(`M${538 + i * 24} 122v46`, ink[600], 4, 'stroke-dasharray="5 6"'),
        )
        .join(''),
      standing(
        [470, 1, t.counter(560, 110)],
        [400, 0.9, t.parcel(92, 24, '#2f4a63'), 266],
        [512, 0.75, t.teapot(), 266],
      ),
    ],
  ],
  clockwork: [
    night,
    () => [
      ...inside('#3f5a58', 520, 0.8),
      disc(470, 190, 96, '#2b3d3e', `stroke="${gold[500]}" stroke-width="6"`) +
        [...'子丑寅卯辰巳午未申酉戌亥']
          .map((sign, i) => word(sign, 470 + 76 * Math.sin(i * 0.5236), 190 - 76 * Math.cos(i * 0.5236), 22, gold[300]))
          .join('') +
        disc(470, 190, 48, 'none', `stroke="${gold[500]}" stroke-width="2"`) +
        stroke('M456 222L484 152', gold[300], 6) +
        disc(470, 190, 8, cinnabar[400]),
      at(600, 130, 1.5, gear(34)) + at(672, 190, 1.2, gear(26)),
      at(420, 386, 1.4, waterClock()),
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
  footbridge: [
    dawn,
    m => [
      air(m),
      sun(m, 470, 150, 38),
      ...hills(m, 'arch', 270, 170),
      ...water(m, 316),
      bridge(440, 740, 350, m),
      willowTree(410, 360, 0.6, '#4a3a2c', '#8fae6a'),
    ],
  ],
  grove: [
    noon,
    m => [
      air(m),
      ...hills(m, 'grove', 280, 90),
      bamboo(340, 760, 372, 360, mix('#5f8f5a', m.haze, 0.35), 8),
      floor('#9fb184', 354),
      bamboo(690, 770, 392, 400, '#4c7a4c', 3) + bamboo(320, 390, 392, 400, '#4c7a4c', 2),
      [470, 530, 590]
        .map((x, i) => box(x - 12, 330 - i * 22, 24, 62 + i * 22, WOOD) + oval(x, 330 - i * 22, 12, 5, paper[300]))
        .join(''),
    ],
  ],
  stairs: [
    night,
    m => [
      air(m),
      sun(m, 420, 130, 34),
      ...hills(m, 'stairs', 320, 150),
      pagoda(600, 316, 130, m),
      path('M0 460V380Q300 330 480 340L600 316L700 330L750 340V460Z', mix(m.near, m.far, 0.4)),
      times(8, i => box(560 - i * 9, 322 + i * 15, 86 + i * 18, 13, mix(STONE, m.near, 0.25 + i * 0.03), 2)).join(''),
      lantern(534, 330, 0.7) + lantern(676, 330, 0.7),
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

  // The passes: what is done every day, sought, practised and built together.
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
  cave: [
    dream,
    m => [
      air(m),
      ...hills(m, 'cave', 300, 160),
      floor(mix(m.near, '#5f5444', 0.4), 360),
      path(
        'M0 0H750V460H700Q740 300 640 190Q540 90 420 130Q300 180 320 300Q330 400 280 460H0Z',
        mix(m.near, ink[900], 0.35),
      ),
      stroke(
        'M300 0Q360 60 340 128M520 0Q500 50 530 96M700 60Q660 130 690 210M250 200Q290 240 282 320',
        m.far,
        5,
        'opacity=".25"',
      ),
      light(440, 330, 130),
      standing([400, 1, t.chest()], [480, 0.8, t.jar()]),
      standing([520, 0.9, t.sack()]),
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

  // Visits, meals and presents.
  threshold: [
    noon,
    m => [
      ...inside('#8a5c36', 380, 0.4),
      flat(270, 116, 230, 268, m.sky[2]) +
        path('M270 250Q330 200 390 236T500 220V384H270Z', m.far) +
        path('M270 320Q380 290 500 316V384H270Z', '#9fb184') +
        path('M360 384Q400 350 380 318H396Q420 350 430 384Z', '#e0d3ab'),
      stroke('M270 116h230v268h-230Z', DARK, 16),
      box(278, 118, 214, 44, '#c9a260') + stroke(times(4, i => `M280 ${127 + i * 9}H490`).join(''), DARK, 1.6),
      standing([560, 1, t.stool()], [220, 1, t.jar('#4f6a62')]),
    ],
  ],
  steamers: [
    ember,
    () => [
      ...inside('#96603c', 400, 1),
      at(250, 118, 1, t.ladles(280)),
      standing([400, 1, t.counter(400, 92)], [320, 1, t.steamers(3), 286], [430, 1, t.steamers(2), 286]),
      t.steam(320, 170, 0.9) + t.steam(430, 210, 0.8),
    ],
  ],
  presents: [
    night,
    m => [
      ...inside('#4f5a6b', 380, 0.9),
      paperWindow(270, 120, 130, 120, m) + paperWindow(430, 120, 130, 120, m),
      standing(
        [310, 1, t.parcel(110, 76)],
        [310, 1, t.parcel(76, 46, cinnabar[300]), 308],
        [430, 1, t.parcel(96, 100, celadon[300])],
        [530, 1, t.parcel(84, 56, gold[300])],
      ),
    ],
  ],
  campfire: [
    night,
    m => [
      air(m),
      ...hills(m, 'camping', 310, 150),
      floor('#35433a', 340),
      pine(470, 352, 1.3, mix(m.near, m.far, 0.25), 2) + pine(690, 356, 1.5, mix(m.near, m.far, 0.25), 6),
      at(650, 384, 1.7, tent()),
      light(500, 360, 130) + at(500, 388, 1, t.campfire()),
      standing([420, 0.9, t.sack()]),
    ],
  ],
};

export const offerPlace = placeOf(PLACES);
