import { type Asset, type AssetClass, engine } from '#src/engine';
import { mtrace } from '../log/mtrace';
import type { AssetEntry } from './entries';

/** Frees the asset unless something still refers to it. */
const tryReleaseAsset = (asset: Asset): void => engine.assets.release(asset);

export const mrelease = {
  tryReleaseAsset,

  /** Frees the asset even if it is still referenced. */
  releaseAsset(asset: Asset): void {
    mtrace.log('释放资源=2==>', asset.path);
    engine.assets.release(asset, true);
  },

  releaseUnusedAssets: (): void => engine.assets.releaseUnused(),

  releaseUnusedByType(classes?: AssetClass[] | null): void {
    if (classes?.length)
      for (const asset of engine.assets.all())
        if (classes.some(cls => asset.constructor === cls)) tryReleaseAsset(asset);
  },

  /** Releases the assets of an owner's list; called when the owner is disposed. */
  releaseEntries(entries: AssetEntry[]): void {
    for (const { path, type, bundle, notRelease } of entries) {
      const asset = notRelease ? null : (bundle ?? engine.assets.getBundle('resources'))?.get(path, type);
      if (asset) tryReleaseAsset(asset);
    }
  },
};
