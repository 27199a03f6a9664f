const PATIENCE = 10_000;

export const frame = () => new Promise(requestAnimationFrame);

export async function until(done: () => boolean, what: string): Promise<void> {
  const end = performance.now() + PATIENCE;
  while (!done()) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await frame();
  }
}
