import type { SceneNode } from '../SceneNode';

/** What happens to a node over time. An action runs on one node at a time, and can be run again afterwards. */
export interface Action {
  begin(node: SceneNode): void;
  /** Goes on by so many seconds. Gives what is left of them once finished, and -1 while it lasts. */
  step(dt: number): number;
  /** Told when it is ended from outside, perhaps by one of its own parts. */
  stop?(): void;
}
