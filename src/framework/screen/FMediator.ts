/*
 * Carries a scene's start through a chain in which the end of one load calls the next step: first
 * the modules are set up, then the preload list is loaded, then the common bundles, and last come
 * the hooks for showing, events and data. A failed load continues the chain just as a finished one
 * does. Flags stop the start from running twice, and the steps that follow a load first check that
 * the mediator is still valid. Disposing it drops its modules and listeners and releases the
 * preloaded entries.
 */
import { fClass } from '../core/decorators';
import { mevent } from '../events/EventManager';
import type { AssetEntry, BundleLoadEntry } from '../load/entries';
import { Loader } from '../load/Loader';
import { mload } from '../load/mload';
import { mrelease } from '../load/mrelease';
import { mtrace } from '../log/mtrace';
import type { FViewModule } from './FViewModule';
import { mmodule } from './mmodule';

/** Prepares a scene: loads what all screens need, then shows the first of them. */
@fClass('FMediator')
export class FMediator {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  sceneName = '';
  mediatorName: string;
  isInited = false;
  isStarted = false;
  isPreloadAsset = false;
  assets: AssetEntry[] | null = null;
  commonBundles: BundleLoadEntry[] | null = null;
  readonly modules = new Map<string, FViewModule>();

  constructor() {
    this.mediatorName = this.fClassName;
  }

  /**
   * The list is read when the preload step has ended, so it has to be set before that; without one
   * the step runs with an empty list.
   */
  setCommBundles(list: BundleLoadEntry[]): void {
    this.commonBundles = list;
  }

  startMediator(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    this.initialize();
    this.preloadAssets();
  }

  initialize(): void {
    if (this.isInited) return;
    // Set before the hook runs: `initialize` may be called ahead of `startMediator`, and
    // `initModules` still runs once.
    this.isInited = true;
    this.initModules();
  }

  // The scene starts even if an asset fails to load; its screens report what is missing.

  protected preloadAssets(): void {
    if (this.isPreloadAsset) return mtrace.error('is load assets!!!');
    this.isPreloadAsset = true;
    const next = () => this.preloadCommonBundle();
    Loader.get().load(this.formatPreloadAsset(), next, (...progress) => this.onPreloadProgress(...progress), next);
  }

  /** The preload list; a subclass fills it. */
  formatPreloadAsset(rebuild = false): AssetEntry[] {
    if (rebuild || !this.assets) this.assets = [];
    return this.assets;
  }

  protected preloadCommonBundle(): void {
    // The load before this step takes time, and the mediator may have become invalid meanwhile;
    // the chain then ends here.
    if (!this.isValid) return;
    const next = () => this.onPreloadComplete();
    mload.loadBundlesAndPkgs(this.commonBundles ?? [], next, null, next);
  }

  protected onPreloadComplete(): void {
    if (!this.isValid) return;
    this.showModules();
    this.addEvents();
    this.initDatas();
  }

  protected onPreloadProgress(_percent: number, _finished: number, _total: number): void {}
  protected initModules(): void {}
  protected initDatas(): void {}
  protected showModules(): void {}
  protected addEvents(): void {}

  addModule(name: string, screen: FViewModule): void {
    this.modules.set(name, screen);
  }

  removeModules(): void {
    for (const name of this.modules.keys()) mmodule.disposeModule(name);
    this.modules.clear();
  }

  removeEvents(): void {
    mevent.removeEvent(this);
  }

  dispose(): void {
    this.removeModules();
    this.removeEvents();
    this.isPreloadAsset = false;
    if (this.assets) mrelease.releaseEntries(this.assets);
  }
}
