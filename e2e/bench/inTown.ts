import type { Browser, Page } from 'playwright-core';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { PlayedPage } from '../PlayedPage';

/** What counts is the work of a frame, not how fast this machine fills pixels. */
export const SMALL_WINDOW = { width: 75, height: 133 };

export interface Visit {
  page: Page;
  player: PlayedPage;
  /** Milliseconds to the town: from the page's address, and from the last button of the login. */
  took: { whole: number; entering: number };
}

/** Opens a module of e2e/pages with a server behind it, and logs in to the uncovered town. */
export async function inTown<T>(
  browser: Browser,
  module: string,
  kind: 'newcomer' | 'veteran',
  work: (visit: Visit) => Promise<T>,
): Promise<T> {
  const server = await LocalServer.open({ files: await bundlePage(module), log: () => {} });
  passPrologue(server.game.createPlayer('gast', kind));
  const address = await server.listen();
  const page = await browser.newPage({ viewport: { width: 375, height: 667 } });
  try {
    const player = new PlayedPage(page);
    const start = performance.now();
    await page.goto(address);
    await player.shown('LoginMainModule');
    await player.register('gast', 'regen');
    await player.logIn();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await player.passLoginGift();
    const entering = performance.now();
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown('MainSceneModule');
    const now = performance.now();
    return await work({ page, player, took: { whole: now - start, entering: now - entering } });
  } finally {
    await page.context().close();
    await server.close();
  }
}
