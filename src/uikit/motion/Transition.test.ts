/*
 * Plays transitions on a component with one child, `dot`, and compares its properties with values
 * worked out from the keys. Most tracks are linear over one second, so the value of `alpha` is
 * also the time reached. A test builds a transition with `make`, plays it, steps frames with `run`
 * and reads the object. Later tests cover hooks, other targets, showing and hiding, nesting,
 * groups and a common beat.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  Motion,
  MotionGroup,
  type TrackData,
  Transition,
  type TransitionData,
  UiComponent,
  UiObject,
  UiTween,
} from '#src/uikit';
import { run } from '#test/frames';
import { data, Stage } from '#test/stage';

let stage: Stage;
let owner: UiComponent;
let dot: UiObject;

beforeEach(() => {
  const pulse = {
    name: 'pulse',
    auto: 1,
    loop: -1,
    tracks: [
      {
        of: 0,
        prop: 'alpha',
        ease: 'linear',
        keys: [
          [0, 0],
          [1, 1],
        ],
      },
    ],
  } satisfies TransitionData;
  stage = new Stage({ Lamp: data([{ kind: 'graph', name: 'light' }], { transitions: [pulse] }) });
  owner = stage.root.addChild(new UiComponent());
  dot = owner.addChild(new UiObject());
});
afterEach(() => {
  stage.close();
  Motion.reset();
});

/**
 * What a track leaves out is filled in: the owner's first child, `alpha`, linear, no keys.
 */
const make = (tracks: Partial<TrackData>[], more: Partial<TransitionData> = {}) => {
  const ani = {
    name: 'ani',
    tracks: tracks.map(t => ({ of: 0, prop: 'alpha', ease: 'linear', keys: [], ...t }) as TrackData),
    ...more,
  };
  const transition = new Transition(owner, ani);
  owner.transitions.push(transition);
  return transition;
};

test('a transition counts from the place of rest, also where another one has left the object', () => {
  const rise = (to: number) =>
    make([
      {
        prop: 'y',
        keys: [
          [0, 0],
          [1, to],
        ],
      },
    ]);
  const [first, second] = [rise(-40), rise(-60)];
  dot.y = 50;
  first.play();
  run(1.1);
  second.play();
  // The first transition left the object at 10, yet the second starts from the rest at 50 and ends
  // at 50 - 60 = -10.
  expect(dot.y).toBe(50);
  run(1.1);
  expect(dot.y).toBe(-10);
});

test('each property follows its keys; a place counts from where the object rests', () => {
  dot.setXY(100, 50);
  const ani = make([
    {
      prop: 'x',
      keys: [
        [0, -40],
        [1, 0],
      ],
    },
    {
      prop: 'scale',
      keys: [
        [0, 1],
        [0.5, 2],
        [1, 1],
      ],
    },
    {
      prop: 'visible',
      keys: [
        [0.2, 0],
        [0.4, 1],
      ],
    },
  ]);
  ani.play();
  expect(dot.x).toBe(60);
  run(0.25);
  expect([dot.x, dot.scaleX, dot.visible]).toEqual([expect.closeTo(70), expect.closeTo(1.5), false]);
  // The track adds its changes to the present place instead of overwriting it, so these 5 remain
  // and the end is 105. A place set after the end is the new rest: 300 - 40 = 260.
  dot.x += 5; // a relation, or code, moves it meanwhile
  run(1);
  expect([dot.x, dot.scaleX, dot.visible]).toEqual([expect.closeTo(105), 1, true]);
  dot.x = 300;
  ani.play();
  expect(dot.x).toBe(260);
});

test('the first cycle may be entered late, the next ones run whole, then it completes', () => {
  const done = vi.fn();
  const ani = make([
    {
      keys: [
        [0, 0],
        [1, 1],
      ],
    },
  ]);
  // After the delay 0.05 s are left of the first 0.25, so alpha is 0.6 + 0.05. Half a second later
  // the time is 1.15, which is 0.15 into the second cycle.
  ani.play({ times: 2, from: 0.6, delay: 0.2, done });
  run(0.25);
  expect(dot.alpha).toBeCloseTo(0.65);
  run(0.5);
  expect(dot.alpha).toBeCloseTo(0.15);
  expect(done).not.toHaveBeenCalled();
  run(0.95);
  expect([ani.playing, dot.alpha, done.mock.calls.length]).toEqual([false, 1, 1]);
});

test('backwards it ends at the first state', () => {
  const ani = make([
    {
      keys: [
        [0, 0.2],
        [1, 1],
      ],
    },
  ]);
  ani.play({ reverse: true });
  expect(dot.alpha).toBe(1);
  run(0.25);
  // A quarter from the end the time is 0.75, and 0.2 + 0.8 * 0.75 = 0.8.
  expect(dot.alpha).toBeCloseTo(0.8);
  run(1);
  expect(dot.alpha).toBe(0.2);
});

test.each([
  [true, 1],
  [false, 0.5],
])('stopped, to its end: %s; nobody hears of a completion', (toEnd, alpha) => {
  const done = vi.fn();
  const ani = make([
    {
      keys: [
        [0, 0],
        [1, 1],
      ],
    },
  ]);
  ani.play({ done });
  run(0.5);
  ani.stop(toEnd);
  run(1);
  expect([dot.alpha, done.mock.calls.length]).toEqual([expect.closeTo(alpha), 0]);
});

test('a hook holds everything at its label until it lets go', () => {
  const ani = make([
    {
      keys: [
        [0, 0],
        [1, 1],
      ],
    },
    { prop: 'rotation', label: 'itemPlay', keys: [[0.53, 0]] },
  ]);
  const at: number[] = [];
  // The hook must see the state at its own time, 0.53, even if a frame would have gone beyond it.
  // The delayed call runs apart from the transition, so the pause doesn't hold it up.
  ani.setHook('itemPlay', () => {
    at.push(dot.alpha);
    ani.paused = true;
    UiTween.delayedCall(0.2, () => (ani.paused = false));
  });
  ani.play();
  // The hold lasts from 0.53 to 0.73, so at 0.7 alpha still stands.
  run(0.7);
  expect([dot.alpha, at]).toEqual([expect.closeTo(0.53), [expect.closeTo(0.53)]]);
  run(1);
  expect(ani.playing).toBe(false);
  ani.clearHooks();
  ani.play();
  run(2);
  expect(at).toHaveLength(1);
});

test('what already stands still is left to code', () => {
  const ani = make([
    {
      keys: [
        [0, 0],
        [0.2, 0.5],
      ],
    },
    {
      prop: 'color',
      keys: [
        [0, '#000000'],
        [1, '#c80000'],
      ],
    },
  ]);
  ani.play();
  run(0.5);
  expect([dot.alpha, dot.color.r]).toEqual([0.5, 100]);
  // The alpha track ended at 0.2 while the colour runs on to 1; it must not write its last value
  // again over what code sets.
  dot.alpha = 1;
  run(1);
  expect([dot.alpha, dot.color.r]).toEqual([1, 200]);
});

test('the tracks of a label may move another object', () => {
  const cloud = owner.addChild(new UiObject());
  const ani = make([
    {
      label: 'alphaStart',
      keys: [
        [0, 1],
        [1, 0],
      ],
    },
  ]);
  ani.setTarget('alphaStart', cloud);
  ani.play();
  run(1.1);
  // The target replaces the child the track names, so `dot` keeps its alpha.
  expect([cloud.alpha, dot.alpha]).toEqual([0, 1]);
});

test('it plays by itself whenever its component is shown, and costs nothing while that is hidden', () => {
  const lamp = stage.show('Lamp');
  expect(lamp.m_pulse.playing).toBe(true);
  run(0.5);
  expect(lamp.m_light.alpha).toBeCloseTo(0.5);
  stage.root.visible = false;
  expect(Motion.count).toBe(0);
  stage.root.visible = true;
  // Shown again, it starts over from its first key rather than going on from 0.5.
  expect(lamp.m_light.alpha).toBe(0);
});

test('one inside starts in its time, shares speed and pause, and counts for the length', () => {
  const inner = new UiComponent();
  const leaf = inner.addChild(new UiObject());
  owner.addChild(inner);
  inner.transitions.push(
    new Transition(inner, {
      name: 'pop',
      tracks: [
        {
          of: 0,
          prop: 'alpha',
          ease: 'linear',
          keys: [
            [0, 0],
            [1, 1],
          ],
        },
      ],
    }),
  );
  const ani = make([
    {
      keys: [
        [0, 0],
        [0.5, 1],
      ],
    },
    { of: 1, prop: 'transition', keys: [[0.5, 'pop']] },
  ]);
  const group = new MotionGroup();
  ani.play();
  // Joining the group after the start is enough: 0.4 s at double speed make 0.8, and the inner
  // one, begun at 0.5, stands at 0.3. The outer tracks are over by then, but it plays on until the
  // inner one ends.
  group.add(ani).timeScale = 2;
  run(0.4);
  expect(leaf.alpha).toBeCloseTo(0.3);
  group.paused = true;
  run(1);
  expect([leaf.alpha, ani.playing]).toEqual([expect.closeTo(0.3), true]);
  group.paused = false;
  group.kill();
  // Killing the group puts the inner transition at its end state too and leaves no motion behind.
  expect([leaf.alpha, ani.playing, Motion.count]).toEqual([1, false, 0]);
});

test('those that play together are in step, whenever each began', () => {
  const begin = () =>
    new Transition(owner, {
      name: 'beat',
      auto: 2,
      loop: -1,
      tracks: [
        {
          of: 0,
          prop: 'alpha',
          ease: 'linear',
          keys: [
            [0, 0],
            [1, 1],
          ],
        },
      ],
    }).onShown(true);
  begin();
  run(0.35);
  // Read before the second one begins, since both write to the same object. Had that one counted
  // from its own start, alpha would fall back to 0.
  const { alpha } = dot;
  begin();
  expect(dot.alpha).toBeCloseTo(alpha);
});
