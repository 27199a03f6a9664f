/*
 * Pins which new names are refused and with which message, and that taking the look of a look
 * changes nothing.
 */
import { expect, test } from 'vitest';
import { lookOf, nameFault, plainName } from '#server/core/names';

const TAKEN = ['檐下听雨人', 'Max', '半斤桂花酿', '己所不欲'];
const UNSEEN = '名字首尾不能有空格，也不能有看不见的字符';
const HOUSE = '这个名字客栈自己留着';
const STRANGE = '名字里有大家不认得的字';
const USED = '这个名字已经有人用了';

test.each([
  ['喆玥', ''],
  ['José', ''],
  ['Жанна', ''],
  ['ガラス屋', ''],
  ['阿 盏', ''],
  ['😀笑笑', ''],
  ['Bigman', ''],
  ['', UNSEEN],
  [' 阿盏', UNSEEN],
  ['\u3000', UNSEEN],
  ['\u2800\u2800', UNSEEN],
  ['阿\u200b盏', UNSEEN],
  ['阿\u202e盏', UNSEEN],
  ['阿\u3164盏', UNSEEN],
  ['z\u0336a\u0336', UNSEEN],
  ['阿\ud83d', UNSEEN],
  ['系统', HOUSE],
  ['系统公告', HOUSE],
  ['糸统', HOUSE],
  ['宫方', HOUSE],
  ['系 统', HOUSE],
  ['ＧＭ', HOUSE],
  ['GМ01', HOUSE], // a Cyrillic М
  ['檐下听雨人', USED],
  ['檐下 听雨人', USED],
  ['max', USED],
  ['Маx', USED], // Cyrillic М and а
  ['已所不欲', USED],
  ['檐下·听雨入', USED],
  ['檐下听雨人.', USED],
  ['ＭÁＸ', USED],
  ['ΜΑΧ', USED], // Greek
  ['Ꮇax', STRANGE], // Cherokee
  ['檐下听雨⺅', STRANGE],
  ['檐ㄒ听雨人', STRANGE],
  ['···', '名字里总得有个字'],
  ['系統', HOUSE],
  ['G—M.', HOUSE],
  ['小二GM', HOUSE],
  ['🅶🅼', HOUSE],
  ['掌柜0007', HOUSE],
  ['Sigma', ''],
])('%j as a new name: %s', (name, fault) => {
  // Without `plainName` the wide letters of ＭÁＸ would be refused as strange before any look is
  // compared. With it the name is MÁX, whose look is max, like that of Max in `TAKEN`.
  expect(nameFault(plainName(name), TAKEN)).toBe(fault);
});

test('each look has one leader', () => {
  // 1 gives i, and i must stay i: a leader listed in a second group would be moved on.
  for (const char of 'аеорсух1己已巳一—') expect(lookOf(lookOf(char))).toBe(lookOf(char));
});
