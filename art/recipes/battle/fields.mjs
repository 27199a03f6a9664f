// Battlefields: a horizon behind the enemy's rows, and open ground where the two sides meet.
import {
  bamboo,
  banner,
  boat,
  bridge,
  cloud,
  crag,
  fog,
  garland,
  hall,
  MOOD,
  mountains,
  pagoda,
  pine,
  ripples,
  scene,
  sky,
  slabs,
  tree,
  willow,
} from '../../lib/scenery.mjs';
import { lin, mix, path, r, rng, stroke, T, times } from '../../lib/svg.mjs';

/**
 * Composes each battlefield from back to front: sky, mountains and fog, then water or buildings,
 * then the ground, then whatever stands close to the viewer. The helpers return lists that are
 * spread into the scene, and what comes later in a list covers what came before. All colours are
 * mixed from the mood `m` that the scene passes in, apart from a few fixed ones for earth and
 * leaves.
 */
const HORIZON = 570;

/**
 * The seed gets a 1 or a 2 appended so that the two ranges do not share one outline. The farther
 * range is mixed towards the haze, the closer one towards the foreground colour.
 */
const distance = (m, seed) => [
  sky(m, 560, 130, 54, 750),
  mountains('a', `${seed}1`, 750, 340, 270, mix(m.far, m.haze, 0.3), m.haze, { len: 190 }),
  mountains('b', `${seed}2`, 750, 480, 230, mix(m.far, m.near, 0.35), m.haze, { len: 250, marks: 0.6 }),
  fog('f', 375, 510, 620, 70, m.haze, 0.9),
];

/** Earth with tufts and tracks that grow towards the viewer, and a ring scratched into it. */
function ground(m, color, litter = mix(color, m.near, 0.5), top = HORIZON) {
  // Seeded by the earth's colour, so a field looks the same each time it is drawn, and a new
  // colour also scatters the tufts anew.
  const random = rng(color);
  const tuft = () => {
    const [x, depth] = [r(random.in(0, 750)), random()];
    // Depth sets place and size together. With the usual top of 570, depth 0 gives y = 594 and
    // size 5, depth 1 gives y = 1454 and size 18.
    const [y, k] = [r(top + 24 + depth * 860), r(5 + depth * 13)];
    return `M${x} ${y}l${-k} ${-k}M${x} ${y}v${r(-k * 1.4)}M${x} ${y}l${k} ${-k}`;
  };
  return [
    {
      defs: lin('earth', [
        [0, mix(color, m.haze, 0.5)],
        [0.3, color],
        [1, mix(color, m.near, 0.7)],
      ]),
    },
    path(`M0 ${top}Q200 ${top - 22} 400 ${top - 4}T750 ${top - 10}V1480H0Z`, 'url(#earth)'),
    `<ellipse cx="375" cy="700" rx="330" ry="74" fill="${m.haze}" fill-opacity=".18" stroke="${litter}" stroke-opacity=".4" stroke-width="4" stroke-dasharray="220 18 60 12"/>`,
    stroke(times(70, tuft).join(''), litter, 3, 'opacity=".55"'),
  ];
}

/**
 * Reaches down to 640, below the 610 or 612 where the land starts in the scenes that use it, so
 * the land painted afterwards covers its lower edge and no gap shows.
 */
const water = m => [
  path('M0 500H750V640H0Z', mix(m.haze, m.far, 0.55)),
  ripples(0, 750, 510, 600, '#ffffff', 'field', 24),
];

/**
 * Where `undefined` is passed to `ground`, the litter colour keeps its default while the top is
 * moved.
 */
export const pictures = {
  'scene/field-outskirts': scene(MOOD.dawn, m => [
    ...distance(m, 'out'),
    hall(640, 566, 170, m, { t: 0.25 }),
    ...ground(m, '#8c8458'),
    banner(40, 680, 300, T.cinnabar[500], '酒'),
    pine(715, 680, 1.2, m.near),
  ]),
  'scene/field-river': scene(MOOD.dusk, m => [
    ...distance(m, 'river'),
    ...water(m),
    boat(560, 572, 0.7, m.near),
    ...ground(m, '#7d7660', undefined, 612),
    willow(30, 690, 420, m.near),
  ]),
  'scene/field-cliff': scene(MOOD.dream, m => [
    ...distance(m, 'cliff'),
    crag(660, 430, 200, 200, m, 0.3),
    pagoda(660, 418, 90, m, { t: 0.25 }),
    cloud(140, 560, 1.4, m.haze),
    cloud(600, 580, 1.2, m.haze),
    ...ground(m, '#6c6a78', undefined, 600),
    pine(40, 690, 1.3, m.near),
  ]),
  'scene/field-bamboo': scene(MOOD.spring, m => [
    ...distance(m, 'grove'),
    bamboo(0, 750, 580, 760, m.far, 14),
    ...ground(m, '#627a50'),
    bamboo(-30, 70, 760, 900, m.near, 3),
    bamboo(690, 780, 760, 900, m.near, 3),
  ]),
  'scene/field-canal': scene(MOOD.night, m => [
    ...distance(m, 'canal'),
    hall(90, 510, 240, m, { floors: 2, t: 0.15 }),
    hall(670, 510, 240, m, { floors: 2, t: 0.15 }),
    ...water(m),
    bridge(220, 530, 570, m),
    path('M0 610H750V1480H0Z', '#46524f'),
    slabs(610, '#0d1518', 0.45),
    garland(-10, 300, 760, 320, 70, 9),
  ]),
  'scene/field-maple': scene(MOOD.ember, m => [
    ...distance(m, 'maple'),
    ...ground(m, '#84623f', '#c8452c'),
    tree(40, 660, 1.6, m.near, '#d4553c'),
    tree(720, 640, 1.4, m.near, '#e08a3c'),
  ]),
  'scene/field-snow': scene(MOOD.snow, m => [
    ...distance(m, 'snow'),
    pagoda(650, 570, 110, m, { t: 0.25 }),
    ...ground(m, '#c9d3d6', '#ffffff'),
    pine(40, 690, 1.4, m.near),
  ]),
};
