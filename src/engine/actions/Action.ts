import type { SceneNode } from '../SceneNode';

/** What happens to a node over time. An action runs on one node at a time, and can be run again afterwards. */
export interface Action {
  begin(node: SceneNode): void;
  /** Advances by this many seconds. Returns the unused seconds once finished, and -1 while running. */
  step(dt: number): number;
  /** Called when the action is stopped early, possibly by one of its own child actions. */
  stop?(): void;
}
