// Pictures and lights of the skill tree, the soul jade wheel and the cards of a draw.
import { burst, glow, into, loop, motes, rim, ring } from '../lib/effects.mjs';
import { hall, lantern, MOOD, mountains, scene, sky } from '../lib/scenery.mjs';
import { rimmed, word } from '../lib/shapes.mjs';
import { mix, notch, path, rad, stroke, svg, T, times } from '../lib/svg.mjs';
import { table } from '../lib/tables.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;

/**
 * One number serves as both x and y of the centre, so this fits square pictures alone: 70 for the
 * socket of 140, 350 for the wheel of 700. Positive angles turn clockwise.
 */
const turned = (middle, angle, body) => `<g transform="rotate(${angle} ${middle} ${middle})">${body}</g>\n`;
/**
 * It dims what was painted before it and leaves later pieces bright, so its place in a list
 * matters. The top lies at y -145 so that parts of a scene above y 0 are dimmed too.
 */
const veil = alpha => path('M0 -145H750V1480H0Z', ink[900], `opacity="${alpha}"`);

/** The line ends 17 inside the picture, so that two pieces meet in a corner. */
const treeLine = (w, h, d) => state =>
  svg(w, h, stroke(d, ink[900], 9) + stroke(d, state === 'lit' ? gold[300] : ink[400], 4));

const treeTab = state => {
  // A state other than `on` gets the ink colours, so an unknown state looks like an unselected
  // tab.
  const [light, deep] = state === 'on' ? [cinnabar[400], cinnabar[600]] : [ink[500], ink[800]];
  return svg(
    100,
    100,
    rimmed(50, 50, 46, 'url(#face)', ink[900], 6) +
      rimmed(50, 50, 44, 'none', gold[400], 3) +
      rimmed(50, 50, 37, 'none', gold[500], 1),
    rad(
      'face',
      [
        [0, light],
        [1, deep],
      ],
      0.5,
      0.35,
    ),
  );
};

/**
 * The keys are the names that `jadeSocket` receives. A name without a key here would hand
 * `undefined` to `mix` and to the inner ring.
 */
const ELEMENTS = {
  gold: gold[400],
  wood: celadon[400],
  water: '#3f6f9e',
  fire: cinnabar[400],
  earth: '#8f6a3e',
  violet: '#6d55a0',
};

/**
 * The eight gold points are painted first because the dark rim has to cover their feet. A point
 * runs from y 1 to 12, and the rim of radius 60 and width 7 begins at y 6.5, so just the tips
 * stick out.
 */
const jadeSocket = element =>
  svg(
    140,
    140,
    times(8, i => turned(70, i * 45, path('M70 1L79 12H61Z', gold[400]))).join('') +
      rimmed(70, 70, 60, 'url(#bed)', ink[900], 7) +
      rimmed(70, 70, 60, 'none', gold[400], 3) +
      rimmed(70, 70, 52, 'none', ELEMENTS[element], 2),
    rad('bed', [
      [0, mix(ELEMENTS[element], ink[900], 0.25)],
      [1, mix(ELEMENTS[element], ink[900], 0.8)],
    ]),
  );

/** Trigrams around a five-pointed star, whose tips are the five slots. */
function jadeWheel() {
  // A broken bar is two pieces of 19 with a gap of 10, centred on x 350 like the whole one.
  const bar = (y, isWhole) => stroke(isWhole ? `M326 ${y}H374` : `M326 ${y}H345M355 ${y}H374`, gold[500], 5);
  // The three bits of `i` choose the bars, the lowest bit being the outermost at y 18. For `i` =
  // 5, binary 101, the outer and inner bars are whole and the middle one is broken. Counting from
  // 0 to 7 therefore gives all eight trigrams once. The extra 22.5 degrees puts the top of the
  // wheel between two of them.
  const trigram = i => turned(350, i * 45 + 22.5, times(3, line => bar(18 + line * 10, (i >> line) & 1)).join(''));
  // A step of 0.8π is 144 degrees, two fifths of a turn, so joining the tips in order draws a star
  // and not a pentagon. Tip 0 is at 350 110 and tip 1 near 491 544. The 240 is also the radius of
  // the ring in the plate, so the two must change together.
  const tip = i => `${350 + 240 * Math.sin(i * 0.8 * Math.PI)} ${350 - 240 * Math.cos(i * 0.8 * Math.PI)}`;
  return svg(
    700,
    700,
    rimmed(350, 350, 344, 'url(#plate)', gold[500], 2) +
      rimmed(350, 350, 300, 'none', gold[500], 1.5) +
      rimmed(350, 350, 240, 'none', gold[400], 3, 'opacity=".7"') +
      times(8, trigram).join('') +
      stroke(`M${times(5, tip).join('L')}Z`, gold[500], 2, 'opacity=".6"'),
    rad('plate', [
      [0, celadon[500], 0.9],
      [0.7, ink[800], 0.9],
      [1, ink[900], 0.9],
    ]),
  );
}

/**
 * The wide faint ring under the thin one makes a glow. The diamonds are centred at y 9, which is
 * 87 - 78 and thus on the ring, and the turns put them at 45, 135, 225 and 315 degrees.
 */
const jadeChosen = () =>
  svg(
    174,
    174,
    rimmed(87, 87, 78, 'none', gold[200], 12, 'opacity=".18"') +
      rimmed(87, 87, 78, 'none', gold[200], 3) +
      times(4, i => turned(87, 45 + i * 90, path('M87 1L95 9L87 17L79 9Z', cinnabar[400]))).join(''),
  );

export const invitationBack = () =>
  svg(
    160,
    216,
    path(notch(2, 2, 156, 212, 10), cinnabar[600], `stroke="${ink[900]}" stroke-width="3"`) +
      stroke(notch(10, 10, 140, 196, 8), gold[400], 2) +
      path(notch(52, 44, 56, 128, 6), paper[100]) +
      ['请', '帖'].map((letter, i) => word(letter, 80, 82 + i * 52, 44, ink[800])).join(''),
  );

/**
 * `draw` receives the name of the variant, such as `lit`, `on` or an element. The slices keep 24
 * at both ends of a tree line and leave 12 in the middle to stretch. In the inn scene the veil
 * stands before the lanterns so that they stay bright.
 */
export const pictures = {
  'scene/inn-door': scene(MOOD.dusk, m => [
    sky(m, 560, 330, 70, 750),
    mountains('far', 'inn2', 750, 760, 340, m.far, m.haze),
    mountains('near', 'inn6', 750, 1060, 280, mix(m.far, m.near, 0.6), m.far),
    path('M0 1280H750V1624H0Z', m.near),
    hall(375, 1290, 640, m, { floors: 2 }),
    veil(0.5),
    lantern(70, 1120, 1.3) + lantern(680, 1120, 1.3),
  ]),
  'tree-line-down': { size: [36, 60], slice: [24, 0, 24, 0], draw: treeLine(36, 60, 'M18 17V43') },
  'tree-line-across': { size: [60, 36], slice: [0, 24, 0, 24], draw: treeLine(60, 36, 'M17 18H43') },
  'tree-tab': { size: [100, 100], draw: treeTab },
  'jade-socket': { size: [140, 140], draw: jadeSocket },
  'jade-wheel': { size: [700, 700], scale: 1, draw: jadeWheel },
  'jade-chosen': { size: [174, 174], draw: jadeChosen },
  'invitation-back': { size: [160, 216], draw: invitationBack },
};

const SOUL_JADE = 81;

/** For each quality: "1" is the jade's entry, "2" its lasting light. */
function jadeLights() {
  // Rows of other types become an empty array, which `flatMap` drops, and the set removes repeated
  // qualities. No matching row means no lights at all, not an error.
  const qualities = new Set(table('item').flatMap(row => (row.ItemType === SOUL_JADE ? row.ItemQuality : [])));
  const both = (name, size, quality) => {
    const color = `q${quality}`;
    const light = loop(
      3,
      glow({ size, color, alpha: 0.7 }),
      motes({ w: size * 0.6, color, count: 5, size: 22, rise: 30 }),
    );
    // Both entries use the same `light`, so the entry leads into exactly what the lasting one
    // shows.
    return [
      [`${name}1_${quality}`, [into(light), burst({ size, color, count: 6 })]],
      [`${name}2_${quality}`, light],
    ];
  };
  // Quality 5, for example, gives `wuxing1_5`, `wuxing2_5`, `lingzhu1_5` and `lingzhu2_5`. The two
  // names differ in size alone, 190 against 280.
  return Object.fromEntries(
    [...qualities].flatMap(quality => [...both('wuxing', 190, quality), ...both('lingzhu', 280, quality)]),
  );
}

const cardLight = color => loop(2.4, rim({ w: 178, h: 241, color }));

/**
 * The values are functions, so the item table is read when an effect is built and not when the
 * module loads.
 */
export const effects = {
  'Common/Ani/SoulJade/ui_shzy': jadeLights,
  'Knight/Ani/Tree/Unlock/jinengjiesuo': () => ({
    play1: [burst({ size: 280 }), ring({ size: 240, at: 0.15 })],
    play2: loop(8, motes({ w: 700, h: 900, count: 22, bit: 'dot', size: 20, color: 'jade' })),
  }),
  'Recruit/kapai_liuguang': () => ({ play_jin: cardLight('q5'), play_zi: cardLight('q4') }),
};
