import type { List } from '#src/gen/tables';
import type { Id } from './GameCfg';

/** An item and how many of it: the shape of every reward and every cost. */
export interface ItemNum {
  itemId: number;
  num: number;
}

/** Ids with their counts or values, as tables list them. */
export type Pairs = List<readonly [number, number]>;

/** From the pairs of a table, whose members may be texts. */
export const toItemNums = (pairs: List<readonly [Id, Id]> | null | undefined): ItemNum[] =>
  (pairs ?? []).map(([itemId, num]) => ({ itemId: Number(itemId), num: Number(num) }));

/** What a cell joins with "_", as in "3010002_100". */
export const toNumbers = (cell: Id): number[] => String(cell).split('_').map(Number);

/** One entry an item, in ascending item id. */
export function sumItemNums(items: readonly ItemNum[]): ItemNum[] {
  const sums = new Map<number, number>();
  for (const { itemId, num } of items) sums.set(itemId, (sums.get(itemId) ?? 0) + num);
  return [...sums].sort(([a], [b]) => a - b).map(([itemId, num]) => ({ itemId, num }));
}
