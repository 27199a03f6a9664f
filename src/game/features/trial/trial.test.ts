/*
 * Plays the knight trials through the real screens against the game's server code. Each test
 * starts a fresh game as a prepared player, taps through paths or captions and then checks texts,
 * screens and both the client's and the server's state. Short runs of game time between steps let
 * answers arrive before they are checked. The last test skips the screens and sends packets
 * directly, to see what the server itself refuses.
 */
import { expect, test } from 'vitest';
import { setLevel } from '#server/base/character';
import { PROGRESS, progressOf } from '#server/core/progress';
import { reachTier, trialOf } from '#server/features/trial';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { KnightTrialMainItemGui } from '#src/gen/gui/KnightTrial';
import { closeTop, skipToResult } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import { touchPoint } from '#test/touch';
import { mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { KnightTrialLogic } from '#src/game/features/trial/KnightTrialLogic';

const { BOSS_1, BOSS_2, BOSS_5 } = mknightTrialConst.TRIAL_ID;
/**
 * The trailing 0 is the list's single cell, which holds the whole map.
 */
const MAP = 'KnightTrialMainModule.m_listMap.0';
const LADDER = 'KnightTrialChallengeModule';
const DAY = 86_400;

test('auto-next stops at a tier that is locked, and the own clear can be replayed', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Level 34 allows tiers 9 and 10, while tier 11 asks for level 35. So exactly two fights can
    // follow from tier 8.
    setLevel(player, 34);
    reachTier(player, BOSS_1, 8);
  });
  const wins = progressOf(game.player, PROGRESS.TRIAL_WINS);
  await game.tap('MainSceneModule.m_bg.m_layer3.m_btnKnightTrial');
  await game.tap(`${MAP}.m_item5`);
  // The fifth boss is still locked at this level, so the tap must not open his ladder.
  expect(game.screens).not.toContain(LADDER);
  await game.tap(`${MAP}.m_item1`);
  KnightTrialLogic.instance.autoNextChange(BOSS_1, true);
  await game.tap('挑战');
  await game.tap('开战');
  // The second fight starts without a tap in between, as auto-next is on.
  expect([await skipToResult(game), await skipToResult(game)]).toEqual([true, true]);
  // No touch can reach the next button after tier 10, since tier 11 is locked.
  expect(touchPoint(game.find('BattleWinModule.m_win.m_btnNext'))).toBeNull();
  await game.run(8);
  expect(game.screens).not.toContain('BattleModule');
  expect(progressOf(game.player, PROGRESS.TRIAL_WINS)).toBe(wins + 2);
  expect(game.texts(`${LADDER}.m_lblTit`)).toEqual(['第11阶']);
  await game.tap('未解锁');
  expect(game.toasts.at(-1)).toContain('35');

  await game.open('KnightTrialRecordModule', { trialId: BOSS_1, tierNum: 10 });
  await game.run(0.5);
  const { recordList } = KnightTrialLogic.instance.getBossRecord(BOSS_1, 10)!;
  // The own clear is looked up by player id, as its place in the list is not fixed.
  const own = recordList.findIndex(({ playerId }) => playerId === game.player.id);
  await game.tap(`KnightTrialRecordModule.m_listRecord.${own}.m_btnData`);
  await game.tap('BattleRecordModule.m_btnPlay', 1);
  expect(BattleLogic.instance).toMatchObject({
    isRecord: true,
    missionId: 6000139,
    fightInfo: { idA: game.player.id },
  });
});

test('sweeps are free, then bought, then used up until the next day', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = () => KnightTrialLogic.instance;
  const before = game.player.count(ITEM_ID.INGOT);
  await game.open(LADDER, { trialId: BOSS_2 });
  const left = [];
  for (const caption of ['免费扫荡', '免费扫荡', '20 扫荡', '20 扫荡', '20 扫荡']) {
    await game.tap(caption);
    if (game.screens.includes('AlertPropCostModule')) await game.tap('确定'); // the first that costs something
    await game.shown('PropModule');
    await closeTop(game);
    left.push([logic().getFreeWipeLeft(BOSS_2), logic().getBuyWipeLeft(BOSS_2)]);
  }
  // Pairs of free and bought sweeps left. The free count goes on below zero with each bought
  // sweep: after five sweeps it is 2 - 5 = -3, and the bought ones are down from 3 to 0.
  expect(left).toEqual([
    [1, 3],
    [0, 3],
    [-1, 2],
    [-2, 1],
    [-3, 0],
  ]);
  // Three bought sweeps at 20 each.
  expect(game.player.count(ITEM_ID.INGOT)).toBe(before - 60);
  expect(game.texts(LADDER)).toContain('已扫完');
  await game.skip(DAY);
  await game.run(2);
  expect(game.texts(LADDER)).toContain('免费扫荡');
});

test('the open map shows a boss as soon as a new level has unlocked him', async () => {
  const game = await PlayedGame.as('veteran', player => setLevel(player, 35));
  await game.open('KnightTrialMainModule');
  // Finds the item anew at each call, so the second reading shows the state after the level
  // change.
  const isOpen = () => game.find<KnightTrialMainItemGui>(`${MAP}.m_item4`).m_unlock.selectedPage;
  const before = isOpen();
  // Changes the level on the server's side while the map stays open; the fourth boss needs level
  // 36.
  setLevel(game.player, 36);
  // Time for the new level to arrive, the request to go out and its answer to redraw the map.
  await game.run(0.5);
  expect([before, isOpen()]).toEqual(['false', 'true']);
});

test('stage rewards are taken one by one or all at once, and a skill shows its preview', async () => {
  const game = await PlayedGame.as('veteran', player => reachTier(player, BOSS_1, 20));
  await game.open(LADDER, { trialId: BOSS_1 });
  await game.tap(`${LADDER}.m_listSkill.0`);
  expect(game.data.PropSkillPreviewModule).toMatchObject({ skillId: 10101, level: 1, layer: 1 });
  await closeTop(game);
  await game.tap(`${LADDER}.m_stageReward`);
  // Row 1 is the second stage, tier 10, after which tier 15 is the next on offer.
  await game.tap('KnightTrialPeriodRewModule.m_listItem.1.m_btnGet');
  await closeTop(game);
  expect(KnightTrialLogic.instance.getKnightTrialStageReward(BOSS_1)?.ChallengeNumber).toBe(15);
  // Takes the stages that remain, and with nothing left to claim the reward button disappears.
  await game.tap('一键领取');
  expect(KnightTrialLogic.instance.getBossInfo(BOSS_1)?.stagePicked).toEqual([5, 10, 15, 20]);
  expect(game.find(`${LADDER}.m_stageReward`).visible).toBe(false);
});

test('the server refuses what the trials do not allow', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other', 'veteran');
  // Returns a function instead of asking at once, so that expect can call it and catch the
  // refusal.
  const fight = (challengeId: number) => () => other.ask(PacketID.WS_MSG_KNIGHTTRIAL_FIGHT, { challengeId });
  const sweep = (challengeId: number) => () => other.ask(PacketID.WS_MSG_KNIGHTTRIAL_MOPUP, { challengeId });
  expect(fight(7)).toThrow('没有这场');
  expect(sweep(BOSS_5)).toThrow('先打过');
  // Five is the whole day's allowance, two free sweeps and three bought ones.
  trialOf(other.player, BOSS_2).sweepNum = 5;
  expect(sweep(BOSS_2)).toThrow('用完了');
  for (const num of [5, 6, 10, -1])
    expect(() => other.ask(PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD, { challengeId: BOSS_2, num })).toThrow('没有可领');
  setLevel(other.player, 34);
  expect(fight(BOSS_5)).toThrow('不肯见');
  // The player is still at level 34, so after tier 10 the refusal comes from the level of tier 11.
  // With tier 20 passed there is no further tier to fight.
  reachTier(other.player, BOSS_1, 10);
  expect(fight(BOSS_1)).toThrow('还没有开放');
  reachTier(other.player, BOSS_1, 20);
  expect(fight(BOSS_1)).toThrow('到顶');
});
