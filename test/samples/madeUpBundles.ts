import type { Reader } from '#src/engine/assets/Downloader';
import type { BundleData } from '#src/engine';
import type { PackageData } from '#src/uikit';

/** Files of bundles that hold these UI packages and nothing else, for tests of what loads them. */
export function madeUpBundles(bundles: Record<string, PackageData[]>): Reader {
  const files = new Map<string, unknown>();
  for (const [name, packages] of Object.entries(bundles)) {
    const assets = Object.fromEntries(
      packages.map(p => [p.name, [{ type: 'package' as const, file: `${p.name}.json` }]]),
    );
    files.set(`assets/${name}/bundle.json`, { name, version: '1', assets } satisfies BundleData);
    for (const p of packages) files.set(`assets/${name}/${p.name}.json`, p);
  }
  return url => {
    if (!files.has(url)) throw new Error(`no file ${url}`);
    return new TextEncoder().encode(JSON.stringify(files.get(url)));
  };
}
