// The three draws, and their two exchanges.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { EXCHANGE_TYPE, mtreasureEquipConst, TREASURE_AREAS } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { JewelleryDrawSC } from '#src/gen/fields';
import { requireFunction } from '../../base/functions';
import type { Answers } from '../../core/Feature';
import { type Goods, pairGoods, times, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { incomeFactor } from './collection';

const { TREASURE, EQUIP, EXQUISITE } = mtreasureEquipConst.DRAW_TYPE;

const { DRAW, EQUIP_DRAW, EXQUISITE_DRAW } = mfunctionUnlockConst.FUNC_ID;
/**
 * Each kind of draw is unlocked as a function of its own. A new draw type needs an entry here, or
 * `requireFunction` gets `undefined`.
 */
const FUNCTIONS: Readonly<Record<number, number>> = {
  [TREASURE]: DRAW,
  [EQUIP]: EQUIP_DRAW,
  [EXQUISITE]: EXQUISITE_DRAW,
};
/** Treasure draws that open each further area's pool. */
const DRAWS_PER_AREA = 20;
const SCORE_PER_DRAW = 10;
const POLISHING_CLOTH = 3210011;
/** What every treasure draw brings besides. */
const BY_PRODUCTS: readonly Goods[] = [
  { itemId: ITEM_ID.YU_CHEN, num: 20 },
  { itemId: POLISHING_CLOTH, num: 1 },
];

const draws = new PlayerState('treasureDraws', () => ({
  /** `unspent` counts towards the exchange. */
  byType: {} as Record<number, { total: number; unspent: number }>,
}));

/**
 * The tally is made on first use and the stored object itself is returned, so a caller that
 * changes it changes the player's state.
 */
export const tallyOf = (player: Player, drawType: number) =>
  (draws.of(player).byType[drawType] ??= { total: 0, unspent: 0 });

/**
 * `total` only grows here and decides guarantees, pools and unlocks, while `unspent` is lowered
 * again by the exchange. The veteran setup calls this too, to count draws without rolling them.
 */
export function countDraws(player: Player, drawType: number, count: number): void {
  const tally = tallyOf(player, drawType);
  tally.total += count;
  tally.unspent += count;
  countDeed(player, PROGRESS.TREASURE_DRAWS_OF_ANY_KIND, count);
  if (drawType === TREASURE) countDeed(player, PROGRESS.TREASURE_DRAWS, count);
}

/**
 * This doubles as the check that a draw type exists. The handlers call it before `tallyOf`, so
 * that an unknown type is refused before a tally is made for it.
 */
const exchangeOf = (drawType: number) =>
  tables.find('treasure_draw_exchange', 'DrawType', drawType) ?? refuse('没有这种寻法');

/** The pool 0 holds all areas. */
const poolsOf = (player: Player, drawType: number): number[] => [
  0,
  ...TREASURE_AREAS.filter(area => drawType === TREASURE && tallyOf(player, TREASURE).total >= area * DRAWS_PER_AREA),
];

/** The player's `nth` draw; some are sure to reach a quality. */
function roll(player: Player, drawType: number, pool: number, nth: number): Goods {
  // Only treasure draws look at `pool`. The other types have a single list, chosen by the draw
  // type.
  const rows: readonly { Reward: readonly number[]; probability: number }[] =
    drawType === TREASURE
      ? tables.where('treasure_draw_pool', 'TreasureType', pool)
      : tables.where('treasure_draw_show', 'DrawType', drawType);
  // A guarantee falls due on each multiple of its `DrawNum`: one of 10 applies to the draws 10, 20
  // and 30. When several are due at once the highest quality counts, and when none is, `least` is
  // 0.
  const due = tables.where('treasure_draw_european', 'DrawType', drawType).filter(row => nth % row.DrawNum === 0);
  const least = Math.max(0, ...due.map(row => row.Quality));
  // The guarantee narrows the list before the pick, and the weights of the remaining rows decide
  // among them. At least one row must reach the quality, or there is nothing to pick from.
  const fitting = rows.filter(({ Reward }) => tables.row('item', 'ItemID', Reward[0]!).ItemQuality >= least);
  return pairGoods(player.random.pick(fitting, row => row.probability).Reward);
}

/**
 * The goods go out one line for each draw, not merged, so the client can show them singly. `total`
 * is read here, so draws must be counted before this is called.
 */
function deliver(player: Player, drawType: number, goods: readonly Goods[]): JewelleryDrawSC {
  player.give(goods);
  const drawInfos = goods.map(({ itemId, num }) => ({ itemId, count: num }));
  return { drawType, drawInfos, total: tallyOf(player, drawType).total };
}

const exchangeInfo = (player: Player, drawType: number) => ({
  drawType: exchangeOf(drawType).DrawType,
  unCostDrawTimes: tallyOf(player, drawType).unspent,
});

const drawInfo = (player: Player, drawType: number) => ({
  drawType: exchangeOf(drawType).DrawType,
  total: tallyOf(player, drawType).total,
  unlockDrawTypes: poolsOf(player, drawType),
});

export const drawAnswers: Answers = {
  [PacketID.WS_MSG_TREASURE_DRAW_INFO]: (player, { drawType }) => drawInfo(player, drawType),

  [PacketID.WS_MSG_TREASURE_DRAW]: (player, { drawType, type: pool, count }) => {
    // The exchange row also names the score item, as the first number of its `Cost`. Looking it up
    // first refuses an unknown draw type before `FUNCTIONS` is read.
    const scoreItem = exchangeOf(drawType).Cost[0]!;
    requireFunction(player, FUNCTIONS[drawType]!);
    if (count !== 1 && count !== 10) refuse('一次，或者十次');
    // Taken before the draws are counted, as the list is compared with a fresh one further down. A
    // treasure draw that lifts the total from 19 to 20 opens the pool of area 1, but cannot itself
    // be made from it.
    const pools = poolsOf(player, drawType);
    if (!pools.includes(pool)) refuse('那一带还去不了');
    // The checks of type, function, count and pool stand above this line, so a refused request has
    // not paid yet.
    player.spend(times(toGoods(tables.row('treasure_draw_base', 'DrawType', drawType).Cast), count));
    const before = tallyOf(player, drawType).total;
    // Numbers run on from the draws already made: ten draws after 95 are the 96th to the 105th,
    // and the 100th among them can meet a guarantee. `before` must be read ahead of `countDraws`,
    // or the numbers would be shifted.
    const goods = Array.from({ length: count }, (_, i) => roll(player, drawType, pool, before + i + 1));
    countDraws(player, drawType, count);
    // Counted over all draws, so that a small bonus is not rounded away from single ones.
    const scoreAt = (total: number) => Math.round(total * SCORE_PER_DRAW * incomeFactor(player, scoreItem));
    // The player gets the difference of two rounded totals. With a factor of 1.04 the first draw
    // gives 10 (10.4 rounded) and the second 11 (20.8 becomes 21, less 10), where rounding each
    // draw alone would give 10 every time.
    player.give([{ itemId: scoreItem, num: scoreAt(before + count) - scoreAt(before) }]);
    if (drawType === TREASURE) {
      // The message is built from what `give` returns, not from `BY_PRODUCTS`, so it names the
      // amounts that `give` reports.
      const gains = player.give(times(BY_PRODUCTS, count));
      const nameOf = (itemId: number) => tables.row('item', 'ItemID', itemId).ItemName;
      player.toast(`另得${gains.map(({ itemId, num }) => `${nameOf(itemId)}+${num}`).join('，')}`);
    }
    player.push(PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE_INFO, exchangeInfo(player, drawType));
    // Before the reply: new pools that come during the animation make the client drop the result.
    if (poolsOf(player, drawType).length > pools.length)
      player.push(PacketID.WS_MSG_TREASURE_DRAW_INFO, drawInfo(player, drawType));
    // The drawn goods are handed over last, after the score and the by-products, and make up the
    // reply.
    return deliver(player, drawType, goods);
  },

  [PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE_INFO]: (player, { drawType }) => exchangeInfo(player, drawType),

  [PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE]: (player, { drawType, exchangeType }) => {
    const row = exchangeOf(drawType);
    const tally = tallyOf(player, drawType);
    // The lock looks at all draws ever made, not at the unspent ones, so an exchange never closes
    // it again. With 30 draws made and 50 needed, the message asks for 20 more.
    if (tally.total < row.UnlockDrawNum) refuse(`再寻${row.UnlockDrawNum - tally.total}次才能兑换`);
    if (exchangeType === EXCHANGE_TYPE.SCORE) {
      player.spend([pairGoods(row.Cost)]);
      // The result goes out under the packet of an ordinary draw. It does not pass through
      // `countDraws`, so bought goods bring neither the tally nor a guarantee forward.
      player.push(
        PacketID.WS_MSG_TREASURE_DRAW,
        deliver(player, drawType, [pairGoods(player.random.pick(row.ScoreShow))]),
      );
    } else if (exchangeType === EXCHANGE_TYPE.DRAW_COUNT) {
      if (tally.unspent < row.DrawNum) refuse('次数还不够');
      // Only the unspent count is lowered, and what is left over stays: 60 unspent at a price of
      // 50 leaves 10. Lowering `total` as well would shift the guarantees and close pools.
      tally.unspent -= row.DrawNum;
      player.give([pairGoods(row.DrawNumReward)], mwinTypeConst.REWARD_BAG_TYPE);
    } else refuse('没有这种换法');
    player.push(PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE_INFO, exchangeInfo(player, drawType));
  },
};
