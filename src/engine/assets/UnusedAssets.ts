import type { Asset } from './Asset';

const KEEP_SECONDS = 120; // longer than most fights

/**
 * Keeps assets for a while after their last reference has gone, because most are soon used again: the effect of a blow,
 * the music of the town. An asset that was loaded and never used is not in here, and stays.
 */
export class UnusedAssets {
  private time = 0;
  /** By the time of their last use; the one unused longest comes first. */
  private since = new Map<Asset, number>();

  add(asset: Asset): void {
    this.since.delete(asset);
    this.since.set(asset, this.time);
  }

  /** It was freed, or is asked for again. */
  remove(asset: Asset): void {
    this.since.delete(asset);
  }

  step(dt: number): void {
    this.time += dt;
    for (const [asset, since] of this.since) {
      if (this.time - since < KEEP_SECONDS) return;
      this.since.delete(asset);
      if (!asset.refCount) asset.free();
    }
  }
}
