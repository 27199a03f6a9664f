// Ingots for money; the first purchase of each pack brings the larger bonus.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { CENTS } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf } from '../../base/activities';
import { recharges } from '../../base/recharges';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

/**
 * Sells packs for money and keeps, for each player, how often each pack was delivered. An offer
 * names the recharge to be paid, and its `deliver` counts the purchase, notes the pack in `last`
 * and gives the goods. The `recharged` hook then reads `last` to send that pack's count with the
 * new total, so delivery has to come before the event, as it does in orders.ts.
 */
const GOLD_SHOP = 101;

/** `last` is the pack bought last. */
const goldShop = new PlayerState('goldShop', () => ({ bought: {} as Record<number, number>, last: 0 }));

export const feature: Feature = {
  activityKinds: {
    [GOLD_SHOP]: {
      detail(player, { id }) {
        const recList = Object.entries(goldShop.of(player).bought).map(([pack, count]) => ({
          goldingotID: Number(pack),
          count,
        }));
        const total = recharges.of(player).total * CENTS;
        player.push(PacketID.WS_MSG_ACTIVITY_GOLD_SHOP_INFO, { actId: id, recList, total });
      },
      offer(player, { batch }, uniqueId) {
        const pack =
          tables.where('goldingot_config', 'Batch', batch).find(row => row.UniqueID === uniqueId) ??
          refuse('没有这一档');
        const deliver = () => {
          const own = goldShop.of(player);
          // Read at delivery, so an unpaid order does not use up the first bonus. A count of 0
          // takes `FirstRechargeGift`, a count of 1 or more `NonFirstRechargeGift`.
          const count = own.bought[uniqueId] ?? 0;
          const [itemId = 0, num = 0] = count ? pack.NonFirstRechargeGift : pack.FirstRechargeGift;
          own.bought[uniqueId] = count + 1;
          own.last = uniqueId;
          player.give([...toGoods(pack.Content1), { itemId, num }], mwinTypeConst.REWARD_TYPE_RECHARGE);
        };
        return { rechargeId: pack.RechargeID, deliver };
      },
    },
  },

  on: {
    // Every recharge changes the total, which travels with a pack's record.
    recharged(player) {
      // A recharge made elsewhere repeats the record of the pack bought last. Before the first
      // purchase here, that is pack 0 with a count of 0.
      const { bought, last } = goldShop.of(player);
      const rec = { goldingotID: last, count: bought[last] ?? 0 };
      const total = recharges.of(player).total * CENTS;
      for (const { id } of activitiesOf(player, GOLD_SHOP))
        player.push(PacketID.WS_MSG_ACTIVITY_GOLD_SHOP_UPDATE, { actId: id, rec, total });
    },
  },
};
