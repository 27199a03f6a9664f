/*
 * Runs the chest opening twice, with `loadSpine` as it is and with one that does nothing, and
 * expects a single callback each time.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { JTimer, mload } from '#src/framework';
import { UiRoot, UiSkeleton } from '#src/uikit';
import { widgetBench } from '#test/widgetBench';
import { openChest } from './openChest';

const bench = widgetBench();

test.each(['opens', "can't be loaded"])('a chest that %s gives what is in it, once', async how => {
  const holder = UiRoot.inst.addChild(new UiSkeleton());
  const done = vi.fn();
  const load = vi.spyOn(mload, 'loadSpine');
  onTestFinished(() => load.mockRestore());
  if (how !== 'opens') load.mockImplementation(() => {});
  openChest({ timer: new JTimer() }, holder, done);
  // Outlasts the patience of 4 in `openChest`, the only way to the callback when nothing loads.
  await bench.world.run(6);
  expect(done).toHaveBeenCalledOnce();
  holder.dispose();
});
