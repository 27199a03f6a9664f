import { engine } from '#src/engine';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { graphics } from './graphics';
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
    mark('stop', { name, times });
  }
}

/** Measures a frame and counts its draw calls. `move` changes something in each. */
export async function timeFrame(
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
  await time(game, `${name}: a frame`, limits.ms, frame, times);
  const before = graphics.draws;
  frame(0);
  const value = graphics.draws - before;
  mark('count', { name: `${name}: draw calls`, value, unit: 'calls', limit: limits.draws });
}
