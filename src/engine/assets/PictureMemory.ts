import { log } from '../log';
import { PictureSource } from '../render/PictureSource';
import type { TextureAsset } from './Asset';
import { decodePicture } from './decodePicture';

interface Entry {
  readonly asset: TextureAsset;
  /** To decode it again; null for what a parser made. */
  readonly file: Uint8Array | null;
  readonly releasable: boolean;
  state: 'decoded' | 'released' | 'decoding';
}

/**
 * Keeps decoded pictures within a budget. Pages that nothing on the stage shows give up their pixels, least recently
 * shown first, and are decoded again from their files when something shows them. Their assets stay valid meanwhile, so
 * hidden screens need to know nothing of it.
 */
export class PictureMemory {
  /** In bytes. What is shown is never released, so that alone may exceed it. */
  budget = 200e6;
  /** Pages that are shown and have no pixels yet. */
  decoding = 0;

  /** Decoded, or about to be. */
  private held = new Set<Entry>();
  /** Decoded, releasable and not shown; the one hidden longest comes first. */
  private idle = new Set<Entry>();

  /** Bytes of all pictures that are decoded now, or about to be. */
  get used(): number {
    let bytes = 0;
    for (const { asset } of this.held) {
      const { pixelWidth, pixelHeight, format } = asset.texture.source;
      bytes += pixelWidth * pixelHeight * (format === 'r8unorm' ? 1 : 4);
    }
    return bytes;
  }

  add(asset: TextureAsset, file: Entry['file'], releasable: boolean): void {
    const entry: Entry = { asset, file, releasable: releasable && !!file, state: 'decoded' };
    const { source } = asset.texture;
    if (source instanceof PictureSource)
      source.onLost = () => {
        if (!asset.isValid || !file || entry.state !== 'decoded') return;
        this.forget(entry);
        this.restore(entry);
      };
    this.held.add(entry);
    asset.onUseChanged = () => this.update(entry);
    this.update(entry);
  }

  trim(): void {
    let over = this.used - this.budget;
    for (const entry of this.idle) {
      if (over <= 0) return;
      entry.asset.dropPixels();
      this.forget(entry);
      over = this.used - this.budget;
    }
  }

  private update(entry: Entry): void {
    const { asset, state, releasable } = entry;
    if (state === 'decoding') return;
    if (state === 'released') {
      if (asset.isValid && asset.isShown) this.restore(entry);
    } else if (!asset.isValid) this.forget(entry);
    else if (asset.isShown) this.idle.delete(entry);
    else if (releasable) this.idle.add(entry);
  }

  private forget(entry: Entry): void {
    entry.state = 'released';
    this.idle.delete(entry);
    this.held.delete(entry);
  }

  private restore(entry: Entry): void {
    entry.state = 'decoding';
    this.held.add(entry);
    this.decoding++;
    decodePicture(entry.file, (error, source) => {
      this.decoding--;
      if (!source) {
        log.error(`cannot decode ${entry.asset.bundle}/${entry.asset.path} again`, error);
        return this.forget(entry); // retried the next time it is shown
      }
      entry.asset.takePixels(source);
      if (!entry.asset.isValid) entry.asset.dropPixels();
      entry.state = 'decoded';
      this.update(entry);
    });
  }
}
