import type { Browser } from 'playwright-core';
import { openPage } from '../openPage';
import type { Row } from './Row';

/** All config tables, from the archive's bytes to the last accessor. */
export async function measure(browser: Browser): Promise<Row[]> {
  const { page, faults } = await openPage(browser, 'benchConfig');
  await page.waitForFunction('window.rows');
  const rows = await page.evaluate('window.rows');
  await page.context().close();
  if (faults.length) throw new Error(faults.join('\n'));
  return rows as Row[];
}
