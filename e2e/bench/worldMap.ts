import type { Browser } from 'playwright-core';
import { LocalServer } from '#server/core/LocalServer';
import { bundlePage } from '../bundlePage';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';
import type { Row } from './Row';

declare const window: { game: GamePage; measureScroll(): Promise<number> };

/** A veteran's world map, dragged from end to end. Its limit is the lobby's. */
export async function measure(browser: Browser): Promise<Row[]> {
  const server = await LocalServer.open({ files: await bundlePage('benchWorldMap'), log: () => {} });
  server.game.createPlayer('gast', 'veteran');
  const address = await server.listen();
  const context = await browser.newContext({ viewport: { width: 375, height: 667 } });
  try {
    const page = await context.newPage();
    const player = new PlayedPage(page);
    await page.goto(address);
    await player.shown('LoginMainModule');
    await player.register('gast', 'regen');
    await player.logIn();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown('MainSceneModule');
    await page.evaluate(() => window.game.open('WorldMainModule'));
    await player.shown('WorldMainModule');
    await page.setViewportSize({ width: 75, height: 133 });
    const ms = await page.evaluate(() => window.measureScroll());
    return [{ name: 'the world map, dragged: a frame', value: ms, unit: 'ms', limit: 0.5 }];
  } finally {
    await context.close();
    await server.close();
  }
}
