// The opening comic: four pages, each step of which adds a panel, and the music under each step.
import { group, held, sprite } from '../../lib/effects.mjs';
import { glyphs } from '../../lib/glyph.mjs';
import { person } from '../../lib/people.mjs';
import { hero } from '../../lib/portrait.mjs';
import {
  birds,
  bridge,
  fog,
  garland,
  join,
  lampDef,
  lattice,
  MOOD,
  mountains,
  pine,
  ripples,
  willow,
} from '../../lib/scenery.mjs';
import { air, block, breath, chime, run, skin, sound, string } from '../../lib/sound.mjs';
import { at, inn, key, leaf, ledger, openLedger, rain } from '../../lib/story/props.mjs';
import { box, disc, word } from '../../lib/shapes.mjs';
import { lin, mix, notch, path, placed, r, rng, stroke, svg, T, times } from '../../lib/svg.mjs';

const { ink, paper, cinnabar } = T;
const { dusk, night, dawn, ember, spring } = MOOD;
/**
 * These are the keys that bust hands to person. The destructuring pairs names with numbers by
 * position, so a new one must be added on both sides at the same place.
 */
const [PLAYER, A_ZHAN, FACELESS, COOK, PORTER, LENDER] = [1020001, 1021304, 1029009, 1020401, 1020102, 1021301];

/**
 * Refers to url(#lamp), which panel defines from the panel's mood before any part is drawn. The
 * same call therefore takes its colour from the scene it stands in.
 */
const light = (x, y, radius) => disc(x, y, radius, 'url(#lamp)');
/** Somebody from the waist up, standing on y. */
const bust = (id, x, y, w, angle = 0) => at(x, y, 1, angle, placed(hero(person(id)), { x: -w / 2, y: -w * 1.3, w }));

/**
 * Returns a list for the caller to spread, since its own things must follow as later and nearer
 * parts. Heights are shares of h, so one landscape serves panels of any height. The four sky
 * colours stop at 0, 0.25, 0.5 and 0.75, and the last one fills the rest, behind the hills and
 * fog.
 */
const outdoors = (m, w, h, sunX, seed) => [
  {
    body: box(0, 0, w, h, 'url(#sky)'),
    defs: lin(
      'sky',
      m.sky.slice(0, 4).map((color, i) => [i / 4, color]),
    ),
  },
  disc(sunX, h * 0.3, 84, m.sun, 'opacity="0.15"') + disc(sunX, h * 0.3, 44, m.sun, 'opacity="0.92"'),
  mountains('far', seed, w, h * 0.66, h * 0.4, m.far, m.haze, { len: 170 }),
  mountains('near', `${seed}2`, w, h * 0.92, h * 0.36, mix(m.far, m.near, 0.45), m.haze),
  fog('fog', w / 2, h * 0.92, w * 0.8, h * 0.16, m.haze, 0.8),
];

/**
 * The wall, window and floor come first and the pool of lamplight last, so that the light falls on
 * all of them but stays behind the people and things a panel adds. The floor box is h high
 * although it starts at 0.8 of h; the panel's clip cuts off the surplus.
 */
const indoors = (m, w, h) => {
  const dark = mix(m.wall, '#000000', 0.62);
  return [
    box(0, 0, w, h, mix(dark, m.haze, 0.18)),
    lattice(w - 150, h * 0.2, 120, 140, mix(m.lamp, dark, 0.35), dark),
    box(18, 0, 26, h, m.wall) + box(0, h * 0.8, w, h, mix('#6b4a2c', m.near, 0.35)),
    light(w / 2, h * 0.6, Math.min(w, h) * 0.7),
  ];
};

/**
 * Belongs after outdoors, whose lower hills and fog it covers from 0.74 of the height down. Like
 * the indoor floor it reaches past the foot of the panel and counts on the clip.
 */
const river = (m, w, h) =>
  box(0, h * 0.74, w, h, mix(m.far, m.near, 0.3)) + ripples(0, w, h * 0.78, h, '#ffffff', 'comic', 22);

/** Lines that rush towards a point. */
const rush = (x, y, color) => {
  // The generator is made anew with a fixed seed on each call, so both panels that use this get
  // the same pattern of lines around their own point.
  const random = rng('rush');
  // Forty lines at 0.157 radians apart make 6.28, a full turn, so a change to the count needs a
  // change to the step. Each starts 190 to 300 from the point and ends at 420, which leaves the
  // middle free for the page shown there.
  const line = i => {
    const [cos, sin] = [Math.cos(i * 0.157), Math.sin(i * 0.157)];
    const from = random.in(190, 300);
    return `M${r(x + cos * from)} ${r(y + sin * from)}L${r(x + cos * 420)} ${r(y + sin * 420)}`;
  };
  return stroke(times(40, line).join(''), color, 3, 'stroke-opacity=".35"');
};

/**
 * Divides the width into equal columns and puts one leaf in the middle of each, so that they never
 * bunch up: 7 leaves over 700 stand at 50, 150 and on to 650. Only height, size and tilt are
 * random. Callers pass a smaller h to keep the leaves away from the foot of the panel.
 */
const scattered = (count, w, h, seed, largest = 0.7) => {
  const random = rng(seed);
  return times(count, i =>
    leaf(((i + 0.5) / count) * w, random.in(0.25, 0.8) * h, random.in(0.4, 1) * largest, random.in(-50, 50), i),
  ).join('');
};

/**
 * The point (x, y) is on the floor. The left leg is 170 long but the right one 134, because the
 * missing 36 is the height of the ledger wedged beneath it; change one and the other must follow.
 */
const table = (x, y) =>
  `<g stroke="${ink[900]}" stroke-width="3">` +
  box(x - 104, y - 170, 22, 170, '#7a5230') +
  box(x + 74, y - 170, 22, 134, '#7a5230') +
  box(x - 130, y - 192, 252, 26, '#96683c') +
  box(x + 30, y - 36, 112, 36, paper[200]) +
  box(x + 26, y - 40, 120, 9, '#2f4a63') +
  box(x + 26, y - 6, 120, 9, '#2f4a63') +
  path(`M${x - 60} ${y - 226}h70q-4 34 -35 34t-35 -34Z`, paper[100]) +
  '</g>';

/**
 * Here (x, y) is the middle of the rim, not the foot as in table. The ellipse follows the bowl so
 * that the dark opening covers its straight upper edge.
 */
const wok = (x, y) =>
  path(`M${x - 130} ${y}h260q-20 90 -130 90t-130 -90Z`, ink[700], `stroke="${ink[900]}" stroke-width="4"`) +
  `<ellipse cx="${x}" cy="${y}" rx="130" ry="22" fill="${ink[900]}" stroke="${ink[500]}" stroke-width="5"/>` +
  word('？', x + 24, y - 100, 130, paper[100]);

/** Each panel: its place on a page of 700 x 1240, its words, its mood, and its parts from back to front. */
const PAGES = [
  [
    [
      [0, 0, 700, 450],
      '半山上有家客栈，屋顶漏，人情不漏。',
      dusk,
      (m, w, h) => [...outdoors(m, w, h, 130, 'c1'), inn(430, 360, 220, m), birds(170, 170, m.near)],
    ],
    [
      [0, 466, 342, 390],
      '桌脚底下，\n垫着一本簿子。',
      dusk,
      (m, w, h) => [...indoors(m, w, h), light(250, 340, 110), table(165, 362)],
    ],
    [
      [358, 466, 342, 390],
      '谁帮过谁，\n都记在上头。',
      dusk,
      (m, w, h) => [
        box(0, 0, w, h, '#4a3220'),
        light(171, 240, 240),
        openLedger(140, 215, 0.7, -8),
        ledger(256, 288, 0.66, 10),
      ],
    ],
    [
      [0, 872, 700, 368],
      '一碗粥，一把伞，一座桥，一笔不落。',
      dusk,
      (m, w, h) => [
        ...outdoors(m, w, h, 600, 'c4'),
        river(m, w, h),
        bridge(190, 510, 280, m),
        garland(-10, 80, 710, 96, 26, 7, 0.7),
      ],
    ],
  ],
  [
    [
      [0, 0, 700, 400],
      '那天夜里，来了个没人记得的客人。',
      night,
      (m, w, h) => [...outdoors(m, w, h, 610, 'c5'), inn(400, 330, 210, m), rain(w, h, 120)],
    ],
    [
      [0, 416, 700, 400],
      '他从头翻到尾，没找着自己的名字。',
      night,
      (m, w, h) => [...indoors(m, w, h), bust(FACELESS, 250, 430, 300), openLedger(480, 320, 0.75, 6)],
    ],
    [
      [0, 832, 700, 408],
      '于是，他开始撕。',
      ember,
      (m, w, h) => [
        box(0, 0, w, h, m.sky[1]),
        light(350, 260, 380),
        rush(350, 260, m.lamp),
        openLedger(340, 300, 0.95, -6, true),
        scattered(7, w, h * 0.85, 'torn'),
      ],
    ],
  ],
  [
    [
      [0, 0, 700, 420],
      '少一页，老朋友就翻了脸。',
      ember,
      (m, w, h) => [
        ...outdoors(m, w, h, 350, 'c8'),
        bust(PORTER, 160, 470, 290, -8),
        bust(LENDER, 540, 470, 290, 8),
        path(
          'M366 90L322 210L362 222L326 420L396 196L354 186L392 90Z',
          paper[50],
          `stroke="${ink[900]}" stroke-width="3"`,
        ),
      ],
    ],
    [
      [0, 436, 700, 380],
      '桥修到一半，忘了是为谁修。',
      dawn,
      (m, w, h) => [
        ...outdoors(m, w, h, 560, 'c9'),
        river(m, w, h),
        {
          defs: '<clipPath id="half"><path d="M0 0H372L350 170L380 196L344 226L366 400H0Z"/></clipPath>',
          body: `<g clip-path="url(#half)">${bridge(170, 540, 290, m)}</g>`,
        },
        willow(680, -10, 220, m.near, 4, 14),
        leaf(470, 250, 0.36, 30),
      ],
    ],
    [
      [0, 832, 700, 408],
      '掌勺的守着锅，想不起那道拿手菜。',
      dusk,
      (m, w, h) => [...indoors(m, w, h), bust(COOK, 210, 440, 300), wok(480, 310)],
    ],
  ],
  [
    [
      [0, 0, 342, 380],
      '老掌柜走了，\n留下一把钥匙。',
      dusk,
      (m, w, h) => [box(0, 0, w, h, '#4a3220'), light(171, 230, 220), key(196, 226, 0.95, -18)],
    ],
    [
      [358, 0, 342, 380],
      '钥匙归了你。',
      spring,
      (m, w, h) => [...outdoors(m, w, h, 280, 'c12'), bust(PLAYER, 171, 410, 270)],
    ],
    [
      [0, 396, 400, 400],
      '阿盏说：少一页，追一页。',
      dusk,
      (m, w, h) => [...indoors(m, w, h), bust(A_ZHAN, 170, 430, 290), ledger(316, 330, 0.56, 12)],
    ],
    [
      [416, 396, 284, 400],
      '追回一页，\n多一位朋友。',
      spring,
      (m, w, h) => [box(0, 0, w, h, m.roof), light(142, 250, 200), rush(142, 250, m.lamp), leaf(142, 250, 1.3, 9)],
    ],
    [
      [0, 812, 700, 428],
      '天快亮了。先把门打开。',
      dawn,
      (m, w, h) => [
        ...outdoors(m, w, h, 500, 'c15'),
        path('M150 428Q420 370 380 330T520 270Q380 300 420 330T330 428Z', paper[100], 'opacity=".8"'),
        inn(130, 340, 150, m),
        pine(660, 440, 1.3, m.near, 5),
        scattered(5, w, h * 0.6, 'road', 0.3),
      ],
    ],
  ],
];

function caption(words) {
  const lines = words.split('\n');
  const size = 28;
  // Every character counts as a full square of 28, which suits the Chinese text used here. A
  // longest line of 7 gives 7 * 28 + 36 = 232, that is 18 of margin on either side.
  const w = Math.max(...lines.map(line => line.length)) * size + 36;
  const letters = lines.map(
    (line, i) => glyphs(line, { face: 'text', size, x: 30 + (line.length * size) / 2, y: 38 + i * 36 }).d,
  );
  return (
    path(notch(12, 12, w, lines.length * 36 + 18, 6), paper[50], `stroke="${ink[800]}" stroke-width="2.5"`) +
    stroke(`M21 26v${lines.length * 36 - 10}`, cinnabar[500], 3) +
    path(letters.join(''), ink[800])
  );
}

function panel([[, , w, h], words, mood, parts]) {
  // The mood's lamp goes in ahead of the parts, which are drawn in the panel's own coordinates
  // from (0, 0). Ids such as panel, sky and lamp repeat from panel to panel, which works because
  // each one is an svg of its own.
  const { body, defs } = join({ defs: lampDef(mood) }, ...parts(mood, w, h));
  // An inset of 3 with a 6 wide line makes the border end flush with the panel's edge. Border and
  // caption are drawn after the clipped art, so neither is cut or covered by it.
  const outline = notch(3, 3, w - 6, h - 6, 10);
  return svg(
    w,
    h,
    `<g clip-path="url(#panel)">${body}</g>${stroke(outline, ink[800], 6)}${caption(words)}`,
    `${defs}<clipPath id="panel"><path d="${outline}"/></clipPath>`,
  );
}

function page(panels) {
  const layers = panels.map((one, i) => {
    // Places are measured from the page's corner to the panel's corner, while a sprite is placed
    // by its middle and from the middle of the effect. The first panel, [0, 0, 700, 450], thus
    // comes to x 0 and y 225 - 630 = -405.
    const [x, y, w, h] = one[0];
    // Panels slide in from alternate sides, the first from the left, and are opaque by half of the
    // 0.6 seconds. They stay afterwards, since the page fills up step by step.
    const enter = { seconds: 0.6, stay: true, alpha: { 0: 0, 0.5: 1 }, x: [i % 2 ? 46 : -46, [0, 'out']] };
    return group(enter, sprite(panel(one), { x: x + w / 2 - 350, y: y + h / 2 - 630, pixels: 1.2 }));
  });
  // Each step stands alone: play3 holds the first two panels still and brings in the third. For
  // play1 the slice is empty, so nothing is held.
  return Object.fromEntries(layers.map((layer, i) => [`play${i + 1}`, [held(layers.slice(0, i)), layer]]));
}

/** A picture for a line of a story event. */
export const pictures = {
  'Comics/Story_ledger': {
    size: [680, 680],
    scale: 1,
    // Builds a panel outside PAGES from the same four items. Its size must repeat the 680 x 680 of
    // the picture, because panel takes width and height from the first item.
    draw: () =>
      panel([
        [0, 0, 680, 680],
        '撕口很齐，撕的人手很稳。',
        night,
        (m, w, h) => [...indoors(m, w, h), openLedger(340, 450, 1.6, -5, true), leaf(470, 190, 0.8, 24)],
      ]),
  },
};

export const effects = Object.fromEntries(
  PAGES.map((panels, i) => [`Comics/ani/manhua_p${i + 1}`, () => page(panels)]),
);

/**
 * Takes any number of steps and returns a list of parts, so a clip that mixes it with other sounds
 * must spread it.
 */
const plucked = (...steps) => run(steps, 0.32, n => string(n, { seconds: 1.6, ring: 1.4 }));
const blown = (...steps) => run(steps, 0.7, n => breath(n, 1), 0.5);
/**
 * Returns one part, shaped like [block(420), 0, 0.7] with the start in second place, so unlike
 * plucked it goes into a clip's list without spreading. Giving other starts repeats the rip, as at
 * 0.3, 0.9 and 1.3 when the ledger is torn.
 */
const tear = start => [air(0.35, { from: 4200, to: 1500, wide: 1 }), start, 0.9];

/** A step lasts as long as its clip, so each is long enough to read the panel. */
const CLIPS = [
  [
    () => plucked(0, 2, 3, 5),
    () => [[block(420), 0, 0.7], ...plucked(3, 2)],
    () => [tear(0), ...plucked(5, 4, 3)],
    () => blown(5, 7, 8),
  ],
  [
    () => [[air(2.6, { from: 3000, wide: 1 }), 0, 0.4], ...plucked(-4, -3)],
    () => blown(1, 0, -1),
    () => [[skin(80), 0, 1], tear(0.3), tear(0.9), tear(1.3)],
  ],
  [
    () => [[skin(110), 0, 0.9], ...plucked(4, 1, -1)],
    () => blown(3, 1),
    () => [[block(300), 0, 0.8], ...plucked(2, 4, 6)],
  ],
  [
    () => [[chime(12), 0, 0.4], ...plucked(0, 2)],
    () => plucked(2, 3, 5),
    () => plucked(7, 8, 7, 10),
    () => [[chime(10), 0.6, 0.4], ...plucked(5, 8)],
    () => [...blown(5, 8, 10), ...plucked(0, 3, 5)],
  ],
];

/**
 * Names follow page and step, both counted from 1: the second clip of the first page is
 * sound_p1_k2_1. CLIPS must keep the shape of PAGES, now 4, 3, 3 and 5 entries, or a panel is left
 * without its sound.
 */
export const sounds = Object.fromEntries(
  CLIPS.flatMap((steps, p) =>
    steps.map((parts, k) => [`cartoon/sound_p${p + 1}_k${k + 1}_1`, sound(2.8, 0.3, 0.2, parts)]),
  ),
);
