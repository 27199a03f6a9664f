/*
 * Checks what a holder keeps and what it drops when its figure is replaced, updated or cleared.
 * Loading is asynchronous, so the tests run the world for a while after a request before they look
 * at the figure or the listeners.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Skeleton } from '#src/engine';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { UiRoot, UiSkeleton } from '#src/uikit';
import { widgetBench } from '#test/widgetBench';

const bench = widgetBench();
/** Its animation fires the event `chuxian`. */
const FLASH = 'Ani/ui_jiesuan_wphd/ui_jiesuan_wphd';

function makeHolder(): UiSkeleton {
  const holder = UiRoot.inst.addChild(new UiSkeleton());
  onTestFinished(() => holder.dispose());
  return holder;
}

test('the next figure inherits no listener, pause or speed', async () => {
  const holder = makeHolder();
  const [old, done] = [vi.fn(), vi.fn()];
  // Runs as `onLoaded`, after the figure is in place, and leaves it in the worst state to inherit:
  // paused, slowed a hundredfold and with a listener.
  const freeze = (figure: Skeleton) => Object.assign(figure, { onEvent: old, paused: true, timeScale: 0.01 });
  mspineUtil.setSpine('Common', FLASH, holder, 'play1', false, freeze, 1, null, false, old);
  await bench.world.run(0.5);
  expect(holder.playing).toBe(false);
  mspineUtil.setSpine('Common', FLASH, holder, 'play1', false);
  await bench.world.run(2);
  expect([old.mock.calls.length, holder.playing]).toEqual([0, true]);
  mspineUtil.setSpine('Common', FLASH, holder, 'play1', false, null, 1, null, false, done);
  await bench.world.run(2);
  expect(done).toHaveBeenCalledOnce();
});

test('updateSpine keeps the completion listener', async () => {
  const holder = makeHolder();
  const done = vi.fn();
  mspineUtil.setSpine('Common', FLASH, holder, 'play1', false, null, 1, null, false, done);
  await bench.world.run(2);
  mspineUtil.updateSpine('Common', FLASH, holder, 'play1', false);
  await bench.world.run(2);
  // One call for each animation played: `updateSpine` was given no listener, so the second comes
  // through the one `setSpine` attached.
  expect(done).toHaveBeenCalledTimes(2);
});

test('a holder that is cleared while its figure loads stays empty', async () => {
  const holder = makeHolder();
  const loaded = vi.fn();
  mspineUtil.setSpine('Common', 'Ani/Transeffects/transeffects', holder, null, false, loaded);
  // Follows without an await, so the load is still pending and must find itself stale when it
  // arrives.
  holder.clear();
  await bench.world.run(1);
  expect([holder.figure, loaded.mock.calls.length]).toEqual([null, 0]);
});
