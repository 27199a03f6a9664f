// The mystery shop, the trader, and poison for ingots.
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import type { SingledOutBuySC, SoShopItem } from '#src/gen/fields';
import { type Goods, times, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';
import { cloud, constant, constantValue, POISON } from './run';

const { G_ID } = mcloudSpaceConst;
/** Rows below this id are always on sale; the others are the trader's. */
const FIRST_TRADER_ROW = 100;
const GOODS_A_VISIT = 3;

/**
 * Each uuid continues from the length the shop has before the push: with 3 entries on sale the
 * next ones get 4, 5 and 6. That keeps them unique as long as entries are only ever added. The
 * returned objects are the ones in the shop, so a later buyTimes shows in them too.
 */
function offer(player: Player, rows: readonly Row<'singledout_shop'>[]): SoShopItem[] {
  const { shop } = cloud.of(player);
  const entries = rows.map(({ ShopID }, i) => ({ ShopID, buyTimes: 0, isLock: 0, uuid: shop.length + i + 1 }));
  shop.push(...entries);
  return entries;
}

export function stockShop(player: Player): void {
  offer(
    player,
    tables.rows('singledout_shop').filter(row => row.ShopID < FIRST_TRADER_ROW),
  );
}

export function callTrader(player: Player): SoShopItem[] {
  // The same limit splits the table in stockShop, so no row can come from both.
  const rows = tables.rows('singledout_shop').filter(row => row.ShopID >= FIRST_TRADER_ROW);
  return offer(player, player.random.shuffled(rows).slice(0, GOODS_A_VISIT));
}

export function buy(player: Player, id: number, count: number): { reply: SingledOutBuySC; goods: Goods[] } {
  const run = cloud.of(player);
  if (count < 1) refuse('数目不对');
  // Poison has no shop entry. Its id is tested before the uuids, and its limit counts everything
  // bought in this run.
  if (id === POISON) {
    if (run.poisonsBought + count > constant(G_ID.POISON_BUY_MAX)) refuse('这一轮买不了这么多');
    player.spend(times(toGoods(constantValue(G_ID.POISON_BUY_PRICE) as [number, number][]), count));
    const goods = player.give([{ itemId: POISON, num: count }]);
    // The reply carries the new running total, not this purchase's count, and lastNum is read
    // after the goods are in the bag.
    return { reply: { id, num: (run.poisonsBought += count), lastNum: player.count(POISON) }, goods };
  }
  const entry = run.shop.find(({ uuid }) => uuid === id) ?? refuse('这件货已经收走了');
  const { Limit_Num, Coin, Price, ItemNum } = tables.row('singledout_shop', 'ShopID', entry.ShopID);
  // A Limit_Num of 0 means no limit. With a limit of 5 and 3 already bought, 2 more pass and 3 are
  // refused.
  if (Limit_Num && entry.buyTimes + count > Limit_Num) refuse('货不够了');
  player.spend([{ itemId: Coin, num: Price * count }]);
  const goods = player.give(times(toGoods([ItemNum as [number, number]]), count));
  return { reply: { id, num: (entry.buyTimes += count) }, goods };
}
