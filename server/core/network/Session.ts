import type { Clock } from '../Clock';
import type { Player } from '../Player';

/** One client's connection, whatever carries it. */
export interface Line {
  send(bytes: Uint8Array<ArrayBuffer>): void;
  close(): void;
  /** Breaks the connection so that the client sees an error, not a close. */
  cut(): void;
}

// A login's first burst is some sixty requests.
const BURST = 200;
const PER_SECOND = 50;

/** A connection and the player logged in on it. */
export class Session {
  player: Player | null = null;
  /** The warning that the player has been shown. */
  warned = '';
  private credit = BURST;
  private last: number;

  constructor(
    readonly line: Line,
    private clock: Clock,
  ) {
    this.last = clock.now();
  }

  /** Rate limit: returns false if the client sends too many requests. */
  maySpeak(): boolean {
    const now = this.clock.now(); // may be earlier than the last time
    this.credit = Math.min(BURST, this.credit + (Math.max(0, now - this.last) / 1000) * PER_SECOND) - 1;
    this.last = now;
    return this.credit >= 0;
  }
}
