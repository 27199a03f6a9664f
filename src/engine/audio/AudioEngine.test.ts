/*
 * Checks playback by stepping frames by hand, so sounds end by counted time and no real device is
 * needed. The helper builds a frame with an engine attached to it, clips that have a length but no
 * buffer, and a loop that passes time. The last test swaps in a fake sound platform to see which
 * sounds reach the output.
 */
import { expect, onTestFinished, test } from 'vitest';
import { AudioClip, AudioEngine, Frame } from '#src/engine';
import { soundPlatform } from '#src/engine/audio/soundPlatform';

function device() {
  const frame = new Frame();
  const audio = new AudioEngine(frame.service);
  const clip = (duration: number) => Object.assign(new AudioClip('clip'), { duration });
  const run = (seconds: number) => {
    // The margin absorbs rounding: ten additions of 0.1 give slightly less than 1, so without it
    // run(1) would take an eleventh step.
    for (let t = 0; t < seconds - 0.01; t += 0.1) frame.step(0.1);
  };
  return { audio, clip, run };
}

test('an effect ends at its time and says so once; a looping one goes on', () => {
  const { audio, clip, run } = device();
  const ended: string[] = [];
  const short = audio.playEffect(clip(0.5));
  const long = audio.playEffect(clip(0.5), true);
  audio.onFinished(short, () => ended.push('short'));
  audio.onFinished(long, () => ended.push('long'));
  expect(short).not.toBe(long);
  run(0.4);
  expect(ended).toEqual([]);
  run(0.2);
  expect(ended).toEqual(['short']);
  run(5);
  audio.stop(long);
  audio.stop(long);
  expect(ended).toEqual(['short', 'long']);
  audio.onFinished(short, () => ended.push('past'));
  expect(ended.at(-1)).toBe('past');
});

test('there is one music; pausing keeps its place and the effects go on', () => {
  const { audio, clip, run } = device();
  const ended: string[] = [];
  audio.onFinished(audio.playMusic(clip(3)), () => ended.push('inn'));
  // Music loops unless told otherwise, and a looping one would not end by itself.
  audio.onFinished(audio.playMusic(clip(3), false), () => ended.push('fight'));
  expect(ended).toEqual(['inn']);
  audio.onFinished(audio.playEffect(clip(2)), () => ended.push('bell'));
  run(1);
  audio.pauseMusic();
  expect(audio.isMusicPlaying()).toBe(false);
  run(4);
  expect(ended).toEqual(['inn', 'bell']);
  audio.resumeMusic();
  expect(audio.isMusicPlaying()).toBe(true);
  run(1.5);
  expect(audio.isMusicPlaying()).toBe(true);
  // One second before the pause and 1.5 after it make 2.5 of 3; these six steps pass the end.
  run(0.6);
  expect([audio.isMusicPlaying(), ended.at(-1)]).toEqual([false, 'fight']);
});

test('everything can be paused and stopped together, and the effects alone', () => {
  const { audio, clip, run } = device();
  const ended: string[] = [];
  audio.onFinished(audio.playMusic(clip(1)), () => ended.push('music'));
  audio.onFinished(audio.playEffect(clip(1)), () => ended.push('effect'));
  audio.pauseAll();
  run(3);
  expect([audio.isMusicPlaying(), ended]).toEqual([false, []]);
  audio.resumeAll();
  audio.stopAllEffects();
  expect([audio.isMusicPlaying(), ended]).toEqual([true, ['effect']]);
  audio.stopAll();
  expect([audio.isMusicPlaying(), ended]).toEqual([false, ['effect', 'music']]);
});

test('while a call has the device, short sounds are dropped and music waits', async () => {
  const started: string[] = [];
  const part = () => ({ gain: { setTargetAtTime() {} }, connect() {}, disconnect() {} });
  const context = {
    state: 'running',
    createGain: part,
    createDynamicsCompressor: () => ({ ...part(), threshold: {}, knee: {}, ratio: {}, attack: {}, release: {} }),
    // Notes the device's state at each start, so the list tells both how many sounds came out and
    // when.
    createBufferSource: () => ({ ...part(), start: () => started.push(context.state), stop() {} }),
    resume: () => Promise.reject(new Error('a call goes on')),
  };
  const { current } = soundPlatform;
  // The platform object is shared by the module's users, so the former one must come back even if
  // an expectation fails.
  onTestFinished(() => void (soundPlatform.current = current));
  let touch = () => {};
  soundPlatform.current = {
    newBuffer: () => ({}) as AudioBuffer,
    newContext: () => context as unknown as AudioContext,
    mayStart: () => true,
    onWakeable: wake => void (touch = wake),
  };
  const { audio, clip } = device();
  // Without a buffer the engine does not ask the speaker to play.
  const sound = (duration: number) => Object.assign(clip(duration), { buffer: { duration } });
  audio.playEffect(sound(1));
  for (const state of ['interrupted', 'suspended']) {
    context.state = state;
    touch();
    for (let i = 0; i < 5; i++) audio.playEffect(sound(1));
  }
  // Music loops by default, so it is started even on the sleeping device, while the ten effects
  // before it got no voice.
  audio.playMusic(sound(9));
  await Promise.resolve(); // a refusal that nobody takes would fail the test
  expect(started).toEqual(['running', 'suspended']);
});
