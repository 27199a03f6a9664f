// Places of offers out of town: water, woods and mountains.
import {
  bamboo,
  banner,
  birds,
  boat,
  bridge,
  cloud,
  crag,
  hall,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
} from '../../lib/scenery.mjs';
import { disc, oval, word } from '../../lib/shapes.mjs';
import { lin, mix, path, stroke, times, T } from '../../lib/svg.mjs';
import { drum } from '../arena/props.mjs';
import { willowTree } from '../travel/lands.mjs';
import { at, tent } from '../world/props.mjs';
import { air, floor, hills, noon, standing, sun, water } from './parts.mjs';
import * as t from './things.mjs';

/**
 * Holds the outdoor places as data: a name leads to a pair of a mood and a function that takes
 * that mood and returns the layers, first painted first. Each list opens with the shared sky and
 * hills, then lays its own water or ground and its props over them. Nothing is drawn on import,
 * since placeOf runs a function only when its place is asked for. offers.mjs spreads this table
 * last, after ROOMS and STREETS, so a name repeated here would replace theirs.
 */
const { ink, paper, gold, cinnabar } = T;
/**
 * box and light give plain text, so they may be joined with + to a stroke, a word or an oval and
 * count as one layer. air, sun and floor give objects of defs and body instead: each must stay an
 * item of its own in the list, because + would turn it into the words [object Object]. hills and
 * water give lists, which are spread in place.
 */
const { box, DARK, light, STONE, WOOD } = t;
/**
 * The mood named first in a pair comes back to its function as m. Hills, water and distant trees
 * take their colours from it, so another mood recolours them together, while literal colours such
 * as the grass '#9fb184' stay as written. noon is not part of MOOD: parts.mjs makes it from
 * MOOD.spring with another sky, haze, far and near.
 */
const { dawn, night, spring, ember, dream, snow } = MOOD;

/**
 * Order decides what hides what: the cave's rock is one shape with an opening, laid after hills
 * and floor so that they show only through it. Steps in stairs move 9 left and grow 18 wider each
 * time, which keeps their middle at 603: the first spans 560 to 646, the last 497 to 709. The
 * posts in grove start at 330, 308 and 286 and are 62, 84 and 106 high, so all end at 392. In race
 * the text has two signs for three banners, and ?? '' leaves the third blank. The gradient id
 * 'snow' must differ from the helpers' ids.
 */
export const COUNTRYSIDE = {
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
