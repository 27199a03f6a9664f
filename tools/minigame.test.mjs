/*
 * Packs small made-up clients in a temporary folder and checks what comes out: the list of
 * packages, the manifest, the merged settings and the sizes. A test first writes its input with
 * `make`, then runs `pack`, which ties the folders code, assets, edition and out to the packer's
 * options, and reads the results back from disk. The remote files land in out-assets, beside out,
 * so they go with the same folder. That folder is emptied away after each test, so no test can
 * build on another's files.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { packMiniGame } from './minigame.mjs';

const MB = 2 ** 20;
const dir = fs.mkdtempSync(path.join(os.tmpdir(), 'minigame-'));
// Removes the folder itself too; `make` creates it again along with the parents of each file.
afterEach(() => {
  fs.rmSync(dir, { recursive: true, force: true });
  vi.restoreAllMocks();
});

/** Files of so many bytes, without anything in them. */
function make(files) {
  for (const [name, bytes] of Object.entries(files)) {
    const file = path.join(dir, name);
    fs.mkdirSync(path.dirname(file), { recursive: true });
    // JSON gets an empty object so that it can be parsed. A size would cut or pad that text, so
    // JSON files are made with 0 and those that need content are written afterwards.
    fs.writeFileSync(file, name.endsWith('.json') ? '{}' : '');
    // Lengthens the file with zeros, without megabytes having to be built in memory.
    if (bytes) fs.truncateSync(file, bytes);
  }
}
const at = name => path.join(dir, name);
const manifest = () => JSON.parse(fs.readFileSync(at('out/manifest.json'), 'utf8'));
const pack = () => packMiniGame({ code: at('code'), assets: at('assets'), edition: at('edition'), out: at('out') });

// The limits are 4 MB for the first package and 20 MB for all. Code of exactly 4 MB fails because
// game.json and the other small files are added to it; 15 and 5 MB of assets fail the same way.
// The 5 MB of Script pass, being a package of their own.
test.each([
  { name: 'fits', files: { 'code/a.js': 3 * MB, 'assets/Login/x': 10 * MB }, fault: null },
  {
    name: 'has too much code',
    files: { 'code/a.js': 4 * MB, 'assets/Login/x': 1 },
    fault: /first package 4\.\d+ of 4.00 MB.*\nthe largest: first/,
  },
  {
    name: 'has too much with its edition',
    files: { 'code/a.js': 3 * MB, 'assets/Login/x': 1, 'edition/sdk.js': MB },
    fault: /first package 4/,
  },
  {
    name: 'brings little first and much later',
    files: { 'code/a.js': 1, 'code/Script/game.js': 5 * MB, 'assets/Login/x': 10 * MB },
    fault: null,
  },
  {
    name: 'is too much in all',
    files: { 'code/a.js': 1, 'assets/Login/x': 15 * MB, 'assets/Notice/x': 5 * MB },
    fault: /the largest: Login 15.00, Notice 5.00/,
  },
])('a client that $name', ({ files, fault }) => {
  vi.spyOn(console, 'log').mockReturnValue();
  // The least that packing needs: settings to merge and a Script folder to measure. The case's
  // files come last, so that they can replace these.
  make({ 'assets/resources/global.json': 0, 'code/Script/game.js': 10, ...files });
  if (fault) return expect(pack).toThrow(fault);
  expect(pack().all).toBeGreaterThan(13 * MB);
  const { subpackages } = JSON.parse(fs.readFileSync(path.join(dir, 'out/game.json'), 'utf8'));
  // The resources are no package of their own; they stay in the first one.
  expect(subpackages).toEqual([
    { name: 'Script', root: 'Script/' },
    { name: 'Login', root: 'assets/Login/' },
  ]);
  expect(fs.existsSync(path.join(dir, 'out/assets/resources/global.json'))).toBe(true);
});

test('an edition brings its own files, and says of the settings only what differs', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  make({
    'code/Script/game.js': 1,
    'code/game.js': 1,
    'assets/resources/global.0a.json': 0,
    'edition/edition.js': 7,
    'edition/global.json': 0,
  });
  fs.writeFileSync(at('assets/resources/global.0a.json'), '{"web":"","lang":"zh-CN"}');
  fs.writeFileSync(at('edition/global.json'), '{"web":"https://accounts.test"}');
  pack();
  expect(fs.statSync(at('out/edition.js')).size).toBe(7);
  // The edition's settings are merged into the hashed file and not copied as they are.
  expect(fs.existsSync(at('out/global.json'))).toBe(false);
  expect(JSON.parse(fs.readFileSync(at('out/assets/resources/global.0a.json'), 'utf8'))).toEqual({
    web: 'https://accounts.test',
    lang: 'zh-CN',
  });
  // Without an assetsUrl the address is made from `web`.
  expect(manifest().address).toBe('https://accounts.test/assets/');
});

test('only what the start needs is packaged; the rest is remote, and the gallery is nowhere', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  // Each file with its package, '' being the first. Page 1 of the font is packaged, page 10 below
  // is not, though both begin with 35001.
  const packaged = {
    'resources/global.json': '',
    'Bag/bundle.json': '',
    'Loading/3500.0a.json': 'Loading',
    'Loading/35001.0a.webp': 'Loading',
    'Common/Common-0a.webp': 'Common',
  };
  const remote = ['Bag/Bag-0a.webp', 'Common/Ani/pet-0a.webp', 'Loading/350010.0a.webp', 'Loading/brush2.0a.webp'];
  for (const file of [...Object.keys(packaged), 'Gallery/bundle.json', 'Gallery/a.webp'])
    make({ [`assets/${file}`]: 0 });
  // 24 MB together, more than all packages may hold: the small sum below shows that remote files
  // don't count.
  for (const file of remote) make({ [`assets/${file}`]: 6 * MB });
  make({ 'code/Script/game.js': 1, 'edition/global.json': 0 });
  // With both given, assetsUrl wins, and gets its closing slash.
  fs.writeFileSync(at('edition/global.json'), '{"web":"https://accounts.test","assetsUrl":"https://files.test/v1"}');
  expect(pack().all).toBeLessThan(MB);
  expect(manifest()).toEqual({ address: 'https://files.test/v1/', files: packaged });
  // Leaves out the empty game.js that the packer puts into each package.
  const filesIn = folder =>
    fs
      .readdirSync(at(folder), { recursive: true, encoding: 'utf8' })
      .filter(file => /\.(json|webp)$/.test(file))
      .sort();
  expect(filesIn('out/assets')).toEqual(Object.keys(packaged).sort());
  expect(filesIn('out-assets')).toEqual(remote);
});
