/*
 * Sends packed texture files through mparser and the real transcoder, and checks the format, size
 * and errors that come back. Downloads are read from dist on disk, and their addresses are
 * recorded. The support flags, the transcoder and the asset reader are shared by all tests, so
 * each test ends by restoring them.
 */
import fs from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type CompressedSupport, engine } from '#src/engine';
import { type BasisRecord, mbasis, mparser, mtrace } from '#src/framework';
import { BASIS_TARGET, chooseTarget } from '#src/framework/load/basis/targets';
import { packTexture } from '#test/samples/packTexture';

type Family = keyof CompressedSupport;

const { read } = engine.assets;
/**
 * A copy, because the tests write into mbasis.support itself.
 */
const NONE = { ...mbasis.support };
const supporting = (families: string[]) => ({ ...NONE, ...Object.fromEntries(families.map(name => [name, true])) });
const fixture = (name: string) => packTexture(fs.readFileSync(`test/fixtures/${name}.basis`));
let downloads: string[];

beforeEach(() => {
  downloads = [];
  engine.assets.read = url => (downloads.push(url), new Uint8Array(fs.readFileSync(`dist/${url}`)));
});
afterEach(() => {
  // Without this the next test would reuse the running transcoder and download nothing.
  mbasis.destroy();
  Object.assign(mbasis.support, NONE);
  engine.assets.removeAll();
  engine.assets.read = read;
});

/** Opens a downloaded file with the real transcoder; frames run until it answers. */
async function open(file: Uint8Array): Promise<{ error: unknown; record: BasisRecord }> {
  let answer: { error: unknown; record: BasisRecord } | undefined;
  mparser.parseByData('key', file, '.png', null, file, {}, (error, record) => {
    answer = { error, record: record as BasisRecord };
  });
  // Each poll steps the engine by one frame and then yields the answer, which stays undefined, and
  // so keeps the wait going, until the callback has run.
  return vi.waitUntil(() => (engine.frame.step(0.1), answer), { interval: 1, timeout: 600_000 });
}

test('without compressed formats, a texture of 30 x 30 becomes 32 x 32 pixels with its edge repeated', async () => {
  const { error, record } = await open(fixture('alpha'));
  // 30 rounds up to the next multiple of 4, and 32 x 32 pixels of 4 bytes make 4096.
  expect([error, record.width, record.height, record._data!.length]).toEqual([null, 32, 32, 4096]);
  const QUARTERS = [
    [0, 0, [200, 40, 40, 255]],
    [31, 0, [40, 180, 60, 255]],
    [0, 31, [40, 60, 200, 255]],
    [31, 31, [240, 220, 80, 128]],
  ] as const;
  // Points at 31 lie in the padding, so they must show the colour of the picture's edge. The
  // encoding is lossy, hence the tolerance.
  for (const [x, y, colour] of QUARTERS)
    colour.forEach((value, i) => expect(Math.abs(record._data![(y * 32 + x) * 4 + i]! - value)).toBeLessThan(8));
});

// 32 x 32 pixels are 64 blocks of 4 x 4: 1024 bytes at 16 a block, 512 at 8. The uncompressed
// 5-6-5 format takes 2 bytes a pixel, so 2048. Where several families are listed, the one that
// chooseTarget tries first must win.
test.each<[string, Family[], string, number]>([
  ['opaque', [], 'UNSIGNED_SHORT_5_6_5', 2048],
  ['alpha', ['astc', 'etc2', 's3tc'], 'COMPRESSED_RGBA_ASTC_4x4_KHR', 1024],
  ['alpha', ['etc2', 'bptc'], 'COMPRESSED_RGBA8_ETC2_EAC', 1024],
  ['alpha', ['bptc', 's3tc'], 'COMPRESSED_RGBA_BPTC_UNORM_EXT', 1024],
  ['alpha', ['s3tc', 'pvrtc'], 'COMPRESSED_RGBA_S3TC_DXT5_EXT', 1024],
  ['opaque', ['s3tc'], 'COMPRESSED_RGB_S3TC_DXT1_EXT', 512],
  ['alpha', ['pvrtc', 'etc1'], 'COMPRESSED_RGBA_PVRTC_4BPPV1_IMG', 512],
  ['alpha', ['etc1'], 'COMPRESSED_RGB_ETC1_WEBGL', 512],
])('the %s texture on a device with %j becomes %s', async (name, families, format, bytes) => {
  Object.assign(mbasis.support, supporting(families));
  const { error, record } = await open(fixture(name));
  expect([error, record.toInfo.name, record._data!.length]).toEqual([null, format, bytes]);
  expect(record._compressed).toBe(families.length > 0);
});

test.each([
  [64, 32, 1],
  [60, 60, 1],
  [60, 64, 2],
])('PVRTC cannot hold %i x %i: that is logged, and a format that can is chosen', (width, height, logs) => {
  // PVRTC is the only family offered, so refusing it leaves uncompressed pixels, with alpha as
  // asked.
  expect(chooseTarget(supporting(['pvrtc']), width, height, true)).toBe(BASIS_TARGET.cTFRGBA32);
  expect(mtrace.takeFaults()).toHaveLength(logs);
});

test('a file counts as a texture only at its stated length, and a damaged one names the failed step', async () => {
  const file = fixture('opaque');
  // The header is 77 bytes long, so the second file has no data after it, and the third is one
  // byte longer than it states.
  const lengths = [file, file.subarray(0, 77), Uint8Array.of(...file, 0)];
  expect(lengths.map(mbasis.validHeader)).toEqual([true, false, false]);
  // Filling from byte 12 spares the signature and the length stored at bytes 8 to 11, so the
  // header still passes and the transcoder is what finds the damage.
  expect(await open(file.fill(0xff, 12))).toMatchObject({
    error: 'startTranscoding',
    record: { _data: null, width: 0 },
  });
});

test('the transcoder is downloaded for the first texture, once, and again after a failure', async () => {
  const working = engine.assets.read;
  mbasis.initBasis(() => {});
  // Initialising must start no download by itself.
  expect(engine.assets.counts.loading).toBe(0);
  engine.assets.read = () => Promise.reject(new Error('offline'));
  expect(await open(fixture('alpha'))).toEqual({ error: expect.any(Error), record: null });
  expect(mtrace.takeFaults().join()).toContain('basis transcode error!!!');

  // The failed load cleared the stored promise, so the next texture starts a new one. The two
  // opened together share it and the third reuses it, which leaves one wasm address. The offline
  // attempts were not recorded, since they used another reader.
  engine.assets.read = working;
  const answers = await Promise.all([open(fixture('alpha')), open(fixture('opaque'))]);
  answers.push(await open(fixture('alpha')));
  expect(answers.map(({ error }) => error)).toEqual([null, null, null]);
  expect(downloads.filter(url => url.endsWith('.wasm'))).toHaveLength(1);
});
