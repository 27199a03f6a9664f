/** One measured thing. */
export interface Row {
  name: string;
  value: number;
  unit: string;
  limit: number;
  /** Printed when the value is over its limit. */
  detail?: string;
  /** Other programs took so much of the machine that the value says little. */
  disturbed?: boolean;
}

/** Returns the exit code: 1 if a limit is passed, 2 if that can't be said because the machine is too busy. */
export function printRows(rows: readonly Row[]): number {
  const over = rows.filter(({ value, limit }) => value > limit);
  const undecided = over.filter(row => row.disturbed);
  for (const row of rows) {
    const sign = undecided.includes(row) ? '?' : over.includes(row) ? '!' : ' ';
    const value = row.value.toFixed(Number.isInteger(row.value) ? 0 : row.value < 1 ? 3 : 1);
    console.log(`${sign} ${row.name.padEnd(64)}${value.padStart(9)} ${row.unit.padEnd(6)} at most ${row.limit}`);
    if (over.includes(row) && row.detail) console.log(row.detail.replace(/^/gm, '      '));
  }
  if (undecided.length) console.log('? The machine is too busy to judge this. Run the bench again when it is quiet.');
  if (over.length > undecided.length) return 1;
  return undecided.length ? 2 : 0;
}
