import { expect, test } from 'vitest';
import { parseJson } from './readJson.mjs';

test.each([
  ['a comma forgotten', '[\n{"id":1}\n{"id":2}\n]', 3],
  ['a bracket forgotten', '[\n{"id":1}', 2],
])('%s is told with file and line', (_, text, line) => {
  expect(() => parseJson('tables/task.json', text)).toThrow(`tables/task.json:${line}: `);
});
