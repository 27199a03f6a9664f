// Pictures of the leaderboards: the gate, the podium with its plinths and medals, a view for each board, guild badges.
import {
  banner,
  birds,
  cloud,
  fog,
  garland,
  gate,
  hall,
  join,
  lampDef,
  MOOD,
  mountains,
  pagoda,
  pine,
  scene,
  sky,
} from '../lib/scenery.mjs';
import { disc, pen, word } from '../lib/shapes.mjs';
import { lin, mix, path, stroke, svg, T } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * Light tone, dark tone and numeral for each place. The keys are found by text or number alike;
 * plinth leaves the numeral unused.
 */
const METALS = { 1: ['#f6dc8e', '#b9852c', '壹'], 2: ['#eef2f3', '#8797a0', '贰'], 3: ['#ecb78e', '#96562f', '叁'] };

const shape = pen(2);
const fade = (id, from, to) =>
  lin(id, [
    [0, from],
    [1, to],
  ]);

/**
 * Here the fog lies 70 below the line of the mountains, and the callers paint their ground over
 * the lower part.
 */
const ranges = (m, seed, y) => [
  mountains('far', `${seed}-far`, 750, y, 220, m.far, m.haze),
  fog('mist', 375, y + 70, 520, 70, m.haze),
];

/**
 * The first part brings only the lamp paint, which parts that glow refer to. The ink fills all
 * from 360 down, and tree, gate and banners are drawn after it, standing at 372, just inside the
 * dark.
 */
const postingGate = m => [
  { defs: lampDef(m) },
  sky(m, 560, 150, 46, 750),
  ...ranges(m, 'gate', 270),
  birds(600, 90, ink[700], 0.8),
  path('M0 360H750V1479H0Z', ink[900]),
  pine(40, 372, 0.9, ink[800]),
  gate(375, 372, 380, m),
  banner(130, 372, 230, cinnabar[500], '榜'),
  banner(620, 372, 230, celadon[500], '名'),
];

/**
 * The paint called dusk goes from clear ink to full ink between 300 and 420, where the solid
 * ground takes over without a seam. It comes after pagoda and hall, so their feet sink into the
 * dark, while the garland is drawn last and stays bright.
 */
const podium = m => [
  {
    defs:
      lampDef(m) +
      lin('dusk', [
        [0, ink[900], 0],
        [1, ink[900]],
      ]),
  },
  sky(m, 375, 210, 96, 750),
  ...ranges(m, 'podium', 340),
  pagoda(690, 420, 70, m, { t: 0.5 }),
  hall(70, 420, 170, m, { t: 0.5 }),
  cloud(150, 170, 0.8, paper[100], 0.4),
  cloud(610, 220, 0.6, paper[100], 0.4),
  path('M0 300H750V420H0Z', 'url(#dusk)'),
  path('M0 420H750V1479H0Z', ink[900]),
  garland(-20, 110, 250, 60, 30, 3, 0.6),
];

/**
 * The place has to arrive as text: the lookup in METALS would accept a number, but the strict
 * comparison with '1' would not, and the first plinth would lose its red top.
 */
function plinth(place) {
  const [light, dark] = METALS[place];
  // The face begins at 40, under the metal band that ends at 42, so no gap can show between them.
  const body =
    shape('M8 40H232V300H8Z', 'url(#face)') +
    stroke('M15 300V48H225V300', dark, 1.5) +
    shape('M26 4H214L238 28H2Z', place === '1' ? cinnabar[500] : mix(dark, ink[800], 0.5)) +
    shape('M2 28H238V42H2Z', 'url(#metal)') +
    `<ellipse cx="120" cy="18" rx="58" ry="8" fill="${ink[900]}" opacity="0.35"/>`;
  return svg(240, 300, body, fade('face', mix(dark, ink[900], 0.62), ink[900]) + fade('metal', light, dark));
}

function medal(place) {
  const [light, dark, numeral] = METALS[place];
  // The ribbon comes first, and the disc covers its upper end. Discs and numeral share the centre
  // 29, 29.
  const body =
    shape('M16 40H42V76L29 66L16 76Z', cinnabar[500]) +
    disc(29, 29, 27, 'url(#metal)', `stroke="${ink[900]}" stroke-width="2"`) +
    disc(29, 29, 22, 'none', `stroke="${dark}" stroke-width="2"`) +
    word(numeral, 29, 29, 32, ink[900]);
  return svg(58, 78, body, fade('metal', light, dark));
}

const guildBanner = () =>
  svg(
    180,
    236,
    shape('M86 4H94V234H86Z', ink[700]) +
      shape('M20 18H160V196L90 170L20 196Z', cinnabar[500]) +
      stroke('M28 26H152V184L90 161L28 184Z', gold[400], 2) +
      shape('M8 12H172V21H8Z', gold[400]),
  );

/**
 * Twelve signs to six colours: as 6 divides 12, a sign keeps its colour and badge 13 looks like
 * badge 1. Another number of signs would change the pairs.
 */
const BADGE_SIGNS = '义檐镖月拳桥山风剑酒云虎';
const BADGE_COLORS = [cinnabar[500], celadon[500], '#8a6428', '#3b5586', '#6a4180', '#47703f'];

/** Badge 0 is the blank one of an empty place. */
function guildBadge(id) {
  // Badge 1 takes the first entries; badge 8 has index 7 and gets the eighth sign on the second
  // colour. Badge 0 gives -1, and since the remainder keeps the sign in JavaScript, both lookups
  // find nothing and fall back to grey ink and '空'. An id that is no number ends there too.
  const index = Number(id) - 1;
  const color = BADGE_COLORS[index % BADGE_COLORS.length] ?? ink[700];
  const sign = BADGE_SIGNS[index % BADGE_SIGNS.length] ?? '空';
  const body =
    disc(52, 52, 51, 'url(#cloth)') +
    shape('M52 8L96 52L52 96L8 52Z', 'none', 1.5, gold[400]) +
    word(sign, 52, 52, 56, paper[50]);
  return svg(104, 104, body, fade('cloth', color, mix(color, ink[900], 0.5)));
}

/**
 * Returns a pair in the form of the entries of VIEWS. It is called while that table is being
 * built, so it must be defined above it.
 */
const lesserTower = (mood, color, sign) => [mood, m => pagoda(250, 170, 40, m) + banner(150, 166, 90, color, sign)];

/**
 * Each entry is a mood and a function that draws the subject in it. The functions run only when
 * view calls them, which is why star may use DIPPER, though it is defined further down.
 */
const VIEWS = {
  fight: [MOOD.ember, m => hall(190, 164, 150, m)],
  good: [MOOD.spring, () => pine(220, 170, 0.5, ink[700])],
  evil: [MOOD.night, m => hall(190, 164, 120, m) + pine(70, 170, 0.4, ink[900])],
  hero: [MOOD.dawn, m => hall(200, 164, 110, m) + banner(90, 166, 90, cinnabar[500], '侠')],
  road: [MOOD.spring, m => gate(180, 164, 140, m)],
  tower: [MOOD.dusk, m => pagoda(250, 170, 46, m)],
  dragon: lesserTower(MOOD.spring, celadon[500], '龙'),
  tiger: lesserTower(MOOD.dawn, '#8a6428', '虎'),
  finch: lesserTower(MOOD.ember, cinnabar[500], '雀'),
  turtle: lesserTower(MOOD.night, '#3b5586', '龟'),
  arena: [MOOD.ember, m => gate(190, 164, 130, m) + banner(80, 166, 90, cinnabar[500], '武')],
  cloud: [MOOD.dream, () => cloud(120, 120, 0.7, paper[50]) + cloud(240, 96, 0.5, paper[50])],
  trial: [MOOD.snow, m => gate(190, 164, 120, m)],
  star: [
    MOOD.night,
    () => stroke(`M${DIPPER.join('L')}`, gold[200], 1) + DIPPER.map(([x, y]) => disc(x, y, 4, gold[200])).join(''),
  ],
  guild: [MOOD.dusk, m => hall(190, 164, 150, m) + banner(70, 166, 90, celadon[500], '帮')],
};
/**
 * Joined with L, each pair turns into text such as 50,112, so the list is a path as it stands. The
 * same points place the dots.
 */
const DIPPER = [
  [50, 112],
  [92, 92],
  [128, 98],
  [166, 110],
  [182, 138],
  [236, 132],
  [244, 96],
];

/** A strip of landscape that darkens to the right, where the first place stands. */
function view(name) {
  // A name that is not in VIEWS throws here. The name is also the seed of the mountains.
  const [m, subject] = VIEWS[name];
  // The veil is clear up to 0.3 of the width, 204, and reaches its full 0.8 at about 462, so
  // subjects belong on the left. It is painted over them, and the gold frame after it, to stay
  // bright.
  const { body, defs } = join(
    { defs: lampDef(m) + fade('heaven', m.sky[1], m.sky[3]), body: path('M0 0H680V160H0Z', 'url(#heaven)') },
    mountains('far', name, 680, 130, 90, m.far, m.haze),
    subject(m),
    {
      defs: `<linearGradient id="veil"><stop offset="0.3" stop-color="${ink[900]}" stop-opacity="0"/><stop offset="0.68" stop-color="${ink[900]}" stop-opacity="0.8"/></linearGradient>`,
      body: path('M0 0H680V160H0Z', 'url(#veil)') + shape('M1 1H679V159H1Z', 'none', 2, gold[400]),
    },
  );
  return svg(680, 160, body, defs);
}

/**
 * The first two are whole scenes. Among the others, plinth, medal, view and guildBadge are handed
 * the place, name or id to draw, while the banner takes nothing.
 */
export const pictures = {
  'scene/rank-gate': scene(MOOD.dawn, postingGate),
  'scene/rank-podium': scene(MOOD.dusk, podium),
  'rank-plinth': { size: [240, 300], draw: plinth },
  'rank-medal': { size: [58, 78], draw: medal },
  'rank-banner': { size: [180, 236], draw: guildBanner },
  'rank-view': { size: [680, 160], scale: 1, draw: view },
  'guild-badge': { size: [104, 104], draw: guildBadge },
};
