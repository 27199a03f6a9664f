import { type Clock, Motion } from './Motion';

/** What else can run at a group's speed, as skeletons can. */
export interface Paced {
  timeScale: number;
  paused: boolean;
}

/** One clock over many motions, as over all of a fight: speed, pause and end, changed while they run. */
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
