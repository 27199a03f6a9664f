// Resource missions: each day brings some errands of each type.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { COMMON_EVENTFLAG } from '#src/game/config/SharedConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import type { MissionAffairInfo } from '#src/gen/fields';
import { isAffairDone, markAffairDone, playAffair } from '../base/affairs';
import { requireFunction } from '../base/functions';
import type { Feature } from '../core/Feature';
import { type Goods, parseGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const ERRANDS_A_DAY = 3;
const RARE_CHANCE = 0.15;
const [NORMAL, RARE] = [0, 1];

/**
 * What one mission type has for a player: the errands still to do, and how many extra ones were
 * bought.
 */
interface Errands {
  pending: MissionAffairInfo[];
  /** Today. */
  bought: number;
}

/** A type gets its entry when it opens. */
export const errands = new PlayerState('errands', () => ({ types: {} as Record<number, Errands> }));

const rowsOf = (missionType: number) => tables.where('resource_missionaffair', 'MissionID', missionType);
/**
 * One price for each extra errand, in the order of buying, so the length is also the daily limit:
 * "10,20" allows two, the second for 20. String covers a cell that was read as a plain number.
 */
const pricesOf = (missionType: number): number[] =>
  String(tables.row('resource_mission', 'MissionID', missionType).Prize)
    .split(',')
    .map(Number);
const payOf = (affairId: number): Goods[] =>
  parseGoods(tables.row('resource_missionaffair', 'AffairID', affairId).AffairIcon);

/** Of the highest difficulty reached, or so many steps easier; a rare one is of the next. */
function draw(player: Player, missionType: number, easier = 0): MissionAffairInfo {
  const rows = rowsOf(missionType);
  // Rows must run from easy to hard. With index 4 reached, a normal draw takes row 4, two steps
  // easier takes row 2, and a rare one takes row 5.
  const reached = rows.findLastIndex(row => isReached(player, row.UnlockType, row.UnlockProgress));
  // Beyond the last row there is nothing rarer, so the draw falls back to a normal one.
  const rare = player.random.chance(RARE_CHANCE) ? rows[reached + 1] : undefined;
  return { affairId: (rare ?? rows[Math.max(0, reached - easier)]!).AffairID, affairType: rare ? RARE : NORMAL };
}

function topUp(player: Player, missionType: number): void {
  const { pending } = (errands.of(player).types[missionType] ??= { pending: [], bought: 0 });
  // The length serves as the number of steps easier, so an empty list gets the highest difficulty
  // reached, then one and two steps below it. Errands left over stay, and a list of three or more
  // gets nothing.
  while (pending.length < ERRANDS_A_DAY) pending.push(draw(player, missionType, pending.length));
}

/** Returns the types that have opened since the last call. */
function openReached(player: Player): number[] {
  const fresh = tables
    .rows('resource_mission')
    .filter(row => !errands.of(player).types[row.MissionID] && isReached(player, row.UnlockType, row.UnlockProgress))
    .map(row => row.MissionID);
  // topUp creates the entry, and the entry is what marks a type as opened, so the next call will
  // not return it again.
  for (const missionType of fresh) topUp(player, missionType);
  return fresh;
}

function ownType(player: Player, missionType: number): Errands {
  requireFunction(player, mfunctionUnlockConst.FUNC_ID.RES_INSTANCE);
  // Refuses types without an entry, so the answers below can rely on one.
  return errands.of(player).types[missionType] ?? refuse('这类委托还没开');
}

/** Whoever has done one by hand may have those like it done for him, and all easier ones of its type. */
function delegable(player: Player, missionType: number) {
  const rows = rowsOf(missionType);
  // With nothing done yet the index is -1, and the slice is empty.
  return rows.slice(0, rows.findLastIndex(row => isAffairDone(player, row.AffairID)) + 1);
}

function infoOf(player: Player, missionType: number) {
  // The type must have its entry already; callers pass open types only.
  const { pending, bought } = errands.of(player).types[missionType]!;
  const maxBuyCount = pricesOf(missionType).length;
  return {
    missionType,
    infos: pending,
    passBatchs: delegable(player, missionType).map(({ Batch }) => Batch),
    buyCountInfo: { maxBuyCount, remainBuyCount: maxBuyCount - bought },
  };
}

const openTypes = (player: Player): number[] => Object.keys(errands.of(player).types).map(Number);
const listOf = (player: Player, types = openTypes(player)) => ({ infos: types.map(type => infoOf(player, type)) });

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_RESOURCE_MISSION]: (player, { missionTypes }) =>
      listOf(
        player,
        openTypes(player).filter(type => missionTypes.includes(type)),
      ),

    [PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR]: (player, { missionType, index, dlgId, option }) => {
      const { pending } = ownType(player, missionType);
      const { affairId } = pending[index] ?? refuse('这件委托已经办完了');
      const result = playAffair(player, affairId, { dlgId, option }, { reward: payOf(affairId) });
      const isPassed = result.eventFlag === COMMON_EVENTFLAG.YES;
      // Only a passed errand leaves the list. The later ones move down by one, so an index holds
      // only until the next pass.
      if (isPassed) pending.splice(index, 1);
      return { missionType, index, result, success: Number(isPassed) };
    },

    [PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR_BUY]: (player, { missionType, buyCount }) => {
      const own = ownType(player, missionType);
      // Continues where the earlier purchases of the day stopped: with prices 10, 20, 30 and one
      // bought, two more cost 20 and 30. Past the end the slice comes out shorter than buyCount,
      // which refuses.
      const prices = pricesOf(missionType).slice(own.bought, own.bought + buyCount);
      if (!buyCount || prices.length < buyCount) refuse('今天的委托都揽完了');
      player.spend(prices.map(num => ({ itemId: ITEM_ID.INGOT, num })));
      own.bought += buyCount;
      // Bought errands are drawn without easing, one for each price paid.
      own.pending.push(...prices.map(() => draw(player, missionType)));
      // A whole list, since an open screen is not redrawn for added events.
      player.push(PacketID.WS_MSG_RESOURCE_MISSION, listOf(player));
      return { type: missionType, buyCountInfo: infoOf(player, missionType).buyCountInfo };
    },

    [PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS]: (player, { missionType }) => {
      const own = ownType(player, missionType);
      const [unlockType = 0, progress = 0] = tables.global(GLOBAL_ID.FAST_PASS_UNLOCK_CONDITION).map(Number);
      if (!isReached(player, unlockType, progress)) refuse('还不能托人代办');
      const ids = delegable(player, missionType).map(({ AffairID }) => AffairID);
      // Only errands the player may delegate are passed; harder ones stay pending. The refusal
      // below tells that case from an empty list.
      const passed = own.pending.filter(({ affairId }) => ids.includes(affairId));
      if (!passed.length) refuse(own.pending.length ? '这么难的活，先亲手办成一回，才能托人代办' : '没有要办的委托了');
      // Removed before infoOf runs, so the reply shows what is left.
      own.pending = own.pending.filter(errand => !passed.includes(errand));
      const rewardList = player.give(passed.flatMap(({ affairId }) => payOf(affairId)));
      return { info: infoOf(player, missionType), rewardList };
    },
  },

  atLogin: player => void openReached(player),
  afterRequest(player) {
    // Catches types that opened through the request just handled. At login the same call adds them
    // without a push.
    const fresh = openReached(player);
    if (fresh.length) player.push(PacketID.WS_MSG_RESOURCE_MISSION_ADD, listOf(player, fresh));
  },

  onNewDay(player) {
    for (const missionType of openTypes(player)) {
      // Purchases start again at the first price, while errands not yet done are carried over and
      // count towards the day's three.
      errands.of(player).types[missionType]!.bought = 0;
      topUp(player, missionType);
    }
  },

  veteran(player) {
    // Counting these as done by hand lets the veteran delegate them.
    for (const { AffairID, Batch } of tables.rows('resource_missionaffair'))
      if (Batch <= 3) markAffairDone(player, AffairID);
  },
};
