import { type Clock, Motion } from './Motion';

/** Anything else with an adjustable speed, such as a skeleton. */
export interface Paced {
  timeScale: number;
  paused: boolean;
}

/** Controls the speed, pause and end of many motions together, such as all those of a fight. */
export class MotionGroup implements Clock {
  private scale = 1;
  private still = false;
  private others = new Set<Paced>();

  get rate(): number {
    return this.still ? 0 : this.scale;
  }

  get timeScale(): number {
    return this.scale;
  }
  set timeScale(value: number) {
    this.scale = value;
    for (const other of this.others) other.timeScale = value;
  }

  get paused(): boolean {
    return this.still;
  }
  set paused(value: boolean) {
    this.still = value;
    for (const other of this.others) other.paused = value;
  }

  /** A tween, or a transition before or while it plays; it leaves the group by ending. */
  add<T extends Motion>(motion: T): T {
    motion.clock = this;
    return motion;
  }

  /** A skeleton; it stays until it is dropped or the group ends. */
  follow(other: Paced): void {
    this.others.add(other);
    other.timeScale = this.scale;
    other.paused = this.still;
  }

  drop(other: Paced): void {
    this.others.delete(other);
  }

  /** Ends everything without completions: transitions at their end state, skeletons as they stand. */
  kill(): void {
    for (const motion of Motion.filter(m => m.clock === this)) motion.kill();
    for (const other of this.others) other.paused = true;
    this.others.clear();
  }
}
