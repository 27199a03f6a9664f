// Synthesises instruments and noises as lists of samples. Each run gives the same.
import { randomFrom } from '../random.mjs';

/** A stream of numbers from 0 to 1 that is the same for the same seed. */
export const chance = seed => randomFrom(seed * 2654435761 + 1);

/** Sounds are mixed at their second and loudness; with `loop`, what rings past the end returns at the beginning. */
export class Track {
  constructor(rate, seconds, loop = false) {
    this.rate = rate;
    this.loop = loop;
    this.samples = new Float64Array(Math.round(rate * seconds));
  }

  add(sound, at = 0, gain = 1) {
    const { samples, loop } = this;
    const start = Math.round(at * this.rate) + (loop ? samples.length : 0);
    const end = loop ? sound.length : Math.min(sound.length, samples.length - start);
    for (let i = 0; i < end; i++) samples[(start + i) % samples.length] += sound[i] * gain;
    return this;
  }
}

const make = (rate, seconds, fn) =>
  Float64Array.from({ length: Math.round(rate * seconds) }, (_, i) => fn(i / rate, i));
const sine = turns => Math.sin(2 * Math.PI * turns);
/** Rises over `attack` seconds and then dies to a thousandth over `decay`. */
const envelope = (t, attack, decay) => Math.min(1, t / attack) * 10 ** ((-3 * Math.max(0, t - attack)) / decay);

/**
 * A plucked string: a delay line whose loop softens the wave in each round.
 * bright: 0 to 1; point: where it is plucked, as a share of its length.
 */
export function pluck(
  rate,
  frequency,
  { seconds = 2, ring = seconds * 1.2, bright = 0.5, point = 0.18, seed = 1 } = {},
) {
  const random = chance(seed);
  const soft = 0.5 - bright * 0.38;
  const period = rate / frequency - soft; // the softening itself delays
  const size = Math.floor(period - 0.1);
  const part = period - size;
  const line = new Float64Array(size);
  const tilt = 2 - bright * 0.9;
  for (let k = 1; k < (0.42 * rate) / frequency; k++) {
    const strength = Math.sin(Math.PI * k * point) / k ** tilt;
    const phase = random();
    for (let i = 0; i < size; i++) line[i] += strength * sine((k * i) / size + phase);
  }
  const keep = 10 ** (-3 / (frequency * ring));
  const out = new Float64Array(Math.round(rate * seconds));
  const fade = Math.min(out.length, rate * 0.08);
  let last = 0;
  let passIn = 0;
  let passOut = 0;
  const pass = (1 - part) / (1 + part);
  for (let i = 0, p = 0; i < out.length; i++) {
    const now = line[p];
    out[i] = now * Math.min(1, i / (rate * 0.001), (out.length - i) / fade);
    const softened = keep * ((1 - soft) * now + soft * last);
    last = now;
    passOut = pass * (softened - passOut) + passIn; // the fraction of a sample that tunes the string
    passIn = softened;
    line[p] = passOut;
    p = (p + 1) % size;
  }
  return level(out);
}

/** A bronze bell: inharmonic partials, of which the higher fade sooner. */
export function bell(rate, frequency, { seconds = 2.5, soft = 0.5 } = {}) {
  const partials = [
    [0.5, 0.35, 1.3],
    [1, 1, 1],
    [1.19, 0.5, 0.8],
    [1.56, 0.3, 0.6],
    [2, 0.55, 0.5],
    [2.66, 0.3, 0.35],
    [3.76, 0.2, 0.22],
    [5.1, 0.12, 0.12],
  ];
  const heard = partials.filter(([ratio]) => ratio * frequency < rate * 0.45);
  return level(
    make(
      rate,
      seconds,
      t =>
        heard.reduce(
          (sum, [ratio, loud, long]) =>
            sum + sine(frequency * ratio * t) * loud ** (1 + soft) * envelope(t, 0.002, seconds * long),
          0,
        ) * Math.min(1, (seconds - t) / 0.1),
    ),
  );
}

/** Hollow wood, struck. */
export function wood(rate, frequency, { seconds = 0.12 } = {}) {
  return level(
    make(
      rate,
      seconds,
      t =>
        sine(frequency * t) * envelope(t, 0.0008, seconds) +
        0.45 * sine(frequency * 1.62 * t) * envelope(t, 0.0008, seconds * 0.5) +
        0.15 * sine(frequency * 2.9 * t) * envelope(t, 0.0005, seconds * 0.2),
    ),
  );
}

/** A drum: its pitch falls as it fades; noise stands for the stick. */
export function drum(rate, frequency, { seconds = 0.6, slap = 0.25, seed = 3 } = {}) {
  const noise = filtered(rate, seconds, { from: frequency * 9, wide: 1.2, seed });
  let turns = 0;
  return level(
    make(rate, seconds, (t, i) => {
      turns += (frequency * (1 + 0.7 * Math.exp(-t * 38))) / rate;
      return sine(turns) * envelope(t, 0.002, seconds) + noise[i] * slap * envelope(t, 0.001, 0.07);
    }),
  );
}

/** An end-blown bamboo flute: nearly a sine, with breath in it. */
export function flute(rate, frequency, { seconds = 1, breath = 0.05, seed = 5 } = {}) {
  const air = filtered(rate, seconds, { from: frequency * 2, wide: 0.8, seed });
  let turns = 0;
  return level(
    make(rate, seconds, (t, i) => {
      const sway = 0.004 * sine(4.8 * t) * Math.min(1, t / 0.6);
      turns += (frequency * (1 + sway - 0.02 * Math.exp(-t * 25))) / rate;
      const swell =
        Math.min(1, t / 0.09) * Math.min(1, (seconds - t) / 0.16) * (0.85 + 0.15 * Math.sin((Math.PI * t) / seconds));
      return (sine(turns) + 0.22 * sine(2 * turns) + 0.07 * sine(3 * turns) + air[i] * breath) * swell;
    }),
  );
}

/**
 * Noise through a filter that moves from one pitch to another: wind, cloth, paper, a blade in the air.
 * wide: 0.1 whistles, 1 rushes. Loudness follows `shape`, a function of the share of time gone.
 */
export function filtered(rate, seconds, { from, to = from, wide = 0.6, seed = 1, shape = () => 1 }) {
  const random = chance(seed);
  let low = 0;
  let band = 0;
  return level(
    make(rate, seconds, t => {
      const share = t / seconds;
      const f = 2 * Math.sin((Math.PI * Math.min(rate * 0.16, from * (to / from) ** share)) / rate);
      low += f * band;
      band += f * (random() * 2 - 1 - low - wide * band);
      return band * shape(share);
    }),
  );
}

/** Rises to `top` of the time and falls again. */
export const hump =
  (top = 0.4, power = 2) =>
  share =>
    (share < top ? share / top : (1 - share) / (1 - top)) ** power;

/** Reverberation. A looping sound is sent through twice, so that its end is heard in its beginning. */
export function room(samples, rate, { wet = 0.18, seconds = 1.4, loop = false } = {}) {
  const combs = [0.0297, 0.0371, 0.0411, 0.0437].map(delay => ({
    line: new Float64Array(Math.round(delay * rate)),
    keep: 10 ** ((-3 * delay) / seconds),
    at: 0,
    dull: 0,
  }));
  const passes = [0.005, 0.0017].map(delay => ({ line: new Float64Array(Math.round(delay * rate)), at: 0 }));
  const out = Float64Array.from(samples);
  for (let round = loop ? 0 : 1; round < 2; round++)
    for (let i = 0; i < samples.length; i++) {
      let echo = 0;
      for (const c of combs) {
        const old = c.line[c.at];
        c.dull = old * 0.6 + c.dull * 0.4;
        c.line[c.at] = samples[i] + c.dull * c.keep;
        c.at = (c.at + 1) % c.line.length;
        echo += old / 4;
      }
      for (const p of passes) {
        const old = p.line[p.at];
        const into = echo + old * 0.6;
        p.line[p.at] = into;
        p.at = (p.at + 1) % p.line.length;
        echo = old - into * 0.6;
      }
      if (round) out[i] = samples[i] * (1 - wet) + echo * wet * 2;
    }
  return out;
}

/** In Hz. */
const LOWEST = 70;

/** Removes the lows, which small speakers can't play. The filter starts in the state that it has at the end of a loop. */
export function lowCut(samples, rate) {
  const keep = Math.exp((-2 * Math.PI * LOWEST) / rate);
  let before = 0;
  let out = 0;
  const next = value => {
    out = keep * (out + value - before);
    before = value;
    return out;
  };
  samples.forEach(next);
  return samples.map(next);
}

/** Brings the loudest sample to `top`. */
export function level(samples, top = 1) {
  let peak = 1e-9;
  for (const value of samples) peak = Math.max(peak, Math.abs(value));
  return samples.map(value => (value * top) / peak);
}
