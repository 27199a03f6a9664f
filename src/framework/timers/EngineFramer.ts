/*
 * Passes the engine's frame updates on to one replaceable callback between `start` and `stop`.
 */
import { engine } from '#src/engine';
import { fClass } from '../core/decorators';

/** The framework's single per-frame hook into the engine. */
@fClass('EngineFramer')
export class EngineFramer {
  onFrame: ((dt: number) => void) | null = null;
  /**
   * Kept in a field because `stop` must remove the same function that `start` added.
   */
  private readonly step = (dt: number) => this.onFrame?.(dt);

  start(): void {
    engine.frame.update.add(this.step);
  }
  stop(): void {
    engine.frame.update.remove(this.step);
  }
  dispose(): void {
    this.stop();
  }
}
