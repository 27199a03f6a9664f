/*
 * Opens the world map, shrinks the window before measuring, and reports the page's own timing of a
 * drag as one row in milliseconds.
 */
import type { Browser } from 'playwright-core';
import type { GamePage } from '../pages/game';
import { inTown, SMALL_WINDOW } from './inTown';
import type { Row } from './Row';

/**
 * These globals exist in the page, where the callbacks given to page.evaluate run.
 */
declare const window: { game: GamePage; measureScroll(): Promise<number> };

/** A veteran's world map, dragged from end to end. Its limit is the lobby's. */
export function measure(browser: Browser): Promise<Row[]> {
  return inTown(browser, 'benchWorldMap', 'veteran', async ({ page, player }) => {
    await page.evaluate(() => window.game.open('WorldMainModule'));
    await player.shown('WorldMainModule');
    await page.setViewportSize(SMALL_WINDOW);
    const ms = await page.evaluate(() => window.measureScroll());
    return [{ name: 'the world map, dragged: a frame', value: ms, unit: 'ms', limit: 0.5 }];
  });
}
