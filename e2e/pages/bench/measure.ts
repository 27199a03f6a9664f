import { engine } from '#src/engine';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { mark } from './marks';

const SAMPLES = 15;
const FRAME = 1 / 60;

/** Measures what a repetition takes. The game goes on loading between the samples. */
export async function time(
  game: GalleryGame,
  name: string,
  limit: number,
  work: (i: number) => unknown,
  times = 60,
): Promise<void> {
  for (let sample = 0; sample < SAMPLES; sample++) {
    await game.finishLoading();
    mark('start', { name, limit });
    for (let i = 0; i < times; i++) work(sample * times + i);
    mark('stop', { times });
  }
}

/**
 * Hands nothing to the graphics process while `work` runs: its queue would be measured too. `draws` is the number of
 * draw calls so far.
 */
export async function withoutGraphics(work: (count: { draws: number }) => Promise<void>): Promise<void> {
  const { gl } = engine.painter!.renderer;
  const { bufferSubData, drawElements, texImage2D } = gl;
  const count = { draws: 0 };
  Object.assign(gl, { bufferSubData() {}, texImage2D() {}, drawElements: () => void count.draws++ });
  try {
    await work(count);
  } finally {
    Object.assign(gl, { bufferSubData, drawElements, texImage2D });
  }
}

/** Measures a frame and counts its draw calls. `move` changes something in each. */
export function timeFrame(
  game: GalleryGame,
  name: string,
  limits: { ms: number; draws: number },
  move: (i: number) => unknown = () => {},
  times?: number,
): Promise<void> {
  const frame = (i: number) => {
    move(i);
    engine.tick(FRAME);
  };
  return withoutGraphics(async count => {
    await time(game, `${name}: a frame`, limits.ms, frame, times);
    count.draws = 0;
    frame(0);
    mark('count', { name: `${name}: draw calls`, value: count.draws, unit: 'calls', limit: limits.draws });
  });
}
