// Where lines may break. Both plain and rich text follow these.

const WHITE = /\s/;
const CJK = /[\u1100-\u11ff\u2e80-\u9fff\ua960-\ua97f\uac00-\ud7ff\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef]/;
const NO_START = new Set('，。、；：？！）》」』】〕〉”’…—·％,.;:?!)%');
const NO_END = new Set('（《「『【〔〈“‘');

export const isWhite = (char: string): boolean => WHITE.test(char);
const isCjk = (char: string): boolean => CJK.test(char);

/** Whether the font has no letter for the character at an index. */
type Lacks = (index: number) => boolean;

/** A Chinese character, a space or a character that the font lacks stands alone, others as a word. */
function wordEnd(text: string, start: number, lacks?: Lacks): number {
  const alone = (i: number) => isWhite(text[i]!) || isCjk(text[i]!) || lacks?.(i);
  let end = start + 1;
  if (alone(start)) return end;
  while (end < text.length && !alone(end)) end++;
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
