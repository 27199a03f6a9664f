/*
 * Drives a Scroller with simulated touches and hand-stepped frames and checks where its content
 * comes to lie. Each test gets a fresh scene, with a 1500-unit strip in a 500-unit clipped view,
 * through the shared `scroller` and `strip`. A finger moves the content at once, while glides,
 * springs and timed scrolls advance only as frames are stepped.
 */
import { beforeEach, expect, test } from 'vitest';
import { ClipBox, engine, SceneNode, Scroller } from '#src/engine';
import { mnode } from '#src/framework';

let scroller: Scroller;
let strip: SceneNode;
const node = (name: string, width: number, parent: SceneNode) => {
  const made = new SceneNode(name);
  made.setAnchor(0, 0);
  made.setSize(width, 1000);
  parent.addChild(made);
  return made;
};
/** One frame for each step of the finger. */
const drag = (id: number, ...xs: number[]) => {
  // The finger stays down afterwards; a test that needs a release calls `end` itself.
  engine.input.begin(id, xs[0]!, 500);
  for (const x of xs.slice(1)) {
    engine.input.move(id, x, 500);
    engine.frame.step(0.02);
  }
};
const run = (seconds: number) => {
  for (let t = 0; t < seconds; t += 0.02) engine.frame.step(0.02);
};

beforeEach(() => {
  engine.start(() => {});
  const outer = node('scroll', 500, engine.root!);
  const view = node('view', 500, outer);
  view.addComponent(ClipBox);
  // With anchors at 0 the strip's x is minus the offset, so it rests between 0 and 500 - 1500 =
  // -1000.
  strip = node('strip', 1500, view);
  scroller = outer.addComponent(Scroller);
  scroller.content = strip;
  scroller.vertical = false;
  return () => engine.stop();
});

test('the content follows the finger, glides on and comes to rest inside its range', () => {
  drag(0, 400, 395);
  expect([strip.x, scroller.dragging]).toEqual([0, false]);
  engine.input.move(0, 300, 500);
  // The pull counts from the last position, 300 - 395 = -95, so the 5 units within the slack are
  // lost.
  expect([strip.x, scroller.dragging, engine.input.touches.get(0)!.claimed]).toEqual([-95, true, true]);
  engine.frame.step(0.02);
  engine.input.end(0);
  run(0.1);
  expect(strip.x).toBeLessThan(-150);
  run(5);
  const rest = strip.x;
  expect(rest).toBeGreaterThanOrEqual(-1000);
  run(0.1);
  expect(strip.x).toBe(rest);
});

test('a slow release does not glide; past an end it gives way by half and returns', () => {
  // The pull of 200 leaves the range and is halved to 100. Each frame without movement then halves
  // the measured speed, until too little is left to glide.
  drag(0, 100, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300, 300);
  expect(strip.x).toBe(100);
  engine.input.end(0);
  run(1);
  expect(strip.x).toBe(0);
});

test('scrolls to an offset at once or in time, never past the end, and a finger stops it', () => {
  scroller.scrollToOffset({ x: 400, y: 0 });
  expect([strip.x, scroller.offset.x]).toEqual([-400, 400]);
  scroller.scrollToOffset({ x: 9999, y: 0 }, 1);
  run(0.5);
  expect(strip.x).toBeLessThan(-950);
  run(0.6);
  expect(strip.x).toBe(-1000);
  scroller.scrollToOffset({ x: 0, y: 0 }, 1);
  engine.frame.step(0.1);
  const caught = strip.x;
  engine.input.begin(0, 250, 500);
  run(0.5);
  expect(strip.x).toBe(caught);
});

test('where the content refuses a position it stays, and a glide ends there', () => {
  const move = strip.setPosition;
  strip.setPosition = (x, y) => void (x >= -200 && move.call(strip, x, y));
  // The measured speed reaches 2187.5, so the first glide frame goes from -150 to -193.75. The
  // next would pass -200; its refusal zeroes the speed.
  drag(0, 400, 350, 300, 250);
  engine.input.end(0);
  run(2);
  expect(strip.x).toBeGreaterThanOrEqual(-200);
  expect(strip.x).toBeLessThan(-100);
});

test('a finger on something that is destroyed meanwhile lets go all the same', () => {
  const sign = node('sign', 500, strip);
  sign.on('touchstart', () => {});
  drag(0, 400, 300);
  expect(scroller.dragging).toBe(true);
  // The path to the root was recorded at touch start, so the scroller still hears the end.
  sign.destroy();
  engine.input.end(0);
  expect(scroller.dragging).toBe(false);
});

test('touches outside a clip do not reach what it hides', () => {
  const heard: string[] = [];
  strip.on('touchstart', () => heard.push('strip'));
  engine.input.begin(0, 600, 500);
  engine.input.begin(1, 400, 500);
  expect(heard).toEqual(['strip']);
});

test.each([
  [true, 0],
  [false, -100],
])('a scroller that swallows touches (%s) inside another: the outer one moves to %i', (swallow, outerX) => {
  const inner = node('inner', 500, strip);
  const content = node('content', 1500, inner);
  inner.addComponent(Scroller).content = content;
  mnode.setSwallowTouch(inner, swallow);
  drag(0, 400, 300);
  expect([content.x, strip.x]).toEqual([-100, outerX]);
});

test.each([
  [true, 0],
  [false, -100],
])('under a cover that swallows touches (%s), the content moves to %i', (swallow, x) => {
  // The cover is added to the root after the scroller, so it is hit first.
  mnode.setSwallowTouch(node('cover', 500, engine.root!), swallow);
  drag(0, 400, 300);
  expect(strip.x).toBe(x);
});
