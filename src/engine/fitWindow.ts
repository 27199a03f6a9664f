import { engine } from './engine';
import type { Painter } from './render/Painter';

/** Pictures have two pixels per stage unit, so a finer canvas would add cost but no detail. */
const FINEST = 2;
/** Screens with fewer pixels to a window pixel show single ones; there a canvas with twice as many, shrunk, looks better. */
const DENSE = 2;

/**
 * Lays the stage and the canvas on a window of this size, measured like the insets in the window's own pixels. Returns
 * how much of the window the canvas leaves free on either side of the stage: nothing unless `sidesFree`. The canvas has
 * the screen's pixels, as any but a whole factor would blur it; with `finer`, twice as many each way where that helps.
 */
export function fitWindow(
  painter: Painter,
  width: number,
  height: number,
  ratio: number,
  insets: { top: number; right: number; bottom: number; left: number },
  { sidesFree = false, finer = false } = {},
): number {
  const { screen } = engine;
  screen.resize(width, height, ratio, insets);
  const twice = finer && ratio < DENSE && FINEST / (screen.scale * ratio) > 1.5;
  // Whole pixels too, and none beside the stage; at most a rounding error is left of a stage as wide as the window.
  const side = sidesFree ? Math.ceil(screen.left * ratio - 0.01) / ratio : 0;
  painter.fit(screen, side, twice ? 2 : 1);
  painter.draw(); // a canvas is empty after a change of size, until the next frame
  return side;
}
