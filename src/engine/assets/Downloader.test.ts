/*
 * These tests drive a Downloader with a hand-stepped Frame and a stubbed global fetch, and count
 * the requests made and the answers given. Retry delays run on frame time, so stepping the frame
 * by 0.25 replaces real waiting.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Downloader } from '#src/engine/assets/Downloader';
import { Frame } from '#src/engine/Frame';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const cut = () => Promise.reject(new TypeError('Failed to fetch'));
const status = (code: number) => async () => new Response(null, { status: code });

// Requests go out at 0, 1, 3 and 7 s, after delays of 1, 2 and 4. An outage of 4 s thus ends
// before the fourth; one that lasts uses up the delays and is answered then.
test.each([
  { what: 'a connection that is down for 4 s', fails: cut, seconds: 4, requests: 4, answer: '7' },
  { what: 'a server that is overloaded for a moment', fails: status(503), seconds: 0.5, requests: 2, answer: '7' },
  { what: 'a connection that stays down', fails: cut, seconds: 99, requests: 4, answer: 'Failed to fetch' },
  { what: 'a file that is not there', fails: status(404), seconds: 99, requests: 1, answer: 'status 404' },
])('$what takes $requests requests', async ({ fails, seconds, requests, answer }) => {
  const frame = new Frame();
  const downloader = new Downloader(frame.service);
  const fetch = vi.fn(async () => (frame.time < seconds ? fails() : new Response(new Uint8Array([7]))));
  vi.stubGlobal('fetch', fetch);
  const read = vi.spyOn(downloader, 'read');
  const answers: string[] = [];
  downloader.download('far/town.png', false, (error, file) => answers.push(error?.message ?? String(file)));
  while (frame.time < 20) {
    // The rejected reads must settle before the next step, or their retries would start counting
    // later.
    await Promise.allSettled(read.mock.results.map(({ value }) => value));
    frame.step(0.25);
  }
  expect([fetch.mock.calls.length, answers]).toEqual([requests, [answer]]);
});

test('a connection on which nothing comes is told after two requests', async () => {
  vi.useFakeTimers();
  const frame = new Frame();
  const downloader = new Downloader(frame.service);
  const fetch = vi.fn(
    (_url: string, { signal }: { signal: AbortSignal }) =>
      new Promise((_, fail) => signal.addEventListener('abort', () => fail(signal.reason as Error))),
  );
  vi.stubGlobal('fetch', fetch);
  const told: number[] = [];
  downloader.download('far/town.png', false, () => told.push(frame.time));
  while (frame.time < 15) {
    // Timers and frame time advance together, 250 ms to each 0.25 s step, because an abort by
    // timer and the retry delay run on different clocks.
    await vi.advanceTimersByTimeAsync(250);
    frame.step(0.25);
  }
  expect(fetch).toHaveBeenCalledTimes(2);
  expect(told).toHaveLength(1);
});
