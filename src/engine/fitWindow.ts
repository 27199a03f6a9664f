import { engine } from './engine';
import { clamp } from './math';
import type { Painter } from './render/Painter';

/** Pictures have two pixels per stage unit, so a higher canvas resolution would add cost but no detail. */
const FINEST = 2;

/** Lays the stage and the canvas on a window of this size, measured like the insets in the window's own pixels. */
export function fitWindow(
  painter: Painter,
  width: number,
  height: number,
  ratio: number,
  insets: { top: number; right: number; bottom: number; left: number },
): void {
  const { screen } = engine;
  screen.resize(width, height, clamp(FINEST / screen.scaleFor(width, height), 1, ratio), insets);
  painter.fit(screen);
  painter.draw(); // a canvas is empty after a change of size, until the next frame
}
