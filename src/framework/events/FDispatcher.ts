/*
 * Stores handlers in a map per event name and keeps a record per target with its switch and the
 * names it has used. Dispatching walks the map of the event's name and consults the target's
 * record before each call, so switching a target off or dropping its record works at once, even in
 * mid-dispatch. Removals of the running event are queued and carried out after the loop. Property
 * listeners use the same path under a name joined from key and id, but receive the bare value.
 */
import { reportCaught } from '#src/engine';
import { fClass, type Registered } from '../core/decorators';
import { mclass } from '../core/mclass';
import { mtrace } from '../log/mtrace';
import type { DataArgs, DataOf } from './EventName';
import { FEvent } from './FEvent';

export type EventFunc<Name extends string> = (event: FEvent<DataOf<Name>>) => void;
/** Gets the new value of a property. */
export type PropertyFunc<Value> = (value: Value) => void;
/** Either of the two, where it is only stored or compared. */
export type AnyEventFunc = (eventOrValue: never) => void;

interface TargetRecord {
  enable: boolean;
  names: string[];
}

/**
 * Handlers by event name and target: one for each pair, called in the order of adding. A target's handlers can be
 * switched off and on, and removed, all at once. Removals of the event being dispatched wait until its end.
 */
@fClass('FDispatcher')
export class FDispatcher {
  /**
   * `declare` creates no field, so nothing on the instance hides the name and the `isValid` getter
   * that `fClass` puts on the prototype.
   */
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  #on = true;
  #current: FEvent | null = null;
  #handlers = new Map<string, Map<object, AnyEventFunc>>();
  /** The record outlives its last handler, but holds no reference to a screen. */
  #targets = new WeakMap<object, TargetRecord>();
  #propertyNames = new Set<string>();
  #removals: [object, string, AnyEventFunc | undefined][] = [];

  addEvent<Name extends string>(target: object, name: Name, func: EventFunc<Name>): void {
    if (!this.isValid) return;
    if (!target || !(target as Registered).fClassName) return mtrace.warn('target not correct ', target);
    let map = this.#handlers.get(name);
    if (!map) this.#handlers.set(name, (map = new Map()));
    // The first handler stays. To replace it, remove it first, and not while this very event is
    // being dispatched, since the removal would still be waiting.
    if (map.has(target)) {
      return mtrace.error(
        'The same event and the same object cannot be added twice!!!',
        name,
        mclass.getClassName(target),
      );
    }
    map.set(target, func);
    // An existing record keeps its switch, so a handler added for a target that is switched off
    // stays silent too.
    const record = this.#targets.get(target);
    if (!record) this.#targets.set(target, { enable: true, names: [name] });
    else if (!record.names.includes(name)) record.names.push(name);
  }

  removeEvent(target: object, name?: string, func?: AnyEventFunc): void {
    if (!target || !this.isValid) return;
    if (!name) return this.removeByTarget(target);
    const map = this.#handlers.get(name);
    if (!map?.size) return;
    if (this.#current?.type === name) return void this.#removals.push([target, name, func]);
    // A given `func` must be the stored one, otherwise nothing is removed; without it, whatever
    // the target has under the name goes.
    const known = map.get(target);
    if (func && known !== func) return mtrace.warn('can not find event info', name, target, func);
    map.delete(target);
  }

  removeByTarget(target: object): void {
    const record = this.#targets.get(target);
    if (!record?.names.length) return;
    // Dropping the record first silences the target at once, even where the removal from the map
    // has to wait for the running dispatch.
    this.#targets.delete(target);
    for (const name of record.names) this.removeEvent(target, name);
  }

  removeByName(name: string): void {
    const map = this.#handlers.get(name);
    if (!map?.size) return;
    // The keys are copied because `removeEvent` may delete from the map being walked.
    for (const target of [...map.keys()]) this.removeEvent(target, name);
    this.#handlers.delete(name);
  }

  hasEventByTarget(target: object): TargetRecord | undefined {
    return this.#targets.get(target);
  }

  /**
   * This has no effect on a target without a record; handlers that it adds later start switched
   * on.
   */
  enableTarget(target: object, flag: boolean): void {
    const record = this.#targets.get(target);
    if (record) record.enable = flag;
  }

  dispatchEventWith<Name extends string>(name: Name, ...[data]: DataArgs<Name>): void {
    this.dispatchEvent(new FEvent(name, data));
  }

  dispatchEvent(event: FEvent): void {
    if (!event?.type || !this.#on || !this.isValid)
      return mtrace.warn('will not dispatch event--->', event?.type, this.#on);
    const name = event.type;
    const map = this.#handlers.get(name);
    if (!map) return;
    this.#current = event;
    // Iterating a Map also visits entries added meanwhile; handlers rely on that.
    for (const [target, func] of map) {
      // Either a stopped event or a handler that switches the dispatcher off ends the loop, but
      // the queued removals below are still carried out.
      if (event.isStoped || !this.#on) break;
      if (!this.#targets.get(target)?.enable) continue;
      // A target disposed without removing its handlers is cleared out here, for all its names in
      // this dispatcher.
      if (!(target as Registered).isValid) {
        mtrace.warn('dispatchEvent target is not valid###', name, target);
        this.removeByTarget(target);
        continue;
      }
      try {
        func.call(target, (this.#propertyNames.has(name) ? event.data : event) as never);
      } catch (error) {
        reportCaught(error, 'event handler failed', name, mclass.getClassName(target)); // the remaining handlers still run
      }
    }
    // This must come before the queue is worked off, or `removeEvent` would queue the same
    // removals again.
    this.#current = null;
    const removals = this.#removals;
    this.#removals = [];
    for (const [target, type, func] of removals) this.removeEvent(target, type, func);
  }

  /** Handlers of such names receive the value alone. */
  addPropertyChangeFunc<Value = number>(
    key: string,
    id: string | number,
    func: PropertyFunc<Value>,
    target: object,
  ): void {
    // The id is compared with null and undefined because 0 is a valid id, while an empty key is
    // refused.
    if (!key || id === null || id === undefined || !target) {
      return mtrace.error('addPropertyChangeFunc key,id,func and target should not be null or undefined');
    }
    this.#propertyNames.add(key + id);
    this.addEvent(target, key + id, func as EventFunc<string>);
  }

  removePropertyChangeFunc(key: string, id: string | number, func: AnyEventFunc, target: object): void {
    if (key && id !== null && id !== undefined && target) this.removeEvent(target, key + id, func);
  }

  /**
   * For example, `doPropertyFunc('gold', 7, 50)` fires 'gold7', and a handler added through
   * `addPropertyChangeFunc('gold', 7, …)` is called with 50.
   */
  doPropertyFunc(key: string, id: string | number, data?: unknown): void {
    this.dispatchEvent(new FEvent(key + id, data));
  }

  removeAllEvent(): void {
    if (this.#current && this.#on) mtrace.warn('is dispatch event now may be error!!', this.#current);
    // New maps are set instead of clearing the old ones. A running dispatch goes on over its old
    // map but finds no records, so it calls no further handler.
    this.#handlers = new Map();
    this.#targets = new WeakMap();
  }

  setEnable(flag: boolean): void {
    this.#on = flag;
  }
  isEnable(): boolean {
    return this.#on;
  }

  debugEvent(name: string): void {
    mtrace.log('---debugEvent-begin---', name);
    const targets = [...(this.#handlers.get(name)?.keys() ?? [])];
    targets.forEach((target, i) => mtrace.log('--Event--', mclass.getClassName(target), i));
    mtrace.log('---debugEvent-end---', targets.length);
  }

  debugTotalEvent(): void {
    mtrace.log('---debugTotalEvent-begin---');
    let total = 0;
    for (const [name, map] of this.#handlers) {
      [...map.keys()].forEach((target, i) => mtrace.log('---Event---', i + 1, name, mclass.getClassName(target)));
      total += map.size;
    }
    mtrace.log('---debugTotalEvent-end----', total);
  }

  /**
   * `fClass` marks the object invalid before this body runs, so from then on adding does nothing
   * and dispatching only warns.
   */
  dispose(): void {
    this.#handlers = new Map();
    this.#targets = new WeakMap();
    this.#propertyNames.clear();
    this.#removals = [];
  }
}
