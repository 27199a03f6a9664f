/*
 * Tests the packed sound format twice: on one synthetic pluck that is packed and decoded in
 * memory, and on the published clips, loaded through the engine's asset manager. The second test
 * reads `dist`, so the sounds must have been built before.
 */
import { expect, test } from 'vitest';
import { nodeReader } from '#src/engine/assets/nodeReader';
import { readSound, samplesOf } from '#src/engine/audio/decodeSound';
import { AssetManager, AudioClip, Frame } from '#src/engine';
import { pluck } from '../../art/lib/sound.mjs';
import { wav } from './adpcm.mjs';

test('a packed sound is as long as it was, and nearly the same', () => {
  const samples = pluck(22050, 440, { seconds: 0.7 }).map(v => v * 0.5);
  const sound = readSound(new Uint8Array(wav(samples, 22050)));
  const heard = samplesOf(sound);
  expect([sound.rate, heard.length]).toEqual([22050, samples.length]);
  const power = list => list.reduce((sum, v) => sum + v * v, 0);
  // Signal power over the power of the error; 10 · log10(300) is about 24.8.
  expect(power(samples) / power(samples.map((v, i) => v - heard[i]))).toBeGreaterThan(300); // 25 dB
  expect(() => readSound(new Uint8Array(100))).toThrow();
});

test('every published sound is heard, never harsh, and ends or closes its circle without a click', () => {
  const frame = new Frame();
  const assets = new AssetManager(frame.service);
  assets.read = nodeReader('dist');
  let clips = [];
  assets.loadBundle('Sound', (_error, bundle) => bundle.loadDir('', AudioClip, (_e, list) => (clips = list)));
  // Loading moves on as frames are stepped, so this stops once the clips have arrived and gives up
  // after 200 frames.
  for (let i = 0; i < 200 && !clips.length; i++) frame.step(0.016);
  expect(clips.length).toBeGreaterThan(45);
  const files = assets.getBundle('Sound').data.assets;
  const faults = [];
  for (const { path, duration } of clips) {
    const samples = samplesOf(readSound(assets.read(`assets/Sound/${files[path][0].file}`)));
    const peak = samples.reduce((most, v) => Math.max(most, Math.abs(v)), 0);
    const music = path.startsWith('bgm/');
    // Music repeats, so its last sample must meet its first; other sounds must end near silence.
    const join = Math.abs(samples.at(-1) - (music ? samples[0] : 0));
    if (duration < 0.05 || peak < 0.1 || peak > 0.8 || join > 0.05) faults.push({ path, duration, peak, join });
  }
  // Comparing the whole list shows every failing clip with its measurements at once.
  expect(faults).toEqual([]);
});
