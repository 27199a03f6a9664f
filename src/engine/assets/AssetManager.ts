import type { Asset, AssetClass } from './Asset';
import type { BundleData } from './BundleData';

/** Called exactly once, with an error or with a result; inside the call where the thing is there already. */
export type Done<T> = (error: Error | null, result: T | null) => void;
export type Progress = (finished: number, total: number) => void;

const missing = (): never => {
  throw new Error('asset loading is not built yet');
};

export class Bundle {
  constructor(
    readonly name: string,
    readonly data: BundleData,
  ) {}

  load<T extends Asset>(_path: string, _type: AssetClass<T> | null, _done: Done<T>, _progress?: Progress): void {
    missing();
  }
  /** From the cache, or nothing. */
  get<T extends Asset>(_path: string, _type?: AssetClass<T> | null): T | null {
    return missing();
  }
  has(_path: string): boolean {
    return missing();
  }
  loadDir<T extends Asset>(_dir: string, _type: AssetClass<T> | null, _done: Done<T[]>): void {
    missing();
  }
  releaseAll(): void {
    missing();
  }
}

/** Bundles and what they hold; the one road by which anything comes in. */
export class AssetManager {
  /** Where bundles lie. */
  base = 'assets/';
  /** Reads a file. Browsers fetch; tests read the disk. */
  read: (url: string) => Promise<Uint8Array> = async url => new Uint8Array(await (await fetch(url)).arrayBuffer());
  /** Bundles of code, by name: importing one defines its classes. */
  scripts: Record<string, () => Promise<unknown>> = {};
  maxDownloads = 6;
  maxRequestsPerFrame = 2;

  loadBundle(_name: string, _done: Done<Bundle>): void {
    missing();
  }
  getBundle(_name: string): Bundle | null {
    return missing();
  }
  /** Releases all it holds and forgets it. */
  removeBundle(_name: string): void {
    missing();
  }
  removeAll(): void {
    missing();
  }
  /** A file by its whole address; always bytes. */
  loadRemote(_url: string, _done: Done<Asset>): void {
    missing();
  }
  /** Frees the asset if nothing refers to it, or in any case with `force`. */
  release(_asset: Asset, _force = false): void {
    missing();
  }
  releaseUnused(): void {
    missing();
  }
  /** Everything cached now. */
  all(): Asset[] {
    return missing();
  }
}
