/*
 * Shows the progress points of one board in a panel, drawn from the record that `RankLogic` holds.
 * If there is a record it is drawn at once; otherwise the list is emptied, the data is requested,
 * and the progress events draw it through `onProgress`. A change of the red dots may reveal that
 * the held record is out of date, in which case `catchUp` requests it again.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { RankRewardUIGui } from '#src/gen/gui/Rank';
import { mrankConst } from '../RankConst';
import { mrankEvent } from '../RankEvent';
import { RankLogic } from '../RankLogic';
import { mrankProto } from '../RankProto';
import { showPoints } from './RankProgressModel';

/** A board's progress points: who reached each first, and its reward. */
@fClass('RankRewardModule')
export class RankRewardModule extends CompPanelUIBase<RankRewardUIGui, OpenData<'RankRewardModule'>> {
  override guiCls = RankRewardUIGui;
  override binderCls = RankRewardBinder;
  override langKey = mrankConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RankRewardBinder')
class RankRewardBinder extends FViewBinder<RankRewardModule> {
  override initViews(): void {
    this.guiComp.m_listItem.setVirtual();
  }

  override addEvents(): void {
    this.listen(RankLogic.instance, mrankEvent.RANK_PROGRESS_UPDATE, this.onProgress);
    this.listen(RankLogic.instance, mrankEvent.RANK_PROGRESS_REW_UPDATE, this.onProgress);
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.catchUp);
  }

  override update(): void {
    const { rankId } = this.moduleData;
    if (RankLogic.instance.getRankPro(rankId)) {
      this.onProgress({ rankId });
      return this.catchUp();
    }
    // Removes rows that may remain from another board while the answer is awaited.
    this.guiComp.m_listItem.numItems = 0;
    mrankProto.toGetRankRedReq();
    mrankProto.toGetRankProgressInfoReq(rankId);
  }

  /** Somebody may have reached a point since the list came. */
  private catchUp(): void {
    const { rankId } = this.moduleData;
    const list = RankLogic.instance.getRankPro(rankId)?.list;
    // Asks again only if each held point has a count and the board still has a red dot, which the
    // held points then may not explain. Counts of 1 and 2 with a red dot send the request; counts
    // of 1 and 0 do not.
    if (list?.every(({ count }) => count) && RankLogic.instance.getRankHasRed(rankId))
      mrankProto.toGetRankProgressInfoReq(rankId);
  }

  private onProgress({ rankId }: { rankId: number }): void {
    const record = RankLogic.instance.getRankPro(rankId);
    // Events for other boards are ignored, as is one that comes while no record is held.
    if (record && rankId === this.moduleData.rankId) showPoints(this.guiComp.m_listItem, record);
  }
}
