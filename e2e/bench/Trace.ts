/*
 * Records what pages mark through the browser's user timing while some work runs, and turns those
 * marks into rows. `trace` keeps the events whose names begin with `bench `, sorts them by time
 * and hands them to `readMarks`, which replays them one by one. The order matters: a stop looks up
 * the sample that its start left behind, and a pause or its end changes what is running on that
 * thread at that moment.
 */
import type { Browser } from 'playwright-core';
import type { Marks } from '../pages/bench/marks';
import type { Row } from './Row';

const CATEGORY = 'blink.user_timing';
/** Below this share of the time that passed, the page's main thread was kept waiting by other programs. */
const LEAST_SHARE = 0.6;

interface Mark {
  name: string;
  pid: number;
  tid: number;
  /** Microseconds: the time, and the thread's CPU time. */
  ts: number;
  tts: number;
  args: { data: { detail: string } };
}

interface Sample {
  thread: string;
  limit: number;
  /** Milliseconds: of the thread's CPU time, and of all time. */
  cpu: number;
  time: number;
}

/** The rows that the browser's pages mark while `work` runs. */
export async function trace(browser: Browser, work: () => Promise<unknown>): Promise<Row[]> {
  await browser.startTracing(undefined, { categories: [CATEGORY] });
  let file: Buffer;
  try {
    await work();
  } finally {
    // In `finally`, so that the recording also ends when `work` throws; the error then goes on to
    // the caller.
    file = await browser.stopTracing();
  }
  const { traceEvents } = JSON.parse(file.toString()) as { traceEvents: Mark[] };
  return readMarks(traceEvents.filter(({ name }) => name.startsWith('bench ')).sort((a, b) => a.ts - b.ts));
}

function readMarks(marks: Mark[]): Row[] {
  const rows = new Map<string, Row>();
  const running = new Map<string, Sample>();
  const paused = new Set<string>();
  for (const { name, pid, tid, ts, tts, args } of marks) {
    const thread = `${pid} ${tid}`;
    const kind = name.slice('bench '.length) as keyof Marks;
    const detail: unknown = JSON.parse(args.data.detail ?? 'null');
    // Subtracts the clocks where a stretch begins and adds them where it ends. From 5000 to 9000
    // microseconds, that is -5 + 9 = 4 ms.
    const move = (sample: Sample, sign: 1 | -1) => {
      sample.cpu += (sign * tts) / 1000;
      sample.time += (sign * ts) / 1000;
    };
    if (kind === 'count') {
      const row = detail as Marks['count'];
      rows.set(row.name, row);
    } else if (kind === 'start') {
      const { name: row, limit } = detail as Marks['start'];
      const sample: Sample = { thread, limit, cpu: 0, time: 0 };
      // In a paused thread the stretch begins only when the pause ends, which subtracts the clocks
      // then. Doing it here too would count them twice.
      if (!paused.has(thread)) move(sample, -1);
      running.set(row, sample);
    } else if (kind === 'stop') {
      const { name: row, times } = detail as Marks['stop'];
      const sample = running.get(row)!;
      running.delete(row);
      move(sample, 1);
      const { cpu, time, limit } = sample;
      const value = cpu / times;
      // Of repeated measurements the lowest stays, with its own `disturbed`: 6 ms of CPU in 12 ms
      // is less than 12 * 0.6 = 7.2, so it is disturbed.
      if (value < (rows.get(row)?.value ?? Infinity))
        rows.set(row, { name: row, value, unit: 'ms', limit, disturbed: cpu < time * LEAST_SHARE });
    } else {
      for (const sample of running.values()) if (sample.thread === thread) move(sample, kind === 'pause' ? 1 : -1);
      if (kind === 'pause') paused.add(thread);
      else paused.delete(thread);
    }
  }
  return [...rows.values()];
}
