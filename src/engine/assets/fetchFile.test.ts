/*
 * Runs fetchFile against a stubbed server on fake time, to show that its timeout counts from the
 * last data received and not from the start of the download.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchFile } from '#src/engine/assets/fetchFile';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A server that sends a byte every so many seconds, and after the last of them nothing, or the end. */
function serve(bytes: number, seconds: number, ends: boolean): void {
  const body = (signal: AbortSignal) =>
    new ReadableStream<Uint8Array>({
      start(stream) {
        for (let i = 1; i <= bytes; i++) setTimeout(() => stream.enqueue(new Uint8Array([i])), i * seconds * 1000);
        if (ends) setTimeout(() => stream.close(), bytes * seconds * 1000 + 1);
        // The stub has no network to cut, so the stream itself must fail on abort; otherwise the
        // pending read would never settle.
        signal.addEventListener('abort', () => stream.error(signal.reason));
      },
    });
  vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => new Response(body(signal)));
}

test.each([
  { what: 'a slow file comes whole', bytes: 5, ends: true, expected: '1,2,3,4,5' },
  { what: 'one that stops coming is given up', bytes: 2, ends: false, expected: 'nothing comes any more' },
])('$what', async ({ bytes, ends, expected }) => {
  vi.useFakeTimers();
  serve(bytes, 5, ends);
  const file = fetchFile('far/away').then(String, (error: Error) => error.message);
  // Bytes 5 s apart stay within the 6 s limit though the whole takes 25 s; after only two bytes,
  // the abort comes at 16 s.
  await vi.advanceTimersByTimeAsync(120_000);
  expect(await file).toBe(expected);
});
