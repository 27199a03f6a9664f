// The day's specials. Of the table's rows the first rewards days on which all were bought, and the last is all at once.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { type Activity, pushActivities, requireActivity } from '../../base/activities';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const DAILY_SPECIAL = 1002;

type Gift = Row<'dailygift_config'>;

/**
 * `bought` holds the `AccID`s of one day, including those that came with the last row's gift.
 */
export const dailySpecial = new PlayerState('dailySpecial', () => ({
  bought: [] as number[],
  /** Since the last reward, which takes its days on the morning after. */
  fullDays: 0,
  isRewarded: false,
}));

export const feature: Feature = {
  activityKinds: {
    [DAILY_SPECIAL]: {
      detail(player, activity) {
        const { bought, fullDays } = dailySpecial.of(player);
        const giftMap = Object.fromEntries(
          giftsOf(activity).map(({ AccID }) => [AccID, Number(bought.includes(AccID))]),
        );
        // The client offers the reward at exactly the count it takes.
        const allBuyCount = Math.min(fullDays, daysNeeded());
        player.push(PacketID.WS_MSG_ACTIVITY_DAILYSPECIAL, { actId: activity.id, allBuyCount, giftMap });
      },
      // The dot is for gifts that cost neither money nor ingots and that nothing stands in the way
      // of.
      hint: (player, activity) =>
        giftsOf(activity).some(gift => !gift.RechargeID && !gift.Price && !obstacle(player, activity, gift)),
      // Obstacles are checked when the offer is made; `deliver` does not look at them again.
      offer(player, activity, giftId) {
        const gift = giftOnSale(player, activity, giftId);
        if (!gift.RechargeID) refuse('这份不用付钱');
        return { rechargeId: gift.RechargeID, deliver: () => deliver(player, activity, gift) };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_DAILYSPECIAL]: (player, { actId, giftId }) => {
      const activity = requireActivity(player, actId, DAILY_SPECIAL);
      const gift = giftOnSale(player, activity, giftId);
      // This way charges ingots only, so a gift with a `RechargeID` has to go through `offer`
      // instead.
      if (gift.RechargeID) refuse('这份要付钱才有');
      player.spend([{ itemId: ITEM_ID.INGOT, num: gift.Price }]);
      deliver(player, activity, gift);
    },
  },

  // The days are taken off rather than set to zero, so surplus ones carry over. If 7 are needed
  // and the count stood at 8 when the reward was fetched, 1 remains.
  onNewDay(player) {
    const own = dailySpecial.of(player);
    own.bought = [];
    if (own.isRewarded) own.fullDays -= daysNeeded();
    own.isRewarded = false;
  },
};

const giftsOf = ({ batch }: Activity) => tables.where('dailygift_config', 'Batch', batch);
/**
 * The slice drops the first and the last row, and the empty list drops those without a
 * `RechargeID`. What is left are the gifts that must be bought for a full day.
 */
const paidSingles = (activity: Activity): number[] =>
  giftsOf(activity)
    .slice(1, -1)
    .flatMap(({ AccID, RechargeID }) => (RechargeID ? AccID : []));
const daysNeeded = (): number => tables.globalNumber(GLOBAL_ID.MR_REWARD);

/** Why a gift can not be had now. */
function obstacle(player: Player, activity: Activity, gift: Gift): string | undefined {
  // The first and last gifts are recognised by identity, so the table must hand out the same row
  // objects on each call. The last one is refused as soon as any paid single has been bought,
  // since it would deliver that one a second time.
  const { bought, fullDays } = dailySpecial.of(player);
  const gifts = giftsOf(activity);
  if (bought.includes(gift.AccID)) return '今天的已经拿过了';
  if (gift === gifts[0] && fullDays < daysNeeded()) return '全买的天数还不够';
  if (gift === gifts.at(-1) && paidSingles(activity).some(id => bought.includes(id))) return '请单独购买剩余礼包';
  return undefined;
}

/**
 * Both ways of getting a gift pass through here, so an unknown id and an obstacle are refused
 * alike for money and for ingots.
 */
function giftOnSale(player: Player, activity: Activity, giftId: number): Gift {
  const gift = giftsOf(activity).find(({ AccID }) => AccID === giftId) ?? refuse('没有这份礼包');
  const reason = obstacle(player, activity, gift);
  return reason ? refuse(reason) : gift;
}

function deliver(player: Player, activity: Activity, gift: Gift): void {
  const own = dailySpecial.of(player);
  const gifts = giftsOf(activity);
  const singles = paidSingles(activity);
  // The last gift marks the paid singles too: with singles 2, 3 and 4 and the last gift 5,
  // `bought` gains 5, 2, 3, 4. That blocks the singles for the day and makes the day a full one.
  own.bought.push(gift.AccID, ...(gift === gifts.at(-1) ? singles : []));
  if (gift === gifts[0]) own.isRewarded = true;
  // Runs after `bought` has been extended, so the purchase that completes the set counts. Only a
  // paid gift can add a day; a free one taken afterwards does not add another.
  if (gift.RechargeID && singles.every(id => own.bought.includes(id))) own.fullDays++;
  player.give(toGoods(gift.ChargedGift), mwinTypeConst.REWARD_TYPE_FESTIVAL_GIFT);
  pushActivities(player, DAILY_SPECIAL);
}
