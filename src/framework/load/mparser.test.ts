import { afterEach, expect, test, vi } from 'vitest';
import { AssetManager, type Bundle, engine, Frame, JsonAsset, TextureAsset } from '#src/engine';
import { mtrace } from '#src/framework';
import { type BasisFile, type BasisRecord, BASIS_TARGET, mbasis } from '#src/framework/load/mbasis';
import { mparser } from '#src/framework/load/mparser';

const parsers = { ...engine.assets.parsers };
afterEach(() => {
  engine.assets.parsers = { ...parsers };
  mbasis.openFile = mbasis.toWorker = null;
  for (const family of Object.keys(mbasis.support)) mbasis.support[family as 'astc'] = false;
  vi.restoreAllMocks();
});

/** What a call answers at once. */
function parse(bytes: number[] | Uint8Array, ext = '.json') {
  const answers: [unknown, unknown][] = [];
  mparser.parseByData('key', new Uint8Array(bytes), ext, null, new Uint8Array(bytes), {}, (error, result) =>
    answers.push([error, result]),
  );
  expect(answers).toHaveLength(1);
  return { error: answers[0]![0], result: answers[0]![1] };
}

const HEAD = [0x9a, 0x4a, 0x48, 0x4a, 0x0e, 0xc3];

test('a packed JSON file opens: only its last six bytes are masked', () => {
  // {"tea":1} with 'ea":1}' masked byte by byte: 65^9a 61^4a 22^48 3a^4a 31^0e 7d^c3
  const packed = [...HEAD, 9, 0, 0, 0, 0x7b, 0x22, 0x74, 0xff, 0x2b, 0x6a, 0x70, 0x3f, 0xbe];
  expect(parse(packed)).toEqual({ error: null, result: { tea: 1 } });
  // A body of six bytes is masked whole, and the header not at all: [1234] is 5b^9a 31^4a 32^48 33^4a 34^0e 5d^c3
  expect(parse([...HEAD, 6, 0, 0, 0, 0xc1, 0x7b, 0x7a, 0x79, 0x3a, 0x9e])).toEqual({ error: null, result: [1234] });
});

test.each([
  ['an empty body', [...HEAD, 0, 0, 0, 0]],
  ['a length that is one too small', [...HEAD, 8, 0, 0, 0, 0x7b, 0x22, 0x74, 0xff, 0x2b, 0x6a, 0x70, 0x3f, 0xbe]],
  // [1] ends in 5b^4a 31^0e 5d^c3; the mask also turned the length's upper bytes into 9a 4a 48.
  ['a body so short that the mask hid its length', [...HEAD, 3, 0x9a, 0x4a, 0x48, 0x11, 0x3f, 0x9e]],
])('%s is read as plain JSON, and fails', (_name, bytes) => {
  const said = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(parse(bytes)).toEqual({ error: expect.any(Error), result: null });
  expect(said.mock.calls[0]![0]).toBe('json error!!!');
});

test('plain files are what their extension says', () => {
  expect(parse(new TextEncoder().encode('{"茶":2}')).result).toEqual({ 茶: 2 });
  expect(parse([1, 2, 3], '.png').result).toBeInstanceOf(Blob);
  expect(parse([1, 2, 3], '.dat').error).toBeInstanceOf(Error);
  expect(mtrace.takeFaults().join()).toContain('parse not support data!!!');
});

/** A packed texture of a transcoder that knows the given sizes, and notes what it is asked. */
function texture(origWidth: number, origHeight: number, alphaFlag = true) {
  const seen = { target: -1, opened: new Uint8Array(), calls: [] as string[] };
  const bytes = new Uint8Array(77 + 8);
  bytes.set(mbasis.head);
  bytes[8] = 8;
  const SIZE: Record<number, number> = { [BASIS_TARGET.cTFRGBA32]: 4, [BASIS_TARGET.cTFRGB565]: 2 };
  mbasis.openFile = file => {
    seen.opened = file.slice();
    return {
      getImageDesc: () => ({ origWidth, origHeight, alphaFlag }),
      startTranscoding: () => true,
      getImageTranscodedSizeInBytes: (_image, _level, target) =>
        ((origWidth + 3) & ~3) * ((origHeight + 3) & ~3) * (SIZE[target] ?? 1),
      transcodeImage: (_out, _image, _level, target) => ((seen.target = target), true),
      close: () => seen.calls.push('close'),
      delete: () => seen.calls.push('delete'),
    } satisfies BasisFile;
  };
  return { bytes, seen };
}

test.each([
  { size: [30, 30], alpha: true, on: [], target: 'cTFRGBA32', to: [32, 32], bytes: 4096, logs: 0 },
  { size: [30, 30], alpha: false, on: [], target: 'cTFRGB565', to: [32, 32], bytes: 2048, logs: 0 },
  {
    size: [257, 100],
    alpha: true,
    on: ['astc', 's3tc'],
    target: 'cTFASTC_4x4_RGBA',
    to: [260, 100],
    bytes: 26000,
    logs: 0,
  },
  { size: [64, 64], alpha: false, on: ['s3tc', 'etc1'], target: 'cTFBC1_RGB', to: [64, 64], bytes: 4096, logs: 0 },
  { size: [64, 64], alpha: true, on: ['etc1'], target: 'cTFETC1_RGB', to: [64, 64], bytes: 4096, logs: 0 },
  { size: [64, 32], alpha: true, on: ['pvrtc'], target: 'cTFPVRTC1_4_RGBA', to: [64, 32], bytes: 2048, logs: 1 },
  { size: [60, 60], alpha: true, on: ['pvrtc'], target: 'cTFPVRTC1_4_RGBA', to: [60, 60], bytes: 3600, logs: 1 },
  { size: [60, 64], alpha: true, on: ['pvrtc'], target: 'cTFPVRTC1_4_RGBA', to: [60, 64], bytes: 3840, logs: 2 },
])('a packed texture of $size with $on becomes $target', ({ size, alpha, on, target, to, bytes, logs }) => {
  for (const family of on) mbasis.support[family as 'astc'] = true;
  const file = texture(size[0]!, size[1]!, alpha);
  const { error, result } = parse(file.bytes, '.png');
  const record = result as BasisRecord;
  expect([error, record.width, record.height, record._data?.length]).toEqual([null, ...to, bytes]);
  expect(file.seen.target).toBe(BASIS_TARGET[target as 'cTFRGBA32']);
  expect(file.seen.calls).toEqual(['close', 'delete']);
  expect([...file.seen.opened.subarray(-6)]).toEqual([...mbasis.head]); // zeros, unmasked
  expect(mtrace.takeFaults()).toHaveLength(logs);
});

test('a packed texture fails by name where no transcoder is, or where the worker fails', () => {
  const { bytes } = texture(4, 4);
  mbasis.openFile = null;
  expect(parse(bytes, '.png')).toMatchObject({ error: 'startTranscoding', result: { _data: null, width: 0 } });
  expect(mbasis.validHeader(bytes.subarray(0, 77))).toBe(false);

  const posted: { id: number }[] = [];
  mbasis.toWorker = message => posted.push(message);
  const answers: unknown[] = [];
  for (let i = 0; i < 2; i++) mbasis.parse(bytes, {}, error => answers.push(error));
  mbasis.onWorkerAnswer(posted[1]!.id, new Error('broken'), null);
  mbasis.onWorkerAnswer(posted[0]!.id, null, { _err: null } as BasisRecord);
  expect(answers).toEqual(['transcodeImage', null]);
  expect(mtrace.takeFaults().join()).toContain('basis transcode error!!!');
});

test('the asset manager opens packed files, once for all who ask', () => {
  mparser.initParse();
  const frame = new Frame();
  const assets = new AssetManager(frame.service);
  assets.parsers = {
    ...engine.assets.parsers,
    '.png': (file, url, done) => mparser.parseByData(url, file, '.png', null, file, {}, done as never),
  };
  const packed = [...HEAD, 6, 0, 0, 0, 0xc1, 0x7b, 0x7a, 0x79, 0x3a, 0x9e];
  const list = { assets: { a: [{ type: 'json', file: 'a.json' }], b: [{ type: 'texture', file: 'b.png' }] } };
  const files: Record<string, Uint8Array> = {
    'assets/X/bundle.json': new TextEncoder().encode(JSON.stringify(list)),
    'assets/X/a.json': new Uint8Array(packed),
    'assets/X/b.png': texture(6, 6, false).bytes,
  };
  let reads = 0;
  assets.read = url => (reads++, files[url]!);
  const seen: unknown[] = [];
  assets.loadBundle('X', (_error, bundle) => {
    const { load } = bundle as Bundle;
    for (let i = 0; i < 2; i++) load.call(bundle, 'a', JsonAsset, (_e, asset) => seen.push((asset as JsonAsset).json));
    load.call(bundle, 'b', TextureAsset, (_e, asset) => seen.push((asset as TextureAsset).texture.width));
  });
  for (let i = 0; i < 5; i++) frame.step(0.016);
  expect([seen, reads]).toEqual([[[1234], [1234], 8], 3]);
  expect(seen[0]).toBe(seen[1]);
});
