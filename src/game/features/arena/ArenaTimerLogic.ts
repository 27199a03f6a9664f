import { fClass, fSingle, FSingleBase, type JTimer, mtrace } from '#src/framework';
import { TIMER_TAG } from './ArenaConst';
import { marenaProto } from './ArenaProto';

/** Seconds. */
const TIMER_INTERVAL = 1;
/** Milliseconds by which a tick may come early and still count. */
const TOLERANCE = 50;

/** A countdown of milliseconds, or of ticks. */
export const TaskType = { TimeStamp: 0, LoopNum: 1 } as const;

type Tag = string | number;
/** Gets what is left, which is 0 or less at the last call. */
type Callback = (left: number, extraArgs?: unknown) => void;
type TaskArgs = [
  time?: number,
  type?: number,
  interval?: number,
  callback?: Callback,
  target?: object,
  extraArgs?: unknown,
];

export class TimerTask {
  time = 0;
  /** Seconds between the calls of a `TimeStamp` task; 0 is every tick. */
  timerInterval = 0;
  preTimeStamp = Date.now();
  type: number = TaskType.TimeStamp;
  eventCallback?: Callback;
  target?: object;
  extraArgs?: unknown;

  constructor(readonly eventKey: string) {}

  /** Changes only what is given and not 0. */
  set(...[time, type, interval, callback, target, extraArgs]: TaskArgs): this {
    if (time && time !== this.time) Object.assign(this, { time, preTimeStamp: Date.now() });
    if (type) this.type = type;
    if (interval) this.timerInterval = Math.trunc(interval);
    this.eventCallback = callback ?? this.eventCallback;
    this.target = target ?? this.target;
    this.extraArgs = extraArgs ?? this.extraArgs;
    return this;
  }

  /** Whether it was due. */
  advance(now: number): boolean {
    const elapsed = now - this.preTimeStamp;
    if (this.type === TaskType.LoopNum) this.time--;
    else if (1000 * this.timerInterval <= elapsed + TOLERANCE) this.time -= elapsed;
    else return false;
    this.preTimeStamp = now;
    return true;
  }
}

function isTag(tag: Tag): boolean {
  if (tag === '') mtrace.warn('tag must be not null!!');
  return tag !== '';
}

/** Countdowns that outlive the screens which show them, on one shared timer. */
@fSingle
@fClass('ArenaTimerLogic')
export class ArenaTimerLogic extends FSingleBase {
  private readonly tasks = new Map<string, TimerTask>();
  private ticker: JTimer | null = null;

  static override get instance(): ArenaTimerLogic {
    return this.single();
  }

  add(tag: Tag, ...args: TaskArgs): void {
    if (!isTag(tag)) return;
    const key = String(tag);
    if (this.tasks.has(key)) return mtrace.warn('tag is repeated!');
    this.tasks.set(key, new TimerTask(key).set(...args));
    this.start();
  }

  replace(tag: Tag, ...args: TaskArgs): void {
    const task = this.tasks.get(String(tag));
    if (task) task.set(...args);
    else this.add(tag, ...args);
  }

  delete(tag: Tag): void {
    this.tasks.delete(String(tag));
  }

  /** For a screen that closes: its tasks count on without calling it. */
  release(target: object): void {
    for (const task of this.tasks.values()) if (task.target === target) task.target = task.eventCallback = undefined;
  }

  getTaskTime(tag: Tag): number {
    return this.hasTask(tag) ? this.tasks.get(String(tag))!.time : 0;
  }
  hasTask(tag: Tag): boolean {
    return isTag(tag) && this.tasks.has(String(tag));
  }

  start(): void {
    this.ticker ??= this.timer.schedule(this, TIMER_INTERVAL, () => this.tick());
  }
  stop(): void {
    this.ticker?.stop();
    this.ticker = null;
  }

  private tick(): void {
    if (!this.tasks.size) return this.stop();
    for (const task of this.tasks.values()) {
      if (!task.advance(Date.now())) continue;
      task.eventCallback?.call(task.target, task.time, task.extraArgs);
      if (task.time > 0) continue;
      this.delete(task.eventKey);
      if (task.eventKey === TIMER_TAG.TIME_LOCAL) marenaProto.arenaInfoReq();
    }
  }
}
