// A gift for each day on which the player comes. The two kinds take turns, since the client keeps one record.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import { type Activity, type ActivityKind, endingNow, requireActivity } from '../../base/activities';
import { sendLeftOvers } from '../../base/mail';
import { dayStart, daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

/**
 * Counts the days on which a player comes during a round and lets one gift be claimed for each.
 * `infoOf` is the one place that starts a round's record and counts today; `giftsDue` runs it
 * first, so even asking for a hint counts the day. `unclaimedOf` only reads, which lets the day
 * change mail what was left without adding a day. Both kinds share one record, and the start time
 * tells whose it is.
 */
const [FIRST_WEEK, LATER_WEEK] = [501, 502];

/** Of the round that began at `startTime`. */
const loginGifts = new PlayerState('loginGifts', () => ({
  startTime: 0,
  lastDay: 0,
  score: 0,
  receives: [] as number[],
}));

const kind: ActivityKind = {
  period: 30,
  detail: (player, activity) => player.push(PacketID.WS_MSG_ACTIVITY_LOGIN_UPDATE, infoOf(player, activity)),
  hint: (player, activity) => giftsDue(player, activity).length > 0,
  // Who has not come yet could no longer get them all.
  isOver: (player, { startTime, endTime, batch }) =>
    loginGifts.of(player).startTime !== startTime &&
    daysBetween(player.game.clock.now(), endTime) < tables.where('contlogin_config', 'Batch', batch).length,
};

export const feature: Feature = {
  activityKinds: { [FIRST_WEEK]: kind, [LATER_WEEK]: kind },
  answers: {
    [PacketID.WS_MSG_ACTIVITY_LOGIN_UPDATE]: (player, { actId, levelId }) => {
      const activity = requireActivity(player, actId, FIRST_WEEK, LATER_WEEK);
      const gift = giftsDue(player, activity).find(({ ID }) => ID === levelId) ?? refuse('这一天的礼现在领不了');
      const [itemId = 0, num = 0] = gift.Content;
      // Fetched after `giftsDue`, which may have replaced the list for a new round.
      loginGifts.of(player).receives.push(levelId);
      player.give([{ itemId, num }], mwinTypeConst.REWARD_TYPE_NO_REPEAT_LOGIN_AWARD);
      return infoOf(player, activity);
    },
  },
  onNewDay(player) {
    const { startTime } = loginGifts.of(player);
    // A round that the player never joined does not match the stored start time, so nothing is
    // mailed for it.
    const ended = [FIRST_WEEK, LATER_WEEK]
      .flatMap(id => endingNow(player, id))
      .find(one => one.startTime === startTime);
    if (ended)
      sendLeftOvers(
        player,
        '半山客栈',
        unclaimedOf(player, ended).flatMap(({ Content }) => toGoods([Content as [number, number]])),
      );
  },
};

/** Only asked while the player is there, so today counts. */
function infoOf(player: Player, { id, startTime }: Activity) {
  const own = loginGifts.of(player);
  // A new round sets `lastDay` to 0, so the next check counts today at once and the score becomes
  // 1.
  if (own.startTime !== startTime) Object.assign(own, { startTime, lastDay: 0, score: 0, receives: [] });
  const today = dayStart(player.game.clock.now());
  // Later calls on the same day find `lastDay` equal and leave the score alone. A missed day adds
  // nothing but does not reset the score.
  if (own.lastDay !== today) Object.assign(own, { lastDay: today, score: own.score + 1 });
  return { actId: id, score: own.score, receives: own.receives };
}

function giftsDue(player: Player, activity: Activity) {
  infoOf(player, activity); // counts today
  return unclaimedOf(player, activity);
}

/**
 * Gift ids are compared with the number of days counted: a score of 3 with gift 1 received leaves
 * gifts 2 and 3.
 */
function unclaimedOf(player: Player, { batch }: Activity) {
  const { score, receives } = loginGifts.of(player);
  return tables.where('contlogin_config', 'Batch', batch).filter(({ ID }) => ID <= score && !receives.includes(ID));
}
