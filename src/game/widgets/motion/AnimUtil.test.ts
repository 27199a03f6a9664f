/*
 * Checks rewards that fly to a target, a number that counts to its end, and queues of figures. The
 * tests share `layer`, which holds whatever is in the air, so its child count tells how many
 * pieces are still under way. Time is advanced with `bench.world.run`, and completions are mocks
 * whose call counts show both that they ran and that they ran once.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import type { SpAniQueueStep } from '#src/game/widgets/motion/spineQueues';
import { UiComponent, type UiObject, UiPackage, UiRoot, UiSkeleton, UiText, UiTween } from '#src/uikit';
import { widgetBench } from '#test/widgetBench';

const bench = widgetBench();
let layer: UiComponent;
let aim: UiObject;
beforeEach(() => {
  // The pool outlives a single test, so pieces left by an earlier one would otherwise be used
  // here.
  manimUtil.emptyPool();
  layer = UiRoot.inst.addChild(new UiComponent());
  layer.setSize(750, 1334);
  aim = bench.make('CompIdx');
  aim.setXY(500, 40);
});
afterEach(() => {
  layer.dispose();
  vi.restoreAllMocks();
});

describe('rewards fly', () => {
  const coins = (num: number, complete = vi.fn()) => {
    manimUtil.coinBoomAnim({
      num,
      texName: '3010001',
      iconSize: { width: 54, height: 54 },
      aimNode: aim,
      initPos: { x: 250, y: 900 },
      animParent: layer,
      animNode: aim,
      complete,
    });
    return complete;
  };

  test('coins arrive one by one, what they are paid into swells, and they fly again', async () => {
    const done = coins(15);
    const first = [...layer.children];
    expect([first.length, first[0]!.x, first[0]!.y]).toEqual([15, 250, 900]);
    await bench.world.run(1.1);
    expect([layer.numChildren, done.mock.calls.length]).toEqual([15, 0]);
    let widest = 1;
    // The swelling is over by the end, so the scale is sampled 30 times a second for two seconds
    // and the largest value kept; afterwards it must be back at exactly 1.
    for (let i = 0; i < 60; i++) {
      await bench.world.run(1 / 30);
      widest = Math.max(widest, aim.scaleX);
    }
    expect([layer.numChildren, done.mock.calls.length, widest > 1.1, aim.scaleX]).toEqual([0, 1, true, 1]);
    coins(15);
    // The second flight's 15 coins and the first's are put into one set. It holds 15 only if they
    // are the same objects; 15 new coins would make it 30.
    expect(new Set([...layer.children, ...first]).size, 'no coin is made twice').toBe(15);
  });

  test('goods appear in six places and fly to the head; a screen that closes takes them back', async () => {
    const goods = Array.from({ length: 10 }, (_, i) => ({ itemId: 3020001 + i }));
    const done = vi.fn();
    manimUtil.goodsAnim({ goods, aimNode: aim, animParent: layer, complete: done });
    expect([layer.numChildren, new Set(layer.children.slice(4).map(({ x, y }) => `${x} ${y}`)).size]).toEqual([10, 6]);
    await bench.world.run(4);
    expect([layer.numChildren, done.mock.calls.length, aim.scaleX]).toEqual([0, 1, 1]);

    // Spied on only now, after the first flight has filled the pool: the second flight must manage
    // without creating a widget.
    const create = vi.spyOn(UiPackage, 'create');
    manimUtil.goodsAnim({ goods, aimNode: aim, animParent: layer, complete: done });
    expect(create).not.toHaveBeenCalled();
    UiTween.killOf(layer);
    layer.addChild(new UiText());
    manimUtil.recyleGloaderOrItemToPool(layer);
    await bench.world.run(4);
    // The count of 1 is from the first flight: the one cut short never completes. The single fault
    // belongs to the text, which is no reward but is cleared from the layer all the same.
    expect([layer.numChildren, done.mock.calls.length, mtrace.takeFaults().length]).toEqual([0, 1, 1]);
  });

  test('over a screen that has gone, nothing flies and nobody waits', () => {
    layer.dispose();
    expect(coins(3)).toHaveBeenCalledOnce();
  });
});

test('a number runs to its end, up or down', async () => {
  const label = layer.addChild(new UiText());
  const done = vi.fn();
  manimUtil.playNumberLabelChangeAni(label, 60, 37.9, 0.2, done, '{0}/100');
  expect(label.text).toBe('60');
  await bench.world.run(0.3);
  // Values are rounded down before they go into the format, so an end of 37.9 reads 37.
  expect([label.text, done.mock.calls.length]).toEqual(['37/100', 1]);
  manimUtil.playNumberLabelChangeAni(null, 0, 1, 1, done);
  expect(done).toHaveBeenCalledTimes(2);
});

describe('figures in a queue', () => {
  const step = (callback?: (index: number) => void): SpAniQueueStep => ({
    target: layer.addChild(new UiSkeleton()),
    bundle: 'Common',
    spPath: 'Ani/ui_jiesuan_wphd/ui_jiesuan_wphd',
    aniName: 'play1',
    callback,
  });

  // The last column is the moment when the first step has ended and the second has not. At an
  // interval of 0.1 s the steps report at about 0.1 and 0.2 s, so 0.15 s falls between them.
  test.each([
    ['each after the end of the one before', undefined, 0.7],
    ['at a pace of their own', 0.1, 0.15],
  ])('play %s', async (_name, interval, soon) => {
    const [ended, done] = [vi.fn(), vi.fn()];
    const spAnis = [step(ended), step(ended)];
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis, interval, callback: done });
    await bench.world.run(soon);
    expect([ended.mock.calls, done.mock.calls.length]).toEqual([[[0]], 0]);
    await bench.world.run(1.2);
    expect([ended.mock.calls, done.mock.calls.length]).toEqual([[[0], [1]], 1]);
  });

  test('one that was stopped says no more, whoever has its name now', async () => {
    const [old, done, next] = [vi.fn(), vi.fn(), vi.fn()];
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis: [step(old), step(old)], interval: 0.2, callback: done });
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis: [step(next)], interval: 0.1 });
    await bench.world.run(0.1);
    manimUtil.stopModuleSpAniQueues('DrawModule');
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis: [step(next)], interval: 0.5 });
    // The stopped queue would have reported 0.2 s after its start, which falls within this wait,
    // while the newest needs 0.5 s from its own start. Silence from all three mocks shows that
    // stopping worked and that the newest has not been hurried.
    await bench.world.run(0.3);
    expect([old, done, next].map(f => f.mock.calls.length)).toEqual([0, 0, 0]);
    await bench.world.run(0.5);
    expect(next).toHaveBeenCalledOnce();
  });

  test('one whose figures are gone does not keep its name', async () => {
    const [left, next] = [step(), vi.fn()];
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis: [left, step()] });
    // Only the first of the two figures goes; that is enough for the name to be free for the next
    // queue.
    left.target.dispose();
    manimUtil.playSpAniQueue('DrawModule', 'draw', { spAnis: [step(next)], interval: 0.1 });
    await bench.world.run(0.3);
    expect(next).toHaveBeenCalledOnce();
  });
});
