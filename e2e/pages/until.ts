import { PATIENCE_MS } from '../patience';

/** Waits in real time, on a page whose frames run by themselves. */
export async function until(done: () => boolean, what: string): Promise<void> {
  const end = performance.now() + PATIENCE_MS;
  while (!done()) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await new Promise(requestAnimationFrame);
  }
}
