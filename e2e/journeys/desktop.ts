// A wide window: the stage in its middle, and a mouse and a keyboard beside it. `npm run journey -- desktop`.
import assert from 'node:assert/strict';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';

declare const window: { game?: GamePage };

const server = await LocalServer.open({ files: await bundlePage('game'), log: () => {} });
passPrologue(server.game.createPlayer('gast'));
const browser = await launch();
try {
  const page = await newPage(browser, { viewport: { width: 1366, height: 768 } });
  const player = new PlayedPage(page);
  const canvas = () => page.evaluate(() => document.querySelector('canvas')!.getBoundingClientRect().toJSON());
  const leave = async (screen: string, way: () => Promise<void>) => {
    await player.shown(screen);
    await player.closePanel(screen, way);
  };
  const escape = () => page.keyboard.press('Escape');
  const clickBeside = () => page.mouse.click(1300, 700);

  await page.goto(await server.listen());
  await player.register('gast', 'regen');
  // Only the stage is drawn: what the page shows beside it costs no frame anything.
  const { left, width, height } = await canvas();
  assert.deepEqual([left, width, height], [468, 430, 768]);

  await player.tap('LoginMainModule.m_bottom.m_btnLogin');
  await leave('NoticeMainModule', clickBeside);
  await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  await player.passLoginGift();
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown('MainSceneModule');
  await player.gone('LoadingMainModule');

  const open = (screen: string) => page.evaluate(name => window.game!.open(name), screen);
  await open('MailModule');
  await leave('MailModule', escape);
  await open('UserRedeemModule');
  await leave('UserRedeemModule', clickBeside);

  await page.setViewportSize({ width: 390, height: 844 });
  await page.waitForFunction(() => document.querySelector('canvas')!.clientWidth === 390);

  // The browser's back button is the game's; in the town it asks, and the next press leaves the page.
  await open('BagMainModule');
  await player.shown('BagMainModule');
  await player.pass(1);
  await page.goBack();
  await player.gone('BagMainModule');
  await player.pass(1);
  await page.goBack();
  await player.shown('AlertModule');
  await page.waitForFunction(() => !history.state);
  await page.goBack();
  assert.equal(page.url(), 'about:blank');
  assert.deepEqual(player.broken, []);
} finally {
  await browser.close();
  await server.close();
}
