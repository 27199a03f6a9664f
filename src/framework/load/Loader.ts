/*
 * Works through the entries one at a time, each success starting the next, and reports the outcome
 * once, to onComplete or onErr. The position and callbacks of the run are fields, so a loader can
 * serve only one list at a time.
 */
import { fClass } from '../core/decorators';
import { StoreManager } from '../core/StoreManager';
import { mtrace } from '../log/mtrace';
import type { AssetEntry, Fail } from './entries';
import { mload } from './mload';

export type LoaderProgress = (percent: number, finished: number, total: number) => void;

/** Loads an asset list in order and stops at the first failure. Returns itself to its pool when done. */
@fClass('Loader')
export class Loader {
  private index = -1;
  private list: AssetEntry[] = [];
  private onComplete: (() => void) | null = null;
  private onProgress: LoaderProgress | null = null;
  private onErr: Fail = null;

  static get(): Loader {
    return StoreManager.new(Loader);
  }

  load(
    entries: AssetEntry[] | null | undefined,
    onComplete: () => void,
    onProgress?: LoaderProgress | null,
    onErr?: Fail,
  ): void {
    this.onComplete = onComplete;
    this.onProgress = onProgress ?? null;
    this.onErr = onErr ?? null;
    this.list = entries ?? [];
    this.next();
  }

  private next(): void {
    // The index starts at -1, so the first call takes entry 0. Reading past the last entry ends
    // the run, which is also how an empty or null list completes at once.
    const entry = this.list[++this.index];
    if (!entry) return this.end(null);
    const share = 100 / this.list.length;
    // With 4 entries the share is 25, so the third one half loaded gives floor(50 + 12.5) = 62.
    const progress = (finished: number, total: number) =>
      this.onProgress?.(total ? Math.floor(share * this.index + (finished / total) * share) : 0, finished, total);
    mload.loadRes(
      entry.path,
      entry.type ?? null,
      () => this.next(),
      error => this.end(error),
      progress,
      entry.bundle,
    );
  }

  private end(error: Error | null): void {
    // The callbacks are copied out first because the fields are cleared before the loader is
    // stored. Calling them last lets a callback take this same loader from the pool for another
    // list.
    const { onComplete, onErr } = this;
    this.index = -1;
    this.list = [];
    this.onComplete = this.onProgress = this.onErr = null;
    StoreManager.store(this);
    if (error) onErr?.(error);
    else if (onComplete) onComplete();
    else mtrace.error('not set complete function!!!');
  }
}
