/*
 * Reuses the single-board screen under its own module name and hides the bottom node after the
 * inherited views are set up.
 */
import { fClass } from '#src/framework';
import { RankSingleListBinder, RankSingleListModule } from './RankSingleListModule';

/** The board of a sprint: this server's only. */
@fClass('ActivitySpurtRankModule')
export class ActivitySpurtRankModule extends RankSingleListModule {
  /**
   * Read when an instance is made, by which time the class below exists.
   */
  override binderCls = ActivitySpurtRankBinder;
}

@fClass('ActivitySpurtRankBinder')
class ActivitySpurtRankBinder extends RankSingleListBinder {
  override initViews(): void {
    super.initViews();
    this.guiComp.m_bottomNode.visible = false;
  }
}
