/*
 * Checks that a map with numeric keys comes back equal after `map2Object`, JSON text and
 * `str2Map`.
 */
import { expect, test } from 'vitest';
import { mjson } from '#src/framework/utils/mjson';

test('numbered maps survive being saved as JSON', () => {
  const seen = new Map([
    [3, 'tea'],
    [12, 'wine'],
  ]);
  const plain = mjson.map2Object(seen);
  expect('constructor' in plain).toBe(false);
  expect(mjson.str2Map(JSON.parse(JSON.stringify(plain)))).toEqual(seen);
});
