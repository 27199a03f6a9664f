import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import type { Random } from './Random';
import { type Row, tables } from './Tables';

export type Goods = ItemNum;

/** A row of `rewardui_type` that shows the plain list. */
export const PLAIN_REWARD_WINDOW = 1;

/** From a column of [item id, count] pairs. */
export const toGoods = toItemNums;

/** From one [item id, count] pair. */
export const pairGoods = ([itemId, num]: readonly number[]): Goods => ({ itemId: itemId!, num: num! });

/** From a text of the form "itemId_count,itemId_count". */
export const parseGoods = (text: string): Goods[] =>
  toGoods(text.split(',').map(pair => pair.split('_') as [string, string]));

/** From a global value that lists "itemId_count" texts. */
export const globalGoods = (id: number): Goods[] => tables.global(id).flatMap(text => parseGoods(String(text)));

export const times = (goods: readonly Goods[], factor: number): Goods[] =>
  goods.map(({ itemId, num }) => ({ itemId, num: Math.floor(num * factor) }));

/** One entry an item, in the order of first mention, and none for a count of 0. Whatever else an entry says is dropped. */
export function merged(goods: readonly Goods[]): Goods[] {
  const sums = new Map<number, number>();
  for (const { itemId, num } of goods) sums.set(itemId, (sums.get(itemId) ?? 0) + num);
  return [...sums].flatMap(([itemId, num]) => (num ? { itemId, num } : []));
}

function rewardRow(rewardId: number): Row<'reward_base'> & Partial<Row<'reward_maintrip'>> {
  return tables.row(tables.byMenu('reward_menu', 'reward_base', rewardId), 'RewardID', rewardId);
}

/** What a reward row is sure to bring: its first list. The id 0 stands for no reward. */
export const rewardGoods = (rewardId: number): Goods[] => (rewardId ? toGoods(rewardRow(rewardId).RewardList1) : []);

/** The row's first list, and one entry of each further list. */
export function rollReward(random: Random, rewardId: number): Goods[] {
  if (!rewardId) return [];
  const { RewardList2, RewardList3, RewardList4 } = rewardRow(rewardId);
  const extras = [RewardList2, RewardList3, RewardList4].map(toGoods).filter(list => list.length);
  return [...rewardGoods(rewardId), ...extras.map(list => random.pick(list))];
}
