/*
 * Runs StateFile against real files in a temporary folder and reads back what it has saved. The
 * tests save, then damage, replace or block files by hand, and check what read gives, what it
 * reports as damaged and which copies are left. A new StateFile on the same path stands for a
 * restarted server, which knows nothing of earlier saves. Where a test moves the clock, it fakes
 * Date alone: copies are named by the time, and a new day calls for the whole file to be written
 * anew.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { crc32 } from 'node:zlib';
import { expect, onTestFinished, test, vi } from 'vitest';
import { StateFile } from '#server/core/StateFile';

/**
 * The file itself doesn't exist yet, so the first write makes it whole, with a copy beside it.
 * Call this only inside a running test, as the folder's removal is tied to its end.
 */
function newPath(): string {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'rows-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true }));
  return path.join(folder, 'state.json');
}

/** Takes every row of the copies that it may. */
const open = (state: string) => new StateFile(state, { shape: 'any', stays: () => true, upgrade: old => old });

test('a damaged row comes back from the copy, what was removed does not, and any name will do', () => {
  const file = new StateFile(newPath());
  const save = (byName: object) => file.write([{ place: ['accounts'], value: { byName }, isSplit: true }]);
  // In brackets the name becomes a key of its own; a plain __proto__ in a literal would set the
  // prototype instead.
  const names = { ['__proto__']: { age: 1 }, 老客: { age: 2 } };
  save({ ...names, 新客: { age: 3 } });
  // Of a day before the last copy, with somebody who left in between.
  fs.writeFileSync(`${file.file}.2020-01-01`, '["accounts","byName","旧客"]\t{"age":4}\n\n');
  save(names);
  // The second save appended only the removal of 新客, so this text occurs just once. The row's name
  // still passes its checksum, so read knows which row to look for, and today's copy has it with
  // age 2.
  fs.writeFileSync(file.file, fs.readFileSync(file.file, 'utf8').replace('{"age":2}', '{"age'));
  const { state, damaged } = file.read();
  expect(JSON.stringify(state)).toBe(JSON.stringify({ accounts: { byName: names } }));
  expect(damaged).toEqual(['["accounts","byName","老客"]']);
});

test.each([
  ['a wrong letter in a field’s name', (row: string) => row.replace('"age":2', '"aje":2')],
  ['a wrong digit', (row: string) => row.replace('"age":2', '"age":7')],
  ['a wrong letter in its own name', (row: string) => row.replace('"老客"]', '"老容"]')],
  ['another’s value', (row: string, other: string) => mixed(row, other)],
])('a row with %s comes from the save before', (_, damage) => {
  const file = new StateFile(newPath());
  const save = (byName: object) => file.write([{ place: ['accounts'], value: { byName }, isSplit: true }]);
  save({ 老客: { age: 1 }, 新客: { age: 3 } });
  save({ 老客: { age: 2 }, 新客: { age: 4 } });
  // The frame of accounts is the same in both saves, so the second holds just the two changed
  // rows.
  const [first, last] = fs.readFileSync(file.file, 'utf8').split('\n\n');
  const [row, other] = last!.split('\n');
  fs.writeFileSync(file.file, `${first}\n\n${damage(row!, other!)}\n${other}\n\n`);
  // Where the value fails its checksum, damaged has the row's place; where the name does, it has a
  // count of lines, as the place can't be known. Both ways age 1 from the first save is the latest
  // that counts.
  expect(file.read()).toEqual({
    state: { accounts: { byName: { 老客: { age: 1 }, 新客: { age: 4 } } } },
    damaged: [expect.anything()],
  });
});

/** With the value and its checksum from the other row. */
function mixed(row: string, other: string): string {
  // The place still passes its own checksum. Only the one over place and value together shows that
  // the value belongs to another row.
  const [[place, , placeCheck], [, value, , check]] = [row.split('\t'), other.split('\t')];
  return [place, value, placeCheck, check].join('\t');
}

test('an old world that was brought back gets nothing from the later one, and leaves its copies alone', () => {
  const state = newPath();
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const save = (file: StateFile, age: number) => {
    // Two saves at the same moment would give their copies one name, and the order of copies is
    // that of their names.
    vi.setSystemTime(Date.now() + 1000);
    file.write([{ place: ['host'], value: { age } }]);
  };
  save(new StateFile(state), 1);
  fs.rmSync(state);
  const later = new StateFile(state);
  // Without a state file there is no copy to go by, so all of them are set aside.
  const [copy] = later.setAside();
  save(later, 2);
  const saved = fs.readFileSync(later.copies()[0]!, 'utf8');
  // The first row still names the first save's copy, so the later copy is set aside. The row's
  // checksum isn't renewed, so age 7 counts only where no sound version is left: with the later
  // copy in place, read would give 2.
  fs.writeFileSync(state, fs.readFileSync(copy!, 'utf8').replace('"age":1', '"age":7'));
  const old = new StateFile(state);
  const [kept] = old.setAside();
  expect(old.read().state).toEqual({ host: { age: 7 } });
  save(old, 3);
  expect(fs.readFileSync(kept!, 'utf8')).toBe(saved);
  expect(new StateFile(state).read().state).toEqual({ host: { age: 3 } });
});

test('an old copy that was brought back gets nothing from those of later days', () => {
  const state = newPath();
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const file = open(state);
  file.write([{ place: ['host'], value: { age: 1 } }]);
  const [copy] = file.copies();
  vi.setSystemTime(Date.now() + 86_400_000);
  file.write([{ place: ['guest'], value: { age: 2 } }]);
  expect(file.copies()).toHaveLength(2);
  fs.copyFileSync(copy!, state);
  // The file brought back names the first day's copy, and the second day's sorts after it. Left
  // there, that copy would add the guest, since open lets read take rows that the file lacks.
  open(state).setAside();
  expect(open(state).read()).toEqual({ state: { host: { age: 1 } }, damaged: [] });
});

test('two worlds that an earlier server kept on one day stay apart', () => {
  const state = newPath();
  const check = (text: string) => crc32(text).toString(36);
  const save = (copy: string, name: string) => {
    // Written by hand, because write now names copies by the full time. Without the right checksum
    // this row would not be believed, and the copy whose name sorts last would be taken for the
    // file's own.
    const row = `["copy"]\t"${copy}"\t${check('["copy"]')}\t${check(`["copy"]"${copy}"`)}`;
    for (const file of [state, state + copy]) fs.writeFileSync(file, `${row}\n["${name}"]\t{}\n\n`);
  };
  save('.2026-12-28', 'host');
  save('.world-2.2026-12-28', 'guest');
  const [lost] = open(state).setAside();
  expect(open(state).read()).toEqual({ state: { guest: {} }, damaged: [] });
  fs.copyFileSync(lost!, state);
  open(state).setAside();
  expect(open(state).read()).toEqual({ state: { host: {} }, damaged: [] });
});

test('a file that has lost its last, empty line is read all the same, and says so', () => {
  const file = new StateFile(newPath());
  fs.writeFileSync(file.file, '["accounts","byName","老客"]\t{"age":2}\n');
  expect(file.read()).toEqual({ state: { accounts: { byName: { 老客: { age: 2 } } } }, damaged: ['1 line'] });
});

test('where there is no room to write the file anew, changes are appended, until a later day has room', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const file = new StateFile(newPath());
  const save = (age: number) => {
    file.write([{ place: ['host'], value: { age } }]);
    expect(new StateFile(file.file).read()).toEqual({ state: { host: { age } }, damaged: [] });
  };
  save(1);
  const obstacle = `${file.file}.tmp`;
  // A folder in the place of the temporary file makes the whole write fail, while appending to the
  // state file still works.
  fs.mkdirSync(obstacle);
  vi.setSystemTime(Date.now() + 86_400_000);
  // The new day calls for a whole file. Once that fails, the day counts as done, so the next save
  // appends without another try.
  save(2);
  save(3);
  expect(file.copies()).toHaveLength(1);
  fs.rmdirSync(obstacle);
  vi.setSystemTime(Date.now() + 86_400_000);
  save(4);
  expect(file.copies()).toHaveLength(2);
});

test('a save counts though there is no room for the copy of the day', () => {
  const file = new StateFile(newPath());
  const copying = vi.spyOn(fs, 'copyFileSync').mockImplementation(() => {
    throw new Error('no room');
  });
  onTestFinished(() => copying.mockRestore());
  // The file is in place before the copy fails, and no change is left over, so write doesn't throw
  // and the next save can append.
  file.write([{ place: ['host'], value: { age: 1 } }]);
  file.write([{ place: ['host'], value: { age: 2 } }]);
  expect(new StateFile(file.file).read()).toEqual({ state: { host: { age: 2 } }, damaged: [] });
});

test('a server that starts without that room appends only what the file lacks', () => {
  const { file: state } = new StateFile(newPath());
  const save = (byName: object) =>
    new StateFile(state).write([{ place: ['accounts'], value: { byName }, isSplit: true }]);
  save({ 阿盏: { age: 1 }, 老客: { age: 2 }, 旧客: { age: 3 } });
  const old = fs.readFileSync(state, 'utf8');
  fs.mkdirSync(`${state}.tmp`);
  const byName = { 阿盏: { age: 1 }, 老客: { age: 4 }, 新客: { age: 5 } };
  // A new StateFile takes all rows for changes. It drops those that the file has already, such as
  // 阿盏, and appends 老客, 新客 and the removal of 旧客.
  save(byName);
  expect(new StateFile(state).read()).toEqual({ state: { accounts: { byName } }, damaged: [] });
  expect(fs.readFileSync(state, 'utf8').replace(old, '')).not.toContain('阿盏');
  // An interrupted save must not count with the next one.
  fs.appendFileSync(state, '["accounts","byName","阿盏"]\t{"age":9}\n');
  expect(() => save(byName)).toThrow();
});

test('when the clock is set back, the copies stay until there are enough new ones', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const file = new StateFile(newPath());
  const copiesOn = (day: string) => {
    // A date alone means midnight UTC, hence the fixed ending that is cut off below.
    vi.setSystemTime(day);
    file.write([{ place: ['host'], value: { day } }]);
    return file.copies().map(copy => copy.slice(file.file.length + 1, -'T00-00-00-000Z'.length));
  };
  for (const day of ['2026-12-27', '2026-12-28', '2026-12-29']) copiesOn(day);
  expect(copiesOn('2026-11-29')).toEqual(['2026-12-29', '2026-12-28', '2026-11-29']);
  // Two copies stay beside the new one, those of earlier days first: 11-29, then 12-29 as the
  // latest of the later days, so 12-28 goes. On 12-01 two earlier ones are there, and 12-29 goes
  // too.
  expect(copiesOn('2026-11-30')).toEqual(['2026-12-29', '2026-11-30', '2026-11-29']);
  expect(copiesOn('2026-12-01')).toEqual(['2026-12-01', '2026-11-30', '2026-11-29']);
});
