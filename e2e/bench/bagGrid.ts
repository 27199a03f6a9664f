import type { Browser } from 'playwright-core';
import { openPage } from '../openPage';
import type { Row } from './Row';

/** The bag's grid: grounds, pictures and counts in three lists that scroll in step. */
export async function measure(browser: Browser): Promise<Row[]> {
  const { page, faults } = await openPage(browser, 'benchBagGrid', { viewport: { width: 75, height: 133 } });
  await page.waitForFunction('window.measure');
  const rows = await page.evaluate('window.measure()');
  await page.context().close();
  if (faults.length) throw new Error(faults.join('\n'));
  return rows as Row[];
}
