import type { Clock } from '../Clock';
import type { Player } from '../Player';

/** One client's connection, whatever carries it. */
export interface Line {
  send(bytes: Uint8Array<ArrayBuffer>): void;
  close(): void;
  /** Breaks the connection so that the client sees an error, not a close. */
  cut(): void;
}

/** A login's first burst is some sixty requests. */
const REQUESTS = { most: 200, perSecond: 50 };
/** Seconds that the server spends on this line alone. */
const WORK = { most: 10, perSecond: 0.5 };

/** A connection and the player logged in on it. */
export class Session {
  player: Player | null = null;
  /** The warning that the player has been shown. */
  warned = '';
  private requests = REQUESTS.most;
  private work = WORK.most;
  private last: number;

  constructor(
    readonly line: Line,
    private clock: Clock,
  ) {
    this.last = clock.now();
  }

  /** Rate limit: returns false if the client sends too many requests, or too costly ones. */
  maySpeak(): boolean {
    const seconds = this.passed();
    this.requests = Math.min(REQUESTS.most, this.requests + seconds * REQUESTS.perSecond) - 1;
    this.work = Math.min(WORK.most, this.work + seconds * WORK.perSecond);
    return this.requests >= 0 && this.work >= 0;
  }

  /** To be called after each request: what it took since `maySpeak` is charged, and gives no new credit. */
  served(): void {
    this.work -= this.passed();
  }

  /** Seconds since the last call. */
  private passed(): number {
    const now = this.clock.now();
    const passed = Math.max(0, now - this.last) / 1000; // the clock may have been set back
    this.last = now;
    return passed;
  }
}
