import type { Id } from './GameCfg';

/** An item and how many of it: the shape of every reward and every cost. */
export interface ItemNum {
  itemId: number;
  num: number;
}

/** From the pairs of a table, whose members may be texts. */
export const toItemNums = (pairs: readonly (readonly [Id, Id])[] | null | undefined): ItemNum[] =>
  (pairs ?? []).map(([itemId, num]) => ({ itemId: Number(itemId), num: Number(num) }));
