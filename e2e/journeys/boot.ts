/*
 * Spoils one download at a time and checks that the page still arrives at the login screen. The
 * first case must recover by itself; in the others the player sees a message and presses a button
 * once the file can be had again. Server and browser are shared, while each case has its own page,
 * whose context is closed at the end, so its routes do not reach the next one.
 */
import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';
import { LocalServer } from '../../server/core/network/LocalServer';
import { launch, newPage } from '../openPage';

/** From the page to the login screen, with everything that may go wrong on the way. Run after a build. */
const server = await LocalServer.open({ log: () => {} });
const address = await server.listen();
const browser = await launch();
try {
  await journey('two answers without code', async page => {
    let requests = 0;
    // Routing turns the browser's cache off, so the import after the download is a request too.
    await page.route(/code\/Script/, route => (++requests <= 2 ? route.fulfill({ status: 503 }) : route.continue()));
    await page.goto(address);
    await arrived(page);
    // Two refused answers, the download that succeeds, and the import after it.
    assert.equal(requests, 4);
  });

  for (const { what, file, gives, says } of [
    { what: 'the engine is missing', file: /code\/main/, gives: 503, says: '游戏加载失败，请检查网络' },
    { what: 'code never comes', file: /code\/framework/, gives: 503, says: '游戏加载失败，请检查网络' },
    { what: 'no settings', file: /resources\/global/, gives: 404, says: '游戏设置加载失败，请重试' },
    { what: 'settings cut off', file: /resources\/global/, gives: '{"version": "1.', says: '游戏设置加载失败，请重试' },
    { what: 'a bundle is missing', file: /Common\/bundle/, gives: 404, says: '资源加载失败，请检查网络' },
  ])
    await journey(what, async page => {
      // A number is sent as the status. A text is sent as the body with status 200, so the
      // settings that are cut off fail only when they are parsed.
      await page.route(file, route => route.fulfill(typeof gives === 'number' ? { status: gives } : { body: gives }));
      await page.goto(address);
      const again = page.getByRole('button', { name: '重试' });
      await again.waitFor();
      assert.equal(await page.locator('#Label_desc').innerText(), says);
      // Must come before the click, or the second try would meet the same spoiled answer.
      await page.unroute(file);
      await again.click();
      await arrived(page);
    });
  console.log('boot: passed');
} finally {
  await browser.close();
  await server.close();
}

async function journey(what: string, go: (page: Page) => Promise<void>): Promise<void> {
  const page = await newPage(browser, { viewport: { width: 375, height: 812 } });
  try {
    await go(page);
    console.log(`  ${what}`);
  } catch (error) {
    // Puts the name of the case in front and keeps the real error as the cause.
    throw new Error(what, { cause: error });
  } finally {
    await page.context().close();
  }
}

async function arrived(page: Page): Promise<void> {
  // Asks only that the element exists with this class; by default the wait would also want it
  // visible.
  await page.waitForSelector('#nodeLoading.gone', { state: 'attached' });
}
