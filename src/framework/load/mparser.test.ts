/*
 * Feeds hand-made bytes to the parser and checks that packed JSON is recognised by its content,
 * that damaged packing falls back to plain JSON, and that other files go by their extension. The
 * last test runs the registered parsers through a separate asset manager with its own frames.
 * Registration writes into the engine's shared parser table, which is therefore put back after
 * each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { AssetManager, engine, Frame, JsonAsset } from '#src/engine';
import { mtrace } from '#src/framework';
import { mparser } from '#src/framework/load/mparser';

const parsers = { ...engine.assets.parsers };
afterEach(() => {
  // A fresh copy is assigned each time, so that a later `initParse` cannot write into the saved
  // table.
  engine.assets.parsers = { ...parsers };
  vi.restoreAllMocks();
});

/** What a call answers at once. */
function parse(bytes: number[] | Uint8Array, ext = '.json') {
  const answers: [unknown, unknown][] = [];
  // Unmasking changes the data in place, so the parser gets its own copies and the caller's bytes
  // stay as they were.
  mparser.parseByData('key', new Uint8Array(bytes), ext, null, new Uint8Array(bytes), {}, (error, result) =>
    answers.push([error, result]),
  );
  // Holds the parser to exactly one answer, given before the call returns.
  expect(answers).toHaveLength(1);
  return { error: answers[0]![0], result: answers[0]![1] };
}

/**
 * The signature that opens a packed file is also the mask for its last six bytes. In the samples,
 * four bytes of body length follow it, lowest byte first, so the body starts at offset 10.
 */
const HEAD = [0x9a, 0x4a, 0x48, 0x4a, 0x0e, 0xc3];

test('a packed JSON file opens: only its last six bytes are masked', () => {
  // {"tea":1} with 'ea":1}' masked byte by byte: 65^9a 61^4a 22^48 3a^4a 31^0e 7d^c3
  const packed = [...HEAD, 9, 0, 0, 0, 0x7b, 0x22, 0x74, 0xff, 0x2b, 0x6a, 0x70, 0x3f, 0xbe];
  // The file has 19 bytes, so unmasking starts at 19 - 6 = 13 and leaves the body's first three
  // bytes, `{"t`, alone.
  expect(parse(packed)).toEqual({ error: null, result: { tea: 1 } });
  // A body of six bytes is masked whole, and the header not at all: [1234] is 5b^9a 31^4a 32^48 33^4a 34^0e 5d^c3
  expect(parse([...HEAD, 6, 0, 0, 0, 0xc1, 0x7b, 0x7a, 0x79, 0x3a, 0x9e])).toEqual({ error: null, result: [1234] });
});

// A header counts only if its length fits the body. Otherwise the extension decides, and the whole
// file, signature included, goes to the JSON reader, which cannot parse it.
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
  // Neither signature matches, so the extension is what lets these bytes through unchanged; the
  // same bytes as `.dat` are refused.
  expect(parse([1, 2, 3], '.png').result).toEqual(new Uint8Array([1, 2, 3])); // for the platform's own decoder
  expect(parse([1, 2, 3], '.dat').error).toBeInstanceOf(Error);
  expect(mtrace.takeFaults().join()).toContain('parse not support data!!!');
});

test('the asset manager opens packed files, once for all who ask', () => {
  mparser.initParse();
  const frame = new Frame();
  const assets = new AssetManager(frame.service);
  assets.parsers = engine.assets.parsers;
  const packed = [...HEAD, 6, 0, 0, 0, 0xc1, 0x7b, 0x7a, 0x79, 0x3a, 0x9e];
  const list = { assets: { a: [{ type: 'json', file: 'a.json' }] } };
  const files: Record<string, Uint8Array> = {
    'assets/X/bundle.json': new TextEncoder().encode(JSON.stringify(list)),
    'assets/X/a.json': new Uint8Array(packed),
  };
  let reads = 0;
  assets.read = url => (reads++, files[url]!);
  const seen: unknown[] = [];
  assets.loadBundle('X', (_error, bundle) => {
    // Both requests are made in the same callback, before either result has been used.
    for (let i = 0; i < 2; i++) bundle!.load('a', JsonAsset, (_e, asset) => seen.push(asset!.json));
  });
  for (let i = 0; i < 5; i++) frame.step(0.016);
  // The two reads are the bundle's list and `a.json`, so the second request caused no read of its
  // own.
  expect([seen, reads]).toEqual([[[1234], [1234]], 2]);
  // Both assets hold the very same object, so a change made through one would show in the other.
  expect(seen[0]).toBe(seen[1]);
});
