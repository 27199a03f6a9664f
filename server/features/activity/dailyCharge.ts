// A gift for the day's first payment; the gifts take turns.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf, type Activity, pushActivities, requireActivity } from '../../base/activities';
import { sendLeftOvers } from '../../base/mail';
import { recharges } from '../../base/recharges';
import { daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

const DAILY_CHARGE = 1701;
const { LOCK, UNLOCK, GOT } = mactivityConst.GET_STATE;

const dailyCharge = new PlayerState('dailyCharge', () => ({ isClaimed: false }));

export const feature: Feature = {
  activityKinds: {
    [DAILY_CHARGE]: {
      // The client gets today's sum and today's gift together with the state that follows from the
      // two.
      detail: (player, activity) =>
        player.push(PacketID.WS_MSG_ACTIVITY_DAILY_CHARGE_INFO, {
          actId: activity.id,
          amount: recharges.of(player).today,
          giftId: giftOf(player, activity).ID,
          state: stateOf(player, activity),
        }),
      hint: (player, activity) => stateOf(player, activity) === UNLOCK,
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_DAILY_CHARGE_GET]: (player, { actId }) => {
      const activity = requireActivity(player, actId, DAILY_CHARGE);
      const state = stateOf(player, activity);
      // Only UNLOCK passes. The other two states differ just in the text: claimed already, or not
      // enough paid today.
      if (state !== UNLOCK) refuse(state === GOT ? '今天的已经领过了' : '今天还没充够');
      dailyCharge.of(player).isClaimed = true;
      player.give(toGoods(giftOf(player, activity).Content), mwinTypeConst.REWARD_TYPE_RECHARGE);
      return { actId, state: GOT };
    },
  },

  on: { recharged: player => pushActivities(player, DAILY_CHARGE) },
  // Mails a gift that was earned but not fetched. The clock already shows the new day, so the gift
  // is looked up one day back, while `today` must still hold the old day's sum when this runs.
  onNewDay(player) {
    const own = dailyCharge.of(player);
    for (const activity of activitiesOf(player, DAILY_CHARGE)) {
      const { FRAmount, Content } = giftOf(player, activity, 1);
      if (!own.isClaimed && recharges.of(player).today >= FRAmount) sendLeftOvers(player, '钱庄', toGoods(Content));
    }
    // Cleared after the loop, which still asks whether the old day's gift was claimed.
    own.isClaimed = false;
  },
};

/**
 * The batch's gifts repeat in table order from the activity's start. With 7 gifts and 9 days gone,
 * today's has index 9 % 7 = 2, and with `daysAgo` 1 it is index 1.
 */
function giftOf(player: Player, { batch, startTime }: Activity, daysAgo = 0) {
  const gifts = tables.where('dailycharge_config', 'Batch', batch);
  return gifts[(daysBetween(startTime, player.game.clock.now()) - daysAgo) % gifts.length]!;
}

/**
 * The claim is looked at first: today's sum still reaches the amount after it, and would otherwise
 * give UNLOCK again.
 */
function stateOf(player: Player, activity: Activity): number {
  if (dailyCharge.of(player).isClaimed) return GOT;
  return recharges.of(player).today >= giftOf(player, activity).FRAmount ? UNLOCK : LOCK;
}
