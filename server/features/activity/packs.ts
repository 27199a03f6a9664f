// Packs of which so many can be had: in each day, week or month, or while a sale lasts.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { type Activity, type ActivityKind, requireActivity } from '../../base/activities';
import { dayStart, weekStart } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

/**
 * Sells packs with a limit on purchases, for ingots, for money or free. Both ways of buying go
 * through `packOnSale`, which checks the limit, and end in `deliver`, which counts the purchase,
 * gives the goods and sends the list anew. The counts belong to a sale that `saleOf` keeps for
 * each activity, marked by its end time. Nothing is reset at the day change: the first look after
 * a sale's end starts a new one.
 */
const [DAILY, WEEKLY, MONTHLY, FESTIVAL] = [801, 802, 803, 1001];
const [ON_SALE, SOLD_OUT] = [2, 3];

type Pack = Row<'cycle_gift_config'> | Row<'festival_gift_config'>;

/** By activity: purchases of each pack, and when they are forgotten. */
const packs = new PlayerState('packs', () => ({
  sales: {} as Record<number, { until: number; bought: Record<number, number> }>,
}));

const kind: ActivityKind = {
  detail,
  // Hints at free packs only, those with neither a price in ingots nor a recharge, while some are
  // left.
  hint: (player, activity) =>
    packsOf(activity).some(pack => !pack.Price && !pack.RechargeID && hasLeft(player, activity, pack)),
  hasBox: (_player, { batch }, boxId) => boxId === batch,
  offer(player, activity, giftId) {
    // Runs again when an order is paid, as orders.ts then asks for the offer a second time. If the
    // pack has sold out by then, the refusal turns the money into ingots.
    const pack = packOnSale(player, activity, giftId);
    if (!pack.RechargeID) refuse('这份不用付钱');
    return { rechargeId: pack.RechargeID, deliver: () => deliver(player, activity, pack) };
  },
};

export const feature: Feature = {
  activityKinds: { [DAILY]: kind, [WEEKLY]: kind, [MONTHLY]: kind, [FESTIVAL]: kind },
  answers: {
    [PacketID.WS_MSG_ACTIVITY_CYCLE_PAY]: (player, { actId, giftId }) =>
      buy(player, requireActivity(player, actId, DAILY, WEEKLY, MONTHLY), giftId),
    [PacketID.WS_MSG_ACTIVITY_BUY_ITEM]: (player, { actId, giftId }) =>
      buy(player, requireActivity(player, actId, FESTIVAL), giftId),
  },
};

const packsOf = ({ businessID, batch }: Activity): readonly Pack[] =>
  businessID === FESTIVAL
    ? tables.where('festival_gift_config', 'Batch', batch)
    : tables.where('cycle_gift_config', 'CycleType', businessID);

function endOfSale({ businessID, endTime }: Activity, now: number): number {
  if (businessID === FESTIVAL) return endTime;
  if (businessID === WEEKLY) return weekStart(now, 1);
  if (businessID === DAILY) return dayStart(now, 1);
  // Month and day are set together: from 31 January, moving the month alone would overflow into
  // March. December rolls over into January of the next year.
  const today = new Date(dayStart(now));
  return today.setMonth(today.getMonth() + 1, 1);
}

function saleOf(player: Player, activity: Activity) {
  const { sales } = packs.of(player);
  const until = endOfSale(activity, player.game.clock.now());
  // A daily sale is stored with the coming midnight as its end. Once that has passed, `endOfSale`
  // gives the next midnight, the two differ, and the old counts are dropped.
  if (sales[activity.id]?.until !== until) sales[activity.id] = { until, bought: {} };
  return sales[activity.id]!;
}

const hasLeft = (player: Player, activity: Activity, { GiftID, Limit }: Pack): boolean =>
  (saleOf(player, activity).bought[GiftID] ?? 0) < Limit;

function packOnSale(player: Player, activity: Activity, giftId: number): Pack {
  const pack = packsOf(activity).find(({ GiftID }) => GiftID === giftId) ?? refuse('没有这份礼包');
  return hasLeft(player, activity, pack) ? pack : refuse('这份已经卖完了');
}

function buy(player: Player, activity: Activity, giftId: number): void {
  const pack = packOnSale(player, activity, giftId);
  if (pack.RechargeID) refuse('这份要付钱才有');
  // Spent before delivery, so that a refusal here leaves the count untouched. A free pack spends
  // 0.
  player.spend([{ itemId: ITEM_ID.INGOT, num: pack.Price }]);
  deliver(player, activity, pack);
}

function deliver(player: Player, activity: Activity, { GiftID, ChargedGift }: Pack): void {
  const { REWARD_TYPE_FESTIVAL_GIFT, REWARD_TYPE_CYCLE_GIFT } = mwinTypeConst;
  const { bought } = saleOf(player, activity);
  bought[GiftID] = (bought[GiftID] ?? 0) + 1;
  player.give(
    toGoods(ChargedGift),
    activity.businessID === FESTIVAL ? REWARD_TYPE_FESTIVAL_GIFT : REWARD_TYPE_CYCLE_GIFT,
  );
  detail(player, activity);
}

/**
 * Has to stay a function declaration: `kind` takes it as a value while the module loads, when a
 * `const` down here would not be set yet.
 */
function detail(player: Player, activity: Activity): void {
  const { until, bought } = saleOf(player, activity);
  const giftList = packsOf(activity).map(pack => ({
    giftId: pack.GiftID,
    buyCount: bought[pack.GiftID] ?? 0,
    status: hasLeft(player, activity, pack) ? ON_SALE : SOLD_OUT,
  }));
  const record = { actId: activity.id, batch: activity.batch, giftList };
  if (activity.businessID === FESTIVAL)
    player.push(PacketID.WS_MSG_ACTIVITY_FESTIVAL_GIFT_INFO, { ...record, endTime: until });
  else player.push(PacketID.WS_MSG_ACTIVITY_CYCLE_INFO, { ...record, nextRefreshTime: until });
}
