/*
 * Builds a chain of three scripts, the last of which reads a table, plus one script that nobody
 * imports, and compares the versions after single changes. The real tables are read, so the test
 * has to run from the project's root.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, test, vi } from 'vitest';
import { versionOf } from './recipes.mjs';

test('a recipe file is drawn again after a change to what it imports or reads, and only then', () => {
  const versionWith = changes => {
    const files = {
      'recipe.mjs': "import { a } from './near.mjs';",
      'near.mjs': "export * from './far.mjs';",
      'far.mjs': "export const a = table('mail');",
      'other.mjs': '',
      ...changes,
    };
    // A new folder each time, because `versionOf` remembers scripts by path. The version depends
    // on contents alone, so different folders can still give equal ones.
    const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'recipes-'));
    for (const [name, text] of Object.entries(files)) fs.writeFileSync(path.join(folder, name), text);
    const version = versionOf(path.join(folder, 'recipe.mjs'));
    fs.rmSync(folder, { recursive: true });
    return version;
  };
  const withTable = name => {
    const read = fs.readFileSync;
    // Pretends that one table is empty and passes every other read on to the real function, which
    // was saved before the spy replaced it.
    const changed = (file, ...rest) => (`${file}`.endsWith(`/${name}.json`) ? '[]' : read(file, ...rest));
    const spy = vi.spyOn(fs, 'readFileSync').mockImplementation(changed);
    const version = versionWith({});
    spy.mockRestore();
    return version;
  };
  const first = versionWith({});
  expect(versionWith({ 'other.mjs': '1' })).toBe(first);
  expect(withTable('item')).toBe(first);
  expect(versionWith({ 'far.mjs': "export const a = table('mail')[0];" })).not.toBe(first);
  expect(withTable('mail')).not.toBe(first);
});
