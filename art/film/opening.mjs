// Makes the opening film, assets/Comics/video/fistVideo.mp4. Run by hand, with ffmpeg on the path: `node art/film/opening.mjs`.
// The film is committed, so the build needs neither this script nor ffmpeg.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { Resvg } from '@resvg/resvg-js';
import { curve } from '../lib/effects/layers.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { cloud, fog, join, lampDef, MOOD, mountains, sky } from '../lib/scenery.mjs';
import { air, breath, chime, RATE, run, skin, string, Track } from '../lib/sound.mjs';
import { at, inn, leaf, rain } from '../lib/story/props.mjs';
import { mix, path, rng, svg, T, times } from '../lib/svg.mjs';

const FILE = 'assets/Comics/video/fistVideo.mp4';
/** Between the shapes of a short and of a tall phone, since the film is stretched over the stage. */
const [W, H] = [750, 1450];
const WIDTH = 540;
const [SECONDS, FPS] = [10, 24];
/** When the first page leaves the inn. */
const GUST = 4;
const m = MOOD.night;

/** How far above the inn the camera looks: it comes down from the moon, and follows the pages up again. */
const lift = curve({ 0: 900, 0.36: 0, 0.55: 0, 0.85: 520 });
const zoom = curve({ 0: 1, 0.5: 1.14, 0.85: 1 });
const titleAlpha = curve({ 0.7: 0, 0.8: 1 });
const dark = curve({ 0: 1, 0.08: 0, 0.94: 0, 1: 1 });

const layers = [
  [0, join(sky(m, 520, 330, 92, W))],
  [0.25, join(mountains('a', 'film1', W, 760, 340, m.far, m.haze), fog('f1', 300, 800, 620, 90, m.haze))],
  [
    0.55,
    join(
      mountains('b', 'film2', W, 1040, 360, mix(m.far, m.near, 0.5), m.haze),
      fog('f2', 460, 1120, 640, 110, m.haze),
    ),
  ],
  [1, join(inn(385, 1060, 330, m))],
];
const defs = lampDef(m) + layers.map(([, layer]) => layer.defs).join('');

function pages(time, camera) {
  const random = rng('pages');
  return times(22, i => {
    const [age, side, speed, turn] = [
      time - GUST - i * 0.13,
      random.in(-15, 130),
      random.in(230, 400),
      random.in(-160, 160),
    ];
    if (age < 0) return '';
    const x = 385 + side * age + Math.sin(age * 2.4 + i) * 40 * Math.min(1, age);
    return leaf(x, 900 - speed * age + camera, Math.min(0.9, 0.08 + age * 0.26), turn * age, i);
  }).join('');
}

function frame(time) {
  const share = time / SECONDS;
  const camera = lift(share);
  const scenery = layers.map(([depth, { body }]) => at(0, camera * depth, 1, 0, body)).join('');
  const clouds = times(3, i =>
    cloud(80 + i * 270 + time * (14 + i * 7), 250 + i * 120 + camera * 0.12, 1.3, m.haze, 0.55),
  ).join('');
  const title = glyphs('一卷江湖', { size: 150, x: 210, y: 560, vertical: true }).d;
  const view = at(W / 2, 950, zoom(share), 0, at(-W / 2, -950, 1, 0, scenery + clouds + pages(time, camera)));
  return svg(
    W,
    H,
    view +
      rain(W, H, 110, time * 1500) +
      path(
        title,
        T.paper[50],
        `stroke="${T.ink[900]}" stroke-width="12" paint-order="stroke" opacity="${titleAlpha(share)}"`,
      ) +
      path(`M0 0H${W}V${H}H0Z`, T.ink[900], `opacity="${dark(share)}"`),
    defs,
  );
}

function soundtrack() {
  const track = new Track(RATE, SECONDS);
  const later = (parts, by) => parts.map(([samples, start, gain]) => [samples, start + by, gain]);
  const parts = [
    [air(SECONDS, { from: 3200, wide: 1 }), 0, 0.06],
    ...later(
      run([3, 2, 0], 1, n => breath(n, 1.3), 0.16),
      0.6,
    ),
    [skin(70), GUST, 0.4],
    [air(2.4, { from: 400, to: 1800, wide: 0.6 }), GUST, 0.25],
    ...later(
      run([0, 2, 3, 5, 7, 8, 10], 0.3, n => string(n, { seconds: 1.6, ring: 1.4 }), 0.22),
      GUST + 0.6,
    ),
    [chime(5, { seconds: 2.4 }), 7.3, 0.3],
  ];
  for (const part of parts) track.add(...part);
  return Buffer.from(Float32Array.from(track.samples).buffer);
}

const input = `-f image2pipe -framerate ${FPS} -i pipe:0 -f f32le -ar ${RATE} -ac 1 -i pipe:3`;
const output = `-vf crop=${WIDTH}:trunc(ih/2)*2 -c:v libx264 -crf 31 -pix_fmt yuv420p -c:a aac -b:a 48k -movflags +faststart`;
const ffmpeg = spawn('ffmpeg', `-y -v error ${input} ${output} ${FILE}`.split(' '), {
  stdio: ['pipe', 'inherit', 'inherit', 'pipe'],
});
ffmpeg.stdio[3].end(soundtrack());
for (let i = 0; i < SECONDS * FPS; i++) {
  const options = { fitTo: { mode: 'width', value: WIDTH }, font: { loadSystemFonts: false } };
  if (!ffmpeg.stdin.write(new Resvg(frame(i / FPS), options).render().asPng())) await once(ffmpeg.stdin, 'drain');
}
ffmpeg.stdin.end();
[process.exitCode] = await once(ffmpeg, 'close');
