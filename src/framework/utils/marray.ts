/*
 * Sorts lists in place, removes and finds items, and turns bytes into text. The sorts share one
 * quick sort and differ in their comparisons and in how an item's key is read, directly or along a
 * property path. Sorting and removal change the list passed in, while the set-like operations and
 * filters return new arrays.
 */
import { mtrace } from '../log/mtrace';

/** A property name, or a path of them. */
export type PropPath = string | string[];
type Key<T> = (item: T) => number;

const decoder = new TextDecoder();

function arrayBufferToBase64(data: ArrayBuffer | Uint8Array): string {
  const bytes = data instanceof Uint8Array ? data : new Uint8Array(data);
  let text = '';
  // Goes by 32768 bytes, because too many spread arguments would overflow the call; 100000 bytes
  // take four rounds.
  for (let i = 0; i < bytes.length; i += 0x8000) text += String.fromCharCode(...bytes.subarray(i, i + 0x8000));
  return btoa(text);
}

// Not the built-in sort: that one is stable, and would leave equal keys in another order.
function quickSort<T>(
  list: T[],
  lo: number,
  hi: number,
  key: Key<T>,
  before: (a: number, b: number) => boolean,
  keepsRight: (a: number, b: number) => boolean,
): void {
  // `hi` is inclusive, so an empty list with the default -1 ends here.
  if (lo >= hi) return;
  let i = lo;
  let j = hi;
  // Taking out the first item leaves a gap at `i`; items from the right and the left fill it in
  // turn until both ends meet where the pivot belongs. Ascending, 3 1 2 becomes 2 1 3, then the
  // left part is sorted.
  const pivot = list[lo]!;
  const p = key(pivot);
  while (i < j) {
    while (i < j && keepsRight(key(list[j]!), p)) j--;
    if (i < j) list[i++] = list[j]!;
    while (i < j && before(key(list[i]!), p)) i++;
    if (i < j) list[j--] = list[i]!;
  }
  list[i] = pivot;
  quickSort(list, lo, i - 1, key, before, keepsRight);
  quickSort(list, i + 1, hi, key, before, keepsRight);
}

/**
 * `a < p` does not keep equal keys on the right, so two items of key 5 change places here, while
 * `ascending` leaves them.
 */
const descending = <T>(list: T[], lo: number, hi: number, key: Key<T>) =>
  quickSort(
    list,
    lo,
    hi,
    key,
    (a, p) => a > p,
    (a, p) => a < p,
  );
const ascending = <T>(list: T[], lo: number, hi: number, key: Key<T>) =>
  quickSort(
    list,
    lo,
    hi,
    key,
    (a, p) => a < p,
    (a, p) => a >= p,
  );

function valueAt(item: unknown, path: PropPath): unknown {
  let value = item;
  for (const step of Array.isArray(path) ? path : [path])
    value = (value as Record<string, unknown> | null | undefined)?.[step];
  return value;
}

function sortWithP<T>(name: string, sort: typeof ascending, list: T[], lo: number, hi: number, path: PropPath): void {
  if (list.length <= 1) return;
  // Tests the first item alone: if it lacks the property, the list stays unsorted. A later item
  // without it is logged and sorted as 0.
  if (valueAt(list[0], path) === undefined) return mtrace.error(`${name} not find porperty!!!`, path);
  sort(list, lo, hi, item => {
    const value = valueAt(item, path);
    if (value === undefined) mtrace.error('getArrayItemPropertyV not find porperty!!!', path);
    return (value as number) ?? 0;
  });
}

function delItem<T>(item: T | T[], list: T[]): T[] | undefined {
  if (!item || !list) return void mtrace.error('can not del empty item or arr is null');
  const removed: T[] = [];
  // Takes out the first occurrence of each. An array argument without a match gives an empty
  // array, a single item undefined.
  for (const one of Array.isArray(item) ? (item as T[]) : [item]) {
    const i = list.indexOf(one);
    if (i >= 0) removed.push(...list.splice(i, 1));
  }
  return removed.length || Array.isArray(item) ? removed : undefined;
}

function delItemByProperty<T>(key: keyof T & string, value: unknown, list: T[], all = false): T[] | undefined {
  if (!key || !list) return void mtrace.error('can not del empty key or arr is null');
  // Runs backwards so that removal does not shift items still to be compared; without `all`, the
  // last match goes, not the first.
  for (let i = list.length - 1; i >= 0; i--) {
    // oxlint-disable-next-line eqeqeq -- ids arrive as numbers and as texts
    if (list[i]![key] != value) continue;
    const [removed] = list.splice(i, 1);
    if (!all) return [removed!];
  }
  return undefined;
}

/** Lists: in-place sorts, set-like operations, removal and search by property. Comparisons by value are loose. */
export const marray = {
  arrayBufferToBase64,
  uint8ToStr: (bytes: Uint8Array) => decoder.decode(bytes),
  quickSortBig: (list: number[], lo = 0, hi = list.length - 1) => descending(list, lo, hi, n => n),
  quickSortSmall: (list: number[], lo = 0, hi = list.length - 1) => ascending(list, lo, hi, n => n),
  quickSortBigWithP: <T>(list: T[], lo: number, hi: number, path: PropPath) =>
    sortWithP('quickSortBigWithP', descending, list, lo, hi, path),
  quickSortSmallWithP: <T>(list: T[], lo: number, hi: number, path: PropPath) =>
    sortWithP('quickSortSmallWithP', ascending, list, lo, hi, path),
  // The union, without duplicates: 1 2 and 2 3 give 1 2 3.
  a1XORa2: <T>(a: T[], b: T[]) => [...new Set([...a, ...b])],
  // Strict, unlike the searches below: 1 and '1' differ.
  a1NotIna2: <T>(a: T[], b: T[]) => a.filter(x => !b.includes(x)),
  uniqueArray: <T>(list: T[]) => [...new Set(list)],
  // oxlint-disable eqeqeq
  getSameByArray: <T>(value: unknown, list: T[]) => list.filter(x => x == value),
  a1Ina2: <T>(value: unknown, list: T[]) => list.filter(x => x == value),
  getSameNumByArray: (value: unknown, list: unknown[]) => list.filter(x => x == value).length,
  findByProperty: <T>(list: T[] | null | undefined, key: keyof T & string, value: unknown) =>
    list?.findIndex(x => x[key] == value) ?? -1,
  // oxlint-enable eqeqeq
  delItem,
  delItemByProperty,
};
