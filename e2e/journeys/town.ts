// The town on a bad line and under a mouse: `npm run journey -- town`.
import assert from 'node:assert/strict';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import { PATIENCE_MS } from '../patience';
import { PlayedPage } from '../PlayedPage';

declare const window: { game?: GamePage };

const SIGN = 'MainSceneModule.m_bg.m_layer1.m_btnRecruit';
const FAILURES = 2;

const server = await LocalServer.open({ files: await bundlePage('game'), log: () => {} });
passPrologue(server.game.createPlayer('gast'));
const browser = await launch();
try {
  const page = await newPage(browser, { viewport: { width: 390, height: 844 } });
  const player = new PlayedPage(page);
  const requests = new Map<string, number>();
  // This is set before the page opens, so that no request for these pictures goes uncounted. Each
  // address has its own count: with two failures, its first and second requests are aborted and
  // the third goes through.
  await page.route(/Lobby\/Lobby-.*webp/, route => {
    const url = route.request().url();
    requests.set(url, (requests.get(url) ?? 0) + 1);
    return requests.get(url)! > FAILURES ? route.continue() : route.abort();
  });
  await page.goto(await server.listen());
  await player.register('gast', 'regen');
  await player.logIn();
  await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  await player.passLoginGift();
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown('MainSceneModule');
  await player.gone('LoadingMainModule');

  const [x] = await player.where(SIGN);
  await page.mouse.move(195, 400);
  await page.mouse.wheel(0, 300);
  // The wheel turns downwards, yet the sign must move left by more than 100, so the town scrolls
  // sideways. The name and the old place are passed in because the function runs in the page.
  await page.waitForFunction(([sign, from]) => window.game!.where(sign)![0] < from - 100, [SIGN, x] as const);

  const isRetrying = () => [...requests.values()].some(count => count <= FAILURES);
  for (const end = Date.now() + PATIENCE_MS; isRetrying() && Date.now() < end;) await page.waitForTimeout(1000);
  // A picture given up too early leaves a 1 or 2 in the set, one asked for again after it came a
  // 4. If no request matched, the wait above ends at once and the empty set fails here too.
  assert.deepEqual(new Set(requests.values()), new Set([FAILURES + 1]), 'every picture was asked for until it came');
  const faults = await page.evaluate(() => window.game!.faults.filter(line => line.includes('cannot load')));
  assert.deepEqual([...faults, ...player.broken], []);
} finally {
  await browser.close();
  await server.close();
}
