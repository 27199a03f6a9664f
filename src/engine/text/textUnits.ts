// Where lines may break. Both plain and rich text follow these.

const WHITE = /\s/;
const CJK = /[\u1100-\u11ff\u2e80-\u9fff\ua960-\ua97f\uac00-\ud7ff\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef]/;
const NO_START = new Set('，。、；：？！）》」』】〕〉”’…—·％,.;:?!)%');
const NO_END = new Set('（《「『【〔〈“‘');

export const isWhite = (char: string): boolean => WHITE.test(char);
export const isCjk = (char: string): boolean => CJK.test(char);

/** A Chinese character or a space stands alone, others as a word. */
function wordEnd(text: string, start: number): number {
  let end = start + 1;
  if (isWhite(text[start]!) || isCjk(text[start]!)) return end;
  while (end < text.length && !isWhite(text[end]!) && !isCjk(text[end]!)) end++;
  return end;
}

const cling = (before: string, after: string): boolean =>
  !isWhite(before) && !isWhite(after) && (NO_START.has(after) || NO_END.has(before));

/** The end of what stays together from `start` on: a word, with the marks that cling to it on either side. */
export function unitEnd(text: string, start: number): number {
  let end = wordEnd(text, start);
  while (end < text.length && cling(text[end - 1]!, text[end]!)) end = wordEnd(text, end);
  return end;
}
