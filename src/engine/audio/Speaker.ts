export type Channel = 'music' | 'effects';

/** Something that can be heard now. */
export interface Voice {
  stop(): void;
}

/** Seconds in which a sound cut short dies away; a hard cut clicks. */
const FADE = 0.02;
const TOUCHES = ['pointerdown', 'pointerup', 'keydown'];

/** The browser's sound device. It may only speak after the player has touched the page. */
export class Speaker {
  private context: AudioContext | null = null;
  private gains: Record<Channel, GainNode> | null = null;
  private volumes: Record<Channel, number> = { music: 1, effects: 1 };

  constructor(private onAwake: () => void) {
    // For good: a phone may suspend the device at any time, after a call for example.
    for (const type of TOUCHES) addEventListener(type, () => this.wake(), { capture: true, passive: true });
  }

  setVolume(channel: Channel, volume: number): void {
    this.volumes[channel] = volume;
    if (this.context) this.gains![channel].gain.setTargetAtTime(volume, this.context.currentTime, FADE);
  }

  /** null while the device may not speak. */
  play(buffer: AudioBuffer, loop: boolean, from: number, channel: Channel): Voice | null {
    if (!this.context && navigator.userActivation?.hasBeenActive) this.open();
    const context = this.context;
    if (!context) return null;
    const source = new AudioBufferSourceNode(context, { buffer, loop });
    const gain = new GainNode(context);
    source.connect(gain).connect(this.gains![channel]);
    source.addEventListener('ended', () => gain.disconnect());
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
    } else if (this.context.state !== 'running') void this.context.resume();
  }

  private open(): void {
    const context = (this.context = new AudioContext());
    // Many effects at once must not distort.
    const limit = new DynamicsCompressorNode(context, { threshold: -6, knee: 6, ratio: 12, attack: 0.002, release: 0.1 });
    limit.connect(context.destination);
    const channel = (name: Channel) => {
      const gain = new GainNode(context, { gain: this.volumes[name] });
      gain.connect(limit);
      return gain;
    };
    this.gains = { music: channel('music'), effects: channel('effects') };
    void context.resume();
  }
}
