/*
 * Runs the limited-event logic against a fake clock and four made-up rows, and checks which events
 * are listed as their windows begin and end.
 */
import { afterAll, expect, test } from 'vitest';
import { useTables } from '#test/config';
import { World } from '#test/world';
import { FutureTimeManager } from '#src/framework';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';

const world = new World();
afterAll(() => {
  // The clock is a shared instance, so it goes back to real time.
  FutureTimeManager.instance.setNowTime(Date.now());
  world.close();
});

test('events are listed from their notice to their end', async () => {
  const clock = FutureTimeManager.instance;
  clock.setNowTime(new Date(2030, 0, 7, 12, 0, 30).getTime());
  clock.start();
  const row = (ActivityID: number, PreTime: string, OpenTime: string) => ({
    ActivityID,
    ActivityType: 6,
    ChildActivityType: 0,
    SignTime: '',
    ActivityPanel: 1,
    PreTime,
    OpenTime,
  });
  useTables({
    scene_function: [{ FunctionID: 1 }],
    activity_limit: [
      row(5, '11:59:00-12:01:00', '12:01:00-12:02:00'),
      row(4, '11:58:00-11:59:00', '11:59:00-12:01:00'),
      row(3, '11:57:00-11:58:00', '11:58:00-11:59:00'),
      row(2, '12:01:00-12:02:00', '12:02:00-12:03:00'),
    ],
  });
  const logic = ActivityLimitLogic.instance;
  // Signing up gives event 3 an entry although its window is over; it must stay unlisted.
  logic.updateActivityLimitSign(3, true);
  logic._initActivityLimitTime();
  const listed = () => logic.getLobbyActivityLimit().map(({ activityId, state }) => `${activityId} ${state}`);
  expect(listed()).toEqual(['4 open', '5 pre']);
  // One second past 12:01, event 4 has finished, 5 has moved from notice to open, and the notice
  // of 2 has begun.
  clock.setNowTime(new Date(2030, 0, 7, 12, 1, 1).getTime());
  await world.run(0.1);
  expect(listed()).toEqual(['2 pre', '5 open']);
  // A pause over the whole of an event: its three alarms ring in one frame.
  clock.setNowTime(new Date(2030, 0, 7, 12, 0, 0).getTime());
  // Drops the pending alarms and sets them anew for the earlier time; event 2 then waits for
  // 12:01, 12:02 and 12:03.
  logic._initActivityLimitTime();
  clock.setNowTime(new Date(2030, 0, 7, 12, 5, 0).getTime());
  await world.run(0.1);
  expect(listed()).toEqual([]);
  expect(world.faults).toEqual([]);
});
