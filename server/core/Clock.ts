/** Time as the server knows it. */
export interface Clock {
  /** Milliseconds since the epoch. */
  now(): number;
  after(seconds: number, run: () => void): void;
}

export const realClock: Clock = {
  now: () => Date.now(),
  after: (seconds, run) => void setTimeout(run, seconds * 1000).unref(),
};

/** For tests: time stands still until it is moved. */
export class HandClock implements Clock {
  private tasks: { at: number; run: () => void }[] = [];

  constructor(private time = Date.UTC(2030, 0, 7, 4)) {}

  now(): number {
    return Math.floor(this.time);
  }

  after(seconds: number, run: () => void): void {
    const at = this.time + seconds * 1000;
    const later = this.tasks.findIndex(task => task.at > at);
    this.tasks.splice(later < 0 ? this.tasks.length : later, 0, { at, run });
  }

  /** Runs what is due on the way, also what that asks for in turn. */
  advance(seconds: number): void {
    const end = this.time + seconds * 1000;
    while (this.tasks[0] && this.tasks[0].at <= end) {
      const { at, run } = this.tasks.shift()!;
      this.time = at;
      run();
    }
    this.time = end;
  }
}
