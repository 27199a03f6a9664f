import { PacketID } from '#src/game/session/PacketID';
import { type Feature, Part } from '../core/Feature';
import type { Player } from '../core/Player';

export const SILVER = 3010001;
export const INGOT = 3010002;
export const POPULARITY = 3010004;
export const MORAL = 3010005;
export const KNIGHT_EXP = 3010007;

/** Amounts by item id. */
export const wallet = new Part<Record<number, number>>('wallet', () => ({
  [SILVER]: 2000,
  [INGOT]: 200,
  [POPULARITY]: 0,
  [MORAL]: 0,
  [KNIGHT_EXP]: 300,
}));

/** Currencies lie in the wallet unless their row gives them a place in the bag. */
function isCurrency(player: Player, itemId: number): boolean {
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
      const num = (wallet.of(player)[itemId] ?? 0) + by;
      wallet.of(player)[itemId] = num;
      player.push(PacketID.WS_MSG_PUSH_MONEY, { walletInfo: { id: itemId, num } });
    },
  },
};
