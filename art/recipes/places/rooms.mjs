// Places of offers under a roof.
import { bamboo, lantern, MOOD } from '../../lib/scenery.mjs';
import { disc, word } from '../../lib/shapes.mjs';
import { mix, path, stroke, times, T } from '../../lib/svg.mjs';
import { at, gear, waterClock } from '../world/props.mjs';
import { floor, inside, jarsOn, noon, paperWindow, standing } from './parts.mjs';
import * as t from './things.mjs';

/**
 * Holds the indoor places, each a mood paired with a function that returns its layers from back to
 * front. Apart from the cellar, which paints its own brick wall, they start from inside, whose
 * boards fill the whole picture and so must come before everything else. Windows, shelves and
 * hangings follow on the wall, then furniture through standing, with steam or lanterns near the
 * end where there are any. offers.mjs merges the table with the streets and the countryside for
 * placeOf.
 */
const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * The cellar uses flat to cover the whole picture, since no boards lie beneath it. Its courses are
 * 46 apart and its upright joints 92 apart, with odd courses shifted by 46: joints start at 0, 92,
 * 184 in the first course and at 46, 138, 230 in the second. The last course, at 380, is hidden by
 * the floor, which begins at 370. light comes after the bricks, or they would cover it.
 */
const { box, DARK, flat, light } = t;
/**
 * inside takes a wood colour and not a mood, so for places whose function has no parameter the
 * mood matters only to the lampDef that placeOf adds. Those that take m use it for what is seen
 * through an opening or for window paper: study and threshold fill theirs with m.sky[2], so their
 * mood needs at least three sky colours.
 */
const { dusk, dawn, night, ember, dream } = MOOD;

/**
 * Goods on a counter carry their own y, as 384 would put them on the floor; the upper parcel in
 * presents is at 308, which is 384 less the 76 of the parcel below. The dial in clockwork sets
 * twelve signs 0.5236 radians, or 30 degrees, apart on a radius of 76 around 470, 190. Sine for x
 * and minus cosine for y start it at the top and run clockwise: sign 0 is at 470, 114 and sign 3
 * at 546, 190. In guild the positions, colours and signs are matched by index, so the three must
 * stay equally long.
 */
export const ROOMS = {
  bank: [
    dusk,
    () => [
      ...inside('#8a5c36', 520),
      at(330, 122, 1, t.drawers(9, 6)),
      standing([560, 1, t.counter(420, 118)], [510, 1.05, t.ingots(3), 256], [650, 1, t.chest(), 256]),
      stroke('M372 86V132M712 86V120', ink[900], 2) + lantern(372, 156, 1.1) + lantern(712, 146, 1.2),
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
};
