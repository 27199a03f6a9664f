import { engine } from '#src/engine';

/** Calls a function once, after this many seconds of the engine's time. */
export class Delay {
  constructor(
    private left: number,
    private readonly done: () => void,
  ) {
    engine.frame.update.add(this.tick);
  }

  stop(): void {
    engine.frame.update.remove(this.tick);
  }

  private readonly tick = (dt: number): void => {
    this.left -= dt;
    if (this.left > 1e-6) return;
    this.stop();
    this.done();
  };
}
