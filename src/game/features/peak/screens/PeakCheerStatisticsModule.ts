/*
 * Lists the player's cheers stage by stage, with the totals of them all. The binder keeps no copy:
 * update takes the record from PeakLogic and sets the number of rows, and listRenderer reads the
 * same record again for its row.
 */
import { fClass, FViewBinder, mstring, mtrace } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type PeakCheerStatisticsItemGui, PeakCheerStatisticsUIGui } from '#src/gen/gui/Peak';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { PeakLogic } from '../PeakLogic';

/** What the player's cheers cost and brought, stage by stage. */
@fClass('PeakCheerStatisticsModule')
export class PeakCheerStatisticsModule extends CompPanelUIBase<PeakCheerStatisticsUIGui> {
  override guiCls = PeakCheerStatisticsUIGui;
  override binderCls = PeakCheerStatisticsBinder;
  override depLogic = PeakLogic;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('PeakCheerStatisticsBinder')
class PeakCheerStatisticsBinder extends FViewBinder<PeakCheerStatisticsModule> {
  override initViews(): void {
    // Must be in place before update sets numItems, since the rows are filled through it.
    this.guiComp.m_list.itemRenderer = (i, row) => this.listRenderer(i, row);
  }

  override update(): void {
    const info = PeakLogic.instance.peakCheerInfo;
    // Without a record there are neither totals nor rows to draw, so the update ends here.
    if (!info) return mtrace.error('无助威信息');
    const view = this.guiComp;
    view.m_list.numItems = info.statistics.length;
    view.m_CheerAllNumLab.text = mstring.replaceString(this.mLang.CHEER_NUM, info.totalCheerNum);
    view.m_winAllNumLab.text = mstring.replaceString(this.mLang.WIN_NUM, info.totalWinNum);
    view.m_cheerAllCostLab.text = String(info.totalCheerBet);
    view.m_winAllRewardLab.text = String(info.totalWinBet);
  }

  /** The last stage first. */
  private listRenderer(index: number, row: PeakCheerStatisticsItemGui): void {
    // Counted from the end: with 5 entries, row 0 reads at(-1), which is entry 4, and row 4 reads
    // at(-5), which is entry 0. The assertions rest on update having set the row count from this
    // list.
    const entry = PeakLogic.instance.peakCheerInfo!.statistics.at(-1 - index)!;
    row.m_groupNameLab.text = PeakCfg.getRaceAdvanceCfgById(entry.scheduleId)?.Name ?? '';
    row.m_CheerNumLab.text = mstring.replaceString(this.mLang.CHEER_NUM, entry.cheerNum);
    row.m_winNumLab.text = mstring.replaceString(this.mLang.WIN_NUM, entry.winNum);
    row.m_cheerCostLab.text = String(entry.cheerBet);
    row.m_winRewardLab.text = String(entry.winBet);
  }
}
