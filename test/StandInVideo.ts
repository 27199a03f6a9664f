import { Texture, TextureSource } from 'pixi.js';
import { engine, FVideo, VideoDecoder } from '#src/engine';

/** Plays nothing, in the time a film of this length takes: ready in the next frame, completed at its end. */
export class StandInVideo extends VideoDecoder {
  /** From now on all films are played like this; an address with "broken" in it can't be. */
  static use(seconds = 2): void {
    FVideo.createDecoder = () => new StandInVideo(seconds);
  }

  readonly texture = new Texture({ source: new TextureSource({ width: 640, height: 360 }) });
  readonly width = 640;
  readonly height = 360;
  readonly bufferPercentage = 1;
  currentTime = 0;
  muted = false;
  private url = '';
  private preparing = false;
  private running = false;

  constructor(readonly duration: number) {
    super();
    engine.frame.service.add(this.step);
  }

  setURL(url: string): void {
    this.url = url;
  }
  prepare(): void {
    this.preparing = true;
  }
  play(): void {
    this.running = true;
  }
  pause(): void {
    this.running = false;
  }
  resume(): void {
    this.running = true;
  }
  stop(): void {
    this.running = false;
    this.currentTime = 0;
  }
  seek(seconds: number): void {
    this.currentTime = seconds;
  }
  update(): void {}
  destroy(): void {
    engine.frame.service.remove(this.step);
    this.offAll();
  }

  private step = (dt: number): void => {
    if (this.preparing) {
      this.preparing = false;
      if (this.url.includes('broken')) return this.emit('error');
      this.emit('loaded');
      this.emit('ready');
    } else if (this.running) {
      this.currentTime += dt;
      if (this.currentTime < this.duration) return;
      this.running = false;
      this.emit('completed');
    }
  };
}
