import { PacketID } from '#src/game/net/PacketID';
import { DAY, dayStart, HOUR, weekday } from './calendar';
import type { Clock } from './Clock';
import type { Alarm } from './Feature';
import type { GameServer } from './GameServer';
import { moveTimes } from './moveTimes';

/** What is saved of the clock. */
export interface ClockData {
  /** Milliseconds by which the world is ahead of the machine. */
  offset: number;
  /** Alarms up to this time have rung. */
  rungUntil: number;
}

/** No world is further ahead of its machine, and none has paused for longer. */
const ERA = 50 * 365 * DAY;
/** Nothing in the game runs for longer. */
const LONGEST = 35 * DAY;
/** Holds each alarm of the week once. */
const LAST_DAYS = 7 * DAY;
/** Set back by so much, the machine's clock rings nothing twice: the world's time waits for it. */
const SET_BACK = HOUR;
const LOOK_AFTER_SECONDS = 1;

const NEW_DAY: Alarm = {
  next: (_game, after) => dayStart(after, 1),
  ring(game) {
    const isMonday = weekday(game.clock.now()) === 1;
    const hooks = isMonday ? (['onNewWeek', 'onNewDay'] as const) : (['onNewDay'] as const);
    const worldsHooks = isMonday ? (['onWorldsNewWeek', 'onWorldsNewDay'] as const) : (['onWorldsNewDay'] as const);
    for (const player of game.players.values())
      for (const hook of hooks) for (const feature of game.features) game.guarded(hook, () => feature[hook]?.(player));
    for (const hook of worldsHooks)
      for (const feature of game.features) game.guarded(hook, () => feature[hook]?.(game));
  },
};

/** With sound values for those that are missing or odd: they would have the alarms ring for ever. */
export function mendedClock(
  saved: Partial<ClockData> | null | undefined,
  machineTime: number,
  lastVisit = 0,
): ClockData {
  const isSound = (value: unknown, from: number, to: number): value is number =>
    typeof value === 'number' && value >= from && value <= to;
  const known = isSound(saved?.rungUntil, 0, machineTime + ERA) ? saved.rungUntil : lastVisit;
  // Without the offset the world goes on from where it was.
  const offset = isSound(saved?.offset, 0, ERA) ? saved.offset : Math.max(0, known - machineTime);
  const now = machineTime + offset;
  return { offset, rungUntil: isSound(saved?.rungUntil, now - ERA, now + ERA) ? saved.rungUntil : now };
}

/** The world's time: the machine's clock plus what has been skipped. It rings the features' alarms. */
export class GameClock implements Clock {
  /** The time of the alarms that are ringing. */
  private ringingAt: number | null = null;
  /** The machine's time for which a wake-up is pending. */
  private wakeAt = Infinity;
  /** When the next alarm is due, as far as is known. */
  private nextAt = -Infinity;
  private isLooking = false;
  /** The latest time that was told. */
  private told: number;

  constructor(
    private machine: Clock,
    private game: GameServer,
  ) {
    this.told = game.data.clock.rungUntil;
  }

  now(): number {
    if (this.ringingAt !== null) return this.ringingAt;
    const time = this.machine.now() + this.game.data.clock.offset;
    return this.isSetBack(time) ? time : (this.told = Math.max(time, this.told));
  }

  /** For short delays: these are neither saved nor hastened by `forward`. */
  after(seconds: number, run: () => void): void {
    this.machine.after(seconds, run);
  }

  /** Skips time for good: rings what falls due and sets the clocks of the clients. Connections notice nothing. */
  forward(seconds: number): void {
    if (!(seconds >= 0 && seconds < Infinity)) throw new Error(`can not skip ${seconds} seconds`);
    this.game.data.clock.offset += Math.round(seconds * 1000);
    for (const player of this.game.online) player.push(PacketID.WS_MSG_HEART_BEAT, { timeStamp: this.now() });
    this.catchUp();
  }

  /** Before a request, which must find everything up to date. */
  keepUp(): void {
    const now = this.now();
    if (now >= this.nextAt || this.isSetBack(now)) this.catchUp();
  }

  /** After a request, which may have set an alarm. Looking for it costs more than most requests, so it waits a little. */
  lookSoon(): void {
    if (this.isLooking) return;
    this.isLooking = true;
    this.machine.after(LOOK_AFTER_SECONDS, () => {
      this.isLooking = false;
      this.catchUp();
    });
  }

  /**
   * Runs every alarm that is due, and schedules a wake-up for the next. Of a pause of months only the start, in which all
   * that was running ends, and the last days are lived through.
   */
  catchUp(): void {
    if (this.ringingAt !== null) return;
    const { game } = this;
    const { clock } = game.data;
    const now = this.now();
    if (this.isSetBack(now)) this.setBack(now);
    const skipped = { from: clock.rungUntil + LONGEST, to: now - LAST_DAYS };
    const alarms = new Set([NEW_DAY, ...game.features.flatMap(feature => feature.alarms ?? [])]);
    for (;;) {
      const next = [...alarms].map(alarm => ({ alarm, at: this.nextOf(alarm) }));
      const first = Math.min(...next.map(({ at }) => at));
      if (first > now) {
        clock.rungUntil = Math.max(clock.rungUntil, now);
        this.nextAt = first;
        return this.wake(first - clock.offset);
      }
      if (first > skipped.from && clock.rungUntil < skipped.to) {
        clock.rungUntil = skipped.to;
        continue;
      }
      // An alarm that names a past time rings once a pass, or one that never moves on would hang the server.
      const isOverdue = first <= clock.rungUntil;
      this.ringingAt = clock.rungUntil = Math.max(first, clock.rungUntil);
      for (const { alarm, at } of next) {
        if (at !== first) continue;
        game.guarded('alarm', () => alarm.ring(game));
        if (isOverdue) alarms.delete(alarm);
      }
      this.ringingAt = null;
    }
  }

  private isSetBack(now: number): boolean {
    return now < this.told - SET_BACK;
  }

  /** The machine's clock once stood ahead. What was noted then would hold things up until that time comes. */
  private setBack(now: number): void {
    const { game, told } = this;
    // After a restart the last notes may be a little later than what is known to have been told.
    const isNotedAhead = (time: number) => time > now && (time <= told + SET_BACK || time > now + LONGEST);
    for (const { data } of [game, ...game.everyone]) moveTimes(data, isNotedAhead, told - now);
    game.data.clock.rungUntil = this.told = now;
    game.touchAll();
  }

  private nextOf(alarm: Alarm): number {
    const { game } = this;
    const time = game.guarded('alarm', () => {
      const at = game.reading(() => alarm.next(game, game.data.clock.rungUntil));
      if (Number.isNaN(at)) throw new Error('its next time is no number');
      return at;
    });
    return time ?? Infinity;
  }

  private wake(at: number): void {
    if (at >= this.wakeAt && this.wakeAt > this.machine.now()) return;
    this.wakeAt = at;
    // A millisecond late, so that rounding never wakes it before its time.
    this.machine.after((at - this.machine.now() + 1) / 1000, () => {
      if (this.wakeAt !== at) return;
      this.wakeAt = Infinity;
      this.catchUp();
    });
  }
}
