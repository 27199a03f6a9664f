// Cards that pay every day, for a month or for ever.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { CARD_STATUS } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { activitiesOf, type Activity, pushActivities, requireActivity } from '../../base/activities';
import { sendLeftOvers } from '../../base/mail';
import { dayStart, daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

/**
 * Sells cards that give a daily reward, either until a date or for ever. Delivery writes the end
 * into `until`, from which `cardsOf` derives each card's status, and a claim adds the type to
 * `claimed`. The day change mails unclaimed rewards, empties `claimed` and moves expired cards
 * from `until` to `lapsed`, where they stay until the client marks them. Purchases, claims and
 * marks end with `pushActivities`, so that the client sees the new state.
 */
const MONTH_CARDS = 601;
const { INACTIVE, CLAIMABLE, CLAIMED } = CARD_STATUS;

/**
 * A type missing from `until` is a card that the player does not hold, which is not the same as an
 * end of 0.
 */
export const monthCards = new PlayerState('monthCards', () => ({
  /** When each card ends, by type; 0 for never. */
  until: {} as Record<number, number>,
  claimed: [] as number[],
  /** Cards that have run out, and are offered once more. */
  lapsed: [] as number[],
}));

/** A lifetime card makes rare heroes a tenth likelier. */
export const recruitLuck = (player: Player): number =>
  Object.values(monthCards.of(player).until).includes(0) ? 1.1 : 1;

export const feature: Feature = {
  activityKinds: {
    [MONTH_CARDS]: {
      detail: (player, activity) =>
        player.push(PacketID.WS_MSG_ACTIVITY_CARD_INFORMATION, {
          actId: activity.id,
          cardList: cardsOf(player, activity),
        }),
      hint: (player, activity) => cardsOf(player, activity).some(({ status }) => status === CLAIMABLE),
      offer(player, { batch }, uniqueId) {
        const card =
          tables.where('monthly_card', 'Batch', batch).find(row => row.UniqueID === uniqueId) ?? refuse('没有这张卡');
        const { until } = monthCards.of(player);
        if (until[card.type] === 0) refuse('这张卡一直有效，不用再买');
        const deliver = () => {
          // A `Validity` of 0 stores 0, a card without an end. Otherwise the days are added to the
          // present end, so buying 30 days with 5 left gives 35; a card not held starts from now.
          until[card.type] = card.Validity && dayStart(until[card.type] ?? player.game.clock.now(), card.Validity);
          player.give(toGoods(card.Stand), mwinTypeConst.REWARD_TYPE_MONTH_CARD_ACTIVITY);
          pushActivities(player, MONTH_CARDS);
        };
        return { rechargeId: card.RechargeID, deliver };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_MONTHLY_CARD]: (player, { actId, cardType }) => {
      const activity = requireActivity(player, actId, MONTH_CARDS);
      const status = cardsOf(player, activity).find(card => card.cardType === cardType)?.status;
      // A type without a row has no status and is refused here, so `rowOf` below is sure to find
      // its row.
      if (status !== CLAIMABLE) refuse(status ? '今天的已经领过了' : '还没有这张卡');
      monthCards.of(player).claimed.push(cardType);
      player.give(toGoods(rowOf(activity, cardType).Daily), mwinTypeConst.REWARD_TYPE_MONTH_CARD_ACTIVITY);
      pushActivities(player, MONTH_CARDS);
    },

    [PacketID.WS_MSG_ACTIVITY_MARKMONTHCARD]: (player, { cardTypes }) => {
      const own = monthCards.of(player);
      own.lapsed = own.lapsed.filter(type => !cardTypes.includes(type));
      pushActivities(player, MONTH_CARDS);
    },
  },

  onNewDay(player) {
    const own = monthCards.of(player);
    for (const activity of activitiesOf(player, MONTH_CARDS)) {
      // Has to run before `claimed` and `until` are rewritten below. A card that ends at this
      // moment is still in `until`, so an unclaimed reward for its last day is mailed too.
      const missed = cardsOf(player, activity).filter(({ status }) => status === CLAIMABLE);
      sendLeftOvers(
        player,
        '钱庄',
        missed.flatMap(({ cardType }) => toGoods(rowOf(activity, cardType).Daily)),
      );
    }
    // The test for more than 0 keeps lifetime cards from being taken for expired ones.
    const hasEnded = (time: number) => time > 0 && time <= player.game.clock.now();
    const cards = Object.entries(own.until);
    own.claimed = [];
    own.lapsed.push(...cards.filter(([, time]) => hasEnded(time)).map(([type]) => Number(type)));
    own.until = Object.fromEntries(cards.filter(([, time]) => !hasEnded(time)));
  },
};

const rowOf = ({ batch }: Activity, cardType: number) =>
  tables.where('monthly_card', 'Batch', batch).find(({ type }) => type === cardType)!;

function cardsOf(player: Player, { batch }: Activity) {
  const { until, claimed, lapsed } = monthCards.of(player);
  return tables.where('monthly_card', 'Batch', batch).map(({ type }) => {
    // Compared with `undefined` below, since a lifetime card's 0 is falsy as well. `days` is 0
    // both for a lifetime card and for one not held.
    const end = until[type];
    return {
      cardType: type,
      batch,
      status: end === undefined ? INACTIVE : claimed.includes(type) ? CLAIMED : CLAIMABLE,
      days: end ? daysBetween(player.game.clock.now(), end) : 0,
      send: lapsed.includes(type) ? 0 : 1,
    };
  });
}
