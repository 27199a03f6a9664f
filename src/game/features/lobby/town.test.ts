/*
 * Plays visits to the town against a test server and checks what the player finds there:
 * entrances, greetings, red dots, today's events and the top bar. `PlayedGame.as` brings an
 * account in, after optional changes to it; with `PlayedGame.start` the test prepares the player
 * itself before `enter`. Taps, runs and skips of the clock then move the game on, and the open
 * screens or the state of a widget are compared. Changes on the server's side need a short run
 * before the client shows them.
 */
import { expect, test } from 'vitest';
import { passPrologue, setLevel, setRoadNode } from '#server/base/character';
import { stacksOf, takeFromStack } from '#server/base/stacks';
import { setAmount } from '#server/base/wallet';
import { monthCards } from '#server/features/activity/monthCards';
import { pushGifts } from '#server/features/activity/pushGifts';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import type { LeftBtnGui, LobbyMainUIGui } from '#src/gen/gui/Lobby';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const TOWN = 'MainSceneModule';
const HOUR = 3600;
const [BOX, RAGS] = [3080011, 3080016];
const DRAW_TICKET = 3010034;

/**
 * The dot is read as the name of a state page, 'yes' or 'no', which the tests compare directly.
 */
const dot = (game: PlayedGame, button: string) => game.find<LeftBtnGui>(`${TOWN}.${button}`).m_redState.selectedPage;

test('the entrances fold together, however fast the fold is tapped', async () => {
  const game = await PlayedGame.as('veteran');
  const town = game.find<LobbyMainUIGui>(TOWN);
  // Collects the page of both lists. A set of the two has one member only if they agree, so the
  // test doesn't care whether they end up open or folded.
  const pages = () => [town.m_right, town.m_rightTop].map(list => list.m_showAll.selectedPage);
  // The gap is the pause between the two taps; the full second after the second tap lets the fold
  // settle before the pages are read.
  for (const gap of [0.25, 0.1, 0.35]) {
    await game.tap(`${TOWN}.m_loaderShrink`, gap);
    await game.tap(`${TOWN}.m_loaderShrink`, 1);
    expect(new Set(pages()).size).toBe(1);
  }
});

test.each([0, 0.3, 2.5])(
  'with answers %d seconds late each greeting comes once, and covers nothing that the player has opened',
  async late => {
    const game = await PlayedGame.start();
    const player = game.server.createPlayer('veteran', 'veteran');
    passPrologue(player);
    // Set before `enter`, so that the account arrives with a lapsed card; the monthly card
    // greeting is the first one awaited below.
    monthCards.of(player).lapsed = [1];
    game.server.trouble.late = late;
    await game.enter('veteran');
    await game.shown(TOWN);
    // Only a delay leaves time to open something ahead of the greetings, so the row with 0 goes
    // straight on to dismissing them. Eight seconds are well past the longest delay of 2.5, and
    // the notice must still be the only screen over the town.
    if (late) {
      mmodule.showGuiModule('NoticeMainModule');
      await game.run(8);
      expect(game.screens).toEqual([TOWN, 'NoticeMainModule']);
      mmodule.hideModule('NoticeMainModule');
    }
    await game.dismiss('ActivityMonthlyCardModule', 'SwordNoticeMatchModule', 'ActivityLoginModule');
    // Gives a greeting that wrongly comes a second time the chance to show up.
    await game.run(5);
    expect(game.screens).toEqual([TOWN]);
  },
);

test.each([0, 2.5])(
  'on a line %s s late an event calls a player who collects the idle income only after he has seen it',
  async late => {
    const game = await PlayedGame.start();
    const player = game.server.createPlayer('veteran', 'veteran');
    passPrologue(player);
    player.game.clock.forward(9 * HOUR); // the auction has just begun
    game.server.trouble.late = late;
    await game.enter('veteran');
    // Three seconds outlast the longest delay of 2.5, so the reward screen is there in both rows.
    await game.tap('TravelHangUpRwTip.m_btnYes', 3);
    expect(game.screens).toEqual(['TravelMainViewModule', 'TraveRewardModule']);
    await game.tap('TraveRewardModule.m_rewardBtn', late + 2);
    // The auction's tip must not be among the screens yet; it is awaited only after the collected
    // income.
    expect(game.screens).toEqual(['TravelMainViewModule', 'CompHangupRewardModule']);
    await game.dismiss('CompHangupRewardModule', 'AuctionActLimitTip');
  },
);

test("the bag's dot goes out each time the player looks into it", async () => {
  const game = await PlayedGame.as('veteran');
  const BAG = 'm_bottom.m_btnPackage';
  const seen = [];
  for (const num of [1, 2]) {
    // Spending the whole stock first makes each gift go from none to some: 1 box in the first
    // round, 2 in the second. Otherwise the second round would only add to a box already held.
    game.player.spend([{ itemId: BOX, num: game.player.count(BOX) }]);
    await game.run(0.5);
    game.player.give([{ itemId: BOX, num }]);
    await game.run(0.5);
    seen.push(dot(game, BAG));
    await game.tap(`${TOWN}.${BAG}`);
    await game.arrive();
    seen.push(dot(game, BAG));
  }
  expect(seen).toEqual(['yes', 'no', 'yes', 'no']);
});

test('pieces that are used up in the bag leave no dot behind in the town', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Loops over a copy, because taking a whole stack may change the list itself. With the bag
    // emptied, the first material in the list is sure to be the rags.
    for (const { uuid, num } of stacksOf(player).slice()) takeFromStack(player, uuid, num);
    player.give([{ itemId: RAGS, num: 9 }]);
  });
  await game.tap(`${TOWN}.m_bottom.m_btnPackage`);
  // The tenth piece joins the nine from before and lights the dot. Merging then uses up all ten,
  // so the count ends at 0 and the dot has no reason left.
  game.player.give([{ itemId: RAGS, num: 1 }]);
  await game.run(0.5);
  expect(dot(game, 'm_bottom.m_btnPackage')).toBe('yes');
  for (const target of ['材料', 'BagMainModule.m_list_ItemInfo.0', '合成']) await game.tap(target);
  await game.dismiss('PropModule');
  expect([game.player.count(RAGS), dot(game, 'm_bottom.m_btnPackage')]).toEqual([0, 'no']);
});

// After the button each row gives the road node, the level and the tickets.
test.each([
  ['recruitment', 'm_btnRecruit', 3, 1, [DRAW_TICKET]],
  ['treasure hunt', 'm_btnSZThings', 14, 15, [3210002, 3210003]],
])('a pool of the %s that is still locked lights no dot', async (_, button, node, level, tickets) => {
  const game = await PlayedGame.as('newcomer', player => {
    setLevel(player, level);
    setRoadNode(player, node);
    setAmount(player, 3010031, 0);
    // Ten of each ticket, so that the lock and not a lack of tickets is what keeps the dot out.
    player.give(tickets.map(itemId => ({ itemId, num: 10 })));
  });
  expect(dot(game, `m_bg.m_layer1.${button}`)).toBe('no');
});

test("what is on today doesn't stand open on the way back from it", async () => {
  const game = await PlayedGame.as('veteran');
  await game.skip(8.6 * HOUR);
  await game.arrive();
  const list = game.find<UiList<LeftBtnGui>>(`${TOWN}.m_left.m_optionList`);
  await game.tap(list.children[0]!);
  await game.tap('DinnerMaskModule.m_dinner.m_list.0.m_btnComp');
  const event = game.screens.at(-1)!;
  await game.dismiss(event);
  // The tap must have led to a screen other than the list, or the closing check would prove
  // nothing. After that screen is dismissed only the town may be left.
  expect([event === 'DinnerMaskModule', game.screens]).toEqual([false, [TOWN]]);
});

test('the list of what is on today is as high as its rows, and grows downwards when another event joins', async () => {
  const game = await PlayedGame.as('veteran');
  await game.skip(8.7 * HOUR);
  await game.arrive();
  await game.tap(game.find<UiList<LeftBtnGui>>(`${TOWN}.m_left.m_optionList`).children[0]!);
  const list = game.find<UiList>('DinnerMaskModule.m_dinner.m_list');
  // Row count, spare height beyond the content, and the upper edge of the parent. A spare height
  // of 0 means neither a gap nor a need to scroll, and an unchanged edge means that the list grew
  // downwards.
  const fit = () => [list.numItems, list.height - list.scrollPane.contentHeight, list.parent!.y];
  const top = list.parent!.y;
  expect(fit()).toEqual([1, 0, top]);
  // Moves the clock to 8.8 hours after the start, when a second event has joined the one from 8.7.
  await game.skip(0.1 * HOUR);
  expect(fit()).toEqual([2, 0, top]);
});

test('a bag that has run out leaves no entrance', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // The server's clock counts milliseconds while `HOUR` is in seconds, hence the factor. The
    // gift ends after one hour, and the skip of two hours passes that.
    pushGifts.of(player).until[101] = player.game.clock.now() + HOUR * 1000;
  });
  const count = () => {
    const { m_rightTop: top } = game.find<LobbyMainUIGui>(TOWN);
    // The second list counts only while it is visible, since rows in a hidden list are no
    // entrances for the player.
    return top.m_optionList.numItems + (top.m_optionList2.visible ? top.m_optionList2.numItems : 0);
  };
  const before = count();
  await game.skip(2 * HOUR);
  await game.run(3);
  expect(before - count()).toBe(1);
});

test('the top bar follows a level and a change of camp at once', async () => {
  const game = await PlayedGame.as('veteran', player => setLevel(player, 20));
  // The widget is kept by reference, so the checks below read its updated state, while the maximum
  // and the emblem are copied as values before anything changes.
  const { m_role: role } = (mmodule.getManager().getModule(TOWN) as unknown as { compTop: CompTopExt }).compTop;
  const [max, emblem] = [role.m_progress.max, role.m_roleTitle.m_icon1.src];
  setLevel(game.player, 21);
  // A moral of -120 moves the player to the bad camp, which must change both the page and the
  // emblem.
  setAmount(game.player, ITEM_ID.MORAL, -120);
  await game.run(0.5);
  expect([role.m_badOrGood.selectedPage, role.m_progress.max > max]).toEqual(['bad', true]);
  expect(role.m_roleTitle.m_icon1.src).not.toBe(emblem);
});

test.each([
  ['opens once by itself', false, [true, false]],
  ['no longer opens by itself for who has looked at it', true, [false, false]],
])('the offer for a first payment %s', async (_, isSeen, expected) => {
  const SCREEN = 'FirstChargeMainUIModule';
  const game = await PlayedGame.as('newcomer');
  setRoadNode(game.player, 9);
  await game.run(1);
  await game.arrive();
  if (isSeen) {
    await game.open(SCREEN);
    await game.dismiss(SCREEN);
  }
  const opened: boolean[] = [];
  for (let visit = 0; visit < 2; visit++) {
    await game.open('StoreMainModule');
    // Clears the record before the store is left, so that each visit is judged only by what the
    // return to the town asks for.
    game.wanted.length = 0;
    await game.dismiss('StoreMainModule');
    await game.arrive();
    opened.push(game.wanted.includes(SCREEN));
  }
  expect(opened).toEqual(expected);
});

test('the gift for coming does not open by itself on a day on which the player has looked at it', async () => {
  const [GIFT, FIRST] = ['ActivityLoginModule', 'SwordNoticeMatchModule'];
  const game = await PlayedGame.start();
  passPrologue(game.server.createPlayer('veteran', 'veteran'));
  await game.enter('veteran');
  await game.shown(FIRST); // the gift waits behind it
  // Opened by hand while its own turn is still to come; that look must take it out of the queue.
  await game.open(GIFT);
  await game.dismiss(GIFT, FIRST);
  await game.run(3);
  expect(game.screens).toEqual([TOWN]);
  // On the next day the gift is due again. Opening it by hand must count for this day too, so the
  // trip to the store and back brings up nothing.
  await game.skip(24 * HOUR);
  await game.open(GIFT);
  await game.dismiss(GIFT);
  await game.open('StoreMainModule');
  await game.dismiss('StoreMainModule');
  await game.run(3);
  expect(game.screens).toEqual([TOWN]);
});
