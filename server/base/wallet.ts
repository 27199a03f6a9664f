import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { countDeed, PROGRESS } from '../core/progress';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const AT_FIRST: Readonly<Record<number, number>> = {
  [ITEM_ID.SILVER]: 2000,
  [ITEM_ID.INGOT]: 200,
  [ITEM_ID.POPULARITY]: 0,
  // A good name to start with: a single joke does not spend it.
  [ITEM_ID.MORAL]: 5,
  [ITEM_ID.HEALTH]: 120,
  [ITEM_ID.KNIGHT_EXP]: 300,
};
/** Points that earn something (VIP, passes, tasks) are left to their features. */
const OF_VETERAN: Readonly<Record<number, number>> = {
  [ITEM_ID.SILVER]: 8_640_000,
  [ITEM_ID.INGOT]: 52_800,
  [ITEM_ID.MORAL]: 120,
  [ITEM_ID.KNIGHT_EXP]: 2_400_000,
  [ITEM_ID.SWORD_COIN]: 3600,
  [ITEM_ID.JUNTO_DONATE]: 5400,
  [ITEM_ID.YU_CHEN]: 9000,
};

const wallet = new PlayerState('wallet', () => ({ amounts: { ...AT_FIRST } }));

export const amountOf = (player: Player, itemId: number): number => wallet.of(player).amounts[itemId] ?? 0;

/**
 * Sets a currency and pushes it, bypassing its keeper and announcing no deed. For resets, and for keepers themselves.
 */
export function setAmount(player: Player, itemId: number, num: number): void {
  wallet.of(player).amounts[itemId] = num;
  player.push(PacketID.WS_MSG_PUSH_MONEY, { walletInfo: { id: itemId, num } });
}

/** Morality is the one currency that goes below 0. */
export function changeMoral(player: Player, by: number): void {
  if (by) player.game.keeperOf(ITEM_ID.MORAL).change(player, ITEM_ID.MORAL, by);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_MAIN_WALLET]: player => ({
      walletLIst: Object.entries(wallet.of(player).amounts).map(([id, num]) => ({ id: Number(id), num })),
    }),
  },
  keeper: {
    /** Currencies, unless their row gives them a place in the bag. Reputation has the level's keeper. */
    keeps(itemId) {
      const item = tables.find('item', 'ItemID', itemId);
      return item?.ItemType === ITEM_TYPE.CURRENCY && !item.BagType && itemId !== ITEM_ID.POPULARITY;
    },
    count: amountOf,
    change: (player, itemId, by) => setAmount(player, itemId, amountOf(player, itemId) + by),
  },
  on: {
    spent(player, { itemId, num }) {
      if (itemId === ITEM_ID.INGOT) countDeed(player, PROGRESS.INGOTS_SPENT, num);
    },
  },
  veteran(player) {
    Object.assign(wallet.of(player).amounts, OF_VETERAN);
  },
};
