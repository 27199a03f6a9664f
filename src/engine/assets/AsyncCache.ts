import { log, reportCaught } from '../log';

/** Called exactly once, with an error or with a result; inside the call where the thing is there already. */
export type Done<T> = (error: Error | null, result: T | null) => void;

/** A fault that has its line in the log already. */
export class LoadError extends Error {}

/** Runs a step that answers later; if it throws, that is its answer. */
export function attempt<T>(step: () => void, done: Done<T>): void {
  try {
    step();
  } catch (error) {
    done(error as Error, null);
  }
}

/** Calls back; the caller's own fault must not reach others that wait, nor the frame. */
export function answer<T>(done: Done<T>, error: Error | null, result: T | null): void {
  try {
    done(error, result);
  } catch (fault) {
    reportCaught(fault, 'load callback failed');
  }
}

/** Things by key, each made once however many ask for it meanwhile. What can't be made is one line in the log. */
export class AsyncCache<T> {
  readonly ready = new Map<string, T>();
  private waiting = new Map<string, Done<T>[]>();

  constructor(
    /** What the log puts before the key. */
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
        // An earlier callback may have released the thing again.
        if (result && this.ready.get(key) !== result) this.get(key, make, one);
        else answer(one, fault, result);
      }
    };
    attempt(() => make(made), made);
  }

  /** Answers all who wait for the key, or for any, with the error. */
  cancel(error: Error, only?: string): void {
    for (const [key, queue] of [...this.waiting]) {
      if (only !== undefined && key !== only) continue;
      if (this.waiting.get(key) !== queue) continue; // it waited for an earlier key, and has failed with that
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
