// Above the clouds: three skies, the steps and what lies on them, the portal, and the stair of the secret space.
import {
  burst,
  event,
  glow,
  group,
  held,
  loop,
  motes,
  rays,
  ring,
  slash,
  splash,
  sprite,
  title,
  wave,
} from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { inlay } from '../lib/icons.mjs';
import {
  birds,
  cloud,
  crag,
  fog,
  gate,
  hall,
  join,
  lampDef,
  lantern,
  MOOD,
  mountains,
  pagoda,
  pine,
  scene,
  sky,
} from '../lib/scenery.mjs';
import { air, chime, sound } from '../lib/sound.mjs';
import { disc, oval } from '../lib/shapes.mjs';
import { lin, mix, notch, path, r, rad, rng, stroke, svg, T, times } from '../lib/svg.mjs';

const { ink, gold, paper } = T;
const WHITE = '#fffdf6';
/** By the floor's resource id: the sky, the deep below the steps, and the steps' stone. */
const SKIES = {
  1: { mood: MOOD.dusk, deep: '#2f5566', stone: '#6fa79a' },
  2: { mood: MOOD.ember, deep: '#5e2f33', stone: '#c98d5a' },
  3: { mood: MOOD.dream, deep: '#2e2a57', stone: '#8f84c0' },
};

const curl = (x, y, k) =>
  `M${r(x - k)} ${r(y + k * 0.2)}a${r(k)} ${r(k)} 0 0 1 ${r(k * 1.9)} ${r(-k * 0.3)}a${r(k * 0.6)} ${r(k * 0.6)} 0 0 1 ${r(-k * 1.1)} ${r(k * 0.5)}a${r(k * 0.3)} ${r(k * 0.3)} 0 0 1 ${r(k * 0.5)} ${r(-k * 0.3)}`;

/** Round lobes [x, y, radius] under one outline, lit from above. */
function lobes(list, light, shade, line) {
  const all = draw => list.map(([x, y, size]) => draw(x, y, size)).join('');
  return (
    all((x, y, size) => disc(x, y, size + 1.8, line)) +
    all((x, y, size) => disc(x, y, size, shade) + disc(x - size * 0.04, y - size * 0.14, size * 0.85, light))
  );
}

/** A row of billows across the picture, which fades downwards into `below`. */
function bank(id, y, size, light, below) {
  const R = rng(id);
  const list = times(Math.ceil(750 / size) + 2, i => [
    (i - 0.5) * size + R.in(-8, 8),
    y + R.in(-0.35, 0.35) * size,
    size * R.in(0.6, 1),
  ]);
  const shape =
    list.map(([x, cy, k]) => disc(x, cy, k, `url(#${id})`)).join('') +
    path(`M0 ${y}h750v${size * 3}H0Z`, `url(#${id})`);
  const curls = list.filter((_, i) => i % 3 === 1).map(([x, cy, k]) => curl(x, cy - k * 0.25, k * 0.4));
  return {
    body: shape + stroke(curls.join(''), mix(light, below, 0.55), 2.2),
    defs:
      `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="${y - size}" y2="${y + size * 3}">` +
      `<stop stop-color="${light}"/><stop offset=".55" stop-color="${mix(light, below, 0.8)}"/><stop offset="1" stop-color="${below}"/></linearGradient>`,
  };
}

/** Peaks stand out of a sea of cloud; below its shore the deep is dark, so that the white steps stand out. */
const heights = ({ mood, deep }) =>
  scene(mood, m => [
    `<g transform="translate(0 -72) scale(1 .5)">${sky(m, -500, 0, 1, 750).body}</g>`,
    {
      defs: sky(m, 0, 0, 1, 750).defs,
      body: disc(375, 190, 170, 'url(#halo)') + disc(375, 190, 58, m.sun, 'opacity=".9"'),
    },
    mountains('far', `far${deep}`, 750, 280, 130, m.far, m.haze),
    birds(470, 120, m.near, 0.6),
    crag(176, 250, 130, 120, m, 0.35),
    pagoda(176, 252, 50, m, { t: 0.25 }),
    crag(590, 262, 170, 120, m, 0.35),
    hall(580, 264, 84, m, { t: 0.25 }),
    pine(650, 266, 0.36, mix(m.near, m.far, 0.3)),
    bank('shore', 306, 34, mix(m.sun, WHITE, 0.4), mix(deep, m.haze, 0.3)),
    {
      body: path('M0 400H750V1480H0Z', 'url(#deep)'),
      defs: lin('deep', [
        [0, mix(deep, m.haze, 0.3)],
        [0.35, deep],
        [1, mix(deep, ink[900], 0.4)],
      ]),
    },
    mountains('low', `low${deep}`, 750, 700, 200, mix(deep, ink[900], 0.3), deep),
    fog('mist', 200, 720, 420, 70, m.haze, 0.25),
    mountains('lower', `lower${deep}`, 750, 940, 180, mix(deep, ink[900], 0.42), deep),
    bank('near', 1010, 62, mix(deep, WHITE, 0.42), deep),
    bank('nearer', 1200, 94, mix(deep, WHITE, 0.55), mix(deep, ink[900], 0.3)),
  ]);

/** 140 x 88: a flat stone on a cushion of cloud. */
function step(id) {
  const { stone, deep } = SKIES[id];
  const cushion = [
    [24, 50, 19],
    [116, 50, 19],
    [44, 60, 21],
    [97, 60, 21],
    [70, 63, 22],
  ];
  return svg(
    140,
    88,
    lobes(cushion, WHITE, mix(WHITE, deep, 0.28), mix(deep, WHITE, 0.2)) +
      oval(70, 41, 52, 22, mix(stone, ink[900], 0.5)) +
      oval(70, 35, 52, 22, stone, `stroke="${gold[300]}" stroke-width="2"`) +
      oval(70, 35, 38, 14, 'none', `stroke="${mix(stone, WHITE, 0.45)}" stroke-width="1.6" stroke-dasharray="14 5"`) +
      stroke(curl(70, 73, 7), mix(WHITE, deep, 0.45), 1.8),
  );
}

/** 140 x 112: the heap that hides a step. */
function heap(light = WHITE, shade = '#cdd5dc', line = '#6c7d8c') {
  const list = [
    [58, 36, 29],
    [93, 44, 24],
    [27, 64, 24],
    [114, 68, 23],
    [70, 62, 30],
    [45, 85, 23],
    [96, 86, 22],
    [70, 88, 21],
  ];
  return svg(
    140,
    112,
    lobes(list, light, shade, line) +
      stroke(curl(57, 31, 12) + curl(102, 66, 9) + curl(42, 78, 9), mix(shade, line, 0.5), 2.2),
  );
}

/** 660 x 330: a piece of sky for dialogs. */
function skyWindow() {
  const { mood, deep } = SKIES[1];
  const frame = notch(2, 2, 656, 326, 12);
  const { body, defs } = join(
    {
      body: path('M0 0H660V330H0Z', 'url(#air)'),
      defs: lin('air', [
        [0, mood.sky[0]],
        [0.4, mood.sky[1]],
        [0.7, mood.sky[3]],
      ]),
    },
    mountains('far', 'window', 660, 210, 110, mood.far, mood.haze),
    bank('sea', 236, 32, mix(mood.sun, WHITE, 0.4), deep),
  );
  return svg(
    660,
    330,
    `<g clip-path="url(#frame)">${body}</g>${stroke(frame, gold[400], 3)}`,
    `${defs}<clipPath id="frame"><path d="${frame}"/></clipPath>`,
  );
}

const foeDisc = quality =>
  svg(
    108,
    108,
    disc(54, 54, 54, 'url(#ground)'),
    rad(
      'ground',
      [
        [0, T.quality[quality].line],
        [1, T.quality[quality].dark],
      ],
      0.5,
      0.35,
      0.7,
    ),
  );

function foeRing(quality) {
  const rim = (color, width) => disc(60, 60, 54, 'none', `stroke="${color}" stroke-width="${width}"`);
  const stud = i =>
    `<g transform="rotate(${45 + i * 90} 60 60)">${path('M60 -6l8 12l-8 9l-8 -9Z', gold[300], `stroke="${ink[900]}" stroke-width="2"`)}</g>`;
  return svg(
    120,
    120,
    rim(ink[900], 10) + rim(T.quality[quality].line, 5.5) + (quality === '7' ? times(4, stud).join('') : ''),
  );
}

function charm(glyph, stuff) {
  const { body, defs } = inlay(glyph, stuff, { size: 60 });
  return svg(
    104,
    104,
    disc(52, 52, 46, ink[800], `stroke="${gold[300]}" stroke-width="4"`) +
      disc(52, 52, 39, 'none', `stroke="${gold[500]}" stroke-width="1.5"`) +
      body,
    defs,
  );
}

/** 750 x 2000: rocks with lanterns, one above the other, up to a gate. */
function stair() {
  const m = MOOD.dream;
  const rocks = times(7, i => [375 + (i % 2 ? 170 : -170) * (1 - i * 0.05), 1680 - i * 165, 250 - i * 16]);
  const way = [...rocks, [375, 540]].map(([x, y], i) => `${i ? 'L' : 'M'}${r(x)} ${y}`).join('');
  const R = rng('stair');
  const { body, defs } = join(
    {
      body: path('M0 0H750V2000H0Z', 'url(#air)'),
      defs:
        lampDef(m) +
        lin('air', [
          [0, m.sky[0]],
          [0.25, m.sky[1]],
          [0.6, m.sky[2]],
          [1, m.sky[3]],
        ]),
    },
    times(90, () =>
      disc(R.in(0, 750), R.in(0, 1100), R.in(0.8, 2.2), paper[50], `opacity="${r(R.in(0.3, 0.9))}"`),
    ).join(''),
    mountains('far', 'stair-far', 750, 1080, 260, m.far, m.haze),
    fog('high', 375, 1180, 620, 120, m.haze, 0.7),
    mountains('mid', 'stair-mid', 750, 1560, 280, mix(m.far, m.near, 0.3), m.haze),
    stroke(way, gold[200], 5, 'stroke-dasharray="2 20" opacity=".85"'),
    crag(375, 540, 440, 220, m, 0.1),
    gate(375, 544, 400, m),
    ...rocks
      .toReversed()
      .flatMap(([x, y, w], i) => [
        crag(x, y, w, w * 0.62, m, 0.1),
        i % 2 ? pine(r(x + w * 0.25), y + 4, w / 420, m.near) : hall(x, y + 2, w * 0.46, m),
        lantern(x - w * 0.36, y - 34, 0.9),
        cloud(r(x + (i % 2 ? 50 : -50)), r(y + w * 0.45), w / 230, mix(m.haze, WHITE, 0.55), 0.9),
      ]),
    bank('sea', 1830, 70, mix(m.sky[4], WHITE, 0.5), m.far),
  );
  return svg(750, 2000, body, defs);
}

export const pictures = {
  ...Object.fromEntries(Object.entries(SKIES).map(([id, look]) => [`scene/clouds-${id}`, heights(look)])),
  'cloud-step': { size: [140, 88], draw: step },
  'cloud-heap': { size: [140, 112], draw: () => heap() },
  'cloud-window': { size: [660, 330], scale: 1, draw: skyWindow },
  'cloud-charm': { size: [104, 104], draw: charm },
  'foe-disc': { size: [108, 108], draw: foeDisc },
  'foe-ring': { size: [120, 120], draw: foeRing },
  'foe-shadow': { size: [100, 24], draw: () => svg(100, 24, oval(50, 12, 50, 12, ink[900], 'opacity=".35"')) },
  'secret-stair': { size: [750, 2000], scale: 1, large: true, draw: stair },
};

const wisp = () => svg(270, 100, cloud(136, 62, 1, WHITE, 1));
const drifting = (x, y, scale, by) => sprite(wisp(), { x: wave(x - by, x + by), y, scale, alpha: 0.3 });

/** Small heaps that fly apart and thin out. */
const puffs = (drawing, seconds, far) =>
  times(5, i => {
    const [x, y] = [Math.cos(i * 1.26 + 0.4) * far, Math.sin(i * 1.26 + 0.4) * far * 0.7];
    return sprite(drawing, {
      seconds,
      x: { 0: x * 0.25, 1: [x, 'out'] },
      y: { 0: y * 0.25, 1: [y - 10, 'out'] },
      scale: [0.7, 0.35],
      alpha: [1, 0.9, 0],
    });
  });

const moonGate = () =>
  svg(
    180,
    180,
    disc(90, 90, 78, 'url(#beyond)', `stroke="${ink[900]}" stroke-width="16"`) +
      disc(90, 90, 78, 'none', `stroke="${gold[300]}" stroke-width="10"`),
    rad('beyond', [
      [0, WHITE],
      [0.5, '#bfe8dc'],
      [1, '#3f8c86'],
    ]),
  );
const whirl = () =>
  svg(
    140,
    140,
    times(
      4,
      i =>
        `<g transform="rotate(${i * 90} 70 70)">${stroke('M70 70q2 -22 24 -22q30 4 36 40', WHITE, 5, 'opacity=".8"')}</g>`,
    ).join(''),
  );
const yawn = () =>
  svg(
    60,
    60,
    path(
      glyphs('困', { size: 48, x: 30, y: 30 }).d,
      '#ecdcff',
      `stroke="${ink[900]}" stroke-width="6" paint-order="stroke"`,
    ),
  );

export const effects = {
  'CloudSpace/Spine/drift': () => ({
    box: [-375, -667, 750, 1334],
    idle: loop(16, drifting(-230, -400, 0.7, 60), drifting(260, -120, 1.2, -70), drifting(-240, 150, 1.4, 80)),
  }),
  'CloudSpace/Spine/ui_zyty_csm/ui_zyty_csm': () => ({
    play1: loop(
      3,
      rays({ size: 380 }),
      sprite(moonGate(), {}),
      sprite(whirl(), { angle: share => share * 360 }),
      sprite(heap(), { x: -66, y: wave(62, 68), scale: 0.6 }),
      sprite(heap(), { x: 68, y: wave(70, 64), scale: 0.55 }),
      motes({ w: 220, h: 180, count: 10, size: 22, rounds: 1 }),
    ),
  }),
  'CloudSpace/Spine/ui_zyty_jisha/ui_zyty_jisha': () => ({
    animation: [
      slash({ size: 190, angle: -35, color: 'red' }),
      slash({ size: 190, angle: 35, color: 'red', at: 0.15 }),
      splash({ size: 150, at: 0.35, seconds: 0.6 }),
      burst({ size: 220, at: 0.35, seconds: 0.6 }),
      event(0.45, 'sw'),
    ],
  }),
  'CloudSpace/Spine/ui_zyty_yanwu/ui_zyty_yanwu': () => ({ play1: puffs(heap(), 0.7, 70) }),
  'CloudSpace/Spine/ui_zyty_duyao/ui_zyty_duyao': () => ({
    play1: [
      ...puffs(heap('#d9c6f2', '#a383cf', '#4d3a73'), 1, 48),
      sprite(yawn(), { seconds: 1, x: [10, 34], y: [0, -50], scale: [0.6, 1.1], alpha: [0, 1, 1, 0] }),
    ],
  }),
  'CloudSpace/Spine/ui_zyty_zhiliao/ui_zyty_zhiliao': () => ({
    play1: [ring({ size: 180, color: 'green' }), motes({ w: 110, color: 'green', count: 10, seconds: 1 })],
  }),
  'CloudSpace/Spine/swept': () => ({
    box: [-300, -130, 600, 260],
    idle: loop(
      6,
      rays({ size: 520 }),
      sprite(heap(), { x: -230, y: wave(34, 44), scale: 1.1 }),
      sprite(heap(), { x: 230, y: wave(46, 36) }),
      group({ y: 20 }, held(title('轻车熟路'))),
      motes({ w: 560, h: 200 }),
    ),
  }),
  'SecretSpace/Spine/door': () => ({
    box: [-130, -130, 260, 260],
    idle: loop(
      4,
      glow({ size: 300, color: 'violet', y: 60 }),
      motes({ w: 240, h: 240, count: 12, size: 22, rounds: 1 }),
    ),
  }),
};

export const sounds = {
  'cloudspace/reveal': sound(1.1, 0.3, 0.2, () => [
    [air(0.5, { from: 500 }), 0, 0.7],
    [chime(10), 0.12, 0.5],
    [chime(13), 0.24, 0.4],
  ]),
};
