/*
 * Plays a small made-up figure on a real engine and checks what shows: quad corners, slot nodes
 * and the order of events. Time moves only through explicit frame steps, so each expected number
 * can be worked out from the data. Every test starts with a fresh engine, node and figure, and a
 * listener that collects event names.
 */
import { beforeEach, expect, test } from 'vitest';
import { engine, SceneNode, Skeleton, SkeletonAsset, type SkeletonData, SpriteFrame } from '#src/engine';

/** An arm of 10 on a hip at 40, with a hand to hang things on. */
const DATA: SkeletonData = {
  box: [-20, 0, 40, 90],
  bones: [
    { name: 'hip', y: 40 },
    { name: 'arm', parent: 0, x: 5 },
  ],
  slots: [
    { name: 'arm', bone: 1, picture: 'arm', pictures: { arm: { x: 5, w: 10, h: 4 } } },
    { name: 'sign', bone: 0 },
  ],
  animations: {
    wave: {
      seconds: 1,
      tracks: [
        {
          bone: 1,
          prop: 'angle',
          keys: [
            [0, 0],
            [1, 180],
          ],
          ease: 'linear',
        },
      ],
      events: [
        [0, 'start'],
        [0.5, 'hit'],
        [1, 'hit'],
      ],
    },
    up: {
      seconds: 2,
      tracks: [
        { bone: 0, prop: 'y', keys: [[0, 10]] },
        { slot: 0, prop: 'picture', keys: [[0, null]] },
      ],
      events: [],
    },
    rest: { seconds: 1, tracks: [] },
  },
};

const frame = (width: number, height: number) =>
  Object.assign(new SpriteFrame('arm'), { width, height, texture: { source: {}, uvs: {} } });
let node: SceneNode;
let figure: Skeleton;
let heard: string[];

beforeEach(() => {
  engine.start(() => {});
  const asset = Object.assign(new SkeletonAsset('monk'), { json: DATA, frames: { arm: frame(10, 4) } });
  node = new SceneNode('monk');
  engine.root!.addChild(node);
  figure = node.addComponent(Skeleton);
  figure.data = asset;
  heard = [];
  figure.onEvent = name => heard.push(name);
  figure.onComplete = () => heard.push('complete');
  // Vitest runs the returned function after each test.
  return () => engine.stop();
});

/** Corners of the arm, rounded, y upward. */
const arm = () => Array.from(node.view.parts[0]!.positions, (v, i) => Math.round(i % 2 ? -v : v) + 0);

test('stands at rest, takes its size, and moves its quads with its bones', () => {
  expect([node.width, node.height]).toEqual([40, 90]);
  // The arm bone is at 5, 40; its picture reaches from 0 to 10 along it and 2 to either side.
  expect(arm().slice(0, 6)).toEqual([5, 42, 15, 42, 15, 38]);
  expect(figure.play('wave')).toBe(true);
  engine.frame.step(0.5);
  // Half of the turn to 180 is 90 degrees, so the upper left corner 0, 2 becomes -2, 0 and lands
  // on 3, 40.
  expect(arm().slice(0, 6)).toEqual([3, 40, 3, 50, 7, 50]);
  expect(figure.play('dance')).toBe(false);
  expect(figure.animation).toBe('wave');
});

test('tells events and completions in order, once or at each loop', () => {
  figure.play('wave');
  engine.frame.step(0.5);
  // This step runs far past the end, yet completion is told once, and the next step adds nothing.
  engine.frame.step(5);
  engine.frame.step(5);
  expect(heard.splice(0)).toEqual(['start', 'hit', 'hit', 'complete']);
  figure.play('wave', true);
  engine.frame.step(2.2);
  // 2.2 seconds hold two whole loops and the start of a third.
  expect(heard).toEqual(['start', 'hit', 'hit', 'complete', 'start', 'hit', 'hit', 'complete', 'start']);
  expect([
    figure.eventCount('wave'),
    figure.eventCount('up'),
    figure.eventCount('rest'),
    figure.eventCount('dance'),
  ]).toEqual([3, 0, -1, -1]);
});

test('a listener may start another animation: the old one tells nothing more', () => {
  figure.onComplete = () => figure.play('rest', true);
  figure.play('wave', true);
  engine.frame.step(3);
  // Three seconds would hold three loops, but the listener replaces the animation at the end of
  // the first.
  expect([figure.animation, heard]).toEqual(['rest', ['start', 'hit', 'hit']]);
});

test('mixes from one animation to the next in the time set for the two', () => {
  figure.setMix('up', 'rest', 0.2);
  const sign = figure.slotNode('sign')!;
  figure.play('up');
  engine.frame.step(0.1);
  expect(sign.y).toBe(50);
  figure.play('rest');
  engine.frame.step(0.1);
  // Halfway through the mix of 0.2 seconds, the hip is midway between 50 and 40.
  expect(sign.y).toBeCloseTo(45);
  engine.frame.step(0.1);
  expect(sign.y).toBe(40);
});

test('keeps its own time: scaled, paused, and standing still while hidden', () => {
  figure.play('wave');
  const hand = figure.slotNode('arm')!;
  figure.timeScale = 2;
  engine.frame.step(0.25);
  expect(hand.angle).toBeCloseTo(90);
  figure.paused = true;
  engine.frame.step(0.25);
  figure.paused = false;
  node.active = false;
  engine.frame.step(0.25);
  node.active = true;
  expect(hand.angle).toBeCloseTo(90);
  engine.frame.step(0.1);
  // Only the first and last steps count: 0.25 and 0.1 at double speed make 0.7 seconds, and 0.7 of
  // 180 is 126.
  expect(hand.angle).toBeCloseTo(126);
});

test('what hangs on a slot follows it, and outlives the figure', () => {
  const hat = new SceneNode('hat');
  figure.slotNode('arm')!.addChild(hat);
  figure.play('wave');
  engine.frame.step(0.5);
  // The slot's node sits at the bone, without the picture's own offset: 10 along the upright arm
  // leads from 5, 40 to 5, 50.
  expect(hat.toWorld(10, 0)).toMatchObject({ x: expect.closeTo(5), y: expect.closeTo(50) });
  expect(figure.slotNode('tail')).toBeNull();
  figure.data = null;
  // Taking the data away detaches the hat but does not destroy it.
  expect([hat.isValid, hat.parent]).toEqual([true, null]);
});

test('another picture fits itself into the slot while that shows one, and is kept for as long', () => {
  const other = frame(40, 8);
  expect([figure.setSlotFrame('arm', other), other.refCount]).toEqual([true, 1]);
  // 40 by 8 must fit into 10 by 4, so the smaller factor, a quarter, makes it 10 by 2 around the
  // same middle.
  expect(arm().slice(0, 6)).toEqual([5, 41, 15, 41, 15, 39]);
  figure.play('up');
  engine.frame.step(0);
  // The key without a picture hides the replacement too. Sixteen numbers are two quads, all at
  // zero size.
  expect(arm()).toEqual(Array(16).fill(0));
  figure.play('rest');
  figure.setSlotFrame('arm', null);
  // Dropping the replacement gives up its last reference, and the figure's own picture returns.
  expect([other.isValid, ...arm().slice(0, 6)]).toEqual([false, 5, 42, 15, 42, 15, 38]);
});
