import { reportCaught } from '#src/engine';
import { FDispatcher } from '../events/FDispatcher';
import { Listeners } from '../events/Listeners';
import { mtrace } from '../log/mtrace';
import { EngineFramer } from '../timers/EngineFramer';
import { TimerSet } from '../timers/TimerSet';
import { fClass, fSingle } from './decorators';
import { type AnyClass, mclass, type Named, type PropStep } from './mclass';
import { StoreManager } from './StoreManager';

const instances = new Map<string, FSingleBase>();
const current = new Map<AnyClass, FSingleBase>();

// The singletons' base, the scheduler and its timers need one another, so they share this file, the base first.

/**
 * Base of every logic singleton. A class offers its one instance as
 * `static get instance() { return this.single(); }`; the "Single" tag ends them all at a restart.
 */
@fClass('FSingleBase')
export class FSingleBase extends FDispatcher {
  #timers = new TimerSet();
  #relations = new Map<string, FSingleBase | AnyClass>();
  #listeners = new Listeners(this);
  #ended = false;

  /** Listens to another logic until this one is disposed. */
  protected readonly listen = this.#listeners.listen;

  constructor() {
    super();
    mtrace.log('single new----->', this.fClassName);
    instances.set(this.fClassName, this);
  }

  static get instance(): unknown {
    mtrace.error('should not call this instance!!!');
    return null;
  }

  /** The class's instance, made on first use. */
  protected static single<T extends FSingleBase>(this: new () => T): T {
    let it = current.get(this) as T | undefined;
    if (!it) current.set(this, (it = new this()));
    return it;
  }

  /** Returns the instance if it exists, without creating one. */
  static instanceJustGet<T extends FSingleBase>(this: new () => T): T | null {
    return (current.get(this) as T) ?? null;
  }

  static destroy(): void {
    try {
      current.get(this)?.dispose();
    } catch (error) {
      reportCaught(error, mclass.getClassName(this), 'could not be disposed'); // a restart still ends the others
    }
    // Last, because a disposal that reads `instance` would otherwise make a new one.
    current.delete(this);
  }

  static getSingle<T extends FSingleBase>(which: Named): T | null {
    const name = typeof which === 'string' ? which : mclass.getClassName(which);
    const it = instances.get(name) as T | undefined;
    if (!it) mtrace.error('not find instance!!!', name);
    return it ?? null;
  }

  static runOnAllInstance(steps: PropStep[], exclusions: Named[] = []): void {
    const out = new Set(mclass.getClassNames(exclusions));
    for (const [name, it] of [...instances]) if (!out.has(name)) mclass.runPropOnClsObj(it, steps);
  }

  /** A new timer that stops when this singleton goes; start it with one of its schedule operations. */
  get timer(): JTimer {
    return this.#timers.make();
  }

  get isDisposed(): boolean {
    return this.#ended;
  }

  /** Removes this singleton's handlers from that logic when it is disposed. */
  addRelationLogic(logic: FSingleBase | AnyClass): void {
    this.#relations.set(mclass.getClassName(logic), logic);
  }

  override dispose(): void {
    this.#timers.stopAll();
    this.#listeners.clear();
    for (const [name, logic] of this.#relations) {
      const it = logic instanceof FSingleBase ? logic : instances.get(name);
      it?.enableTarget(this, false);
      it?.removeByTarget(this);
    }
    this.setEnable(false);
    this.removeAllEvent();
    super.dispose();
    this.#ended = true;
    mtrace.log('single dispose====>', this.fClassName);
  }
}

export interface Updatable {
  target: object | null;
  onUpdate(dt: number): void;
}

/** Calls every scheduled object once a frame, in the order of scheduling. */
@fSingle
@fClass('ScheduleManager')
export class ScheduleManager extends FSingleBase {
  private list: Updatable[] = [];
  private owners = new Map<object, Updatable[]>();
  private removals: Updatable[] = [];
  private inFrame = false;
  private framer: EngineFramer | null = null;
  private started = false;

  constructor() {
    super();
    this.startSchedule();
  }

  static override get instance(): ScheduleManager {
    return this.single();
  }

  schedule(item: Updatable): void {
    if (!item?.target) return mtrace.error('can not schedule with null target!!!');
    if (this.list.includes(item)) return;
    this.list.push(item);
    const own = this.owners.get(item.target);
    if (own) own.push(item);
    else this.owners.set(item.target, [item]);
  }

  unSchedule(item: Updatable): void {
    if (this.inFrame) this.removals.push(item);
    else this.remove(item);
  }

  unScheduleByTarget(owner: object): void {
    for (const item of this.owners.get(owner)?.slice() ?? []) this.unSchedule(item);
  }

  unScheduleAll(): void {
    // A running iteration keeps the old list; objects scheduled from now on go into the new one.
    if (this.inFrame) this.removals.push(...this.list);
    this.list = [];
    this.owners.clear();
  }

  startSchedule(): void {
    if (this.started) return;
    this.started = true;
    this.framer ??= new EngineFramer();
    this.framer.onFrame = dt => this.step(dt);
    this.framer.start();
  }

  stopSchedule(): void {
    if (!this.started) return;
    this.started = false;
    this.framer?.stop();
  }

  print(): void {
    mtrace.log('---ScheduleManager-begin---');
    for (const item of this.list) mtrace.log('schedule==>', mclass.getClassName(item));
    mtrace.log('---ScheduleManager-end---', this.list.length);
  }

  override dispose(): void {
    this.framer?.dispose();
    this.framer = null;
    this.list = [];
    this.owners.clear();
    super.dispose();
  }

  private step(dt: number): void {
    this.inFrame = true;
    const list = this.list;
    // A callback may restart the application; nothing of the old session is updated after that.
    for (let i = 0; i < list.length && !this.isDisposed; i++) {
      try {
        list[i]!.onUpdate(dt);
      } catch (error) {
        reportCaught(error, 'scheduled update failed'); // the remaining objects are still updated
      }
    }
    this.inFrame = false;
    const removals = this.removals;
    this.removals = [];
    for (const item of removals) this.remove(item);
  }

  private remove(item: Updatable): void {
    const i = this.list.indexOf(item);
    if (i >= 0) this.list.splice(i, 1);
    for (const [owner, own] of this.owners) {
      const j = own.indexOf(item); // searched for, because a stopped timer no longer knows its owner
      if (j < 0) continue;
      own.splice(j, 1);
      if (!own.length) this.owners.delete(owner);
      break;
    }
  }
}

export type TickFunc = (dt: number) => void;

let lastId = 0;

/** Counts frame time: after an optional delay the tick function runs every interval, at most once a frame. */
@fClass('JTimer')
export class JTimer {
  readonly id = ++lastId;
  target: object | null = null;
  /** Called on stop, so that the owner can drop its reference to the timer. */
  onStop: (() => void) | null = null;

  private tick: TickFunc | null = null;
  private interval = 0;
  private delay = 0;
  private useDelay = false;
  private repeat = -1;
  private forever = false;
  private times = 0;
  /** -1 until the first update arms the timer; that frame's time does not count. */
  private elapsed = -1;
  private paused = false;
  private stopped = false;

  schedule(target: object, interval: number, tick: TickFunc, repeat = -1, delay = 0): this {
    this.interval = interval;
    return this.begin(target, tick, repeat, delay);
  }

  scheduleOnce(target: object, tick: TickFunc, delay = 0): this {
    this.interval = 0;
    return this.begin(target, tick, 0, delay);
  }

  timeOut(target: object, interval: number, tick: TickFunc): this {
    this.interval = interval;
    this.target = target;
    this.tick = tick;
    this.setRepeat(0);
    this.start();
    return this;
  }

  start(): void {
    if (this.stopped) mtrace.error('timer has stoped!!!', this.id);
    else ScheduleManager.instance.schedule(this);
  }

  /** A stopped timer cannot be restarted. */
  stop(): void {
    this.stopped = true;
    ScheduleManager.instanceJustGet()?.unSchedule(this);
    this.target = null;
    this.tick = null;
    this.interval = this.delay = this.times = 0;
    this.elapsed = -1;
    this.onStop?.();
  }

  dispose(): void {
    this.stop();
  }

  setPause(flag: boolean): void {
    this.paused = flag;
  }
  setInterval(seconds: number): void {
    this.interval = seconds;
  }
  setElapsed(seconds: number): void {
    this.elapsed = seconds;
  }
  setTickFunc(tick: TickFunc): void {
    this.tick = tick;
  }
  setRepeat(count: number): void {
    this.repeat = count;
    this.forever = count === -1;
  }
  setTraget(target: object): void {
    this.target = target;
  }

  onUpdate(dt: number): void {
    if (this.paused) return;
    if (this.elapsed === -1) {
      this.elapsed = 0;
      this.times = 0;
      return;
    }
    this.elapsed += dt;
    if (this.useDelay && this.elapsed >= this.delay) {
      this.elapsed -= this.delay;
      this.useDelay = false;
    }
    if (!this.useDelay && this.elapsed >= this.interval) {
      try {
        this.tick?.call(this.target, dt);
      } catch (error) {
        reportCaught(error, 'timer failed'); // the firing still counts
      }
      if (this.stopped) return;
      if (this.elapsed !== -1) this.elapsed = 0; // the tick may have armed the timer anew
      this.times++;
    }
    if (!this.forever && this.times >= 1 && this.times >= this.repeat) this.stop();
  }

  private begin(target: object, tick: TickFunc, repeat: number, delay: number): this {
    this.target = target;
    this.tick = tick;
    this.delay = delay;
    this.useDelay = delay > 0;
    this.setRepeat(repeat);
    this.start();
    return this;
  }

  static schedule(target: object, interval: number, tick: TickFunc, repeat = -1, delay = 0): JTimer {
    return StoreManager.new(JTimer).schedule(target, interval, tick, repeat, delay);
  }
  static scheduleOnce(target: object, tick: TickFunc, delay = 0): JTimer {
    return StoreManager.new(JTimer).scheduleOnce(target, tick, delay);
  }
  static timeOut(target: object, interval: number, tick: TickFunc): JTimer {
    return StoreManager.new(JTimer).timeOut(target, interval, tick);
  }
  static callLater(target: object, tick: TickFunc, delay = 0): void {
    this.scheduleOnce(target, tick, delay);
  }
  /** Takes the target's timers off the frame without stopping them. */
  static stopScheduleByTarget(target: object): void {
    ScheduleManager.instanceJustGet()?.unScheduleByTarget(target);
  }
}
