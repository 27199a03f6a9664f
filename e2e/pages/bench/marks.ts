/**
 * What the bench measures in a page, as marks in the browser's trace. At each mark the trace also notes the CPU time of
 * the main thread, which other work on the machine disturbs far less than it does the clock. See e2e/bench/Trace.ts.
 */
export interface Marks {
  /** `name` is the row's. A row's value is its least sample. */
  start: { name: string; limit: number };
  /** Until it is resumed, nothing counts: the server works in the same page. */
  pause: null;
  resume: null;
  /** The sample is shared out among that many repetitions. */
  stop: { name: string; times: number };
  count: { name: string; limit: number; unit: string; value: number };
}

export const mark = <Kind extends keyof Marks>(kind: Kind, detail: Marks[Kind]): void =>
  void performance.mark(`bench ${kind}`, { detail });
