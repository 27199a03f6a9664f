// The kit of sounds: instruments, and the mixing of a short effect. `n` is a step of the shared scale, five to an octave.
import { bell, drum, filtered, flute, hump, level, lowCut, pluck, room, Track, wood } from './sound/synth.mjs';

export { notes } from './sound/notes.mjs';
export * from './sound/synth.mjs';

export const RATE = 22050;
/** The steps of the scale all effects share, so that sounds played together are in tune. */
const D = 293.66;
export const step = n => D * 2 ** ([0, 2, 4, 7, 9][((n % 5) + 5) % 5] / 12 + Math.floor(n / 5));

export const string = (n, options) => pluck(RATE, step(n), { seconds: 0.9, ring: 0.9, bright: 0.5, ...options });
export const chime = (n, options) => bell(RATE, step(n), { seconds: 1.1, soft: 0.8, ...options });
export const block = (frequency, seconds = 0.09) => wood(RATE, frequency, { seconds });
export const skin = (frequency, options) => drum(RATE, frequency, { seconds: 0.4, ...options });
export const air = (seconds, options) => filtered(RATE, seconds, { shape: hump(), ...options });
export const breath = (n, seconds) => flute(RATE, step(n), { seconds });
/** A blade that rings: bronze, very high and thin. */
export const steel = (frequency, seconds) => bell(RATE, frequency, { seconds, soft: 0.2 });

/** Notes one after another. */
export const run = (list, gap, sound, gain = 0.8) => list.map((n, i) => [sound(n, i), i * gap, gain]);

/** The recipe of an effect. `top` is its loudest sample, `wet` its share of echo; `parts` gives [[samples, at, gain], …]. */
export const sound = (seconds, top, wet, parts) => () => {
  const track = new Track(RATE, seconds);
  for (const [sound, at, gain] of parts()) track.add(sound, at, gain);
  const heard = lowCut(wet ? room(track.samples, RATE, { wet, seconds: 0.9 }) : track.samples, RATE);
  const fade = Math.min(0.12, seconds * 0.3) * RATE;
  return {
    rate: RATE,
    samples: level(
      heard.map((v, i) => v * Math.min(1, (heard.length - 1 - i) / fade)),
      top,
    ),
  };
};
