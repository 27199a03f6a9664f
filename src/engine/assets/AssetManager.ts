import type { TickList } from '../Frame';
import { type Asset, type AssetClass, BinaryAsset, SpriteFrame, TextureAsset } from './Asset';
import { buildAsset, buildFrame, CLASSES } from './buildAsset';
import type { AssetData, BundleData } from './BundleData';
import { Downloader } from './Downloader';
import { PictureMemory } from './PictureMemory';
import { attempt, type Done, each, AsyncCache } from './AsyncCache';
import { UnusedAssets } from './UnusedAssets';

export type { Done } from './AsyncCache';
export type Progress = (finished: number, total: number) => void;

/** Parses a downloaded file. Returns its content, or data in a format that the engine can parse itself. */
export type Parser = (file: Uint8Array, url: string, done: Done<unknown>) => void;

class AssetCache extends AsyncCache<Asset> {
  constructor(
    name: string,
    private unused: UnusedAssets,
  ) {
    super(name, late => late.free());
  }

  /** From the cache, or nothing. */
  find(key: string): Asset | undefined {
    const asset = this.ready.get(key);
    if (asset) this.unused.remove(asset);
    return asset;
  }

  override get(key: string, make: (done: Done<Asset>) => void, done: Done<Asset>): void {
    const keep = (made: Done<Asset>) =>
      make((error, asset) => {
        if (asset) {
          asset.onUnused = () => this.unused.add(asset);
          asset.onFree = () => {
            this.unused.remove(asset);
            // The entry may already belong to a newer asset with the same key.
            if (this.ready.get(key) === asset) this.ready.delete(key);
          };
        }
        made(error, asset);
      });
    this.find(key);
    super.get(key, keep, done);
  }
}

export class Bundle {
  readonly assets: AssetCache;
  private removed = false;

  constructor(
    readonly name: string,
    readonly data: BundleData,
    private manager: AssetManager,
  ) {
    this.assets = new AssetCache(`${name}/`, manager.unused);
  }

  load<T extends Asset>(path: string, type: AssetClass<T> | null, done: Done<T>, progress?: Progress): void {
    const entry = this.find(path, type);
    const make = (made: Done<Asset>) => {
      if (this.removed) throw new Error('the bundle was removed');
      if (!entry) throw new Error('the bundle does not list it');
      if (entry === 'frame') buildFrame(this, path, made);
      else this.open(path, entry, made);
    };
    this.assets.get(keyOf(path, entry), make, (error, asset) => {
      if (asset) progress?.(1, 1);
      done(error, asset as T | null);
    });
  }

  /** From the cache, or nothing. */
  get<T extends Asset>(path: string, type: AssetClass<T> | null = null): T | null {
    return (this.assets.find(keyOf(path, this.find(path, type))) as T | undefined) ?? null;
  }

  /** Whether the bundle lists it, loaded or not. */
  has(path: string, type: AssetClass | null = null): boolean {
    return !!this.find(path, type);
  }

  /** Where an asset's file lies, for a platform that reads the file itself; null if the bundle has no such file. */
  fileOf(path: string): string | null {
    const entry = this.find(path, null);
    return entry && entry !== 'frame' ? `${this.manager.base}${this.name}/${entry.file}` : null;
  }

  /** What the bundle lists under a directory, at any depth; '' is the whole bundle. */
  paths(dir: string, type: AssetClass | null = null): string[] {
    const start = dir && !dir.endsWith('/') ? `${dir}/` : dir;
    const all = new Set([...Object.keys(this.data.assets), ...Object.keys(this.data.frames ?? {})]);
    return [...all].filter(path => path.startsWith(start) && this.has(path, type));
  }

  loadDir<T extends Asset>(dir: string, type: AssetClass<T> | null, done: Done<T[]>): void {
    each(this.paths(dir, type), (path, got: Done<T>) => this.load(path, type, got), done);
  }

  /** The texture that many of the bundle's pictures share. */
  loadPage(index: number, done: Done<Asset>): void {
    const file = this.data.pages?.[index]?.file ?? `page ${index}`;
    this.assets.get(file, made => this.open(file, { type: 'texture', file }, made, true), done);
  }

  releaseAll(): void {
    for (const asset of [...this.assets.ready.values()]) asset.free();
  }

  /** Frees everything; loads still under way end with an error. */
  remove(): void {
    this.removed = true;
    this.assets.cancel(new Error(`the bundle ${this.name} was removed`));
    this.releaseAll();
  }

  private find(path: string, type: AssetClass | null): AssetData | 'frame' | undefined {
    const { assets, frames } = this.data;
    const fits = (cls: AssetClass) => !type || cls === type || cls.prototype instanceof type;
    const listed = Object.hasOwn(assets, path) ? assets[path]!.find(one => fits(CLASSES[one.type])) : undefined;
    return listed ?? (frames && Object.hasOwn(frames, path) && fits(SpriteFrame) ? 'frame' : undefined);
  }

  private open(path: string, { type, file }: AssetData, done: Done<Asset>, isPage = false): void {
    const url = `${this.manager.base}${this.name}/${file}`;
    if (type === 'video') return buildAsset(this, path, type, url, done);
    this.manager.open(url, false, (error, content) => {
      if (error || this.removed) return done(error, null);
      const file = content instanceof Uint8Array ? content : null;
      const built: Done<Asset> = (fault, asset) => {
        // Whoever draws a whole texture, as fonts do, does not count as its viewer, so it must stay.
        if (asset instanceof TextureAsset) this.manager.pictures.add(asset, file, isPage);
        done(fault, asset);
      };
      attempt(() => buildAsset(this, path, type, content, built), done);
    });
  }
}

const keyOf = (path: string, entry: AssetData | 'frame' | undefined) =>
  `${path} (${entry === 'frame' ? entry : entry?.type})`;

/** Loads and caches bundles and their assets. All loading goes through here. */
export class AssetManager extends Downloader {
  /** The base address of the bundles. */
  base = 'assets/';
  /** Bundles of code, by name: importing one defines its classes. */
  scripts: Record<string, () => Promise<unknown>> = {};
  /** By file extension, including the dot. */
  parsers: Record<string, Parser> = {
    '.json': (file, _url, done) => done(null, JSON.parse(new TextDecoder().decode(file))),
  };

  readonly pictures = new PictureMemory();
  readonly unused = new UnusedAssets();

  private bundles = new AsyncCache<Bundle>('bundle ', late => late.remove());
  private remote = new AssetCache('', this.unused);

  constructor(steps: TickList) {
    super(steps);
    steps.add(dt => {
      this.unused.step(dt);
      this.pictures.trim();
    });
  }

  loadBundle(name: string, done: Done<Bundle>): void {
    this.bundles.get(name, made => this.openBundle(name, made), done);
  }

  getBundle(name: string): Bundle | null {
    return this.bundles.ready.get(name) ?? null;
  }

  /** Releases all it holds and forgets it. */
  removeBundle(name: string): void {
    const bundle = this.bundles.ready.get(name);
    this.bundles.ready.delete(name);
    this.bundles.cancel(new Error(`the bundle ${name} was removed`), name);
    bundle?.remove();
  }

  /** Releases all bundles and all remote assets. */
  removeAll(): void {
    for (const name of [...this.bundles.ready.keys()]) this.removeBundle(name);
    const error = new Error('all assets were removed');
    this.bundles.cancel(error);
    this.remote.cancel(error);
    for (const asset of [...this.remote.ready.values()]) asset.free();
  }

  /** Loads a file by its absolute address, always as bytes. */
  loadRemote(url: string, done: Done<BinaryAsset>): void {
    const make = (made: Done<Asset>) =>
      this.download(url, false, (error, bytes) => made(error, bytes && Object.assign(new BinaryAsset(url), { bytes })));
    this.remote.get(url, make, done as Done<Asset>);
  }

  /** Frees the asset if nothing refers to it, or in any case with `force`. */
  release(asset: Asset, force = false): void {
    if (force || !asset.refCount) asset.free();
  }

  releaseUnused(): void {
    for (const asset of this.all()) this.release(asset);
  }

  /** Everything cached now. */
  all(): Asset[] {
    return this.caches().flatMap(cache => [...cache.ready.values()]);
  }

  /** For leak hunting, and for tests that wait until nothing is loading. */
  get counts(): { bundles: number; assets: number; textures: number; loading: number } {
    const loading =
      this.caches().reduce((sum, cache) => sum + cache.loading, this.bundles.loading) + this.pictures.decoding;
    return { bundles: this.bundles.ready.size, assets: this.all().length, textures: TextureAsset.live, loading };
  }

  /** Downloads a file and opens it as its extension asks. */
  open(url: string, fresh: boolean, done: Done<unknown>): void {
    this.download(url, fresh, (error, file) => {
      const parse = this.parsers[/\.\w+$/.exec(url)?.[0] ?? ''];
      if (!file || !parse) done(error, file);
      else attempt(() => parse(file, url, done), done);
    });
  }

  private openBundle(name: string, done: Done<Bundle>): void {
    const make = (data: BundleData) => done(null, new Bundle(name, data, this));
    const script = this.scripts[name];
    if (script)
      script().then(
        () => make({ name, version: '', assets: {} }),
        (error: Error) => done(error, null),
      );
    else
      this.open(`${this.base}${name}/bundle.json`, true, (error, data) => {
        if (error || !(data as BundleData | null)?.assets) done(error ?? new Error('not a bundle list'), null);
        else make(data as BundleData);
      });
  }

  private caches(): AsyncCache<Asset>[] {
    return [this.remote, ...[...this.bundles.ready.values()].map(bundle => bundle.assets)];
  }
}
