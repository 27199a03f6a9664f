import type { Texture, TextureSource } from 'pixi.js';
import { PictureSource } from '../render/PictureSource';
import type { SpriteMode } from '../Sprite';
import type { FrameData } from './BundleData';

/** A reference-counted asset. Without references it may be released. */
export abstract class Asset {
  refCount = 0;
  isValid = true;
  private parts: Asset[] = [];
  private viewers = 0;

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

  /** With `release`, the asset is freed some time after its last reference has gone; at once if no cache keeps it. */
  decRef(release = true): this {
    this.refCount = Math.max(0, this.refCount - 1);
    if (!release || this.refCount || !this.isValid) return this;
    if (this.onUnused) this.onUnused();
    else this.free();
    return this;
  }

  /** Whether something on the stage draws this asset, or an asset that depends on it. */
  get isShown(): boolean {
    return this.viewers > 0;
  }

  /**
   * Called by whatever draws the asset while on the stage. An atlas page without viewers may have its pixels released.
   */
  addViewer(): void {
    if (this.viewers++) return;
    for (const part of this.parts) part.addViewer();
    this.onUseChanged?.();
  }

  removeViewer(): void {
    if (--this.viewers) return;
    for (const part of this.parts) part.removeViewer();
    this.onUseChanged?.();
  }

  /** Set by `PictureMemory`; called when `isShown` or `isValid` changes. */
  onUseChanged?: () => void;

  /** Both set by the cache. */
  onUnused?: () => void;
  onFree?: () => void;

  free(): void {
    if (!this.isValid) return;
    this.isValid = false;
    this.onFree?.();
    this.destroy();
    this.onUseChanged?.();
    for (const part of this.parts.splice(0)) {
      if (this.isShown) part.removeViewer();
      part.decRef(false);
      if (!part.refCount) part.free();
    }
  }

  /** Keeps a reference to a dependency until this asset is freed. */
  hold(part: Asset): void {
    this.parts.push(part.addRef());
  }

  /** Frees resources outside the JavaScript heap. */
  protected destroy(): void {}
}

export class JsonAsset<T = unknown> extends Asset {
  json!: T;
}

/** A published UI package. Only the toolkit interprets its JSON. */
export class PackageAsset<T = unknown> extends JsonAsset<T> {}

export class TextAsset extends Asset {
  text = '';
}

export class BinaryAsset extends Asset {
  bytes = new Uint8Array();
}

/** A picture on the GPU. */
export class TextureAsset extends Asset {
  /** Pictures not yet destroyed, for leak hunting. */
  static live = 0;

  texture!: Texture;

  constructor(path: string, bundle?: string) {
    super(path, bundle);
    TextureAsset.live++;
  }

  /** Frees the decoded image and its GPU copy. The texture stays valid and draws nothing. */
  dropPixels(): void {
    const { source } = this.texture;
    source.unload();
    if (source instanceof PictureSource) source.closePixels();
    else source.resource = null;
    source.uploadMethodId = 'unknown';
  }

  /** Takes over the pixels of a source that was decoded from the same file. */
  takePixels({ resource, uploadMethodId }: TextureSource): void {
    const { source } = this.texture;
    source.unload(); // it may have been drawn while empty
    source.resource = resource;
    source.uploadMethodId = uploadMethodId;
  }

  protected override destroy(): void {
    TextureAsset.live--;
    if (!this.texture) return;
    this.dropPixels();
    this.texture.source.resize(1, 1, 1); // something may still draw it in this frame
  }
}

/** A picture, or the part of a page that holds one; sizes in units of the screen. */
export class SpriteFrame extends Asset {
  /** The region on its page, with the cut margin as `trim`; measured in pixels. */
  texture!: Texture;
  width = 0;
  height = 0;
  data: FrameData | null = null;
  /** Pixels to a unit. */
  scale = 1;

  /** How it fills a box of another size. */
  get mode(): SpriteMode {
    return this.data?.slice ? 'sliced' : this.data?.tile ? 'tiled' : 'simple';
  }
}

export class AudioClip extends Asset {
  /** null where there is no sound device, as in tests. */
  buffer: AudioBuffer | null = null;
  /** Seconds. */
  duration = 0;
}

/** A video. It is streamed while it plays, so the asset holds only its address. */
export class VideoClip extends Asset {
  url = '';
}

/** A jointed figure and its pictures, by the names its JSON gives them. */
export class SkeletonAsset<T = unknown> extends JsonAsset<T> {
  frames: Record<string, SpriteFrame> = {};
}

/** A distance-field font: its description and its pages in their order. */
export class FontAsset<T = unknown> extends JsonAsset<T> {
  pages: TextureAsset[] = [];
}

export type AssetClass<T extends Asset = Asset> = new (path: string, bundle?: string) => T;
