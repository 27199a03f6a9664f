/*
 * Offers the client a single activity, the month card. The list request returns it with the start
 * of the player's own account data, and the detail request pushes the cards of its batch in a
 * separate message.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { tables } from '../core/Tables';

const MONTH_CARD = { id: 1, businessID: 601, batch: 1 };

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ACTIVITY_LIST]: player => ({
      activityList: [{ ...MONTH_CARD, startTime: player.data.since, endTime: 0, hint: 0, dailyGiftList: [] }],
    }),
    /** Each kind tells its details in a message of its own. */
    [PacketID.WS_MSG_ACTIVITY_DETAIL_INFO]: (player, { actId }) => {
      // Another id gets neither an answer nor a push.
      if (actId !== MONTH_CARD.id) return;
      const cards = tables.rows('monthly_card').filter(row => row.Batch === MONTH_CARD.batch);
      player.push(PacketID.WS_MSG_ACTIVITY_CARD_INFORMATION, {
        actId,
        cardList: cards.map(row => ({ cardType: row.type, status: 0, days: 0, batch: MONTH_CARD.batch, send: 1 })),
      });
    },
  },
};
