import {
  type Asset,
  type AssetClass,
  AudioClip,
  BinaryAsset,
  type Bundle,
  type Done,
  engine,
  FontAsset,
  JsonAsset,
  type Progress,
  type SDFFontJson,
  type SDFLabel,
  SkeletonAsset,
  SpriteFrame,
  TextAsset,
} from '#src/engine';
import { UiPackage } from '#src/uikit';
import { mtrace } from '../log/mtrace';
import type { BundleLoadEntry, Fail, Ok, ResLoadEntry, ResPath } from './entries';

const DEFAULT_BUNDLE = 'resources';
const REMOTE = /^https?:\/\//;

/** Forwards a result to the callback, logging an error first on failure. */
function answer<T>(onOk: Ok<T> | undefined, onErr: Fail | undefined, ...said: unknown[]): Done<T> {
  return (error, result) => {
    if (!error) return onOk?.(result!);
    mtrace.error(...said, error);
    onErr?.(error);
  };
}

function refuse(onErr: Fail | undefined, message: string, ...said: unknown[]): void {
  mtrace.error(...said);
  onErr?.(new Error(message));
}

/**
 * Runs `step` for all items in parallel. Calls back once: after the last success, or at the first failure. `onEach`
 * receives the number completed.
 */
function all<T>(
  items: readonly T[] | null | undefined,
  step: (item: T, ok: () => void, fail: (error: Error) => void) => void,
  onDone?: (() => void) | null,
  onErr?: Fail,
  onEach?: ((done: number, total: number) => void) | null,
): void {
  if (!items?.length) return onDone?.();
  const total = items.length;
  let done = 0;
  let failed = false;
  const ok = () => {
    done++;
    if (failed) return;
    onEach?.(done, total);
    if (done === total) onDone?.();
  };
  const fail = (error: Error) => {
    if (failed) return;
    failed = true;
    onErr?.(error);
  };
  for (const item of items.slice()) step(item, ok, fail);
}

function isValidAssetPath(path: string): boolean {
  if (!path) mtrace.warn(path, '<----发现加载空素材！！！！');
  return !!path;
}

/** From a bundle, "resources" where none is given, or from a whole web address, which yields bytes. */
function loadRes<T extends Asset>(
  path: string,
  type: AssetClass<T> | null,
  onOk?: Ok<T>,
  onErr?: Fail,
  onProgress?: Progress | null,
  bundle?: Bundle | null,
): void {
  if (!isValidAssetPath(path)) return onErr?.(new Error('empty path'));
  if (REMOTE.test(path))
    return engine.assets.loadRemote(path, answer(onOk as Ok<Asset>, onErr, '加载远程资源失败！path:', path));
  const load = (from: Bundle) =>
    from.load(path, type, answer(onOk, onErr, '加载本地资源失败！path:', path), onProgress ?? undefined);
  if (bundle) load(bundle);
  else getBundleElseLoad(DEFAULT_BUNDLE, load, onErr);
}

const loadAs =
  <T extends Asset>(type: AssetClass<T> | null) =>
  (path: string, onOk?: Ok<T>, onErr?: Fail): void =>
    loadRes(path, type, onOk, onErr);

/** Also assigns it to the sprite, if one is given and not yet destroyed. */
function loadSpriteFrame(
  path: string,
  sprite?: { frame: SpriteFrame | null; destroyed: boolean } | null,
  onOk?: Ok<SpriteFrame>,
  onErr?: Fail,
): void {
  const take = (frame: SpriteFrame) => {
    if (sprite && !sprite.destroyed) sprite.frame = frame;
    onOk?.(frame);
  };
  loadRes(path, SpriteFrame, take, onErr);
}

/** The pictures under a directory of "resources", by name, as a rich text's `imageAtlas` takes them. */
function loadSpriteAtlas(dir: string, onOk?: Ok<Record<string, SpriteFrame>>, onErr?: Fail): void {
  if (!isValidAssetPath(dir)) return onErr?.(new Error('empty path'));
  const take = (frames: SpriteFrame[]) => {
    if (frames.length) onOk?.(Object.fromEntries(frames.map(frame => [frame.name, frame])));
    else refuse(onErr, 'no pictures', '加载本地资源失败！path:', dir);
  };
  loadDir(dir, take, SpriteFrame, onErr);
}

/** Sets the font on the label. `onOk` is not called if the label is missing or destroyed. */
function loadFont(path: string, label: SDFLabel | null, onOk?: Ok<FontAsset<SDFFontJson>>, onErr?: Fail): void {
  const take = (font: FontAsset<SDFFontJson>) => {
    if (!label || label.destroyed) return;
    label.setFont(font, font.pages);
    onOk?.(font);
  };
  loadRes(path, FontAsset<SDFFontJson>, take, onErr);
}

function loadJson<T = unknown>(path: string, onOk?: Ok<T>, onErr?: Fail): void {
  loadRes(path, JsonAsset, asset => onOk?.(asset.json as T), onErr);
}

/** Every asset under a directory of "resources". */
function loadDir<T extends Asset>(dir: string, onOk?: Ok<T[]>, type: AssetClass<T> | null = null, onErr?: Fail): void {
  getBundleElseLoad(
    DEFAULT_BUNDLE,
    bundle => bundle.loadDir(dir, type, answer(onOk, onErr, 'load dir error!!!!!', dir)),
    onErr,
  );
}

// ---- bundles ----

function loadBundle(name: string, onOk?: Ok<Bundle>, onErr?: Fail): void {
  engine.assets.loadBundle(name, answer(onOk, onErr, 'load bundle error!!!', name));
}

const getBundle = (name: string): Bundle | null => engine.assets.getBundle(name);

function getBundleElseLoad(name: string, onOk?: Ok<Bundle>, onErr?: Fail): void {
  const bundle = getBundle(name);
  if (bundle) onOk?.(bundle);
  else loadBundle(name, onOk, onErr);
}

/** Loads an asset only from a bundle of the given version: a bundle's version is the hash of its content. */
function loadBundleByVersion<T extends Asset>(
  name: string,
  { version }: { version?: string },
  path: string,
  type: AssetClass<T> | null,
  onOk?: Ok<T>,
  onErr?: Fail,
): void {
  mtrace.log('load version bundle:', name, path, version);
  const load = (bundle: Bundle) => {
    if (!version || version === bundle.data.version) loadFromBundle(bundle, path, type, onOk, onErr);
    else refuse(onErr, 'other version', 'load bundle error!!!', name, version, bundle.data.version);
  };
  loadBundle(name, load, onErr);
}

const releseBundle = (name: string): void => getBundle(name)?.releaseAll();

// ---- assets inside a bundle ----

function loadFromBundle<T extends Asset>(
  from: Bundle | string,
  path: string,
  type: AssetClass<T> | null,
  onOk?: Ok<T>,
  onErr?: Fail,
): void {
  const bundle = typeof from === 'string' ? getBundle(from) : from;
  if (!bundle) return refuse(onErr, 'should load bundle first', 'should load bundle first !!!', from);
  bundle.load(path, type, answer(onOk, onErr, 'loadFromBundle error !!!', bundle.name, path));
}

/** Calls back synchronously for cached assets. */
function checkBundleLoadBeforeLoad<T extends Asset>(
  bundleName: string,
  path: string,
  type: AssetClass<T> | null,
  autoLoadBundle = false,
  onOk?: Ok<T>,
  onErr?: Fail,
): void {
  const load = (bundle: Bundle) => {
    const cached = bundle.get(path, type);
    if (cached) onOk?.(cached);
    else loadFromBundle(bundle, path, type, onOk, onErr);
  };
  const bundle = getBundle(bundleName);
  if (bundle) load(bundle);
  else if (autoLoadBundle) loadBundle(bundleName, load, onErr);
  else refuse(onErr, 'bundle not loaded', 'bundle not loaded !!!', bundleName);
}

function loadRessFromBundle(
  bundleName: string,
  paths: readonly ResPath[] | undefined,
  autoLoadBundle = false,
  onDone?: () => void,
  onErr?: Fail,
): void {
  const load = (item: ResPath, ok: () => void, fail: (error: Error) => void) => {
    const { path, type = null } = typeof item === 'string' ? { path: item } : item;
    checkBundleLoadBeforeLoad(bundleName, path, type, autoLoadBundle, ok, fail);
  };
  all(paths, load, onDone, onErr);
}

const loadFromNamed =
  <T extends Asset>(type: AssetClass<T> | null) =>
  (bundleName: string, path: string, onOk?: Ok<T>, onErr?: Fail): void =>
    checkBundleLoadBeforeLoad(bundleName, path, type, true, onOk, onErr);

// ---- UI packages ----

/** Calls back at once for a registered package, even if its bundle has been released. */
function loadGuiPkgFromBundle(bundleName: string, pkgName: string, onOk?: Ok<UiPackage>, onErr?: Fail): void {
  const known = UiPackage.get(pkgName);
  if (known) return onOk?.(known);
  const bundle = getBundle(bundleName || DEFAULT_BUNDLE);
  if (!bundle) return refuse(onErr, 'bundle not loaded', 'bundle not loaded!!!', bundleName);
  UiPackage.load(bundle, pkgName, answer(onOk, onErr, 'load package error!!!', bundle.name, pkgName));
}

function loadPkgsFromBundle(
  pkgNames: readonly string[] | undefined,
  bundleName: string,
  onDone?: () => void,
  onErr?: Fail,
): void {
  all(pkgNames, (name, ok, fail) => loadGuiPkgFromBundle(bundleName, name, ok, fail), onDone, onErr);
}

// ---- lists ----

/** Bundles side by side, each with its packages and assets. */
function loadBundlesAndPkgs(
  entries: readonly BundleLoadEntry[],
  onDone?: (() => void) | null,
  onProgress?: ((percent: number, done: number, total: number) => void) | null,
  onErr?: Fail,
): void {
  const load = ({ bundleName, pkgNames, resPaths }: BundleLoadEntry, ok: () => void, fail: (error: Error) => void) => {
    const assets = () => loadRessFromBundle(bundleName, resPaths, false, ok, fail);
    getBundleElseLoad(bundleName, () => loadPkgsFromBundle(pkgNames, bundleName, assets, fail), fail);
  };
  all(entries, load, onDone, onErr, (done, total) => onProgress?.(Math.floor((done / total) * 100), done, total));
}

/** One bundle and one package after another, without assets. Empties the list and its entries' package lists. */
function preLoadBundlesAndPkgs(
  entries: { bundleName: string; pkgNames?: string[] }[],
  onDone?: () => void,
  onErr?: Fail,
): void {
  const entry = entries.shift();
  if (!entry) return onDone?.();
  const nextPackage = (): void => {
    const name = entry.pkgNames?.shift();
    if (!name) return preLoadBundlesAndPkgs(entries, onDone, onErr);
    const loaded = () => {
      mtrace.warn('loadpkg complete:', name);
      nextPackage();
    };
    loadGuiPkgFromBundle(entry.bundleName, name, loaded, onErr);
  };
  getBundleElseLoad(entry.bundleName, nextPackage, onErr);
}

function loadReses(entries: ResLoadEntry[], onDone?: () => void, onErr?: Fail): void {
  const load = ({ bundle, path, type = null, gui }: ResLoadEntry, ok: () => void, fail: (error: Error) => void) => {
    const failed = (error: Error) => {
      mtrace.error('load res from bundle error!!!', error);
      fail(error);
    };
    const inside = () =>
      gui?.pkg
        ? loadGuiPkgFromBundle(bundle, gui.pkg, ok, failed)
        : checkBundleLoadBeforeLoad(bundle, path, type, false, ok, failed);
    getBundleElseLoad(bundle, inside, failed);
  };
  all(entries, load, onDone, onErr);
}

const checkBundlesAllLoaded = (entries: readonly BundleLoadEntry[]): boolean =>
  entries.every(e => getBundle(e.bundleName) && (e.pkgNames ?? []).every(name => UiPackage.get(name)));

/**
 * The loading API of the framework and the features. Every call ends in exactly one callback, for success or failure,
 * on the main loop. Cached assets call back synchronously.
 */
export const mload = {
  loadRes,
  loadBinary: loadAs(BinaryAsset),
  loadText: loadAs(TextAsset),
  loadAudio: loadAs(AudioClip),
  loadAny: loadAs(null),
  loadSpriteFrame,
  loadImage: loadSpriteFrame,
  loadSpriteAtlas,
  loadFont,
  loadJson,
  loadDir,
  isValidAssetPath,

  loadBundle,
  getBundle,
  getBundleElseLoad,
  releseBundle,
  loadBundleByVersion,

  loadFromBundle,
  checkBundleLoadBeforeLoad,
  loadRessFromBundle,
  loadSpriteFrameFromBundle: loadFromNamed(SpriteFrame),
  loadSpine: loadFromNamed(SkeletonAsset),
  loadBinFromBundle: loadFromNamed(BinaryAsset),

  loadGuiPkgFromBundle,
  loadPkgsFromBundle,
  loadBundlesAndPkgs,
  preLoadBundlesAndPkgs,
  loadReses,
  checkBundlesAllLoaded,
};
