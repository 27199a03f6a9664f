// Achievements, and the gifts that can be bought for having claimed so many of one system.
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../../core/Feature';
import { toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { progressOf } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { addTip } from './tips';

/** The achievements' row in `task_completetips`. */
const TIP_TYPE = 3;

type Achievement = Row<'achieve_main'>;

export const achievements = new PlayerState('achievements', () => ({
  /** The highest that each counter has been: what was reached stays reached. */
  best: {} as Record<number, number>,
  claimed: [] as number[],
  bought: [] as number[],
  /** The client has its list, and is told of changes. */
  isListed: false,
}));

export const feature: Feature = {
  answers: {
    // Counters are raised before the lists are built, because claimable compares against `best`.
    // Raising them here also uses up the rise, so afterRequest does not repeat as updates what
    // this reply already holds.
    [PacketID.WS_MSG_ACHIEVE_INFO]: player => {
      const own = achievements.of(player);
      raiseCounters(player);
      own.isListed = true;
      const lists = counters().map(type => [type, { canPickList: claimable(player, type).map(({ ID }) => ID) }]);
      return { achievesMap: own.best, canPickList: Object.fromEntries(lists) };
    },

    [PacketID.WS_MSG_ACHIEVE_GIFT_INFO]: player => {
      // Several gifts share a system, so the set leaves one entry for each.
      const systems = [...new Set(tables.rows('achieve_gift').map(({ SysType }) => SysType))];
      return {
        giftMap: Object.fromEntries(systems.map(system => [system, claimedIn(player, system)])),
        canPickList: Object.fromEntries(systems.map(system => [system, { canPickList: onSale(player, system) }])),
      };
    },

    [PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN]: (player, { achieveId }) => {
      const row = tables.find('achieve_main', 'ID', achieveId) ?? refuse('没有这项成就');
      const { claimed } = achievements.of(player);
      if (claimed.includes(achieveId)) refuse('已经领过了');
      // `best` is as the last raise left it. The test compares row objects, so it relies on `find`
      // and `where` handing out the same ones.
      if (!claimable(player, row.AchieveSysType).includes(row)) refuse('还差一点');
      // The claim has to be noted before the gifts are worked out: their progress is the number of
      // claimed achievements, and this one may put a gift on sale.
      claimed.push(achieveId);
      player.give(toGoods(row.reward), mwinTypeConst.REWARD_TYPE_ACHIEVE_PICK);
      const sysType = row.SysType;
      const gifts = { sysType, progress: claimedIn(player, sysType), canPickList: onSale(player, sysType) };
      player.push(PacketID.WS_MSG_ACHIEVE_GIFT_UPDATE, gifts);
      return { achieveId };
    },

    [PacketID.WS_MSG_ACHIEVE_GET_GIFT]: (player, { giftId }) => {
      const gift = tables.find('achieve_gift', 'ID', giftId) ?? refuse('没有这份礼包');
      const { bought } = achievements.of(player);
      if (bought.includes(giftId)) refuse('已经买过了');
      if (!onSale(player, gift.SysType).includes(giftId)) refuse('再领几项成就才能买');
      // Payment comes first, so if it throws, the gift is neither noted as bought nor handed over.
      player.spend(toGoods([gift.prize as [number, number]]));
      bought.push(giftId);
      player.give(toGoods(gift.item), mwinTypeConst.REWARD_TYPE_ACHIEVE_GIFT_PICK);
      return { giftId };
    },
  },

  // A fresh login holds no list yet, so updates wait until the client has asked for it.
  atLogin: player => void (achievements.of(player).isListed = false),

  afterRequest(player) {
    const { best, isListed } = achievements.of(player);
    // Without a list the counters are not raised either; the rise is left for the list request to
    // take up.
    if (!isListed) return;
    for (const { type, from } of raiseCounters(player)) {
      const due = claimable(player, type);
      const update = { achieveType: type, progress: best[type]!, canPickList: due.map(({ ID }) => ID) };
      // One counter can serve achievements of several systems, and each of these gets its own
      // message.
      for (const sysType of new Set(rowsOf(type).map(({ SysType }) => SysType)))
        player.push(PacketID.WS_MSG_ACHIEVE_UPDATE, { sysType, ...update });
      // Only steps crossed by this rise count, and the last in table order wins. With steps at 5
      // and 10, a rise from 4 to 10 gives one tip, for 10; older unclaimed steps give none.
      const reached = due.findLast(({ ProgressParam }) => ProgressParam > from);
      if (reached) addTip(player, TIP_TYPE, reached.Desc.split('。')[0]!);
    }
  },

  /** The last step of each counter is left to claim, and all that the features after this one add. */
  veteran(player) {
    // `best` starts out empty, so nothing would be claimable below without this.
    raiseCounters(player);
    // A counter with three reached steps has the first two marked as claimed; one with a single
    // step keeps it open.
    const earlier = counters().flatMap(type => claimable(player, type).slice(0, -1));
    achievements.of(player).claimed.push(...earlier.map(({ ID }) => ID));
  },
};

const counters = (): number[] => [...new Set(tables.rows('achieve_main').map(row => row.AchieveSysType))];
const rowsOf = (type: number): readonly Achievement[] => tables.where('achieve_main', 'AchieveSysType', type);

/** Returns the counters that have risen, with their former values. */
function raiseCounters(player: Player): { type: number; from: number }[] {
  const { best } = achievements.of(player);
  // A counter never falls: with a best of 8 and a current progress of 6 it stays at 8 and is not
  // returned.
  return counters().flatMap(type => {
    const from = best[type] ?? 0;
    best[type] = Math.max(from, progressOf(player, type));
    return best[type] > from ? [{ type, from }] : [];
  });
}

/**
 * The steps of a counter that are reached and not yet claimed, in table order; callers rely on
 * that order for the last one.
 */
function claimable(player: Player, type: number): Achievement[] {
  const { best, claimed } = achievements.of(player);
  return rowsOf(type).filter(({ ID, ProgressParam }) => ProgressParam <= (best[type] ?? 0) && !claimed.includes(ID));
}

const claimedIn = (player: Player, system: number): number =>
  tables.where('achieve_main', 'SysType', system).filter(({ ID }) => achievements.of(player).claimed.includes(ID))
    .length;

/**
 * A gift's ProgressParam is measured in claimed achievements of its system, not in reached ones.
 */
const onSale = (player: Player, system: number): number[] =>
  tables
    .where('achieve_gift', 'SysType', system)
    .filter(
      gift => gift.ProgressParam <= claimedIn(player, system) && !achievements.of(player).bought.includes(gift.ID),
    )
    .map(({ ID }) => ID);
