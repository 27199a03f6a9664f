/*
 * Checks that quick, repeated taps neither buy twice nor spend ingots without a question while
 * screens open, close and change under the finger. A test starts a played game, opens a screen and
 * mostly takes a point once, then goes on tapping it whatever has come to lie there. Running the
 * game between taps lets time pass, and late answers make taps fall between a request and its
 * reply. The verdict comes from item counts, packets sent and the screens that are open.
 */
import { expect, test } from 'vitest';
import { monthCards } from '#server/features/activity/monthCards';
import { recharges } from '#server/base/recharges';
import type { Player } from '#server/core/Player';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { UiList, UiObject } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { atPool, goBack, hold, watchReveals } from '#test/recruiting';
import { middleOf, reach, tapAt } from '#test/touch';

const { RECHARGE_CARD } = mbagConst;
const SCORE = 3010110;
const DRUM = mcloudSpaceConst.TRADER_ITEMID;
const FIRST_GOODS = 'StoreMainModule.m_itemList.0';

test.each([0.1, 0.2, 0.25])(
  'taps on "buy" every %s s buy once, and nothing that lies beneath the dialog',
  async pause => {
    const game = await PlayedGame.as('veteran');
    const ingots = game.player.count(ITEM_ID.INGOT);
    await game.open('StoreMainModule', { storeType: 1, storeId: 3 });
    await game.run(1);
    await game.tap(FIRST_GOODS);
    // Found once, while the dialog is open. Later taps go to the same place even when the dialog
    // has closed, and so would hit what lies beneath.
    const button = reach(game.find('BagDetailModule.m_playBtn'));
    // Packets that went out while the screens opened are not counted: the slice below starts here,
    // and eight taps may add just one.
    const sent = game.sent.length;
    for (let i = 0; i < 8; i++) {
      tapAt(button);
      await game.run(pause);
    }
    await game.run(1);
    expect(game.sent.slice(sent)).toHaveLength(1);
    expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
    expect(game.screens).not.toContain('BagDetailModule');
  },
);

/** Taps one spot again and again until the game asks, as somebody does who goes on with what he began. */
async function tapUntilAsked(game: PlayedGame, button: string, gap: number, question = 'AlertPropCostModule') {
  const at = reach(game.find(button));
  // The limit ends a run in which the question never comes, and the check at the end then fails
  // it. With a gap of 0.9 that is 90 seconds of game time.
  for (let i = 0; i < 100 && !game.screens.includes(question); i++) {
    tapAt(at);
    await game.run(gap);
  }
  // The question stays however long the taps go on.
  for (let i = 0; i < 4; i++) {
    tapAt(at);
    await game.run(gap);
  }
  expect(game.screens).toContain(question);
}

test.each([
  [0.25, 0],
  [0.5, 0.3],
  [0.9, 0.3],
  [0.9, 2.5],
])('taps on "donate" every %s s stop where ingots would be next, with answers %s s late', async (gap, late) => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoDonateModule');
  await game.run(1);
  const [silver, ingots] = [ITEM_ID.SILVER, ITEM_ID.INGOT].map(id => game.player.count(id));
  // Set only after the screen is open, so that the lateness falls on the donations and not on the
  // loading.
  game.server.trouble.late = late;
  await tapUntilAsked(game, 'JuntoDonateModule.m_btnDonate', gap);
  // Silver must have gone down, which shows that the taps did donate before the question came.
  // Without this, a button that did nothing would pass up to here.
  expect(game.player.count(ITEM_ID.SILVER)).toBeLessThan(silver!);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
  // The wait grows with the lateness, 3.5 for answers 2.5 late, so that the donation is booked
  // before the ingots are counted.
  await game.tap('确定', late + 1);
  expect(game.player.count(ITEM_ID.INGOT)).toBeLessThan(ingots!);
});

const DAY = 86_400_000;
/** A month card whose gift of the day waits, and no recharge cards to pay with. */
function heldCard(player: Player): void {
  // Counted from the game's own clock. Nine days ahead, the card cannot run out during the seconds
  // that the test plays.
  monthCards.of(player).until = { 2: player.game.clock.now() + 9 * DAY };
  player.spend([{ itemId: RECHARGE_CARD, num: player.count(RECHARGE_CARD) }]);
}

test.each<[string, Record<string, unknown>, string, string, (player: Player) => unknown]>([
  ['ActivityMonthlyCardModule', {}, 'm_CardList.1.m_CompBtn', 'ActivityAlertModule', heldCard],
  ['StoreMainModule', {}, 'm_addStoreBtn', 'AlertPropCostModule', () => 0],
  ['CloudSpaceMainModule', {}, 'm_businessmanBtn', 'AlertPropCostModule', () => 0],
  ['SpeedUpModule', {}, 'm_view.m_speedUpBtn', 'AlertPropCostModule', () => 0],
])('what begins for nothing in %s asks before it costs', async (screen, data, button, question, arrange) => {
  const game = await PlayedGame.as('veteran', player => void arrange(player));
  StoreLogic.instance.setIsValuableItemTip(false);
  await game.open(screen, data);
  await game.run(1);
  // A function, because the amounts are read twice: once before the taps and again after them.
  const held = () => [ITEM_ID.INGOT, DRUM].map(id => game.player.count(id));
  const [ingots, drums] = held();
  game.server.trouble.late = 0.3;
  await tapUntilAsked(game, `${screen}.${button}`, 0.5, question);
  // Ingots may rise but not fall, so the first entry is a comparison. The second item must keep
  // its exact count.
  expect([held()[0]! >= ingots!, held()[1]]).toEqual([true, drums]);
});

test('the question how to pay names the thing, and stays while the taps that led to it go on', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('ActivityGoldShopModule');
  await game.run(1);
  const at = reach(game.find('ActivityGoldShopModule.m_listGoldItem.3'));
  for (let i = 0; i < 6; i++) {
    tapAt(at);
    await game.run(0.9);
    expect(game.texts('ActivityRechargeModule.m_lblUse1')).toEqual(['「1200元宝」可以用通宝卡抵']);
  }
  // The six taps came 0.9 s apart and had to leave the question open. This second makes the pause
  // 1.9 s, after which a single tap on the same spot has to close it.
  await game.run(1);
  tapAt(at);
  await game.run(0.9);
  expect(game.screens).not.toContain('ActivityRechargeModule');
});

test('neither way to pay comes to lie under the finger that asked for the thing', async () => {
  const game = await PlayedGame.as('veteran');
  // The width stays and the height becomes 1624, where resetClient sets 1334. Where the dialog's
  // buttons lie in relation to the list depends on this.
  engine.screen.resize(engine.screen.design.width, 1624);
  await game.open('ActivityGoldShopModule');
  await game.run(1);
  for (const pack of [3, 5]) {
    const at = reach(game.find(`ActivityGoldShopModule.m_listGoldItem.${pack}`));
    // The first tap brings up the question, and the second falls on whatever the dialog has put at
    // that point. Two seconds between them are ample for it to open.
    for (let tap = 0; tap < 2; tap++) {
      tapAt(at);
      await game.run(2);
    }
    // Closed by hand, so that the next pack is tapped on the list and not through a dialog left
    // over from this one.
    mmodule.hideModule('ActivityRechargeModule');
    await game.run(1);
  }
  expect([game.timesSent(PacketID.WS_MSG_GM), game.timesSent(PacketID.WS_MSG_ACTIVITY_RECHARGE_CARD)]).toEqual([0, 0]);
});

test('taps on a free pack buy no other when it is sold out', async () => {
  const game = await PlayedGame.as('veteran');
  const [SALE, LIST] = ['ActivitySpecialMallModule', 'ActivitySpecialMallModule.m_msList1'];
  await game.open(SALE, { jump: true, index: 1 });
  await game.run(1);
  // The labels of the first two rows. If the sold-out pack left its row, the next one would move
  // under the finger, and the names would differ from those before.
  const names = () => [0, 1].map(i => game.texts(`${LIST}.${i}.m_msLabel`).join());
  const before = names();
  const at = reach(game.find(`${LIST}.0.m_btnBuy`));
  game.server.trouble.late = 0.3;
  for (let i = 0; i < 12; i++) {
    tapAt(at);
    await game.run(0.9);
  }
  expect([game.timesSent(PacketID.WS_MSG_ACTIVITY_BUY_ITEM), names()]).toEqual([1, before]);
});

test.each([0.3, 2.5])(
  'heroes drawn with tickets cost ingots only after a question, and then each draw a tap of its own, %s s late',
  async late => {
    // Exact amounts make the later sums readable: two draws use up the tickets, and each one after
    // them takes 100 of the 5000 ingots.
    const game = await atPool(2, player => hold(player, { [ITEM_ID.XIAKE_POST]: 2, [ITEM_ID.INGOT]: 5000 }));
    const ingots = () => game.player.count(ITEM_ID.INGOT);
    game.server.trouble.late = late;
    await game.tap('招募一次', late + 1);
    const [again, card] = ['m_tenBtn', 'm_once1'].map(name => game.find(`RecruitResultModule.${name}`));
    // Taps until the question is open or the taps run out. The target is asked for anew each time,
    // since the button to press changes as results are shown and closed.
    const hurry = async (taps: number, next: () => UiObject) => {
      for (let i = 0; i < taps && !game.screens.includes('AlertPropCostModule'); i++) {
        tapAt(middleOf(next()));
        await game.run(0.55);
      }
    };
    // Prefers the button for another draw while it is on the stage and otherwise taps the first
    // card, so that the taps go on through the whole result.
    const inTurn = () => (again!.onStage ? again! : card!);
    await hurry(100, inTurn);
    expect([game.player.count(ITEM_ID.XIAKE_POST), ingots()]).toEqual([0, 5000]);
    await game.tap('确定', late + 1);
    expect(ingots()).toBe(4900);
    await hurry(40, inTurn);
    const left = ingots();
    // Once agreed to, drawing goes on without a new question. From 4900 to below 4700 takes at
    // least three more draws of 100.
    expect(left).toBeLessThan(4700);
    await hurry(40, () => again!);
    // Now the taps stay on one button and never turn to the card. At most one more draw may be
    // paid for before the question returns.
    expect(ingots()).toBeGreaterThanOrEqual(left - 100);
    expect(game.screens).toContain('AlertPropCostModule');
  },
);

test('the first draw for ingots after the last ticket is asked about, also when the line broke in between', async () => {
  const game = await atPool(2, player => hold(player, { [ITEM_ID.XIAKE_POST]: 1, [ITEM_ID.INGOT]: 5000 }));
  await game.tap('招募一次', 2);
  // The only ticket is gone by now. Reconnecting must not let the next draw, the first to cost
  // ingots, pass without being asked about.
  await game.reconnect();
  await game.open('RecruitMainModule', { type: 2 });
  await game.tap('招募一次', 2);
  expect([game.player.count(ITEM_ID.INGOT), game.screens]).toEqual([
    5000,
    expect.arrayContaining(['AlertPropCostModule']),
  ]);
});

test('a market paid for is seen before it is paid for again, with answers 0.8 s late', async () => {
  const game = await PlayedGame.as('veteran');
  StoreLogic.instance.setIsValuableItemTip(false);
  await game.open('StoreMainModule');
  for (let i = 0; i < 6; i++) await game.tap('刷新', 1);
  await game.tap('确定', 2);
  // Taken after the refresh that was confirmed, so that its price is not part of what paid
  // reports.
  const ingots = game.player.count(ITEM_ID.INGOT);
  const at = reach(game.find('StoreMainModule.m_addStoreBtn'));
  const paid = async (taps: number) => {
    for (let i = 0; i < taps; i++) {
      tapAt(at);
      await game.run(0.6);
    }
    await game.run(2);
    // The sum since the start, not since the last call. Three taps within 1.8 s pay 20 once, and
    // one tap after the pause pays 20 more, which gives 20 and then 40.
    return ingots - game.player.count(ITEM_ID.INGOT);
  };
  game.server.trouble.late = 0.8;
  expect([await paid(3), await paid(1)]).toEqual([20, 40]);
  expect(game.screens).not.toContain('AlertPropCostModule');
});

test('taps that close a gain go on: what lies beneath costs nothing without a question', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('SpeedUpModule');
  await game.tap('免费加速', 2);
  await game.shown('PropModule');
  // The gain lies over this button now. The first taps close it, and those that follow reach the
  // button, which must ask instead of paying.
  const at = middleOf(game.find('SpeedUpModule.m_view.m_payBtn'));
  const ingots = game.player.count(ITEM_ID.INGOT);
  for (let i = 0; i < 6; i++) {
    tapAt(at);
    await game.run(0.5);
  }
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
  const yes = middleOf(game.find('AlertPropCostModule.m_compBtn'));
  // It must neither agree nor dismiss: the button is still there to be tapped afterwards, and
  // exactly 50 ingots go.
  tapAt({ x: yes.x, y: yes.y + 55 }); // a near miss
  await game.run(0.4);
  await game.tap('确定');
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots - 50);
});

test('taps that close the heroes of a score draw buy no other', async () => {
  const game = await atPool(2, player => {
    recharges.of(player).total = 98;
    hold(player, { [SCORE]: 300 });
  });
  await game.tap('缘分招募');
  // Found before the draw, while nothing covers the button.
  const at = reach(game.find('RecruitIntegrateModule.m_recruitBtn'));
  await game.tap('RecruitIntegrateModule.m_recruitBtn');
  await game.shown('RecruitResultModule');
  await goBack(game, 'RecruitResultModule');
  await watchReveals(game, () => game.screens.includes('PropModule'));
  for (let i = 0; i < 6; i++) {
    tapAt(at);
    await game.run(0.6);
  }
  // Of 300, only the first draw's 100 is gone. The taps that went through to the button led to a
  // question, and agreeing to it takes the next 100.
  expect(game.player.count(SCORE)).toBe(200);
  await game.tap('确定');
  expect(game.player.count(SCORE)).toBe(100);
});

test('taps that close the poison that was bought buy no more of it', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = () => game.player.count(ITEM_ID.INGOT);
  const before = ingots();
  await game.open('CloudSpaceMainModule');
  await game.open('CloudSpaceBuyPoisonModule');
  await game.run(1);
  const at = reach(game.find('CloudSpaceBuyPoisonModule.m_btnBuy'));
  for (let tap = 0; tap < 8; tap++) {
    tapAt(at);
    await game.run(0.8);
  }
  expect([ingots(), game.screens]).toEqual([before - 50, expect.arrayContaining(['AlertPropCostModule'])]);
  // After a refusal and two seconds without taps, a single tap counts as a fresh wish and buys at
  // once, which makes 100 ingots in all.
  await game.tap('取消');
  await game.run(2);
  tapAt(at);
  await game.run(1);
  expect(ingots()).toBe(before - 100);
});

test('a second tap on the way to a score draw of treasures spends no score', async () => {
  const game = await PlayedGame.as('veteran', player => hold(player, { [ITEM_ID.TREASURE_DRAW_SCORE]: 600 }));
  engine.screen.resize(engine.screen.design.width, 1340);
  await game.open('TreasureDrawMainModule', { selectIndex: 2 });
  await game.run(1);
  const way = game.find('TreasureDrawMainModule.m_integrateBtn');
  // There the panel's button would lie over it.
  const at = way.localToGlobal(way.width * 0.15, way.height * 0.08);
  for (let tap = 0; tap < 2; tap++) {
    tapAt(at);
    await game.run(0.6);
  }
  expect(game.player.count(ITEM_ID.TREASURE_DRAW_SCORE)).toBe(600);
});

test('a second tap on a good neither buys nor asks, wherever it lies; one on the button then buys at once', async () => {
  const game = await PlayedGame.as('veteran');
  engine.screen.resize(engine.screen.design.width, 1624);
  await game.open('StoreMainModule', { storeType: 1, storeId: 3 });
  await game.run(1);
  const { numItems } = game.find<UiList>('StoreMainModule.m_itemList');
  let bought = 0;
  for (let i = 0; i < numItems; i++) {
    const at = reach(game.find(`StoreMainModule.m_itemList.${i}`));
    for (let tap = 0; tap < 2; tap++) {
      tapAt(at);
      await game.run(0.6);
    }
    // Compared with the purchases of earlier rounds, so this also shows that each of those sent
    // its one packet. The second tap on a good must add none.
    expect([game.timesSent(PacketID.WS_MSG_STOP_PAY), game.screens]).toEqual([
      bought,
      expect.not.arrayContaining(['AlertPropCostModule']),
    ]);
    if (!game.screens.includes('BagDetailModule')) continue;
    await game.tap('BagDetailModule.m_playBtn', 1);
    bought++;
  }
  // Goods that open no detail dialog are skipped above, so this keeps the test from passing
  // without having bought anything.
  expect(bought).toBeGreaterThan(3);
});
