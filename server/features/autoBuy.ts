// Materials that a screen buys by itself when they run short.
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { refuse } from '../core/Refusal';
import { tables } from '../core/Tables';

/**
 * Answers one request: an item without an `autoshop` row or a count below one is refused, and the
 * whole cost, `Price` times the count, is spent before the items are given.
 */
export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_STOP_AUTOBUY]: (player, { itemId = 0, num = 0 }) => {
      const { Coin, Price } = tables.find('autoshop', 'Item', itemId) ?? refuse('这样东西不能代买');
      if (num < 1) refuse('数目不对');
      player.spend([{ itemId: Coin, num: Price * num }]);
      player.give([{ itemId, num }]);
      return { succ: 1 };
    },
  },
};
