// The stock effects. Each is a layer and also takes the options of `group` (x, y, at, angle, scale, alpha).
// `size` is the width it reaches, `color` what `tone` takes, `seed` gives another scatter.
import { lin, notch, path, placed, rng, sizeOf, svg, times } from '../svg.mjs';
import * as draw from './drawings.mjs';
import { curve, EASES, group, slot, sprite, wave } from './layers.mjs';
import { tone } from './tones.mjs';

const RAD = Math.PI / 180;
const lit = (drawing, options) => sprite(drawing, { light: true, pixels: 1, ...options });
const IN_AND_OUT = { 0: 0, 0.15: 1, 0.6: 1, 1: 0 };

/** Lasts as long as what it is in; with `seconds` it fades in and out. */
const lasting = ({ seconds, ...place }, ...layers) =>
  group({ seconds, ...place }, seconds ? group({ alpha: IN_AND_OUT }, layers) : layers);

/** A layer that lives `rounds` times in a loop, starting at `phase` of its life. */
function reborn(drawing, phase, rounds, { w, light, pivot, ...moves }) {
  const again = ([key, value]) => {
    const life = curve(value);
    return [key, u => life((u * rounds + phase) % 1)];
  };
  return sprite(drawing, {
    w,
    light,
    pivot,
    pixels: bitPixels(drawing, w),
    ...Object.fromEntries(Object.entries(moves).map(again)),
  });
}
const bitPixels = (drawing, w) => Math.min(2, (w * 1.5) / sizeOf(drawing)[0]);
/** One of BITS by name, or a drawing of the caller's. */
const bitOf = (bit, color) => draw.BITS[bit]?.(color) ?? bit;
const shines = bit => ['diamond', 'star', 'dot'].includes(bit);

// ---- lasting: for loops, or with `seconds` ----

/** A soft light that breathes. */
export const glow = ({ size = 240, color = 'gold', beats = 1, light = true, ...place } = {}) =>
  lasting(
    place,
    lit(draw.halo(color), { w: size, light, scale: wave(0.92, 1.08, beats), alpha: wave(0.6, 0.95, beats) }),
  );

/** Two fans of rays that turn against each other, a sixth of a turn in a round. */
export const rays = ({ size = 640, color = 'gold', light = true, ...place } = {}) =>
  lasting(
    place,
    lit(draw.halo(color), { w: size * 0.8, light, alpha: wave(0.4, 0.55) }),
    lit(draw.fan(color, 'far'), { w: size, light, angle: u => u * 60, alpha: wave(0.75, 0.55) }),
    lit(draw.fan(color, 'far'), { w: size * 0.72, light, angle: u => 7 - u * 60, alpha: wave(0.2, 0.45) }),
  );

/** Specks that twinkle and drift up within w x h. */
export function motes({
  w = 400,
  h = w,
  color = 'gold',
  count = 18,
  bit = 'diamond',
  size = 32,
  rise = 60,
  rounds = 2,
  seed = 'motes',
  ...place
} = {}) {
  const random = rng(seed);
  const mote = i => {
    const [x, y, sway] = [
      (((i * 0.618) % 1) - 0.5) * w,
      ((i + random()) / count - 0.5) * h + rise / 2,
      random.in(-10, 10),
    ];
    const grown = random.in(0.45, 1);
    return reborn(bitOf(bit, color), random(), rounds, {
      w: size,
      light: shines(bit),
      x: u => x + sway * u,
      y: u => y - rise * u,
      scale: [0.3 * grown, grown, 0.3 * grown],
      alpha: [0, 1, 1, 0],
    });
  };
  return lasting(place, times(count, mote));
}

/** Petals, leaves, rain or snow (`bit: 'dot'`) that fall through w x h, blown `wind` to the side. */
export function fall({
  w = 750,
  h = 1624,
  color = 'paper',
  count = 24,
  bit = 'petal',
  size = 28,
  wind = -120,
  rounds = 1,
  seed = 'fall',
  ...place
} = {}) {
  const random = rng(seed);
  const one = i => {
    const x = (((i * 0.618) % 1) - 0.5) * (w + Math.abs(wind));
    const [phase, spin] = [random(), random.in(-400, 400)];
    const flutter =
      bit === 'rain'
        ? { x: u => x + wind * (u - 0.5), angle: -Math.atan2(wind, h) / RAD }
        : {
            x: u => x + wind * (u - 0.5) + wave(-18, 18, 2, phase)(u),
            angle: u => spin * u,
            scaleX: shines(bit) ? 1 : wave(1, 0.35, 3, phase),
          };
    return reborn(bitOf(bit, color), random(), rounds, {
      w: size,
      light: shines(bit),
      y: u => (u - 0.5) * h,
      scale: random.in(0.55, 1),
      alpha: { 0: 0, 0.08: 1, 0.9: 1, 1: 0 },
      ...flutter,
    });
  };
  return lasting(place, times(count, one));
}

/** A fire `size` high that stands on x, y. */
export function flame({ size = 120, color = 'fire', rounds = 3, seed = 'flame', ...place } = {}) {
  const random = rng(seed);
  const tongue = i => {
    const x = random.in(-0.17, 0.17) * size;
    const life = {
      x: [x, x * 0.2],
      y: u => -size * 0.62 * u * u,
      scaleY: [0.6, 1, 0.35],
      scaleX: [0.8, 0.8, 0.15].map(v => (i % 2 ? v : -v)),
      alpha: [0, 0.3, 0.45, 0],
    };
    return reborn(draw.tongue(color), i / 7, rounds, { w: size * 0.5, light: true, pivot: [0.5, 0.92], ...life });
  };
  return lasting(
    place,
    glow({ size: size * 1.6, color, y: -size * 0.3, beats: rounds, alpha: 0.6 }),
    sprite(draw.tongue(color), {
      w: size * 0.56,
      pivot: [0.5, 0.92],
      scaleY: wave(0.9, 1.05, rounds * 2),
      angle: wave(-4, 4, rounds),
    }),
    times(7, tongue),
  );
}

/** The edge of a cell or button of w x h breathes, and two lights with tails run around it. */
export function rim({ w = 120, h = w, round = false, color = 'gold', ...place } = {}) {
  const { light, main } = tone(color);
  const outline = round ? `M12 ${12 + h / 2}a${w / 2} ${h / 2} 0 1 0 0 -.01Z` : notch(12, 12, w, h, 9);
  const line = ([width, alpha, paint]) =>
    path(
      outline,
      'none',
      `stroke="${paint}" stroke-width="${width}" stroke-opacity="${alpha}" stroke-linejoin="round"`,
    );
  const edge = svg(
    w + 24,
    h + 24,
    [
      [18, 0.06, main],
      [12, 0.1, main],
      [7, 0.2, main],
      [2, 0.9, light],
    ]
      .map(line)
      .join(''),
  );
  const [across, down] = [w / (w + h) / 2, 0.5];
  const way = round
    ? { x: u => (Math.sin(u * 360 * RAD) * w) / 2, y: u => (-Math.cos(u * 360 * RAD) * h) / 2 }
    : {
        x: curve({ 0: -w / 2, [across]: w / 2, [down]: w / 2, [down + across]: -w / 2, 1: -w / 2 }, 'linear'),
        y: curve({ 0: -h / 2, [across]: -h / 2, [down]: h / 2, [down + across]: h / 2, 1: -h / 2 }, 'linear'),
      };
  const runner = phase =>
    times(7, i =>
      reborn(i ? draw.halo(color) : draw.star(color), 1 + phase - (i * 3.5) / (w + h), 1, {
        w: i ? 34 : 44,
        light: true,
        scale: 1 - i * 0.08,
        alpha: 1 - i * 0.12,
        ...way,
      }),
    );
  return lasting(place, lit(edge, { alpha: wave(0.35, 0.9) }), runner(0), runner(0.5));
}

// ---- once ----

/** A star that opens and closes. */
export const glint = ({ size = 80, color = 'gold', seconds = 0.5, ...place } = {}) =>
  group(
    { seconds, ...place },
    lit(draw.star(color), {
      w: size,
      pixels: Math.min(1, size / 128),
      scale: { 0: 0, 0.3: [1, 'out'], 1: 0 },
      angle: u => u * 50 - 15,
    }),
  );

/** A wave that runs outwards; `flat` below 1 lays it on the ground, `brush` draws it in ink instead of light. */
export function ring({ size = 300, color = 'gold', flat = 1, brush = false, seconds = 0.5, ...place } = {}) {
  const moves = { w: size, pixels: 1, scale: [0.2, [1, 'out']], alpha: { 0.3: 1, 1: 0 } };
  const front = brush
    ? sprite(draw.circle(color), { ...moves, angle: [-140, [0, 'out']] })
    : lit(draw.shock(color), moves);
  return group({ seconds, ...place }, group({ scaleY: flat }, front));
}

/**
 * Things thrown outwards, `spread` degrees wide around the direction `toward` (-90 is up), that sink by `gravity`.
 * Without `bit` they are streaks of light.
 */
export function sparks({
  size = 320,
  color = 'gold',
  count = 14,
  bit,
  bitSize = 30,
  toward = -90,
  spread = 360,
  gravity = 40,
  seconds = 0.7,
  seed = 'sparks',
  ...place
} = {}) {
  const random = rng(seed);
  const spark = i => {
    const turn = (toward + ((i + random()) / count - 0.5) * spread) * RAD;
    const [far, grown, spin] = [(size / 2) * random.in(0.5, 1), random.in(0.55, 1), random.in(-300, 300)];
    const x = u => Math.cos(turn) * far * EASES.out(u);
    const y = u => Math.sin(turn) * far * EASES.out(u) + gravity * u * u;
    const flight = { seconds: seconds * random.in(0.6, 1), x, y, alpha: { 0: 0, 0.06: 1, 0.65: 1, 1: 0 } };
    if (!bit)
      return lit(draw.streak(color), {
        ...flight,
        pixels: 0.5,
        w: size * 0.26 * grown,
        h: 8 + size * 0.025,
        angle: turn / RAD,
        scaleX: { 0: 0.3, 0.15: 1, 1: 0.1 },
      });
    const drawing = bitOf(bit, color);
    const moves = shines(bit)
      ? { light: true, scale: [grown, grown, 0.2] }
      : { scale: grown, angle: u => spin * u, scaleX: wave(1, 0.3, 2, random()) };
    return sprite(drawing, { ...flight, w: bitSize, pixels: bitPixels(drawing, bitSize), ...moves });
  };
  return group({ seconds, ...place }, times(count, spark));
}

/** Light that gathers inwards. */
export function gather({ size = 360, color = 'gold', count = 14, seconds = 0.6, seed = 'gather', ...place } = {}) {
  const random = rng(seed);
  const one = i =>
    group(
      { angle: ((i + random()) / count) * 360, at: seconds * random.in(0, 0.45), seconds: seconds * 0.55 },
      lit(draw.streak(color), {
        pixels: 0.5,
        w: size * 0.25,
        h: 12,
        x: u => size * 0.5 * (1 - u * u),
        scaleX: [0.3, 1, 0.4],
        alpha: [0, 1, 1, 0],
      }),
    );
  return group(
    { seconds, ...place },
    lit(draw.halo(color), { w: size * 0.6, scale: [0.1, [1, 'in']], alpha: { 0: 0.2, 0.9: 1, 1: 0 } }),
    times(count, one),
  );
}

/** A flash with spikes, a wave and sparks. It is brightest after a sixth of its time. */
export const burst = ({ size = 360, color = 'gold', count = 12, seconds = 0.7, seed = 'burst', ...place } = {}) =>
  group(
    { seconds, ...place },
    lit(draw.halo(color), { w: size * 1.1, scale: [0.3, [1, 'snap']], alpha: { 0: 0.6, 0.12: 1, 0.9: [0, 'out'] } }),
    lit(draw.spikes(color, seed), {
      w: size,
      pixels: Math.min(1, size / 300),
      scale: [0.15, [1, 'snap']],
      angle: [0, 8],
      alpha: { 0.18: 1, 0.6: 0 },
    }),
    ring({ size: size * 0.85, color, seconds: seconds * 0.7, alpha: 0.8 }),
    sparks({ size, color, count: Math.ceil(count / 2), gravity: 0, seconds: seconds * 0.7, seed }),
    sparks({
      size,
      color,
      count,
      bit: 'diamond',
      bitSize: 14 + size * 0.05,
      gravity: size * 0.08,
      seconds,
      seed: `${seed}2`,
    }),
    lit(draw.streak(color), {
      w: size * 1.3,
      h: size * 0.1,
      scaleX: [0.2, [1, 'snap']],
      scaleY: { 0.1: 1, 0.5: 0 },
      alpha: { 0.3: 1, 0.5: 0 },
    }),
    lit(draw.star(color), { w: size * 0.7, scale: { 0: 0.2, 0.12: [1, 'out'], 0.5: 0 } }),
  );

/** A pillar of light `h` high that rises from x, y. */
export const beam = ({ size = 220, h = 520, color = 'gold', seconds = 1.1, ...place } = {}) =>
  group(
    { seconds, ...place },
    lit(draw.halo(color), { w: size * 1.6, h: size * 0.5, alpha: IN_AND_OUT }),
    [0, 0.2].map(share => ring({ size: size * 1.4, color, flat: 0.3, at: seconds * share, seconds: seconds * 0.6 })),
    lit(draw.column(color), {
      w: size,
      h,
      pivot: [0.5, 0.96],
      scaleY: { 0: 0.1, 0.3: [1, 'out'] },
      scaleX: { 0: 0.4, 0.2: 1, 0.6: 0.85, 1: 0.1 },
      alpha: IN_AND_OUT,
    }),
    motes({ w: size * 0.8, h: h * 0.45, y: -h * 0.45, rise: h * 0.45, color, count: 14, rounds: 1, seconds }),
  );

const SWEEP_STEPS = 12;

/** A slanted gleam that crosses w x h, or only the shape of the drawing given as `over`. */
export function sweep({
  over,
  w = over ? sizeOf(over)[0] : 240,
  h = over ? (w * sizeOf(over)[1]) / sizeOf(over)[0] : 84,
  round = false,
  color = 'gold',
  seconds = 0.7,
  ...place
} = {}) {
  const { core } = tone(color);
  const plain = round
    ? `<rect width="${w}" height="${h}" rx="${Math.min(w, h) / 2}"/>`
    : path(notch(0, 0, w, h, 8), '#000');
  const shape = `<mask id="shape" mask-type="alpha" maskUnits="userSpaceOnUse" x="0" y="0" width="${w}" height="${h}">${over ? placed(over, { w, h }) : plain}</mask>`;
  const step = (w + h * 0.4) / (SWEEP_STEPS - 1);
  // Figures have no masks: the shape is cut into soft strips, which light up in turn.
  const strip = i => {
    const body = `<g mask="url(#shape)"><rect x="${(i - 1) * step}" width="${step * 2}" height="${h}" transform="skewX(-22)" fill="url(#gleam)"/></g>`;
    const drawing = svg(
      w,
      h,
      body,
      shape +
        lin(
          'gleam',
          [
            [0, core, 0],
            [0.5, core, 0.7],
            [1, core, 0],
          ],
          'h',
        ),
    );
    const share = n => (i + n) / (SWEEP_STEPS + 3);
    return lit(drawing, { alpha: { [share(0)]: 0, [share(1.5)]: 1, [share(4)]: 0 } });
  };
  return group({ seconds, ...place }, times(SWEEP_STEPS, strip));
}

/** Ink that lands, throws drops and dries away; with `stay` the blot remains. */
export function splash({ size = 360, color = 'ink', stay = false, seconds = 0.9, seed = 'splash', ...place } = {}) {
  const random = rng(seed);
  const drop = i =>
    group(
      { angle: (i + random()) * 36, seconds: seconds * random.in(0.4, 0.7) },
      sprite(draw.drop(color), {
        w: size * 0.09,
        x: [size * 0.15, [size * random.in(0.45, 0.68), 'out']],
        scale: [random.in(0.6, 1.1), 0.3],
        alpha: { 0.6: 1, 1: 0 },
      }),
    );
  const blot = sprite(draw.blot(color, seed), {
    w: size,
    pixels: Math.min(1.5, size / 300),
    scale: { 0: 0.15, 0.3: [0.95, 'snap'], 1: [1, 'linear'] },
    alpha: stay ? 1 : { 0.5: 1, 1: 0 },
  });
  return group({ seconds, stay, ...place }, blot, times(10, drop));
}

/** Curls of dust that roll along the ground to both sides of x, y. */
export function dust({ size = 320, color = 'paper', count = 8, seconds = 0.8, seed = 'dust', ...place } = {}) {
  const random = rng(seed);
  const puff = i => {
    const [side, far] = [i % 2 ? 1 : -1, 1 - (i / count) * 0.85];
    const grown = random.in(0.75, 1) * (1.15 - far * 0.5);
    return sprite(draw.puff(color), {
      w: size * 0.34,
      pivot: [0.5, 0.8],
      seconds: seconds * random.in(0.75, 1),
      x: [side * size * 0.04, [side * far * size * 0.42, 'out']],
      y: u => -size * (0.02 + (1 - far) * 0.12) * u,
      scale: [0.25 * grown, [grown, 'out']],
      scaleX: side,
      angle: [0, side * random.in(4, 18)],
      alpha: { 0: 0, 0.08: 0.95, 0.45: 0.8, 1: 0 },
    });
  };
  return group({ seconds, ...place }, times(count, puff));
}

/** A straight cut along `angle`. It has gone through after a quarter of its time. */
export function slash({ size = 420, color = 'white', angle = -30, seconds = 0.45, seed = 'slash', ...place } = {}) {
  const cut = { pivot: [0, 0.5], x: { 0.35: -size / 2, 1: -size * 0.38 }, scaleX: { 0: 0.05, 0.25: [1, 'out'] } };
  return group(
    { seconds, angle, ...place },
    sprite(draw.band(400, 44, 'ink', seed), { ...cut, w: size, h: size * 0.09, pixels: 1, alpha: { 0.4: 0.6, 1: 0 } }),
    lit(draw.streak(color), { ...cut, w: size, h: size * 0.16, scaleY: { 0.25: 1, 0.9: [0, 'out'] } }),
    glint({ size: size * 0.4, color, at: seconds * 0.1, seconds: seconds * 0.6 }),
    sparks({
      size: size * 0.9,
      color,
      count: 7,
      toward: 0,
      spread: 70,
      gravity: 0,
      at: seconds * 0.12,
      seconds: seconds * 0.88,
      seed,
    }),
  );
}

/** A blade swung around x, y with the clock, ending at the right; `flat` tilts its circle, `scaleX: -1` mirrors it. */
export function arc({ size = 420, color = 'white', flat = 0.6, seconds = 0.45, ...place } = {}) {
  const trail = (late, moves) => ({
    w: size,
    pixels: 1,
    angle: [-130 - late, [50 - late, 'out']],
    scale: [0.8, [1, 'out']],
    ...moves,
  });
  return group(
    { seconds, ...place },
    group(
      { scaleY: flat },
      sprite(draw.crescent(color), trail(26, { w: size * 0.86, alpha: { 0: 0, 0.15: 0.4, 0.8: 0 } })),
      lit(draw.crescent(color), trail(0, { alpha: { 0: 0, 0.1: 1, 0.45: 1, 1: 0 } })),
    ),
    sparks({
      size: size * 0.6,
      color,
      count: 6,
      x: size * 0.42,
      toward: 50,
      spread: 90,
      gravity: 0,
      at: seconds * 0.3,
      seconds: seconds * 0.7,
    }),
  );
}

/** When a seal meets the paper, in seconds from its start. */
export const SEAL_LANDS = 0.18;

/** A seal with one to four letters is stamped, and stays. */
export function seal(text, { size = 180, color = 'cinnabar', angle = -9, ...place } = {}) {
  const lands = SEAL_LANDS / 0.7;
  return group(
    { seconds: 0.7, stay: true, ...place },
    ring({ size: size * 2, color, brush: true, at: SEAL_LANDS, seconds: 0.5, alpha: 0.7 }),
    splash({ size: size * 1.7, color, at: SEAL_LANDS, seconds: 0.52, alpha: 0.55, seed: text }),
    sprite(draw.print(text, color), {
      w: size,
      scale: { 0: 2.6, [lands]: [0.92, 'in'], 0.55: [1, 'back'] },
      angle: { 0: angle - 16, [lands]: [angle, 'in'] },
      alpha: { 0: 0, 0.16: 1 },
    }),
  );
}

/**
 * The heading of a triumph: a stroke of ink is drawn, the letters land on it, and both stay. In place of a text,
 * `{ slot: 'name' }` leaves room for a picture that code puts there.
 */
export function title(text, { size = 84, w = 600, color = 'gold', ...place } = {}) {
  const lands = { scale: { 0.1: 2.2, 0.32: [0.95, 'in'], 0.5: [1, 'back'] }, alpha: { 0.1: 0, 0.26: 1 } };
  return group(
    { seconds: 0.9, stay: true, ...place },
    sprite(draw.band(w, Math.round(size * 1.35)), {
      pixels: 1,
      pivot: [0, 0.5],
      x: -w / 2,
      scaleX: { 0: 0.05, 0.28: [1, 'out'] },
      alpha: { 0: 0, 0.08: 0.95 },
    }),
    burst({ size: w * 0.85, color, at: 0.26, seconds: 0.64 }),
    text.slot
      ? slot(text.slot, { w: w * 0.7, h: size * 1.2, ...lands })
      : sprite(draw.lettering(text, size, color), lands),
  );
}
