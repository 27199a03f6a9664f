/*
 * Draws battle pass rewards into cells. listCells gives a list one cell for each pair and draws it
 * through drawCell as UNLOCK; GOT or LOCK cells need a direct call of drawCell.
 */
import type { Id } from '#src/game/config/GameCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { ActivityBpCellGui } from '#src/gen/gui/Activity';
import type { List } from '#src/gen/tables';
import type { UiList } from '#src/uikit';

const { LOCK, UNLOCK, GOT } = mactivityConst.GET_STATE;
const MASKS = { [LOCK]: 'yes', [UNLOCK]: 'no', [GOT]: 'select' } as const;
/** Thinner than elsewhere: a locked reward must still be seen and wanted. */
const LOCKED_VEIL = 0.35;

type Pair = readonly [Id, Id];

/** Without a pair the cell is empty. */
export function drawCell(cell: ActivityBpCellGui, pair: Pair | undefined, state: keyof typeof MASKS): void {
  mitemUtil.updateItemInfo(cell, pair && Number(pair[0]), pair?.[1], undefined, undefined, true);
  cell.m_state_get.selectedIndex = state;
  cell.m_btnItem.m_maskState.selectedPage = MASKS[state];
  cell.m_btnItem.m_iconMask.alpha = LOCKED_VEIL;
}

/**
 * The renderer is set before the count, and it holds on to this very array, so a later redraw of a
 * cell reads the same pairs.
 */
export function listCells(list: UiList<ActivityBpCellGui>, pairs: List<Pair>): void {
  list.reset();
  list.itemRenderer = (i, cell) => drawCell(cell, pairs[i], UNLOCK);
  list.numItems = pairs.length;
}
