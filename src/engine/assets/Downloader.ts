import type { TickList } from '../Frame';
import { fetchFile, TransientError } from './fetchFile';
import { answer, type Done } from './AsyncCache';

/** Reads a file; one that may change under its address is asked for `fresh`. */
export type Reader = (url: string, fresh?: boolean) => Uint8Array | Promise<Uint8Array>;

interface Job {
  url: string;
  fresh: boolean;
  done: Done<Uint8Array>;
  failures: number;
  /** The frame time of its first request. */
  since?: number;
}

/** Seconds of frame time before each retry of a transient failure. */
const RETRY_DELAYS = [1, 2, 4];
/** After this many seconds of frame time a failure is final, so that whoever waits is told. */
const LONGEST = 10;

/**
 * Requests in the order they were made: a few at once, and a few new ones a frame. Transient failures are retried for a
 * while.
 */
export class Downloader {
  /** Browsers use fetch; tests read the disk or supply the content. */
  read: Reader = fetchFile;
  maxDownloads = 6;
  maxRequestsPerFrame = 2;

  private queue: Job[] = [];
  /** Jobs that wait for their retry, with the seconds left. They hold no download slot. */
  private retries = new Map<Job, number>();
  private time = 0;
  private running = 0;
  private begun = 0;
  private arrived: (() => void)[] = [];

  constructor(steps: TickList) {
    steps.add(dt => this.step(dt));
  }

  download(url: string, fresh: boolean, done: Done<Uint8Array>): void {
    this.queue.push({ url, fresh, done, failures: 0 });
    this.begin();
  }

  private step(dt: number): void {
    const { arrived } = this;
    this.arrived = [];
    this.begun = 0;
    this.time += dt;
    for (const finish of arrived) finish();
    for (const [job, left] of this.retries) {
      if (left > dt) this.retries.set(job, left - dt);
      else {
        this.retries.delete(job);
        this.queue.push(job);
      }
    }
    this.begin();
  }

  private begin(): void {
    while (this.queue.length && this.running < this.maxDownloads && this.begun < this.maxRequestsPerFrame) {
      this.running++;
      this.begun++;
      this.start(this.queue.shift()!);
    }
  }

  private start(job: Job): void {
    const { url, fresh, done } = job;
    const since = (job.since ??= this.time);
    const finish = (error: Error | null, file: Uint8Array | null) => {
      this.running--;
      const mayRetry = error instanceof TransientError && this.time - since < LONGEST;
      const delay = mayRetry ? RETRY_DELAYS[job.failures++] : undefined;
      if (delay) this.retries.set(job, delay);
      else answer(done, error, file);
      this.begin();
    };
    // Synchronous results are delivered in the next frame, so a download never completes inside the call that starts
    // it.
    const later = (error: Error | null, file: Uint8Array | null) => void this.arrived.push(() => finish(error, file));
    try {
      const file = this.read(url, fresh);
      if (file instanceof Promise)
        file.then(
          bytes => finish(null, bytes),
          (error: Error) => finish(error, null),
        );
      else later(null, file);
    } catch (error) {
      later(error as Error, null);
    }
  }
}
