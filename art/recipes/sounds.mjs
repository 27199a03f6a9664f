// The sounds that many features share. Short, soft and dry: most are heard hundreds of times.
import { air, bell, block, breath, chime, hump, RATE, run, skin, sound, steel, string } from '../lib/sound.mjs';

/**
 * Each entry gives `sound` three numbers and a function that returns its parts as triples, with
 * the start time in the middle. `run` yields rows of the same order: 'hero/awake', 'hero/recruit'
 * and 'fight/cheer' unpack the first two values, add a delay to the time and set a third value of
 * their own in place of any that `run` gave. Some times follow from the step of a run and must
 * change with it: in 'fight/win' the second drum and the chime wait 4 x 0.12 = 0.48 for the fifth
 * note, in 'fight/lose' the bell waits 3 x 0.24 = 0.72 for the fourth. No two `air` calls share a
 * written seed.
 */
export const sounds = {
  'common/common_click': sound(0.1, 0.3, 0, () => [[block(820, 0.07), 0, 1]]),
  'common/open': sound(0.32, 0.3, 0.08, () => [
    [air(0.22, { from: 700, to: 1900, wide: 0.9 }), 0, 0.35],
    [block(620), 0.03, 0.8],
  ]),
  'common/close': sound(0.26, 0.3, 0.05, () => [
    [air(0.2, { from: 1700, to: 600, wide: 0.9 }), 0, 0.3],
    [block(470), 0.02, 0.8],
  ]),
  'common/page': sound(0.3, 0.26, 0, () => [
    [air(0.16, { from: 2400, to: 4200, wide: 0.9, seed: 4 }), 0, 0.8],
    [air(0.13, { from: 3600, to: 2000, wide: 0.9, seed: 5 }), 0.13, 0.6],
  ]),
  'common/reward': sound(1.3, 0.42, 0.2, () => [
    ...run([5, 7, 8, 10], 0.075, n => string(n, { bright: 0.6 })),
    [chime(10), 0.3, 0.35],
  ]),
  'common/transition': sound(0.9, 0.32, 0.1, () => [
    [air(0.8, { from: 350, to: 1500, wide: 0.7, shape: hump(0.55) }), 0, 1],
  ]),
  'common/success': sound(1.2, 0.42, 0.2, () => [
    ...run([3, 5, 8], 0.09, n => string(n, { bright: 0.6 })),
    [chime(8), 0.2, 0.3],
  ]),
  'common/bag': sound(0.3, 0.32, 0.04, () => [
    [air(0.2, { from: 900, to: 500, wide: 1, seed: 6 }), 0, 0.6],
    [skin(190, { seconds: 0.16, slap: 0.1 }), 0.06, 0.7],
  ]),
  'common/mail': sound(0.5, 0.3, 0.1, () => [
    [air(0.2, { from: 2600, to: 3800, wide: 0.9, seed: 7 }), 0, 0.5],
    [chime(10, { seconds: 0.45 }), 0.1, 0.45],
  ]),
  'common/delete': sound(0.32, 0.3, 0, () => [
    [air(0.13, { from: 3900, to: 2300, wide: 0.9, seed: 8 }), 0, 0.8],
    [air(0.16, { from: 2700, to: 1200, wide: 0.9, seed: 9 }), 0.11, 0.9],
  ]),
  'common/collect': sound(0.75, 0.34, 0.1, () => run([15, 17, 16, 18, 20], 0.06, n => chime(n, { seconds: 0.4 }), 0.6)),

  'travel/talk': sound(0.6, 0.34, 0.15, () => run([5, 7], 0.1, n => string(n, { seconds: 0.5, ring: 0.5 }))),
  'travel/door': sound(0.6, 0.38, 0.12, () => [
    [air(0.42, { from: 260, to: 420, wide: 0.12, seed: 10, shape: hump(0.7) }), 0, 0.4],
    [skin(120, { seconds: 0.25, slap: 0.3 }), 0.34, 0.9],
  ]),
  'travel/fight': sound(0.8, 0.42, 0.12, () => [
    [skin(95), 0, 1],
    [steel(2300, 0.6), 0.05, 0.35],
  ]),
  'travel/box': sound(0.6, 0.36, 0.12, () => [
    [block(520), 0, 0.8],
    [block(690), 0.09, 0.7],
    [chime(10, { seconds: 0.45 }), 0.14, 0.35],
  ]),

  'hero/level': sound(1.1, 0.4, 0.2, () => run([3, 5, 6, 8], 0.07, n => string(n, { bright: 0.55 }))),
  'hero/stage': sound(1.6, 0.46, 0.24, () => [
    ...run([0, 3, 5, 8, 10], 0.085, n => string(n, { bright: 0.6 })),
    [chime(5, { seconds: 1.4 }), 0.36, 0.5],
  ]),
  'hero/awake': sound(1.9, 0.48, 0.28, () => [
    [air(0.8, { from: 400, to: 2200, wide: 0.6, shape: hump(0.85) }), 0, 0.4],
    [chime(3, { seconds: 1.5 }), 0.55, 0.8],
    ...run([8, 10, 13], 0.08, n => string(n)).map(([s, at]) => [s, at + 0.6, 0.5]),
  ]),
  'hero/recruit': sound(1.2, 0.42, 0.2, () => [
    [skin(95), 0, 0.8],
    ...run([5, 8], 0.12, n => string(n)).map(([s, at]) => [s, at + 0.12, 0.7]),
  ]),
  'hero/deal': sound(0.24, 0.28, 0, () => [
    [air(0.16, { from: 1800, to: 3800, wide: 0.8, seed: 12 }), 0, 0.8],
    [block(900, 0.05), 0.11, 0.3],
  ]),
  'hero/turn': sound(0.4, 0.32, 0.08, () => [
    [air(0.14, { from: 1500, to: 3000, wide: 0.8, seed: 13 }), 0, 0.6],
    [string(5, { seconds: 0.35, ring: 0.4 }), 0.07, 0.6],
  ]),
  'hero/gold': sound(1.6, 0.46, 0.26, () => [
    [chime(5, { seconds: 1.4 }), 0, 0.8],
    ...run([10, 12, 13, 15], 0.065, n => string(n, { bright: 0.7 }), 0.45),
  ]),

  'fight/start': sound(1.3, 0.5, 0.16, () => [
    [skin(70, { seconds: 0.6 }), 0, 1],
    [skin(70, { seconds: 0.6 }), 0.22, 0.8],
    [bell(RATE, 220, { seconds: 1.1, soft: 0.3 }), 0.22, 0.4],
  ]),
  'fight/win': sound(2, 0.5, 0.24, () => [
    ...run([5, 7, 8, 10, 13], 0.12, n => string(n, { seconds: 1.3, ring: 1.3, bright: 0.62 })),
    [skin(80), 0, 0.6],
    [skin(80), 0.48, 0.7],
    [chime(8, { seconds: 1.4 }), 0.48, 0.35],
  ]),
  'fight/lose': sound(1.9, 0.42, 0.28, () => [
    ...run([6, 4, 2, 0], 0.24, n => string(n, { seconds: 1.2, ring: 1.3, bright: 0.3 }), 0.7),
    [bell(RATE, 147, { seconds: 1.2, soft: 1 }), 0.72, 0.3],
  ]),
  'fight/fist': sound(0.3, 0.46, 0.04, () => [
    [air(0.1, { from: 700, to: 1600, wide: 0.8, seed: 14 }), 0, 0.3],
    [skin(105, { seconds: 0.2, slap: 0.6 }), 0.05, 1],
  ]),
  'fight/sword': sound(0.5, 0.4, 0.08, () => [
    [air(0.17, { from: 1500, to: 4600, wide: 0.5, seed: 15 }), 0, 0.7],
    [steel(2650, 0.38), 0.08, 0.6],
  ]),
  'fight/blade': sound(0.45, 0.44, 0.06, () => [
    [air(0.19, { from: 900, to: 3000, wide: 0.6, seed: 16 }), 0, 0.8],
    [steel(1750, 0.28), 0.09, 0.4],
    [skin(140, { seconds: 0.16 }), 0.1, 0.5],
  ]),
  'fight/staff': sound(0.34, 0.44, 0.05, () => [
    [air(0.16, { from: 450, to: 1300, wide: 0.6, seed: 17 }), 0, 0.5],
    [block(330, 0.16), 0.09, 1],
  ]),
  'fight/whip': sound(0.32, 0.42, 0.06, () => [
    [air(0.2, { from: 800, to: 5200, wide: 0.35, seed: 18, shape: hump(0.85, 3) }), 0, 0.7],
    [air(0.05, { from: 4200, wide: 1, seed: 19, shape: hump(0.1) }), 0.17, 1],
  ]),
  'fight/bow': sound(0.4, 0.4, 0.06, () => [
    [string(0, { seconds: 0.2, ring: 0.25, bright: 0.7 }), 0, 0.8],
    [air(0.26, { from: 3600, to: 1500, wide: 0.4, seed: 20, shape: hump(0.15) }), 0.02, 0.5],
  ]),
  'fight/heal': sound(1, 0.22, 0.26, () => [
    [breath(8, 0.7), 0, 0.45],
    ...run([8, 10, 12], 0.1, n => chime(n, { seconds: 0.7 }), 0.4),
  ]),
  'fight/cheer': sound(0.8, 0.42, 0.14, () => [
    [skin(110, { seconds: 0.25 }), 0, 0.8],
    [skin(110, { seconds: 0.25 }), 0.12, 0.9],
    ...run([5, 8], 0.08, n => string(n, { seconds: 0.5 })).map(([s, at]) => [s, at + 0.2, 0.7]),
  ]),

  // Heroes speak through an instrument: men through a low string, women through a flute.
  'voice/m1': sound(1.1, 0.4, 0.18, () => run([-5, -2, 0], 0.17, n => string(n, { seconds: 0.8, bright: 0.45 }))),
  'voice/m2': sound(1.1, 0.4, 0.18, () => run([0, -2, -5], 0.15, n => string(n, { seconds: 0.8, bright: 0.45 }))),
  'voice/m3': sound(1.1, 0.4, 0.18, () => run([-3, -3, 0], 0.13, n => string(n, { seconds: 0.8, bright: 0.5 }))),
  'voice/f1': sound(1.1, 0.17, 0.22, () => [
    [breath(5, 0.3), 0, 0.8],
    [breath(7, 0.6), 0.24, 0.9],
  ]),
  'voice/f2': sound(1.1, 0.17, 0.22, () => [
    [breath(8, 0.28), 0, 0.8],
    [breath(7, 0.24), 0.22, 0.7],
    [breath(5, 0.5), 0.4, 0.9],
  ]),
  'voice/f3': sound(1.1, 0.17, 0.22, () => [
    [breath(3, 0.26), 0, 0.7],
    [breath(6, 0.7), 0.2, 0.9],
  ]),
};
