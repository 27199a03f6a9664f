import type { Browser } from 'playwright-core';

/** One measured thing. Where it can be, the value is a ratio of two things measured side by side. */
export interface Row {
  name: string;
  value: number;
  unit: string;
  limit: number | null;
}

/** What a module of this folder exports. */
export interface Part {
  measure(browser: Browser): Promise<Row[]>;
}
