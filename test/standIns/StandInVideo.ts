import type { Texture } from 'pixi.js';
import { engine, FVideo, VideoDecoder, VideoPixelFormat, VideoPlanes } from '#src/engine';

/** One frame as a decoder delivers it. */
export interface VideoFrameData {
  pixelFormat: VideoPixelFormat;
  width: number;
  height: number;
  bytes: Uint8Array;
}

const BLANK: VideoFrameData = { pixelFormat: VideoPixelFormat.RGBA, width: 640, height: 360, bytes: new Uint8Array() };

/** Shows one frame for the time a film of this length takes: ready in the next frame, completed at its end. */
export class StandInVideo extends VideoDecoder {
  /** From now on all films are played like this; an address with "broken" in it can't be. */
  static use(seconds = 2, frame = BLANK): void {
    FVideo.createDecoder = () => new StandInVideo(seconds, frame);
  }

  readonly pixelFormat: VideoPixelFormat;
  readonly width: number;
  readonly height: number;
  readonly bufferPercentage = 1;
  currentTime = 0;
  volume = 1;
  private url = '';
  private preparing = false;
  private running = false;
  private planes: VideoPlanes;

  constructor(
    readonly duration: number,
    private frame: VideoFrameData,
  ) {
    super();
    ({ pixelFormat: this.pixelFormat, width: this.width, height: this.height } = frame);
    this.planes = new VideoPlanes(frame.pixelFormat, frame.width, frame.height);
    engine.frame.service.add(this.step);
  }

  getTextures(): Texture[] {
    return this.planes.textures;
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
  update(): void {
    this.planes.write(this.frame.bytes);
  }
  destroy(): void {
    engine.frame.service.remove(this.step);
    this.planes.destroy();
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
