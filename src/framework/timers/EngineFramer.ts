import { engine } from '#src/engine';
import { fClass } from '../core/decorators';

/** The framework's one place in the engine's frame. */
@fClass('EngineFramer')
export class EngineFramer {
  onFrame: ((dt: number) => void) | null = null;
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
