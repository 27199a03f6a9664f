/*
 * Folds and unfolds a short list of activities under a main button. A tap on the arrow flips the
 * expanded state, then animates the list's height and the arrow together; the main button opens
 * its own activity if there is one.
 */
import { ROW } from './EntranceRows';
import { fClass, mmodule } from '#src/framework';
import { ActivityEntranceGui } from '#src/gen/gui/Lobby';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';

const MOST = 2;

/** One activity with others folded below it. */
@fClass('ActivityEntranceExt')
export class ActivityEntranceExt extends ActivityEntranceGui {
  private expanded = true;
  private folding = false;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_btnActivity.onClick(this.onActivity, this);
    this.m_btnArrow.onClick(this.onArrow, this);
  }

  private onActivity(): void {
    const activity = ActivityLogic.instance.getActivityInfoByBusinessId(mactivityConst.ACTIVITY_TYPE.ACTIVITY_1101);
    if (activity) mmodule.showGuiModule(ModuleName.ActivityJuntoTopTenModule, { activityId: activity.id });
  }

  private onArrow(): void {
    // Taps during the animation are dropped. The flag is released by the height tween, the longer
    // of the two, so the arrow has come to rest by then.
    if (this.folding) return;
    const { m_activityList: list, m_btnArrow: arrow } = this;
    this.expanded = !this.expanded;
    this.folding = true;
    list.scrollToView(0);
    // With 5 items the open list is two rows high and can be scrolled. With 1 item it is one row
    // high and fixed, and folded it is never scrollable.
    list.scrollPane.touchEffect = this.expanded && list.numItems > MOST;
    const height = this.expanded ? ROW * Math.min(MOST, list.numItems) : 0;
    mtweenUtil.showGuiTweenTo(list, 'height', list.height, height, 0.3, () => (this.folding = false), 'quadOut');
    mtweenUtil.showGuiTweenTo(arrow, 'rotation', arrow.rotation, this.expanded ? 0 : 180, 0.2, null, 'quadOut');
  }
}
