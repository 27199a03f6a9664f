import { engine } from '#src/engine';

/** Steps the engine through this many seconds, in frames of `dt`. */
export function run(seconds: number, dt = 0.05): void {
  for (let t = 0; t < seconds - 1e-9; t += dt) engine.frame.step(dt);
}

/** Steps frames until no asset is loading. */
export function finishLoading(): void {
  for (let frames = 0; engine.assets.counts.loading && frames < 10_000; frames++) engine.frame.step(0.01);
}
