// Pictures and lights of the reward popups, the previews and the dialogs of the top bar.
import { burst, drawings, glow, group, loop, motes, rays, rim, slot, sprite } from '../lib/effects.mjs';
import { birds, join, MOOD, mountains, pine } from '../lib/scenery.mjs';
import { disc, word } from '../lib/shapes.mjs';
import { lin, mix, notch, path, placed, rad, stroke, svg, T } from '../lib/svg.mjs';
import { wash } from '../lib/wash.mjs';
import { table } from '../lib/tables.mjs';

const { ink, paper, gold, cinnabar, celadon, mist } = T;

/**
 * The colour has a quarter of its alpha at both ends and the full value between 18 and 82 percent.
 * The id must equal the one in the url that paints with it.
 */
const fadeAtSides = (id, color, alpha) =>
  lin(
    id,
    [
      [0, color, alpha * 0.25],
      [0.18, color, alpha],
      [0.82, color, alpha],
      [1, color, alpha * 0.25],
    ],
    'h',
  );

/**
 * The gold lines take the top and bottom 2 units. Both gradients run sideways, so between the
 * lines all rows of the band look the same.
 */
const band = () =>
  svg(
    750,
    48,
    path('M0 0H750V48H0Z', 'url(#ground)') + path('M0 0H750V2H0ZM0 46H750V48H0Z', 'url(#edge)'),
    lin(
      'ground',
      [
        [0, ink[800], 0.9],
        [0.5, ink[700], 0.96],
        [1, ink[800], 0.9],
      ],
      'h',
    ) + fadeAtSides('edge', gold[400], 1),
  );

const figureStand = () =>
  svg(
    260,
    60,
    `<ellipse cx="130" cy="30" rx="126" ry="26" fill="url(#floor)" stroke="${gold[400]}" stroke-width="2"/>` +
      `<ellipse cx="130" cy="30" rx="100" ry="18" fill="none" stroke="${gold[300]}" opacity=".5"/>`,
    rad('floor', [
      [0, gold[500]],
      [1, ink[800]],
    ]),
  );

/** Behind the name of an item. */
const previewWash = () =>
  wash(
    340,
    170,
    '.4',
    [
      [0, '#000'],
      [0.5, '#fff'],
      [0.92, '#fff'],
      [1, '#000'],
    ],
    disc(256, 52, 22, cinnabar[300]),
    mountains('far', 'preview1', 340, 120, 84, mist[300], paper[100], { len: 80 }),
    mountains('near', 'preview3', 340, 150, 56, mist[500], paper[100], { len: 100 }),
    birds(170, 44, mist[600], 0.5),
  );

/** A landscape that climbs with the range, under the names of its titles: by day for the upright, by night for the evil. */
function titleRange(level, side) {
  // Any side other than 'good' counts as evil, for the mood, the names and the frame alike.
  const isGood = side === 'good';
  const mood = isGood ? MOOD.dawn : MOOD.ember;
  // The cell holds the first and last title level, separated by a comma: '4,6' becomes 4 and 6.
  // Number(level) lets the level arrive as text, which a strict comparison with the table would
  // otherwise miss. A level without a row throws here.
  const [lowest, highest] = String(table('title_pre').find(row => row.Level === Number(level)).TitleLevel)
    .split(',')
    .map(Number);
  // Both bounds are included, and the names keep the order of the table.
  const names = table('title_config')
    .filter(row => row.TitleLevel >= lowest && row.TitleLevel <= highest)
    .map(row => (isGood ? row.TitleNameGood : row.TitleNameEvil));
  const name = (text, i) => {
    // Five characters still fit at 38; six shrink to 200 / 6 = 33.3. Spreading the text counts
    // whole characters even where one takes two code units.
    const size = Math.min(38, 200 / [...text].length);
    // Lines are 48 apart and centred on 78: three names stand at 30, 78 and 126, a single one at
    // 78.
    const y = 78 + (i - (names.length - 1) / 2) * 48;
    return word(text, 145, y, size, isGood ? paper[50] : gold[200], 7);
  };
  // The stops are i / length, so the last one lies short of 1 and its colour fills the rest: three
  // colours stand at 0, 1/3 and 2/3. With the level the sun climbs and the hills grow: at level 1
  // the sun is at 82 and the far range 52 high, at level 3 they are at 54 and 96.
  const { body, defs } = join(
    {
      defs:
        lin(
          'sky',
          mood.sky.map((color, i) => [i / mood.sky.length, color]),
        ) + `<clipPath id="plate">${path(notch(2, 2, 286, 166, 12), '#000')}</clipPath>`,
    },
    path('M0 0H290V170H0Z', 'url(#sky)'),
    disc(isGood ? 244 : 46, 96 - level * 14, 18 + level * 2, mood.sun),
    mountains('far', `range${level}${side}`, 290, 140, 30 + level * 22, mood.far, mood.haze, { len: 70 }),
    mountains('near', `foot${level}${side}`, 290, 176, 30 + level * 10, mood.near, mood.far, { len: 110 }),
  );
  // Only the landscape is clipped to the plate. The frame follows the same outline and covers the
  // cut edge, and the names come last, over everything.
  return svg(
    290,
    170,
    `<g clip-path="url(#plate)">\n${body}</g>` +
      stroke(notch(2, 2, 286, 166, 12), isGood ? gold[400] : cinnabar[400], 3) +
      names.map(name).join(''),
    defs,
  );
}

/** A hanging scroll with room for columns of text above its hills. */
function moralScroll(side) {
  const silk = side === 'good' ? celadon[500] : cinnabar[600];
  const hills = side === 'good' ? mist[500] : mix(cinnabar[600], ink[600], 0.6);
  // The dark roll is painted over the gold bar and is shorter, so 18 units of gold show as a knob
  // at each end.
  const rod = y =>
    path(`M4 ${y}H476V${y + 18}H4Z`, gold[400], `stroke="${ink[900]}" stroke-width="3"`) +
    path(`M22 ${y - 3}H458V${y + 21}H22Z`, ink[700], `stroke="${ink[900]}" stroke-width="3"`);
  // The hills are as wide as the whole scroll; the clip, equal to the sheet of paper, keeps them
  // off the silk border.
  const { body, defs } = join(
    { defs: '<clipPath id="sheet"><path d="M52 56H428V800H52Z"/></clipPath>' },
    disc(340, 668, 26, cinnabar[300]),
    mountains('far', `scroll${side}`, 480, 760, 110, mix(hills, paper[100], 0.55), paper[100], { len: 100 }),
    mountains('near', `scrollFoot${side}`, 480, 810, 90, hills, paper[200], { len: 140 }),
    side === 'good' ? pine(96, 790, 0.7, ink[600], 2) : birds(110, 676, ink[700], 0.8),
  );
  // The rods come last because they hide the upper and lower ends of the silk, at 14 and 846.
  return svg(
    480,
    860,
    path('M26 14H454V846H26Z', silk) +
      path('M52 56H428V800H52Z', paper[100]) +
      `<g clip-path="url(#sheet)">\n${body}</g>` +
      stroke('M52 56H428V800H52Z', gold[400], 2) +
      rod(6) +
      rod(834),
    defs,
  );
}

const lettering = (text, size, w, h) => svg(w, h, placed(drawings.lettering(text, size), { w, h }));

export const pictures = {
  'reward-band': { size: [750, 48], scale: 1, slice: [8, 0, 8, 0], draw: band },
  'title-stroke': { size: [560, 110], scale: 1, draw: () => drawings.band(560, 110) },
  'triumph-words': { size: [396, 118], draw: text => lettering(text, 84, 396, 118) },
  'power-word': { size: [110, 62], draw: () => lettering('战力', 44, 110, 62) },
  'figure-stand': { size: [260, 60], draw: figureStand },
  'preview-wash': { size: [340, 170], scale: 1, draw: previewWash },
  'title-range': { size: [290, 170], scale: 1.5, draw: titleRange },
  'moral-scroll': { size: [480, 860], scale: 1, draw: moralScroll },
};

/** The slots start in one place, where code lines up what hangs on them; then the arrow and the rise close up. */
function powerRise() {
  // Holds a slot at 0 for the first 0.17 seconds, then slides it left by the given distance until
  // 0.42. It is invisible until 0.25, so its wait at the starting place is not seen.
  const closesUp = by => ({ seconds: 2.1, x: { 0.08: 0, 0.2: [-by, 'out'] }, alpha: { 0.12: 0, 0.22: 1 } });
  // The times are fractions of 2.1 seconds, and the group, the band and the moving slots repeat
  // that number; they keep step only while it is the same in all of them. The whole fades from
  // 0.86, about 1.8 seconds in, while it rises by 40.
  return group(
    { seconds: 2.1, alpha: { 0: 0, 0.06: 1, 0.86: 1, 1: 0 }, y: { 0.86: 0, 1: -40 } },
    glow({ size: 560, color: 'fire', scaleY: 0.45 }),
    sprite(drawings.band(720, 112), { pixels: 1, seconds: 2.1, scaleX: { 0: 0.2, 0.1: [1, 'out'] } }),
    motes({ w: 620, h: 150, count: 14 }),
    burst({ size: 380, x: -40, at: 1.05 }),
    group({ x: -40 }, slot('zhanli'), slot('number_1'), slot('arrow', closesUp(112)), slot('number_2', closesUp(36))),
  );
}

/**
 * A box gives left, top, width and height around the origin. That of 'ownTitle' is the size of the
 * 'title-range' picture, and its rim of 286 x 166 follows the plate's frame.
 */
export const effects = {
  'Prop/Ani/rewardLight': () => ({
    box: [-375, -375, 750, 750],
    idle: loop(6, rays({ size: 780 }), motes({ w: 700, h: 340, count: 24, rounds: 3 })),
  }),
  'Prop/Ani/showcase': () => ({
    box: [-210, -210, 420, 420],
    idle: loop(4, glow({ size: 380, alpha: 0.6 }), motes({ w: 340, h: 260, count: 10 })),
  }),
  'Common/Ani/ownTitle': () => ({ box: [-145, -85, 290, 170], idle: loop(3, rim({ w: 286, h: 166 })) }),
  'Common/Ani/ui_zhanlitisheng/ui_zhanlitisheng': () => ({ play1: [powerRise()] }),
};
