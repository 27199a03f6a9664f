/*
 * Checks that one added letter alters a single page, whichever group it joins, and that common
 * letters rank before rare ones.
 */
import { expect, test } from 'vitest';
import { ASCII, fontPages, TYPED } from './fontPages.mjs';

const codes = text => Array.from(text, char => char.codePointAt(0));
const first = [...ASCII, ...codes('登录江湖')];
/**
 * Leaves out two of the letters added below, as adding a letter already there would change no
 * page.
 */
const own = TYPED.filter((code, rank) => rank % 3 === 0 && !codes('的鑫').includes(code));

test.each([
  { name: 'a common letter', added: { own: [...codes('的'), ...own] } },
  { name: 'a rare letter', added: { own: [...codes('鑫'), ...own] } },
  { name: 'a letter that cannot be typed', added: { own: [...codes('喆'), ...own] } },
  { name: 'a letter of the first screens', added: { first: [...codes('鑫'), ...first] } },
])('$name changes one page', ({ added }) => {
  const before = new Set(fontPages({ first, own, typed: TYPED }).map(String));
  // Pages are compared as the text of their codes, so a letter pushed on to another page would
  // show as well.
  const after = fontPages({ first, own, typed: TYPED, ...added }).map(String);
  expect(after.filter(page => !before.has(page))).toHaveLength(1);
});

test('everyday letters rank before rare ones', () => {
  const ranks = codes('的剑齄').map(code => TYPED.indexOf(code));
  expect(ranks[0]).toBeLessThan(200);
  expect(ranks[1]).toBeLessThan(2000);
  expect(ranks[2]).toBeGreaterThan(4000);
});
