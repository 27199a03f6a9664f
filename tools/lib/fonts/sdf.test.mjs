/*
 * Checks distance fields drawn from small hand-made outlines, with coordinates in ems and y
 * pointing up. The helpers build a rectangle, wrap outlines into a glyph with a fixed box, and
 * turn a stored byte back into a signed distance in pixels, positive inside.
 */
import { expect, test } from 'vitest';
import { distanceField } from './sdf.mjs';

const box = (x0, y0, x1, y1) => [
  { command: 'moveTo', args: [x0, y0] },
  { command: 'lineTo', args: [x1, y0] },
  { command: 'lineTo', args: [x1, y1] },
  { command: 'lineTo', args: [x0, y1] },
  { command: 'closePath', args: [] },
];
const glyph = (...paths) => ({ path: paths.flat(), box: { minX: 0, minY: 0, maxX: 1, maxY: 0.5 } });
/**
 * With the distances [4, 2], byte 0 stands for -4 and byte 255 for 2.
 */
const field = ({ pixels, width }, x, y) => (pixels[y * width + x] / 255) * 6 - 4;

test('tells the distance from the edge, inside and outside, and none where strokes overlap', () => {
  const made = distanceField(glyph(box(0, 0, 0.6, 0.5), box(0.4, 0, 1, 0.5)), 20, [4, 2]);
  // The 20 by 10 pixel glyph gets 4 pixels more on each side: 20 + 8 = 28 and 10 + 8 = 18.
  expect(made).toMatchObject({ left: -4, top: -14, width: 28, height: 18 });
  // Pixel 4, 4 is the first inside: its middle lies half a pixel from two edges.
  expect(field(made, 4, 4)).toBeCloseTo(0.5, 1);
  expect(field(made, 2, 9)).toBeCloseTo(-1.5, 1);
  expect(field(made, 2, 2)).toBeCloseTo(-1.5 * Math.SQRT2, 1);
  expect(field(made, 0, 0)).toBe(-4);
  // These pixels are over 2 from the outer edge, so they stay at the limit even across the
  // overlap.
  for (let x = 6; x < 22; x++) expect(field(made, x, 9)).toBe(2);
});

test('curves bulge, and blank letters have no field', () => {
  const arc = [
    { command: 'moveTo', args: [0, 0] },
    { command: 'quadraticCurveTo', args: [0.5, 1, 1, 0] },
    { command: 'closePath', args: [] },
  ];
  const made = distanceField(glyph(arc), 20, [4, 2]);
  expect(field(made, 14, 5)).toBeGreaterThan(0); // the curve's top is at half its control point's height
  expect(field(made, 14, 3)).toBeLessThan(0);
  expect(distanceField({ path: [], box: { minX: 0, minY: 0, maxX: 0, maxY: 0 } }, 20, [4, 2])).toBeNull();
});
