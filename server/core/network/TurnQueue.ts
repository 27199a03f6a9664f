interface Job {
  owner: string;
  begin(): void;
  drop(): void;
}

/**
 * Runs a few jobs at once. The next one belongs to somebody who has none running, if possible, and is the latest: whoever
 * sends a flood holds up little but the flood.
 */
export class TurnQueue {
  private running: string[] = [];
  private waiting: Job[] = [];

  constructor(
    private mostRunning: number,
    private mostWaiting: number,
  ) {}

  /** Gives nothing if the job was dropped because its owner has too many. */
  async run<T>(owner: string, job: () => Promise<T>): Promise<T | undefined> {
    const isOn = await new Promise<boolean>(resolve => {
      this.waiting.push({ owner, begin: () => resolve(true), drop: () => resolve(false) });
      this.beginNext();
      if (this.waiting.length > this.mostWaiting) this.dropOne();
    });
    if (!isOn) return undefined;
    try {
      return await job();
    } finally {
      this.running.splice(this.running.indexOf(owner), 1);
      this.beginNext();
    }
  }

  /** The oldest of whoever has the most. */
  private dropOne(): void {
    const counts = new Map<string, number>();
    for (const { owner } of this.waiting) counts.set(owner, (counts.get(owner) ?? 0) + 1);
    const most = Math.max(...counts.values());
    const index = this.waiting.findIndex(({ owner }) => counts.get(owner) === most);
    this.waiting.splice(index, 1)[0]!.drop();
  }

  private beginNext(): void {
    if (this.running.length >= this.mostRunning) return;
    const next = this.waiting.findLast(({ owner }) => !this.running.includes(owner)) ?? this.waiting.at(-1);
    if (!next) return;
    this.waiting.splice(this.waiting.indexOf(next), 1);
    this.running.push(next.owner);
    next.begin();
  }
}
