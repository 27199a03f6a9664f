import type { Texture } from 'pixi.js';
import { Emitter } from '../Emitter';

/**
 * Plays one film into a texture. Events: `loaded` (length and size are known), `ready`, `completed`, `error`,
 * `buffer_start`, `buffer_update`, `buffer_end`.
 */
export abstract class VideoDecoder extends Emitter {
  abstract readonly texture: Texture;
  abstract readonly currentTime: number;
  abstract readonly duration: number;
  abstract readonly width: number;
  abstract readonly height: number;
  /** Share of the film that is here, from 0 to 1. */
  abstract readonly bufferPercentage: number;
  abstract muted: boolean;

  abstract setURL(url: string): void;
  abstract prepare(): void;
  abstract play(): void;
  abstract pause(): void;
  abstract resume(): void;
  abstract stop(): void;
  abstract seek(seconds: number): void;
  /** Brings the current picture into the texture; called in every frame while the film plays. */
  abstract update(): void;
  abstract destroy(): void;
}
