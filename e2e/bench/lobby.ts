import type { Browser } from 'playwright-core';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/LocalServer';
import { bundlePage } from '../bundlePage';
import type { FrameTimes } from '../pages/benchLobby';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';
import type { Row } from './Row';

declare const window: { game?: GamePage; measureFrame(): Promise<FrameTimes> };

const LOBBY = 'MainSceneModule';

/** A new player's way into the lobby, and a frame of it against the same quads drawn bare. */
export async function measure(browser: Browser): Promise<Row[]> {
  const server = await LocalServer.open({ files: await bundlePage('benchLobby'), log: () => {} });
  passPrologue(server.game.createPlayer('gast'));
  const address = await server.listen();
  const context = await browser.newContext({ viewport: { width: 375, height: 667 } });
  try {
    const page = await context.newPage();
    const player = new PlayedPage(page);
    const start = performance.now();
    await page.goto(address);
    await player.shown('LoginMainModule');
    await player.register('gast', 'regen');
    await player.logIn();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    const entering = performance.now();
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown(LOBBY);
    const now = performance.now();
    // A small window: what counts is the work of a frame, not how fast this machine fills pixels.
    await page.setViewportSize({ width: 75, height: 133 });
    const { ms, times } = await page.evaluate(() => window.measureFrame());
    return [
      { name: 'from the page to the lobby, with a quick player', value: now - start, unit: 'ms', limit: null },
      { name: 'from the last button of the login to the lobby', value: now - entering, unit: 'ms', limit: null },
      { name: 'the lobby, with all its life: a frame', value: ms, unit: 'ms', limit: 0.5 },
      { name: 'the lobby, nothing moves: against the bare renderer', value: times, unit: 'times', limit: 1.3 },
    ];
  } finally {
    await context.close();
    await server.close();
  }
}
