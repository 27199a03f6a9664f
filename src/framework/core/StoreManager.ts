/*
 * Keeps objects for reuse in one queue per name, which by default is the name of their class.
 * `new` takes from the queue before it constructs anything, and `store` puts objects back.
 */
import { mtrace } from '../log/mtrace';
import { fClass, fSingle } from './decorators';
import { type AnyClass, mclass } from './mclass';

const pools = new Map<string, object[]>();

/** Object pools by name. They survive restarts. */
@fSingle
@fClass('StoreManager')
export class StoreManager {
  /**
   * The bulk destroy calls this member by name on each class tagged Single; if it were absent, the
   * call would throw and end the run.
   */
  static destroy(): void {} // pools are not cleared with the session

  static store(object: object, name = mclass.getClassName(object)): void {
    if (!name) mtrace.error('storeName should not be null!!!');
    else this.pushObject(name, object);
  }

  /**
   * The oldest pooled object comes first, in the state in which it was stored; nothing is reset
   * here.
   */
  static new<T extends object>(cls: new () => T, name = mclass.getClassName(cls as AnyClass)): T {
    return (this.getObject(name) as T) ?? new cls();
  }

  static getObject(name: string): object | undefined {
    return pools.get(name)?.shift();
  }

  static pushObject(name: string, object: object): void {
    // An object already in the pool is not added again, or two callers could be handed the same
    // one.
    const pool = pools.get(name);
    if (!pool) pools.set(name, [object]);
    else if (!pool.includes(object)) pool.push(object);
  }

  static print(): void {
    mtrace.log('---StoreManager-begin---');
    let total = 0;
    for (const [name, pool] of pools) {
      mtrace.log('Store===>', name, pool.length);
      total += pool.length;
    }
    mtrace.log('---StoreManager-end---', total);
  }
}
