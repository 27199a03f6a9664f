/*
 * Answers requests to list the town's shops, buy from them and restock them, and sends a new list
 * when a player's unlocked goods change. Single and bulk orders share one purchase function, which
 * pushes the bought items before the request is answered. Sending a list records how many goods
 * were unlocked at that moment. After each request that number is compared with the current one,
 * and a difference pushes the list again.
 */
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ShopBuyInfo, ShopListSC } from '#src/gen/fields';
import { buyGoods, restock, shopInfo, unlockedGoods } from '../base/shops';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { type Row, tables } from '../core/Tables';

const { STORE_NPC, STORE_MAZE } = mstoreConst.STORE_TYPE;
/** The currencies of the tower's, the recruitment's and the trial's shop. */
const OF_VETERAN = [3010150, 3010022, 3010151].map(itemId => ({ itemId, num: 600 }));

/** NPCs and maze merchants sell only where they are met. */
const isInTown = ({ Type }: Row<'shop_type'>): boolean => Type !== STORE_NPC && Type !== STORE_MAZE;
/**
 * Filters the table on each call, for both the list and the count, so that the two cover the same
 * shops.
 */
const townShops = () => tables.rows('shop_type').filter(isInTown);

/** How many goods were unlocked when the player last got the list. */
const told = new WeakMap<Player, number>();
const unlockedCount = (player: Player): number =>
  townShops().reduce((sum, shop) => sum + unlockedGoods(player, shop).length, 0);

function shopList(player: Player): ShopListSC {
  // Recording the count here, for answers and pushes alike, keeps afterRequest from sending the
  // same list again.
  told.set(player, unlockedCount(player));
  return { shops: townShops().map(shop => shopInfo(player, shop.ShopType)) };
}

function buy(player: Player, orders: readonly ShopBuyInfo[]): void {
  const shopItems = buyGoods(player, orders, isInTown, mwinTypeConst.REWARD_TYPE_SHOP_BUY);
  player.push(PacketID.WS_MSG_STOP_UPDATE, { shopItems });
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_STOP_INFO]: shopList,
    [PacketID.WS_MSG_STOP_PAY]: (player, order) => {
      buy(player, [order]);
      return order;
    },
    [PacketID.WS_MSG_SHOP_PAY_MORE]: (player, { infoList }) => {
      buy(player, infoList);
      return { infoList };
    },
    [PacketID.WS_MSG_STOP_REP]: (player, { ShopType }) => {
      restock(player, ShopType);
      return { shop: shopInfo(player, ShopType) };
    },
  },
  afterRequest(player) {
    // A player who has not asked for the list yet has no entry and gets no push.
    if (told.has(player) && told.get(player) !== unlockedCount(player))
      player.push(PacketID.WS_MSG_STOP_INFO, shopList(player));
  },
  veteran: player => void player.give(OF_VETERAN),
};
