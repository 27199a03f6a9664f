/*
 * Shows one podium row for each past contest in a virtual list. The binder installs the row
 * renderer once, and each update resets the list and takes its length from the history that the
 * screen was opened with. The list then calls back for the rows it needs, and each row passes its
 * three places to `fillPodium`.
 */
import { fClass, FViewBinder, mtime, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { PeakHistoryRankUIGui, type PeakRankItemGui } from '#src/gen/gui/Peak';
import type { PeakHistoryRank } from '#src/gen/messages';
import { mpeakConst } from '../PeakConst';
import { PeakLogic } from '../PeakLogic';
import { drawEntrant } from './entrant';
import { fillPodium, setMedal } from './podium';

/** The podiums of past contests. */
@fClass('PeakHistoryRankModule')
export class PeakHistoryRankModule extends CompPanelUIBase<PeakHistoryRankUIGui, OpenData<'PeakHistoryRankModule'>> {
  override guiCls = PeakHistoryRankUIGui;
  override binderCls = PeakHistoryRankBinder;
  override depLogic = PeakLogic;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('PeakHistoryRankBinder')
class PeakHistoryRankBinder extends FViewBinder<PeakHistoryRankModule> {
  override initViews(): void {
    const { m_historyList } = this.guiComp;
    // The rows are read from `moduleData` at drawing time, so index `i` is in range only while
    // `numItems` matches `historyRanks`, which `update` sees to.
    m_historyList.itemRenderer = (i, row) => this.drawPodium(row, this.moduleData.historyRanks[i]!);
    m_historyList.setVirtual();
  }

  override update({ historyRanks }: OpenData<'PeakHistoryRankModule'>): void {
    this.guiComp.m_historyList.reset();
    this.guiComp.m_historyList.numItems = historyRanks.length;
  }

  private drawPodium(row: PeakRankItemGui, { rankTime, playerInfos }: PeakHistoryRank): void {
    row.m_dateLab.text = mtime.formatDate(rankTime, mtime.EYMD);
    // With two players the callback runs for 0 and 1, and the third place is hidden, so a reused
    // row keeps no winner of another contest.
    fillPodium(row, playerInfos, (place, player, i) => {
      drawEntrant(player, place.m_head, place.m_roleTitle);
      setMedal(i, place.m_iconRankIdx);
      place.m_playerName.text = player.name;
    });
  }
}
