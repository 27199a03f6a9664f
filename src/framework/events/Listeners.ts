import type { DataOf } from './EventName';
import type { FDispatcher } from './FDispatcher';

/**
 * Calls the handler with the payload of the event, or of any of the events. `this` in the handler is the listener, so
 * a method can be passed unbound. A listener has one handler for each event of a source.
 */
export type Listen = <Name extends string>(
  source: FDispatcher,
  events: Name | readonly Name[],
  handler: (data: DataOf<Name>) => void,
) => void;

/** The subscriptions of one owner, paused and removed together. */
export class Listeners {
  private readonly sources = new Set<FDispatcher>();

  constructor(private readonly owner: object) {}

  readonly listen: Listen = (source, events, handler) => {
    for (const name of typeof events === 'string' ? [events] : events) {
      source.addEvent(this.owner, name, event => handler.call(this.owner, event.data));
    }
    this.sources.add(source);
  };

  enable(flag: boolean): void {
    for (const source of this.sources) source.enableTarget(this.owner, flag);
  }

  clear(): void {
    this.enable(false); // a removal waits for the end of a running dispatch
    for (const source of this.sources) source.removeByTarget(this.owner);
    this.sources.clear();
  }
}
