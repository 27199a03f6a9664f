// Purchases for money. None is involved: an order counts as paid when `goldPay` or `settleOrder` says so.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { CENTS } from '#src/game/features/activity/ActivityConst';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { PacketID } from '#src/game/net/PacketID';
import { kindOf, type Offer, requireActivity } from '../../base/activities';
import { recharges } from '../../base/recharges';
import { gmNumber } from '../../base/gm';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { Refusal, refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

const { RECHARGE_CARD } = mbagConst;
const INGOTS_A_YUAN = 100;
const LARGEST_ID = 2 ** 31 - 1;
/** The server is not told of a cancelled payment, so the oldest unpaid orders are dropped. */
const MOST_UNPAID = 50;

interface Order {
  orderId: string;
  actId: number;
  uniqueID: number;
  rechargeId: number;
}

/** A delivered order stays until the client has confirmed it. */
export const orders = new PlayerState(
  'orders',
  () => ({ count: 0, unpaid: [] as Order[], delivered: [] as Order[] }),
  ({ unpaid, delivered }, _player, sift) => {
    for (const list of [unpaid, delivered])
      sift(list, ({ rechargeId }) => !!tables.find('recharge_config', 'RechargeID', rechargeId));
  },
);

export const feature: Feature = {
  after: ['activity/dailyCharge'], // which pays by the day's total before it starts anew
  answers: {
    [PacketID.WS_MSG_ACTIVITY_GET_ORDER]: (player, { actId, uniqueID }) => ({
      ...placeOrder(player, actId, uniqueID),
      extension: '{}',
    }),

    [PacketID.WS_MSG_ACTIVITY_PAY_OVER_LIST]: player => ({ orderList: orders.of(player).delivered.map(infoOf) }),

    [PacketID.WS_MSG_ACTIVITY_PAY_OVER_REPORT]: (player, { orderID }) => {
      const own = orders.of(player);
      own.delivered = own.delivered.filter(({ orderId }) => orderId !== orderID);
      return { orderID };
    },

    // The client puts the whole count on its first stack, so the cards are taken from wherever they lie.
    [PacketID.WS_MSG_ACTIVITY_RECHARGE_CARD]: (player, { actId, id }) => {
      const offer = offerOf(player, actId, id);
      const yuan = yuanOf(offer);
      const num = yuan * (Number(tables.row('item', 'ItemID', RECHARGE_CARD).Param1) || 1);
      player.spend([{ itemId: RECHARGE_CARD, num }]);
      offer.deliver();
      countRecharge(player, yuan);
      return { actId, id };
    },
  },

  gm: {
    goldPay(player, actId, uniqueId) {
      const order = placeOrder(player, gmNumber(actId, 1, LARGEST_ID), gmNumber(uniqueId, 1, LARGEST_ID));
      settleOrder(player, order.orderId);
    },
    paid: (player, orderId = '') => settleOrder(player, orderId),
  },

  onNewDay: player => void (recharges.of(player).today = 0),
};

/** Called by a payment service when a payment arrives. The player may be offline. */
export function settleOrder(player: Player, orderId: string): void {
  const own = orders.of(player);
  const order = own.unpaid.find(one => one.orderId === orderId) ?? refuse('没有这张订单');
  own.unpaid = own.unpaid.filter(one => one !== order);
  const yuan = yuanOf(order);
  try {
    offerOf(player, order.actId, order.uniqueID).deliver();
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    // Sold out or ended since it was ordered: the money becomes ingots.
    player.give([{ itemId: ITEM_ID.INGOT, num: yuan * INGOTS_A_YUAN }], mwinTypeConst.REWARD_TYPE_RECHARGE);
  }
  countRecharge(player, yuan);
  own.delivered.push(order);
  player.push(PacketID.WS_MSG_ACTIVITY_PAY_OVER_LIST, { orderList: [infoOf(order)] });
}

function offerOf(player: Player, actId: number, uniqueId: number): Offer {
  const activity = requireActivity(player, actId);
  return kindOf(player, activity.businessID)?.offer?.(player, activity, uniqueId) ?? refuse('这里没有要付钱的东西');
}

function placeOrder(player: Player, actId: number, uniqueID: number): Order {
  const { rechargeId } = offerOf(player, actId, uniqueID);
  const own = orders.of(player);
  const order = { orderId: `${player.id}-${++own.count}`, actId, uniqueID, rechargeId };
  own.unpaid = [...own.unpaid, order].slice(-MOST_UNPAID);
  return order;
}

function countRecharge(player: Player, yuan: number): void {
  const own = recharges.of(player);
  own.total += yuan;
  own.today += yuan;
  player.did('recharged', { yuan });
}

const yuanOf = ({ rechargeId }: { rechargeId: number }): number =>
  tables.row('recharge_config', 'RechargeID', rechargeId).RechargeAmount;

const infoOf = (order: Order) => ({
  orderID: order.orderId,
  rechargeId: order.rechargeId,
  payAmount: yuanOf(order) * CENTS,
});
