// What a break costs, and which items the player has chosen for it.
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import type { ItemAttrInfo } from '#src/gen/messages';
import { KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import type { BreakCostEntry, BreakItemCost, BreakSeriesCost } from '../../SkillConst';

/** The fixed items first; nothing is chosen yet. */
export function makeCost({ ItemID, ItemSeries }: Row<'skilllayer'>): BreakCostEntry[] {
  const held = (itemId: number) => BagLogic.instance.getItemNumById(itemId);
  const fixed = toItemNums(ItemID).map(({ itemId, num }): BreakItemCost => ({
    costType: 'item',
    itemId,
    needTot: num,
    selTot: held(itemId),
  }));
  const series = ItemSeries.map(([itemType = 0, itemQuality = 0, seriesId = 0, needTot = 0]): BreakSeriesCost => {
    const stacks = KnightSkillBreakUtil.getBreakAllItemByType(itemType, itemQuality, seriesId);
    const map = new Map(
      stacks.map(({ itemId, uuid }, idx) => [uuid, { itemId, uuid, idx, num: held(itemId), sel: 0 }]),
    );
    return {
      costType: 'series',
      itemType,
      itemQuality,
      seriesId,
      needTot,
      selTot: 0,
      selInfo: { selUuids: new Set(), map },
    };
  });
  return [...fixed, ...series];
}

/** Follows the bag in place: the counts held and the stacks on offer. The choices stay. */
export function recount(costs: readonly BreakCostEntry[], layer: Row<'skilllayer'>): void {
  makeCost(layer).forEach((fresh, i) => {
    const cost = costs[i]!;
    if (cost.costType === 'item' || fresh.costType === 'item') return void (cost.selTot = fresh.selTot);
    const { map } = cost.selInfo;
    for (const [uuid, offer] of fresh.selInfo.map) {
      const known = map.get(uuid);
      if (known) known.num = offer.num;
      else map.set(uuid, { ...offer, idx: map.size });
    }
  });
}

export const NOTHING_FITS = '行囊里没有合用的材料';

/** Names the places that have an item for the cost. */
export function placesFor({ itemType, itemQuality, seriesId }: BreakSeriesCost): string {
  const item = ItemCfg.getTypeItemCfgByItemType(itemType)?.find(
    ({ ItemQuality, Param3 }) => ItemQuality === itemQuality && (!seriesId || Param3 === seriesId),
  );
  const sources = item ? BagItemLogic.instance.getSource(item.ItemID) : [];
  return sources.map(id => ItemCfg.getItemSource(id)?.ButtonDes).join('、');
}

/** The server takes the fixed items from the layer's row, so only the chosen ones are listed. */
export const getSelItemCost = (costs: readonly BreakCostEntry[]): ItemAttrInfo[] =>
  costs.flatMap(cost => {
    if (cost.costType === 'item') return [];
    const { selUuids, map } = cost.selInfo;
    return [...selUuids].map(uuid => ({ itemId: map.get(uuid)!.itemId, itemNum: map.get(uuid)!.sel }));
  });
