/*
 * Feeds made-up frame times to `FinerCanvas` and checks whether it is on; the steps of a test
 * share one balance.
 */
import { expect, test } from 'vitest';
import { FinerCanvas } from './FinerCanvas';

const idle = () => false;

function run(canvas: FinerCanvas, seconds: number, dt: number, isBusy = idle): boolean {
  for (let time = 0; time < seconds; time += dt) canvas.step(dt, isBusy);
  return canvas.on;
}

test('the canvas gets finer where frames come in time, and goes back for good where they then do not', () => {
  const canvas = new FinerCanvas();
  expect(run(canvas, 0.5, 1 / 60)).toBe(false);
  expect(run(canvas, 1, 1 / 60)).toBe(true);
  expect(run(canvas, 60, 1 / 60)).toBe(true);
  expect(run(canvas, 0.5, 1 / 10)).toBe(true); // a hitch
  // After the hitch 0.5 is left, so 1.5 late seconds reach -1 and switch it off; from then on
  // `step` ignores every frame.
  expect(run(canvas, 2, 1 / 30)).toBe(false);
  expect(run(canvas, 60, 1 / 60)).toBe(false);
});

test('a machine that is slow from the start never tries', () => {
  const canvas = new FinerCanvas();
  for (let i = 0; i < 1000; i++) canvas.step(i % 2 ? 1 / 20 : 1 / 60, idle);
  expect(canvas.on).toBe(false);
});

test('loading and a hidden page do not count', () => {
  const canvas = new FinerCanvas();
  run(canvas, 2, 1 / 60);
  // These late frames are skipped because something loads, those of 3 seconds below because they
  // reach the gap of 1.
  expect(run(canvas, 10, 1 / 5, () => true)).toBe(true);
  expect(run(canvas, 10, 3)).toBe(true);
});
