import { engine } from '#src/engine';

/** Milliseconds that a sample lasts at least: browsers round their clocks to a tenth of one. */
const SAMPLE = 5;
/** Frames to a sample; more where they are too short to be told apart. */
const RUN = 60;

/**
 * The milliseconds that a frame of each takes, measured in turn: the least of all samples, which other work on the
 * machine has disturbed the least. Nothing is handed to the graphics process meanwhile, whose queue would be measured
 * too; the number of draw calls has rows of its own.
 */
export async function time(
  frames: ((i: number) => void)[],
  prepare: (which: number) => void = () => {},
): Promise<number[]> {
  const { gl } = engine.painter!.renderer;
  const { bufferSubData, drawElements } = gl;
  Object.assign(gl, { bufferSubData() {}, drawElements() {} });
  const least = frames.map(() => Infinity);
  const runs = frames.map(() => RUN);
  for (let i = 0; i < 60; i++)
    for (const [k, frame] of frames.entries()) {
      await new Promise(done => setTimeout(done));
      prepare(k);
      frame(0);
      const run = runs[k]!;
      const start = performance.now();
      for (let n = 0; n < run; n++) frame(i * run + n);
      const took = performance.now() - start;
      if (took < SAMPLE) runs[k] = run * 2;
      else least[k] = Math.min(least[k]!, took / run);
    }
  Object.assign(gl, { bufferSubData, drawElements });
  return least;
}

export function countDraws(work: () => void): number {
  const { gl } = engine.painter!.renderer;
  const draw = gl.drawElements;
  let count = 0;
  gl.drawElements = (...all) => {
    count++;
    draw.apply(gl, all);
  };
  work();
  gl.drawElements = draw;
  return count;
}
