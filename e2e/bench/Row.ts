import type { Browser } from 'playwright-core';

/** One measured thing. Where it can be, the value is a ratio of two things measured side by side. */
export interface Row {
  name: string;
  value: number;
  unit: string;
  limit: number | null;
  /** Printed when the value is over its limit. */
  detail?: string;
}

/** What a module of this folder exports. */
export interface Part {
  measure(browser: Browser): Promise<Row[]>;
}

/** Returns whether all rows are within their limits. */
export function printRows(rows: readonly Row[]): boolean {
  const isOver = ({ value, limit }: Row) => limit !== null && value > limit;
  for (const row of rows) {
    const figure = `${row.value.toFixed(2).padStart(9)} ${row.unit.padEnd(6)}`;
    const limit = row.limit === null ? '' : ` at most ${row.limit}`;
    console.log(`${isOver(row) ? '!' : ' '} ${row.name.padEnd(64)}${figure}${limit}`);
    if (isOver(row) && row.detail) console.log(row.detail.replace(/^/gm, '      '));
  }
  return !rows.some(isOver);
}

export const median = (values: number[]): number => values.toSorted((a, b) => a - b)[values.length >> 1]!;
