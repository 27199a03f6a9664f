// Packs the client as a mini-game: the start and the engine come first, the game's code and each bundle of assets when
// they are asked for.
import fs from 'node:fs';
import path from 'node:path';

const MB = 2 ** 20;
/** What the mini-game host takes. */
const MOST = { first: 4 * MB, all: 20 * MB };
/** The start reads them before it can ask for a package. */
const WITH_CODE = ['resources'];
/** The transcoder makes code from text, which mini-game hosts forbid. */
const LEFT_OUT = ['Transcoder'];
/** The publisher's SDK, the keys, settings of its own in global.json: each edition's, and never kept here. */
const EDITION = 'editions/minigame';
const SETTINGS = 'global.json';

const bytesIn = folder =>
  fs
    .readdirSync(folder, { recursive: true, withFileTypes: true })
    .reduce((sum, file) => sum + (file.isFile() ? fs.statSync(path.join(file.parentPath, file.name)).size : 0), 0);

/** Tells the bytes of the first package and of all; fails where they are too many. */
export function packMiniGame({ code, assets = 'dist/assets', edition = EDITION, out = 'out/minigame' }) {
  fs.rmSync(out, { recursive: true, force: true });
  const shipped = fs.readdirSync(assets).filter(name => !LEFT_OUT.includes(name));
  const bundles = shipped.filter(name => !WITH_CODE.includes(name));
  const subpackages = [
    { name: 'Script', root: 'Script/' },
    ...bundles.map(name => ({ name, root: `assets/${name}/` })),
  ];
  fs.cpSync(code, out, { recursive: true });
  for (const name of shipped) fs.cpSync(path.join(assets, name), path.join(out, 'assets', name), { recursive: true });
  for (const name of bundles) fs.writeFileSync(path.join(out, 'assets', name, 'game.js'), ''); // a package without one is refused
  writeJson(out, 'game.json', { deviceOrientation: 'portrait', subpackages });
  writeJson(out, 'project.config.json', { compileType: 'game', setting: { es6: false, minified: false } }); // the code is ready
  if (fs.existsSync(edition)) addEdition(edition, out);

  const packages = subpackages.map(({ name, root }) => ({ name, bytes: bytesIn(path.join(out, root)) }));
  const all = bytesIn(out);
  packages.push({ name: 'first', bytes: packages.reduce((left, { bytes }) => left - bytes, all) });
  const sizes = { first: packages.at(-1).bytes, all };
  const mb = bytes => (bytes / MB).toFixed(2);
  const said = `mini-game: first package ${mb(sizes.first)} of ${mb(MOST.first)} MB, all packages ${mb(sizes.all)} of ${mb(MOST.all)} MB`;
  if (sizes.first <= MOST.first && sizes.all <= MOST.all) {
    console.log(said);
    return sizes;
  }
  const largest = packages.sort((a, b) => b.bytes - a.bytes).slice(0, 5);
  throw new Error(`${said}\nthe largest: ${largest.map(({ name, bytes }) => `${name} ${mb(bytes)}`).join(', ')}`);
}

const writeJson = (folder, file, data) => fs.writeFileSync(path.join(folder, file), JSON.stringify(data));

/** Its files take the place of ours, but for the settings: there it says only what differs. */
function addEdition(edition, out) {
  fs.cpSync(edition, out, { recursive: true, filter: file => path.relative(edition, file) !== SETTINGS });
  const own = path.join(edition, SETTINGS);
  if (!fs.existsSync(own)) return;
  const folder = path.join(out, 'assets/resources');
  const file = fs.readdirSync(folder).find(name => /^global\..*json$/.test(name));
  const read = name => JSON.parse(fs.readFileSync(name, 'utf8'));
  writeJson(folder, file, { ...read(path.join(folder, file)), ...read(own) });
}
