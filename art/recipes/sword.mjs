// Pictures of the sword tournament: the peak, the groups' badges and views, the podium, and the search for an opponent.
import { glint, glow, group, loop, motes, rays, ring, sprite, wave } from '../lib/effects.mjs';
import {
  banner,
  birds,
  cloud,
  crag,
  fog,
  hall,
  join,
  lampDef,
  MOOD,
  mountains,
  pine,
  scene,
  sky,
  terrace,
} from '../lib/scenery.mjs';
import { lettered, pen, word } from '../lib/shapes.mjs';
import { brush, lin, mix, notch, path, placed, stroke, svg, T, times } from '../lib/svg.mjs';
import { table } from '../lib/tables.mjs';

const { ink, paper, gold, cinnabar, celadon } = T;
/**
 * By group id: the colour of the cloth, which `badge` reads, then the mood of the landscape, which
 * `view` reads. The order within a pair matters, since both pick by position. An id may come as
 * text, because object keys are text anyway.
 */
const GROUPS = { 1: [celadon[400], MOOD.spring], 2: ['#46659c', MOOD.night], 3: [cinnabar[500], MOOD.ember] };

const shape = pen(2);
/**
 * A gradient of two stops. The id has to match the `url(#...)` in the same picture, as 'rock' does
 * in `pillar` and 'cloth' in `badge`.
 */
const fade = (id, from, to) =>
  lin(id, [
    [0, from],
    [1, to],
  ]);

/** 48 x 200, point down. */
const sword = (tassel = cinnabar[500]) =>
  svg(
    48,
    200,
    shape('M16 54H32V172L24 198L16 172Z', '#e9f0ee') +
      path('M24 55H31V172L24 195Z', '#9fb2b4') +
      shape('M20 12H28V46H20Z', tassel) +
      stroke('M20 20l8 4M20 28l8 4M20 36l8 4', ink[900], 1.2) +
      shape('M3 42Q14 48 24 43Q34 48 45 42L41 54Q24 60 7 54Z', gold[300]) +
      shape('M24 2L32 9L24 16L16 9Z', gold[300]),
  );

/** A sword `h` long whose middle is at x, y. */
const swordAt = (x, y, h, angle = 0) =>
  `<g transform="rotate(${angle} ${x} ${y})">${placed(sword(), { x: x - h * 0.12, y: y - h / 2, w: h * 0.24, h })}</g>`;

/**
 * Returns a list to be spread among the parts of a picture: the ridge first, then the mist 40
 * lower, so that it lies over the foot of the mountains. The seed decides the ridge: `duel` and
 * `nearDuel` both pass 'duel' and differ in position and height, while the groups and posters each
 * bring their own.
 */
const ranges = (m, seed, w, y, height) => [
  mountains('far', `${seed}-far`, w, y, height, m.far, m.haze, { sharp: 2.4, len: 170 }),
  fog('mist', w / 2, y + 40, w * 0.8, 60, m.haze),
];

/** Darkens a scene from y down, where the panels lie. */
const dusk = y => ({
  defs: lin('foot', [
    [0, ink[900], 0],
    [0.16, ink[900], 0.92],
    [1, ink[900]],
  ]),
  body: path(`M0 ${y}H750V1479H0Z`, 'url(#foot)'),
});

/**
 * Listed from back to front. Hall and pine have nearly the same x and y as the crag before them
 * (302 on 300, 274 on 270), so a crag can't be moved without what stands on it. The terrace
 * follows `dusk`, which keeps it out of the darkening that covers the feet of the crags.
 */
const peak = m => [
  sky(m, 375, 190, 104, 750),
  ...ranges(m, 'peak', 750, 330, 260),
  birds(560, 130, ink[700], 0.7),
  crag(90, 300, 190, 330, m, 0.35),
  hall(90, 302, 110, m, { t: 0.3 }),
  crag(670, 270, 170, 360, m, 0.35),
  pine(680, 274, 0.5, m.near),
  cloud(170, 380, 1, paper[100], 0.5),
  cloud(600, 350, 0.8, paper[100], 0.5),
  dusk(400),
  terrace(m),
];

/**
 * The banners read "attack" on the left and "defend" on the right. The two cliffs lie evenly about
 * the middle, as (150 + 600) / 2 = 375, and share one height, 356, for both sides to stand level.
 * `dusk` is last here and starts 24 below the cliff tops, so the tops stay clear and the rest
 * sinks into the ground colour.
 */
const duel = m => [
  sky(m, 375, 220, 120, 750),
  ...ranges(m, 'duel', 750, 340, 240),
  cloud(375, 400, 1.1, paper[100], 0.4),
  banner(34, 364, 270, celadon[500], '攻'),
  banner(672, 364, 270, cinnabar[500], '守'),
  crag(150, 356, 340, 260, m),
  crag(600, 356, 340, 260, m),
  dusk(380),
];

/** The same cliffs from nearby, for a match of one bout. Its figures stand 540 above the lower edge. */
const nearDuel = m => [
  sky(m, 375, 540, 210, 750),
  ...ranges(m, 'duel', 750, 830, 420),
  cloud(375, 1010, 1.6, paper[100], 0.4),
  banner(16, 930, 760, celadon[500], '攻'),
  banner(576, 930, 760, cinnabar[500], '守'),
  crag(130, 922, 470, 420, m),
  crag(620, 922, 470, 420, m),
  dusk(950),
];

/** A framed strip of landscape. */
function landscape(w, h, m, seed, ...subjects) {
  // The sky is the first part and so lies behind all else; the subjects come last, over hills and
  // mist. A subject may be plain markup, as in `poster`, or an object that brings its own
  // gradients, as in `view`. Hills scale with the strip: for 608 x 380 they get y 273.6 and height
  // 228.
  const { body, defs } = join(
    { defs: lampDef(m) + fade('heaven', m.sky[1], m.sky[3]), body: path(`M0 0H${w}V${h}H0Z`, 'url(#heaven)') },
    ...ranges(m, seed, w, h * 0.72, h * 0.6),
    ...subjects,
  );
  // The line drawn along this path is 2.5 wide and reaches 1.25 to either side. With an inset of
  // 1.5 it stays inside the picture; a smaller inset than 1.25 would shave its outer edge.
  const frame = notch(1.5, 1.5, w - 3, h - 3, 12);
  // Only the landscape is clipped. The gold line uses the same path and is drawn outside this
  // group, because the clip would otherwise cut away its outer half.
  const inside = `<g clip-path="url(#frame)">${body}</g>`;
  return svg(
    w,
    h,
    inside + stroke(frame, gold[400], 2.5),
    `${defs}<clipPath id="frame"><path d="${frame}"/></clipPath>`,
  );
}

/**
 * The id picks the mood and also goes into the seed, which gives each group its own hills. The
 * veil is the last subject, so it darkens the whole landscape, from 0.1 up to 0.75, but not the
 * gold frame.
 */
const view = id =>
  landscape(720, 258, GROUPS[id][1], `group${id}`, {
    defs: lin('veil', [
      [0, ink[900], 0.1],
      [1, ink[900], 0.75],
    ]),
    body: path('M0 0H720V258H0Z', 'url(#veil)'),
  });

function poster(mood) {
  const m = MOOD[mood];
  const sun = `<circle cx="450" cy="140" r="92" fill="${m.sun}" opacity="0.9"/>`;
  // Any mood but 'dawn' gets the crossed pair. Both swords turn about the same point, 450, 160, so
  // they cross there. The single sword is 270 long and ends near y 292, below the crag's top at
  // 270; since the crag is drawn later, the point seems stuck in the rock. A much shorter sword
  // would hang in the air.
  const swords = mood === 'dawn' ? swordAt(450, 160, 270) : swordAt(450, 160, 290, 32) + swordAt(450, 160, 290, -32);
  return landscape(608, 380, m, mood, sun, swords, crag(450, 270, 280, 200, m), cloud(150, 300, 0.9, paper[50], 0.7));
}

function badge(id) {
  const [color] = GROUPS[id];
  const cloth =
    shape('M12 8H158V178L85 206L12 178Z', 'url(#cloth)') + stroke('M20 18H150V172L85 197L20 172Z', gold[300], 1.5);
  // The rod is drawn after the cloth and covers its upper edge: the cloth begins at y 8, the rod
  // reaches down to 12.
  return svg(170, 210, cloth + shape('M2 2H168V12H2Z', gold[400]), fade('cloth', color, mix(color, ink[900], 0.6)));
}

/** As many swords as the group has teams. */
function emblem(id) {
  // For group 3 the upright sword is listed last to lie on top of the crossed pair. The table
  // knows ids 1 to 3; another id leaves `angles` undefined and the `map` below throws.
  const angles = { 1: [0], 2: [-34, 34], 3: [-48, 48, 0] }[id];
  const disc = `<circle cx="60" cy="60" r="40" fill="${ink[900]}" fill-opacity="0.55" stroke="${gold[300]}" stroke-width="3"/>`;
  // Each sword turns about the centre of the square. Half its length is 58 against 60 to the edge,
  // so no angle pushes the tip out, yet it passes the disc of radius 40 by 18 at both ends.
  return svg(120, 120, disc + angles.map(angle => swordAt(60, 60, 116, angle)).join(''));
}

const groupName = id => {
  // The id is turned into a number because `===` would not match text with a numeric GroupID. If
  // the table has no such row, `find` gives undefined and the unpacking throws, so a wrong id
  // fails here instead of giving an empty picture.
  const { GroupName } = table('swordfight_group').find(row => row.GroupID === Number(id));
  return svg(130, 56, lettered(GroupName, { size: 46, x: 65, y: 28, gap: 4 }, gold[200], 6));
};

const heading = text =>
  svg(
    300,
    130,
    path(brush(0, 10, 300, 110, text, 36), ink[900], 'opacity="0.85"') +
      lettered(text, { size: 76, x: 150, y: 64 }, gold[200], 4),
  );

/**
 * `color` is the name of a palette in `T`, such as 'cinnabar', not a colour value. A name that `T`
 * lacks throws at the lookup of shade 500.
 */
const stamp = (text, color = 'cinnabar') =>
  svg(
    170,
    76,
    path(notch(2, 2, 166, 72, 8), T[color][500]) +
      stroke(notch(8, 8, 154, 60, 6), paper[100], 2) +
      word(text, 85, 38, 44, paper[50]),
  );

/**
 * The top slab is drawn last and reaches from y 6 to 36. It hides the upper edge of the shaft,
 * which starts at 22.
 */
const pillar = () =>
  svg(
    240,
    280,
    shape('M10 22L4 70L14 120L8 190L20 280H220L232 196L224 130L236 66L230 22Z', 'url(#rock)') +
      stroke('M24 44l-4 60l8 70M218 48l4 50l-8 90', ink[900], 2, 'opacity="0.6"') +
      shape('M10 22L40 6H200L230 22L204 36H36Z', '#7f8f8c'),
    fade('rock', '#41545a', ink[900]),
  );

const score = () =>
  svg(
    48,
    48,
    shape('M24 2L46 24L24 46L2 24Z', cinnabar[500]) +
      stroke('M24 7L41 24L24 41L7 24Z', gold[300], 1.5) +
      word('分', 24, 24, 25, paper[50]),
  );

/**
 * Each `size` repeats the size that its `draw` passes to `svg`; change them together. Two entries
 * cut the sword on purpose of their measures: 'sword-planted' shows 164 of its 200 units, so the
 * lowest 36 with the point are gone, and 'sword-blade' sets a sword of 300 with its top at 0 into
 * a height of 280. Its width of 72 is 0.24 x 300, the sword's own proportion.
 */
export const pictures = {
  'scene/sword-peak': scene(MOOD.dusk, peak),
  'scene/sword-duel': scene(MOOD.ember, duel),
  'scene/sword-duel-near': scene(MOOD.ember, nearDuel),
  'sword-view': { size: [720, 258], scale: 1, draw: view },
  'sword-poster': { size: [608, 380], scale: 1, draw: poster },
  'sword-badge': { size: [170, 210], draw: badge },
  'sword-emblem': { size: [120, 120], draw: emblem },
  'sword-name': { size: [130, 56], draw: groupName },
  'sword-heading': { size: [300, 130], draw: heading },
  'sword-stamp': { size: [170, 76], draw: stamp },
  'sword-pillar': { size: [240, 280], scale: 1, draw: pillar },
  'sword-planted': { size: [48, 164], draw: () => svg(48, 164, placed(sword(), { x: 0, y: 0, w: 48, h: 200 })) },
  'sword-blade': { size: [72, 280], draw: () => svg(72, 280, swordAt(36, 150, 300)) },
  'sword-score': { size: [48, 48], draw: score },
};

/**
 * Letters take 0.8 of the square. At 150 they are 120 high, which leaves 15 on each side for the
 * outline.
 */
const sign = (text, size) =>
  svg(size, size, lettered(text, { size: size * 0.8, x: size / 2, y: size / 2 }, gold[200], 9));
/**
 * Sets both the number of swords and the turn per round, 360 / 8 = 45 degrees. As the two are
 * tied, the wheel looks the same at the end of a round as at its start for any whole number from 1
 * up.
 */
const SWORDS = 8;

/**
 * Each entry is a function, so its sprites are built only when it is called. Where a `box` is
 * given it is x, y, width and height, centred on the origin. In 'Sword/Ani/versus' the swords are
 * drawn point down; turns of 140 and -140 bring the points up, 40 degrees to either side of
 * upright, and the sign follows them to lie over the crossing.
 */
export const effects = {
  // A wheel of swords turns by one sword in a round, so the loop has no seam.
  'Common/Ani/Sword/ui_hslj_pipei': () => ({
    play1: loop(
      1.2,
      glow({ size: 560 }),
      ring({ size: 620, seconds: 1.2 }),
      group(
        { angle: [0, 360 / SWORDS] },
        ...times(SWORDS, i => group({ angle: (360 * i) / SWORDS }, sprite(sword(), { y: 170, scale: 0.85 }))),
      ),
      sprite(sign('剑', 150), { scale: wave(0.94, 1.06) }),
    ),
  }),
  'Sword/Ani/versus': () => ({
    box: [-100, -100, 200, 200],
    idle: loop(
      2.4,
      glow({ size: 260, color: 'fire' }),
      sprite(sword(celadon[400]), { angle: 140 }),
      sprite(sword(), { angle: -140 }),
      sprite(sign('战', 120), { scale: wave(0.96, 1.06) }),
      glint({ x: 56, y: -68, at: 0.6 }),
    ),
  }),
  'Sword/Ani/rise': () => ({
    box: [-200, -130, 400, 260],
    idle: loop(6, rays({ size: 400 }), motes({ w: 480, h: 220 })),
  }),
};
