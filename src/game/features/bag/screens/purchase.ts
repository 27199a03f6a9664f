// The buy mode of the detail panels.
import { mlang } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ArenaCfg } from '#src/game/features/arena/ArenaCfg';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import type { BagRewardItemGui } from '#src/gen/gui/Bag';
import type { ItemDetailData } from '../BagConst';
import { mbagUtil } from '../BagUtil';
import { isBuying, type ItemPanel, rewardItemRender } from './itemSheet';

/** What `count` purchases cost. The panel shows this amount and checks the same one. */
export function totalCost({ itemId, itemData, price, limit, moneyId }: ItemDetailData, count: number): ItemNum {
  // A shop that sells tickets asks the price of its own row.
  const isStepped = itemId === marenaConst.TicketID && !itemData;
  const num = isStepped ? _handleArenaTicket(limit?.min ?? 0, count) : (itemData?.Price || price || 0) * count;
  return { itemId: moneyId ?? ITEM_ID.INGOT, num };
}

/** Each ticket costs what its place among the day's purchases says. */
function _handleArenaTicket(buyCount: number, count: number): number {
  const rows = ArenaCfg.getPriceCfg() ?? [];
  const bought = ({ ByeStart, ByeEnd }: (typeof rows)[number]) =>
    Math.max(0, Math.min(ByeEnd, buyCount + count) - Math.max(ByeStart, buyCount + 1) + 1);
  return rows.reduce((total, row) => total + bought(row) * row.Price, 0);
}

export function drawPrice(cell: BagRewardItemGui, cost: ItemNum): void {
  rewardItemRender(cell, cost);
  if (!cost.num) cell.m_knightLabel.text = mlang.text('COMMON').FREE;
}

/** Calls the seller back once the player can pay, which may be after a conversion and after the panel has closed. */
export function payOrConvert(data: ItemDetailData, count: number): void {
  const succCb = () => data.clickCallback?.(count);
  mbagUtil.costOrConvert({ itemArray: [totalCost(data, count)], isAgreed: true, succCb });
}

/** What is left and its price were told when the panel opened, so on sale it closes with the day. */
export function closeWithDay(panel: ItemPanel): void {
  panel.listeners.listen(
    DayDataUpLogic.instance,
    mcommonEvent.DAY_DATA_REFRESH,
    () => isBuying(panel.moduleData) && panel.module.hide(),
  );
}
