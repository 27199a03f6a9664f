// Results and records of fights: the titles of victory and defeat, the best hero's entrance, crests and banners.
import {
  burst,
  drawings,
  dust,
  event,
  fall,
  glint,
  glow,
  group,
  held,
  into,
  loop,
  motes,
  rays,
  seal,
  slot,
  sparks,
  splash,
  sprite,
  title,
  wave,
} from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { fog, MOOD, mountains, scene, sky } from '../lib/scenery.mjs';
import { disc, lettered, pen, word } from '../lib/shapes.mjs';
import { brush, lin, mix, notch, path, placed, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * Index 0 is the light tone and 1 the dark one. The broken blade, the shard and the cold words all
 * take their steel from this pair, so one change keeps them matching.
 */
const STEEL = ['#eef3f2', '#9fb0b2'];
const SLATE = '#3f5563';

const shape = pen(3);

/** A swallow-tailed war flag, 300 x 330; the foot of its pole is at 20, 330. */
function flag(text, mirrored) {
  // The cloth begins at x 24, the right edge of the pole (16 to 24), so no gap shows between them.
  // The point at 238, 104 cuts the swallow tail between the tips at 290 and 286.
  const cloth = 'M24 40C90 16 150 66 290 34L238 104L286 168C160 206 96 150 24 186Z';
  const body =
    shape('M16 28H24V328H16Z', mix(gold[500], ink[800], 0.4)) +
    shape('M20 2L30 24L20 34L10 24Z', gold[300]) +
    shape(cloth, 'url(#c)') +
    stroke('M34 52C92 34 150 78 262 52L224 104L262 163C160 190 98 138 34 170Z', gold[300], 3);
  // Mirroring sends x to 300 - x: the pole's middle moves from 20 to 280, which is why users of a
  // mirrored flag must turn it about another point.
  const flip = mirrored ? 'transform="translate(300 0) scale(-1 1)"' : '';
  // The letter is added outside the flipped group, because inside it the character would read
  // backwards. Its place is therefore mirrored by hand: 300 - 128 = 172.
  const letter = word(text, mirrored ? 172 : 128, 108, 84, gold[200]);
  // Four colours need stops at i / 3, that is 0, 1/3, 2/3 and 1, to cover the whole width; light
  // and dark reds in turn look like folds.
  const folds = [cinnabar[600], cinnabar[400], cinnabar[500], cinnabar[400]].map((color, i) => [i / 3, color]);
  return svg(300, 330, `<g ${flip}>${body}</g>${letter}`, lin('c', folds, 'h'));
}
/**
 * The foot of the pole as fractions of the drawing's width and height, in the form a sprite's
 * pivot takes. It holds for the unmirrored flag; the mirrored one needs 1 - 20/300 across.
 */
const FLAG_FOOT = [20 / 300, 1];

/** A sword with its point down, 110 x 340; the lower half of the blade has broken off. */
const brokenSword = () =>
  svg(
    110,
    340,
    shape('M38 112H72V318L62 300L55 334L46 306L38 324Z', 'url(#s)') +
      stroke('M55 116V290', STEEL[1], 2) +
      stroke('M72 214L60 226L66 240M38 170L48 180', ink[700], 2.5) +
      shape('M46 26H64V96H46Z', SLATE) +
      stroke(times(5, i => `M46 ${36 + i * 12}L64 ${44 + i * 12}`).join(''), ink[900], 2) +
      shape('M8 96Q55 82 102 96L94 116Q55 106 16 116Z', gold[500]) +
      shape('M55 6L70 18L64 30H46L40 18Z', gold[500]),
    lin(
      's',
      [
        [0.45, STEEL[0]],
        [0.55, STEEL[1]],
      ],
      'h',
    ),
  );
const shard = () =>
  svg(190, 44, shape('M4 6H150L186 22L150 38H10L26 28L6 20L22 14Z', STEEL[1]) + stroke('M30 22H160', STEEL[0], 2));
/**
 * The cord starts at the top middle, so a pivot of [0.5, 0] lets the tassel swing from the point
 * where it is tied.
 */
const tassel = () =>
  svg(
    40,
    120,
    stroke('M20 2V44', cinnabar[600], 3) + disc(20, 46, 7, gold[500]) + shape('M14 52H26L34 116H6Z', cinnabar[600], 2),
  );
const coldWords = (text, size) => {
  // The box grows with the text: two characters at size 84 give 84 * 2.7 = 226.8 by 117.6, which
  // is why the crest places them in 228 x 118. The glyphs and the gap between them take 2.2 sizes,
  // and the rest is margin for the outline.
  const [w, h] = [size * (text.length * 1.2 + 0.3), size * 1.4];
  const words = lettered(text, { size, x: w / 2, y: h / 2, gap: size * 0.2 }, 'url(#w)', size * 0.14);
  return svg(
    w,
    h,
    words,
    lin('w', [
      [0.2, STEEL[0]],
      [1, STEEL[1]],
    ]),
  );
};

/** Where the last bout was fought: a mound before a great moon with what is left standing on it. */
const afterDuel = won => m => [
  sky(m, 375, 925, 150, 750),
  mountains('far', 'after', 750, 1080, 260, m.far, m.haze, { len: 220 }),
  fog('mist', 375, 1090, 700, 90, m.haze, 0.6),
  placed(
    won ? flag('胜') : brokenSword(),
    won ? { x: 366, y: 880, w: 280, h: 308 } : { x: 318, y: 900, w: 100, h: 309 },
  ),
  path('M-20 1210Q180 1180 300 1176Q375 1150 460 1176Q600 1186 770 1220V1480H-20Z', m.near),
  stroke(
    times(
      46,
      i => `M${i * 17 - 8} ${1212 + (i % 5) * 9}q${(i % 3) * 5 - 3} -20 ${(i % 4) * 6 - 4} -${26 + (i % 7) * 4}`,
    ).join(''),
    m.near,
    4,
  ),
  path('M0 -145H750V1479H0Z', ink[900], 'opacity=".28"'),
];

/** The still title of a result of several bouts, 600 x 200. */
function crest(kind) {
  // Both crests share this band. It is painted after the flags or the sword, so it lies across
  // their lower parts, and before the words.
  const band = placed(drawings.band(520, 112), { x: 40, y: 80, w: 520, h: 112 });
  // Any kind other than 'win' gets the crest of defeat.
  if (kind !== 'win')
    return svg(
      600,
      200,
      `<g transform="rotate(24 420 150)">${placed(brokenSword(), { x: 390, y: -4, w: 58, h: 180 })}</g>` +
        band +
        placed(coldWords('惜败', 84), { x: 186, y: 77, w: 228, h: 118 }),
    );
  // Side -1 is the left flag, mirrored so that its cloth flies outwards, and 1 is the right one.
  // The letters are chosen by side so that the pair reads 得胜 from left to right.
  const flags = [-1, 1].map(side => {
    const cloth = placed(flag(side < 0 ? '得' : '胜', side < 0), { x: side < 0 ? 100 : 330, y: -2, w: 170, h: 187 });
    // Each flag leans 4 degrees outwards about a point close to the foot of its pole. On the left
    // the foot lies at 100 + 170 * 280/300 = 258.7, and the turning point is at 260. Moving a flag
    // means moving this point too.
    return `<g transform="rotate(${side * 4} ${300 + side * 40} 190)">${cloth}</g>`;
  });
  return svg(
    600,
    200,
    flags.join('') + band + placed(drawings.lettering('大获全胜'), { x: 102, y: 77, w: 395, h: 118 }),
  );
}

const medal = () =>
  svg(
    116,
    136,
    shape('M30 84L18 132L40 122L52 134L58 92Z', cinnabar[500]) +
      shape('M86 84L98 132L76 122L64 134L58 92Z', cinnabar[600]) +
      disc(58, 58, 54, 'url(#m)', `stroke="${ink[900]}" stroke-width="3"`) +
      disc(58, 58, 43, ink[700], `stroke="${gold[500]}" stroke-width="2"`) +
      times(12, i => {
        // Twelve beads, 30 degrees apart, sit at radius 48.5, halfway between the inner disc (43)
        // and the rim (54). The first is at the bottom, since y grows downwards: 58 + 48.5 =
        // 106.5.
        const [x, y] = [58 + 48.5 * Math.sin((i * Math.PI) / 6), 58 + 48.5 * Math.cos((i * Math.PI) / 6)];
        return `<circle cx="${x}" cy="${y}" r="2" fill="${gold[500]}"/>`;
      }).join(''),
    lin('m', [
      [0, gold[200]],
      [1, gold[400]],
    ]),
  );

function sideBanner(kind) {
  // Only 'win' is red; any other kind falls back to slate.
  const color = kind === 'win' ? cinnabar[600] : SLATE;
  const ridge = 'M300 98L380 52L420 74L490 26L560 70L600 50L666 84V98Z';
  // The last stop is at 0.86, and a gradient keeps its last colour beyond that, so the right end
  // stays plain paper. The ridge is painted over the ground at 12 percent, so it only tints it,
  // and the gold frame comes last.
  return svg(
    668,
    100,
    path(notch(1, 1, 666, 98, 9), 'url(#b)') +
      path(ridge, ink[900], 'opacity=".12"') +
      stroke(notch(5, 5, 658, 90, 8), gold[400], 1.5),
    lin(
      'b',
      [
        [0, mix(color, ink[900], 0.45)],
        [0.5, color],
        [0.86, paper[200]],
      ],
      'h',
    ),
  );
}

/** The seven places as they stand on the field, the front row above. */
function placeChart() {
  // x and y are the middle of a tile 80 wide and 96 high. Numbers up to 3 are the front row and
  // take the red; the others take the green.
  const place = (n, x, y) =>
    shape(notch(x - 40, y - 48, 80, 96, 8), n <= 3 ? cinnabar[500] : celadon[400], 2) +
    stroke(notch(x - 34, y - 42, 68, 84, 6), gold[300], 1.5) +
    lettered(String(n), { size: 56, x, y }, paper[50]);
  const row = (text, y) => lettered(text, { size: 30, x: 40, y, vertical: true }, ink[500]);
  // Both rows step by 100, the front from 196 and the back from 146, so the three front places
  // stand over the gaps between the four behind. The index starts at 0, hence i + 1 for places 1
  // to 3 and i + 4 for places 4 to 7.
  return svg(
    560,
    256,
    path(brush(30, 40, 520, 180, 'places'), paper[300], 'opacity=".55"') +
      row('前排', 72) +
      row('后排', 184) +
      times(3, i => place(i + 1, 196 + i * 100, 72)).join('') +
      times(4, i => place(i + 4, 146 + i * 100, 184)).join(''),
  );
}

/**
 * Each size repeats the width and height that its draw function gives to svg, so the two must
 * change together. Where draw has parameters, as in crest(kind), one entry stands for several
 * variants. The two duel scenes share one composition and differ in mood and in what is left
 * standing.
 */
export const pictures = {
  'scene/after-duel-won': scene(MOOD.ember, afterDuel(true)),
  'scene/after-duel-lost': scene(MOOD.dusk, afterDuel(false)),
  'result-crest': { size: [600, 200], scale: 1.5, draw: crest },
  'result-medal': { size: [116, 136], draw: medal },
  'result-ring': {
    size: [160, 160],
    scale: 1,
    // The ring's stroke reaches out to 77 + 1 = 78, inside the half width of 80, so its edge is
    // not cut.
    draw: () =>
      svg(
        160,
        160,
        disc(80, 80, 72, paper[300], 'opacity=".6"') +
          disc(80, 80, 77, 'none', `stroke="${gold[400]}" stroke-width="2"`),
      ),
  },
  'side-banner': { size: [668, 100], scale: 1, draw: sideBanner },
  'place-chart': { size: [560, 256], scale: 1.5, draw: placeChart },
  unworn: {
    size: [104, 104],
    scale: 1,
    draw: () => svg(104, 104, path(glyphs('空', { size: 52, x: 52, y: 54 }).d, paper[300], 'opacity=".4"')),
  },
  'level-digit': {
    size: [34, 52],
    draw: digit => svg(34, 52, lettered(digit, { size: 48, x: 17, y: 26 }, gold[200], 4)),
  },
};

/** When the best hero has arrived and the rest of the victory may follow. */
const BEST_SHOWN = 0.55;
/**
 * Settings for a layer that fades in over 0.3 seconds and then stays. Callers spread them first
 * and write their own after, so a later alpha or seconds replaces the one from here. The event at
 * BEST_SHOWN does not wait for the last slot, which starts at 0.42 and is full at 0.72.
 */
const enter = at => ({ at, seconds: 0.3, stay: true, alpha: [0, 1] });

/** Two flags rise beside the heading. */
function triumph(words, [left, right]) {
  // Builds the pair of flags. The angle argument is a function of the side and returns further
  // settings, spread last, so the same flags serve the rise and the swaying. The pivot lies at the
  // foot of the pole, at 280/300 of the width for the mirrored left flag, so that each flag turns
  // about the ground.
  const flags = angle =>
    [-1, 1].map(side =>
      sprite(flag(side < 0 ? left : right, side < 0), {
        w: 170,
        x: side * 196,
        y: 26,
        pivot: [side < 0 ? 1 - FLAG_FOOT[0] : FLAG_FOOT[0], 1],
        ...angle(side),
      }),
    );
  // The poles swing up from 80 degrees to 10. The end angle equals the first value given to wave
  // in Idle; if one changes without the other, the flags jump when the animations change over.
  // Full alpha comes at a fifth of the half second, 0.1 seconds after the start.
  const raised = flags(side => ({
    at: 0.2,
    seconds: 0.5,
    stay: true,
    angle: [side * 80, [side * 10, 'back']],
    alpha: { 0: 0, 0.2: 1 },
  }));
  const heading = title(words);
  const light = loop(6, glow({ size: 620, scaleY: 0.45 }), motes({ w: 700, h: 320, y: -60, rounds: 3 }));
  // The colour serves as the seed as well, so the two throws are given different seeds.
  const confetti = ['cinnabar', 'gold'].map(color =>
    sparks({
      at: 0.26,
      size: 1000,
      color,
      bit: 'petal',
      count: 16,
      spread: 170,
      gravity: 260,
      seconds: 1.1,
      seed: color,
    }),
  );
  // Start and Idle are built from the same light and heading, so what the first ends with is what
  // the second goes on showing. Both light and flags loop over 6 seconds.
  return {
    start: [into(light, { at: 0.2 }), raised, heading, confetti],
    Idle: [
      light,
      loop(
        6,
        flags(side => ({ angle: wave(side * 10, side * 14, 3) })),
      ),
      held(heading),
    ],
  };
}

export const effects = {
  'Battle/Spine/Win/wansheng_fx': () => triumph('大获全胜', '得胜'),
  // A fight for points ends when all have fallen.
  'Battle/Spine/Win/zhanji_fx': () => triumph('战绩入账', '记功'),

  'Battle/Spine/Fail/shibai_fx': () => {
    const rain = loop(
      1.5,
      fall({
        w: 750,
        h: 520,
        y: -190,
        bit: 'rain',
        color: 'white',
        size: 54,
        count: 22,
        wind: -70,
        rounds: 2,
        alpha: 0.5,
      }),
    );
    const moon = group(
      enter(0),
      sprite(drawings.halo('blue'), { w: 560, y: -170, light: true, alpha: 0.4 }),
      sprite(drawings.circle('paper'), { w: 340, y: -190, alpha: 0.35 }),
    );
    // Swing is either a fixed angle or a wave, so one builder serves both the fall and the rest.
    // The tassel comes first and thus hangs behind the sword; both lean together through the
    // group's 14 degrees.
    const sword = swing =>
      group(
        { angle: 14, x: -10 },
        sprite(tassel(), { y: -338, pivot: [0.5, 0], angle: swing }),
        sprite(brokenSword(), { pivot: [0.5, 1], y: -20 }),
      );
    // The fall speeds up and lands after 0.3 seconds. Splash, dust and heading start at 0.28 to
    // coincide with the landing, so a new duration here means new times there.
    const drop = layers => group({ seconds: 0.3, stay: true, y: [-260, [0, 'in']], alpha: { 0: 0, 0.4: 1 } }, layers);
    // The shard leaves at the moment of impact, flying from 20 to 150 across and turning from -120
    // to -12 degrees. The band is painted over it, and the words over the band.
    const heading = group(
      { at: 0.28, seconds: 0.6, stay: true },
      sprite(shard(), { w: 150, x: [20, [150, 'out']], y: [-90, [-62, 'in']], angle: [-120, [-12, 'out']] }),
      sprite(drawings.band(560, 120), { pixels: 1, scaleX: [0.1, [1, 'snap']] }),
      sprite(coldWords('惜败', 92), { y: [-24, [0, 'out']], alpha: { 0.1: 0, 0.6: 1 } }),
    );
    // The tassel falls at a fixed 22 degrees, the value from which the wave in Idle is given. Moon
    // and heading are held at rest, while the sword is built anew because its tassel must move; it
    // loops in the same 1.5 seconds as the rain.
    return {
      start: [
        moon,
        into(rain),
        splash({ at: 0.28, size: 420, y: -30 }),
        drop(sword(22)),
        dust({ at: 0.28, y: -40, size: 520, alpha: 0.5 }),
        heading,
      ],
      Idle: [held(moon), rain, loop(1.5, sword(wave(22, 34))), held(heading)],
    };
  },

  // play2 lies behind and carries the hero; play1 carries name and figures.
  'Battle/Spine/Best/ui_zhandouxitong_benchangzuijia': () => ({
    play1: [
      sprite(drawings.band(360, 84, 'cinnabar', 'best'), { ...enter(0.1), x: [420, [190, 'out']], y: -68, pixels: 1 }),
      sprite(drawings.band(340, 170, 'ink', 'figures'), { ...enter(0.2), x: [420, [190, 'out']], y: 60, pixels: 1 }),
      slot('mingzi', { ...enter(0.18), x: [330, [185, 'out']], y: -68 }),
      slot('wenzizsh', { ...enter(0.28), x: 185, y: 10 }),
      slot('shuzhishanghaizhi', { ...enter(0.34), x: 185, y: 60, scale: [1.8, [1, 'back']] }),
      slot('shuzhibaifenbi', { ...enter(0.42), x: 185, y: 110 }),
      seal('本场最佳', { at: 0.25, size: 124, x: 232, y: -190 }),
      event(BEST_SHOWN, 'tanchuang'),
    ],
    play2: [
      group(
        { ...enter(0), seconds: 1, alpha: { 0: 0, 0.3: 1 }, x: -140, y: -40, angle: [-25, [0, 'out']] },
        rays({ size: 760 }),
      ),
      sprite(drawings.circle('gold'), {
        ...enter(0.05),
        w: 440,
        x: -140,
        y: -30,
        angle: [-140, [0, 'out']],
        alpha: [0, 0.7],
      }),
      slot('juesezuobiaodian', { ...enter(0), x: [-420, [-140, 'out']], y: 20 }),
    ],
  }),

  'Wuji/Spine/ui_star/ui_star': () => ({
    play1: [burst({ size: 130, count: 6, seconds: 0.5 }), glint({ size: 70, at: 0.15 })],
  }),
};
