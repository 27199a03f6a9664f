// What each shop shows a player, and the purchase of its goods. NPCs and maze merchants sell through this too.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { recoverFreeRefreshes } from '#src/game/features/store/freeRefreshes';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import type { ShopBuyInfo, ShopInfo, ShopItemRec } from '#src/gen/fields';
import { dayStart, MINUTE, weekStart } from '../core/calendar';
import type { Player } from '../core/Player';
import { countDeed, isReached, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';
import { campOf, character } from './character';

declare module '../core/Feature' {
  interface Feature {
    /** The level of the store building of the player's guild. 0 while it is locked, and without a guild. */
    guildStoreLevel?(player: Player): number;
  }
}

const { SHOP_TYPE, STORE_TYPE } = mstoreConst;
const { REFRESH_SHOP, GANG, TIANJI } = SHOP_TYPE;
/** Each threshold in a shop's `TextPara` unlocks so many of its last goods. */
const GOODS_A_THRESHOLD = 2;
/** From this price in ingots on, a piece is shown in the reward list and not in passing. */
const DEAR = 500;

type Shop = Row<'shop_type'>;
type Goods = Row<'shop'>;

interface Stock {
  /** When the calendar restocks it; 0 for never. */
  until: number;
  /** Purchases by goods id. The market has entries only for the goods that it has drawn. */
  bought: Record<number, number>;
  /** Paid restocks, and all restocks, since the calendar's last. */
  paid: number;
  restocks: number;
}

export const shops = new PlayerState('shops', () => ({
  stocks: {} as Record<number, Stock>,
  market: { freeRefreshTimes: shopRow(REFRESH_SHOP).FreeRefreshTimes, replenishmentTime: 0 },
}));

const shopRow = (shopType: number): Shop => tables.find('shop_type', 'ShopType', shopType) ?? refuse('没有这家铺子');
const goodsOf = (shop: Shop): readonly Goods[] => tables.where('shop', 'ShopType', shop.ShopType);
const isTier = (shop: Shop): boolean => shop.Type === STORE_TYPE.STORE_TIANJI;
const recoveryMinutes = (): number => tables.row('shop_refresh_base', 'PacketParam', 'FreeRefreshCD').Value;

const guildStoreLevel = (player: Player): number =>
  player.game.features.findLast(feature => feature.guildStoreLevel)?.guildStoreLevel?.(player) ?? 0;

function isOpen(player: Player, shop: Shop): boolean {
  if (shop.ShopType === GANG) return guildStoreLevel(player) > 0;
  if (isTier(shop)) return shop.ShopType - TIANJI < character.of(player).title;
  return isReached(player, shop.UnlockCondition, shop.UnlockProgress);
}

/** The goods that the player has unlocked. */
export function unlockedGoods(player: Player, shop: Shop): readonly Goods[] {
  const all = goodsOf(shop);
  if (!isOpen(player, shop)) return [];
  if (shop.ShopType === GANG) {
    const items = tables
      .rows('clubstore_upgrade')
      .flatMap(row => (row.Level <= guildStoreLevel(player) ? row.Commodity : []));
    return all.filter(goods => items.includes(goods.ItemNum[0]!));
  }
  const ahead = shop.TextPara.filter(threshold => !isReached(player, shop.TextCondition, threshold));
  return all.slice(0, all.length - ahead.length * GOODS_A_THRESHOLD);
}

/** The market draws one goods row for each booth. */
function fill(player: Player, shop: Shop): Stock['bought'] {
  let goods = goodsOf(shop);
  if (shop.ShopType === REFRESH_SHOP) {
    const booths = [...new Set(goods.map(row => row.Booth))];
    goods = booths.map(booth => player.random.pick(goodsOf(shop).filter(row => row.Booth === booth)));
  }
  return Object.fromEntries(goods.map(row => [row.ShopID, 0]));
}

/** The title shop is never restocked, the tournament's weekly, all others daily. */
function stockOf(player: Player, shop: Shop): Stock {
  const { stocks } = shops.of(player);
  const now = player.game.clock.now();
  const stock = stocks[shop.ShopType];
  if (stock && (!stock.until || now < stock.until)) return stock;
  const next = shop.ShopType === STORE_TYPE.STORE_HUASAHN ? weekStart(now, 1) : dayStart(now, 1);
  return (stocks[shop.ShopType] = { until: isTier(shop) ? 0 : next, bought: fill(player, shop), paid: 0, restocks: 0 });
}

function freeRefreshesOf(player: Player) {
  const { market } = shops.of(player);
  recoverFreeRefreshes(market, shopRow(REFRESH_SHOP).FreeRefreshTimes, recoveryMinutes(), player.game.clock.now());
  return market;
}

export function shopInfo(player: Player, shopType: number): ShopInfo {
  const shop = shopRow(shopType);
  const stock = stockOf(player, shop);
  const market = shopType === REFRESH_SHOP ? freeRefreshesOf(player) : undefined;
  const unlocked = new Set(unlockedGoods(player, shop).map(row => row.ShopID));
  const records = Object.entries(stock.bought).map(([id, buyTimes]) => {
    const ShopID = Number(id);
    return [ShopID, { ShopID, buyTimes, isLock: unlocked.has(ShopID) ? 0 : 1 }] as const;
  });
  return {
    ShopType: shopType,
    refreshTime: market?.replenishmentTime ?? stock.until,
    times: stock.paid,
    openTime: isOpen(player, shop) ? 0 : -1,
    closeTime: 0,
    shopItems: Object.fromEntries(records),
    firstEnter: 1,
    hasEnterTierList: [],
    freeRefreshTimes: market?.freeRefreshTimes ?? 0,
    totalRefreshTimes: stock.restocks,
  };
}

/** Sells all of the orders or none, from the shops that `sells` accepts. Returns the goods' new records. */
export function buyGoods(
  player: Player,
  orders: readonly ShopBuyInfo[],
  sells: (shop: Shop) => boolean,
  windType: number,
): ShopItemRec[] {
  if (!orders.length || new Set(orders.map(order => order.ShopID)).size < orders.length) refuse('数目不对');
  const sales = orders.map(({ ShopID, num }) => {
    const goods = tables.find('shop', 'ShopID', ShopID) ?? refuse('没有这件货');
    const shop = shopRow(goods.ShopType);
    const { bought } = stockOf(player, shop);
    if (!sells(shop) || !(ShopID in bought) || !unlockedGoods(player, shop).includes(goods)) refuse('这件货不在架上');
    if ([1, 2].includes(goods.Camp) && goods.Camp !== campOf(player)) refuse('道不同，这件不卖');
    if (num < 1) refuse('数目不对');
    if (bought[ShopID]! + num > goods.Limit_Num) refuse('没有这么多货了');
    return { goods, bought, num };
  });
  player.spend(sales.flatMap(({ goods, num }) => (goods.Price ? { itemId: goods.Coin, num: goods.Price * num } : [])));
  const isDear = sales.some(({ goods }) => goods.Coin === ITEM_ID.INGOT && goods.Price >= DEAR);
  const records = sales.map(({ goods: { ShopID }, bought, num }) => ({
    ShopID,
    buyTimes: (bought[ShopID]! += num),
    isLock: 0,
  }));
  player.give(
    sales.map(({ goods: { ItemNum }, num }) => ({ itemId: ItemNum[0]!, num: ItemNum[1]! * num })),
    isDear ? mwinTypeConst.REWARD_TYPE_LIMIT_GIFT : windType,
  );
  countDeed(player, PROGRESS.SHOP_PURCHASES, sales.length);
  return records;
}

/** Uses a free refresh of the market where there is one, and else takes the price. */
export function restock(player: Player, shopType: number): void {
  const shop = shopRow(shopType);
  if (!isOpen(player, shop)) refuse('这家铺子还没开门');
  const stock = stockOf(player, shop);
  const market = shopType === REFRESH_SHOP ? freeRefreshesOf(player) : undefined;
  if (!market && !Object.values(stock.bought).some(Boolean)) refuse('货架还是满的，不用补货');
  if (market?.freeRefreshTimes) {
    if (market.freeRefreshTimes >= shop.FreeRefreshTimes)
      market.replenishmentTime = player.game.clock.now() + recoveryMinutes() * MINUTE;
    market.freeRefreshTimes--;
  } else {
    const limit =
      shopType === GANG
        ? tables.row('clubstore_upgrade', 'Level', guildStoreLevel(player)).RefreshNum
        : shop.RefreshTime;
    if (stock.paid >= limit) refuse('今天补不动了，明天再来');
    const [itemId = 0, price = 0] = shop.RefreshPrice;
    player.spend([{ itemId, num: price + (market ? 0 : shop.PriceDiff * stock.paid) }]);
    stock.paid++;
  }
  stock.restocks++;
  stock.bought = fill(player, shop);
}
