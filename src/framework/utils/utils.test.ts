/*
 * Pins down exact results of the shared helpers for encoding, sorting, text, versions, copies and
 * time. Where one rule has several edge cases they stand in a table, and each row runs as a test
 * of its own.
 */
import { expect, test } from 'vitest';
import { marray, mcrypto, mfile, mobject, mstring, mtime, mtrace } from '#src/framework';

test('scrambled text is numbers joined by underscores and comes back whole', () => {
  // Key "AB": 'x' ^ 'A' ^ 'B', and since the code before is past the key's length, the same for every place.
  expect(mcrypto.customEncrypt('xy', 'AB')).toBe(`${0x78 ^ 0x41 ^ 0x42}_${0x79 ^ 0x41 ^ 0x42}`);
  // Covers Chinese, JSON, the separator itself and a character made of two code units.
  for (const text of ['人情簿_第1页', '{"a":null}', '_', '\ud83d\ude00'])
    expect(mcrypto.customDecrypt(mcrypto.customEncrypt(text))).toBe(text);
});

test('byte order, words and digests', () => {
  // The low byte comes first unless the flag asks otherwise.
  expect(mcrypto.int2Bytes(0x01020304)).toEqual([4, 3, 2, 1]);
  // Writing and reading with the same flag must also keep the sign.
  expect(mcrypto.bytes2Int(mcrypto.int2Bytes(-5, true), true)).toBe(-5);
  // The last argument comes out in front of the bytes of the text.
  expect(Array.from(mcrypto.word2ByteArray(mcrypto.getBytes('ab'), true, 7))).toEqual([7, 97, 98]);
  expect(mcrypto.getMD5String('abc')).toBe('900150983cd24fb0d6963f7d28e17f72');
  expect(marray.arrayBufferToBase64(new Uint8Array([97, 98, 99]))).toBe('YWJj');
});

test('lists sort in place by a path, and equal keys land where the scheme puts them', () => {
  const list = [3, 1, 3, 2].map((n, i) => ({ a: { n }, i }));
  // The upper bound is inclusive: with 3 left out, the 2 at the end would stay in its place.
  marray.quickSortBigWithP(list, 0, 3, ['a', 'n']);
  expect(list.map(x => x.a.n)).toEqual([3, 3, 2, 1]);
  marray.quickSortSmallWithP(list, 0, 3, ['a', 'n']);
  expect(list.map(x => x.a.n)).toEqual([1, 2, 3, 3]);
  // Sorting by a field that the objects lack throws nothing but leaves a report in the trace.
  marray.quickSortBigWithP([{ b: 1 }, { b: 2 }] as { b: number }[], 0, 1, 'c');
  expect(mtrace.takeFaults().join()).toContain('not find porperty');
  const items = [{ id: 1 }, { id: 1 }];
  // The text '1' matches the number 1, and one call takes just one of the two matching items out
  // of the array itself.
  expect(marray.delItemByProperty('id', '1', items)).toHaveLength(1);
  expect(items).toHaveLength(1);
});

test.each([
  ['{0}达到{1}级解锁', ['侠客', 9], '侠客达到9级解锁'],
  ['{0}{0}', ['a'], 'aa'],
  ['没有', [], '没有'],
])('%s filled', (template, values, result) => expect(mstring.replaceString(template, ...values)).toBe(result));

// In a plain replacement text `$&` would stand for the match and `$$` for a single dollar sign.
test('a value with signs that mean something to a replacement is put in as it stands', () =>
  expect(mstring.replaceWithFmt('%s入帮，%s', '%s', '$&$$')).toBe('$&$$入帮，$&$$'));

// The two Chinese characters already count 4, so the cut comes right after them; 'ab' counts 2 and
// stays whole.
test.each([
  ['侠客abc', 4, '侠客...'],
  ['ab', 5, 'ab'],
])('%s cut at %i', (text, n, result) => expect(mstring.cut(text, n)).toBe(result));

test('versions, names of files, copies', () => {
  // Fields compare as numbers; as text, '10' would come before '9'.
  expect(mstring.verCmp('1.0.10', '1.0.9')).toBeGreaterThan(0);
  expect(mstring.verCmp('1.0', '1.0.0')).toBe(0);
  // The path loses its folders and everything from the first dot on, while the bare name keeps its
  // ending.
  expect(mfile.getFileName('a/b/c.tar.gz')).toBe('c');
  expect(mfile.getFileName('c.png')).toBe('c.png');
  const source = { a: [1, { b: 2 }], f() {} };
  const copy = mobject.deepCopy(source);
  // Writing into the copy's nested array must not reach the source; functions are left out of the
  // copy.
  copy.a[0] = 9;
  expect(source.a[0]).toBe(1);
  expect('f' in copy).toBe(false);
});

// The largest unit of a pattern is not wrapped, so 172800 seconds read 48 hours and not 00. A
// leading unit of zero can drop out: 36000 seconds show no days.
test.each([
  [3725, mtime.EHMS, true, '01:02:05'],
  [3725, mtime.EHMS, false, '1:2:5'],
  [93784, mtime.ZDHMS, true, '01天02时03分04秒'],
  [36000, mtime.ZDH, true, '10小时'],
  [172800, mtime.EHMS, true, '48:00:00'],
])('%i seconds as %s', (seconds, pattern, pad, text) => expect(mtime.secFormat(seconds, pattern, pad)).toBe(text));

test('what begins is never told to begin too early', () => {
  const [second, hour] = [1000, 3_600_000];
  // From one hour on, time is rounded up to whole hours: 23.5 hours become one day, and 30.1
  // become 31, which is one day and 7 hours.
  expect([59 * 60 * second, hour, 4 * hour - second, 4 * hour, 23.5 * hour, 30.1 * hour].map(mtime.startsIn)).toEqual([
    '59分00秒',
    '01小时',
    '04小时',
    '04小时',
    '01天00小时',
    '01天07小时',
  ]);
});

test('dates and how long ago', () => {
  // Months count from 0 in a `Date`, so 2 is March.
  const d = new Date(2024, 2, 5, 9, 7, 3, 45);
  expect(mtime.formatDate(d, mtime.EYMDHMS)).toBe('2024-03-05 09:07:03');
  expect(mtime.formatDate(d, 'hh:MM:ss.S')).toBe('09:07:03.45');
  const minute = 60000;
  // A unit changes only past its limit: 60 minutes still read as minutes and 1440 as 24 hours. The
  // last value is ten days, yet the text stops at 7.
  expect([59000, 60 * minute, 61 * minute, 1440 * minute, 14400 * minute].map(mtime.diffMillSecDesc)).toEqual([
    '刚刚',
    '60分钟前',
    '1小时前',
    '24小时前',
    '7天前',
  ]);
  // Only two minutes apart, but midnight lies between them.
  expect(mtime.isDiffDay(new Date(2024, 1, 1, 23, 59).getTime(), new Date(2024, 1, 2, 0, 1).getTime())).toBe(true);
});
