/** How much of the last row in view is to show at least, and at most. */
const SHOWN = { LEAST: 0.2, MOST: 0.8 };
/** Rows never come closer than this. */
const CLOSEST = 4;

/**
 * The gap between the rows of a list, changed as little as possible so that the view ends within a row where there are
 * more below. A view that ends between two rows looks as if the list ended there. Rows without a gap belong together.
 */
export function gapThatCuts(view: number, row: number, gap: number, rows: number): number {
  const step = row + gap;
  if (gap <= 0 || rows * step - gap <= view) return gap;
  const whole = Math.floor(view / step);
  const shown = (view - whole * step) / row;
  if (shown >= SHOWN.LEAST && shown <= SHOWN.MOST) return gap;
  const closer = (view - SHOWN.LEAST * row) / whole - row;
  const before = shown < SHOWN.LEAST ? whole - 1 : whole;
  const wider = (view - SHOWN.MOST * row) / before - row;
  const choices = [shown < SHOWN.LEAST ? closer : 0, wider].filter(one => one >= CLOSEST && one < row / 4);
  return choices.sort((a, b) => Math.abs(a - gap) - Math.abs(b - gap))[0] ?? gap;
}
