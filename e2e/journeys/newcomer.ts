// A new player's first ten minutes, by mouse and with the guides on: `npm run journey -- newcomer`.
import assert from 'node:assert/strict';
import { character } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { bundlePage } from '../bundlePage';
import { GuidedPage } from '../GuidedPage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import type { NewcomerPage } from '../pages/newcomer';

declare const window: { game: GamePage; newcomer: NewcomerPage };

const ACCOUNT = 'gast';
/** The shop opens behind this node. */
const SHOP_NODE = 6;

/**
 * Collects the server's lines, which go to `make` along with the steps.
 */
const log: string[] = [];
const server = await LocalServer.open({ files: await bundlePage('newcomer'), log: line => void log.push(line) });
const browser = await launch();
const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
const hands = new GuidedPage(page, 'newcomer');
/**
 * Looked up at each call, because the account exists only after the first step. Calling it earlier
 * would give undefined in spite of the type.
 */
const player = () => server.game.players.get(ACCOUNT)!;

const goToTown = () => page.evaluate(() => window.newcomer.goToTown());
/**
 * The target may be a path of names or a text on the screen, as the shop's name below.
 */
const tap = (target: string) => page.evaluate(path => window.newcomer.tap(path, 1), target);

/**
 * The steps are one continuous game: each relies on the place on the road, the goods and the open
 * screen that the steps before it have left.
 */
const journey: Record<string, () => Promise<void>> = {
  async 'register and enter'() {
    await hands.begin(await server.listen(), ACCOUNT, 'regen');
  },
  async 'the prologue and the first fight'() {
    await hands.walkToScreen('BattleWinModule');
    await hands.picture('fight');
    await hands.walkPast(1);
  },
  async 'the guide leads to a draw, for which the road has given an invitation'() {
    await hands.walkToScreen('RecruitMainModule');
    await hands.walkToScreen('RecruitResultModule');
    // One draw and no ingots spent, read from the server's own counts: this shows that the
    // invitation paid for it.
    assert.deepEqual(
      [PROGRESS.RECRUITS, PROGRESS.INGOTS_SPENT].map(deed => progressOf(player(), deed)),
      [1, 0],
    );
    await hands.picture('draw');
  },
  async 'the line is cut in a story, and the road goes on'() {
    await hands.walkPast(3);
    await hands.walkToScreen('CommonEventModule');
    // The cut comes while the story is open. The walk goes on only after the story has closed,
    // otherwise it would act on a screen that is about to vanish.
    server.game.cut(player());
    await page.evaluate(() =>
      window.newcomer.until('the story to close', () => !window.game.isShown('CommonEventModule')),
    );
    await hands.walkPast(SHOP_NODE);
    // The road stands at the node to be done next: with node 6 passed, it is 7.
    assert.equal(character.of(player()).travelId, SHOP_NODE + 1);
  },
  async 'a purchase in the shop'() {
    await goToTown();
    await hands.picture('town');
    await tap('MainSceneModule.m_bg.m_layer1.m_btnShop');
    await tap('杂货铺');
    // The expected change is taken from the shop's table. `Coin` is the item paid with, and
    // `ItemNum` holds the item bought and its amount.
    const { Coin, Price, ItemNum } = tables.row('shop', 'ShopID', 1004);
    // Counts money and goods on the server, before and after. With a price of 10 and an amount of
    // 2, for example, [100, 0] would have to become [90, 2].
    const held = () => [player().count(Coin), player().count(ItemNum[0]!)] as const;
    const [money, goods] = held();
    await tap('StoreMainModule.m_itemList.3');
    // Emptied just before the purchase, so that a notice of goods from an earlier step cannot pass
    // for this one.
    await page.evaluate(() => void (window.game.wanted.length = 0));
    await tap('BagDetailModule.m_playBtn');
    // The notice in the page is awaited first; counting right after the tap could come before the
    // server has dealt with the purchase.
    await page.evaluate(() =>
      window.newcomer.until('the goods', () => window.game.wanted.includes('PropToasttModule')),
    );
    assert.deepEqual(held(), [money - Price, goods + ItemNum[1]!]);
    await hands.picture('shop');
    await goToTown();
  },
};

try {
  await hands.make(journey, log);
} finally {
  await browser.close();
  await server.close();
}
