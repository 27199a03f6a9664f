// Where lines may break. Both plain and rich text follow these.

const WHITE = /\s/;
const CJK = /[\u1100-\u11ff\u2e80-\u9fff\ua960-\ua97f\uac00-\ud7ff\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef]/;
const NO_START = new Set('，。、；：？！）》」』】〕〉”’…—·％,.;:?!)%');
const NO_END = new Set('（《「『【〔〈“‘');

const WIDE = /[\p{Extended_Pictographic}\p{Regional_Indicator}\u{20000}-\u{3ffff}]/u;
/** A character with all that changes it: marks, variants, skin tones, and what a joiner adds. */
const LETTER =
  /(?:\p{Regional_Indicator}{2}|[^])(?:[\p{M}\p{Emoji_Modifier}\u{e0020}-\u{e007f}]|\u200d\p{Extended_Pictographic}?)*/uy;

export const isWhite = (char: string): boolean => WHITE.test(char);
const isPair = (text: string, i: number): boolean => text.codePointAt(i)! > 0xffff;
const isCjk = (char: string): boolean => CJK.test(char);

/** Whether a letter is as wide as it is high. */
export const isWide = (letter: string): boolean => isCjk(letter) || WIDE.test(letter);

/** The end of what readers take for one letter. */
export function letterEnd(text: string, start: number): number {
  const next = text.charCodeAt(start + 1);
  if (!(next >= 0x300) || (next >= 0x3100 && next < 0xa000)) return start + 1;
  LETTER.lastIndex = start;
  return start + LETTER.exec(text)![0].length;
}

/** What readers take for the letters of a text. */
export function lettersOf(text: string): string[] {
  const letters: string[] = [];
  for (let i = 0, end = 0; i < text.length; i = end) letters.push(text.slice(i, (end = letterEnd(text, i))));
  return letters;
}

/** Whether the font has no letter for the character at an index. */
type Lacks = (index: number) => boolean;

/** A Chinese character, an emoji, a space or a character that the font lacks stands alone, others as a word. */
function wordEnd(text: string, start: number, lacks?: Lacks): number {
  const alone = (i: number) => isWhite(text[i]!) || isCjk(text[i]!) || isPair(text, i) || lacks?.(i);
  let end = letterEnd(text, start);
  if (alone(start)) return end;
  while (end < text.length && !alone(end)) end = letterEnd(text, end);
  return end;
}

const cling = (before: string, after: string): boolean =>
  !isWhite(before) && !isWhite(after) && (NO_START.has(after) || NO_END.has(before));

/** The end of the unbreakable unit at `start`: a word with its leading and trailing punctuation. */
export function unitEnd(text: string, start: number, lacks?: Lacks): number {
  let end = wordEnd(text, start, lacks);
  while (end < text.length && cling(text[end - 1]!, text[end]!)) end = wordEnd(text, end, lacks);
  return end;
}
