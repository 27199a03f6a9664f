/*
 * Checks the engine's numbers in a real browser against fixed ones, then opens a second page on
 * which no graphics context can be had. The steps on the first page build on each other: the
 * touches are reckoned for the window that the last resize leaves. A failed check ends the script
 * with an error, but the browser is closed first.
 */
import assert from 'node:assert/strict';
import type { engine } from '../src/engine';
import { launch, openPage } from './openPage';

declare const window: { engine: typeof engine; seen: string[]; started: boolean };

/** The engine on a real page: size, fingers, keys, a lost graphics context. Run after a build. */
const browser = await launch();
try {
  const { page, faults } = await openPage(browser, 'host', { viewport: { width: 375, height: 812 }, deviceScaleFactor: 3, hasTouch: true });
  await page.waitForFunction('window.started');
  const screen = () =>
    page.evaluate(() => {
      const { width, height } = document.querySelector('canvas')!;
      return { width, height, stage: window.engine.screen.size, frames: window.engine.frame.count };
    });

  const tall = await screen();
  // The canvas counts device pixels, 375 × 3 by 812 × 3. The stage is 750 wide, so its scale is
  // 0.5 and its height 812 / 0.5 = 1624.
  assert.deepEqual([tall.width, tall.height, tall.stage], [1125, 2436, { width: 750, height: 1624 }]);
  await page.setViewportSize({ width: 1000, height: 667 });
  await page.waitForFunction('window.engine.screen.size.height === 1334');
  await page.setViewportSize({ width: 375, height: 667 });
  await page.waitForFunction('window.engine.screen.scale === 0.5');

  await page.mouse.click(100, 567);
  await page.touchscreen.tap(101, 560);
  await page.keyboard.press('Escape');
  // Stage places count from the bottom left: a click at 100, 567 in a window 667 high gives 100 /
  // 0.5 = 200 and (667 - 567) / 0.5 = 200. `splice` also empties the list.
  assert.deepEqual(await page.evaluate(() => window.seen.splice(0)), [
    ...['touchstart 0 200 200', 'touchend 0 200 200'],
    ...['touchstart 0 202 214', 'touchend 0 202 214', 'keydown Escape'],
  ]);

  const before = (await screen()).frames;
  await page.evaluate(() => window.engine.painter!.renderer.context.forceContextLoss());
  await page.waitForFunction(frames => window.engine.frame.count > frames + 5, before);
  assert.deepEqual(faults, []);

  const old = await openPage(browser, 'host', { viewport: { width: 375, height: 667 } });
  // Such a script takes effect with the next load, hence the reload.
  await old.page.addInitScript('HTMLCanvasElement.prototype.getContext = () => null');
  await old.page.reload();
  await old.page.waitForFunction('window.started === false');
  assert.match(await old.page.locator('p').innerText(), /WebGL 2/);
  console.log('host: passed');
} finally {
  await browser.close();
}
