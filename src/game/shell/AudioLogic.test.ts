/*
 * Checks AudioLogic through the real audio manager and engine. The spies note each path that is
 * asked for and then pass the call on, so effects and music list the requests in order, even those
 * whose file fails to load, while sounds really start and end. Game time moves only with
 * world.run, which lets a test act before a file has come or in the middle of a fade.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { AudioManager, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { UiComponent, UiRoot } from '#src/uikit';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
let effects: string[];
let music: string[];
beforeEach(async () => {
  world = await openShell();
  engine.assets.loadBundle('Sound', () => {});
  await world.run(0.2);
  [effects, music] = [[], []];
  const { playEffect, playMusic } = AudioManager.prototype;
  // A plain function is needed here, since the original method must be called with the manager as
  // its this.
  vi.spyOn(AudioManager.prototype, 'playEffect').mockImplementation(function (this: AudioManager, path, ...rest) {
    effects.push(path);
    playEffect.call(this, path, ...rest);
  });
  vi.spyOn(AudioManager.prototype, 'playMusic').mockImplementation(function (this: AudioManager, path, ...rest) {
    music.push(path);
    playMusic.call(this, path, ...rest);
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  engine.audio.stopAll();
  world.close();
});

const audio = () => AudioLogic.instance;
const [voice, other] = [SoundId.KNIGHT_RECRUIT, SoundId.KNIGHT_AWAKE];
const path = (id: number) => CommonCfg.getSoundCfg(id)!.FileName;

test('a click sounds, but for whoever has a sound of its own', async () => {
  // The first access creates the logic, whose constructor sets the click hook; without it no click
  // would sound.
  void audio();
  const button = UiRoot.inst.addChild(new UiComponent());
  button.setSize(100, 100);
  button.opaque = true;
  button.onClick(() => {}, {});
  world.tap(button);
  button.setClick(() => {}, { sound: true });
  world.tap(button);
  expect(effects).toEqual(['common/common_click']);
});

test('the same music goes on; another fades the old one down first', async () => {
  audio().playById(SoundId.BGM_COMMON, true);
  // A fade only happens while music is playing, so the test waits for the file to load and start,
  // for at most 100 rounds.
  for (let i = 0; i < 100 && !engine.audio.isMusicPlaying(); i++) await world.run(0.1);
  // The path is the current one, so the request returns before it looks at the fade, and music
  // stays at one entry.
  audio().playById(SoundId.BGM_COMMON, true, true);
  expect(music).toEqual([path(SoundId.BGM_COMMON)]);
  const volumes: number[] = [];
  const { setMusicVolume } = engine.audio;
  vi.spyOn(engine.audio, 'setMusicVolume').mockImplementation(volume => {
    volumes.push(Math.round(volume * 10) / 10);
    setMusicVolume.call(engine.audio, volume);
  });
  audio().playById(SoundId.BGM_MAZE, true, true);
  // The fade needs seven steps of 0.1 seconds, so after 0.5 seconds the new music has not been
  // asked for yet.
  await world.run(0.5);
  expect(music).toHaveLength(1);
  await world.run(1);
  expect(music[1]).toBe(path(SoundId.BGM_MAZE));
  // From volume 1 each step takes off 0.1 until 0.3 is reached; then the volume goes back to 1 for
  // the new music. Rounding hides the floating point error of the repeated subtraction.
  expect(volumes).toEqual([0.9, 0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 1]);
});

test('one voice at a time: the same is not said twice, another one takes its place unless it is to wait', async () => {
  const speak = (id: number, skip = false) => audio().playById(id, false, false, true, skip);
  speak(voice);
  await world.run(0.1);
  speak(voice);
  // With the skip flag the other voice is dropped, because the first still holds the place.
  speak(other, true);
  expect(effects).toEqual([path(voice)]);
  const stop = vi.spyOn(AudioManager.prototype, 'stop');
  speak(other);
  expect(stop).toHaveBeenCalledOnce();
  await world.run(5);
  speak(voice, true); // the other has ended
  expect(effects).toEqual([path(voice), path(other), path(voice)]);
});

test('a voice that was stopped or replaced before its file had come is not heard', async () => {
  const heard: number[] = [];
  const { playEffect } = engine.audio;
  vi.spyOn(engine.audio, 'playEffect').mockImplementation((clip, loop) => {
    heard.push(playEffect.call(engine.audio, clip, loop));
    return heard.at(-1)!;
  });
  // Asks the engine about each started clip: a sound that is already over calls back at once,
  // before the function returns, and so counts as not heard.
  const isHeard = () =>
    heard.map(id => {
      let ended = false;
      engine.audio.onFinished(id, () => (ended = true));
      return !ended;
    });
  audio().playById(voice, false, false, true);
  // The second voice marks the first start as stopped while its file is on the way. Once the clip
  // starts, onPlayed stops it, so both appear in heard but only the second goes on.
  audio().playById(other, false, false, true);
  await world.run(0.1);
  expect(isHeard()).toEqual([false, true]);
  await world.run(5);
  // Emptied in place, because the spy keeps pushing into this same array.
  heard.length = 0;
  audio().playById(voice, false, false, true);
  audio().stopBySoundId(voice, true);
  await world.run(0.1);
  expect(isHeard()).toEqual([false]);
});

test('what could not sound is tried again: a lost file, or a voice while effects were off', async () => {
  const { read } = engine.assets;
  // Without the release the files could come from memory and the failing read would never be
  // reached.
  engine.assets.getBundle('Sound')!.releaseAll();
  engine.assets.read = () => {
    throw new Error('no line');
  };
  const speak = () => audio().playById(voice, false, false, true);
  speak();
  audio().playById(SoundId.BGM_COMMON, true);
  await world.run(0.2);
  expect(mtrace.takeFaults().length).toBeGreaterThan(0);
  engine.assets.read = read;
  AudioManager.instance.switchEffect(false);
  // With effects off the voice is turned away before it takes the place, so the same voice can be
  // asked for again right after.
  speak();
  AudioManager.instance.switchEffect(true);
  speak();
  audio().playById(SoundId.BGM_COMMON, true);
  await world.run(0.2);
  // Each path appears twice: once for the lost file and once for the retry. The voice asked for
  // while effects were off never reached the manager.
  expect([effects, music]).toEqual([
    [path(voice), path(voice)],
    [path(SoundId.BGM_COMMON), path(SoundId.BGM_COMMON)],
  ]);
});

// An unknown id gives an empty path, which ends the request before the manager is called. It
// leaves a warning, which does not count as a fault.
test('a sound that nobody has recorded is silence', () => {
  audio().playById(424242);
  audio().stopBySoundId(424242, true);
  audio().stopBMusicAnim();
  expect([effects, music, mtrace.takeFaults()]).toEqual([[], [], []]);
});
