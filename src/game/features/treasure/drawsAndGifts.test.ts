/*
 * Plays draws, gifts and the pavilion through the real screens against the local server, and
 * checks texts, red dots, toasts and the order of popups. Each test starts a game of its own with
 * a prepared player, so none depends on another. Slow or failing lines are made with
 * `trouble.late`, the delay of replies in seconds, and `trouble.refused`, the packets to turn
 * down. Times passed to `tap` and `run` are therefore chosen against that delay. Rules of the
 * server alone are checked by asking it directly as a second player.
 */
import { expect, test, vi } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { toGoods } from '#server/core/goods';
import { tables } from '#server/core/Tables';
import { treasures } from '#server/features/treasure/collection';
import { tallyOf } from '#server/features/treasure/draws';
import { treasureGifts } from '#server/features/treasure/pavilion';
import { mmodule, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import { PlayedGame } from '#test/playedGame';
import { topScreen } from '#test/story';
import { fragmentOf, isRed, tapBeside } from '#test/treasures';

const MAIN = 'TreasureEquipMainModule';
const GROWTH = 'TreasureEquipUpgradeModule';
const TRIUMPH = 'TreasureEquipActivePreviewModule';
const DRAW = 'TreasureDrawMainModule';
const RESULT = 'TreasureResultModule';
const TIP = 'TreasureActiveTipModule';
const PAVILION = 'TreasurePavilionModule';
const TOWN_BUTTON = 'MainSceneModule.m_bottom.m_btnTreasure';
const TICKET = 3210001;
/**
 * The treasure that the screens call 不响的铃; 20 of its fragments are enough to activate it.
 */
const BELL = 1001;

test('a draw that opens an area offers it at once, and what it completes moves to the top shelf', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 14);
    // One short of the next area: the tag is hidden at 19 draws, and the single draw below makes
    // it 20.
    tallyOf(player, 1).total = 19;
    player.give([{ itemId: TICKET, num: 1 }]);
    for (const row of tables.where('treasure_base', 'TreasureType', 1))
      player.give([{ itemId: row.ActivateItem, num: 1 }]);
  });
  await game.tap(TOWN_BUTTON);
  await game.tap(`${MAIN}.m_btnGoto`);
  expect(game.find(`${DRAW}.m_imgAreaTag`).visible).toBe(false);
  await game.tap('寻一次', 1);
  expect([topScreen(game), game.find(`${DRAW}.m_imgAreaTag`).visible]).toEqual([RESULT, true]);

  game.player.give([{ itemId: fragmentOf(BELL), num: 20 }]);
  // Longer than the 0.25 seconds for which `TreasureFragmentLogic` collects fragments, so the tip
  // is due by now and still has to stay behind the result.
  await game.run(1);
  expect(topScreen(game)).toBe(RESULT);
  // The order matters: closing the result brings up the tip, and closing that leads back to the
  // draws.
  await game.dismiss(RESULT, TIP, DRAW);
  expect(game.texts(`${MAIN}.m_listTreasures.0.m_item0`)).toContain('不响的铃');
});

test('on a slow line neither gifts nor talents are called missing before the answer', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  await game.open(PAVILION);
  // Still unanswered: the list has to stay empty instead of showing gifts without progress. The 3
  // seconds that follow outlast the delay of 2.5.
  expect(game.texts(`${PAVILION}.m_listGift`)).toEqual([]);
  await game.run(3);
  expect(game.texts(`${PAVILION}.m_listGift.0`)).toContain('珍宝架：激活珍宝(8/8)');
  await game.open(MAIN, { showPage: 2 });
  // Until the answer the button bears the name alone; a level of 0 would be a false statement
  // about this player, who has 1.
  expect(game.texts(`${MAIN}.m_btnTalent0`)).toEqual(['磨刀']);
  await game.run(3);
  expect(game.texts(`${MAIN}.m_btnTalent0`)).toEqual(['磨刀', '1']);
});

test('a treasure that is activated on the way counts towards the gifts', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(PAVILION);
  expect(game.texts(`${PAVILION}.m_listGift.1`)).toContain('中原架：激活中原珍宝(7/10)');
  await game.open(MAIN);
  // Changes the server's record without telling the client, so the step from 7 to 8 shows that the
  // pavilion fetched its gifts again once the screen above it had closed.
  treasures.of(game.player).active.push({ modelId: 1153, lv: 0, star: 0, awaken: 0, challenges: [] });
  mmodule.hideModule(MAIN);
  await game.run(1);
  expect(game.texts(`${PAVILION}.m_listGift.1`)).toContain('中原架：激活中原珍宝(8/10)');
});

test.each([0.3, 2.5])(
  'a free gift marks the button on its way from what earned it to its claim, %f s late',
  async late => {
    const game = await PlayedGame.as('newcomer', player => {
      setRoadNode(player, 14);
      player.give([
        { itemId: TICKET, num: 10 },
        { itemId: ITEM_ID.SILVER, num: 50_000 },
        { itemId: fragmentOf(BELL), num: 20 },
      ]);
      // With two active, the bell becomes the third when it is activated below, which earns the
      // one gift not yet taken.
      for (const modelId of [1150, 1158])
        treasures.of(player).active.push({ modelId, lv: 0, star: 0, awaken: 0, challenges: [] });
      // All but the gift for three treasures.
      Object.assign(treasureGifts.of(player).taken, { 102: 2, 103: 2, 104: 2, 105: 2, 106: 2, 107: 2 });
    });
    // Set once the game has started, so that only the play below is slowed down.
    game.server.trouble.late = late;
    const claim = async (button: string) => {
      await game.tap(button);
      // Leaves time for two replies in a row and a second more: 1.6 seconds at a delay of 0.3, and
      // 6 at 2.5.
      await game.tap(`${PAVILION}.m_listGift.0.m_btnGet`, 2 * late + 1);
      await game.dismiss('PropModule', PAVILION);
    };
    const toPavilion = `${MAIN}.m_btnPavilion`;
    await game.tap(TOWN_BUTTON, late + 1);
    // The dot is checked before the gift is earned, after it, and after the claim, so one that is
    // simply always on or always off fails.
    expect(isRed(game, toPavilion)).toBe(false);
    await game.tap('不响的铃', late + 1);
    await game.tap(`${GROWTH}.m_btnActive`, 2 * late + 1);
    await game.dismiss(TRIUMPH, GROWTH);
    expect(isRed(game, toPavilion)).toBe(true);
    await claim(toPavilion);
    expect(isRed(game, toPavilion)).toBe(false);

    const toDrawGifts = `${DRAW}.m_btnGifts`;
    await game.tap(`${MAIN}.m_btnGoto`, late + 1);
    expect(isRed(game, toDrawGifts)).toBe(false);
    // Uses up the ten tickets given above; ten draws are what earns the gift of this shop.
    await game.tap('寻十次', 2 * late + 2);
    await game.dismiss(RESULT, TIP);
    expect(isRed(game, toDrawGifts)).toBe(true);
    await claim(toDrawGifts);
    expect(isRed(game, toDrawGifts)).toBe(false);
  },
);

test('on a slow line a second tap does not buy the next tier of a gift', async () => {
  const game = await PlayedGame.as('veteran');
  const BUY = `${PAVILION}.m_listGift.0.m_btnBuy`;
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.open(PAVILION, { shopType: 1, subPageIndex: 1 });
  expect(isRed(game, `${PAVILION}.m_btnPresent`), 'the dot of the other tab').toBe(true);
  // A refusal first: it must cost nothing and leave the button usable for the next tap.
  game.server.trouble.refused.set(PacketID.WS_MSG_TREASURE_DRAW_GIFT, '不行');
  await game.tap(BUY);
  game.server.trouble.refused.clear();
  game.server.trouble.late = 2;
  await game.tap(BUY);
  // Tapped while the answer to the first purchase is still out. The amount below allows for one
  // purchase of 350; a second would have taken the price of the next tier as well.
  await game.tap(BUY, 3);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots - 350);
});

test('gains that come while a late draw is being dug up wait for its result', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(DRAW, { selectIndex: 2 });
  game.server.trouble.late = 1;
  // The reply comes after 1 second, so at 1.15 it has just arrived and the digging is still being
  // shown.
  await game.tap('寻十次', 1.15);
  expect(game.toasts).toContain('另得玉屑+200，擦宝绒布+10');
  game.player.give([{ itemId: ITEM_ID.SILVER, num: 1 }], 1);
  await game.shown(RESULT);
  // The silver must not even be queued for display yet; its popup follows after the result and the
  // tip have been closed.
  expect(game.wanted).not.toContain('PropModule');
  await game.dismiss(RESULT, TIP);
  await game.shown('PropModule');
});

test.each([0.6, 2.5])('a draw made right after a score draw leaves its result open, %f s late', async late => {
  const game = await PlayedGame.as('veteran');
  // Records what the server hands out: the first call holds the goods of the score draw, the last
  // those of the ordinary draw.
  const given = vi.spyOn(game.player, 'give');
  await game.open(DRAW, { selectIndex: 2 });
  game.server.trouble.late = late;
  await game.tap(`${DRAW}.m_integrateBtn`);
  // 0.3 seconds is shorter than both delays, so the second draw is tapped before the first has
  // been answered.
  await game.tap('TreasureDrawIntegrateModule.m_recruitBtn', 0.3);
  await game.tap('寻一次', 5);
  const found = [given.mock.calls.at(0), given.mock.calls.at(-1)].map(call => call![0]);
  const shown = () => (game.data[RESULT] as OpenData<'TreasureResultModule'>).list;
  // The later draw must not replace the list on show. Its own result opens after this one has been
  // dismissed.
  expect(shown()).toEqual(found[0]);
  await game.dismiss(RESULT);
  await game.shown(RESULT);
  expect(shown()).toEqual(found[1]);
});

test.each([0, 2.5])('the amount above a draw tells what it brought when it is shown, %f s late', async late => {
  const game = await PlayedGame.as('veteran');
  await game.open(DRAW, { selectIndex: 2 });
  const shown = () => game.texts(`${DRAW}.m_topItem`).join();
  const before = shown();
  game.server.trouble.late = late;
  // The reply is in by now but its result is not shown yet: the server already counts 200 more,
  // while the screen has to keep the old amount so as not to give the outcome away.
  await game.tap('寻十次', late + 0.3);
  expect([Number(before) + 200, shown()]).toEqual([game.player.count(ITEM_ID.YU_CHEN), before]);
  await game.shown(RESULT);
  expect(shown()).toBe(String(Number(before) + 200));
});

test('on a slow line no draw is sent for the pool of another type, and no exchange is said to be closed', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(DRAW, { selectIndex: 2 });
  game.server.trouble.late = 2;
  await game.tap(`${DRAW}.m_btnExquisite`);
  const counts = () => ['m_exchangeNum', 'm_integrateNum'].flatMap(name => game.texts(`${DRAW}.${name}`)).join('');
  // Blank rather than 0, since a number would claim something that the server has not said.
  expect(counts()).toBe('');
  await game.tap(`${DRAW}.m_exchangeBtn`, 0.1);
  await game.tap('琢一次', 1);
  // The choice made for the treasures must not be used for the jades, whose pools are still on
  // their way. The single toast also proves that the tap on the exchange was not answered with a
  // refusal.
  expect(game.sent).not.toContain(PacketID.WS_MSG_TREASURE_DRAW);
  expect(game.toasts).toEqual(['还没定好从哪里下手']); // jades leave nothing to choose
  // The pools of the jades arrive when the treasures show again, whose choice they leave alone.
  await game.tap(`${DRAW}.m_btnTreasure`, 5);
  expect(game.texts(`${DRAW}.m_imgAreaTag`)).toEqual(['江南']);
  game.server.trouble.late = 0;
  await game.tap('寻一次', 1);
  expect(game.screens).toContain(RESULT);
});

test('draws open the exchanges of each type, and earn gifts', async () => {
  // No draws yet, but 40 unspent: the toast below can ask for ten more draws, and the score draw
  // can be paid for once they are made.
  const game = await PlayedGame.as('veteran', player => Object.assign(tallyOf(player, 3), { total: 0, unspent: 40 }));
  const { player } = game;
  await game.open(DRAW);
  await game.tap((game.find(DRAW).parent as CompUIBase).btnBack!);
  await game.tap(`${DRAW}.m_btnExquisite`);
  await game.tap(`${DRAW}.m_integrateBtn`);
  expect(game.texts('ToastModule')).toContain('玲珑再来10次后开启');
  await game.tap('琢十次', 2.5);
  // This type of draw brings nothing extra, unlike the one that adds 玉屑.
  expect(game.toasts.join()).not.toContain('另得');
  await tapBeside(game);
  expect([isRed(game, `${DRAW}.m_integrateBtn`), isRed(game, `${DRAW}.m_exchangeBtn`)]).toEqual([true, true]);

  await game.tap(`${DRAW}.m_integrateBtn`);
  await game.tap('TreasureDrawIntegrateModule.m_recruitBtn', 1);
  expect(game.data[RESULT]).toMatchObject({ isScoreDraw: true });
  expect(player.count(ITEM_ID.EXQUISITE_DRAW_SCORE)).toBe(0);
  await tapBeside(game);
  const boxes = player.count(3080152);
  await game.tap(`${DRAW}.m_exchangeBtn`, 2);
  expect([player.count(3080152), game.texts(`${DRAW}.m_exchangeNum`)]).toEqual([boxes + 1, ['0/50']]);
  mmodule.hideModule('PropModule');

  const [tickets, ingots] = [player.count(3210003), player.count(ITEM_ID.INGOT)];
  await game.tap('寻宝礼');
  await game.tap(`${PAVILION}.m_listGift.2.m_btnGet`, 2);
  mmodule.hideModule('PropModule');
  // After the claim the row shows the next tier, which asks for 30, and the progress stays at 10.
  // The score draw made in between has not been counted.
  expect(game.texts(`${PAVILION}.m_listGift.2`)).toContain('琢玉礼：琢玉次数(10/30)');
  await game.tap(`${PAVILION}.m_btnGoods`);
  await game.tap(`${PAVILION}.m_listGift.2.m_btnBuy`);
  expect([player.count(3210003), player.count(ITEM_ID.INGOT)]).toEqual([tickets + 6, ingots - 350]);
});

test.each([
  [2, '每10次必得极品或更好的，每60次必得绝品或更好的'],
  [3, '每10次必得绝品或更好的，每60次必得圣品或更好的'],
])('the chances of draw type %i tell what is sure, which is more than any draw brings', async (drawType, promise) => {
  const game = await PlayedGame.as('veteran');
  await game.open('TreasureDrawHelperModule', { drawType });
  expect(game.texts('TreasureDrawHelperModule.m_tipLabel')).toEqual([promise]);
  const qualityOf = (itemId: number) => tables.row('item', 'ItemID', itemId).ItemQuality;
  // The lowest quality among the rewards on show. A promise has to lie above it, or it would
  // promise nothing.
  const worst = Math.min(
    ...tables.where('treasure_draw_show', 'DrawType', drawType).map(row => qualityOf(row.Reward[0]!)),
  );
  const other = await game.join('other');
  const { player } = other;
  setRoadNode(player, 40);
  for (const { DrawNum, Quality } of tables.where('treasure_draw_european', 'DrawType', drawType)) {
    expect(Quality).toBeGreaterThan(worst);
    // Several rounds, because a single draw could reach the quality by luck.
    for (let round = 1; round <= 5; round++) {
      player.give(toGoods(tables.row('treasure_draw_base', 'DrawType', drawType).Cast));
      // One short of a multiple: for every 10 draws, round 3 sets 29, and the draw asked for next
      // is the 30th.
      tallyOf(player, drawType).total = round * DrawNum - 1;
      const { drawInfos } = other.ask(PacketID.WS_MSG_TREASURE_DRAW, { drawType, type: 0, count: 1 });
      expect(qualityOf(drawInfos[0]!.itemId)).toBeGreaterThanOrEqual(Quality);
    }
  }
});

test('the regions open to the draws after as many as the chooser says', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  await game.open(DRAW);
  // Read from the chooser's own text, so the test fails when the text and the server's rule drift
  // apart. Without a match it is NaN, and the expectation cannot hold.
  const each = Number(/每寻(\d+)次开/.exec(game.texts(DRAW).join())?.[1]);
  const pools = (draws: number) => {
    tallyOf(game.server.players.get('other')!, 1).total = draws;
    return other.ask(PacketID.WS_MSG_TREASURE_DRAW_INFO, { drawType: 1 }).unlockDrawTypes!.length;
  };
  // Checks both sides of two borders: with 20 draws for each region, totals of 19, 20, 79 and 80
  // open 1, 2, 4 and 5 of them.
  expect([each - 1, each, 4 * each - 1, 4 * each].map(pools)).toEqual([1, 2, 4, 5]);
});

test('the draws can be left while the server has named no pool', async () => {
  const game = await PlayedGame.as('veteran');
  // With the request refused there is no pool to choose, and the way back must not depend on one.
  game.server.trouble.refused.set(PacketID.WS_MSG_TREASURE_DRAW_INFO, '不行');
  await game.open(DRAW);
  expect(game.find(`${DRAW}.m_imgAreaTag`).visible).toBe(false);
  await game.tap((game.find(DRAW).parent as CompUIBase).btnBack!);
  expect(game.screens).not.toContain(DRAW);
});
