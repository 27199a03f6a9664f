/** Frames to a sample: browsers round their clocks to a tenth of a millisecond. */
const RUN = 50;

/**
 * The milliseconds that a frame of each takes, measured in turn: the least of all samples, which other work on the
 * machine has disturbed the least. The graphics process catches up in between.
 */
export async function time(...frames: ((i: number) => void)[]): Promise<number[]> {
  const least = frames.map(() => Infinity);
  for (let i = 0; i < 12; i++)
    for (const [k, frame] of frames.entries()) {
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      for (let n = 0; n < RUN; n++) frame(i * RUN + n);
      least[k] = Math.min(least[k]!, (performance.now() - start) / RUN);
    }
  return least;
}
