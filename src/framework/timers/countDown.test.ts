/*
 * Checks the texts that `countDown` and `countUp` write to a label as the server clock moves, and
 * what ends a countdown. The clock starts from a fixed time in each test, and the label stands in
 * a row on a screen, so that either can be taken away under it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { countDown, countUp, FViewModule, mtime, ScheduleManager } from '#src/framework';
import { UiComponent, UiText } from '#src/uikit';
import { run } from '#test/frames';

const START = 1_000_000_000;
let screen: FViewModule;
let row: UiComponent;
let label: UiText;
let calls: number;

/** Moves the clock, with few frames as in the background. */
function pass(seconds: number): string {
  // The clock jumps the whole span at once, so a countdown that added up frame times would fall
  // far behind.
  mtime.setServerTimeStamp(mtime.getTime() + seconds * 1000);
  run(0.2);
  return label.text;
}

beforeEach(() => {
  calls = 0;
  mtime.setServerTimeStamp(START);
  screen = new FViewModule();
  row = screen.addChild(new UiComponent());
  label = row.addChild(new UiText());
});
afterEach(() => {
  screen.dispose();
  ScheduleManager.destroy();
  mtime.setServerTimeStamp(Date.now());
});

test('a countdown follows the clock, not the frames, and tells once that the time has come', () => {
  // The extra 500 ms keep the readings clear of full seconds: 3600.5 s left shows as 01:00:00, and
  // 3599.5 s as 00:59:59.
  countDown(label, START + 3_600_500, `${mtime.EHMS}后`, () => calls++);
  expect([label.text, pass(1), pass(1800), pass(1798), calls]).toEqual([
    '01:00:00后',
    '00:59:59后',
    '00:29:59后',
    '00:00:01后',
    0,
  ]);
  expect([pass(100), pass(1), calls]).toEqual(['00:00:00后', '00:00:00后', 1]);
  // The time is already past when this countdown is set: it shows 0 at once and its callback does
  // not run, so `calls` stays 1.
  countDown(label, START, mtime.EHMS, () => calls++);
  expect([label.text, pass(1), calls]).toEqual(['00:00:00', '00:00:00', 1]);
});

test('a countdown without seconds says 0 only when the time has come', () => {
  countDown(label, START + 3_700_000, mtime.ZHM);
  // 3700 s is cut down to 1 hour 1 minute, but the last 30 s still show one minute instead of 0.
  expect([label.text, pass(3670), pass(30)]).toEqual(['01小时01分钟', '00小时01分钟', '00小时00分钟']);
});

test.each<[string, () => void, string]>([
  ['the next one', () => countDown(label, START + 60_000, mtime.ZM), '01分钟'],
  ['another text', () => (label.text = '已领取'), '已领取'],
  ['its row going', () => row.removeFromParent(), '00:00:09'],
  ['its screen closing', () => screen.hideImmediately(), '00:00:09'],
])('a countdown ends with %s', (_, end, text) => {
  countDown(label, START + 9_500, mtime.EHMS, () => calls++);
  end();
  // Twenty seconds go well past the 9.5 s target, so zero calls proves that the first countdown
  // has ended.
  expect([pass(20), calls]).toEqual([text, 0]);
});

test('how long ago something was grows with the clock', () => {
  countUp(label, START, age => `${age}来过`);
  // Ages are cut down to the whole unit: 9000 s is 2.5 hours and reads as 2.
  expect([label.text, pass(1800), pass(7200)]).toEqual(['刚刚来过', '30分钟前来过', '2小时前来过']);
});
