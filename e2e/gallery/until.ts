/**
 * Waits for the game's page: a frame, some seconds, or a condition that is asked again at each
 * frame.
 */
const PATIENCE = 10_000;

export const frame = () => new Promise(requestAnimationFrame);
export const seconds = (s: number) => new Promise(done => setTimeout(done, s * 1000));

export async function until(done: () => boolean, what: string, patience = PATIENCE): Promise<void> {
  const end = performance.now() + patience;
  // The condition is asked before the time, so one that already holds never fails.
  while (!done()) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await frame();
  }
}
