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
    file = await browser.stopTracing();
  }
  const { traceEvents } = JSON.parse(file.toString()) as { traceEvents: Mark[] };
  return readMarks(traceEvents.filter(({ name }) => name.startsWith('bench ')).sort((a, b) => a.ts - b.ts));
}

function readMarks(marks: Mark[]): Row[] {
  const rows = new Map<string, Row>();
  const running = new Map<string, Sample & Marks['start']>();
  for (const { name, pid, tid, ts, tts, args } of marks) {
    const thread = `${pid} ${tid}`;
    const kind = name.slice('bench '.length) as keyof Marks;
    const detail: unknown = JSON.parse(args.data.detail ?? 'null');
    const sample = running.get(thread);
    const move = (sign: 1 | -1) => {
      if (!sample) return;
      sample.cpu += (sign * tts) / 1000;
      sample.time += (sign * ts) / 1000;
    };
    if (kind === 'count') {
      const row = detail as Marks['count'];
      rows.set(row.name, row);
    } else if (kind === 'start') {
      running.set(thread, { ...(detail as Marks['start']), cpu: -tts / 1000, time: -ts / 1000 });
    } else if (kind === 'pause') move(1);
    else if (kind === 'resume') move(-1);
    else if (sample) {
      move(1);
      running.delete(thread);
      const value = sample.cpu / (detail as Marks['stop']).times;
      const { name: row, limit } = sample;
      if (value < (rows.get(row)?.value ?? Infinity))
        rows.set(row, { name: row, value, unit: 'ms', limit, disturbed: sample.cpu < sample.time * LEAST_SHARE });
    }
  }
  return [...rows.values()];
}
