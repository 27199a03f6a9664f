import { engine, reportCaught } from '#src/engine';

/** Tells how fast time runs: 1 as on the wall, 0 not at all. */
export interface Clock {
  readonly rate: number;
}

const moving = new Set<Motion>();
/** Started while the others were being moved; their time begins with the next frame. */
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

/** Whatever moves by itself in the frame's time for tweens: a tween, a transition, a gliding pane. */
export abstract class Motion implements Clock {
  timeScale = 1;
  paused = false;
  /** Speed and pause of what this belongs to count for it too. */
  clock: Clock | null = null;

  /** Of all that move now, paused ones included. */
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

  /** Forgets everything that moves, without completions. */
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

  /** Time has passed, already scaled. */
  abstract advance(dt: number): void;

  /** Ends it at once; nobody hears of a completion. */
  abstract kill(): void;

  protected begin(): void {
    (stepping ? joining : moving).add(this);
    engine.frame.tween.add(step);
  }

  /** It gets no more time, and belongs to no clock any more. */
  end(): void {
    moving.delete(this);
    joining.delete(this);
    this.clock = null;
  }
}
