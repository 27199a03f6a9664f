/*
 * Answers a request for the task list from the tables and the clock alone. Each list holds the
 * tasks without a predecessor whose unlock condition the player meets, all of them under way at
 * zero progress. The liveness values are zero as well, and the refresh times are taken from the
 * current time. Nothing is stored between requests.
 */
import { PacketID } from '#src/game/net/PacketID';
import { dayStart, weekStart } from '../core/calendar';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { tables } from '../core/Tables';

const [MAIN, DAY, WEEK] = [0, 1, 2];
const UNDER_WAY = 1;

/** Those that nothing comes before, as far as the player has come. */
const tasks = (player: Player, type: number) =>
  tables
    .rows('task')
    .filter(row => row.TaskType === type && !row.PrevTaskIDs && isReached(player, row.UnlockType, row.UnlockPara))
    .map(row => ({ taskId: row.TaskID, progress: 0, status: UNDER_WAY }));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_TASK_INFO]: player => {
      const now = player.game.clock.now();
      const counts = { dailyValue: 0, dailyPickValue: 0, weekValue: 0, weekPickValue: 0 };
      const times = { dailyRefreshTime: dayStart(now, 1), WeeklyRefreshTime: weekStart(now, 1) };
      return {
        mainTasks: tasks(player, MAIN),
        dailyTasks: tasks(player, DAY),
        weeklyTasks: tasks(player, WEEK),
        ...counts,
        ...times,
      };
    },
  },
};
