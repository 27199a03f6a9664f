/*
 * Steps the running actions of all nodes together. An entry leaves the list when its action
 * finishes or throws, when its node is no longer valid, or when it is stopped from outside.
 */
import { reportCaught } from '../log';
import type { SceneNode } from '../SceneNode';
import type { Action } from './Action';

interface Running {
  node: SceneNode;
  action: Action;
  stopped: boolean;
}

/** The actions that nodes are running now. They go on while a node is hidden, and end with it. */
export class ActionList {
  private list: Running[] = [];

  get size(): number {
    return this.list.length;
  }

  run(node: SceneNode, action: Action): void {
    action.begin(node);
    this.list.push({ node, action, stopped: false });
  }

  stopAll(node: SceneNode): void {
    this.stop(this.list.filter(one => one.node === node));
  }

  clear(): void {
    this.stop(this.list);
  }

  step(dt: number): void {
    if (!this.list.length) return;
    // Looping over a copy lets an action start or stop others meanwhile; one started here takes
    // its first step in the next call.
    for (const one of this.list.slice()) if (!one.stopped && this.ends(one, dt)) one.stopped = true;
    this.list = this.list.filter(one => !one.stopped);
  }

  private stop(ended: readonly Running[]): void {
    this.list = this.list.filter(one => !ended.includes(one));
    for (const one of ended) {
      // The mark reaches a `step` that is still looping over its copy.
      one.stopped = true;
      one.action.stop?.();
    }
  }

  private ends({ node, action }: Running, dt: number): boolean {
    try {
      return !node.isValid || action.step(dt) >= 0;
    } catch (error) {
      reportCaught(error, `action on ${node.name} failed`);
      return true;
    }
  }
}
