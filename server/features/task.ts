import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { isReached } from './guide';

const [MAIN, DAY, WEEK] = [0, 1, 2];
const UNDER_WAY = 1;
const DAY_MS = 86_400_000;

/** Those that nothing comes before, as far as the player has come. */
const tasks = (player: Player, type: number) =>
  player.server.tables
    .rows('task')
    .filter(row => row.TaskType === type && !row.PrevTaskIDs && isReached(player, row.UnlockType!, row.UnlockPara!))
    .map(row => ({ taskId: Number(row.TaskID), progress: 0, status: UNDER_WAY }));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_TASK_INFO]: player => {
      const now = player.server.clock.now();
      const counts = { dailyValue: 0, dailyPickValue: 0, weekValue: 0, weekPickValue: 0 };
      const times = { dailyRefreshTime: now + DAY_MS, WeeklyRefreshTime: now + 7 * DAY_MS };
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
