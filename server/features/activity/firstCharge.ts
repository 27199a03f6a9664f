// The gifts for a first payment: three tiers, each paying on six days from the one on which it was reached.
import { ITEM_ID } from '#src/game/config/ItemId';
import { CENTS, OFFER_SEEN } from '#src/game/features/activity/ActivityConst';
import { PacketID } from '#src/game/net/PacketID';
import { pushActivities, requireActivity } from '../../base/activities';
import { recharges } from '../../base/recharges';
import { daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';

const FIRST_CHARGE = 201;
const DAYS = [1, 2, 3, 4, 5, 6] as const;

/**
 * `reachedAt` is the clock's time at the payment that reached the tier, and `picked` holds the
 * numbers from `DAYS` already paid out.
 */
interface Tier {
  reachedAt: number;
  picked: number[];
}

export const firstCharge = new PlayerState('firstCharge', () => ({ isSeen: false, tiers: {} as Record<number, Tier> }));

export const feature: Feature = {
  activityKinds: {
    [FIRST_CHARGE]: {
      detail(player, { id: actId }) {
        // Only tiers that have been reached have a record; the client gets no entry for the
        // others.
        const records = Object.entries(firstCharge.of(player).tiers).map(
          ([id, tier]) => [id, { id: Number(id), canPick: daysCome(player, tier), picked: tier.picked }] as const,
        );
        const total = recharges.of(player).total * CENTS;
        player.push(PacketID.WA_MSG_ACTIVITY_FIRST_CHARGE_GIFT_INFO, {
          actId,
          total,
          recMap: Object.fromEntries(records),
        });
      },
      hint: player => Object.values(firstCharge.of(player).tiers).some(tier => daysDue(player, tier).length),
      // A tier not yet reached has no record, so its length is undefined and the activity stays
      // listed. It is over once each tier in the table has paid its six days.
      isOver: player =>
        tables
          .rows('firstrecharge_config')
          .every(({ FRID }) => firstCharge.of(player).tiers[FRID]?.picked.length === DAYS.length),
    },
  },

  answers: {
    [PacketID.WS_MSG_SHOW_FIRST_RECHARGE]: player => void (firstCharge.of(player).isSeen = true),

    // The client lists the gifts from the record that it has, so the answer goes before the new record.
    [PacketID.WA_MSG_ACTIVITY_FIRST_CHARGE_GET_GIFT]: (player, { actId, id }) => {
      requireActivity(player, actId, FIRST_CHARGE);
      const tier = firstCharge.of(player).tiers[id] ?? refuse('还没充到这一档');
      // Days that were missed are not lost. Whoever reaches a tier and first claims three days
      // later gets days 1 to 4 at once.
      const due = daysDue(player, tier);
      if (!due.length) refuse('今天的已经领过了');
      const row = tables.row('firstrecharge_config', 'FRID', id);
      // Decided anew at each claim, for all the days that it pays. Day 3 reads the column `Gift3`
      // if the count is above 0, and `EvilGift3` otherwise.
      const side = player.count(ITEM_ID.MORAL) > 0 ? 'Gift' : 'EvilGift';
      tier.picked.push(...due);
      player.give(due.flatMap(day => toGoods(row[`${side}${day}`])));
      player.push(PacketID.WA_MSG_ACTIVITY_FIRST_CHARGE_GET_GIFT, null);
      pushActivities(player, FIRST_CHARGE);
    },
  },

  on: {
    // The sum is that of all time, so one payment can reach several tiers. `??=` keeps an existing
    // record: a later payment neither restarts its days nor forgets what was picked.
    recharged(player) {
      for (const { FRID, FRAmount } of tables.rows('firstrecharge_config'))
        if (recharges.of(player).total >= FRAmount)
          firstCharge.of(player).tiers[FRID] ??= { reachedAt: player.game.clock.now(), picked: [] };
      pushActivities(player, FIRST_CHARGE);
    },
  },

  atLogin: player => (firstCharge.of(player).isSeen ? { firstRecharge: OFFER_SEEN } : {}),
  veteran: player => void (firstCharge.of(player).isSeen = true),
};

/**
 * The day of the payment counts as the first: 0 days later gives [1], 2 days later [1, 2, 3]. From
 * the fifth day after it the slice gives all six, however much time passes.
 */
const daysCome = (player: Player, { reachedAt }: Tier) =>
  DAYS.slice(0, daysBetween(reachedAt, player.game.clock.now()) + 1);
const daysDue = (player: Player, tier: Tier) => daysCome(player, tier).filter(day => !tier.picked.includes(day));
