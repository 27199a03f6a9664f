import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';
import { launch } from '../openPage';
import { type ServedGame, serveGame } from '../serveGame';

/** From the page to the login screen, with everything that may go wrong on the way. Run after a build. */
const browser = await launch();
try {
  await journey('two answers without code', async (page, game) => {
    let refusals = 2;
    game.instead = file => (/code\/Script/.test(file) && refusals-- > 0 ? 503 : undefined);
    await page.goto(game.address);
    await arrived(page);
    assert.equal(game.requests.filter(({ file }) => /code\/Script/.test(file)).length, 3);
  });

  for (const { what, file, gives, says } of [
    { what: 'the engine is missing', file: /code\/main/, gives: 503, says: '游戏加载失败，请检查网络' },
    { what: 'code never comes', file: /code\/framework/, gives: 503, says: '游戏加载失败，请检查网络' },
    { what: 'no settings', file: /resources\/global/, gives: 404, says: '游戏设置加载失败，请重试' },
    { what: 'settings cut off', file: /resources\/global/, gives: '{"version": "1.', says: '游戏设置加载失败，请重试' },
    { what: 'a bundle is missing', file: /Common\/bundle/, gives: 404, says: '资源加载失败，请检查网络' },
  ])
    await journey(what, async (page, game) => {
      game.instead = name => (file.test(name) ? gives : undefined);
      await page.goto(game.address);
      const again = page.getByRole('button', { name: '重试' });
      await again.waitFor();
      assert.equal(await page.locator('#Label_desc').innerText(), says);
      game.instead = () => undefined;
      await again.click();
      await arrived(page);
    });
  console.log('boot: passed');
} finally {
  await browser.close();
}

async function journey(what: string, go: (page: Page, game: ServedGame) => Promise<void>): Promise<void> {
  const game = await serveGame();
  const page = await browser.newPage({ viewport: { width: 375, height: 812 } });
  try {
    await go(page, game);
    console.log(`  ${what}`);
  } catch (error) {
    throw new Error(what, { cause: error });
  } finally {
    await page.context().close();
    game.close();
  }
}

async function arrived(page: Page): Promise<void> {
  await page.waitForSelector('#nodeLoading.gone', { state: 'attached' });
}
