import { mfpkg, mload } from '#src/framework';
import type { UiComponent } from '#src/uikit';

/** Builds a mode's own view into a result screen. After a replay the mode's bundle may not be loaded yet. */
export function loadView<View extends UiComponent>(
  bundleName: string,
  pkg: string,
  item: string,
  parent: UiComponent,
  done: (view: View) => void,
): void {
  mload.loadBundlesAndPkgs([{ bundleName, pkgNames: [pkg] }], () =>
    mfpkg.createFromBPAndParent(bundleName, pkg, item, parent, done),
  );
}
