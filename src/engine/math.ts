/**
 * Plain shapes for positions and areas, with small pure helpers for numbers and hit tests.
 */
export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Point, Size {}

/** One degree in radians. */
export const RAD = Math.PI / 180;

export const clamp = (value: number, min: number, max: number): number =>
  value < min ? min : value > max ? max : value;

/** Linear interpolation; returns exactly b at 1. */
export const mix = (a: number, b: number, share: number): number => (share === 1 ? b : a + (b - a) * share);

/**
 * Left and top edges count as inside, right and bottom ones do not, so an empty rectangle contains
 * nothing.
 */
export const contains = (r: Rect, x: number, y: number): boolean =>
  x >= r.x && y >= r.y && x < r.x + r.width && y < r.y + r.height;
