/*
 * Plays the welfare screen from end to end: each test starts a game as a prepared player, acts
 * through taps, requests or server events, and checks what the widgets, the logic or the mailbox
 * then hold. Server and client run together, so after an action the game has to run on before the
 * client is read. The helpers recharge a sum and read the state of the first three rows of a list.
 */
import { expect, test } from 'vitest';
import { recharges } from '#server/base/recharges';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { mailbox } from '#server/features/mail';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { gmProto } from '#src/game/features/guide/GMProto';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import type { WelfarePageData } from '#src/game/features/welfare/WelfareConst';
import { WelfareLogic } from '#src/game/features/welfare/WelfareLogic';
import { mwelfareInfoProto } from '#src/game/features/welfare/WelfareProto';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { WelfareComItemGui } from '#src/gen/gui/Welfare';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';

const DAY = 86_400;
const STREAK = 'WelfChargingModule.m_list';

/**
 * Reads by position on the screen, not by tier, so a row that moved would show up as a changed
 * order.
 */
const states = (game: PlayedGame, list: string) =>
  [0, 1, 2].map(i => game.find<WelfareComItemGui>(`${list}.${i}`).m_receiveState.selectedPage);

/**
 * Raises the event on the server's side and lets it reach the client. The VIP tip is then closed,
 * so that it does not stay over the page for the steps that follow.
 */
async function recharge(game: PlayedGame, yuan: number): Promise<void> {
  game.player.did('recharged', { yuan });
  await game.run(1);
  mmodule.hideModule(ModuleName.VipTipsModule);
  await game.run(1);
}

// The columns are the name, the tab, its list, the yuan to pay, the silver of the first tier and
// the state of the first row a day later. The sums are chosen to reach two tiers and miss the
// third. The day's tiers begin again at midnight, while the rebate remembers its claim.
test.each([
  ['the day', 1, 'WelfDailyOverModule.m_list', 4, 10_000, 'canNotReceive'],
  ['the rebate', 2, 'WelfareRebateModule.m_activityList', 6, 5000, 'received'],
])('tiers of %s are paid once, and stay where they are', async (_, tab, list, yuan, coins, nextDay) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.WelfareMainModule);
  await game.tap(`WelfareMainModule.m_list.${tab}`);
  await recharge(game, yuan);
  expect(states(game, list)).toEqual(['canReceive', 'canReceive', 'canNotReceive']);
  const before = game.player.count(ITEM_ID.SILVER);
  await game.tap(`${list}.0.m_btnBuy`);
  expect(game.player.count(ITEM_ID.SILVER)).toBe(before + coins);
  // The claimed row is still first. Claimed rows go last only in a list that begins anew, not
  // while the player is looking at it.
  expect(states(game, list)).toEqual(['received', 'canReceive', 'canNotReceive']);
  await game.skip(DAY);
  await game.run(1);
  expect(states(game, list)[0]).toBe(nextDay);
});

// The goods are amounts by item id. The first case pays through the recharge event; the second
// writes the day's sum straight into the server's record and raises no event.
test.each<[what: string, pay: (player: Player) => unknown, goods: Record<number, number>]>([
  [
    'the day and the rebate have',
    player => player.did('recharged', { yuan: 1 }),
    { 3010001: 15_000, 3010007: 3000, 3010031: 1 },
  ],
  ["the day's first payment has", player => (recharges.of(player).today = 1), { 3061003: 3, 3010001: 10_000 }],
])('what %s earned and nobody claimed comes once by mail', async (_, pay, goods) => {
  const game = await PlayedGame.as('veteran', player => void pay(player));
  await game.skip(14 * DAY);
  // Chosen by title and sender, so that other mail of these two weeks does not count.
  const leftOver = mailbox.of(game.player).letters.filter(one => one.title === '没领的奖励' && one.sender === '钱庄');
  // The expected list has one entry, so a second letter with the same goods would fail too.
  expect(leftOver.map(letter => Object.fromEntries(letter.goods.map(one => [one.itemId, one.num])))).toEqual([goods]);
});

test('the streak counts a day once, at six yuan, and goes on with the next set', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.WelfareMainModule);
  await recharge(game, 4);
  // The first row is due from the veteran's earlier days; 4 yuan do not yet make today count.
  expect(states(game, STREAK)).toEqual(['canReceive', 'canNotReceive', 'canNotReceive']);
  await recharge(game, 2);
  await recharge(game, 6);
  // 4 and 2 make the six yuan that unlock the second row. The further 6 fall on the same day and
  // leave the third row closed.
  expect(states(game, STREAK)).toEqual(['canReceive', 'canReceive', 'canNotReceive']);
  expect(VipLogic.instance.vipLevel).toBe(1);

  for (let day = 3; day < tables.where('continuoustopup_config', 'Lv', 1).length; day++) {
    // The day moves on before each payment, so every round pays for a new day.
    await game.skip(DAY);
    await recharge(game, 6);
  }
  // Claims what is due before the day changes; the check below then finds the second set with
  // nothing taken from it.
  mwelfareInfoProto.getContiunouRechargeRewardReq(0);
  await game.run(1);
  await game.skip(DAY);
  await game.run(1);
  expect(WelfareLogic.instance.chargingRewardData).toMatchObject({ level: 2, unlockId: 1, gotList: [] });
});

test('a paid order counts on every tab and for the VIP level, and the dot goes out with the last claim', async () => {
  const game = await PlayedGame.as('veteran');
  const welfare = () => WelfareLogic.instance;
  const dots = () =>
    welfare()
      .getVisibleTabs()
      .map(tab => welfare().isTabRed(tab));
  await game.open(ModuleName.WelfareMainModule);
  // Takes the free box on all three pages, the first tab last. What is still lit afterwards is the
  // streak's reward that was due before any payment.
  for (const tab of [2, 1, 0]) {
    await game.tap(`WelfareMainModule.m_list.${tab}`);
    await game.tap(`${['WelfChargingModule', 'WelfDailyOverModule', 'WelfareRebateModule'][tab]}.m_giftItem`);
    mmodule.hideModule(ModuleName.PropModule);
  }
  expect(dots()).toEqual([true, false, false]);
  gmProto.GMReq('goldPay', '1011', '6');
  await game.run(1);
  expect([dots(), VipLogic.instance.vipLevel]).toEqual([[true, true, true], 2]);
  // The amount is read after a new connection, so it has to outlive the old one.
  await game.reconnect();
  expect(welfare().dailyOverchargeData?.amount).toBe(30);
  // A single request with 0 is enough to put out the streak's dot. The other two tabs keep theirs,
  // since nothing was claimed there.
  mwelfareInfoProto.getContiunouRechargeRewardReq(0);
  await game.run(1);
  expect(dots()).toEqual([false, true, true]);
});

test.each([
  [0, 'WelfChargingModule', ModuleName.ActCycleGiftModule],
  [2, 'WelfareRebateModule', ModuleName.ActivitySpecialMallModule],
])('a row of tab %i that is not reached leads to a place to pay, and back', async (tab, page, shop) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.WelfareMainModule);
  await game.tap(`WelfareMainModule.m_list.${tab}`);
  // Finds the button by its words, which stand on a row that is not reached.
  await game.tap('去充值');
  await game.shown(shop);
  await game.tap((mmodule.getManager().getModule(shop) as CompUIBase).btnBack!);
  // The whole stack is compared: the shop is gone, and the page lies over the tabs as before.
  expect(game.screens).toEqual([ModuleName.WelfareMainModule, page]);
});

test('the rebate opened from the banners has its tabs and a way back', async () => {
  const game = await PlayedGame.as('veteran');
  const { ActivityBannerModule, WelfareMainModule, WelfareRebateModule } = ModuleName;
  const activityInfo = ActivityLogic.instance.getActivityInfoByBusinessId(301)!;
  await game.open(ActivityBannerModule);
  // Opens the page directly, without its tabs. The show method of the base module turns this into
  // an opening of the main screen.
  mmodule.showGuiModule(WelfareRebateModule, { activityInfo });
  await game.shown(WelfareRebateModule);
  expect(game.screens).toEqual([WelfareMainModule, WelfareRebateModule]);
  await game.tap((mmodule.getManager().getModule(WelfareMainModule) as CompUIBase).btnBack!);
  // Going back from the tabs takes the page along, as the main screen hides its page when it goes.
  expect(game.screens.at(-1)).toBe(ActivityBannerModule);
});

test('a page that opens after a popup has come lies below the popup', async () => {
  const game = await PlayedGame.as('veteran');
  const { WelfareMainModule, WelfChargingModule, TravelHangUpRwTip } = ModuleName;
  await game.open(WelfareMainModule);
  // The main screen has opened its first page by itself; it is closed here so that it can be
  // opened again after the popup.
  mmodule.hideModule(WelfChargingModule);
  mpopupUtil.showPop(TravelHangUpRwTip, { msg: '?' });
  await game.shown(TravelHangUpRwTip);
  await game.open(WelfChargingModule, game.data[WelfChargingModule] as WelfarePageData);
  // The last entry is the topmost, so the page opened later has been placed below the popup.
  expect(game.screens.at(-1)).toBe(TravelHangUpRwTip);
  await game.tap('TravelHangUpRwTip.m_btnNo');
  expect(game.screens).not.toContain(TravelHangUpRwTip);
});
