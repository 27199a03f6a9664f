import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import type { TravelRewardCellGui } from '#src/gen/gui/Travel';
import type { UiList } from '#src/uikit';
import { listItems } from '#src/game/widgets/items/listItems';

/** Fills a list with all four lists of a road reward, in the table's order. */
export function showRoadReward(list: UiList<TravelRewardCellGui>, rewardId: number | undefined): void {
  const row = rewardId ? RewardCfg.getTravelRewardCfg(rewardId) : null;
  const items: ItemNum[] = row
    ? [row.RewardList1, row.RewardList2, row.RewardList3, row.RewardList4].flatMap(toItemNums)
    : [];
  listItems(list, items, cell => cell.m_btnItem);
}
