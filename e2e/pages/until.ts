const TIMEOUT_MS = 10_000;

/** Waits in real time, on a page whose frames run by themselves. */
export async function until(done: () => boolean, what: string): Promise<void> {
  const end = performance.now() + TIMEOUT_MS;
  while (!done()) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await new Promise(requestAnimationFrame);
  }
}
