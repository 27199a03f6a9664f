import { PacketID } from '#src/game/net/PacketID';
import type { ShopInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { type Row, tables } from '../core/Tables';

/** Shops of people met on the way open only there. */
const ELSEWHERE: readonly unknown[] = [9, 10];

function shop(
  player: Player,
  { ShopType, UnlockCondition, UnlockProgress, FreeRefreshTimes }: Row<'shop_type'>,
): ShopInfo {
  const goods = tables.rows('shop').filter(row => row.ShopType === ShopType);
  const shopItems = Object.fromEntries(goods.map(({ ShopID }) => [ShopID, { ShopID, buyTimes: 0, isLock: 0 }]));
  const openTime = isReached(player, UnlockCondition, UnlockProgress) ? 0 : -1;
  const rest = { refreshTime: 0, times: 0, closeTime: 0, firstEnter: 0, hasEnterTierList: [], totalRefreshTimes: 0 };
  return { ShopType, openTime, freeRefreshTimes: FreeRefreshTimes, shopItems, ...rest };
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_STOP_INFO]: player => ({
      shops: tables
        .rows('shop_type')
        .filter(row => !ELSEWHERE.includes(row.Type))
        .map(row => shop(player, row)),
    }),
    [PacketID.WS_MSG_STOP_AUTOBUY]: (player, { itemId = 0, num = 0 }) => {
      const { Coin, Price } = tables.find('autoshop', 'Item', itemId) ?? refuse('这样东西不能代买');
      if (num < 1) refuse('数目不对');
      player.spend([{ itemId: Coin, num: Price * num }]);
      player.give([{ itemId, num }]);
      return { succ: 1 };
    },
  },
};
