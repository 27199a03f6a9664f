/*
 * Runs three stages, each started by the success of the one before: dependency bundles, the
 * screen's own bundle, its UI package. All stages share onErr, and a failure leaves the later ones
 * unstarted. The share reported runs from 0 to 1 over the dependencies and stays at 1 afterwards.
 */
import type { BundleLoadEntry, Fail } from './entries';
import { mload } from './mload';

interface Needs {
  bundles: BundleLoadEntry[];
  bundleName: string;
  guiPackageName: string;
}

type Progress = (share: number, done: number, total: number) => void;

/** Loads a screen's dependency bundles in parallel, then its own bundle and UI package. Calls back once. */
export function loadScreen(
  { bundles, bundleName, guiPackageName }: Needs,
  onProgress: Progress,
  onDone: () => void,
  onErr: NonNullable<Fail>,
): void {
  const total = bundles.length;
  const each = (_percent: number, done: number) => {
    // With 3 bundles, a done of 0 reports 1/3; the cap keeps a done of 3 at 3/3.
    const reached = Math.min(done + 1, total);
    onProgress(reached / total, reached, total);
  };
  const onDependBundlesLoaded = () => {
    onProgress(1, total, total);
    mload.getBundleElseLoad(bundleName, onModuleBundleLoaded, onErr);
  };
  const onModuleBundleLoaded = () => {
    onProgress(1, 1, 1);
    mload.loadGuiPkgFromBundle(bundleName, guiPackageName, onDone, onErr);
  };
  onProgress(0, 0, total);
  mload.loadBundlesAndPkgs(bundles, onDependBundlesLoaded, each, onErr);
}
