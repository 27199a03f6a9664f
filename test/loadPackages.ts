import { mload } from '#src/framework';

/** Bundles with the packages of their names. */
export function loadPackages(...names: string[]): Promise<void> {
  return new Promise((done, fail) =>
    mload.loadBundlesAndPkgs(
      names.map(bundleName => ({ bundleName, pkgNames: [bundleName] })),
      done,
      undefined,
      fail,
    ),
  );
}
