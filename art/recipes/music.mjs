// The two pieces: one for the roads and inns, one for the fight. Both loop without a gap.
import {
  bell,
  chance,
  drum,
  filtered,
  flute,
  hump,
  level,
  lowCut,
  notes,
  pluck,
  room,
  Track,
  wood,
} from '../lib/sound.mjs';

const RATE = 16000;

/** Plays notes on an instrument; loudness and timing vary a little. */
function play(track, beat, list, gain, seed, sound) {
  const random = chance(seed);
  for (const [i, note] of list.entries()) {
    const late = (random() - 0.5) * 0.016;
    track.add(sound(note, i), note.at * beat + late, gain * (0.82 + 0.3 * random()));
  }
}

function finish(track, wet, seconds, top) {
  return { rate: RATE, samples: level(lowCut(room(track.samples, RATE, { wet, seconds, loop: true }), RATE), top) };
}

const CALM = {
  zither: `
    3:1.5 5:.5 6:2 | 5 3:.5 2:.5 1:2 | 2:1.5 3:.5 5 3 | 2:3 0
    6:1.5 1':.5 2':2 | 1' 6:.5 5:.5 6:2 | 5 6:.5 5:.5 3 2 | 3:3 0
    5:1.5 6:.5 1' 6 | 5 3:.5 2:.5 3:2 | 2 3:.5 2:.5 1 6, | 1:3 0`,
  bass: `
    6,, 3, 6, 3, | 1, 5, 1 5, | 5,, 2, 5, 2, | 5,, 2, 5,:2
    6,, 3, 6, 3, | 6,, 3, 1 3, | 1, 5, 1 5, | 6,, 3, 6,:2
    1, 5, 1 5, | 6,, 3, 6, 3, | 5,, 2, 6,, 3, | 1, 5, 1:2`,
  flute: `
    0:16
    3':3 2' | 1':2 6:2 | 5:2 3:2 | 6:4
    0:8 | 2:2 1:2 | 5:3 0`,
};

function calm() {
  const beat = 60 / 68;
  const track = new Track(RATE, 48 * beat, true);
  const one = 293.66;
  const zither = notes(CALM.zither, one);
  play(track, beat, zither, 0.5, 11, (n, i) =>
    pluck(RATE, n.frequency, { seconds: 2.6, ring: 2.4, bright: 0.5, point: 0.14, seed: i + 1 }),
  );
  // Long notes have a grace note, the step above.
  const led = zither.filter(n => n.beats >= 2).map(n => ({ ...n, at: n.at - 0.11, frequency: n.frequency * 1.1225 }));
  play(track, beat, led, 0.14, 12, n => pluck(RATE, n.frequency, { seconds: 0.16, ring: 1, bright: 0.4 }));
  play(track, beat, notes(CALM.bass, one), 0.34, 13, (n, i) =>
    pluck(RATE, n.frequency, { seconds: 3, ring: 3.2, bright: 0.22, point: 0.25, seed: i + 60 }),
  );
  play(track, beat, notes(CALM.flute, one), 0.13, 14, (n, i) =>
    flute(RATE, n.frequency, { seconds: n.beats * beat + 0.12, seed: i + 5 }),
  );
  for (const at of [0, 16, 32]) track.add(bell(RATE, one * 2, { seconds: 4, soft: 1 }), at * beat, 0.07);
  track.add(filtered(RATE, 9, { from: 300, to: 520, wide: 0.5, seed: 8, shape: hump(0.5) }), 13 * beat, 0.035);
  return finish(track, 0.24, 2.2, 0.62);
}

const FIGHT = {
  lute: `
    6:1 6:.5 1':.5 2' 1' | 3':1.5 2':.5 1':.5 2':.5 6 | 5 6:.5 5:.5 3 5 | 6:3 0
    3' 3':.5 5':.5 3' 2' | 1':.5 2':.5 3' 2':.5 1':.5 6 | 5:.5 6:.5 1':.5 2':.5 3' 2' | 6:4
    0:4 | 6,:.5 1:.5 2:.5 3:.5 5:.5 6:.5 1' | 2' 1':.5 6:.5 5 3 | 6:3 0`,
  ground: '6,,:.5 6,,:.5 3,:.5 6,,:.5 5,:.5 6,,:.5 3,:.5 2,:.5 |',
};

function fight() {
  const beat = 60 / 122;
  const track = new Track(RATE, 48 * beat, true);
  const one = 349.23;
  // Long notes are played as a tremolo.
  const lute = notes(FIGHT.lute, one).flatMap(n =>
    n.beats < 2
      ? [n]
      : Array.from({ length: n.beats * 6 }, (_, i) => ({
          ...n,
          at: n.at + i / 6,
          beats: 1 / 6,
          soft: i ? 0.55 + 0.3 * Math.sin(i / 4) : 1,
        })),
  );
  play(track, beat, lute, 0.42, 21, (n, i) =>
    pluck(RATE, n.frequency, { seconds: 0.9, ring: 0.9, bright: 0.72, point: 0.1, seed: i + 1 }).map(
      v => v * (n.soft ?? 1),
    ),
  );
  play(track, beat, notes(FIGHT.ground.repeat(12), one), 0.3, 22, (n, i) =>
    pluck(RATE, n.frequency, { seconds: 0.7, ring: 0.8, bright: 0.35, point: 0.2, seed: (i % 8) + 90 }),
  );
  const big = drum(RATE, 62, { seconds: 0.75, slap: 0.2 });
  const small = drum(RATE, 150, { seconds: 0.22, slap: 0.45, seed: 9 });
  const block = wood(RATE, 1050, { seconds: 0.09 });
  const random = chance(23);
  for (let bar = 0; bar < 12; bar++) {
    const hit = (sound, gain, beats) =>
      beats.forEach(b => track.add(sound, (bar * 4 + b) * beat, gain * (0.85 + 0.3 * random())));
    hit(big, 0.5, bar % 4 === 3 ? [0, 1.5, 2, 3] : [0, 2.5]);
    hit(small, 0.2, bar % 4 === 3 ? [2.5, 2.75, 3, 3.25, 3.5, 3.75] : [1, 3, 3.5]);
    hit(block, 0.08, [0.5, 1.5, 2.5, 3.5]);
  }
  for (const bar of [0, 8]) track.add(bell(RATE, 220, { seconds: 3, soft: 0.3 }), bar * 4 * beat, 0.16);
  return finish(track, 0.13, 1.1, 0.7);
}

const heardIn = (piece, places) => Object.fromEntries(places.map(place => [`bgm/${place}`, piece]));

export const sounds = {
  ...heardIn(calm, ['inn', 'login', 'scene05', 'maze', 'river', 'opening', 'city']),
  ...heardIn(fight, ['fight', 'boss']),
};
