// Packs what the build left in dist as a mini-game: code comes first, each bundle of assets when the game asks for it.
import fs from 'node:fs';
import path from 'node:path';

const MB = 2 ** 20;
/** What the messenger takes. */
const MOST = { first: 4 * MB, all: 20 * MB };
/** The start reads them before it can ask for a package. */
const WITH_CODE = ['resources'];
/** The publisher's SDK, the keys and the script that starts: each edition's own, and never kept here. */
const EDITION = 'editions/minigame';

const bytesIn = folder =>
  fs.readdirSync(folder, { recursive: true, withFileTypes: true }).reduce((sum, file) => sum + (file.isFile() ? fs.statSync(path.join(file.parentPath, file.name)).size : 0), 0);

/** Tells the bytes of the first package and of all; fails where they are too many. */
export function packMiniGame(dist = 'dist', out = 'out/minigame', edition = EDITION) {
  fs.rmSync(out, { recursive: true, force: true });
  const copy = (from, to) => fs.cpSync(from, path.join(out, to), { recursive: true });
  copy(path.join(dist, 'code'), 'code');
  if (fs.existsSync(edition)) copy(edition, '.');
  const bundles = fs.readdirSync(path.join(dist, 'assets'));
  for (const name of bundles.filter(name => WITH_CODE.includes(name))) copy(path.join(dist, 'assets', name), `assets/${name}`);
  const subpackages = bundles.filter(name => !WITH_CODE.includes(name)).map(name => ({ name, root: `assets/${name}/` }));
  fs.writeFileSync(path.join(out, 'game.json'), JSON.stringify({ deviceOrientation: 'portrait', subpackages }));
  const packages = [{ name: 'first', bytes: bytesIn(out) }];
  for (const { name, root } of subpackages) {
    copy(path.join(dist, 'assets', name), root);
    fs.writeFileSync(path.join(out, root, 'game.js'), ''); // a package without one is refused
    packages.push({ name, bytes: bytesIn(path.join(out, root)) });
  }

  const sizes = { first: packages[0].bytes, all: packages.reduce((sum, { bytes }) => sum + bytes, 0) };
  const mb = bytes => (bytes / MB).toFixed(2);
  const said = `mini-game: first package ${mb(sizes.first)} of ${mb(MOST.first)} MB, all packages ${mb(sizes.all)} of ${mb(MOST.all)} MB`;
  if (sizes.first <= MOST.first && sizes.all <= MOST.all) {
    console.log(said);
    return sizes;
  }
  const largest = packages.sort((a, b) => b.bytes - a.bytes).slice(0, 5);
  throw new Error(`${said}\nthe largest: ${largest.map(({ name, bytes }) => `${name} ${mb(bytes)}`).join(', ')}`);
}
