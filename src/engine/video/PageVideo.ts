/*
 * Plays a film in an HTML video element and offers its picture as one pixi texture. The element's
 * own events are translated into the decoder's: metadata gives `loaded`, and the first `canplay`,
 * or a `suspend` once metadata is there, gives `ready`, once for each address set. The order of
 * calls is `setURL`, `prepare` and, after `ready`, `update` in each frame to bring in the current
 * picture. A refusal to play arrives later, as a rejected promise, and is handled in `play`.
 */
import { Texture, VideoSource } from 'pixi.js';
import { VideoDecoder } from './VideoDecoder';
import { VideoPixelFormat } from './VideoPixelFormat';

/** The page's own video element, never shown itself. */
export class PageVideo extends VideoDecoder {
  readonly pixelFormat = VideoPixelFormat.RGBA;
  private texture: Texture;
  private element = document.createElement('video');
  private source: VideoSource;
  private isReady = false;
  private buffering = false;

  constructor() {
    super();
    const { element } = this;
    element.crossOrigin = 'anonymous';
    element.playsInline = true;
    element.preload = 'auto';
    // Loading and playing are left to `prepare` and `play`; the source must not start them by
    // itself.
    this.source = new VideoSource({ resource: element, autoLoad: false, autoPlay: false });
    this.texture = new Texture({ source: this.source });
    element.addEventListener('loadedmetadata', () => this.emit('loaded'));
    element.addEventListener('canplay', () => this.becomeReady());
    // A phone may load no more than the metadata until the film plays.
    element.addEventListener('suspend', () => element.readyState >= element.HAVE_METADATA && this.becomeReady());
    element.addEventListener('ended', () => this.emit('completed'));
    // An error while `src` is absent or empty concerns no film and is not passed on.
    element.addEventListener('error', () => element.getAttribute('src') && this.emit('error'));
    element.addEventListener('waiting', () => this.buffer(true));
    element.addEventListener('playing', () => this.buffer(false));
    element.addEventListener('progress', () => this.emit('buffer_update'));
  }

  get currentTime(): number {
    return this.element.currentTime;
  }
  get duration(): number {
    // The length is NaN until the metadata is there; 0 stands for unknown.
    return this.element.duration || 0;
  }
  get width(): number {
    return this.element.videoWidth;
  }
  get height(): number {
    return this.element.videoHeight;
  }
  get bufferPercentage(): number {
    const { buffered } = this.element;
    // The end of the last loaded range counts: 30 s of 120 s give 0.25. With no range yet,
    // `end(-1)` would throw, hence the check.
    return buffered.length && this.duration ? buffered.end(buffered.length - 1) / this.duration : 0;
  }
  get volume(): number {
    return this.element.muted ? 0 : this.element.volume;
  }
  set volume(value: number) {
    this.element.volume = value;
    this.element.muted = !value; // some phones keep the volume at 1
  }

  getTextures(): Texture[] {
    return [this.texture];
  }

  setURL(url: string): void {
    this.isReady = false;
    this.element.src = url;
  }

  prepare(): void {
    this.element.load();
  }

  play(): void {
    this.element.play().catch((error: Error) => {
      if (error.name === 'AbortError') return; // stopped again meanwhile
      // A refusal while already muted is reported as an error, so the retry below cannot repeat
      // for ever.
      if (error.name !== 'NotAllowedError' || !this.volume) return void this.emit('error');
      this.volume = 0; // autoplay with sound was refused: retry muted
      this.play();
    });
  }

  pause(): void {
    this.element.pause();
  }

  resume(): void {
    this.play();
  }

  stop(): void {
    this.element.pause();
    this.seek(0);
  }

  seek(seconds: number): void {
    if (this.element.readyState > 0) this.element.currentTime = seconds;
  }

  update(): void {
    // While it seeks or waits the element has no frame, and the texture keeps the last one.
    if (this.width && this.element.readyState >= this.element.HAVE_CURRENT_DATA) this.source.update();
  }

  destroy(): void {
    // Listeners go first, so that events the element still sends reach nobody.
    this.offAll();
    this.texture.destroy(true);
  }

  private becomeReady(): void {
    if (this.isReady) return; // the event comes again after each wait
    this.isReady = true;
    this.emit('ready');
  }

  private buffer(waits: boolean): void {
    if (waits === this.buffering) return;
    this.buffering = waits;
    this.emit(waits ? 'buffer_start' : 'buffer_end');
  }
}
