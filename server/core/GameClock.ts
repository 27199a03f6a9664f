import { PacketID } from '#src/game/net/PacketID';
import { dayStart, weekday } from './calendar';
import type { Clock } from './Clock';
import type { Alarm } from './Feature';
import type { GameServer } from './GameServer';

/** What is saved of the clock. */
export interface ClockData {
  /** Milliseconds by which the world is ahead of the machine. */
  offset: number;
  /** Alarms up to this time have rung. */
  rungUntil: number;
}

const NEW_DAY: Alarm = {
  next: (_game, after) => dayStart(after, 1),
  ring(game) {
    const hooks = weekday(game.clock.now()) === 1 ? (['onNewWeek', 'onNewDay'] as const) : (['onNewDay'] as const);
    for (const player of game.players.values())
      for (const hook of hooks) for (const feature of game.features) game.guarded(hook, () => feature[hook]?.(player));
  },
};

/** The world's time: the machine's clock plus what has been skipped. It rings the features' alarms. */
export class GameClock implements Clock {
  /** The time of the alarms that are ringing. */
  private ringingAt: number | null = null;
  /** The machine's time for which a wake-up is pending. */
  private wakeAt = Infinity;

  constructor(
    private machine: Clock,
    private game: GameServer,
  ) {}

  now(): number {
    return this.ringingAt ?? this.machine.now() + this.game.data.clock.offset;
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

  /** Runs every alarm that is due, and schedules a wake-up for the next. */
  catchUp(): void {
    if (this.ringingAt !== null) return;
    const { game } = this;
    const { clock } = game.data;
    const now = this.now();
    const alarms = new Set([NEW_DAY, ...game.features.flatMap(feature => feature.alarms ?? [])]);
    for (;;) {
      const next = [...alarms].map(alarm => ({ alarm, at: this.nextOf(alarm) }));
      const first = Math.min(...next.map(({ at }) => at));
      if (first > now) {
        clock.rungUntil = Math.max(clock.rungUntil, now);
        return this.wake(first - clock.offset);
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

  private nextOf(alarm: Alarm): number {
    const { game } = this;
    const time = game.guarded('alarm', () => {
      const at = alarm.next(game, game.data.clock.rungUntil);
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
