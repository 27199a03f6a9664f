/*
 * Tests loading, sharing and release through a real manager whose `read` is replaced, so no
 * network is involved. Most tests get a manager from `house`, load the made-up bundle `Inn`, and
 * step frames until nothing is loading. The tests about timing install a `read` that settles only
 * when told to. The count of live textures is shared by all tests, so they compare it with its
 * value at their start.
 */
import { expect, test } from 'vitest';
import {
  type Asset,
  AssetManager,
  BinaryAsset,
  type BundleData,
  type Bundle,
  FontAsset,
  Frame,
  JsonAsset,
  PackageAsset,
  SkeletonAsset,
  SpriteFrame,
  TextAsset,
  TextureAsset,
} from '#src/engine';
import { mtrace } from '#src/framework';

/**
 * Strings go in unquoted, which allows files that are not valid JSON.
 */
const text = (value: unknown) => new TextEncoder().encode(typeof value === 'string' ? value : JSON.stringify(value));

/** The head of a PNG file, all that is read where nothing can draw. */
function png(width: number, height: number): Uint8Array {
  // Eight bytes of signature and the 25 of the IHDR chunk; its width and height are big-endian, as
  // `setUint32` writes by default.
  const file = new Uint8Array(33);
  file.set([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  new DataView(file.buffer).setUint32(16, width);
  new DataView(file.buffer).setUint32(20, height);
  return file;
}

/**
 * `menu` stands for two types under one path. `figure/monk` is both an asset and the directory of
 * its pictures.
 */
const LIST: BundleData = {
  name: 'Inn',
  version: '1',
  assets: {
    menu: [
      { type: 'json', file: 'menu.1.json' },
      { type: 'text', file: 'menu.2.txt' },
    ],
    'ui/Inn': [{ type: 'package', file: 'ui/Inn.3.json' }],
    'ui/deep/raw': [{ type: 'binary', file: 'raw.4.bin' }],
    broken: [{ type: 'json', file: 'broken.5.json' }],
    lost: [{ type: 'text', file: 'lost.6.txt' }],
    blot: [{ type: 'texture', file: 'blot.7.png' }],
    'figure/monk': [{ type: 'skeleton', file: 'monk.8.json' }],
    'font/3500': [{ type: 'font', file: 'font.9.json' }],
    'font/35001': [{ type: 'texture', file: 'page.a.png' }],
  },
  pages: [
    { file: 'sheet.b.png', width: 400, height: 200, scale: 2 },
    { file: 'gone.c.png', width: 8, height: 8, scale: 1 },
  ],
  frames: {
    'icon/sword': { page: 0, at: [100, 50, 40, 20], trim: [4, 6, 60, 30] },
    'icon/wine': { page: 0, at: [200, 0, 64, 64] },
    'icon/staff': { page: 0, at: [0, 0, 20, 60], turned: 1 },
    'icon/lost': { page: 1, at: [0, 0, 8, 8] },
    'figure/monk/head': { page: 0, at: [0, 100, 30, 30] },
    'figure/monk/arm': { page: 0, at: [40, 100, 10, 30] },
  },
};

/**
 * `lost.6.txt` and `gone.c.png` are listed above but left out here, so reading them throws.
 */
const FILES: Record<string, Uint8Array> = {
  'bundle.json': text(LIST),
  'menu.1.json': text({ tea: 3 }),
  'menu.2.txt': text('茶三文'),
  'ui/Inn.3.json': text({ id: 'inn' }),
  'raw.4.bin': new Uint8Array([1, 2]),
  'broken.5.json': text('{"tea":'),
  'blot.7.png': text('no picture at all'),
  'monk.8.json': text({ bones: [] }),
  'font.9.json': text({ pageData: [{ id: 0, file: '35001.png' }] }),
  'page.a.png': png(256, 128),
  'sheet.b.png': png(400, 200),
};

/** A manager whose files are made up here, and the addresses it read. */
function house() {
  const frame = new Frame();
  // The manager hangs its timed work on this frame's list, so a test moves time by stepping the
  // frame.
  const assets = new AssetManager(frame.service);
  const reads: string[] = [];
  assets.read = url => {
    reads.push(url);
    const file = FILES[url.replace('assets/Inn/', '')];
    if (!file) throw new Error('no such file');
    return file;
  };
  const settle = () => {
    // The limit turns a load that never ends into a failed test instead of an endless loop.
    for (let i = 0; i < 50 && assets.counts.loading; i++) frame.step(0.016);
    expect(assets.counts.loading).toBe(0);
  };
  const want = <T>(load: (done: (error: Error | null, result: T | null) => void) => void) => {
    const answers: { error: Error | null; result: T | null }[] = [];
    load((error, result) => answers.push({ error, result }));
    settle();
    // Catches a callback that is never called as well as one called twice.
    expect(answers).toHaveLength(1);
    return answers[0]!;
  };
  const inn = () => want<Bundle>(done => assets.loadBundle('Inn', done)).result!;
  return { frame, assets, reads, settle, want, inn };
}

test('a bundle gives each path by type, and answers inside the call once it has it', () => {
  const { inn, want, assets, reads } = house();
  const bundle = inn();
  expect(assets.getBundle('Inn')).toBe(bundle);
  // Listed but not loaded yet; `get` looks only in the cache.
  expect(bundle.get('menu')).toBeNull();
  expect(want(done => bundle.load('menu', JsonAsset, done)).result).toMatchObject({
    json: { tea: 3 },
    path: 'menu',
    bundle: 'Inn',
  });
  expect(want(done => bundle.load('menu', TextAsset, done)).result).toMatchObject({ text: '茶三文' });
  // Without a type the first entry listed for the path is taken.
  expect(want(done => bundle.load('ui/deep/raw', null, done)).result).toMatchObject({ bytes: new Uint8Array([1, 2]) });
  // Asking for a base class also finds entries of its subclasses.
  expect(want(done => bundle.load('ui/Inn', JsonAsset, done)).result).toBeInstanceOf(PackageAsset);
  const before = reads.length;
  let now: Asset | null = null;
  // Nothing is settled here, so `now` is set only if the callback runs inside the call.
  bundle.load('menu', JsonAsset, (_error, asset) => (now = asset));
  expect(now).toBe(bundle.get('menu', JsonAsset));
  expect(reads).toHaveLength(before);
});

test('requests for one thing share one read; a directory answers once, when all of it is there', () => {
  const { inn, want, assets, reads, settle } = house();
  const order: number[] = [];
  const bundles = new Set<Bundle | null>();
  // All three ask before any frame is stepped, so the later two join the load under way.
  for (const i of [1, 2, 3]) assets.loadBundle('Inn', (_error, bundle) => void (order.push(i), bundles.add(bundle)));
  settle();
  expect([order, bundles.size, reads]).toEqual([[1, 2, 3], 1, ['assets/Inn/bundle.json']]);
  const pictures = want<SpriteFrame[]>(done => inn().loadDir('figure', SpriteFrame, done)).result!;
  expect(pictures.map(frame => frame.name)).toEqual(['head', 'arm']);
  // Both pictures lie on this page, yet it is read once.
  expect(reads.filter(url => url.endsWith('sheet.b.png'))).toHaveLength(1);
  // An empty directory is an empty list, not an error.
  expect(want(done => inn().loadDir('nowhere', null, done)).result).toEqual([]);
});

test('pictures of a page share its texture and keep it; sizes are units of the screen', () => {
  const live = TextureAsset.live;
  const { inn, want, assets, frame: frames } = house();
  const frame = (path: string) => want<SpriteFrame>(done => inn().load(path, SpriteFrame, done)).result!;
  const sword = frame('icon/sword');
  const staff = frame('icon/staff');
  // The untrimmed size of 60 by 30 pixels, at 2 pixels to a unit.
  expect([sword.width, sword.height, sword.scale]).toEqual([30, 15, 2]);
  expect(sword.texture.trim).toMatchObject({ x: 4, y: 6, width: 40, height: 20 });
  // On a page of 400 by 200: 100/400 and 50/200 give 0.25, 140/400 and 70/200 give 0.35.
  expect(sword.texture.uvs).toMatchObject({ x0: 0.25, y0: 0.25, x1: 0.35, y2: 0.35 });
  expect([staff.width, staff.height]).toEqual([10, 30]);
  // Turned with the clock: the picture's upper left corner lies at the region's upper right.
  expect(staff.texture.uvs).toMatchObject({ x0: 0.15, y0: 0, x1: 0.15, y1: 0.1 });
  expect(staff.texture.source).toBe(sword.texture.source);
  expect(TextureAsset.live).toBe(live + 1);

  sword.addRef();
  // The staff has no reference and goes; the page stays because the sword still holds it.
  assets.releaseUnused();
  expect([sword.isValid, staff.isValid, TextureAsset.live]).toEqual([true, false, live + 1]);
  const state = () => [sword.isValid, TextureAsset.live, assets.counts.assets];
  const gone = [false, live, 0];
  // The two assets are the sword and its page.
  const there = [true, live + 1, 2];
  sword.decRef();
  frames.step(119);
  expect([state(), frame('icon/sword')]).toEqual([there, sword]); // kept a while for its next use
  // Loading the sword again took it off the unused list, so even this long wait does not free it.
  // The count starts afresh when its next reference goes.
  frames.step(200);
  sword.addRef().decRef();
  frames.step(119);
  expect(state()).toEqual(there);
  // The 120th second since the last reference went. The page goes too, as the sword was the last
  // to hold it.
  frames.step(1);
  expect([state(), inn().get('icon/sword')]).toEqual([gone, null]);
});

test('a figure brings its pictures, a font its pages as one channel', () => {
  const { inn, want } = house();
  const monk = want<SkeletonAsset>(done => inn().load('figure/monk', SkeletonAsset, done)).result!;
  expect(Object.keys(monk.frames)).toEqual(['head', 'arm']);
  const font = want<FontAsset>(done => inn().load('font/3500', FontAsset, done)).result!;
  // The size comes from `page.a.png`, the file listed as `font/35001`.
  expect(font.pages[0]!.texture.source).toMatchObject({ width: 256, height: 128, format: 'r8unorm' });
});

// A lost page fails both the page and the picture that needs it, yet is logged once. In `icon`
// only one picture is lost, but the caller gets an error and no partial list.
test.each([
  ['not listed', (b: Bundle, done: never) => b.load('nothing', null, done)],
  ['listed as another type', (b: Bundle, done: never) => b.load('menu', BinaryAsset, done)],
  ['a lost file', (b: Bundle, done: never) => b.load('lost', null, done)],
  ['garbage for JSON', (b: Bundle, done: never) => b.load('broken', null, done)],
  ['garbage for a picture', (b: Bundle, done: never) => b.load('blot', null, done)],
  ['a lost page', (b: Bundle, done: never) => b.load('icon/lost', SpriteFrame, done)],
  ['one of a directory', (b: Bundle, done: never) => b.loadDir('icon', null, done)],
])('%s: one line in the log, one error for the caller', (_name, load) => {
  const { inn, want } = house();
  const bundle = inn();
  const { error, result } = want(done => load(bundle, done as never));
  expect(error).toBeInstanceOf(Error);
  expect(result).toBeNull();
  expect(mtrace.takeFaults()).toHaveLength(1);
});

test('what failed can be asked for again', () => {
  const { want, assets } = house();
  const read = assets.read;
  assets.read = () => Promise.reject(new Error('line down'));
  const answers: unknown[] = [];
  assets.loadBundle('Inn', error => answers.push(error));
  // Two turns of the promise queue carry the rejection to the callback, without a frame.
  return Promise.resolve()
    .then(() => Promise.resolve())
    .then(() => {
      expect(answers).toHaveLength(1);
      assets.read = read;
      // The failure was not cached, so the same name is read again.
      expect(want<Bundle>(done => assets.loadBundle('Inn', done)).result?.name).toBe('Inn');
      expect(mtrace.takeFaults()).toHaveLength(1);
    });
});

test('a removed bundle frees all it held and answers those who still wait', () => {
  const live = TextureAsset.live;
  const { inn, want, assets, frame } = house();
  const bundle = inn();
  // The reference does not save the picture: removing a bundle frees its assets whatever their
  // count.
  const wine = want<SpriteFrame>(done => bundle.load('icon/wine', SpriteFrame, done)).result!.addRef();
  const late: (Error | null)[] = [];
  bundle.load('menu', JsonAsset, error => late.push(error));
  bundle.load('font/3500', FontAsset, error => late.push(error));
  assets.removeBundle('Inn');
  // The answers come inside `removeBundle`, before any frame.
  expect(late).toEqual([expect.any(Error), expect.any(Error)]);
  for (let i = 0; i < 5; i++) frame.step(0.016);
  expect([wine.isValid, TextureAsset.live, assets.getBundle('Inn'), assets.counts.assets]).toEqual([
    false,
    live,
    null,
    0,
  ]);
  // The old object refuses to load even what it lists.
  expect(want(done => bundle.load('menu', null, done)).error).not.toBeNull();
  expect(late).toHaveLength(2);
  // Three loads ended with an error, but those cut off by the removal are not logged.
  expect(mtrace.takeFaults()).toHaveLength(1);
  expect(inn()).not.toBe(bundle);
});

test('pictures that wait for one page are each answered once when their bundle is removed', () => {
  const { inn, assets } = house();
  const bundle = inn();
  const answered: string[] = [];
  for (const path of ['icon/sword', 'icon/wine']) bundle.load(path, SpriteFrame, () => answered.push(path));
  // This cancels the two pictures and also the page they wait for, which must not answer them a
  // second time.
  assets.removeBundle('Inn');
  expect(answered).toEqual(['icon/sword', 'icon/wine']);
});

test('what arrives after its request was given up does not take the place of its successor', async () => {
  const assets = new AssetManager(new Frame().service);
  const arrive: (() => void)[] = [];
  assets.read = () => new Promise(resolve => arrive.push(() => resolve(new Uint8Array(1))));
  const load = () => assets.loadRemote('far/letter', () => {});
  load();
  assets.removeAll();
  load();
  // Reversed, so the second request is answered first and the abandoned one afterwards.
  for (const file of arrive.reverse()) {
    file();
    // Lets all pending promise callbacks run before the next file arrives.
    await new Promise(setImmediate);
  }
  // The late asset is freed under the same key. It would take the newer one out of the cache if
  // `onFree` did not compare the two.
  expect(assets.counts.assets).toBe(1);
});

test('two new requests a frame, six at once', () => {
  const frame = new Frame();
  const assets = new AssetManager(frame.service);
  const open: (() => void)[] = [];
  assets.read = () => new Promise(resolve => open.push(() => resolve(new Uint8Array())));
  const begun = [];
  for (let i = 0; i < 9; i++) assets.loadRemote(`far/${i}`, () => {});
  for (let i = 0; i < 5; i++) {
    // Counted before each step: the first two start inside the calls, and from six on the rest
    // wait because none has finished.
    begun.push(open.length);
    frame.step(0.016);
  }
  expect(begun).toEqual([2, 4, 6, 6, 6]);
  // One finished download makes room for the seventh without another frame.
  open[0]!();
  return Promise.resolve()
    .then(() => Promise.resolve())
    .then(() => expect(open).toHaveLength(7));
});

test('a bundle of code is there when its classes are', async () => {
  const { assets } = house();
  let defined = false;
  // A name found in `scripts` is imported instead of having its list read, so no frame needs
  // stepping.
  assets.scripts.Script = async () => (defined = true);
  await new Promise<void>(resolve =>
    assets.loadBundle('Script', (_error, bundle) => {
      expect([bundle?.name, defined]).toEqual(['Script', true]);
      resolve();
    }),
  );
});
