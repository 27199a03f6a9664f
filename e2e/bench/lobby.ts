/*
 * Logs a newcomer in through `inTown`, which times the way there, and then lets the page measure
 * its own frames. The first two rows come from that login, the other two from `measureFrame`.
 */
import type { Browser } from 'playwright-core';
import type { FrameTimes } from '../pages/benchLobby';
import type { GamePage } from '../pages/game';
import { inTown, SMALL_WINDOW } from './inTown';
import type { Row } from './Row';

declare const window: { game?: GamePage; measureFrame(): Promise<FrameTimes> };

/** A new player's way into the lobby, and a frame of it against the same quads drawn bare. */
export function measure(browser: Browser): Promise<Row[]> {
  return inTown(browser, 'benchLobby', 'newcomer', async ({ page, took }) => {
    // The login was played in the larger window. The change has to come before the measurement, or
    // filling pixels would weigh on the frame's time.
    await page.setViewportSize(SMALL_WINDOW);
    const { ms, times } = await page.evaluate(() => window.measureFrame());
    return [
      { name: 'from the page to the lobby, with a quick player', value: took.whole, unit: 'ms', limit: null },
      { name: 'from the last button of the login to the lobby', value: took.entering, unit: 'ms', limit: null },
      { name: 'the lobby, with all its life: a frame', value: ms, unit: 'ms', limit: 0.5 },
      { name: 'the lobby, nothing moves: against the bare renderer', value: times, unit: 'times', limit: 1.3 },
    ];
  });
}
