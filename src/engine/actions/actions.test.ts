/*
 * Runs actions on a real engine that each test steps by hand, so positions can be worked out from
 * the seconds passed. It covers leftover time, endless repeats and stopping from inside a
 * callback.
 */
import { beforeEach, expect, test } from 'vitest';
import { call, eases, engine, moveTo, repeatForever, scaleTo, SceneNode, sequence } from '#src/engine';

let node: SceneNode;
beforeEach(() => {
  engine.start(() => {});
  node = new SceneNode('walker');
  engine.root!.addChild(node);
  return () => engine.stop();
});

test('a sequence hands what is left of a frame to its next action', () => {
  const done: number[] = [];
  node.runAction(
    sequence(
      moveTo(1, 100, 50),
      call(() => done.push(node.x)),
      scaleTo(1, 3),
    ),
  );
  engine.frame.step(0.25);
  expect([node.x, node.y]).toEqual([25, 12.5]);
  // 1.5 s have passed: the move took 1, and the other 0.5 brings the scale halfway from 1 to 3,
  // which is 2.
  engine.frame.step(1.25);
  expect([node.x, node.scaleX, done]).toEqual([100, 2, [100]]);
  engine.frame.step(1);
  expect([node.scaleY, engine.actions.size]).toEqual([3, 0]);
});

test('an endless bounce keeps its beat over long frames', () => {
  node.runAction(repeatForever(sequence(moveTo(0.3, 20, 0, eases.smooth), moveTo(0.3, 0, 0, eases.smooth))));
  engine.frame.step(0.15);
  expect(node.x).toBeCloseTo(10);
  // Together 3.3 s: five rounds of 0.6 and then 0.3, the end of the way out, so x is 20.
  engine.frame.step(0.6 * 5 + 0.15);
  expect(node.x).toBeCloseTo(20);
});

test('endless actions without a length do not hang the frame', () => {
  let calls = 0;
  node.runAction(repeatForever(call(() => calls++)));
  engine.frame.step(0.1);
  engine.frame.step(0.1);
  expect(calls).toBe(2);
});

test('stopping from within a callback, and destroying, end the rest', () => {
  const seen: string[] = [];
  node.runAction(
    sequence(
      call(() => node.stopAllActions()),
      call(() => seen.push('same sequence')),
    ),
  );
  node.runAction(call(() => seen.push('other action')));
  engine.frame.step(0.1);
  // The first callback also stops the second action, which this same step had yet to reach.
  expect(seen).toEqual([]);
  node.runAction(moveTo(1, 5, 5));
  node.destroy();
  engine.frame.step(0.1);
  expect(engine.actions.size).toBe(0);
});
