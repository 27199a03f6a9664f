/*
 * Checks how tweens, motion groups and smooth paths behave over simulated time. A tween starts
 * itself on creation, so a test builds one, lets time pass with `run` and then compares the
 * values, the callbacks or `Motion.count`. The running motions are shared by the tests, which is
 * why they are reset after each one. Durations passed to `run` mostly overshoot the end of a
 * tween, so that the exact end value can be expected; checks in mid-course use `toBeCloseTo`
 * instead.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Color, log } from '#src/engine';
import { Motion, MotionGroup, smoothPath, UiComponent, UiObject, UiTween } from '#src/uikit';
import { run } from '#test/frames';

// A tween left running by one test would otherwise be counted by `Motion.count` in the next.
afterEach(() => Motion.reset());

test('a property moves after its delay, along the easing, and completes once', () => {
  const item = new UiObject();
  const done = vi.fn();
  item.alpha = 0.7;
  UiTween.to(0, 1, 1).setTarget(item, 'alpha').setDelay(0.5).setEase('linear').onComplete(done);
  // Still inside the delay: `advance` returns before it writes, so the 0.7 stays instead of the
  // start value 0.
  run(0.4);
  expect(item.alpha).toBe(0.7);
  // 1 s in all, less 0.5 s of delay, is half of the length.
  run(0.6);
  expect(item.alpha).toBeCloseTo(0.5);
  run(1);
  expect(item.alpha).toBe(1);
  expect(done).toHaveBeenCalledOnce();
  expect(Motion.count).toBe(0);
});

test('without an easing it slows towards the end', () => {
  const tween = UiTween.to(0, 100, 1);
  // The default is `quadOut`: at half time 1 - 0.5 * 0.5 = 0.75 of the way.
  run(0.5);
  expect(tween.x).toBeCloseTo(75);
});

test('a function gets as many values as are tweened, and a colour as one', () => {
  const got = vi.fn();
  UiTween.to2(0, 10, 10, 30, 0.1).setTarget({}, got);
  UiTween.toColor(new Color(0, 0, 0), new Color(255, 100, 0), 0.1).setTarget({}, got);
  run(0.2);
  expect(got).toHaveBeenCalledWith(10, 30);
  expect(got.mock.lastCall).toEqual([new Color(255, 100, 0)]);
});

// `seconds > 0` is false for NaN too, so one comparison gives all three the minimum length.
test.each([0, NaN, -1])('a length of %s s ends in the first frames', seconds => {
  const tween = UiTween.to(0, 1, seconds);
  expect(tween.duration).toBe(0.01);
  run(0.05);
  expect(tween.running).toBe(false);
});

test('the tweens of an owner end together, without completions, whatever they move', () => {
  const [list, row] = [new UiObject(), new UiObject()];
  const done = vi.fn();
  // `setOwner` replaces the owner that `setTarget` has just set to the row, so this tween belongs
  // to the list although it moves the row.
  UiTween.to(0, 1, 1).setTarget(row, 'alpha').setOwner(list).onComplete(done);
  UiTween.delayedCall(1, done).setOwner(list);
  // Has no `setOwner`, so the row owns it and it must survive the kill below.
  const other = UiTween.to(0, 1, 1).setTarget(row, 'x');
  expect([UiTween.isTweening(list), UiTween.isTweening(row)]).toEqual([true, true]);
  UiTween.killOf(list);
  run(2);
  expect(done).not.toHaveBeenCalled();
  expect(other.x).toBe(1);
  expect(UiTween.isTweening(list)).toBe(false);
});

test('killed with completion, it jumps to its end; what the completion starts goes on', () => {
  const item = new UiObject();
  UiTween.to(0, 50, 1)
    .setTarget(item, 'x')
    .onComplete(() => UiTween.to(50, 80, 0.1).setTarget(item, 'x'));
  // `killOf` goes through the tweens it found before the completion ran, so the second tween,
  // though it has the same owner, is not killed with the first.
  UiTween.killOf(item, true);
  expect(item.x).toBe(50);
  run(0.2);
  expect(item.x).toBe(80);
});

test('a failing completion is logged and ends only its tween', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  // Runs beside the failing one to show that the error does not stop the other motions.
  const other = UiTween.to(0, 1, 0.2);
  const bad = UiTween.delayedCall(0.1, () => {
    throw new Error('broken');
  });
  run(0.3);
  expect(error).toHaveBeenCalledOnce();
  expect([bad.running, other.x]).toEqual([false, 1]);
  error.mockRestore();
});

test('completion and kill can be replaced on one tween and return at its end', () => {
  const kept = new Set<UiTween>();
  const done = vi.fn();
  const tween = UiTween.delayedCall(0.1, done);
  kept.add(tween);
  tween.nTag = 7;
  // The override calls the saved original through the tween, so `this` is right there. The saved
  // field is still set at that time, because the tween clears it only after the completion.
  tween.srcCallCompleteCallback = tween.callCompleteCallback;
  tween.callCompleteCallback = () => {
    kept.delete(tween);
    tween.srcCallCompleteCallback!();
  };
  run(0.2);
  expect([kept.size, done.mock.calls.length, tween.nTag]).toEqual([0, 1, undefined]);
  // The reset has put the original method back and dropped the callback, so nothing is left to
  // call.
  tween.callCompleteCallback(); // kept too long: does nothing
  expect(done).toHaveBeenCalledOnce();
});

test('an object taken off its parent is left alone', () => {
  const [parent, item] = [new UiComponent(), new UiObject()];
  parent.addChild(item);
  UiTween.to(0, 100, 1).setTarget(item, 'x');
  run(0.1);
  parent.removeChild(item);
  // No frame is run in between: the removal itself must end the tween.
  expect(Motion.count).toBe(0);
});

test('a dead target or owner ends a tween quietly', () => {
  const item = new UiObject();
  const late = vi.fn();
  // The owner is a plain object that is never disposed, so only the target can end this one. The
  // delayed call has no target and depends on its owner alone.
  UiTween.to(0, 1, 1).setTarget(item, 'x').setOwner({});
  UiTween.delayedCall(0.1, late).setOwner(item);
  item.dispose();
  run(0.2);
  expect([Motion.count, late.mock.calls.length]).toEqual([0, 0]);
});

test('a shake stays within its reach and comes to rest where it began', () => {
  let far = 0;
  const tween = UiTween.shake(100, 50, 8, 0.5).onUpdate(
    t => (far = Math.max(far, Math.abs(t.x - 100), Math.abs(t.y - 50))),
  );
  run(0.6);
  // Guards against a shake that does not move at all, which would pass the upper limit too.
  expect(far).toBeGreaterThan(0);
  expect(far).toBeLessThanOrEqual(8);
  expect([tween.x, tween.y]).toEqual([100, 50]);
});

test('a smooth path meets every point', () => {
  const points = [
    { x: 0, y: 0 },
    { x: 30, y: 40 },
    { x: 60, y: 0 },
  ];
  const path = smoothPath(points);
  const at = (share: number) => {
    const out = { x: 0, y: 0 };
    path(share, out);
    return out;
  };
  // Both legs are 50 long (30, 40, 50), so half of the way is exactly the middle point.
  expect([at(0), at(0.5), at(1)]).toEqual(points);
  const bend = at(0.25); // rounder than the straight line
  // Halfway along the first leg the straight line is at y = 20; the curve gives 22.5.
  expect(bend.y).toBeGreaterThan(20);
});

test('a group shares speed, pause and end, changed while running', () => {
  const group = new MotionGroup();
  const late = vi.fn();
  const skeleton = { timeScale: 1, paused: false };
  const tween = group.add(UiTween.to(0, 10, 10).setEase('linear'));
  group.add(UiTween.delayedCall(4, late));
  group.follow(skeleton);
  group.timeScale = 2;
  // At double speed 1 s counts as 2 s, a fifth of the 10 s. The tween joined before the speed was
  // changed and must take it over.
  run(1);
  expect([tween.x, skeleton.timeScale]).toEqual([expect.closeTo(2), 2]);
  group.paused = true;
  run(1);
  expect([tween.x, skeleton.paused]).toEqual([expect.closeTo(2), true]);
  // Added during the pause, so it must wait as well.
  const born = group.add(UiTween.to(0, 1, 0.1));
  run(1);
  expect(born.x).toBe(0);
  group.paused = false;
  // 2 s before the pause and 1.1 s at double speed make 4.2 s, just past the delayed call's 4 s.
  run(1.1);
  expect(late).toHaveBeenCalledOnce();
  group.kill();
  run(10);
  // Killed at about 4.2, the tween keeps that value; with 10 s more it would otherwise have
  // reached 10.
  expect([tween.running, tween.x < 5]).toEqual([false, true]);
});
