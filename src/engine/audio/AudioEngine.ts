import type { AudioClip } from '../assets/Asset';
import type { TickList } from '../Frame';
import { reportCaught } from '../log';
import { soundPlatform } from './soundPlatform';
import { Speaker, type Voice } from './Speaker';

interface Sound {
  id: number;
  clip: AudioClip;
  loop: boolean;
  /** Seconds played, counted in frames, so that a sound ends on time even without an audio device. */
  time: number;
  paused: boolean;
  voice: Voice | null;
  finished: (() => void)[];
}

/**
 * One music and any number of effects, each with an id. Silent where there is no sound device, and in browsers until
 * the first touch; ids, ends and callbacks are the same then, for they come with the frames.
 */
export class AudioEngine {
  private sounds = new Map<number, Sound>();
  private music: Sound | null = null;
  private lastId = 0;
  private device: Speaker | null = null;

  constructor(steps: TickList) {
    steps.add(dt => this.step(dt));
  }

  /** Replaces the current music. */
  playMusic(clip: AudioClip, loop = true): number {
    this.stopMusic();
    this.music = this.begin(clip, loop);
    this.sound(this.music);
    return this.music.id;
  }

  playEffect(clip: AudioClip, loop = false): number {
    const effect = this.begin(clip, loop);
    this.sound(effect);
    return effect.id;
  }

  stop(id: number): void {
    const sound = this.sounds.get(id);
    if (sound) this.end(sound);
  }

  stopMusic(): void {
    if (this.music) this.end(this.music);
  }

  stopAllEffects(): void {
    for (const sound of [...this.sounds.values()]) if (sound !== this.music) this.end(sound);
  }

  stopAll(): void {
    this.stopAllEffects();
    this.stopMusic();
  }

  pauseMusic(): void {
    if (this.music) this.pause(this.music, true);
  }

  resumeMusic(): void {
    if (this.music) this.pause(this.music, false);
  }

  pauseAll(): void {
    for (const sound of this.sounds.values()) this.pause(sound, true);
  }

  resumeAll(): void {
    for (const sound of this.sounds.values()) this.pause(sound, false);
  }

  /** From 0 to 1. */
  setMusicVolume(volume: number): void {
    this.speaker?.setVolume('music', volume);
  }

  setEffectsVolume(volume: number): void {
    this.speaker?.setVolume('effects', volume);
  }

  isMusicPlaying(): boolean {
    return !!this.music && !this.music.paused;
  }

  /** Runs once when the sound has ended by itself or was stopped; at once for one that is over. */
  onFinished(id: number, fn: () => void): void {
    const sound = this.sounds.get(id);
    if (sound) sound.finished.push(fn);
    else fn();
  }

  private get speaker(): Speaker | null {
    const platform = soundPlatform.current;
    return platform && (this.device ??= new Speaker(platform, () => this.wake()));
  }

  private begin(clip: AudioClip, loop: boolean): Sound {
    const sound: Sound = { id: ++this.lastId, clip, loop, time: 0, paused: false, voice: null, finished: [] };
    this.sounds.set(sound.id, sound);
    return sound;
  }

  private step(dt: number): void {
    for (const sound of [...this.sounds.values()]) {
      if (sound.paused) continue;
      sound.time += dt;
      if (!sound.loop && sound.time >= sound.clip.duration) this.end(sound);
    }
  }

  private pause(sound: Sound, paused: boolean): void {
    if (sound.paused === paused) return;
    sound.paused = paused;
    if (paused) this.silence(sound);
    else this.sound(sound);
  }

  private end(sound: Sound): void {
    if (!this.sounds.delete(sound.id)) return;
    if (this.music === sound) this.music = null;
    this.silence(sound);
    for (const fn of sound.finished) {
      try {
        fn();
      } catch (error) {
        reportCaught(error, 'sound callback failed');
      }
    }
  }

  /** Starts output at the sound's current position. */
  private sound(sound: Sound): void {
    const { clip, loop, time } = sound;
    sound.voice =
      (clip.buffer && this.speaker?.play(clip.buffer, loop, time, sound === this.music ? 'music' : 'effects')) ?? null;
  }

  private silence(sound: Sound): void {
    sound.voice?.stop();
    sound.voice = null;
  }

  /** The audio device has been unlocked: long sounds start now, and earlier short effects are skipped. */
  private wake(): void {
    for (const sound of this.sounds.values()) if (sound.loop && !sound.paused && !sound.voice) this.sound(sound);
  }
}
