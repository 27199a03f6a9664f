import { type DataArgs, fClass, fSingle, FSingleBase, mobject } from '#src/framework';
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
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { TaskCfg } from './TaskCfg';
import { mtaskConst } from './TaskConst';
import { mtaskEvent } from './TaskEvent';

const { TASK_TYPE, TASK_STATE } = mtaskConst;

/** What the player is asked to do, and what for. */
@fSingle
@fClass('TaskLogic')
export class TaskLogic extends FSingleBase {
  /** What was finished last, told by the server. */
  _tipsArr: TaskCompletionTip[] = [];
  private taskInfo: TaskInfoSC | null = null;
  private taskMap = new Map<number, TaskData>();

  static override get instance(): TaskLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setTaskInfo(info: TaskInfoSC): void {
    this.taskInfo = info;
    this.taskMap = new Map([info.mainTasks, info.dailyTasks, info.weeklyTasks].flat().map(task => [task.taskId, task]));
    this.tell(mtaskEvent.TASK_INFO);
  }

  updateTask(task: TaskData): void {
    this.taskMap.set(task.taskId, task);
    this.tell(mtaskEvent.TASK_UPDATE, task.taskId);
  }

  onGetTaskRew({ taskId, status }: PickTaskRewardSC): void {
    const task = this.taskMap.get(taskId);
    if (!task) return;
    task.status = status;
    this.tell(mtaskEvent.TASK_GET_REW, taskId);
  }

  updateLiveness(message: TaskLivenessSC): void {
    if (this.taskInfo) mobject.copyProps(this.taskInfo, message);
    this.tell(mtaskEvent.TASK_GET_LIVENESS_REW);
  }

  onTaskTips(message: TaskCompletionTipsSC): void {
    this._tipsArr = message.tips;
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
    const passed = new Set<number>();
    for (const row of TaskCfg.getTaskListCfgByType(type) ?? []) {
      const status = this.taskMap.get(row.TaskID)?.status;
      const isFor =
        row.LevelMin <= level && level <= row.LevelMax && row.JusticeValMin <= moral && moral <= row.JusticeValMax;
      if (!isFor || status === TASK_STATE.DELETE) continue;
      const group =
        status === TASK_STATE.REW_GETED
          ? groups.claimed
          : status === TASK_STATE.OVER_NOT_GET_REW
            ? groups.claim
            : groups.ing;
      if (status !== undefined) {
        group.push(row);
        for (const id of before(row, passed)) passed.add(id);
      } else if (type !== TASK_TYPE.TRAVEL && !munlockUtil.isDefaultOpen(row.UnlockType) && this.isBeforeDone(row))
        groups.locked.push(row);
    }
    return [groups.claim, groups.ing, groups.locked.filter(row => !passed.has(row.TaskID)), groups.claimed].flat();
  }

  private isBeforeDone({ PrevTaskIDs }: Row<'task'>): boolean {
    const status = this.taskMap.get(PrevTaskIDs)?.status;
    return !PrevTaskIDs || status === TASK_STATE.DELETE || status === TASK_STATE.REW_GETED;
  }

  // ---- red dots ----

  showRed(): boolean {
    return (
      this.mazeShowRed() ||
      this.uniqueShowRed() ||
      this.meetShowRed() ||
      this.dayShowRed() ||
      this.weekShowRed() ||
      this.travelShowRed()
    );
  }

  /** A maze soon closes. */
  mazeShowRed(): boolean {
    return WorldMazeLogic.instance.hasMazeLeftTimeLess(WorldCfg.getMazeRedTipCfg());
  }
  uniqueShowRed(): boolean {
    return UniqueLogic.instance.hasPracticeOver();
  }
  meetShowRed(): boolean {
    return TravelLogic.instance.isReadDotFormMeet();
  }
  dayShowRed(): boolean {
    const { dailyPickValue = 0, dailyValue = 0 } = this.taskInfo ?? {};
    return this.hasReward(TASK_TYPE.DAY) || this.hasBox(TASK_TYPE.DAY, dailyPickValue, dailyValue);
  }
  weekShowRed(): boolean {
    const { weekPickValue = 0, weekValue = 0 } = this.taskInfo ?? {};
    return this.hasReward(TASK_TYPE.WEEK) || this.hasBox(TASK_TYPE.WEEK, weekPickValue, weekValue);
  }
  travelShowRed(): boolean {
    return this.hasReward(TASK_TYPE.TRAVEL);
  }

  private hasReward(type: number): boolean {
    const isDone = (task?: TaskData) => task?.status === TASK_STATE.OVER_NOT_GET_REW;
    const { mainTasks, dailyTasks, weeklyTasks } = this.taskInfo ?? {};
    const listed = { [TASK_TYPE.TRAVEL]: mainTasks, [TASK_TYPE.DAY]: dailyTasks, [TASK_TYPE.WEEK]: weeklyTasks }[type];
    return (
      !!listed &&
      (listed.some(isDone) || this.getTaskListByType(type).some(row => isDone(this.taskMap.get(row.TaskID))))
    );
  }

  /** One is reached and not claimed yet. */
  private hasBox(type: number, claimed: number, reached: number): boolean {
    const { level } = muser.myData.attrInfo;
    const boxes = TaskCfg.getTaskLivenessListCfgByType(type)?.filter(
      box => box.MinLevel <= level && level <= box.MaxLevel,
    );
    return !!boxes?.some(({ Liveness }) => claimed < Liveness && Liveness <= reached);
  }
}

/** The tasks that came before it, as far as they are not known yet. */
function before(row: Row<'task'>, known: ReadonlySet<number>): Set<number> {
  const ids = new Set<number>();
  for (let id = row.PrevTaskIDs; id && !known.has(id) && !ids.has(id); id = TaskCfg.getTaskCfg(id)?.PrevTaskIDs ?? 0)
    ids.add(id);
  return ids;
}
