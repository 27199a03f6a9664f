// Packs the client as a mini-game. The packages hold the code and the files needed up to the login screen; all other
// files are written to a folder of their own, to be uploaded to the edition's address.
import fs from 'node:fs';
import path from 'node:path';
import { SourceError } from './lib/SourceError.mjs';

const MB = 2 ** 20;
/** The mini-game host's size limits. */
const MOST = { first: 4 * MB, all: 20 * MB };
/** The publisher's SDK, the keys, settings of its own in global.json: each edition's, and never kept here. */
const EDITION = 'editions/minigame';
const SETTINGS = 'global.json';
/** In the first package; see PackageManifest in src/engine/minigame/openPackages.ts. */
const MANIFEST = 'manifest.json';

const ALL = /^/;
/** The bundles that become a package, each with the files that go into it. */
const START = {
  Loading: /^(?!(3500|brush)([2-9]|\d\d)\.)/, // without the late pages of the fonts
  Font: ALL,
  'zh-CN': ALL,
  'en-US': ALL,
  Proto: ALL,
  Common: /^[^/]+$/, // without the folders of figures and effects
  Login: ALL,
  Notice: ALL,
};
/** Only the gallery shows the first; the second runs code made from text, which mini-game hosts forbid. */
const NOT_SHIPPED = ['Gallery', 'Transcoder'];

/** Returns the bytes of the first package, of all packages and of the remote files; fails if the packages are too large. */
export function packMiniGame({ code, assets = 'dist/assets', edition = EDITION, out = 'out/minigame' }) {
  const remote = `${out}-assets`;
  for (const folder of [out, remote]) fs.rmSync(folder, { recursive: true, force: true });
  fs.mkdirSync(remote, { recursive: true });
  fs.cpSync(code, out, { recursive: true });
  const files = {};
  for (const file of filesIn(assets)) {
    if (NOT_SHIPPED.includes(file.split('/')[0])) continue;
    const name = packageOf(file);
    if (name !== null) files[file] = name;
    fs.cpSync(path.join(assets, file), path.join(name === null ? remote : path.join(out, 'assets'), file));
  }
  const bundles = [...new Set(Object.values(files))].filter(Boolean);
  const subpackages = [
    { name: 'Script', root: 'Script/' },
    ...bundles.map(name => ({ name, root: `assets/${name}/` })),
  ];
  for (const name of bundles) fs.writeFileSync(path.join(out, 'assets', name, 'game.js'), ''); // the host rejects a package without a script
  writeJson(path.join(out, 'game.json'), { deviceOrientation: 'portrait', subpackages });
  writeJson(path.join(out, 'project.config.json'), { compileType: 'game', setting: { es6: false, minified: false } }); // the code is ready
  const { assetsUrl, web } = addEdition(edition, out);
  const address = (assetsUrl || (web ? `${web}/assets` : '')).replace(/([^/])$/, '$1/');
  writeJson(path.join(out, MANIFEST), { address, files });
  return checkSizes(out, subpackages, bytesIn(remote));
}

/**
 * The name of the package, '' for the first, null for a remote file. Every bundle's list is packaged: a released client
 * then asks only for the hashed files of its own version, whatever is uploaded later.
 */
function packageOf(file) {
  const [, bundle, name] = /^([^/]+)\/(.*)$/.exec(file);
  if (Object.hasOwn(START, bundle)) return START[bundle].test(name) ? bundle : null;
  return bundle === 'resources' || name === 'bundle.json' ? '' : null;
}

/** Copies the edition's files over ours; its settings are merged instead. Returns the merged settings. */
function addEdition(edition, out) {
  const folder = path.join(out, 'assets/resources');
  const file = path.join(
    folder,
    fs.readdirSync(folder).find(name => /^global\..*json$/.test(name)),
  );
  const own = path.join(edition, SETTINGS);
  const settings = { ...readJson(file), ...(fs.existsSync(own) ? readJson(own) : {}) };
  writeJson(file, settings);
  if (fs.existsSync(edition))
    fs.cpSync(edition, out, { recursive: true, filter: one => path.relative(edition, one) !== SETTINGS });
  return settings;
}

function checkSizes(out, subpackages, remote) {
  const packages = subpackages.map(({ name, root }) => ({ name, bytes: bytesIn(path.join(out, root)) }));
  const all = bytesIn(out);
  const first = packages.reduce((left, { bytes }) => left - bytes, all);
  const mb = bytes => (bytes / MB).toFixed(2);
  const said = `mini-game: first package ${mb(first)} of ${mb(MOST.first)} MB, all packages ${mb(all)} of ${mb(MOST.all)} MB, remote files ${mb(remote)} MB`;
  if (first <= MOST.first && all <= MOST.all) {
    console.log(said);
    return { first, all, remote };
  }
  const largest = [...packages, { name: 'first', bytes: first }].sort((a, b) => b.bytes - a.bytes).slice(0, 5);
  throw new SourceError(`${said}\nthe largest: ${largest.map(({ name, bytes }) => `${name} ${mb(bytes)}`).join(', ')}`);
}

const filesIn = folder =>
  fs
    .readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => fs.statSync(path.join(folder, file)).isFile())
    .map(file => file.replaceAll(path.sep, '/'))
    .sort();
const bytesIn = folder => filesIn(folder).reduce((sum, file) => sum + fs.statSync(path.join(folder, file)).size, 0);
const readJson = file => JSON.parse(fs.readFileSync(file, 'utf8'));
const writeJson = (file, data) => fs.writeFileSync(file, JSON.stringify(data));
