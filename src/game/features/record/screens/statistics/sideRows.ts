// What the rows of both pages share.
import { WIN_STATE } from '#src/game/features/battle/FightConst';
import { yesNo } from '#src/game/widgets/yesNo';
import type { BattleRDPlayInfoGui } from '#src/gen/gui/Lobby';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import type { UiComponent, UiList, UiObject } from '#src/uikit';
import { showSide } from '../showSide';

export const winPage = ({ win }: FightRecordBaseInfo): 'yes' | 'no' => yesNo(win === WIN_STATE);

export const byPlace = <Hero extends { pos: number }>(heroes: readonly Hero[] = []): Hero[] =>
  [...heroes].sort((a, b) => a.pos - b.pos);

export function showPlayer(block: BattleRDPlayInfoGui, side: FightRecordBaseInfo): void {
  block.m_winState.selectedPage = winPage(side);
  showSide(side, block.m_compHead, block.m_lblName, block.m_roleTitle);
}

/** The row grows with its heroes, so that only the page's own list scrolls. */
export function fillRow<Cell extends UiObject>(row: UiComponent, list: UiList<Cell>, count: number): void {
  list.numItems = count;
  list.resizeToFit();
  list.scrollPane.touchEffect = false;
  row.height = list.y + list.height;
}
