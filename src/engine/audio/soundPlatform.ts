/** Access to the platform's audio device. */
export interface SoundPlatform {
  newBuffer(length: number, sampleRate: number): AudioBuffer;
  newContext(): AudioContext;
  /** Whether audio may play before the first touch. */
  mayStart(): boolean;
  /** Registers a callback for each moment at which a suspended device can be resumed. */
  onWakeable(wake: () => void): void;
}

/** Each browser takes some of them as the player's own act. */
const TOUCHES = ['pointerdown', 'pointerup', 'touchend', 'click', 'keydown'];

const page: SoundPlatform = {
  newBuffer: (length, sampleRate) => new AudioBuffer({ length, sampleRate }),
  newContext: () => new AudioContext(),
  mayStart: () => !!navigator.userActivation?.hasBeenActive,
  onWakeable(wake) {
    for (const type of TOUCHES) addEventListener(type, wake, { capture: true, passive: true });
  },
};

/** null without audio, as in tests. Platforms without a DOM set their own here. */
export const soundPlatform = { current: typeof AudioContext === 'function' ? page : null };
