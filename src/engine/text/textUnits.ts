// Where lines may break. Both plain and rich text follow these.

const WHITE = /\s/;
const CJK = /[\u1100-\u11ff\u2e80-\u9fff\ua960-\ua97f\uac00-\ud7ff\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef]/;
const NO_START = new Set('，。、；：？！）》」』】〕〉”’…—·％,.;:?!)%');
const NO_END = new Set('（《「『【〔〈“‘');

export const isWhite = (ch: string): boolean => WHITE.test(ch);
export const isCjk = (ch: string): boolean => CJK.test(ch);

/** Marks that stay with what stands before them, and brackets that stay with what follows. */
export const joined = (before: string, after: string): boolean => NO_START.has(after) || NO_END.has(before);
