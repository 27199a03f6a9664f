import type { Browser } from 'playwright-core';
import { openPage } from '../openPage';
import type { Row } from './Row';

const RUNS = 3;

/** All config tables, from the archive's bytes into the accessors. The fastest of several runs, which other load disturbs the least. */
export async function measure(browser: Browser): Promise<Row[]> {
  const runs: Row[][] = [];
  for (let i = 0; i < RUNS; i++) {
    const { page, faults } = await openPage(browser, 'benchConfig');
    await page.waitForFunction('window.rows');
    runs.push((await page.evaluate('window.rows')) as Row[]);
    await page.context().close();
    if (faults.length) throw new Error(faults.join('\n'));
  }
  return runs[0]!.map((row, i) => ({ ...row, value: Math.min(...runs.map(run => run[i]!.value)) }));
}
