/*
 * Fills a virtual list with the tasks of one type and, where a liveness bar is passed in, a row of
 * reward boxes beside it. The update methods copy data from TaskLogic into arrays, then set
 * numItems, and the renderers look their entry up by index in those arrays. Clicks change nothing
 * here: they send a request or open a screen, and the page stays as it was until an update method
 * is called again. A map from task id to row lets one task be redrawn without reloading the list.
 */
import type { Skeleton } from '#src/engine';
import { countDown, mlang, mstring, mtime, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { type ItemNum, toNumbers } from '#src/game/config/ItemNum';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { munlockUtil } from '#src/game/features/guide/UnlockUtil';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompEmptyTip2Gui } from '#src/gen/gui/Common';
import type { TaskCommonItemGui, TaskDayWeekTopGui, TaskRewBoxGui } from '#src/gen/gui/Task';
import type { UiList } from '#src/uikit';
import { TaskCfg } from '../TaskCfg';
import { mtaskConst } from '../TaskConst';
import { TaskLogic } from '../TaskLogic';
import { mtaskProto } from '../TaskProto';

const { TASK_TYPE, TASK_STATE } = mtaskConst;
/**
 * Partial, as the other task types earn no liveness; rewardsOf has to handle a miss.
 */
const SCORE_ITEM: Partial<Record<number, number>> = {
  [TASK_TYPE.DAY]: ITEM_ID.SCORE_DAY,
  [TASK_TYPE.WEEK]: ITEM_ID.SCORE_WEEK,
};
const BOX_ANI = 'Ani/renwurichang/renwurichang_fx';
/**
 * Taken off each box's share of the bar when the gaps are worked out.
 */
const BOX_WIDTH = 84;

type Task = Row<'task'>;

/** A page of tasks, with or without a bar of liveness boxes. */
export class TaskModelBase {
  /**
   * A subclass's value is assigned after this constructor has run, so reading the field in the
   * constructor would give TRAVEL even on a day page. The callbacks set there read it later, when
   * they are called.
   */
  protected readonly nTaskType: number = TASK_TYPE.TRAVEL;
  /**
   * A status without an entry here, like a task without a record, falls back to the page 'no'.
   */
  private readonly mStatePage: Partial<Record<number, 'go' | 'getRew' | 'geted'>> = {
    [TASK_STATE.ING]: 'go',
    [TASK_STATE.OVER_NOT_GET_REW]: 'getRew',
    [TASK_STATE.REW_GETED]: 'geted',
  };
  /**
   * The position in this array is the row number in the list.
   */
  private aDataList: Task[] = [];
  /** The row that last drew each task; it may show another by now. */
  private readonly mTaskIdInfo = new Map<number, { item: TaskCommonItemGui; cfg: Task }>();
  /**
   * The position is the box number, which both the renderer and the click handler rely on.
   */
  private aLiveDataList: Row<'task_liveness_reward'>[] = [];
  private nLiveness = 0;
  private nPickLiveness = 0;
  private nLiveRefreshTimeStamp = 0;
  /** By box index. */
  private readonly _spArr: (Skeleton | undefined)[] = [];

  constructor(
    private readonly list: UiList<TaskCommonItemGui>,
    private readonly liveNessPro?: TaskDayWeekTopGui,
    private readonly noTaskTip?: CompEmptyTip2Gui,
  ) {
    if (noTaskTip) noTaskTip.m_rich.text = mlang.text('TASK').NO_TASK;
    list.itemRenderer = (i, row) => this.itemRender(i, row);
    list.setVirtual();
    // Without a bar the page is a plain list: the liveness methods return at once, and
    // updateTaskList takes the tasks in the order TaskLogic gives.
    if (!liveNessPro) return;
    const { m_listRew } = liveNessPro;
    m_listRew.itemRenderer = (i, box) => this.rewItemRender(i, box);
    m_listRew.setVirtual();
    m_listRew.scrollPane.touchEffect = false;
    m_listRew.onClickItem(i => this.onClickLivenessItem(this.aLiveDataList[i]!));
  }

  updateUI(): void {
    this.list.reset();
    this.updateTaskList();
    this.updateLiveness();
    // An empty list has no row 0 to scroll to.
    if (this.aDataList.length) this.list.scrollToView(0);
  }

  // ---- tasks ----

  updateTaskList(): void {
    const tasks = TaskLogic.instance.getTaskListByType(this.nTaskType);
    // On the road the next task takes the place of the one before it.
    this.aDataList = this.liveNessPro ? inPlace(this.list, tasks, ({ TaskID }) => TaskID) : tasks;
    // The array has to be replaced before the count is set, since itemRender reads it by row
    // number.
    this.list.numItems = this.aDataList.length;
    if (this.noTaskTip) this.noTaskTip.visible = !this.aDataList.length;
  }

  /** A task that is not listed yet has just been given. */
  udpateByTaskId(taskId: number): void {
    // A listed task keeps its place and only its state is redrawn; an unlisted one needs the whole
    // list loaded again.
    if (this.aDataList.some(({ TaskID }) => TaskID === taskId)) this.updateItemState(taskId);
    else this.updateTaskList();
  }

  private itemRender(index: number, item: TaskCommonItemGui): void {
    const cfg = this.aDataList[index]!;
    const { TaskID, UnlockType, UnlockPara } = cfg;
    const status = TaskLogic.instance.taskMap.get(TaskID)?.status;
    // The map entry and the tag are both needed before updateItemState runs below, or it would
    // return without drawing. Rows are reused: if a row drew task 5 and now draws 7, the entry for
    // 5 still points to it, but its tag says 7.
    this.mTaskIdInfo.set(TaskID, { item, cfg });
    item.tag = TaskID;
    item.m_lblTaskTit.text = cfg.TaskDesc;
    item.m_lblDesc.text = munlockUtil.isDefaultOpen(UnlockType)
      ? ''
      : UnlockLogic.instance.getUnlockTipByUnlockType(UnlockType, UnlockPara);
    item.m_progress.titleType = 'valueAndMax';
    item.m_lblGeted.text = mlang.text('TASK').REW_GETED;
    this.updateItemState(TaskID);
    listSmallItems(item.m_listItemRew, rewardsOf(cfg), status === TASK_STATE.REW_GETED);
    item.m_btnDo.setClick(() => this.onClickDo(TaskID));
    item.m_btnGet.setClick(() => this.onClickGetRew(TaskID));
  }

  private updateItemState(taskId: number): void {
    const drawn = this.mTaskIdInfo.get(taskId);
    // Covers a task that was never drawn, where the tag is undefined, and one whose row has since
    // passed to another task. The latter gets its state when itemRender draws it again.
    if (drawn?.item.tag !== taskId) return;
    const { item, cfg } = drawn;
    const record = TaskLogic.instance.taskMap.get(taskId);
    const isClaimed = record?.status === TASK_STATE.REW_GETED;
    // No record means that the task is not open yet: the state page is 'no', the unlock hint shows
    // and the mask is 'lock'.
    item.m_btnState.selectedPage = (record && this.mStatePage[record.status]) ?? 'no';
    item.m_descState.selectedPage = record ? 'no' : 'yes';
    item.m_maskState.selectedPage = isClaimed ? 'geted' : record ? 'no' : 'lock';
    item.m_progress.max = cfg.ProgressParam;
    // A claimed task shows a full bar whatever its record counts. With a ProgressParam of 5,
    // claimed gives 5 of 5, a record with progress 3 gives 3 of 5, and no record gives 0 of 5.
    item.m_progress.value = isClaimed ? cfg.ProgressParam : (record?.progress ?? 0);
  }

  private onClickDo(taskId: number): void {
    const cfg = TaskCfg.getTaskCfg(taskId);
    if (cfg) munlockUIUtil.showGuiModuleByFunctionId(cfg.FunctionID, { type: Number(cfg.TargetParam) });
  }

  /**
   * Overridden where one press claims more than the task pressed.
   */
  protected onClickGetRew(taskId: number): void {
    mtaskProto.getTaskRewReq(taskId);
  }

  // ---- liveness ----

  updateLiveness(): void {
    // The list goes first, because it stores the time stamp that the countdown then reads.
    this.updateLivenessList();
    this.updateRefreshTime();
  }

  private updateLivenessList(): void {
    if (!this.liveNessPro) return;
    const { m_progressbar, m_lblLveNess, m_listRew } = this.liveNessPro;
    const logic = TaskLogic.instance;
    const { value, picked, refreshTime } = logic.getLiveness(this.nTaskType);
    const most = logic.getTaskMaxLivenessValue(this.nTaskType);
    [this.nLiveness, this.nPickLiveness, this.nLiveRefreshTimeStamp] = [value, picked, refreshTime];
    this.aLiveDataList = logic.getTaskLivenessListCfgByLev(this.nTaskType, muser.myData.attrInfo.level);
    // A percentage: 40 of at most 160 gives 25. A maximum of zero would divide by zero, so the bar
    // stays empty.
    m_progressbar.value = most ? (value / most) * 100 : 0;
    m_lblLveNess.text = String(value);
    // Each box gets an equal share of the bar, less its own width. A bar of 600 with five boxes
    // leaves 600 / 5 - 84 = 36; with one more gap as padding, five boxes and five gaps fill the
    // 600. Without boxes the divisor is held at 1.
    const gap = m_progressbar.width / Math.max(1, this.aLiveDataList.length) - BOX_WIDTH;
    m_listRew.numItems = this.aLiveDataList.length;
    m_listRew.arrange({ gap: [gap, 0], pad: [0, 0, 0, gap] });
  }

  private rewItemRender(index: number, box: TaskRewBoxGui): void {
    const { Liveness } = this.aLiveDataList[index]!;
    const next = TaskLogic.instance.getCurCanGetLivenessValue(this.nTaskType);
    // With a liveness of 60 and 40 as the next value to claim, the boxes at 40 and 60 are due; 20
    // lies below the next value and 80 is not reached. A next value of zero makes no box due.
    const isDue = next > 0 && next <= Liveness && Liveness <= this.nLiveness;
    box.m_lblNum.text = String(Liveness);
    box.m_getedState.selectedPage = yesNo(Liveness <= this.nPickLiveness);
    // Kept by index, so that a later draw can stop the figure once the box is no longer due.
    const keep = (figure: Skeleton) => (this._spArr[index] = figure);
    if (isDue)
      return mspineUtil.setSpineFor(box.m_iconBg, BundleName.Task, BOX_ANI, box.m_aniNode, 'renwurichang', keep);
    // Puts a box back to its plain icon, as it may have been drawn as due before.
    box.m_iconBg.visible = true;
    box.m_aniNode.visible = false;
    this._spArr[index]?.stop();
  }

  /** While a box can be claimed, any box claims; otherwise it shows what it holds. */
  private onClickLivenessItem({ RewardID, Liveness, BattlePassExp }: Row<'task_liveness_reward'>): void {
    const next = TaskLogic.instance.getCurCanGetLivenessValue(this.nTaskType);
    // The request names the task type and no box, which is why it does not matter which one was
    // pressed.
    if (next && this.nLiveness >= next) return mtaskProto.getTaskLivenessRewReq(this.nTaskType);
    // Copied, because the push below would otherwise add to the array that RewardCfg hands out.
    const items = [...RewardCfg.getRewardCfg(RewardID, true)];
    // The pass points are listed only if both id and amount are there and the daily pass is
    // unlocked.
    const [itemId, num] = toNumbers(BattlePassExp);
    if (itemId && num && ActivityBattlePassLogic.instance.bpIsUnlock(mactivityConst.WARORDER_TYPE.DAILY))
      items.push({ itemId, num });
    muiUtil.showRewardPreview(items, undefined, Liveness <= this.nPickLiveness, this.liveNessPro);
  }

  /** Stays at zero until the server has sent the new day. */
  private updateRefreshTime(): void {
    if (!this.liveNessPro) return;
    countDown(this.liveNessPro.m_lblRefresh, this.nLiveRefreshTimeStamp, seconds =>
      mstring.replaceString(mlang.text('TASK').REFRESH_TIME, mtime.convertSec2HHMMSS(seconds)),
    );
  }
}

/** The liveness comes first. */
function rewardsOf({ TaskType, TaskLiveness: num, RewardID }: Task): ItemNum[] {
  const itemId = SCORE_ITEM[TaskType];
  // Liveness on a type without a score item is logged and left out, while the other rewards are
  // still listed. A task with zero liveness passes silently.
  if (num && !itemId) mtrace.error('task type error not day or task!!!!');
  return [...(num && itemId ? [{ itemId, num }] : []), ...RewardCfg.getRewardCfg(RewardID, true)];
}
