// The list of activities, their red dots and their free daily boxes. The kinds are in the files beside this one.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { ActivityInfo } from '#src/gen/fields';
import { activitiesOf, type Activity, kindOf, requireActivity } from '../../base/activities';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

/**
 * `boxes` lasts for a day and `told` for a login; the hooks below reset them.
 */
const activities = new PlayerState('activities', () => ({
  /** Today's, by activity. */
  boxes: {} as Record<number, number[]>,
  /** The red dot of each activity that the client knows; null before it has asked. */
  told: null as Record<number, number> | null,
}));

export const feature: Feature = {
  answers: {
    // `noteTold` also fills `told`, which switches on the comparison in `afterRequest`.
    [PacketID.WS_MSG_ACTIVITY_LIST]: player => {
      const activityList = activitiesOf(player).map(activity => infoOf(player, activity));
      noteTold(player, activityList);
      return { activityList };
    },

    // It may have ended since it was listed.
    [PacketID.WS_MSG_ACTIVITY_DETAIL_INFO]: (player, { actId }) => {
      const activity = activitiesOf(player).find(({ id }) => id === actId);
      if (activity) kindOf(player, activity.businessID)?.detail(player, activity);
    },

    [PacketID.WS_MSG_ACTIVITY_GET_DAILY_GIFT]: (player, { actId, boxId }) => {
      const activity = requireActivity(player, actId);
      // A box that the table does not list, one already taken and one that the kind holds back all
      // end in the same refusal, since `boxesLeft` leaves out all three.
      const box = boxesLeft(player, activity).find(({ GiftID }) => GiftID === boxId) ?? refuse('今天的已经领过了');
      (activities.of(player).boxes[actId] ??= []).push(boxId);
      player.give(toGoods(box.DailyGift), mwinTypeConst.REWARD_TYPE_FESTIVAL_GIFT);
      return { actId, boxId };
    },
  },

  // Until the client asks for the list again, `afterRequest` has nothing to compare with and stays
  // silent.
  atLogin: player => void (activities.of(player).told = null),
  onNewDay: player => void (activities.of(player).boxes = {}),

  // Compares the list as it is now with what the client knows, whatever the request was. If it
  // knew `{1: 0, 2: 1}` and now 1 has a red dot and 3 has come in place of 2, it is told that 2
  // closed, gets the entry of 3, and then the red dot of 1.
  afterRequest(player) {
    if (!activities.of(player).told) return;
    const list = activitiesOf(player).map(activity => infoOf(player, activity));
    const told = noteTold(player, list);
    const opened = list.filter(({ id }) => !(id in told));
    if (opened.length) player.push(PacketID.WS_MSG_ACTIVITY_LIST_UPDATE, { activityList: opened });
    // An activity that has just opened is passed over, because its entry already carried the hint.
    for (const { id, hint } of list)
      if (id in told && told[id] !== hint) player.push(PacketID.WS_MSG_ACTIVITY_RED_POINT, { id, hint });
  },
};

/** Tells what has closed since the client was last told, and returns what it knew until now. */
function noteTold(player: Player, list: ActivityInfo[]): Record<number, number> {
  // On the first request of a login there is no earlier knowledge, so nothing is reported as
  // closed. The keys of a record are strings, hence the conversion to numbers before they are
  // sent.
  const own = activities.of(player);
  const before = own.told ?? {};
  const told = Object.fromEntries(list.map(({ id, hint }) => [id, hint ?? 0]));
  own.told = told;
  for (const actId of Object.keys(before).map(Number))
    if (!(actId in told)) player.push(PacketID.WS_MSG_ACTIVITY_CLOSE, { actId });
  return before;
}

/**
 * A kind without `hasBox` holds nothing back, so only the boxes taken today are missing from the
 * result.
 */
function boxesLeft(player: Player, activity: Activity) {
  const taken = activities.of(player).boxes[activity.id] ?? [];
  const kind = kindOf(player, activity.businessID);
  return tables
    .where('business_gift', 'BusinessID', activity.businessID)
    .filter(({ GiftID }) => !taken.includes(GiftID) && (kind?.hasBox?.(player, activity, GiftID) ?? true));
}

/**
 * The dot is lit by a box that is left or by the kind's own `hint`; a kind without one depends on
 * its boxes alone.
 */
function infoOf(player: Player, activity: Activity) {
  const isRed = boxesLeft(player, activity).length > 0 || kindOf(player, activity.businessID)?.hint?.(player, activity);
  return { ...activity, hint: isRed ? 1 : 0, dailyGiftList: activities.of(player).boxes[activity.id] ?? [] };
}
