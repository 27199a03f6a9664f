import type { Texture } from 'pixi.js';
import type { FrameData } from './BundleData';

/** Anything loaded. References keep it; without any it may be released. */
export abstract class Asset {
  refCount = 0;
  isValid = true;

  constructor(
    /** Path in its bundle, or the whole address of a remote one. */
    readonly path: string,
    readonly bundle = '',
  ) {}

  get name(): string {
    return this.path.slice(this.path.lastIndexOf('/') + 1);
  }

  addRef(): this {
    this.refCount++;
    return this;
  }

  /** With `release`, the last reference frees the asset. */
  decRef(release = true): this {
    this.refCount = Math.max(0, this.refCount - 1);
    if (release && !this.refCount) this.onUnused?.(this);
    return this;
  }

  /** The manager's, told when nothing holds the asset any more. */
  onUnused?: (asset: Asset) => void;

  /** Frees what the asset holds outside the heap. Only the manager calls this. */
  destroy(): void {
    this.isValid = false;
  }
}

export class JsonAsset<T = unknown> extends Asset {
  json!: T;
}

export class TextAsset extends Asset {
  text = '';
}

export class BinaryAsset extends Asset {
  bytes = new Uint8Array();
}

/** A picture on the GPU. */
export class TextureAsset extends Asset {
  texture!: Texture;

  override destroy(): void {
    super.destroy();
    this.texture?.destroy(true);
  }
}

/** A picture, or the part of a page that holds one; sizes in units of the screen. */
export class SpriteFrame extends Asset {
  /** The region without its cut margin. */
  texture!: Texture;
  width = 0;
  height = 0;
  data: FrameData | null = null;
  /** Pixels to a unit. */
  scale = 1;
}

export class AudioClip extends Asset {
  /** null where there is no sound device, as in tests. */
  buffer: AudioBuffer | null = null;
  duration = 0;
}

export type AssetClass<T extends Asset = Asset> = new (path: string, bundle?: string) => T;
