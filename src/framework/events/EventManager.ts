/*
 * Offers one shared dispatcher through static methods, and again through the plain functions of
 * `mevent`. Each call looks up the instance anew, so after a restart callers reach the new bus
 * without holding a reference. Handlers belong to the instance: those added before a restart are
 * gone with the old bus and must be added again.
 */
import { fClass, fSingle } from '../core/decorators';
import { FSingleBase } from '../core/FSingleBase';
import type { DataArgs } from './EventName';
import type { AnyEventFunc, EventFunc } from './FDispatcher';
import type { FEvent } from './FEvent';

/** The one global dispatcher. */
@fSingle
@fClass('EventManager')
export class EventManager extends FSingleBase {
  static override get instance(): EventManager {
    return this.single();
  }

  /**
   * Adding and dispatching use `instance`, which makes the bus on first use, whereas the removals
   * only look for an existing one.
   */
  static addEvent<Name extends string>(target: object, name: Name, func: EventFunc<Name>): void {
    this.instance.addEvent(target, name, func);
  }
  // If the bus was never created, there are no handlers to remove.
  static removeByTarget(target: object): void {
    this.instanceJustGet()?.removeByTarget(target);
  }
  static removeByName(name: string): void {
    this.instanceJustGet()?.removeByName(name);
  }
  /**
   * Without a name, everything that the target listens to on the bus is removed; `func` guards
   * against removing a different handler.
   */
  static removeEvent(target: object, name?: string, func?: AnyEventFunc): void {
    this.instanceJustGet()?.removeEvent(target, name, func);
  }
  static dispatchEventWith<Name extends string>(name: Name, ...data: DataArgs<Name>): void {
    this.instance.dispatchEventWith(name, ...data);
  }
  static dispatchEvent(event: FEvent): void {
    this.instance.dispatchEvent(event);
  }
  static print(): void {
    this.instance.debugTotalEvent();
  }
}

/**
 * The functions name `EventManager` rather than use `this`, so they can be taken out of the object
 * and passed around.
 */
export const mevent = {
  addEvent: <Name extends string>(target: object, name: Name, func: EventFunc<Name>) =>
    EventManager.addEvent(target, name, func),
  dispatchFEventWith: <Name extends string>(name: Name, ...data: DataArgs<Name>) =>
    EventManager.dispatchEventWith(name, ...data),
  dispatchFEvent: (event: FEvent) => EventManager.dispatchEvent(event),
  removeEvent: (target: object, name?: string, func?: AnyEventFunc) => EventManager.removeEvent(target, name, func),
  print: () => EventManager.print(),
};
