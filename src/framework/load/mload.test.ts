/*
 * Drives the loading calls against made-up bundles and checks which callback answers, how often
 * and in what order. The bundle reader is replaced before each test, the call under test starts
 * its work, and `settle` then steps the engine's frames by hand until the answers are in. Loaded
 * bundles, registered packages and retained names are state shared between tests, so they are
 * emptied after each one; several failure cases count on finding nothing loaded.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Bundle, engine, JsonAsset } from '#src/engine';
import { Loader, masset, mfpkg, mload, mtrace } from '#src/framework';
import { type PackageData, UiComponent, UiPackage } from '#src/uikit';
import { madeUpBundles } from '#test/samples/madeUpBundles';

const shop = (id: string, name: string): PackageData => ({
  id,
  name,
  items: [{ id: 'a', name: 'Sign', component: { w: 10, h: 10, children: [] } }],
});
/**
 * `Wine` also holds `Cellar`, so a package's name need not be its bundle's. The failure cases ask
 * for names outside this table, such as the bundle `resources` or the package `Rum`.
 */
const BUNDLES = { Tea: [shop('teateate', 'Tea')], Wine: [shop('winewine', 'Wine'), shop('cellarce', 'Cellar')] };

beforeEach(() => {
  engine.assets.read = madeUpBundles(BUNDLES);
});
// Leftovers would change later results: a registered package is answered without a look at its
// bundle, and a bundle still loaded would turn an expected refusal into a success.
afterEach(() => {
  engine.assets.removeAll();
  mfpkg.destroy();
});

/**
 * Nothing is awaited, because loads are answered while frames are stepped. Thirty steps of 0.03
 * make 0.9 seconds of loop time, enough for a chain of bundle, package and asset.
 */
const settle = () => {
  for (let i = 0; i < 30; i++) engine.frame.step(0.03);
};

test('a list loads side by side, tells each entry, and answers at once when all is there', () => {
  const done = vi.fn();
  const seen: number[][] = [];
  const entries = [
    { bundleName: 'Tea' },
    { bundleName: 'Wine', pkgNames: ['Wine', 'Cellar'], resPaths: ['Wine', { path: 'Cellar', type: JsonAsset }] },
  ];
  mload.loadBundlesAndPkgs(entries, done, (...progress) => seen.push(progress));
  expect(done).not.toHaveBeenCalled();
  settle();
  // Progress counts finished entries, not packages or assets: one of two gives floor(1 / 2 * 100)
  // = 50, although `Wine` alone brings two packages and two assets.
  expect([seen, mload.checkBundlesAllLoaded(entries)]).toEqual([
    [
      [50, 1, 2],
      [100, 2, 2],
    ],
    true,
  ]);
  // Three more calls owe one answer each, which makes four with the first. `all` answers the empty
  // list straight away. In the last list `gui.pkg` decides, so the empty path is never looked at,
  // while the asset `Tea` was not requested before and needs the second `settle`.
  mload.loadBundlesAndPkgs(entries, done);
  mload.loadBundlesAndPkgs([], done);
  mload.loadReses(
    [
      { bundle: 'Wine', path: '', gui: { pkg: 'Wine' } },
      { bundle: 'Tea', path: 'Tea' },
    ],
    done,
  );
  settle();
  expect(done).toHaveBeenCalledTimes(4);
});

// A row holds its title, the call, and a piece of the line that must be logged. Where `all` runs a
// list, as with bundles A and B, both items fail, but its `failed` flag lets only the first
// failure through.
test.each<[string, (ok: () => void, fail: () => void) => void, string]>([
  ['an empty path', (ok, fail) => mload.loadRes('', null, ok, fail), ''],
  ['a lost default bundle', (ok, fail) => mload.loadText('menu', ok, fail), 'load bundle error!!!'],
  [
    'two lost bundles of a list',
    (ok, fail) => mload.loadBundlesAndPkgs([{ bundleName: 'A' }, { bundleName: 'B' }], ok, null, fail),
    'load bundle error!!!',
  ],
  [
    'a bundle nobody loaded',
    (ok, fail) => mload.loadFromBundle('Tea', 'Tea', null, ok, fail),
    'should load bundle first !!!',
  ],
  [
    'a package of a bundle nobody loaded',
    (ok, fail) => mload.loadGuiPkgFromBundle('Tea', 'Tea', ok, fail),
    'bundle not loaded!!!',
  ],
  [
    'a lost package',
    (ok, fail) => mload.loadBundlesAndPkgs([{ bundleName: 'Tea', pkgNames: ['Rum', 'Gin'] }], ok, null, fail),
    'load package error!!!',
  ],
  [
    'lost battle resources',
    (ok, fail) =>
      mload.loadReses(
        [
          { bundle: 'Tea', path: 'x' },
          { bundle: 'Tea', path: 'y' },
        ],
        ok,
        fail,
      ),
    'load res from bundle error!!!',
  ],
  [
    'a lost asset of a list',
    (ok, fail) => Loader.get().load([{ path: 'x' }, { path: 'y' }], ok, null, fail),
    'load bundle error!!!',
  ],
  [
    'a lost component',
    (ok, fail) => mfpkg.createFromBundleAndPkg('Tea', 'Tea', 'Sign', ok, true, null, fail),
    'bundle not loaded!!!',
  ],
])('%s is answered once, with a failure', (_, load, line) => {
  const ok = vi.fn();
  const fail = vi.fn();
  load(ok, fail);
  settle();
  expect([ok.mock.calls.length, fail.mock.calls.length]).toEqual([0, 1]);
  expect(mtrace.takeFaults().join()).toContain(line);
});

test('an asset list loads one after another, each adding its share to the progress', () => {
  const order: string[] = [];
  const bundle = {
    load(
      path: string,
      _type: unknown,
      done: (error: null, asset: object) => void,
      progress: (finished: number, total: number) => void,
    ) {
      // The fake bundle answers within the call, so no frames are needed and the recorded order is
      // exact.
      order.push(path);
      progress(1, 2);
      done(null, {});
    },
  } as unknown as Bundle;
  const loader = Loader.get();
  loader.load(
    [
      { path: 'a', bundle },
      { path: 'b', bundle },
    ],
    () => order.push('done'),
    percent => order.push(`${percent}%`),
  );
  // Half of the first asset is (0 + 1/2) / 2 = 25%; half of the second, with the first complete,
  // is (1 + 1/2) / 2 = 75%.
  expect(order).toEqual(['a', '25%', 'b', '75%', 'done']);
  expect(Loader.get()).toBe(loader); // back in its pool
});

test('a component that arrives after its parent has gone is disposed', () => {
  const [here, gone] = [new UiComponent(), new UiComponent()];
  // The bundle must be there first: creating a component loads a missing package, but refuses when
  // the bundle itself is not loaded.
  mload.loadBundle('Tea');
  settle();
  const made = vi.fn();
  for (const parent of [here, gone]) mfpkg.createFromBPAndParent('Tea', 'Tea', 'Sign', parent, made, true);
  // Disposed while its component is still on the way, so the validity check on arrival, not one at
  // the time of the call, has to catch it.
  gone.dispose();
  settle();
  expect([made.mock.calls.length, here.numChildren, here.getChildAt(0)?.node.name]).toEqual([1, 1, 'Sign']);
  here.dispose();
});

test('a retained package stays when asked to go', () => {
  UiPackage.add(shop('teateate', 'Tea'));
  mfpkg.setPkgRetain('Tea', true);
  mfpkg.removePackage('Tea');
  expect(UiPackage.get('Tea')).toBeDefined();
  mfpkg.removePkgRetain('Tea');
  mfpkg.removePackage('Tea');
  expect(UiPackage.get('Tea')).toBeUndefined();
});

test('the cache can be listed by class', () => {
  mload.loadBundlesAndPkgs([{ bundleName: 'Tea', resPaths: ['Tea'] }]);
  settle();
  expect(
    Object.values(masset.assetCache())
      .flat()
      .map(a => a.path),
  ).toEqual(['Tea']);
  // The one cached asset is not listed under this class, and a class without assets gets no key at
  // all.
  expect(masset.assetCache([JsonAsset])).toEqual({});
});

test('preloading takes one entry after another, and empties the lists', () => {
  const done = vi.fn();
  const wine = { bundleName: 'Wine', pkgNames: ['Cellar', 'Wine'] };
  const entries = [wine, { bundleName: 'Tea', pkgNames: ['Tea'] }];
  mload.preLoadBundlesAndPkgs(entries, done);
  // Only the first bundle is under way; loading side by side would show two here.
  expect(engine.assets.counts.loading).toBe(1);
  settle();
  // The map keeps the order of registration, which shows that `Cellar` was finished before `Wine`,
  // and `Wine` before `Tea`.
  expect([...mfpkg.packageCache().keys()]).toEqual(['Cellar', 'Wine', 'Tea']);
  // `wine` is held in a variable because its entry has left the list by now. `[[]]` stands for a
  // single call without arguments.
  expect([entries, wine.pkgNames, done.mock.calls]).toEqual([[], [], [[]]]);
});

// With version 2 the bundle itself still loads, but its version differs, so the asset is refused
// without being requested.
test.each([
  ['1', 'ok'],
  ['2', 'failed'],
])('an asset asked for from version %s of a bundle that has version 1: %s', (version, outcome) => {
  const told: string[] = [];
  mload.loadBundleByVersion(
    'Tea',
    { version },
    'Tea',
    null,
    () => told.push('ok'),
    () => told.push('failed'),
  );
  settle();
  expect(told).toEqual([outcome]);
});
