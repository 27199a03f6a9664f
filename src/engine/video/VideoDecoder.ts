import type { Texture } from 'pixi.js';
import { Emitter } from '../Emitter';
import type { VideoPixelFormat } from './VideoPixelFormat';

/**
 * Plays one film into textures. Events: `loaded` (length and size are known), `ready`, `completed`, `error`,
 * `buffer_start`, `buffer_update`, `buffer_end`.
 */
export abstract class VideoDecoder extends Emitter {
  /** Known once the film is ready. */
  abstract readonly pixelFormat: VideoPixelFormat;
  abstract readonly currentTime: number;
  abstract readonly duration: number;
  abstract readonly width: number;
  abstract readonly height: number;
  /** Share of the film that is here, from 0 to 1. */
  abstract readonly bufferPercentage: number;
  /** From 0 to 1. */
  abstract volume: number;

  /** One for each plane of the pixel format, once the film is ready. They may be replaced between frames. */
  abstract getTextures(): readonly Texture[];
  abstract setURL(url: string): void;
  abstract prepare(): void;
  abstract play(): void;
  abstract pause(): void;
  abstract resume(): void;
  abstract stop(): void;
  abstract seek(seconds: number): void;
  /** Brings the current picture into the textures; called in every frame once the film is ready. */
  abstract update(): void;
  abstract destroy(): void;
}
