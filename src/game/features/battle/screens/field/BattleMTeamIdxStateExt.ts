/*
 * Fills a list with one numbered marker per team fight, taking the count, the current position and
 * the results from the shared battle logic. The row renderer is installed at construction, before
 * any count can be set.
 */
import { fClass } from '#src/framework';
import { type BattleMTeamIdxItemGui, BattleMTeamIdxStateGui } from '#src/gen/gui/Battle';
import { BattleLogic } from '../../BattleLogic';
import { yesNo } from '#src/game/widgets/yesNo';

/** One marker for each bout of a fight: its number, or how it ended. */
@fClass('BattleMTeamIdxStateExt')
export class BattleMTeamIdxStateExt extends BattleMTeamIdxStateGui {
  get logic(): BattleLogic {
    return BattleLogic.instance;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_listState.itemRenderer = (index, item) => this.idxItemRender(index, item);
  }

  updateList(): void {
    this.m_listState.numItems = this.logic.totTeamFight;
  }

  private idxItemRender(index: number, item: BattleMTeamIdxItemGui): void {
    const { logic } = this;
    // With curTeamIdx at 2, rows 0 and 1 show their results, row 2 shows a selected "3" and row 3
    // a plain "4".
    item.m_ctrlState.selectedPage = index < logic.curTeamIdx ? 'succ_fail' : 'idx';
    item.m_btnIdx.text = String(index + 1);
    item.m_btnIdx.selected = index === logic.curTeamIdx;
    item.m_comWin.m_ctrlWin.selectedPage = yesNo(logic.isTeamWin(index));
  }
}
