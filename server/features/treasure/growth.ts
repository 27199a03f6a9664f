// Activation, levels, stars and awakening.
import { ITEM_ID } from '#src/game/config/ItemId';
import { LEVEL_STEP, PATCH_COLUMNS } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { CostItemInfo } from '#src/gen/fields';
import { requireFunction } from '../../base/functions';
import { refreshHeroes } from '../../base/heroes';
import { stackOf } from '../../base/stacks';
import type { Answers } from '../../core/Feature';
import { type Goods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';
import { findTreasure, infoOf, isFullStar, rowOf, type Treasure, treasureOf, treasures } from './collection';

/**
 * Adds the deed to the shared `Deeds` interface, so that `player.did` below accepts its name and
 * checks its payload.
 */
declare module '../../core/Feature' {
  interface Deeds {
    treasureActivated: { treasureId: number };
  }
}

const TREASURE_FUNCTION = 4030;

/**
 * The star is the index, so the rows of a quality must stand in the order of their stars, starting
 * with star 0. The row describes the present star: its level limit and the price of the next star.
 */
const starRow = (own: Treasure) => tables.where('treasure_star', 'Quality', rowOf(own).Quality)[own.star]!;

/** The picked fragments, which must be of treasures at their full star and meet the row's counts exactly. */
function genericFragments(
  player: Player,
  picks: readonly CostItemInfo[],
  needs: Partial<Row<'treasure_awake'>>,
): Goods[] {
  // Starts with what the row asks for in each quality, and a column that the row lacks counts as
  // 0. `treasure_star` and `treasure_awake` rows both fit, because only the patch columns are
  // read.
  const missing = new Map<number, number>(PATCH_COLUMNS.map(([column, quality]) => [quality, needs[column] ?? 0]));
  const goods = picks.map(({ uid, count }) => {
    const { itemId } = stackOf(player, uid);
    // Leads from the fragment back to the treasure that it activates. An item that is no fragment
    // has no row, and a treasure that the player does not own is not found; both are refused
    // below.
    const row = tables.find('treasure_base', 'ActivateItem', itemId);
    const source = row && findTreasure(player, row.TreasureID);
    if (!source || !isFullStar(source)) refuse('只有满星珍宝的碎片能当材料');
    const { ItemQuality } = tables.row('item', 'ItemID', itemId);
    // A quality that the row does not ask for starts at 0 and so goes negative, which the check
    // after the loop refuses like a shortage.
    missing.set(ItemQuality, (missing.get(ItemQuality) ?? 0) - count);
    return { itemId, num: count };
  });
  // Each quality must end at exactly 0. With 3 needed, picks of 2 and 1 pass, while 2 alone leaves
  // 1 and 4 leaves -1, and both are refused.
  if ([...missing.values()].some(Boolean)) refuse('碎片的数目不对');
  return goods;
}

/**
 * The common end of each step of growth. It must come after the change, because the heroes'
 * attributes include a share that is worked out from the treasures as they now are.
 */
function grown(player: Player, own: Treasure) {
  refreshHeroes(player);
  return { info: infoOf(own) };
}

export const growthAnswers: Answers = {
  [PacketID.WS_MSG_TREASURE_DETAIL]: player => ({ actInfos: treasures.of(player).active.map(infoOf) }),

  [PacketID.WS_MSG_TREASURE_ACTIVATE]: (player, { modelId }) => {
    requireFunction(player, TREASURE_FUNCTION);
    const { ActivateItem, ItemNum, Coin } =
      tables.find('treasure_base', 'TreasureID', modelId) ?? refuse('没有这件珍宝');
    // Checked before paying. A second entry with the same id would never be reached by
    // `findTreasure`, which stops at the first, yet would count in the power sum.
    if (findTreasure(player, modelId)) refuse('这件珍宝已经激活了');
    player.spend([
      { itemId: ActivateItem, num: ItemNum },
      { itemId: ITEM_ID.SILVER, num: Coin },
    ]);
    // A new treasure starts at level 0, which already has a row of base attributes by its index.
    const own: Treasure = { modelId, lv: 0, star: 0, awaken: 0, challenges: [] };
    treasures.of(player).active.push(own);
    countDeed(player, PROGRESS.TREASURES_ACTIVATED);
    player.did('treasureActivated', { treasureId: modelId });
    return grown(player, own);
  },

  [PacketID.WS_MSG_TREASURE_UP_LEVEL]: (player, { modelId, quick }) => {
    const own = treasureOf(player, modelId);
    const { LevLimit } = starRow(own);
    if (own.lv >= LevLimit) refuse('等级到顶了');
    // A quick upgrade goes to the next multiple of the step. If the step were 5, level 7 would go
    // to 10 and level 10 to 15, and a limit of 12 would stop the latter at 12.
    const target = Math.min(LevLimit, quick ? LEVEL_STEP * (Math.floor(own.lv / LEVEL_STEP) + 1) : own.lv + 1);
    // One row for each level gained, without the present one and with the target: from 7 to 10 the
    // rows 8, 9 and 10 are paid. The star matters too, since the price rows are kept by star.
    const levels = tables
      .where('treasure_upgrade', 'Quality', rowOf(own).Quality)
      .filter(({ StarLV, Lev }) => StarLV === own.star && Lev > own.lv && Lev <= target);
    player.spend(levels.flatMap(row => toGoods(row.Cast)));
    own.lv = target;
    return grown(player, own);
  },

  [PacketID.WS_MSG_TREASURE_UP_STAR]: (player, { modelId, costInfos }) => {
    const own = treasureOf(player, modelId);
    const row = starRow(own);
    // The last star still has a row, so only this check keeps the star from going past the end of
    // the table, where `starRow` would find nothing.
    if (isFullStar(own)) refuse('已经满星了');
    if (own.lv < row.LevLimit) refuse(`先升到${row.LevLimit}级`);
    const fragments = { itemId: rowOf(own).ActivateItem, num: row.SelfPatch };
    // Own fragments, the listed price and the picked fragments are paid in one call.
    // `genericFragments` runs while the list is being built, so wrong picks are refused before
    // anything is spent.
    player.spend([fragments, ...toGoods(row.Cast), ...genericFragments(player, costInfos, row)]);
    own.star++;
    countDeed(player, PROGRESS.TREASURE_STAR_UPS);
    return grown(player, own);
  },

  [PacketID.WS_MSG_TREASURE_AWAKE]: (player, { modelId, costInfos }) => {
    const own = treasureOf(player, modelId);
    // A quality without a row in `treasure_awake` cannot awaken at all.
    const needs = tables.find('treasure_awake', 'Quality', rowOf(own).Quality) ?? refuse('这件珍宝不能觉醒');
    if (own.awaken) refuse('已经觉醒了');
    if (!isFullStar(own)) refuse('满星之后才能觉醒');
    player.spend(genericFragments(player, costInfos, needs));
    // There is one awakening only, and the check above refuses a second. It adds 40 times the
    // quality to the fight power.
    own.awaken = 1;
    countDeed(player, PROGRESS.TREASURES_AWAKENED);
    return grown(player, own);
  },
};
