// Decides on which page of a font each letter lies. A letter's page depends on how common the letter is in Chinese, never
// on the other letters in use, so one new letter changes one page.
import fs from 'node:fs';
import { createRequire } from 'node:module';

/** Ranks at which the letters of the game's own texts begin a new page. Few rare letters are in use. */
const OWN_PAGE_STARTS = [0, 512, 1024, 1536, 2048, 3072];
const TYPED_PAGE_LETTERS = 512;

export const ASCII = range(32, 126);
/** What players can type beside ASCII, the most frequent first. */
export const TYPED = byFrequency([...gb2312(0xa1, 0xa3), ...gb2312(0xb0, 0xf7)]);
const RANKS = new Map(TYPED.map((code, rank) => [code, rank]));

/** The place in `TYPED`; other letters come after it, by code. */
export const rankOf = code => RANKS.get(code) ?? TYPED.length + code;

/**
 * The codes of each page: `first` alone on the first page, then the rest of `own`, then all of `typed`. The pages of
 * `typed` repeat letters of earlier pages, so that they never change.
 */
export function fontPages({ first, own, typed = [] }) {
  const sorted = codes => [...new Set(codes)].sort((a, b) => rankOf(a) - rankOf(b));
  const onFirst = new Set(first);
  const pages = [sorted(first), ...OWN_PAGE_STARTS.map(() => [])];
  for (const code of sorted(own))
    if (!onFirst.has(code)) pages[1 + OWN_PAGE_STARTS.findLastIndex(start => start <= rankOf(code))].push(code);
  for (let i = 0; i < typed.length; i += TYPED_PAGE_LETTERS) pages.push(typed.slice(i, i + TYPED_PAGE_LETTERS));
  return pages.filter(page => page.length);
}

/** The brush face's package is cut into numbered subsets by frequency; the highest number has the commonest letters. */
function byFrequency(codes) {
  const file = createRequire(import.meta.url).resolve('@fontsource/ma-shan-zheng/unicode.json');
  const subsetOf = new Map();
  for (const [name, ranges] of Object.entries(JSON.parse(fs.readFileSync(file, 'utf8'))))
    for (const text of name.startsWith('[') ? ranges.split(',') : []) {
      const [from, to = from] = text.match(/[0-9a-f]+/gi).map(hex => parseInt(hex, 16));
      for (const code of range(from, to)) subsetOf.set(code, Number(name.slice(1, -1)));
    }
  return [...new Set(codes)].sort((a, b) => (subsetOf.get(b) ?? 0) - (subsetOf.get(a) ?? 0) || a - b);
}

/** Characters of the national standard by their first byte: a1 to a3 marks and numbers, b0 to f7 ideographs. */
function gb2312(from, to) {
  const decoder = new TextDecoder('gb2312');
  return range(from, to)
    .flatMap(a => range(0xa1, 0xfe).map(b => decoder.decode(new Uint8Array([a, b])).codePointAt(0)))
    .filter(code => code !== 0xfffd && (code < 0xe000 || code > 0xf8ff));
}

function range(from, to) {
  return Array.from({ length: to - from + 1 }, (_, i) => from + i);
}
