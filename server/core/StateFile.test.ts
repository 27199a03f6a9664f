import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { StateFile } from '#server/core/StateFile';

test('a damaged row comes back from the copy, what was removed does not, and any name will do', () => {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'rows-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true }));
  const file = new StateFile(path.join(folder, 'state.json'));
  const save = (byName: object) => file.write([{ place: ['accounts'], value: { byName }, isSplit: true }]);
  const names = { ['__proto__']: { age: 1 }, 老客: { age: 2 } };
  save({ ...names, 新客: { age: 3 } });
  // Of a day before the last copy, with somebody who left in between.
  fs.writeFileSync(`${file.file}.2020-01-01`, '["accounts","byName","旧客"]\t{"age":4}\n\n');
  save(names);
  fs.writeFileSync(file.file, fs.readFileSync(file.file, 'utf8').replace('{"age":2}', '{"age'));
  const { state, damaged } = file.read();
  expect(JSON.stringify(state)).toBe(JSON.stringify({ accounts: { byName: names } }));
  expect(damaged).toEqual(['["accounts","byName","老客"]']);
});

test.each([
  ['a field’s name', '"age":2', '"aje":2'],
  ['a digit', '"age":2', '"age":7'],
  ['its own name', '"老客"]', '"老容"]'],
])('a row with a wrong letter in %s comes from the save before', (_, right, wrong) => {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'rows-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true }));
  const file = new StateFile(path.join(folder, 'state.json'));
  const save = (byName: object) => file.write([{ place: ['accounts'], value: { byName }, isSplit: true }]);
  save({ 老客: { age: 1 } });
  save({ 老客: { age: 2 } });
  const [first, last] = fs.readFileSync(file.file, 'utf8').split('\n\n');
  fs.writeFileSync(file.file, `${first}\n\n${last!.replace(right, wrong)}\n\n`);
  expect(file.read()).toEqual({ state: { accounts: { byName: { 老客: { age: 1 } } } }, damaged: [expect.anything()] });
});

test('a file that has lost its last, empty line is read all the same, and says so', () => {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'rows-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true }));
  const file = new StateFile(path.join(folder, 'state.json'));
  fs.writeFileSync(file.file, '["accounts","byName","老客"]\t{"age":2}\n');
  expect(file.read()).toEqual({ state: { accounts: { byName: { 老客: { age: 2 } } } }, damaged: ['1 lines'] });
});
