import { log } from '../log';
import type { TextureAsset } from './Asset';
import { decodePicture } from './decodePicture';

const BYTES_A_PIXEL = 4;

interface Entry {
  readonly asset: TextureAsset;
  readonly bytes: number;
  /** The file to decode again after a release; null for a picture that is never released. */
  readonly file: Uint8Array | null;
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
  /** Bytes of all pictures that are decoded now, or about to be. */
  used = 0;
  /** Pages that are shown and have no pixels yet. */
  decoding = 0;

  /** Decoded, releasable and not shown; the one hidden longest comes first. */
  private idle = new Set<Entry>();

  add(asset: TextureAsset, file: Entry['file']): void {
    const { pixelWidth, pixelHeight } = asset.texture.source;
    const entry: Entry = { asset, file, bytes: pixelWidth * pixelHeight * BYTES_A_PIXEL, state: 'decoded' };
    this.used += entry.bytes;
    asset.onUseChanged = () => this.update(entry);
    this.update(entry);
  }

  trim(): void {
    if (this.used <= this.budget) return;
    for (const entry of this.idle) {
      entry.asset.dropPixels();
      this.forget(entry);
      if (this.used <= this.budget) return;
    }
  }

  private update(entry: Entry): void {
    const { asset, state, file } = entry;
    if (state === 'decoding') return;
    if (state === 'released') {
      if (asset.isValid && asset.isShown) this.restore(entry);
    } else if (!asset.isValid) this.forget(entry);
    else if (asset.isShown) this.idle.delete(entry);
    else if (file) this.idle.add(entry);
  }

  private forget(entry: Entry): void {
    entry.state = 'released';
    this.idle.delete(entry);
    this.used -= entry.bytes;
  }

  private restore(entry: Entry): void {
    entry.state = 'decoding';
    this.used += entry.bytes;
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
