import {
  type Bundle,
  engine,
  log,
  PackageAsset,
  pictureFont,
  type SDFFontConfig,
  SpriteFrame,
  textSource,
} from '#src/engine';
import { BuildJob } from './BuildJob';
import { buildItem, itemOf } from './build';
import type { ItemData, PackageData } from './PackageData';
import type { UiObject } from '../objects/UiObject';

/** Something in a package that can be built or drawn. */
export interface UiItem {
  readonly id: string;
  readonly name: string;
  /** "ui://" + package id + item id */
  readonly url: string;
  readonly pkg: UiPackage;
  readonly data: ItemData;
}

export type UiClass = new () => UiObject;

const SCHEME = 'ui://';
const ID_LENGTH = 8;

const byId = new Map<string, UiPackage>();
const byName = new Map<string, UiPackage>();
const classes = new Map<string, UiClass>();
/** How long a screen waits for its pictures before it opens without them. */
const PICTURE_SECONDS = 5;
let picturesComing = 0;

/** A published package, and the registry of all that are loaded. */
export class UiPackage {
  private readonly ids = new Map<string, UiItem>();
  private readonly names = new Map<string, UiItem>();
  /** Pictures shown once stay loaded as long as the package does, so that they are there at once the next time. */
  private readonly frames = new Map<string, SpriteFrame>();

  constructor(
    readonly data: PackageData,
    /** Where its pictures lie; a package of components alone needs none. */
    readonly bundle: Bundle | null = null,
  ) {
    for (const one of data.items) {
      const item: UiItem = { id: one.id, name: one.name, url: SCHEME + data.id + one.id, pkg: this, data: one };
      this.ids.set(one.id, item);
      this.names.set(one.name, item);
    }
  }

  get name(): string {
    return this.data.name;
  }

  item(name: string): UiItem | undefined {
    const item = this.names.get(name);
    return item?.data.link ? UiPackage.itemByUrl(item.data.link) : item;
  }

  /** The picture of an item; inside the call where it has been loaded. Logged and nothing where there is none. */
  picture(item: UiItem, done: (frame: SpriteFrame | null) => void): void {
    if (item.data.frame) return this.frame(item.data.frame, done);
    log.error(`${this.name}.${item.name} is no picture`);
    done(null);
  }

  /** The font made of an item's pictures, when all of them are there. */
  font(item: UiItem, done: (font: SDFFontConfig | null) => void): void {
    const paths = Object.entries(item.data.glyphs ?? {});
    const glyphs: Record<string, SpriteFrame> = {};
    let left = paths.length;
    if (!left) done(null);
    for (const [char, path] of paths)
      this.frame(path, frame => {
        if (frame) glyphs[char] = frame;
        if (!--left) done(pictureFont(glyphs));
      });
  }

  private frame(path: string, done: (frame: SpriteFrame | null) => void): void {
    const known = this.frames.get(path);
    if (known || !this.bundle) return done(known ?? null);
    picturesComing++;
    this.bundle.load(path, SpriteFrame, (error, frame) => {
      picturesComing--;
      if (frame && !this.frames.has(path) && UiPackage.get(this.data.id) === this)
        this.frames.set(path, frame.addRef());
      if (!frame) log.error(`${this.name} has no picture ${path}`, error);
      done(frame);
    });
  }

  /** Calls back when no picture is loading any more; synchronously if none is loading now. */
  static whenPictured(done: () => void): void {
    if (!picturesComing) return done();
    let left = PICTURE_SECONDS;
    const look = (dt: number) => {
      left -= dt;
      if (picturesComing && left > 0) return;
      engine.frame.update.remove(look);
      done();
    };
    engine.frame.update.add(look);
  }

  /** Releases its pictures; those still shown are kept alive by their users. */
  releasePictures(): void {
    for (const frame of this.frames.values()) frame.decRef();
    this.frames.clear();
  }

  // ---- the registry ----

  /** By name or by id. */
  static get(nameOrId: string): UiPackage | undefined {
    return byName.get(nameOrId) ?? byId.get(nameOrId);
  }

  /** The loaded packages by name. */
  static get all(): ReadonlyMap<string, UiPackage> {
    return byName;
  }

  /** Registers a package, unless one with this id is already registered. */
  static add(data: PackageData, bundle: Bundle | null = null): UiPackage {
    const known = byId.get(data.id);
    if (known) return known;
    const pkg = new UiPackage(data, bundle);
    byId.set(data.id, pkg);
    byName.set(data.name, pkg);
    textSource.picture = (url, done) => withItem(url, done, item => item.pkg.picture(item, done));
    textSource.font = (url, done) => withItem(url, done, item => item.pkg.font(item, done));
    return pkg;
  }

  /** Adds a package from a loaded bundle. Calls back synchronously if it is already registered. */
  static load(bundle: Bundle, name: string, done: (error: Error | null, pkg: UiPackage | null) => void): void {
    const known = byName.get(name);
    if (known) return done(null, known);
    bundle.load(name, PackageAsset as typeof PackageAsset<PackageData>, (error, asset) => {
      const data = asset?.json;
      if (!error && isPackage(data)) return done(null, UiPackage.add(data, bundle));
      done(error ?? new Error(`${bundle.name}/${name} is no package`), null);
    });
  }

  /** Takes "ui://" + package id + item id, and "ui://" + package name + "/" + item name. */
  static itemByUrl(url: string): UiItem | undefined {
    if (!url.startsWith(SCHEME)) return undefined;
    const slash = url.indexOf('/', SCHEME.length);
    if (slash > 0) return byName.get(url.slice(SCHEME.length, slash))?.item(url.slice(slash + 1));
    const at = SCHEME.length + ID_LENGTH;
    return byId.get(url.slice(SCHEME.length, at))?.ids.get(url.slice(at));
  }

  /**
   * Converts an address to its id form, under which classes are registered. An unknown address is returned unchanged.
   */
  static normalizeUrl(url: string): string {
    return UiPackage.itemByUrl(url)?.url ?? url;
  }

  static remove(name: string): void {
    const pkg = UiPackage.get(name);
    if (!pkg) return;
    byId.delete(pkg.data.id);
    byName.delete(pkg.name);
    pkg.releasePictures();
  }

  /** Forgets all packages and classes. */
  static reset(): void {
    BuildJob.cancelAll();
    for (const pkg of byId.values()) pkg.releasePictures();
    byId.clear();
    byName.clear();
    classes.clear();
  }

  // ---- building ----

  /** Objects of this address are built as this class from now on, wherever it appears. */
  static extend(url: string, cls: UiClass): void {
    classes.set(UiPackage.normalizeUrl(url), cls);
  }

  static classOf(item: UiItem): UiClass | undefined {
    return classes.get(item.url);
  }

  /** Builds the object at an address synchronously. On failure, logs and returns nothing. */
  static create(url: string): UiObject | null {
    const item = itemOf(url);
    return item ? buildItem(item) : null;
  }

  /** Builds the object over several frames to avoid a stall; calls back in a later frame. */
  static createAsync(url: string, done: (object: UiObject | null) => void): void {
    new BuildJob(itemOf(url), done).start(engine.frame.update);
  }
}

/** For texts, which name pictures and fonts by their addresses. */
function withItem(url: string, done: (nothing: null) => void, use: (item: UiItem) => void): void {
  const item = itemOf(url);
  if (item) use(item);
  else done(null);
}

function isPackage(data: unknown): data is PackageData {
  const d = data as Partial<PackageData> | null | undefined;
  return typeof d?.id === 'string' && typeof d.name === 'string' && Array.isArray(d.items);
}
