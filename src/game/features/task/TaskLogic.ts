/*
 * Holds the task state the server sent, joins it with the config tables and tells listeners what
 * changed. A full answer fills `taskInfo` and `taskMap`; later updates go to the map, so a task's
 * current status is read there, while `taskInfo` still gives the server's lists and the liveness.
 * The handlers store first and dispatch afterwards, because listeners read back from here. Task
 * lists and their red dots are worked out anew at each call. The world page's sections are handed
 * over through `setItemsModel`, and until then filling them does nothing.
 */
import { type DataArgs, fClass, fSingle, FSingleBase, mobject, mtrace } from '#src/framework';
import type {
  PickTaskRewardSC,
  TaskCompletionTip,
  TaskCompletionTipsSC,
  TaskData,
  TaskInfoSC,
  TaskLivenessSC,
} from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { munlockUtil } from '#src/game/features/guide/UnlockUtil';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { muser } from '#src/game/player/UserData';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { yesNo } from '#src/game/widgets/yesNo';
import type { UiObject } from '#src/uikit';
import { TaskCfg } from './TaskCfg';
import { mtaskConst } from './TaskConst';
import { mtaskEvent } from './TaskEvent';
import type { SectionEntries, SectionModels, SectionType, TaskRecord } from './TaskType';

const { TASK_TYPE, TASK_STATE } = mtaskConst;
const { MEET, WORLD_MAZE } = mtaskConst.TASK_REQ_TYPE;

/** The player's tasks and their rewards. */
@fSingle
@fClass('TaskLogic')
export class TaskLogic extends FSingleBase {
  /** What was finished last, told by the server. */
  _tipsArr: TaskCompletionTip[] = [];
  taskInfo: TaskInfoSC = {
    mainTasks: [],
    dailyTasks: [],
    weeklyTasks: [],
    dailyValue: 0,
    dailyPickValue: 0,
    dailyRefreshTime: 0,
    weekValue: 0,
    weekPickValue: 0,
    WeeklyRefreshTime: 0,
  };
  /** Shares its records with the lists of `taskInfo`, until an update replaces one. */
  taskMap = new Map<number, TaskRecord>();
  /** The sections of the task screen's world page. */
  worldItemModel: SectionModels | null = null;

  static override get instance(): TaskLogic {
    return this.single();
  }

  get travelData(): TaskData[] {
    return this.taskInfo.mainTasks;
  }
  get dayData(): TaskData[] {
    return this.taskInfo.dailyTasks;
  }
  get weekData(): TaskData[] {
    return this.taskInfo.weeklyTasks;
  }

  private listOf(type: number): TaskData[] {
    return type === TASK_TYPE.DAY ? this.dayData : type === TASK_TYPE.WEEK ? this.weekData : this.travelData;
  }

  // ---- what the server tells ----

  setTaskInfo(info: TaskInfoSC): void {
    this.taskInfo = info;
    DayDataUpLogic.instance.followServer(info.dailyRefreshTime);
    this.taskMap = new Map();
    // `Object.assign` writes the type into the very object the list holds, so a status changed
    // through the map shows in the list too. Starting from a new map drops tasks the server no
    // longer sends.
    for (const taskType of Object.values(TASK_TYPE))
      for (const task of this.listOf(taskType)) this.taskMap.set(task.taskId, Object.assign(task, { taskType }));
    this.tell(mtaskEvent.TASK_INFO);
  }

  updateTask(task: TaskData): void {
    // Puts a new object in the map and leaves the lists of `taskInfo` as they are, so a task that
    // first arrives here is found through the map alone.
    this.taskMap.set(task.taskId, { ...task, taskType: TaskCfg.getTaskCfg(task.taskId)?.TaskType });
    this.tell(mtaskEvent.TASK_UPDATE, task.taskId);
  }

  onGetTaskRew({ taskId, status }: PickTaskRewardSC): void {
    const task = this.taskMap.get(taskId);
    if (!task) return;
    task.status = status;
    this.tell(mtaskEvent.TASK_GET_REW, taskId);
  }

  updateLiveness(message: TaskLivenessSC): void {
    mobject.copyProps(this.taskInfo, message);
    this.tell(mtaskEvent.TASK_GET_LIVENESS_REW);
  }

  onTaskTips(message: TaskCompletionTipsSC): void {
    this._tipsArr = message.tips;
    // Tips change no task record, so no red dot event follows.
    this.dispatchEventWith(mtaskEvent.TASK_TIPS, message);
  }

  private tell<Name extends string>(event: Name, ...data: DataArgs<Name>): void {
    this.dispatchEventWith(event, ...data);
    this.dispatchEventWith(mtaskEvent.TASK_UPDATE_RED);
  }

  // ---- what the player sees ----

  /** To be claimed, under way, locked, claimed: each in the table's order. */
  getTaskListByType(type: number): Row<'task'>[] {
    const { level, moral } = muser.myData.attrInfo;
    const groups: Record<'claim' | 'ing' | 'locked' | 'claimed', Row<'task'>[]> = {
      claim: [],
      ing: [],
      locked: [],
      claimed: [],
    };
    // Ids of tasks that came before one the player has a record for. They count as behind the
    // player even without a record of their own.
    const passed = new Set<number>();
    for (const row of TaskCfg.getTaskListCfgByType(type) ?? []) {
      const status = this.taskMap.get(row.TaskID)?.status;
      // Both ends of each range count, and a row out of range is dropped even if the server sent a
      // record for it.
      const isFor =
        row.LevelMin <= level && level <= row.LevelMax && row.JusticeValMin <= moral && moral <= row.JusticeValMax;
      if (!isFor || status === TASK_STATE.DELETE) continue;
      const group =
        status === TASK_STATE.REW_GETED
          ? groups.claimed
          : status === TASK_STATE.OVER_NOT_GET_REW
            ? groups.claim
            : groups.ing;
      // A record is enough to be listed. Without one, a row shows as locked if it is not
      // main-line, not open by default, and its predecessor is done.
      if (status !== undefined) {
        group.push(row);
        for (const id of before(row, passed)) passed.add(id);
      } else if (type !== TASK_TYPE.TRAVEL && !munlockUtil.isDefaultOpen(row.UnlockType) && this.isBeforeDone(row))
        groups.locked.push(row);
    }
    // Filtered at the end, since a later row can prove an earlier one passed: with 9 under way and
    // 8 before it, row 8 is already in `locked` when row 9 adds 8 to `passed`.
    return [groups.claim, groups.ing, groups.locked.filter(row => !passed.has(row.TaskID)), groups.claimed].flat();
  }

  private isBeforeDone({ PrevTaskIDs }: Row<'task'>): boolean {
    // A deleted predecessor counts as done, one without a record does not. With no predecessor (0)
    // the answer is yes.
    const status = this.taskMap.get(PrevTaskIDs)?.status;
    return !PrevTaskIDs || status === TASK_STATE.DELETE || status === TASK_STATE.REW_GETED;
  }

  /** Daily or weekly tasks only. */
  getAllCanPickTasks(type: number): number[] {
    if (type !== TASK_TYPE.DAY && type !== TASK_TYPE.WEEK) return [];
    return this.getTaskListByType(type).flatMap(({ TaskID }) => (isDone(this.taskMap.get(TaskID)) ? TaskID : []));
  }

  // ---- liveness ----

  /** What is earned, up to where the boxes are claimed, and when both are reset. */
  getLiveness(type: number): { value: number; picked: number; refreshTime: number } {
    const info = this.taskInfo;
    if (type === TASK_TYPE.DAY)
      return { value: info.dailyValue, picked: info.dailyPickValue, refreshTime: info.dailyRefreshTime };
    if (type === TASK_TYPE.WEEK)
      return { value: info.weekValue, picked: info.weekPickValue, refreshTime: info.WeeklyRefreshTime };
    return { value: 0, picked: 0, refreshTime: 0 };
  }

  getTaskLivenessListCfgByLev(type: number, level: number): Row<'task_liveness_reward'>[] {
    const boxes = TaskCfg.getTaskLivenessListCfgByType(type) ?? [];
    return boxes.filter(box => box.MinLevel <= level && level <= box.MaxLevel);
  }

  /** The threshold of the next box to claim; 0 when all are claimed. */
  getCurCanGetLivenessValue(type: number): number {
    // Takes the first match in table order, so the boxes must stand in rising order: with 20, 40,
    // 60 and 20 picked it gives 40, with 60 picked it gives 0.
    return this.thresholds(type).find(value => value > this.getLiveness(type).picked) ?? 0;
  }

  getTaskMaxLivenessValue(type: number): number {
    // The 0 keeps a type without boxes from giving `-Infinity`.
    return Math.max(0, ...this.thresholds(type));
  }

  /**
   * The boxes depend on the player's level, so a level-up can change the thresholds.
   */
  private thresholds(type: number): number[] {
    return this.getTaskLivenessListCfgByLev(type, muser.myData.attrInfo.level).map(({ Liveness }) => Liveness);
  }

  // ---- the world page ----

  setItemsModel(models: SectionModels): void {
    this.worldItemModel = models;
  }

  initItemListData(): void {
    this.initWorldMazeListData();
    this.initMeetListData();
  }

  initWorldMazeListData(): void {
    const section = this.worldItemModel?.[WORLD_MAZE];
    if (!section) return;
    section.data = { list: WorldMazeLogic.instance.getMazeList() };
    section.cur = section.data.list.length;
    section.num = mworldConst.MAZE_MAX_NUM;
  }

  initMeetListData(): void {
    if (this.worldItemModel) this.worldItemModel[MEET].data = { list: TravelLogic.instance.clueList };
  }

  getItemIdxModel<T extends SectionType>(type: T, index: number): SectionEntries[T] | undefined {
    const entry = this.worldItemModel?.[type].data.list[index];
    if (!entry) mtrace.error('should not be empty by idx!!!', index, type);
    return entry;
  }

  getItemIdxModelByItem<T extends SectionType>(item: UiObject, type: T): SectionEntries[T] | undefined {
    const section = this.worldItemModel?.[type];
    // A child's place in the list can differ from its item's index, so it is converted before the
    // data is read. Without a section the index is -1, which finds no entry and logs the error.
    const index = section?.list.childIndexToItemIndex(section.list.children.indexOf(item)) ?? -1;
    const entry = section?.data.list[index];
    if (!entry) mtrace.error('should not be empty by item!!!', index, type);
    return entry;
  }

  showItemRed(type: SectionType, on: boolean): void {
    const item = this.worldItemModel?.[type].item;
    if (!item) return;
    item.m_hasRedState.selectedPage = yesNo(on);
    item.m_btnDo.setRed(on);
  }

  // ---- red dots ----

  showRed(): boolean {
    return this.mazeShowRed() || this.meetShowRed() || this.dayShowRed() || this.weekShowRed() || this.travelShowRed();
  }

  /** A maze soon closes. */
  mazeShowRed(): boolean {
    return WorldMazeLogic.instance.hasMazeLeftTimeLess(WorldCfg.getMazeRedTipCfg());
  }
  meetShowRed(): boolean {
    return TravelLogic.instance.isReadDotFormMeet();
  }
  dayShowRed(): boolean {
    return this.hasReward(TASK_TYPE.DAY) || this.hasBox(TASK_TYPE.DAY);
  }
  weekShowRed(): boolean {
    return this.hasReward(TASK_TYPE.WEEK) || this.hasBox(TASK_TYPE.WEEK);
  }
  travelShowRed(): boolean {
    return this.hasReward(TASK_TYPE.TRAVEL);
  }

  private hasReward(type: number): boolean {
    // By the map's record: a list's own may have been replaced by an update, and claimed since.
    const waits = (taskId: number) => isDone(this.taskMap.get(taskId));
    // The server's list covers tasks the table filter leaves out; the table's rows cover tasks
    // that came by an update and are not in that list.
    return (
      this.listOf(type).some(task => waits(task.taskId)) || this.getTaskListByType(type).some(row => waits(row.TaskID))
    );
  }

  /** One is reached and not claimed yet. */
  private hasBox(type: number): boolean {
    const { picked, value } = this.getLiveness(type);
    // With 45 earned and boxes at 20, 40 and 60, nothing picked gives true; picked up to 40 gives
    // false, as 60 is not reached.
    return this.thresholds(type).some(threshold => picked < threshold && threshold <= value);
  }
}

const isDone = (task?: TaskData): boolean => task?.status === TASK_STATE.OVER_NOT_GET_REW;

/** The tasks that came before it, as far as they are not known yet. */
function before(row: Row<'task'>, known: ReadonlySet<number>): Set<number> {
  const ids = new Set<number>();
  // Walks back one predecessor at a time until 0 or a task the table lacks. It may stop at a known
  // id, because the walk that added it also added what came before; the check against `ids` ends a
  // chain that loops.
  for (let id = row.PrevTaskIDs; id && !known.has(id) && !ids.has(id); id = TaskCfg.getTaskCfg(id)?.PrevTaskIDs ?? 0)
    ids.add(id);
  return ids;
}
