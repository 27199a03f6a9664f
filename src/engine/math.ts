export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Point, Size {}

/** A degree. */
export const RAD = Math.PI / 180;

export const clamp = (value: number, min: number, max: number): number =>
  value < min ? min : value > max ? max : value;

/** From a to b by a share of the way; at its end exactly b. */
export const mix = (a: number, b: number, share: number): number => (share === 1 ? b : a + (b - a) * share);

export const contains = (r: Rect, x: number, y: number): boolean =>
  x >= r.x && y >= r.y && x < r.x + r.width && y < r.y + r.height;
