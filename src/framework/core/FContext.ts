/*
 * Sets up in a fixed order, data first, then event listeners, then modules; each step is an empty
 * hook for subclasses.
 */
import { mevent } from '../events/EventManager';
import { fClass } from './decorators';

/** State that lasts until the application restarts. */
@fClass('FContext')
export class FContext {
  initialize(): void {
    this.initDatas();
    this.addEvents();
    this.initModules();
  }

  protected initDatas(): void {}
  protected addEvents(): void {}
  protected initModules(): void {}

  removeEvents(): void {
    mevent.removeEvent(this);
  }

  dispose(): void {}
}
