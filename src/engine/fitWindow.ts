import { engine } from './engine';
import { clamp } from './math';
import type { Painter } from './render/Painter';

/** Pictures have two pixels per stage unit, so a higher canvas resolution would add cost but no detail. */
const FINEST = 2;
/** Screens with fewer pixels to a window pixel show single ones; there a canvas with twice as many, shrunk, looks better. */
const DENSE = 2;

/**
 * Lays the stage and the canvas on a window of this size, measured like the insets in the window's own pixels. Returns
 * how much of the window the canvas leaves free on either side of the stage: nothing unless `sidesFree`. With `finer` the
 * canvas may have twice the screen's pixels each way, for the browser to shrink.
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
  const held = FINEST / screen.scaleFor(width, height);
  const twice = finer && ratio < DENSE && held / ratio > 1.5; // only whole factors shrink evenly
  screen.resize(width, height, twice ? 2 * ratio : clamp(held, 1, ratio), insets);
  const side = sidesFree ? Math.floor(screen.left * ratio) / ratio : 0; // whole pixels, or the canvas would blur
  painter.fit(screen, side);
  painter.draw(); // a canvas is empty after a change of size, until the next frame
  return side;
}
