/*
 * Checks when the game's day turns, what is then told and asked for, and how the days since the
 * server's opening are counted. Each test sets the server time first and then calls
 * `initUpdateTime`, as the alarm is computed from the time at that moment. Time zone, day start
 * and clock are shared by the tests and put back after each.
 */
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
  process.env.TZ = 'Asia/Shanghai';
  // A server's refresh time moves the start of the day for the whole process. The zone is restored
  // first because `at` builds its time in the device's zone.
  mtime.setDayStart(at(1, '06:00:00'), 6);
  world.close();
});

/**
 * Months count from 0, so 4 is May, and day 31 leads into June.
 */
const at = (day: number, time: string) =>
  new Date(2026, 4, day, ...(time.split(':').map(Number) as [number, number, number])).getTime();
const days = () => DayDataUpLogic.instance;

// From 12:00 to six the next morning it is 18 hours, or 64800 seconds; at six sharp the new day
// has already begun and a full one is left.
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
  // A second call must replace the alarm; if both ran, every second would be heard twice.
  days().initUpdateTime(); // a reconnect
  days().addEvent(days(), 'DAY_DATA_SEC_UP', () => heard.push('second'));
  // Listeners are told last, so they already find the new alarm, 86400 seconds off, and one
  // request made.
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
  // The refresh comes at 12:00:02, and the next day is then expected at 12:00:00 on the 2nd: 86400
  // - 2 = 86398.
  expect(heard).toEqual([86398]);
  TaskLogic.instance.setTaskInfo({ ...taskInfo, dailyRefreshTime: at(2, '12:00:02') });
  expect(days().nextDay).toBe(at(2, '12:00:02'));
});

test.each(['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'])(
  'a device in %s opens the events and changes the date when the server does',
  zone => {
    process.env.TZ = zone;
    // The server's hours are written with a fixed offset, so they name the same instant in
    // whatever zone the device runs.
    const server = (time: string) => Date.parse(`2026-05-02T${time}+08:00`);
    FutureTimeManager.instance.setNowTime(server('02:00'));
    days().initUpdateTime();
    TaskLogic.instance.setTaskInfo({ ...TaskLogic.instance.taskInfo, dailyRefreshTime: server('06:00') });
    expect(days().nextDay).toBe(server('06:00'));
    const { startDate, endDate } = mtime.timesToDate(['00:10:00', '20:30:15'])!;
    expect([startDate, endDate].map(Number)).toEqual([server('00:10'), server('20:30:15')]);
    expect(mtime.isDiffDayNow(server('00:00'))).toBe(false);
    // One millisecond before the server's midnight is already another date.
    expect(mtime.isDiffDayNow(server('00:00') - 1)).toBe(true);
    expect(mtime.formatDate(server('23:59'), mtime.EYMDHM)).toBe('2026-05-02 23:59');
    FutureTimeManager.instance.setNowTime(server('06:00'));
    days().initUpdateTime();
    expect(days().nextDay).toBe(server('06:00') + mtime.ONE_DAY_MILLSECS);
  },
);

// Opened before six, the first day lasts only until six, and later ones turn there. Opened at
// 10:00, days run in spans of 24 hours from the opening, so 06:30 on the 2nd is still day 1. The
// count rises one second after the mark, since seconds are rounded up to days.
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
  // The comma sets the time for each case before the count is read.
  expect(cases.map(([day, time]) => (mtime.setServerTimeStamp(at(day, time)), days().getServerStartDay()))).toEqual(
    cases.map(([, , count]) => count),
  );
});
