/*
 * Builds actions as closures that keep their own progress, so one action object serves one run at
 * a time. Leaves change a node or call a function; the combinators pass time down to their
 * children and use the returned leftover to decide whether more can happen in this frame.
 */
import { type Ease, eases } from '../ease';
import { mix } from '../math';
import type { SceneNode } from '../SceneNode';
import type { Action } from './Action';

type Apply = (way: number) => void;

/** `start` reads the node's initial state and returns a setter that takes the progress, from 0 to 1. */
function change(seconds: number, ease: Ease, start: (node: SceneNode) => Apply): Action {
  let time = 0;
  let apply: Apply;
  return {
    begin(node) {
      time = 0;
      // Read at each begin, not when built, so a later action starts from where the earlier one
      // left the node.
      apply = start(node);
    },
    step(dt) {
      time += dt;
      // Passing 1 at the end lands exactly on the target whatever the ease returns, and avoids
      // dividing by a length of 0.
      apply(time < seconds ? ease(time / seconds) : 1);
      return time < seconds ? -1 : time - seconds;
    },
  };
}

export function moveTo(seconds: number, x: number, y: number, ease: Ease = eases.linear): Action {
  return change(seconds, ease, node => {
    const from = { x: node.x, y: node.y };
    return way => node.setPosition(mix(from.x, x, way), mix(from.y, y, way));
  });
}

export function scaleTo(seconds: number, x: number, y = x, ease: Ease = eases.linear): Action {
  return change(seconds, ease, node => {
    const from = { x: node.scaleX, y: node.scaleY };
    return way => node.setScale(mix(from.x, x, way), mix(from.y, y, way));
  });
}

export function call(fn: () => void): Action {
  return {
    begin() {},
    step(dt) {
      fn();
      return dt;
    },
  };
}

/** Runs the actions in order; time left over from one goes to the next in the same frame. */
export function sequence(...actions: Action[]): Action {
  let node: SceneNode;
  let index = 0;
  return {
    begin(on) {
      node = on;
      index = 0;
      actions[0]?.begin(on);
    },
    step(dt) {
      let left = dt;
      while (index < actions.length) {
        left = actions[index]!.step(left);
        if (left < 0) return -1;
        actions[++index]?.begin(node);
      }
      // An empty sequence ends at once and returns all its time.
      return left;
    },
    stop() {
      const current = actions[index];
      // Set before the child's stop. If a child's own step led here, the loop above then finds no
      // further action to begin or step.
      index = actions.length;
      current?.stop?.();
    },
  };
}

export function repeatForever(action: Action): Action {
  let node: SceneNode;
  let stopped = false;
  return {
    begin(on) {
      node = on;
      stopped = false;
      action.begin(on);
    },
    step(dt) {
      let left = dt;
      for (;;) {
        const before = left;
        left = action.step(left);
        if (left < 0) return -1;
        // Checked before the next begin, since the step may have called `stop`.
        if (stopped) return left;
        action.begin(node);
        if (left === before) return -1; // an action of zero length runs once a frame
      }
    },
    stop() {
      stopped = true;
      action.stop?.();
    },
  };
}
