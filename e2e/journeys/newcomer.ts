// A new player's first ten minutes, by mouse and with the guides on: `npm run journey -- newcomer`.
import assert from 'node:assert/strict';
import type { Request } from 'playwright-core';
import { character } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import type { MouseAct, NewcomerPage } from '../pages/newcomer';
import { PlayedPage } from '../PlayedPage';

declare const window: { game: GamePage; newcomer: NewcomerPage };

const ACCOUNT = 'gast';
/** The shop opens behind this node. */
const SHOP_NODE = 6;

const log: string[] = [];
const server = await LocalServer.open({ files: await bundlePage('newcomer'), log: line => void log.push(line) });
const browser = await launch();
const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
const hands = new PlayedPage(page);
const player = () => server.game.players.get(ACCOUNT)!;

const loading = new Set<Request>();
page.on('request', request => void (request.resourceType() === 'media' || loading.add(request)));
page.on('requestfinished', request => void loading.delete(request));
page.on('requestfailed', request => void loading.delete(request));
await page.exposeFunction('act', async (acts: MouseAct[]) => {
  for (const act of acts) {
    if (act.kind === 'up') await page.mouse.up();
    else if (act.kind === 'click') await page.mouse.click(act.x, act.y);
    else await page.mouse.move(act.x, act.y);
    if (act.kind === 'down') await page.mouse.down();
  }
  do await new Promise(done => setTimeout(done, 15));
  while (loading.size);
});

const walkToScreen = (screen: string) => page.evaluate(name => window.newcomer.walkToScreen(name), screen);
const walkPast = (node: number) => page.evaluate(id => window.newcomer.walkPast(id), node);
const goToTown = () => page.evaluate(() => window.newcomer.goToTown());
const tap = (target: string) => page.evaluate(path => window.newcomer.tap(path, 1), target);
async function picture(name: string): Promise<void> {
  await page.evaluate(() => window.newcomer.draw());
  await page.screenshot({ path: `out/journey-newcomer-${name}.png` });
}

const journey: Record<string, () => Promise<void>> = {
  async 'register and enter'() {
    await hands.register(ACCOUNT, 'regen');
    await hands.logIn();
    await hands.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await hands.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await hands.shown('FirstCartoonModule');
    await page.evaluate(() => window.newcomer.begin());
  },
  async 'the prologue and the first fight'() {
    await walkToScreen('BattleWinModule');
    await picture('fight');
    await walkPast(1);
  },
  async 'the guide leads to a draw'() {
    await walkToScreen('RecruitMainModule');
    await walkToScreen('RecruitResultModule');
    assert.equal(progressOf(player(), PROGRESS.RECRUITS), 1);
    await picture('draw');
  },
  async 'the line is cut in a story, and the road goes on'() {
    await walkPast(3);
    await walkToScreen('CommonEventModule');
    server.game.cut(player());
    await page.evaluate(() =>
      window.newcomer.until('the story to close', () => !window.game.isShown('CommonEventModule')),
    );
    await walkPast(SHOP_NODE);
    assert.equal(character.of(player()).travelId, SHOP_NODE + 1);
  },
  async 'a purchase in the shop'() {
    await goToTown();
    await picture('town');
    await tap('MainSceneModule.m_bg.m_layer1.m_btnShop');
    await tap('杂货铺');
    const { Coin, Price, ItemNum } = tables.row('shop', 'ShopID', 1004);
    const held = () => [player().count(Coin), player().count(ItemNum[0]!)] as const;
    const [money, goods] = held();
    await tap('StoreMainModule.m_itemList.3');
    await page.evaluate(() => void (window.game.wanted.length = 0));
    await tap('BagDetailModule.m_playBtn');
    await page.evaluate(() =>
      window.newcomer.until('the goods', () => window.game.wanted.includes('PropToasttModule')),
    );
    assert.deepEqual(held(), [money - Price, goods + ItemNum[1]!]);
    await picture('shop');
    await goToTown();
  },
};

try {
  await page.goto(await server.listen());
  for (const [name, walk] of Object.entries(journey)) {
    const start = performance.now();
    await walk().catch(async (error: Error) => {
      await picture('failed');
      const told = await page.evaluate(() => [...window.game.wanted.slice(-10), ...window.game.faults]);
      throw new Error([`${name}: ${error.message}`, ...told].join('\n'));
    });
    const faults = await page.evaluate(() => window.game.faults);
    const unasked = faults.filter(fault => !/Socket (closed|error)/.test(fault)); // the line we cut ourselves
    assert.deepEqual([...hands.broken, ...unasked, ...log], [], name);
    console.log(`ok ${name} ${Math.round(performance.now() - start)} ms`);
  }
} finally {
  await browser.close();
  await server.close();
}
