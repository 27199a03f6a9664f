/*
 * Lists the kill tasks with their progress and claims rewards, one at a time or all together. Task
 * states and kills come from CloudSpaceLogic; a claim just sends a request, and the rows change
 * when GET_REWARD triggers a redraw.
 */
import { fClass, FViewBinder } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { setLive } from '#src/game/widgets/components/setLive';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { type CloudSpaceRewardItemGui, CloudSpaceRewardUIGui } from '#src/gen/gui/CloudSpace';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';

const { MAX_TASK, RECEIVESTATE_PAGE } = mcloudSpaceConst;
/**
 * Sent in place of a task id to claim everything at once. It cannot clash with a real task, as the
 * ids used here start at 1.
 */
const ALL_TASKS = 0;

/** The cycle's kill tasks. */
@fClass('CloudSpaceRewardModule')
export class CloudSpaceRewardModule extends CloudSpacePanel<CloudSpaceRewardUIGui> {
  override guiCls = CloudSpaceRewardUIGui;
  override binderCls = CloudSpaceRewardBinder;
}

@fClass('CloudSpaceRewardBinder')
class CloudSpaceRewardBinder extends FViewBinder<CloudSpaceRewardModule> {
  override initViews(): void {
    // Rows count from 0 and tasks from 1, so row 0 draws task 1.
    this.guiComp.m_listReward.itemRenderer = (i, row) => this.drawTask(row, i + 1);
  }

  override addEvents(): void {
    this.guiComp.m_btnGetAll.onClick(() => mcloudSpaceProto.toGetRewardReq(ALL_TASKS));
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.GET_REWARD, this.redraw);
  }

  override beforeShow(): void {
    this.guiComp.m_listReward.reset();
    this.redraw();
  }

  private redraw(): void {
    const { m_listReward, m_btnGetAll } = this.guiComp;
    m_listReward.numItems = MAX_TASK;
    setLive(m_btnGetAll, CloudSpaceLogic.instance.hasRewardCanBeClaimed());
  }

  private drawTask(row: CloudSpaceRewardItemGui, taskId: number): void {
    const logic = CloudSpaceLogic.instance;
    // Each id from 1 to MAX_TASK needs a configuration entry, or the destructuring throws.
    const { TaskReward, UnlockProgress } = CloudSpaceCfg.getSingleoutTaskCfg(taskId)!;
    const state = logic.getTaskState(taskId);
    listSmallItems(row.m_listProp, toItemNums(TaskReward));
    // Progress stops at the goal: for a goal of 30, 12 kills read 12/30 and 37 kills read 30/30.
    row.m_msLabel.text = `${this.mLang.KILL_MONSTER}(${Math.min(logic.kills, UnlockProgress)}/${UnlockProgress})`;
    row.m_receiveState.selectedPage = state;
    // Rows are redrawn after a claim, so the handler of the earlier draw is removed first.
    // Otherwise a task that is no longer claimable would still send its request.
    row.m_btnGet.clearClick();
    if (state === RECEIVESTATE_PAGE.CAN_RECEIVE) row.m_btnGet.onClick(() => mcloudSpaceProto.toGetRewardReq(taskId));
  }
}
