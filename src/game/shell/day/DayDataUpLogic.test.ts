import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FutureTimeManager, mtime } from '#src/framework';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { muser } from '#src/game/player/UserData';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  world.close();
});

const at = (day: number, time: string, month = 4) =>
  new Date(2026, month, day, ...(time.split(':').map(Number) as [number, number, number])).getTime();
const days = () => DayDataUpLogic.instance;

test.each([
  ['05:59:59', 1],
  ['06:00:00', 86400],
  ['12:00:00', 64800],
])('at %s the next day is %i seconds away, also over the end of a month', (time, left) => {
  FutureTimeManager.instance.setNowTime(at(31, time));
  days().initUpdateTime();
  expect(days().getServerUpStamp()).toEqual({ left, str: '' });
});

test('at six the next alarm is set, the activities are asked for and everybody is told, each second before that too', async () => {
  const asked = vi.spyOn(mactivityProto, 'activityListReq').mockReturnValue();
  const heard: unknown[] = [];
  FutureTimeManager.instance.start();
  FutureTimeManager.instance.setNowTime(at(1, '05:59:57'));
  days().initUpdateTime();
  days().initUpdateTime(); // a reconnect
  days().addEvent(days(), 'DAY_DATA_SEC_UP', () => heard.push('second'));
  days().addEvent(days(), 'DAY_DATA_REFRESH', () =>
    heard.push([days().getServerUpStamp().left, asked.mock.calls.length]),
  );
  await world.run(3.5);
  expect(heard).toEqual(['second', 'second', 'second', [86400, 1]]);
});

test('the day ends when the server says so, whatever hour the device shows', async () => {
  const heard: number[] = [];
  vi.spyOn(mactivityProto, 'activityListReq').mockReturnValue();
  FutureTimeManager.instance.start();
  FutureTimeManager.instance.setNowTime(at(1, '12:00:00'));
  days().initUpdateTime();
  days().addEvent(days(), 'DAY_DATA_REFRESH', () => heard.push(days().getServerUpStamp().left));
  const { taskInfo } = TaskLogic.instance;
  TaskLogic.instance.setTaskInfo({ ...taskInfo, dailyRefreshTime: at(1, '12:00:02') });
  await world.run(3);
  expect(heard).toEqual([64798]);
  TaskLogic.instance.setTaskInfo({ ...taskInfo, dailyRefreshTime: at(2, '12:00:02') });
  expect(days().nextDay).toBe(at(2, '12:00:02'));
});

test.each([
  [
    '05:00:00',
    [
      [1, '05:30:00', 1],
      [1, '06:00:00', 1],
      [1, '06:00:01', 2],
      [2, '06:00:00', 2],
      [2, '06:00:01', 3],
    ],
  ],
  [
    '10:00:00',
    [
      [1, '10:00:00', 0],
      [1, '10:00:01', 1],
      [2, '06:30:00', 1],
      [2, '10:00:01', 2],
    ],
  ],
] as const)('days of a server that opened at %s', (opened, cases) => {
  vi.useFakeTimers({ toFake: ['Date'] }); // at the very second, a millisecond more is a day more
  muser.myData.attrInfo.gameServerOpenTime = at(1, opened);
  expect(cases.map(([day, time]) => (mtime.setServerTimeStamp(at(day, time)), days().getServerStartDay()))).toEqual(
    cases.map(([, , count]) => count),
  );
});
