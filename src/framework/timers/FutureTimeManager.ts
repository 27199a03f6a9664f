import { reportCaught } from '#src/engine';
import { fClass, fSingle, type Registered } from '../core/decorators';
import { FMap } from '../core/FMap';
import { FSingleBase, ScheduleManager, type Updatable } from '../core/FSingleBase';
import { mclass } from '../core/mclass';
import { mtrace } from '../log/mtrace';
import { mtime } from './mtime';

let lastId = 0;

/** An alarm set for a time on the server's clock. */
export class FutureTime {
  readonly id = ++lastId;
  elapsed = 0;
  enable = true;

  constructor(
    readonly target: object,
    readonly timestamp: number,
    readonly callback: () => void,
    readonly interval: number,
    readonly tickFunc: ((dt: number) => void) | null,
  ) {}

  stop(): void {
    this.enable = false;
    FutureTimeManager.stopById(this.id);
  }

  getLeft(withText = false, pattern?: string): { left: number; str: string } {
    return mtime.diffServerTime(this.timestamp, withText, pattern);
  }
}

/** Moves the server's clock from frame to frame, and fires the alarms that are due. */
@fSingle
@fClass('FutureTimeManager')
export class FutureTimeManager extends FSingleBase implements Updatable {
  readonly target = this;
  private now = mtime.getTime();
  private lists = new FMap<FutureTime[]>();

  static override get instance(): FutureTimeManager {
    return this.single();
  }

  /** The tick function runs every `interval` seconds while the alarm waits; in every frame where that is 0. */
  static time(
    target: object,
    timestamp: number,
    callback: () => void,
    interval = 1,
    tickFunc: ((dt: number) => void) | null = null,
  ): FutureTime | undefined {
    const it = this.instance;
    if (timestamp <= it.now)
      return void mtrace.error('should not add timestamp small than now ', it.now, 'timestamp:', timestamp);
    const name = nameOf(target);
    if (!name) return undefined;
    const alarm = new FutureTime(target, timestamp, callback, interval, tickFunc);
    const list = it.lists.get(name);
    if (list) list.push(alarm);
    else it.lists.add(name, [alarm]);
    return alarm;
  }

  /** Drops the alarms of all instances of the target's class. */
  static stopByTarget(target: object): void {
    const name = nameOf(target);
    if (name) for (const alarm of this.instanceJustGet()?.lists.remove(name) ?? []) alarm.enable = false;
  }

  static stopById(id: number): void {
    const lists = this.instanceJustGet()?.lists;
    if (!lists) return;
    for (const name of lists.keys) {
      const list = lists.get(name)!;
      const i = list.findIndex(a => a.id === id);
      if (i < 0) continue;
      list[i]!.enable = false;
      list.splice(i, 1);
      if (!list.length) lists.remove(name);
      return;
    }
  }

  setNowTime(serverMs: number): void {
    this.now = serverMs;
    mtime.setServerTimeStamp(serverMs);
  }

  start(): void {
    ScheduleManager.instance.schedule(this);
  }

  stop(): void {
    ScheduleManager.instanceJustGet()?.unSchedule(this);
  }

  onUpdate(dt: number): void {
    this.setNowTime(this.now + dt * 1000);
    // Alarms added by callbacks first run in the next frame; removed ones are skipped by their flag.
    for (const alarm of this.lists.array.flat().reverse()) this.update(alarm, dt);
  }

  private update(alarm: FutureTime, dt: number): void {
    if (!alarm.enable) return;
    alarm.elapsed += dt;
    if (alarm.tickFunc && alarm.elapsed >= alarm.interval) {
      alarm.elapsed -= alarm.interval;
      call(alarm, alarm.tickFunc, dt);
    }
    if (!alarm.enable || alarm.timestamp > this.now) return;
    alarm.stop();
    call(alarm, alarm.callback);
  }
}

/** An exception keeps neither the other alarms nor this one's callback from running. */
function call<Args extends unknown[]>({ target }: FutureTime, func: (...args: Args) => void, ...args: Args): void {
  try {
    func.apply(target, args);
  } catch (error) {
    reportCaught(error, 'alarm failed', mclass.getClassName(target));
  }
}

function nameOf(target: object): string {
  const name = (target as Registered)?.fClassName;
  if (!name) mtrace.error('target should be class object which has fClass decorator ');
  return name;
}
