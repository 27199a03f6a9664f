/*
 * Holds the prices on the screens against what the player's purse on the server loses. The tables
 * of cases arrange a veteran before the login, open a screen and tap it, in two of the tests with
 * late answers so that a tap can meet an outdated price. Another test compares labels before and
 * after money arrives, and the last compares rows of the shop tables without opening a screen.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { type Row, tables } from '#server/core/Tables';
import { tickets } from '#server/features/arena/tickets';
import { passes } from '#server/features/pass';
import { climbOf } from '#server/features/tower';
import { trialOf } from '#server/features/trial';
import { stars } from '#server/features/wuji';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { UiButton, type UiTextBox } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { findByCaption, middleOf, tapAt } from '#test/touch';

/** Goods of a shop: an item and its number for so much of a currency. */
type Offer = Pick<Row<'shop'>, 'ItemNum' | 'Coin' | 'Price'>;

/**
 * In seconds, the unit that `skip` takes.
 */
const DAY = 86_400;
const [PASS, ARENA] = ['ActBPModule', 'CombatMainModule'];

/**
 * Both currencies go to zero, so that a later gift changes what the player can afford.
 */
const emptyPurse = (player: Player) => [ITEM_ID.SILVER, ITEM_ID.INGOT].forEach(id => setAmount(player, id, 0));

// The columns are name, arrangement, days to jump, screen, its data, the button that opens the
// dialog, the dialog, its price and its confirming button. With 0 days the jump and the reconnect
// are left out.
test.each<
  [string, (player: Player) => unknown, number, string, Record<string, unknown>, string, string, string, string]
>([
  [
    'level of the pass',
    player => (passes.of(player).tracks[1] = { seniorSince: 1, got: {} }),
    24,
    PASS,
    {},
    'm_btnBuy',
    'ActBPBuyModule',
    'm_txtTip',
    'm_btnOk',
  ],
  [
    'duel ticket',
    player => (tickets.of(player).boughtToday = 1),
    0,
    ARENA,
    {},
    'm_btnPlus',
    'BagDetailModule',
    'm_rewardList',
    'm_playBtn',
  ],
])('the next %s costs what its dialog says, also while the last is not answered', async (...row) => {
  const [, arrange, days, screen, data, button, dialog, price, confirm] = row;
  const game = await PlayedGame.as('veteran', player => void arrange(player));
  // 24 days are 24 * 86,400 = 2,073,600 seconds, jumped instead of played. The reconnect then
  // makes the client log in again under the new date.
  if (days) {
    await game.skip(days * DAY);
    await game.reconnect();
    await game.arrive();
  }
  await game.open(screen, data);
  await game.run(1);
  // The first purchase is still unanswered when the button is tapped again, so the dialog may have
  // been built from the old count. Running 3 seconds outlasts the delay.
  game.server.trouble.late = 2;
  await game.tap(`${screen}.${button}`);
  await game.tap(`${dialog}.${confirm}`);
  await game.tap(`${screen}.${button}`);
  await game.run(3);
  // What lies above the screen goes, except the dialog, which must keep the price it was opened
  // with. `slice` copies the list, so hiding a screen does not disturb the loop.
  for (const name of game.screens.slice(game.screens.indexOf(screen) + 1))
    if (name !== dialog) mmodule.hideModule(name);
  if (!game.screens.includes(dialog)) await game.tap(`${screen}.${button}`);
  // Counted after the first purchase has settled, so the difference below is the second one alone.
  const before = game.player.count(ITEM_ID.INGOT);
  const shown = Number(/\d+/.exec(game.texts(`${dialog}.${price}`).join())![0]);
  await game.tap(`${dialog}.${confirm}`, 3);
  expect(before - game.player.count(ITEM_ID.INGOT)).toBe(shown);
});

const [MAIN_TOWER, TRIAL] = [mtowerConst.TOWER_ID.MAIN, 100902];

// `arrange` sets the counter so that one free use is left; the first row needs no change. A button
// is given as a member path if it begins with `m_`, otherwise by its caption.
test.each<[string, (player: Player) => unknown, Record<string, unknown>, string]>([
  ['SpeedUpModule', () => 0, {}, 'm_view.m_speedUpBtn'],
  ['TowerUIModule', player => (climbOf(player, MAIN_TOWER).sweepsToday = 1), { towerId: MAIN_TOWER }, '免费扫荡'],
  ['KnightTrialChallengeModule', player => (trialOf(player, TRIAL).sweepNum = 1), { trialId: TRIAL }, '免费扫荡'],
  ['WujiQuickWinsModule', player => (stars.of(player).fastNum = 1), {}, 'm_btnQuickWins'],
])('a double tap on the last free one of %s pays for no other', async (screen, arrange, data, button) => {
  const game = await PlayedGame.as('veteran', player => void arrange(player));
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.open(screen, data);
  await game.run(1);
  const free = game.texts(screen).join();
  // The point is fixed before the first tap, because the caption may be gone once the free use is
  // spent, and both taps must hit the same spot.
  const at = middleOf(button.startsWith('m_') ? game.find(`${screen}.${button}`) : findByCaption(button));
  game.server.trouble.late = 0.15;
  tapAt(at);
  // A change in the screen's texts marks the answer, so the second tap comes as soon as the screen
  // has changed.
  await game.until('the answer', () => game.texts(screen).join() !== free);
  tapAt(at);
  await game.run(2);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots);
});

test.each<[string, Record<string, unknown>, string[], string]>([
  ['AchievementModule', { achievementType: 4004 }, ['AchievementModule.m_payBtn'], 'm_payList.0.m_payLabel'],
  ['ActCycleGiftModule', {}, [], 'm_itemList.1.m_payBtn'],
  ['ActivityPrivilegeGiftModule', {}, [], 'm_activityList.4.m_payBtn'],
  ['ActivitySpecialMallModule', { jump: true, index: 1 }, [], 'm_msList1.1.m_buyTitle'],
  ['JuntoDonateModule', {}, [], 'm_listCost.0.m_content'],
  ['StoreFastBuyModule', { shopType: 1, itemId: 3070001, buyNum: 8 }, [], 'm_itemCost.m_content'],
  ['StoreTipModule', { ShopType: 3 }, [], 'm_counsumeLabel'],
  ['StoreHuaShanModule', {}, [], 'm_top3'],
  ['StoreAutoBuySetModule', { ShopType: 0 }, [], 'm_itemList.1.m_moneryLabel'],
])('the prices and amounts of %s follow the purse', async (screen, data, taps, path) => {
  const game = await PlayedGame.as('veteran', emptyPurse);
  const look = () => {
    const label = game.find<UiButton | UiTextBox>(`${screen}.${path}`);
    // A button keeps its colour under another name than a text box. Colour is compared as well as
    // text, since a price may keep its number and only change colour.
    const { r, g, b } = label instanceof UiButton ? label.titleColor : label.color;
    return [label.text, r, g, b];
  };
  await game.open(screen, data);
  for (const target of taps) await game.tap(target);
  await game.run(1);
  const poor = look();
  // The gift arrives while the screen is open, so `rich` shows whether the open screen follows. A
  // screen that only looked at the purse on opening would leave `poor` and `rich` equal.
  game.player.give([ITEM_ID.SILVER, ITEM_ID.INGOT].map(itemId => ({ itemId, num: 100_000 })));
  await game.run(1);
  const rich = look();
  await game.arrive();
  await game.open(screen, data);
  for (const target of taps) await game.tap(target);
  expect(poor).not.toEqual(rich);
  // Opened afresh with the same purse, the screen must look just as the updated one did.
  expect(look()).toEqual(rich);
});

test('no shop asks more for what the grocer in town sells', async () => {
  await PlayedGame.as('newcomer'); // loads the tables
  // Compares the price of one piece: 60 for 5 is 12 each and dearer than 100 for 10, which is 10
  // each. An equal price passes. Across currencies only ingots against silver count as dearer.
  const isDearer = (there: Offer, here: Offer) =>
    there.Coin === here.Coin
      ? there.Price / there.ItemNum[1]! > here.Price / here.ItemNum[1]!
      : there.Coin === ITEM_ID.INGOT && here.Coin === ITEM_ID.SILVER;
  // The grocer gives one thing a day away.
  const grocer = tables.where('shop', 'ShopType', 1).filter(({ Price }) => Price);
  // The grocer's own rows are among these too, so two of his offers for one item must also agree
  // in unit price.
  const dearer = [...tables.rows('shop'), ...tables.rows('singledout_shop')].filter(there =>
    grocer.some(here => here.ItemNum[0] === there.ItemNum[0] && isDearer(there, here)),
  );
  expect(dearer).toEqual([]);
});
