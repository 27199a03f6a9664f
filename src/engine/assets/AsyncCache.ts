import { log, reportCaught } from '../log';

/** Called exactly once, with an error or a result. Called synchronously if the value is cached. */
export type Done<T> = (error: Error | null, result: T | null) => void;

/** An error that has already been logged. */
export class LoadError extends Error {}

/** Runs an asynchronous step; an exception is passed to its callback as the error. */
export function attempt<T>(step: () => void, done: Done<T>): void {
  try {
    step();
  } catch (error) {
    done(error as Error, null);
  }
}

/** Runs a callback and reports its exception, so that other waiters and the frame are not affected. */
export function answer<T>(done: Done<T>, error: Error | null, result: T | null): void {
  try {
    done(error, result);
  } catch (fault) {
    reportCaught(fault, 'load callback failed');
  }
}

/** A cache that loads each key once, however many requests arrive meanwhile. A failure is logged once. */
export class AsyncCache<T> {
  readonly ready = new Map<string, T>();
  private waiting = new Map<string, Done<T>[]>();

  constructor(
    /** The prefix of log messages. */
    private name: string,
    /** Frees what arrives after its request was cancelled. */
    private drop: (late: T) => void,
  ) {}

  get loading(): number {
    return this.waiting.size;
  }

  get(key: string, make: (done: Done<T>) => void, done: Done<T>): void {
    const there = this.ready.get(key);
    if (there) return answer(done, null, there);
    const others = this.waiting.get(key);
    if (others) return void others.push(done);
    const queue = [done];
    this.waiting.set(key, queue);
    const made: Done<T> = (error, result) => {
      if (this.waiting.get(key) !== queue) return void (result && this.drop(result));
      this.waiting.delete(key);
      if (result) this.ready.set(key, result);
      const fault = result ? null : this.report(key, error);
      for (const one of queue) {
        // An earlier callback may have released the value.
        if (result && this.ready.get(key) !== result) this.get(key, make, one);
        else answer(one, fault, result);
      }
    };
    attempt(() => make(made), made);
  }

  /** Fails all pending requests for the key, or for every key, with the error. */
  cancel(error: Error, only?: string): void {
    for (const [key, queue] of [...this.waiting]) {
      if (only !== undefined && key !== only) continue;
      if (this.waiting.get(key) !== queue) continue; // already failed together with an earlier key
      this.waiting.delete(key);
      for (const one of queue) answer(one, error, null);
    }
  }

  private report(key: string, error: Error | null): Error {
    if (error instanceof LoadError) return error;
    const fault = new LoadError(`cannot load ${this.name}${key}: ${error?.message ?? 'nothing there'}`);
    log.error(fault.message);
    return fault;
  }
}

/** Loads all of a list; answers after the last of them, with the first error if there was one. */
export function each<K, T>(list: readonly K[], load: (item: K, done: Done<T>) => void, done: Done<T[]>): void {
  const results: T[] = [];
  let left = list.length;
  let failed: Error | null = null;
  if (!left) return answer(done, null, results);
  list.forEach((item, i) =>
    load(item, (error, result) => {
      failed ??= error;
      if (result) results[i] = result;
      if (!--left) answer(done, failed, failed ? null : results);
    }),
  );
}
