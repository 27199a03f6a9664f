/** The way to what can be heard. */
export interface SoundPlatform {
  newBuffer(length: number, sampleRate: number): AudioBuffer;
  newContext(): AudioContext;
  /** Whether it may speak before the player touches anything. */
  mayStart(): boolean;
  /** Calls whenever a device that sleeps can be woken. */
  onWakeable(wake: () => void): void;
}

const TOUCHES = ['pointerdown', 'pointerup', 'keydown'];

const page: SoundPlatform = {
  newBuffer: (length, sampleRate) => new AudioBuffer({ length, sampleRate }),
  newContext: () => new AudioContext(),
  mayStart: () => !!navigator.userActivation?.hasBeenActive,
  onWakeable(wake) {
    for (const type of TOUCHES) addEventListener(type, wake, { capture: true, passive: true });
  },
};

/** null where nothing can be heard, as in tests. Platforms without a page put theirs here. */
export const soundPlatform = { current: typeof AudioContext === 'function' ? page : null };
