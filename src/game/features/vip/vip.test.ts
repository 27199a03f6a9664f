/*
 * Plays the VIP features as a player would, by taps and requests, and checks what the screens show
 * and what the player owns afterwards. Each test starts its own `PlayedGame` and prepares the
 * player on the server side before the client reads anything. Levels are reached by giving VIP
 * points, never by setting a level.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { refunds } from '#server/features/activity/privilegeGifts';
import { recruitment } from '#server/features/recruit/recruit';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { mvipProto } from '#src/game/features/vip/VipProto';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { receivedFight, showFight } from '#test/fights/battleScenes';
import { PlayedGame } from '#test/playedGame';

/**
 * The points are an ordinary item, and the level follows from their number: in these tests 60
 * reach level 1, 300 level 2 and 1060 level 3.
 */
const giveExp = (player: Player, num: number) => void player.give([{ itemId: ITEM_ID.VIP_EXP, num }]);

test('a gift is sold once, at the price shown, and only up to the own level', async () => {
  const game = await PlayedGame.as('veteran', player => giveExp(player, 300));
  const ingots = game.player.count(ITEM_ID.INGOT);
  const vip = VipLogic.instance;
  // Level 1 has a free gift waiting, which also lights the overall dot. Level 2 is reached too,
  // but its gift costs 98, and a gift with a price lights no dot.
  expect([vip.vipLevel, vip.cheakRed(), vip.cheakRed(1), vip.cheakRed(2)]).toEqual([2, true, true, false]);
  await game.open(ModuleName.VipMainModule);
  await game.tap('至尊3');
  await game.tap('VipMainModule.m_compBtn2');
  // The refusal comes as a toast after the request, since the button asks the server even for a
  // level not yet reached.
  expect(game.toasts).toEqual(['到了至尊3才能拿']);
  await game.tap('至尊2');
  expect(game.texts('VipMainModule.m_Btntxet')).toEqual(['98']);
  await game.tap('VipMainModule.m_compBtn2');
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots - 98);

  // After a new connection the client has to learn the gifts from the server again, so this shows
  // that the purchase was stored there. The screen reopens on level 2, whose gift was just bought.
  await game.reconnect();
  await game.open(ModuleName.VipMainModule);
  expect(game.texts('VipMainModule.m_Btntxet')).toEqual(['已售罄']);
});

test('without ingots, the gift of a higher level asks for the level, not for ingots', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setAmount(player, ITEM_ID.INGOT, 0);
    // The player could convert this other currency, so an offer to do so would come up if the
    // price were looked at before the level.
    setAmount(player, ITEM_ID.INGOT_NEW, 500);
  });
  await game.open(ModuleName.VipMainModule);
  await game.tap('至尊2');
  await game.tap('VipMainModule.m_compBtn2');
  expect(game.toasts).toEqual(['到了至尊2才能拿']);
});

test('the gift of the present level lights the dot, and what was refunded is not promised again', async () => {
  const game = await PlayedGame.as('veteran', player => {
    giveExp(player, 60);
    recruitment.of(player).ingotsSpent = 3000;
    refunds.of(player).paid = 250;
  });
  const vip = VipLogic.instance;
  // The dot has to stay lit after the first gift, because the free gift of level 1 still waits. It
  // goes out when both are taken.
  for (const level of [0, 1]) {
    expect(vip.cheakRed()).toBe(true);
    mvipProto.toPlayerVipGiftReq(level);
    await game.run(0.5);
  }
  expect(vip.cheakRed()).toBe(false);
  await game.open('ActivityPrivilegeGiftModule');
  // The 250 already paid are left out of the promise; together with the 50 shown they make 300.
  expect(game.texts('ActivityPrivilegeGiftModule').join()).toContain('当前可返还50元宝');
});

test("new levels count at once, but their one popup waits for the fight's end", async () => {
  const game = await PlayedGame.as('veteran');
  const battle = showFight(receivedFight(1));
  await game.shown(ModuleName.BattleModule);
  giveExp(game.player, 60);
  // The second gift raises the level again during the same fight, from 1 to 3. The one popup
  // therefore names 1 and 3, not the level at which the fight began.
  giveExp(game.player, 1000);
  await game.run(1);
  // Checked before the fight ends: only the popup waits, not the privileges.
  expect(LevelPrivilegeLogic.instance.isUnlockUpGradeAll()).toBe(true);
  expect(game.screens).not.toContain(ModuleName.VipTipsModule);
  battle.exitBattle();
  await game.run(2);
  expect(game.texts('VipTipsModule')).toEqual(expect.arrayContaining(['至尊1', '至尊3']));
  await game.tap('去看看');
  expect(game.screens.at(-1)).toBe(ModuleName.VipMainModule);
});

test.each([
  ['ActivityPrivilegeGiftModule', 'm_activityList.4.m_payBtn', 'ActivityGoldShopModule'],
  ['JuntoOfferRewardModule', 'm_privilegeItem2.m_payBtn', 'ActivitySpecialMallModule'],
])('without ingots, a privilege of %s leads to a place that sells them', async (screen, button, shop) => {
  const game = await PlayedGame.as('veteran', player => setAmount(player, ITEM_ID.INGOT, 0));
  await game.open(screen);
  await game.tap(`${screen}.${button}`);
  // Confirms the question that comes up instead of a purchase when the ingots don't suffice.
  await game.tap('确定');
  expect(game.screens.at(-1)).toBe(shop);
});

test('high levels save up more meetings and more free hunts', async () => {
  const game = await PlayedGame.as('veteran');
  const savedUp = async () => {
    // Two days pass so that the free tries can pile up, and the new connection makes the client
    // load the counts afresh.
    await game.skip(2 * 24 * 3600);
    await game.reconnect();
    mtravelProto.getMeetInfo();
    mworldMazeProto.mazeFreeTreasureReq();
    await game.run(1);
    return [TravelLogic.instance.meetData?.manualTimes, WorldMazeLogic.instance.getFreeCount()];
  };
  expect(await savedUp()).toEqual([3, 3]);
  giveExp(game.player, 120_000);
  expect(await savedUp()).toEqual([8, 4]);
});
