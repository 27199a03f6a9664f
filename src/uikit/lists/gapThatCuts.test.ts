/*
 * Tries the gap over many view heights, then the cases in which it must stay as given.
 */
import { expect, test } from 'vitest';
import { gapThatCuts } from './gapThatCuts';

test('however high the view is, it ends within a row, and rows move little for that', () => {
  const [row, gap] = [120, 8];
  for (let view = 400; view < 1000; view++) {
    // At 400, three steps of 128 leave 16 of a row, too little; a gap of 5.33 shows 24, exactly
    // 0.2. The limits below leave room for rounding.
    const fitted = gapThatCuts(view, row, gap, 20);
    const shown = (view % (row + fitted)) / row;
    expect(shown, `of the last row in ${view}`).toBeGreaterThan(0.19);
    expect(shown, `of the last row in ${view}`).toBeLessThan(0.81);
    expect(Math.abs(fitted - gap)).toBeLessThan(row / 5);
  }
});

// Four rows need 504 of 512. Without a gap, 480 ends exactly between two rows and still nothing
// changes.
test.each([
  ['all rows have room', 512, 8, 4],
  ['rows belong together', 480, 0, 20],
])('the gap stays where %s', (_, view, gap, rows) => expect(gapThatCuts(view, 120, gap, rows)).toBe(gap));
