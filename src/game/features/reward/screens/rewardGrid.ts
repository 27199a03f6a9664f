import type { CompBtnItemWithNameGui } from '#src/gen/gui/Common';
import type { UiList } from '#src/uikit';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { RewardItem } from '../RewardConst';

type Grid = UiList<CompBtnItemWithNameGui>;

const CELL = { width: 134, height: 156 };
const MAX_GAP = 30;

/** Empties the list and makes it just large enough for so many cells, in even rows and within the room given. */
export function sizeRewardGrid(list: Grid, count: number, room: { width: number; height: number }): void {
  const pad = list.plan.start;
  const inner = room.width - 2 * pad;
  const most = Math.max(1, Math.floor(inner / CELL.width));
  const rows = Math.max(1, Math.ceil(count / most));
  const columns = Math.max(1, Math.ceil(count / rows));
  const gap = Math.min(MAX_GAP, Math.floor((inner - columns * CELL.width) / Math.max(1, columns - 1)));
  const rowGap = list.plan.gapAlong;
  const middle = list.x + list.width / 2;
  list.reset();
  list.arrange({ columns, gap: [gap, rowGap] });
  const height = rows * (CELL.height + rowGap) - rowGap + 2 * pad;
  list.setSize(columns * (CELL.width + gap) - gap + 2 * pad, Math.min(room.height, height));
  list.opaque = height > room.height; // taps between cells that don't scroll reach what lies below
  list.x = middle - list.width / 2;
}

export function drawRewardCell(cell: CompBtnItemWithNameGui, { itemId, num, privile = 0 }: RewardItem): void {
  // A cell may come from the pool half-way through its pop.
  cell.setPivot(0.5, 0.5);
  cell.setScale(1);
  mitemUtil.setItemNameInfo(cell, itemId, num);
  cell.m_isPrivilege.selectedPage = yesNo(privile > 0);
}
