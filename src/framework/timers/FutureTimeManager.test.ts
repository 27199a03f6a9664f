/*
 * Drives the alarm manager with hand-made engine frames and records the order in which ticks and
 * callbacks run. Each test sets the clock before adding alarms, since a new alarm's time is
 * compared with it.
 */
import { afterEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { fClass, FutureTimeManager, mtime, mtrace, ScheduleManager } from '#src/framework';

@fClass('Cook')
class Cook {}
@fClass('Guest')
class Guest {}

afterEach(() => {
  FutureTimeManager.destroy();
  ScheduleManager.destroy();
  // The manager moves the shared server clock, so it is put back to real time for the next test.
  mtime.setServerTimeStamp(Date.now());
});

test('an alarm ticks while it waits, fires once, and may set the next one', () => {
  const cook = new Cook();
  const clock = FutureTimeManager.instance;
  clock.setNowTime(1_000_000);
  clock.start();
  const seen: string[] = [];
  FutureTimeManager.time(
    cook,
    1_003_500,
    () => {
      seen.push('done');
      FutureTimeManager.time(cook, 1_005_000, () => seen.push('again'));
    },
    1,
    () => seen.push('tick'),
  );
  // Twelve half-second frames take the clock to 1_006_000: the ticks fall in frames 2, 4 and 6,
  // 'done' in frame 7 and 'again' in frame 10.
  for (let i = 0; i < 12; i++) engine.frame.step(0.5);
  expect(seen).toEqual(['tick', 'tick', 'tick', 'done', 'again']);
});

test('an alarm set by another is first seen in the next frame, and one that fails holds up none', () => {
  const [cook, guest] = [new Cook(), new Guest()];
  const clock = FutureTimeManager.instance;
  clock.setNowTime(1_000);
  clock.start();
  const seen: string[] = [];
  const add = (name: string, at: number) =>
    FutureTimeManager.time(
      cook,
      at,
      () => seen.push(name),
      0,
      () => seen.push(`${name} waits`),
    );
  add('soup', 3_000);
  FutureTimeManager.time(guest, 2_000, () => {
    add('tea', 3_000);
    throw new Error('choked');
  });
  engine.frame.step(1);
  // The guest's alarm runs first, as the newest list is walked first. Its 'tea' is not in this
  // frame's copy of the alarms, and its exception does not stop 'soup' from ticking.
  expect([seen.splice(0), mtrace.takeFaults().length]).toEqual([['soup waits'], 1]);
  engine.frame.step(1);
  // An interval of 0 also ticks in the frame where the alarm fires.
  expect(seen).toEqual(['tea waits', 'tea', 'soup waits', 'soup']);
});

test('a time gone by is refused; one instance drops the alarms of its class', () => {
  const clock = FutureTimeManager.instance;
  clock.setNowTime(2_000);
  clock.start();
  // A time equal to now already counts as gone by.
  expect(FutureTimeManager.time(new Cook(), 2_000, () => {})).toBeUndefined();
  expect(mtrace.takeFaults()).toHaveLength(1);
  let fired = 0;
  FutureTimeManager.time(new Cook(), 2_500, () => fired++);
  FutureTimeManager.time(new Cook(), 2_600, () => fired++);
  // This third Cook set no alarm itself; alarms are matched by class name, so both are dropped.
  FutureTimeManager.stopByTarget(new Cook());
  engine.frame.step(1);
  expect(fired).toBe(0);
});
