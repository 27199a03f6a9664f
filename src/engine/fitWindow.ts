import { engine } from './engine';
import { clamp } from './math';
import type { Painter } from './render/Painter';

/** Pictures have two pixels per stage unit, so a higher canvas resolution would add cost but no detail. */
const FINEST = 2;

/**
 * Lays the stage and the canvas on a window of this size, measured like the insets in the window's own pixels. Returns
 * how much of the window the canvas leaves free on either side of the stage: nothing unless `sidesFree`.
 */
export function fitWindow(
  painter: Painter,
  width: number,
  height: number,
  ratio: number,
  insets: { top: number; right: number; bottom: number; left: number },
  sidesFree = false,
): number {
  const { screen } = engine;
  screen.resize(width, height, clamp(FINEST / screen.scaleFor(width, height), 1, ratio), insets);
  const side = sidesFree ? Math.floor(screen.left * ratio) / ratio : 0; // whole pixels, or the canvas would blur
  painter.fit(screen, side);
  painter.draw(); // a canvas is empty after a change of size, until the next frame
  return side;
}
