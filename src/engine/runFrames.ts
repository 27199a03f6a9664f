import { engine } from './engine';
import { clamp } from './math';

/** One frame of the engine for each of the screen's. `clock` gives milliseconds where the screen's own can't be relied on. */
export function runFrames(clock?: () => number): void {
  let last: number | null = null;
  const frame = (shown: number) => {
    requestAnimationFrame(frame);
    const now = clock?.() ?? shown;
    const dt = clamp((now - (last ?? now)) / 1000, 0, 1); // a long pause counts as one second
    last = now;
    engine.tick(dt);
  };
  requestAnimationFrame(frame);
}
