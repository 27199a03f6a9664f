/*
 * Drives a film component through its life with `StandInVideo` as the decoder, moving time on by
 * hand in steps of 0.1 s. Before each test the engine is started with one node and one component,
 * and the events that the node emits under the names of `EventType` are written down in `said`, in
 * order. The tests then compare that record with the component's state and position.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { engine, EventType, FVideo, SceneNode, VideoState } from '#src/engine';
import { mtrace } from '#src/framework';
import { StandInVideo } from '#test/standIns/StandInVideo';

/**
 * Kept because tests replace this static factory, which outlives a single test; `afterEach` puts
 * it back.
 */
const createDecoder = FVideo.createDecoder;
const names = Object.keys(EventType).map(name => name.toLowerCase());
let node: SceneNode;
let video: FVideo;
let said: string[];

beforeEach(() => {
  StandInVideo.use(2);
  engine.start(root => {
    node = new SceneNode('film');
    root.addChild(node);
  });
  video = node.addComponent(FVideo);
  said = [];
  for (const name of names) node.on(name, () => said.push(name));
});
afterEach(() => {
  engine.stop();
  FVideo.createDecoder = createDecoder;
});

const run = (seconds: number) => {
  // The margin of 0.01 absorbs rounding: eleven additions of 0.1 give slightly less than 1.1,
  // which would otherwise add a twelfth step.
  for (let t = 0; t < seconds - 0.01; t += 0.1) engine.frame.step(0.1);
};

test('a film asked for before it is ready plays once it is, and again from its start', () => {
  video.clip = 'films/opening.webm';
  video.play();
  expect([video.width, video.currentState, video.isPlaying()]).toEqual([0, VideoState.PREPARING, true]);
  run(1.1);
  expect(said).toEqual(['preparing', 'loaded', 'ready', 'playing']);
  expect([video.width, video.duration]).toEqual([640, 2]);
  // One of the eleven steps passes before the film runs, so it stands at 1 s and not at 1.1.
  expect(video.currentTime).toBeCloseTo(1);
  run(1.1);
  expect([said.at(-1), video.currentState]).toEqual(['completed', VideoState.COMPLETED]);
  video.play();
  run(0.5);
  expect(video.currentTime).toBeCloseTo(0.5);
});

test('the last wish before it is ready counts, and a start that is far enough in', () => {
  video.clip = 'a';
  // Not above the least seek of 0.1, so the film stays at 0; the 0.2 asked for below is carried
  // out.
  video.currentTime = 0.1;
  video.play();
  video.pause();
  run(0.5);
  expect([video.currentState, video.currentTime]).toEqual([VideoState.PREPARED, 0]);
  video.clip = 'b';
  video.currentTime = 0.2;
  run(0.5);
  expect(video.currentTime).toBeCloseTo(0.2);
});

test('a looping film goes on without an end', () => {
  video.loop = true;
  video.clip = 'a';
  video.play();
  run(5);
  expect([video.currentState, said.includes('completed')]).toEqual([VideoState.PLAYING, false]);
});

test.each([
  [true, VideoState.PLAYING],
  [false, VideoState.PAUSED],
])('in the background it waits; playing before: %s', (playing, after) => {
  video.clip = 'a';
  video.play();
  run(0.5);
  if (!playing) video.pause();
  engine.input.emit('hide');
  expect(video.currentState).toBe(VideoState.PAUSED);
  engine.input.emit('show');
  expect(video.currentState).toBe(after);
});

test('a film hidden in the background waits there the next time too', () => {
  engine.input.emit('hide');
  // Takes the input listeners off, so the `show` that follows is not heard and the component must
  // forget the background by itself.
  node.active = false;
  engine.input.emit('show');
  node.active = true;
  video.clip = 'a';
  video.play();
  run(0.5);
  engine.input.emit('hide');
  expect(video.currentState).toBe(VideoState.PAUSED);
});

test('a film that cannot be played says so; the next one can', () => {
  video.clip = 'broken';
  video.play();
  run(0.2);
  expect([video.currentState, said.at(-1)]).toEqual([VideoState.ERROR, 'error']);
  expect(mtrace.takeFaults()).toHaveLength(1);
  video.clip = 'whole';
  video.play();
  run(0.2);
  expect(video.currentState).toBe(VideoState.PLAYING);
  node.active = false;
  expect([video.currentState, said.at(-1)]).toEqual([VideoState.IDLE, 'stopped']);
});

test('a film hidden while it was being prepared stays silent', () => {
  video.clip = 'a';
  video.play();
  node.active = false;
  // The decoder still reports `loaded`, but its `ready` finds the state IDLE and is ignored.
  run(0.5);
  expect([video.currentState, said]).toEqual([VideoState.IDLE, ['preparing', 'loaded']]);
});

test('where nothing plays films, whoever waits for one hears of it', () => {
  FVideo.createDecoder = () => null;
  // Sits on the same node as the first component, so its events land in the same `said`.
  const silent = node.addComponent(FVideo);
  silent.clip = 'films/opening.webm';
  expect([said, silent.isPlaying()]).toEqual([['error'], false]);
  expect(mtrace.takeFaults().join()).toContain('cannot play films/opening.webm');
});
