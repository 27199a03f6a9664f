import type { InputShareInfo } from '../ChatDrafts';

/**
 * Follows a marker through one edit. `startIdx` is -1 where the edit broke it: a deletion then takes the rest of the
 * marker with it, an insertion leaves it as plain text.
 */
export function followMarker(
  { str, startIdx, len }: Pick<InputShareInfo, 'str' | 'startIdx' | 'len'>,
  before: string,
  text: string,
): { text: string; startIdx: number } {
  const found = text.indexOf(str);
  if (found >= 0 || text.length >= before.length) return { text, startIdx: found };
  let from = 0;
  while (from < text.length && text[from] === before[from]) from++;
  const removedTo = from + before.length - text.length;
  const tailFrom = startIdx + len > removedTo ? Math.max(from, text.indexOf(']', from) + 1) : from;
  return { text: text.slice(0, Math.min(from, startIdx)) + text.slice(tailFrom), startIdx: -1 };
}
