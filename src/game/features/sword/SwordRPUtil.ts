/*
 * Decides when the sword feature shows a red dot: for an open sign-up, for tasks with something to
 * claim, and for the entry, which combines both. The answers are worked out from `SwordLogic` on
 * each call and nothing is cached.
 */
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mswordConst } from './SwordConst';
import { SwordLogic } from './SwordLogic';

export const mswordRPUtil = {
  hasSignRed(): boolean {
    const sword = SwordLogic.instance;
    // A `groupId` of 0 counts as not signed up, just like missing info.
    return sword.isOpen() && sword.isSignTime() && !sword.getSwordScenceInfo()?.groupId;
  },

  /** A task of the type is done, or all are claimed and their reward waits. */
  taskTypeRed(taskType: number): boolean {
    const sword = SwordLogic.instance;
    const tasks = sword.getSwordTaskInfo().get(taskType) ?? [];
    return (
      tasks.some(({ state }) => state === mswordConst.TASK_STATE.TASKS_TATE_2) ||
      sword.getAttendanceState(taskType) === 'yes'
    );
  },

  /** A type without tasks does not count. */
  taskRed: (): boolean =>
    [...SwordLogic.instance.getSwordTaskInfo()].some(([type, tasks]) => tasks.length && mswordRPUtil.taskTypeRed(type)),

  // Waiting task rewards alone do not light the entry while the tournament is closed or the
  // function locked.
  entryRed: (): boolean =>
    SwordLogic.instance.isOpen() &&
    UnlockLogic.instance.isUnlockByFunctionId(mfunctionUnlockConst.FUNC_ID.SWORD_MIAN) &&
    (mswordRPUtil.hasSignRed() || mswordRPUtil.taskRed()),
};
