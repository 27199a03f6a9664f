import type { AudioClip } from '../assets/Asset';

const missing = (): never => {
  throw new Error('sound is not built yet');
};

/** One looping music and any number of effects, each with an id. Silent where there is no sound device. */
export class AudioEngine {
  playMusic(_clip: AudioClip, _loop = true): number {
    return missing();
  }
  playEffect(_clip: AudioClip, _loop = false): number {
    return missing();
  }
  stop(_id: number): void {
    missing();
  }
  stopMusic(): void {
    missing();
  }
  stopAllEffects(): void {
    missing();
  }
  stopAll(): void {
    missing();
  }
  pauseMusic(): void {
    missing();
  }
  resumeMusic(): void {
    missing();
  }
  pauseAll(): void {
    missing();
  }
  resumeAll(): void {
    missing();
  }
  setMusicVolume(_volume: number): void {
    missing();
  }
  setEffectsVolume(_volume: number): void {
    missing();
  }
  isMusicPlaying(): boolean {
    return missing();
  }
  /** Runs once when the sound has ended by itself or was stopped. */
  onFinished(_id: number, _fn: () => void): void {
    missing();
  }
}
