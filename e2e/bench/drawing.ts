import type { Browser } from 'playwright-core';
import { openPage } from '../openPage';
import type { Row } from './Row';

/** A full screen, a covered one, and a crowd of figures. */
export async function measure(browser: Browser): Promise<Row[]> {
  // A small window: what counts is the work of a frame, not how fast this machine fills pixels.
  const { page, faults } = await openPage(browser, 'benchDrawing', { viewport: { width: 75, height: 133 } });
  await page.waitForFunction('window.ready');
  const rows = await page.evaluate('window.measure()');
  await page.context().close();
  if (faults.length) throw new Error(faults.join('\n'));
  return rows as Row[];
}
