// Each hero's ultimate: its cut-in, and its attack over the whole field. The origin lies between the two sides.
import {
  beam,
  burst,
  drawings,
  event,
  fall,
  gather,
  group,
  motes,
  rays,
  ring,
  splash,
  sprite,
  tone,
} from '../../lib/effects.mjs';
import { glyphs } from '../../lib/glyph.mjs';
import { inlay } from '../../lib/icons.mjs';
import { person } from '../../lib/people.mjs';
import { hero } from '../../lib/portrait.mjs';
import { lin, path, placed, r, rad, rng, stroke, svg, T, times } from '../../lib/svg.mjs';
import { table } from '../../lib/tables.mjs';
import { FLIGHT, named, WEAPONS } from './weapons.mjs';

/** From the origin to the middle of a side. */
const SIDE = 320;
/**
 * Length of the darkness that lies under the whole ultimate. The other parts are timed to end
 * within it: falling bits at 0.55 + 1.2 = 1.75, the burst after a volley at 1.72, a blessing's
 * token at 1.7. Lengthening one of them means checking it against this value.
 */
const SECONDS = 1.75;

/** Where blows start and which way they point: x, y, angle. */
const VOLLEYS = {
  fan: [
    [-60, 120, -26],
    [60, 120, 26],
    [-20, 120, -9],
    [20, 120, 9],
  ],
  wall: [
    [-260, 160, 0],
    [260, 160, 0],
    [-90, 160, 0],
    [90, 160, 0],
  ],
  cross: [
    [-380, 20, 48],
    [380, 20, -48],
    [-420, -330, 90],
    [420, -330, -90],
  ],
  behind: [
    [-330, -720, 140],
    [330, -720, -140],
    [0, -800, 180],
  ],
  single: [[0, 200, 0]],
};

/** By skill id. With a weapon it strikes the other side; without, it blesses its own or curses the other. */
const ULTIMATES = {
  10101: { sign: '钟', color: 'gold', token: ['ringing-bell', 'gold'], waves: 5 },
  10201: { sign: '愈', color: 'green', token: ['lotus-flower', 'herb'], bit: 'leaf' },
  10301: { sign: '线', color: 'violet', weapon: 'bian', volley: 'behind' },
  10401: { sign: '掀', color: 'fire', weapon: 'gun', volley: 'wall', bit: 'coin' },
  10501: { sign: '熄', color: 'red', weapon: 'dao', volley: 'single', dark: 0.92 },
  10601: { sign: '借', color: 'blue', weapon: 'jian', volley: 'cross', bit: 'petal' },
  10701: { sign: '沉', color: '#38b6c8', weapon: 'quan', volley: 'fan', bit: 'rain' },
  10801: { sign: '甘', color: '#d060c0', curse: true, bit: 'petal' },
  10901: { sign: '时', color: 'blue', token: ['hourglass', 'water'], waves: 3, bit: 'star' },
  11001: { sign: '续', color: 'paper', token: ['open-book', 'paper'], bit: 'petal' },
  11101: { sign: '冲', color: 'gold', weapon: 'dao', volley: 'wall', bit: 'leaf' },
  11201: { sign: '明', color: 'fire', token: ['asian-lantern', 'red'], bit: 'dot' },
  11303: { sign: '九', color: 'white', weapon: 'dao', volley: 'cross', dark: 0.8 },
  11316: { sign: '锁', color: 'jade', token: ['padlock', 'jade'], waves: 3, bit: 'coin' },
};

/**
 * A small plain square is enough, since the sprite stretches it over the whole field.
 */
const night = () => svg(16, 16, path('M0 0H16V16H0Z', T.ink[900]));

/** The skill's character in a circle of the brush, which stands between the sides while the power gathers. */
const emblem = ({ sign, color }) =>
  group(
    {
      seconds: 0.75,
      scale: { 0: 0.5, 0.25: [1, 'back'], 0.7: 1.05, 1: [1.9, 'in'] },
      alpha: { 0: 0, 0.12: 1, 0.72: 1, 1: 0 },
    },
    rays({ size: 620, color }),
    sprite(drawings.circle(color), { w: 340, pixels: 1, angle: u => u * 200 }),
    sprite(drawings.lettering(sign, 190, color), { pixels: 1 }),
  );

/**
 * Written for the player's side alone, striking upwards; `ultimate` mirrors the result for the
 * enemy. `weapon` must be a key of `WEAPONS` and `pattern` one of `VOLLEYS`.
 */
function volley({ color, weapon, volley: pattern }) {
  const { blow } = WEAPONS[weapon];
  const starts = VOLLEYS[pattern];
  const last = 1.12;
  const strike = ([x, y, angle], i) => {
    // Counts back from the last impact, so the volley ends at 1.12 however many blows it has. Four
    // blows land at 0.70, 0.84, 0.98 and 1.12, a single one at 1.12. Each start lies one `FLIGHT`
    // earlier, and the `hit` event adds it back to fall on the impact.
    const at = last - FLIGHT - (starts.length - 1 - i) * 0.14;
    return [group({ at, x, y, angle, scale: starts.length > 1 ? 1.35 : 1.9 }, blow(color)), event(at + FLIGHT, 'hit')];
  };
  return [
    starts.map(strike),
    splash({ size: 620, y: -SIDE, at: last, seconds: 0.55, alpha: 0.6 }),
    burst({ size: 820, color, count: 10, y: -SIDE, at: last, seconds: 0.6 }),
  ];
}

/** What a blessing is known by; it rises over the side and sways. */
function rising([glyph, stuff], y) {
  const { body, defs } = inlay(glyph, stuff, { size: 280, x: 150, y: 150 });
  return sprite(svg(300, 300, body, defs), {
    pixels: 1,
    at: 0.6,
    seconds: 1.1,
    y: [y + 40, [y - 60, 'out']],
    scale: { 0: 0.4, 0.25: [1, 'back'], 1: 1.15 },
    // The sway starts within 10 degrees and dies away with `1 - u`, so the token ends upright.
    angle: u => Math.sin(u * 9) * 10 * (1 - u),
    alpha: { 0: 0, 0.12: 1, 0.75: 1, 1: 0 },
  });
}

/**
 * Also serves curses, which get dark splashes in place of beams. `y` is the middle of the side
 * that is affected, already signed by the caller.
 */
function blessing({ color, waves = 2, curse, token }, y) {
  const pillars = [-260, 260, -90, 90].map((x, i) =>
    curse
      ? splash({ size: 330, color, x, y: y + (i < 2 ? -90 : 90), at: 0.6 + i * 0.07, seconds: 0.8, alpha: 0.7 })
      : beam({ size: 170, h: 520, color, x, y: y + 210, at: 0.55 + i * 0.06, seconds: 0.9 }),
  );
  // Rings share half a second between them: five waves start 0.1 apart, the default two 0.25
  // apart. Without a token the list holds `undefined` in that place. There is one `hit` for the
  // whole side, unlike a volley, which sends one for each blow.
  return [
    times(waves, i => ring({ size: 1000, color, flat: 0.6, y, at: 0.55 + (i * 0.5) / waves, seconds: 0.65 })),
    pillars,
    token && rising(token, y),
    event(0.8, 'hit'),
  ];
}

/** `up` is 1 when the player's side acts, -1 for the enemy. */
function ultimate(look, up) {
  const { color, weapon, curse, bit, dark = 0.45 } = look;
  // Negative is upwards. A weapon or curse of the player aims at -320 and the same look used by
  // the enemy at 320; a blessing goes the opposite way, to the side that acts.
  const target = (weapon || curse ? -SIDE : SIDE) * up;
  // The night comes first so that all else lies over it. It stays dark until 0.45 of its time and
  // thins to 0.12 by 0.65, about 1.14 seconds in, when the last blow lands. Just the volley is
  // flipped by `scaleY`; a blessing receives its target instead, since flipping would turn its
  // token upside down.
  return [
    sprite(night(), {
      w: 1400,
      h: 2600,
      pixels: 1,
      seconds: SECONDS,
      alpha: { 0: 0, 0.12: dark, 0.45: dark, 0.65: 0.12, 1: 0 },
    }),
    gather({ size: 900, color, count: 12, seconds: 0.55 }),
    emblem(look),
    weapon ? group({ scaleY: up }, volley(look)) : blessing(look, target),
    bit === 'rain' || bit === 'petal' || bit === 'leaf'
      ? fall({ w: 750, h: 620, y: target, color, bit, size: 40, count: 16, at: 0.55, seconds: 1.2 })
      : bit && motes({ w: 700, h: 420, y: target, color, bit, size: 44, count: 14, rounds: 1, at: 0.55, seconds: 1.2 }),
  ];
}

/**
 * `play1` is the ultimate cast by the player's side and `play2` the same one cast by the enemy.
 * Both are built when the entry is called.
 */
export const effects = Object.fromEntries(
  Object.entries(ULTIMATES).map(([id, look]) => [
    named(`full_${id}`),
    () => ({ play1: ultimate(look, 1), play2: ultimate(look, -1) }),
  ]),
);

// ---- cut-ins by their id: a hero's is that of his display, those of the acupressure techniques are the lowest ----

function cutIn(id) {
  // The id is turned into a number because `===` would not match text against a numeric column.
  // `find` takes the first row that fits if several skills share a cut-in.
  const skill = table('skill_main').find(row => row.CartoonID === +id);
  // An id found in neither table throws here, when `Name` is read from `undefined`.
  if (!skill) return { name: table('meridian_skill').find(row => row.ShowAnima === +id).Name, color: 'jade' };
  // The cut-in takes the colour of the skill's ultimate if it has one, and otherwise the colour of
  // its quality, such as `q5` for quality 5.
  return { name: skill.SkillName, color: ULTIMATES[skill.SkillID]?.color ?? `q${skill.Quality}`, isHero: true };
}

function band(id) {
  const { light, main, deep } = tone(cutIn(id).color);
  // Seeded by the id, so each cut-in has its own streaks and keeps them from one draw to the next.
  const random = rng(id);
  const lines = times(34, () => {
    const [x, y, long] = [random.in(-100, 700), random.in(118, 400), random.in(80, 340)];
    return stroke(`M${r(x)} ${r(y)}h${r(long)}`, light, r(random.in(1, 4)), `opacity="${r(random.in(0.1, 0.5))}"`);
  });
  const edges = stroke('M-40 104H790M-40 416H790', T.gold[300], 4);
  // The shapes run from -40 to 790 on a canvas 750 wide, so that the tilt of 7 degrees does not
  // bare the corners. The ink bar is 14 taller than the coloured band at top and bottom and frames
  // it.
  const body =
    path('M-40 90H790V430H-40Z', T.ink[900]) + path('M-40 104H790V416H-40Z', 'url(#b)') + lines.join('') + edges;
  return svg(
    750,
    520,
    `<g transform="rotate(-7 375 260)">${body}</g>`,
    rad(
      'b',
      [
        [0, main],
        [0.5, deep],
        [1, T.ink[900]],
      ],
      0.28,
      0.5,
      0.8,
    ),
  );
}

/** A figure with the acupoints of a meridian lit. */
function meridian() {
  const points = [
    [230, 150],
    [230, 232],
    [152, 280],
    [308, 280],
    [230, 320],
    [230, 400],
  ];
  const figure =
    '<circle cx="230" cy="140" r="56"/><path d="M230 200Q120 206 104 300L84 440Q150 500 230 500Q310 500 376 440L356 300Q340 206 230 200Z"/>';
  const lit = ([x, y]) =>
    `<circle cx="${x}" cy="${y}" r="22" fill="${tone('jade').main}" opacity=".4"/><circle cx="${x}" cy="${y}" r="9" fill="#fffdf4"/>`;
  // The drawn lines pass through the same coordinates as `points`, so moving a point means editing
  // this path too. The lit points come last and cover the joints.
  return `<g fill="${T.ink[800]}" stroke="${T.gold[300]}" stroke-width="4">${figure}</g>${stroke('M230 150V400M152 280L230 232L308 280', tone('jade').light, 4)}${points.map(lit).join('')}`;
}

/** Cut off along the band's lower edge; the head stands out above its upper one. */
function portrait(id) {
  const body = cutIn(id).isHero ? placed(hero(person(id)), { x: 10, y: -30, w: 440 }) : meridian();
  // The lower edge rises from 523 to 467 over a width of 460, a slope of about 7 degrees, which
  // matches the rotation of the band. Change the two together.
  return svg(
    460,
    520,
    `<g clip-path="url(#edge)">${body}</g>`,
    '<clipPath id="edge"><path d="M0 0H460V467L0 523Z"/></clipPath>',
  );
}

function heading(id) {
  const { name, color } = cutIn(id);
  // Long names shrink to stay within 350: two characters keep the full 124, three get about 117
  // and four 87.5.
  const { d } = glyphs(name, { size: Math.min(124, 350 / name.length), x: 195, y: 100 });
  const edge = (fill, width) => path(d, fill, `stroke="${fill}" stroke-width="${width}" stroke-linejoin="round"`);
  const body = edge(T.ink[900], 16) + edge(tone(color).deep, 9) + path(d, 'url(#n)');
  return svg(
    390,
    200,
    `<g transform="rotate(-7 195 100)">${body}</g>`,
    lin('n', [
      [0.2, '#fffdf4'],
      [1, tone(color).light],
    ]),
  );
}

/**
 * Band, hero and name are separate pictures drawn from the same id. Band and name both ask `cutIn`
 * for the colour, which is what keeps them matched; the gleam takes no id and is the same for all.
 */
export const pictures = {
  'cut-in-band': { size: [750, 520], scale: 0.6, large: true, draw: band },
  'cut-in-hero': { size: [460, 520], scale: 1.2, large: true, draw: portrait },
  'cut-in-name': { size: [390, 200], scale: 1.2, draw: heading },
  'cut-in-gleam': {
    size: [600, 40],
    scale: 0.5,
    draw: () => svg(600, 40, placed(drawings.streak('gold'), { w: 600, h: 40 })),
  },
};
