/*
 * Keeps the player's currencies as plain amounts and acts as their keeper: `keeps` claims an item
 * id, `count` reads its amount, and `change` alters it and tells the client.
 */
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { type Feature, Part } from '../core/Feature';
import type { Player } from '../core/Player';

/** Amounts by item id. */
export const wallet = new Part<Record<number, number>>('wallet', () => ({
  [ITEM_ID.SILVER]: 2000,
  [ITEM_ID.INGOT]: 200,
  [ITEM_ID.POPULARITY]: 0,
  [ITEM_ID.MORAL]: 0,
  [ITEM_ID.KNIGHT_EXP]: 300,
}));

/** Currencies lie in the wallet unless their row gives them a place in the bag. */
function isCurrency(player: Player, itemId: number): boolean {
  // Ids from 3010000 to 3010999 qualify, and one without an item row counts as a currency too.
  return Math.floor(itemId / 1000) === 3010 && !player.server.tables.row('item', 'ItemID', itemId)?.BagType;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_MAIN_WALLET]: player => ({
      walletLIst: Object.entries(wallet.of(player)).map(([id, num]) => ({ id: Number(id), num })),
    }),
  },
  keeper: {
    keeps: isCurrency,
    count: (player, itemId) => wallet.of(player)[itemId] ?? 0,
    change(player, itemId, by) {
      // A currency without an entry starts from 0. The client gets the new total, not the
      // difference.
      const num = (wallet.of(player)[itemId] ?? 0) + by;
      wallet.of(player)[itemId] = num;
      player.push(PacketID.WS_MSG_PUSH_MONEY, { walletInfo: { id: itemId, num } });
    },
  },
};
