/*
 * Keeps the client's copy of a road of tasks, nested as periods, days and tasks, and changes it as
 * server messages come in. A full info message replaces everything, while later replies patch
 * single tasks, days or claimed values in place. The map by task type and the whole record hold
 * the same period objects, so a patch made through one shows in the other. News for the screens
 * goes out as events through the logic that owns the records.
 */
import { mtime } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { owned } from '#src/game/config/owned';
import type {
  PickTeachingFullSC,
  PickTeachingLivenessSC,
  PickTeachingTaskRewardSC,
  TeachingDayInfo,
  TeachingInfo,
  TeachingInfoSC,
  TeachingTaskInfo,
} from '#src/gen/messages';
import { ActivityCfg } from './ActivityCfg';
import { mactivityConst } from './ActivityConst';
import type { ActivityLogic } from './ActivityLogic';
import { ActiviyEvent } from './ActiviyEvent';

const { ZERO, ONE, TWO, THREE } = mactivityConst.TASKINFO_STATUS;
/**
 * A status sorts by its position here, so TWO comes first and THREE, which a claim sets, last. A
 * status missing from the list would get -1 and land ahead of them all.
 */
const TASK_ORDER: readonly number[] = [TWO, ONE, ZERO, THREE];

/** `pointDay` is the last day that has unlocked, `pointType` the number of periods. */
type TeachingRecord = TeachingInfoSC & { pointDay: number; pointType: number };

/** The fourteen-day road. */
export class TeachingRecords {
  private _teachingInfo = new Map<number, TeachingInfo>();
  private _teachingInfoDate: TeachingRecord | null = null;

  constructor(private readonly logic: ActivityLogic) {}

  updateTeachingInfo(message: TeachingInfoSC): void {
    const { infoList } = message;
    // The last entry in message order whose unlock time has passed wins, whatever its dayId.
    const today = infoList.flatMap(period => period.dayList).findLast(day => day.unLockTime <= mtime.getTime());
    // With no day unlocked yet, the former pointDay stays, or 0 if there was no record.
    const pointDay = today?.dayId ?? this._teachingInfoDate?.pointDay ?? 0;
    // Object.assign writes into the message itself, so the caller's object becomes the stored
    // record.
    this._teachingInfoDate = Object.assign(message, { pointDay, pointType: infoList.length });
    this._teachingInfo = new Map(infoList.map(period => [period.taskType, period]));
    this.updateSort();
    this.logic.dispatchEventWith(ActiviyEvent.TEACHING_INFO);
    this.logic.tellEntrances();
  }

  getTeachingInfoDate(): TeachingRecord | null {
    return this._teachingInfoDate;
  }
  getTeachingInfo(taskType: number): TeachingInfo | undefined {
    return this._teachingInfo.get(taskType);
  }
  getTeachingDayInfo(taskType: number, dayId: number): TeachingDayInfo | undefined {
    return this.getTeachingInfo(taskType)?.dayList.find(day => day.dayId === dayId);
  }

  updateTeachingTaskUpdate(taskInfos: readonly TeachingTaskInfo[]): void {
    for (const task of taskInfos) {
      // An unknown day yields a throwaway empty array, so its update is dropped silently.
      const tasks = this.getTeachingDayInfo(task.taskType, task.dayId)?.taskList ?? [];
      const index = tasks.findIndex(({ taskId }) => taskId === task.taskId);
      if (index >= 0) tasks[index] = task;
    }
    this.updateSort();
  }

  /** Marks one task as claimed, and adds the points of its reward to its period. */
  getTeachInfoStatus(taskType: number, dayId: number, taskId: number, { isFull }: PickTeachingTaskRewardSC): void {
    const day = this.getTeachingDayInfo(taskType, dayId);
    const task = day?.taskList.find(one => one.taskId === taskId);
    if (!day || !task) return;
    day.isFull = isFull;
    task.status = THREE;
    const row = ActivityCfg.getActivityTeachingcfg(dayId)?.find(({ TaskID }) => TaskID === taskId);
    if (!row) return;
    const reward = RewardCfg.getRewardCfg(owned.isHonest() ? row.JusticeRewardID : row.EvilRewardID, true);
    // The assertion holds because the day above was found through this same period. A reward
    // without GREAT_WAY adds 0.
    this.getTeachingInfo(taskType)!.activeValue += reward.find(({ itemId }) => itemId === ITEM_ID.GREAT_WAY)?.num ?? 0;
  }

  updatePickTeachingLiveness(reply: PickTeachingLivenessSC): void {
    // For an unknown period nothing is stored, yet the event still goes out.
    this.getTeachingInfo(reply.taskType)?.activePickValues.push(...reply.activePickValues);
    this.logic.dispatchEventWith(ActiviyEvent.PICKTEA_LIVENESS, reply);
  }
  updateTeachingTaskReward(reply: PickTeachingTaskRewardSC): void {
    this.logic.dispatchEventWith(ActiviyEvent.TEACHING_TASKREWARD, reply);
  }
  updatePickTeachingFull(reply: PickTeachingFullSC): void {
    this.logic.dispatchEventWith(ActiviyEvent.PICKTEA_CHING_FULL, reply);
  }

  updateSort(): void {
    // Sorts the stored arrays in place; equal statuses fall back to the lower taskId.
    for (const { dayList } of this._teachingInfo.values())
      for (const { taskList } of dayList)
        taskList.sort((a, b) => TASK_ORDER.indexOf(a.status) - TASK_ORDER.indexOf(b.status) || a.taskId - b.taskId);
  }
}
