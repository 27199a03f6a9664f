// Bags that are offered once, for a day: when the player has come so far, or has spent the last of something.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { RUNS_SHORT } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf } from '../../base/activities';
import { DAY } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

/**
 * Everything here hangs on one saved end time per bag: a bag is on sale while that time lies
 * ahead, and a bag with an entry is not offered again. Spending the last of an item offers the
 * bags tied to it, while login and the end of a request check the bags tied to progress. Buying
 * goes through `offer`, whose `deliver` closes the bag and tells the client to remove it.
 */
const PUSH_GIFT = 401;

type Bag = Row<'popup_config'>;

/** When each bag that has been offered ends; 0 once it is bought. */
export const pushGifts = new PlayerState('pushGifts', () => ({ until: {} as Record<number, number> }));

export const feature: Feature = {
  activityKinds: {
    [PUSH_GIFT]: {
      detail(player, { id, batch }) {
        const giftBagInfos = bagsOf(batch)
          .filter(bag => isLive(player, bag))
          .map(bag => infoOf(player, bag));
        player.push(PacketID.WS_MSG_ACTIVITY_PUSH_GIFT, { actId: id, giftBagInfos });
      },
      offer(player, { id, batch }, giftBagId) {
        const bag =
          bagsOf(batch).find(one => one.UniqueID === giftBagId && isLive(player, one)) ?? refuse('这份礼包已经收走了');
        const deliver = () => {
          // A 0 is never later than the clock, so the bag stops being live, yet its key stays and
          // `offerBags` passes it over.
          pushGifts.of(player).until[giftBagId] = 0;
          player.give(toGoods(bag.GiftContent), mwinTypeConst.REWARD_TYPE_PUSH_GIFT_BAG_ACTIVITY);
          player.push(PacketID.WS_MSG_ACTIVITY_DELETE_GIFT, { actId: id, giftBagId });
        };
        return { rechargeId: bag.RechargeID, deliver };
      },
    },
  },

  on: {
    spent(player, { itemId }) {
      // A spend that leaves even one of the item offers nothing.
      if (!player.count(itemId))
        offerBags(player, bag => bag.TriggerCondition === RUNS_SHORT && bag.TriggerParam === itemId);
    },
  },
  atLogin: offerEarned,
  afterRequest: offerEarned,

  // All are long past.
  veteran(player) {
    for (const { UniqueID } of tables.rows('popup_config')) pushGifts.of(player).until[UniqueID] = 0;
  },
};

const bagsOf = (batch: number) => tables.where('popup_config', 'Batch', batch);
const infoOf = (player: Player, { UniqueID }: Bag) => ({
  giftBagId: UniqueID,
  endTime: pushGifts.of(player).until[UniqueID] ?? 0,
});
/**
 * A bag without an entry counts as ending at 0, so it is not live and cannot be bought.
 */
const isLive = (player: Player, bag: Bag): boolean => infoOf(player, bag).endTime > player.game.clock.now();

function offerEarned(player: Player): void {
  offerBags(
    player,
    bag => bag.TriggerCondition !== RUNS_SHORT && isReached(player, bag.TriggerCondition, bag.TriggerParam),
  );
}

function offerBags(player: Player, isDue: (bag: Bag) => boolean): void {
  const { until } = pushGifts.of(player);
  for (const { id, batch } of activitiesOf(player, PUSH_GIFT)) {
    // The test is for the key, not the value, because a bought bag holds 0.
    const bags = bagsOf(batch).filter(bag => !(bag.UniqueID in until) && isDue(bag));
    // The times must be written before `infoOf` reads them, or the client would be told an end of
    // 0.
    for (const { UniqueID } of bags) until[UniqueID] = player.game.clock.now() + DAY;
    const giftBagInfos = bags.map(bag => infoOf(player, bag));
    if (bags.length) player.push(PacketID.WS_MSG_ACTIVITY_PUSH_GIFT_UPDATE, { actId: id, giftBagInfos });
  }
}
