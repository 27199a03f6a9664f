/*
 * Checks that a named store survives a restart and copes with damaged text. Scrambling is on for
 * each test, and the device store, its cache and the table of open stores are emptied afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { localStore } from '#src/engine';
import { LocalStorage, mcrypto, mstorage, mtrace } from '#src/framework';

beforeEach(() => mstorage.init());
afterEach(() => {
  mstorage.clear();
  // The first test leaves its second store open; the next 'g' would otherwise be taken for a
  // replacement.
  LocalStorage.emptyExistName();
});

test('a store outlives the run, and lies scrambled on the device', () => {
  const store = new LocalStorage('g');
  store.setItem('Acount', '阿盏');
  store.setItem('n', 5);
  store.setItem('flag', true);
  store.removeItem('n');
  const stored = localStore.current.getItem(mcrypto.customEncrypt('g'))!;
  expect(stored).toMatch(/^\d+(_\d+)+$/);
  expect(JSON.parse(mcrypto.customDecrypt(stored))).toEqual({ Acount: '阿盏', n: null, flag: true });
  store.destroy();
  // With the cache gone, the second store has to read and decrypt the device's text.
  mstorage.forget();
  const again = new LocalStorage('g');
  expect(again.getItem('Acount')).toBe('阿盏');
  expect(again.getItem('n', 7)).toBe(7);
  // The stored value is `true`, but `getItem` hands out only numbers and texts.
  expect(again.getItem('flag', 'no')).toBe('no');
});

test('a broken text starts an empty store and is overwritten', () => {
  mstorage.setItem('g', '{broken');
  const store = new LocalStorage('g');
  expect(mtrace.takeFaults().join()).toContain('not JSON');
  store.setItem('a', 1);
  expect(mstorage.getItem('g')).toBe('{"a":1}');
});
