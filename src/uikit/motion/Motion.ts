import { engine, reportCaught } from '#src/engine';

/** Provides a time scale: 1 is real time, 0 is paused. */
export interface Clock {
  readonly rate: number;
}

const moving = new Set<Motion>();
/** Motions started during an update; they first advance in the next frame. */
const joining = new Set<Motion>();
let stepping = false;

function step(dt: number): void {
  stepping = true;
  for (const motion of moving) {
    const time = dt * motion.rate;
    if (time <= 0) continue;
    try {
      motion.advance(time);
    } catch (error) {
      reportCaught(error, 'something that moved failed and is stopped');
      motion.end();
    }
  }
  stepping = false;
  for (const motion of joining) moving.add(motion);
  joining.clear();
}

/** Anything advanced in the frame's tween step: a tween, a transition or a gliding pane. */
export abstract class Motion implements Clock {
  timeScale = 1;
  paused = false;
  /** The clock whose speed and pause also apply to this motion. */
  clock: Clock | null = null;

  /** Covers all active motions, paused ones included. */
  static filter(test: (motion: Motion) => boolean): Motion[] {
    const found: Motion[] = [];
    for (const motion of moving) if (test(motion)) found.push(motion);
    for (const motion of joining) if (test(motion)) found.push(motion);
    return found;
  }

  /** How many move now, for leak hunting. */
  static get count(): number {
    return moving.size + joining.size;
  }

  /** Drops all motions without calling their completion callbacks. */
  static reset(): void {
    moving.clear();
    joining.clear();
  }

  get rate(): number {
    return this.paused ? 0 : this.timeScale * (this.clock ? this.clock.rate : 1);
  }

  get running(): boolean {
    return moving.has(this) || joining.has(this);
  }

  /** Advances by the elapsed time, which is already scaled. */
  abstract advance(dt: number): void;

  /** Stops at once, without calling the completion callback. */
  abstract kill(): void;

  protected begin(): void {
    (stepping ? joining : moving).add(this);
    engine.frame.tween.add(step);
  }

  /** Stops its updates and detaches it from its clock. */
  end(): void {
    moving.delete(this);
    joining.delete(this);
    this.clock = null;
  }
}
