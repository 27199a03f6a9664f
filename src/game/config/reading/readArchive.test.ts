/*
 * Feeds archives built in memory to readArchive and checks the answer, the number of frames and
 * what is filled. Good archives are masked, cut or given false sizes to cover refusals; two tests
 * cover the batches in plain script and with a native unpacker, and the last loads the real
 * configuration. The simulated world has to be run for later batches to happen, as they hang on a
 * timer.
 */
import { unzipSync, zipSync } from 'fflate';
import { afterAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { mjson, mtrace } from '#src/framework';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { GameCfg } from '#src/game/config/GameCfg';
import { decodeCfgZipBuffer, readArchive } from '#src/game/config/reading/readArchive';
import { NativeStandIn } from '#test/standIns/NativeStandIn';
import { World } from '#test/world';

/**
 * One world serves all tests, while the tables are static state and must be forgotten before each
 * test, or one test's tables would still be there in the next.
 */
const world = new World();
const FRAME = 1 / 30;
beforeEach(() => GameCfg.forget());
afterAll(() => world.close());

const zip = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, Buffer.from(text)])));
/**
 * Builds what readArchive expects of a masked file: the signature, the length as a little-endian
 * 32-bit number, then the XORed bytes. The slice matters because the XOR works in place and `good`
 * is shared. Passing another `length` makes a header that lies.
 */
const masked = (bytes: Uint8Array, length = bytes.length) => {
  const header = new Uint8Array(mjson.headTotLen);
  header.set(mjson.head);
  new DataView(header.buffer).setUint32(mjson.head.length, length, true);
  return new Uint8Array([...header, ...decodeCfgZipBuffer(0, bytes.slice())]);
};
/** Writes a number into the archive's last list, where an entry says how large it will be. */
const claiming = (size: number, bytes: Uint8Array) => {
  // The byte offset is needed because the array may be a window into a larger buffer.
  const view = new DataView(bytes.buffer, bytes.byteOffset);
  // A ZIP without a comment ends in a 22-byte record whose offset of the central directory starts
  // 6 bytes before the end. The uncompressed size stands 24 bytes into the directory's first
  // entry, so this changes the first entry only.
  view.setUint32(view.getUint32(bytes.length - 6, true) + 24, size, true);
  return bytes;
};

/** Frames until an answer comes. */
async function read(bytes: Uint8Array): Promise<{ answer: string; frames: number }> {
  // A list, not a flag: if both callbacks were called at once, the joined answer would be
  // 'read,refused' and match neither expectation.
  const answers: string[] = [];
  readArchive(
    bytes,
    () => answers.push('read'),
    () => answers.push('refused'),
  );
  let frames = 0;
  // The loop gives up after 200 frames with an empty answer, so a reader that never answers fails
  // the test instead of hanging it.
  for (; !answers.length && frames < 200; frames++) await world.run(FRAME);
  return { answer: answers.join(), frames };
}

/**
 * Shared by the cases below, hence the slices wherever its bytes would be overwritten.
 */
const good = zip({ 'item.json': '[{"ItemID":1}]' });
// The last two cases unpack well and fail later: one in JSON.parse, after a good table has already
// been read, the other in formatTable, which wants a list of rows.
it.each([
  ['no bytes', new Uint8Array()],
  ['noise', new Uint8Array(500).fill(7)],
  ['a wrong signature', masked(good).fill(0, 0, 3)],
  ['a wrong length', masked(good, good.length - 1)],
  ['half a file', good.subarray(0, good.length >> 1)],
  ['an empty archive', zip({})],
  ['an entry of two gigabytes', claiming(2 ** 31, good.slice())],
  ['an entry shorter than it says', claiming(9999, good.slice())],
  ['an entry longer than it says', claiming(5, good.slice())],
  ['a table that is no JSON', zip({ 'item.json': '[{"ItemID":1}]', 'mail.json': '<html>' })],
  ['a table without rows', zip({ 'item.json': '{"code":500}' })],
])('refuses %s and fills nothing', async (_, bytes) => {
  expect((await read(bytes)).answer).toBe('refused');
  expect(mtrace.faults).toHaveLength(1);
  // The list holds the flag and then the names of all filled tables, so [false] means not
  // initialised and nothing filled.
  expect([GameCfg.isAllInited, ...Object.keys(GameCfg.allCfgs)]).toEqual([false]);
});

it.each([
  ['plain', (bytes: Uint8Array) => bytes],
  ['masked', masked],
])('reads a %s archive, five tables a frame, and leaves its bytes as they were', async (_, pack) => {
  // These eleven and `globalid` make twelve tables, read in batches of 5, 5 and 2. The '.v2' in
  // the file names shows that a table is named by what stands before the first dot.
  const names = [
    'item',
    'itemdesc',
    'itemsource',
    'role',
    'mail',
    'shop',
    'task',
    'travel',
    'maze',
    'mission',
    'cartoon',
  ];
  const bytes = pack(
    zip({
      ...Object.fromEntries(names.map(name => [`${name}.v2.json`, '[]'])),
      'globalid.json': '[{"ID":1,"Value":"a,2"}]',
    }),
  );
  // A copy to compare with, since unmasking in place would change the caller's bytes.
  const before = bytes.slice();
  // The first batch is read once the archive is open; the frame after it only arms the timer.
  expect(await read(bytes)).toEqual({ answer: 'read', frames: 1 + 2 });
  expect(bytes).toEqual(before);
  // The text 'a,2' has become a list with a number, so the table's rule was applied on the way.
  expect(GameCfg.getCfgByNameAndKey('globalid', 'ID', '1')?.Value).toEqual(['a', 2]);
});

it('lets a native host unpack: five entries during the call, the rest in a later frame', async () => {
  const calls: string[] = [];
  // Offers the three calls that readArchive makes of a host and notes their order.
  class UnzipExtend {
    private entries: [string, Uint8Array][] = [];
    unzipBuffer(bytes: Uint8Array) {
      this.entries = Object.entries(unzipSync(bytes));
      return this.entries.length;
    }
    getNextZipFile() {
      const [fileName, content] = this.entries.shift()!;
      calls.push(fileName);
      return { fileName, fileContent: new TextDecoder().decode(content) };
    }
    unzipClose() {
      calls.push('close');
    }
  }
  // Both are needed: readArchive uses the host's class only if `mapp.bridge` is set as well.
  const host = new NativeStandIn('android');
  vi.stubGlobal('UnzipExtend', UnzipExtend);
  // Runs even if an expectation fails, so that later tests do not unpack through this class.
  onTestFinished(() => {
    host.close();
    vi.unstubAllGlobals();
  });
  const names = ['role', 'mail', 'shop', 'task', 'travel', 'maze'].map(name => `${name}.json`);
  const files = { ...Object.fromEntries(names.map(name => [name, '[]'])), 'item.json': '[{"ItemID":1}]' };
  // Not awaited yet: the first batch is read inside the call itself, so five names are noted
  // before any frame has run.
  const reading = read(masked(zip(files)));
  expect(calls).toEqual(names.slice(0, 5));
  expect((await reading).answer).toBe('read');
  // The remaining two of the seven entries come in the next batch, and the host is closed only
  // after the last.
  expect([calls, ItemCfg.getItemCfgById(1)?.ItemID]).toEqual([[...names, 'item.json', 'close'], 1]);
});

// Ids given as number and as text must lead to the same row object, as property names are text.
it('reads the whole world without a fault', async () => {
  await world.loadConfig();
  expect(world.faults).toEqual([]);
  expect(ItemCfg.getItemCfgById(3010001)).toBe(ItemCfg.getItemCfgById('3010001'));
  expect(ItemCfg.getItemCfgById(3010001)?.ItemName).toBe('铜币');
});
