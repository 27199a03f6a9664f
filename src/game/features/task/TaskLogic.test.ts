/*
 * Feeds made-up tables, a level 10 player and server answers through `mtaskProto`, then checks the
 * order of the daily list and the red dots. The steps build on each other: later answers change
 * the records the first one left in the shared `TaskLogic`, so their order matters.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { muser } from '#src/game/player/UserData';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { mtaskProto } from '#src/game/features/task/TaskProto';
import type { TaskInfoSC } from '#src/gen/messages';

const [DAY, ING, DONE, CLAIMED] = [1, 1, 2, 3];

test('lists what is done first, and keeps back what comes later', () => {
  const row = (TaskID: number, more = {}) => ({
    TaskID,
    TaskType: DAY,
    LevelMin: 1,
    LevelMax: 99,
    JusticeValMin: -9,
    JusticeValMax: 9,
    PrevTaskIDs: 0,
    UnlockType: 0,
    ...more,
  });
  useTables({
    task: [
      row(1),
      row(2),
      row(3),
      row(4, { LevelMin: 50 }),
      row(5, { UnlockType: 1002 }),
      row(6, { UnlockType: 1002, PrevTaskIDs: 1 }),
      row(7, { UnlockType: 1002, PrevTaskIDs: 3 }),
      row(8, { UnlockType: 1002 }),
      row(9, { PrevTaskIDs: 8 }),
    ],
    task_liveness_reward: [{ KeyID: 1, TaskType: DAY, MinLevel: 1, MaxLevel: 99, Liveness: 20 }],
  });
  muser.myData = new muser.UserData();
  muser.myData.setWalletInfo([{ id: 3010005, num: 0 }]);
  muser.myData.attrInfo.level = 10;
  const task = (taskId: number, status: number) => ({ taskId, status, progress: 0 });
  // Tasks 5 to 8 get no record, which makes them candidates for the locked group. Task 4 has one,
  // yet needs level 50 and is left out.
  const dailyTasks = [task(1, ING), task(2, CLAIMED), task(3, DONE), task(4, ING), task(9, ING)];
  mtaskProto.onTaskInfoRes({
    mainTasks: [],
    dailyTasks,
    weeklyTasks: [],
    dailyValue: 20,
    dailyPickValue: 0,
  } as unknown as TaskInfoSC);
  const logic = TaskLogic.instance;
  // 6 waits for 1, 7 for 3; 8 was before 9, which is under way.
  expect(logic.getTaskListByType(DAY).map(({ TaskID }) => TaskID)).toEqual([3, 1, 9, 5, 2]);
  expect([logic.dayShowRed(), logic.weekShowRed()]).toEqual([true, false]);
  mtaskProto.onGetTaskRewRes({ taskId: 3, status: CLAIMED });
  expect(logic.dayShowRed()).toBe(true); // the box is reached
  // The claimed mark moves to 20, and a box at 20 needs `picked < 20`, so the dot goes out.
  mtaskProto.onGetTaskLivenessRes({ dailyValue: 20, dailyPickValue: 20 } as never);
  expect(logic.dayShowRed()).toBe(false);
  // Task 3 is claimed now, so 7 appears, and 3 follows 2 as in the table.
  expect(logic.getTaskListByType(DAY).map(({ TaskID }) => TaskID)).toEqual([1, 9, 5, 7, 2, 3]);
});
