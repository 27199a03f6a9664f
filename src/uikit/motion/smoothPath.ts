import type { Point } from '#src/engine';

/** Writes the position for a progress from 0 to 1. */
export type Path = (share: number, out: Point) => void;

/** A smooth curve (Catmull-Rom) through all points, at an even pace over the lengths between them. */
export function smoothPath(points: readonly Point[]): Path {
  const last = points.length - 1;
  if (last < 1) return (_share, out) => void Object.assign(out, points[0]);
  const marks = [0]; // way covered at each point
  for (let i = 1; i <= last; i++)
    marks.push(marks[i - 1]! + Math.hypot(points[i]!.x - points[i - 1]!.x, points[i]!.y - points[i - 1]!.y));
  const whole = marks[last]!;
  return (share, out) => {
    const way = share * whole;
    let i = 0;
    while (i < last - 1 && way > marks[i + 1]!) i++;
    const t = (way - marks[i]!) / (marks[i + 1]! - marks[i]! || 1);
    const a = points[Math.max(0, i - 1)]!;
    const b = points[i]!;
    const c = points[i + 1]!;
    const d = points[Math.min(last, i + 2)]!;
    out.x = catmullRom(a.x, b.x, c.x, d.x, t);
    out.y = catmullRom(a.y, b.y, c.y, d.y, t);
  };
}

function catmullRom(a: number, b: number, c: number, d: number, t: number): number {
  return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}
