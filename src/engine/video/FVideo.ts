/*
 * Plays a film through a decoder and draws it as one quad on the component's node. Setting `clip`
 * drops the previous film and starts preparing; the decoder's events then move `currentState` on,
 * while `targetState` holds what callers wish for meanwhile, until `onReady` acts on it. In each
 * frame of a ready film the decoder refreshes its textures, the material turns them into one, and
 * a new quad is made only if that texture is another one. Without a decoder, setting a film's
 * address ends in the state ERROR.
 */
import type { VideoClip } from '../assets/Asset';
import { Component } from '../Component';
import { engine } from '../engine';
import { log } from '../log';
import { QuadPart } from '../render/QuadPart';
import { PageVideo } from './PageVideo';
import type { VideoDecoder } from './VideoDecoder';
import { VideoMaterial } from './VideoMaterial';
import { VideoPixelFormat } from './VideoPixelFormat';

/**
 * The order of the numbers counts: `isInPlaybackState` takes everything from PREPARED upwards as a
 * film that can be played, sought and measured.
 */
export const VideoState = {
  ERROR: -1,
  IDLE: 0,
  PREPARING: 1,
  PREPARED: 2,
  PLAYING: 3,
  PAUSED: 4,
  COMPLETED: 5,
} as const;
export type VideoState = (typeof VideoState)[keyof typeof VideoState];

export const EventType = {
  PREPARING: 1,
  LOADED: 2,
  READY: 3,
  COMPLETED: 4,
  ERROR: 5,
  PLAYING: 6,
  PAUSED: 7,
  STOPPED: 8,
  BUFFER_START: 9,
  BUFFER_UPDATE: 10,
  BUFFER_END: 11,
} as const;

/** Seeks shorter than this are skipped. */
const LEAST_SEEK = 0.1;

/**
 * A film drawn in its node's rectangle, like any picture. Its node tells what happens, by the names of `EventType` in
 * small letters. What is asked for before the film is ready is done once it is.
 */
export class FVideo extends Component {
  /** The platform's video decoder; absent without a renderer. */
  static createDecoder: () => VideoDecoder | null = () => (typeof document === 'object' ? new PageVideo() : null);

  loop = false;
  isBuffering = false;
  currentState: VideoState = VideoState.IDLE;
  /**
   * The state last wished for. After `play()` on a film in preparation this is PLAYING while
   * `currentState` is still PREPARING.
   */
  targetState: VideoState = VideoState.IDLE;
  /** Called with each event's number, after the node's own listeners. */
  videoPlayerEvent: ((video: FVideo, type: number) => void)[] = [];

  private source: VideoClip | string | null = null;
  /**
   * The start asked for before the film is ready; `currentTime` reports it until then, and
   * `onReady` carries it out.
   */
  private seekTime = 0;
  /**
   * Like the two sizes below, read from the decoder on demand and then kept; 0 means not known
   * yet, so the getter asks again.
   */
  private nativeDuration = 0;
  private nativeWidth = 0;
  private nativeHeight = 0;
  private inBackground = false;
  private lastPlayState = false;
  private impl: VideoDecoder | null = null;
  private part: QuadPart | null = null;
  private material = new VideoMaterial(VideoPixelFormat.RGBA);

  /** The address of a film, or one from a bundle. */
  get clip(): VideoClip | string | null {
    return this.source;
  }
  set clip(value: VideoClip | string | null) {
    this.source = value;
    this.prepareSource();
  }

  /** Seconds. */
  get currentTime(): number {
    if (!this.impl) return 0;
    return this.isInPlaybackState() ? this.impl.currentTime : this.seekTime;
  }
  set currentTime(seconds: number) {
    if (!this.impl) return;
    if (this.isInPlaybackState()) this.impl.seek(seconds);
    else this.seekTime = seconds;
  }

  get duration(): number {
    return (this.nativeDuration ||= this.impl?.duration ?? 0);
  }
  get width(): number {
    return this.isInPlaybackState() ? (this.nativeWidth ||= this.impl!.width) : 0;
  }
  get height(): number {
    return this.isInPlaybackState() ? (this.nativeHeight ||= this.impl!.height) : 0;
  }
  get pixelFormat(): VideoPixelFormat {
    return this.material.pixelFormat;
  }
  get bufferPercentage(): number {
    return this.impl?.bufferPercentage ?? 0;
  }
  get volume(): number {
    return this.impl?.volume ?? 0;
  }
  set volume(value: number) {
    if (this.impl) this.impl.volume = value;
  }

  override onLoad(): void {
    this.impl = FVideo.createDecoder();
    if (!this.impl) return;
    this.impl
      .on('loaded', () => this.tell('LOADED'))
      .on('ready', () => this.onReady())
      .on('completed', () => this.onCompleted())
      .on('error', () => this.onError())
      .on('buffer_start', () => this.onBuffer(true, 'BUFFER_START'))
      .on('buffer_update', () => this.tell('BUFFER_UPDATE'))
      .on('buffer_end', () => this.onBuffer(false, 'BUFFER_END'));
  }

  override onRect(): void {
    const { anchorX, anchorY, width, height, view } = this.node;
    // The quad is placed around the node's anchor. With anchors of 0.5 and a size of 640 x 360 it
    // runs from -320 to 320 across and from -180 to 180 down.
    const left = -anchorX * width;
    const top = (anchorY - 1) * height; // downward
    this.part?.setQuad(0, left, top, left + width, top + height, 0, 0, 1, 1);
    view.changed();
  }

  override onEnable(): void {
    engine.input.on('hide', this.onHide, this).on('show', this.onShow, this);
  }

  override onDisable(): void {
    engine.input.offAll(this);
    this.inBackground = false; // nobody tells it when the game comes back
    this.stop();
    // During preparation `stop` changes only the wish. IDLE makes `onReady` ignore the decoder
    // when it reports later.
    if (this.currentState === VideoState.PREPARING) this.currentState = VideoState.IDLE;
  }

  override update(): void {
    if (this.isInPlaybackState()) this.showFrame(); // a paused film may seek
  }

  override onDestroy(): void {
    // The quad leaves the view before the material destroys the texture it may be drawing.
    if (this.node.isValid) this.node.view.setParts([]);
    this.material.destroy();
    this.impl?.destroy();
    this.impl = null;
  }

  play(): void {
    if (!this.isInPlaybackState()) this.targetState = VideoState.PLAYING;
    else {
      // A completed film stands at its end, so it must go back before it can play again.
      if (this.currentState === VideoState.COMPLETED) this.impl!.seek(0);
      if (this.currentState === VideoState.PLAYING) return;
      this.impl!.play();
      this.enter(VideoState.PLAYING, 'PLAYING');
    }
  }

  resume(): void {
    if (!this.isInPlaybackState() || this.currentState === VideoState.PLAYING) this.targetState = VideoState.PLAYING;
    else {
      this.impl!.resume();
      this.enter(VideoState.PLAYING, 'PLAYING');
    }
  }

  pause(): void {
    if (!this.isInPlaybackState() || this.currentState === VideoState.PAUSED) this.targetState = VideoState.PAUSED;
    else {
      this.impl!.pause();
      this.enter(VideoState.PAUSED, 'PAUSED');
    }
  }

  stop(): void {
    this.seekTime = 0;
    if (!this.isInPlaybackState()) this.targetState = VideoState.IDLE;
    else {
      this.impl!.stop();
      this.enter(VideoState.IDLE, 'STOPPED');
    }
  }

  /** The film's last frame goes with its clip, so nothing is left to clear. */
  clear(): void {}

  isPlaying(): boolean {
    // The wish counts too, so this is true as soon as `play()` is called, even if the film is
    // still being prepared.
    return this.currentState === VideoState.PLAYING || this.targetState === VideoState.PLAYING;
  }

  isInPlaybackState(): boolean {
    return !!this.impl && this.currentState >= VideoState.PREPARED;
  }

  private get url(): string {
    return (typeof this.source === 'string' ? this.source : this.source?.url) ?? '';
  }

  private prepareSource(): void {
    this.seekTime = this.nativeDuration = this.nativeWidth = this.nativeHeight = 0;
    this.isBuffering = false;
    this.part = null;
    this.node.view.setParts([]); // hides the previous film's last frame
    this.impl?.stop();
    // Wishes made for the previous film end here, so `play()` has to come after the clip is set.
    this.currentState = this.targetState = VideoState.PREPARING;
    if (!this.url) return;
    if (!this.impl) return this.onError(); // callers waiting for the end must still be notified
    this.impl.setURL(this.url);
    this.impl.prepare();
    this.tell('PREPARING');
  }

  private onReady(): void {
    if (this.currentState !== VideoState.PREPARING) return; // hidden meanwhile, so the request is dropped
    const { pixelFormat } = this.impl!;
    if (pixelFormat === VideoPixelFormat.NONE) return this.onError();
    // The material's shader depends on the format, so another format needs another material. No
    // quad draws the old one's texture any more, since `prepareSource` dropped it.
    if (pixelFormat !== this.pixelFormat) {
      this.material.destroy();
      this.material = new VideoMaterial(pixelFormat);
    }
    // Set before `READY` is told, so that a listener can already read `width` or call `play()`. If
    // it does start the film, the `play()` at the end returns at once.
    this.currentState = VideoState.PREPARED;
    this.showFrame();
    if (this.seekTime > LEAST_SEEK) this.impl!.seek(this.seekTime);
    this.tell('READY');
    if (this.targetState === VideoState.PLAYING) this.play();
  }

  private showFrame(): void {
    this.impl!.update();
    // Fetched after `update`, because the decoder may replace its textures between frames.
    const texture = this.material.convert(this.impl!.getTextures());
    // A decoder that keeps its one RGBA texture gets its quad once, and later frames end here.
    if (texture === this.part?.texture) return;
    this.part = new QuadPart(this.node.view, texture, 1);
    this.node.view.setParts([this.part]);
    this.onRect();
  }

  private onCompleted(): void {
    if (!this.isInPlaybackState()) return; // stopped meanwhile
    if (!this.loop) return this.enter(VideoState.COMPLETED, 'COMPLETED');
    // A looping film that was paused just before its end must not be started again by the late
    // event.
    if (this.currentState !== VideoState.PLAYING) return;
    this.impl!.seek(0);
    this.impl!.play();
  }

  private onError(): void {
    log.error(`cannot play ${this.url}`);
    // This replaces the wish as well, so `isPlaying()` becomes false even if `play()` was waiting.
    this.enter(VideoState.ERROR, 'ERROR');
  }

  private onBuffer(waits: boolean, event: keyof typeof EventType): void {
    this.isBuffering = waits;
    this.tell(event);
  }

  private onHide(): void {
    // A second `hide` would find the film already paused, record that it was not playing, and so
    // keep `onShow` from resuming it.
    if (this.inBackground) return;
    this.inBackground = true;
    this.lastPlayState = this.isPlaying();
    // For a film still in preparation this changes only the wish: it becomes ready without
    // starting, and `onShow` lets it play.
    if (this.lastPlayState) this.pause();
  }

  private onShow(): void {
    if (!this.inBackground) return;
    this.inBackground = false;
    if (this.lastPlayState) this.resume();
  }

  private enter(state: VideoState, event: keyof typeof EventType): void {
    // Both change together; a wish left at PLAYING would make `isPlaying()` true for a paused
    // film.
    this.currentState = this.targetState = state;
    this.tell(event);
  }

  private tell(event: keyof typeof EventType): void {
    // The key gives both forms of the event: `BUFFER_START` reaches the node as `buffer_start` and
    // the callbacks as 9.
    this.node.emit(event.toLowerCase(), this);
    for (const handler of this.videoPlayerEvent) handler(this, EventType[event]);
  }
}
