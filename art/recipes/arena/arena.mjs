// The arena: its yard, the hub's four views, the tier badge and the effects of a new tier.
import { dust, fall, glow, held, into, loop, motes, rays, title } from '../../lib/effects.mjs';
import {
  banner,
  birds,
  cloud,
  crag,
  fog,
  garland,
  gate,
  hall,
  join,
  lampDef,
  MOOD,
  mountains,
  pine,
  scene,
  sky,
  slabs,
  terrace,
} from '../../lib/scenery.mjs';
import { oval, word } from '../../lib/shapes.mjs';
import { lin, mix, notch, path, stroke, svg, T } from '../../lib/svg.mjs';
import { crowd, drum, fade, ground, ring, shape } from './props.mjs';

/**
 * Builds the arena's scenes, hub cards, badge, streak letters and tier effects out of layers.
 * Scenes are functions of a mood m that return their layers from back to front, so the order of a
 * list decides what covers what. A hub card instead joins a shared sky and mountains with a
 * subject looked up in VIEWS, then darkens and frames the result. Gradients and clips are found by
 * id, so the defs gathered on the way must end up in the same svg as the bodies.
 */
const { ink, paper, gold, cinnabar, celadon } = T;

const street = m => [
  sky(m, 560, 170, 60, 750),
  mountains('far', 'hub', 750, 420, 260, m.far, m.haze),
  gate(375, 640, 520, m, 0.1),
  ground(636, mix(m.near, m.haze, 0.25)),
  slabs(636, ink[900]),
  terrace(m),
];

/**
 * The ring follows the crowd in the list and lies over it: its front edge is at 410 and its back
 * edge at 410 - 0.13 * 560 = 337, above the crowd's line at 384. Drums and banners come later
 * still and stand in front of the ring.
 */
const yard = m => [
  sky(m, 375, 230, 130, 750),
  mountains('far', 'yard', 750, 330, 200, m.far, m.haze),
  fog('mist', 375, 370, 560, 60, m.haze),
  hall(40, 370, 250, m, { t: 0.3, floors: 2 }),
  hall(710, 370, 250, m, { t: 0.3, floors: 2 }),
  ground(376, mix(m.near, m.haze, 0.35)),
  crowd(0, 750, 384, mix(m.near, m.haze, 0.16), 0.7),
  ring(375, 410, 560),
  banner(214, 346, 200, cinnabar[500], '点到'),
  banner(500, 346, 200, celadon[500], '为止'),
  drum(112, 414, 0.72),
  drum(638, 414, 0.72),
  terrace(m),
];

/** A sword that stands in rock, its point at x, y. */
const blade = (x, y, k, angle) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${k})">` +
  shape('M-7 -96H7V0H-7Z', '#dfe7e8') +
  stroke('M0 -94V0', '#8797a0', 1.5) +
  shape('M-20 -104H20L14 -95H-14Z', gold[400]) +
  shape('M-4 -134H4V-104H-4Z', cinnabar[600]) +
  oval(0, -137, 6, 6, gold[300]) +
  stroke('M0 -138Q24 -132 30 -104', cinnabar[400], 3) +
  '</g>';

/**
 * Each entry pairs a mood with a function of that mood and the card's height. Positions are
 * measured from h, the lower edge, so the same entry serves cards of 224 and 310. In the sword
 * view the crag is painted after the blades, which hides their points in the rock.
 */
const VIEWS = {
  duel: [
    MOOD.ember,
    (m, h) =>
      hall(480, h - 70, 330, m, { t: 0.35, floors: 2 }) +
      crowd(0, 720, h - 30, mix(m.near, m.haze, 0.2), 0.8) +
      path(`M0 ${h - 32}H720V${h}H0Z`, m.near) +
      ring(480, h - 24, 470),
  ],
  peak: [
    MOOD.night,
    (m, h) =>
      hall(470, h + 70, 270, m, { floors: 3 }) +
      garland(250, 60, 730, 20, 50, 5, 0.6) +
      cloud(320, h - 20, 0.6, m.haze),
  ],
  sword: [
    MOOD.dawn,
    (m, h) =>
      birds(330, 60, m.near, 0.8) +
      blade(440, h - 50, 0.7, -14) +
      blade(560, h - 50, 0.75, 12) +
      blade(500, h - 48, 1.15, 0) +
      crag(500, h - 56, 300, 120, m) +
      pine(670, h + 6, 0.7, m.near),
  ],
  war: [
    MOOD.snow,
    (m, h) =>
      gate(500, h - 6, 250, m, 0.1) + banner(330, h, 170, celadon[500], '歇') + banner(660, h, 170, celadon[500], '业'),
  ],
};

/** A card of the hub: the scene is at the right, and the left darkens for its texts. */
function view(name, h) {
  // A name that isn't in VIEWS throws here, as undefined can't be destructured.
  const [m, subject] = VIEWS[name];
  // Order matters: the veil is last so that it darkens the subject as well as the sky, fading out
  // at 52% of 720, about x = 374. The sun's height follows the card: 67 at 224, 93 at 310.
  const { body, defs } = join(
    { defs: lampDef(m) + fade('heaven', m.sky[1], m.sky[4]), body: path(`M0 0H720V${h}H0Z`, 'url(#heaven)') },
    oval(610, h * 0.3, 44, 44, m.sun),
    mountains('far', name, 720, h * 0.8, h * 0.55, m.far, m.haze),
    subject(m, h),
    {
      defs: lin(
        'veil',
        [
          [0, ink[900], 0.86],
          [0.28, ink[900], 0.6],
          [0.52, ink[900], 0],
        ],
        'h',
      ),
      body: path(`M0 0H720V${h}H0Z`, 'url(#veil)'),
    },
  );
  // Serves both as the drawn border and as the clip, so the scene ends where the border runs.
  const outline = notch(2, 2, 716, h - 4, 13);
  // Kept apart from the body because the clip would cut away the outer half of the border.
  const frame = shape(outline, 'none', 4) + stroke(notch(7, 7, 706, h - 14, 12), gold[400], 2);
  return svg(
    720,
    h,
    `<g clip-path="url(#card)">${body}</g>${frame}`,
    `${defs}<clipPath id="card"><path d="${outline}"/></clipPath>`,
  );
}

/** A bronze plaque with ribbons; the tier's number goes on it. */
function badge() {
  // Drawn for the left side; the matrix in the body maps x to 200 - x for the right one, so 44
  // becomes 156.
  const wing =
    shape('M44 50L4 40L18 66L2 84L22 96L12 122L50 118Z', 'url(#metal)') +
    stroke('M20 66L44 72M24 96L44 94', gold[600], 2);
  // Ribbons and wings come first, so the plaque covers their inner ends.
  const body =
    shape('M66 130L52 196L78 182L90 198L100 140L110 198L122 182L148 196L134 130Z', cinnabar[500]) +
    wing +
    `<g transform="matrix(-1 0 0 1 200 0)">${wing}</g>` +
    shape('M100 4L122 20H162V112Q162 150 100 176Q38 150 38 112V20H78Z', 'url(#metal)', 3) +
    shape('M100 17L118 31H151V110Q151 141 100 163Q49 141 49 110V31H82Z', 'url(#face)') +
    word('段', 100, 134, 30, gold[300]);
  return svg(200, 200, body, fade('metal', gold[200], gold[500]) + fade('face', cinnabar[500], cinnabar[700]));
}

/** A letter of the streak's font, in which l and s stand for two words. */
function streakLetter(code) {
  const letter = String.fromCodePoint(code);
  // placeholder
  const text = { l: '连', s: '胜' }[letter];
  const w = text ? 40 : 28;
  return svg(w, 50, word(text ?? letter, w / 2, 25, text ? 36 : 46, 'url(#hot)', 6), fade('hot', paper[50], '#ffab3c'));
}

/**
 * Both card pictures use view and differ in height, which must match their size. The streak's
 * argument is turned into a number first, since a code that isn't one makes fromCodePoint throw.
 */
export const pictures = {
  'scene/arena-street': scene(MOOD.night, street),
  'scene/arena-yard': scene(MOOD.ember, yard),
  'arena-view': { size: [720, 224], scale: 1.25, draw: name => view(name, 224) },
  'arena-view-large': { size: [720, 310], scale: 1.25, draw: name => view(name, 310) },
  'arena-badge': { size: [200, 200], draw: badge },
  'arena-streak': { size: [40, 50], draw: code => streakLetter(+code) },
};

/**
 * The same lights and letters go into both parts, so what start brings in is what idle goes on
 * showing. The entrance plays in start alone.
 */
function heading(text, color, entrance, ...lights) {
  const letters = title(text, { color });
  const light = loop(6, ...lights);
  return { start: [into(light), ...entrance, letters], idle: [light, held(letters)] };
}

export const effects = {
  'Arena/Ani/promoted': () =>
    heading(
      '段位晋升',
      'gold',
      [],
      rays({ x: 150, y: 240, size: 520 }),
      glow({ x: 150, y: 240 }),
      motes({ y: 160, w: 640, h: 360 }),
    ),
  'Arena/Ani/demoted': () => heading('退了一步', 'blue', [dust({ y: 330 })], fall({ y: 160, h: 420, color: 'paper' })),
};
