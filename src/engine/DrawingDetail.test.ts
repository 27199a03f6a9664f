/*
 * Feeds made-up frame times to `DrawingDetail` and checks the level reached; within a test the
 * steps build on each other.
 */
import { expect, test } from 'vitest';
import { DrawingDetail } from './DrawingDetail';

const idle = () => false;

function run(detail: DrawingDetail, seconds: number, dt: number, isBusy = idle): number {
  for (let time = 0; time < seconds; time += dt) detail.step(dt, isBusy);
  return detail.level;
}

test('drawing gets finer where frames come in time, and goes back for good where they then do not', () => {
  const detail = new DrawingDetail();
  expect(run(detail, 0.5, 1 / 60)).toBe(0);
  expect(run(detail, 1, 1 / 60)).toBe(1);
  expect(run(detail, 60, 1 / 60)).toBe(2);
  // The balance falls from its limit of 1 to 0.5, so the next 1.5 late seconds bring it to -1 and
  // cost a level.
  expect(run(detail, 0.5, 1 / 10)).toBe(2); // a hitch
  expect(run(detail, 2, 1 / 30)).toBe(1);
  expect(run(detail, 60, 1 / 60)).toBe(1);
  expect(run(detail, 3, 1 / 30)).toBe(0);
  expect(run(detail, 60, 1 / 60)).toBe(0);
});

test('a machine that is slow from the start never tries', () => {
  const detail = new DrawingDetail();
  // Each pair gains 1/60 and loses 1/20, and at level 0 the balance stops at 0, so it never nears
  // 1.
  for (let i = 0; i < 1000; i++) detail.step(i % 2 ? 1 / 20 : 1 / 60, idle);
  expect(detail.level).toBe(0);
});

test('loading and a hidden page do not count', () => {
  const detail = new DrawingDetail();
  run(detail, 3, 1 / 60);
  expect(run(detail, 10, 1 / 5, () => true)).toBe(2);
  expect(run(detail, 10, 3)).toBe(2);
});
