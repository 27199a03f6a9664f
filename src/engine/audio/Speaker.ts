import type { SoundPlatform } from './soundPlatform';

export type Channel = 'music' | 'effects';

/** A sound that is playing. */
export interface Voice {
  stop(): void;
}

/** The fade-out of a stopped sound, in seconds; a hard cut would click. */
const FADE = 0.02;
const LIMIT = { threshold: -6, knee: 6, ratio: 12, attack: 0.002, release: 0.1 };

/** The audio device. Browsers unlock it only after the player has touched the page. */
export class Speaker {
  private context: AudioContext | null = null;
  private gains: Record<Channel, GainNode> | null = null;
  private volumes: Record<Channel, number> = { music: 1, effects: 1 };

  constructor(
    private platform: SoundPlatform,
    private onAwake: () => void,
  ) {
    platform.onWakeable(() => this.wake()); // stays registered: a phone may suspend the device at any time, after a call for example
  }

  setVolume(channel: Channel, volume: number): void {
    this.volumes[channel] = volume;
    if (this.context) this.gains![channel].gain.setTargetAtTime(volume, this.context.currentTime, FADE);
  }

  /** Returns null while the device is locked, and for a short sound while it sleeps: those would all be heard at its end. */
  play(buffer: AudioBuffer, loop: boolean, from: number, channel: Channel): Voice | null {
    if (!this.context && this.platform.mayStart()) this.open();
    const context = this.context;
    if (!context || (!loop && isAsleep(context))) return null;
    const source = Object.assign(context.createBufferSource(), { buffer, loop });
    const gain = context.createGain();
    source.connect(gain);
    gain.connect(this.gains![channel]);
    source.onended = () => gain.disconnect(); // oxlint-disable-line unicorn/prefer-add-event-listener -- mini-game hosts know no other way
    source.start(0, loop ? from % buffer.duration : from);
    return {
      stop() {
        gain.gain.setTargetAtTime(0, context.currentTime, FADE / 4);
        source.stop(context.currentTime + FADE);
      },
    };
  }

  private wake(): void {
    if (!this.context) {
      this.open();
      this.onAwake();
    } else if (isAsleep(this.context)) this.resume();
  }

  private open(): void {
    const context = (this.context = this.platform.newContext());
    // Many effects at once must not distort.
    const limit = context.createDynamicsCompressor();
    for (const [name, value] of Object.entries(LIMIT)) limit[name as keyof typeof LIMIT].value = value;
    limit.connect(context.destination);
    const channel = (name: Channel) => {
      const gain = context.createGain();
      gain.gain.value = this.volumes[name];
      gain.connect(limit);
      return gain;
    };
    this.gains = { music: channel('music'), effects: channel('effects') };
    this.resume();
  }

  /** May be refused, during a call for example; the next touch tries again. */
  private resume(): void {
    this.context!.resume().catch(() => {});
  }
}

/** Some hosts tell no state. */
const isAsleep = ({ state }: AudioContext) => state === 'suspended' || state === 'interrupted';
