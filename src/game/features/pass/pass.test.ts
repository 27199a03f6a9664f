/*
 * Plays the battle pass through its screens and checks the resulting button states, ingots, toasts
 * and mail. The first test is one long story in which each step builds on the one before, from the
 * first claims to the change of season. The others cover an offer left open over that change, a
 * track fed by deeds, and the geometry of the progress line.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import { countDeed, PROGRESS } from '#server/core/progress';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { levelFills } from '#src/game/features/pass/screens/levelFills';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const DAY = 86_400;
const PASS = 'ActBPModule';
const [DAILY, MAZE, ARENA] = [1, 2, 3];
const [GRAY, GET, CONTINUE, ALL, GOT] = [0, 1, 2, 3, 4];

const pass = () => ActivityBattlePassLogic.instance;
const states = (type = DAILY) => pass().getCanGetCnt(type)[1].slice(0, 4);

/**
 * A target with a leading dot lies within the pass screen; others are passed on as they are.
 * Afterwards the screens above the pass are closed, so the pass must be open: without it the slice
 * would start at 0 and close everything.
 */
async function tap(game: PlayedGame, ...targets: string[]): Promise<void> {
  for (const target of targets) await game.tap(target.startsWith('.') ? PASS + target : target);
  for (const screen of game.screens.slice(game.screens.indexOf(PASS) + 1)) mmodule.hideModule(screen);
}

test('rows are claimed before and after the senior row is bought; score is bought at the end; a season ends', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = () => game.player.count(ITEM_ID.INGOT);
  await game.open(PASS);
  expect(states()).toEqual([CONTINUE, ALL, ALL, GRAY]);
  await tap(game, '.m_bpList0.1.m_btnGet');
  // One tap on an ALL button claimed both due levels. The count is 0 because CONTINUE is not due
  // without the senior row.
  expect([states(), pass().getCanGetCnt(DAILY)[0]]).toEqual([[CONTINUE, CONTINUE, CONTINUE, GRAY], 0]);

  // Tapped directly, since the helper would close the senior offer that this opens.
  await game.tap(`${PASS}.m_bpList0.0.m_btnGet`);
  expect(game.data.ActBPSeniorModule).toMatchObject({ normalList: expect.arrayContaining([[ITEM_ID.INGOT, 150]]) });
  await tap(game, '6元购买', '用卡');
  // Buying the senior row makes all three CONTINUE rows due, hence ALL.
  expect(states()).toEqual([ALL, ALL, ALL, GRAY]);
  const before = ingots();
  await tap(game, '.m_bpList0.2.m_btnGet');
  // Nothing is left to claim and it is too early to buy score, so this and the next tap should
  // yield the two toasts checked below and leave the ingots alone.
  mactivityProto.reqWarOrderPickReward(DAILY, 1);
  await tap(game, '.m_btnBuy');
  expect([states(), ingots() - before]).toEqual([[GOT, GOT, GOT, GRAY], 150]);
  await game.run(3);
  expect(game.toasts).toEqual(expect.arrayContaining(['没有可领的奖励', '本季最后3天才能买积分']));

  await game.skip(24 * DAY);
  await game.reconnect();
  await game.arrive();
  await game.open(PASS);
  await tap(game, '.m_btnDaliy', '.m_btnBuy', 'ActBPBuyModule.m_btnOk');
  // The bought score reaches the fourth level for 70 ingots. It is the only due row, so it shows
  // GET and not ALL.
  expect([states()[3], ingots() - before]).toEqual([GET, 150 - 70]);

  await game.skip(2 * DAY);
  // The new season starts without score and without the senior row.
  expect([states(), pass().hasUnlockSenior(DAILY)]).toEqual([[GRAY, GRAY, GRAY, GRAY], false]);
  await game.arrive();
  await game.open('MailModule');
  expect(MailLogic.instance.getMailListByMold(1).map(({ title }) => title)).toContain('战令换季');
});

test('the offer of the senior row promises nothing of the last season when a new one begins', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(PASS);
  await game.tap(`${PASS}.m_btnUnlockSenior`);
  const atOnce = () => game.find<UiList>('ActBPSeniorModule.m_listNormal').numItems;
  expect(atOnce()).toBeGreaterThan(0);
  await game.skip(27 * DAY);
  await game.run(1);
  expect([game.screens.includes('ActBPSeniorModule'), atOnce()]).toEqual([true, 0]);
});

test('deeds raise their track, and a track below its first level promises nothing at once', async () => {
  // A score of 80 is below the first level; the single deed that follows lifts the track over it.
  const game = await PlayedGame.as('veteran', player => setAmount(player, ITEM_ID.BP_ARENA, 80));
  countDeed(game.player, PROGRESS.ARENA_FIGHTS);
  await game.run(1);
  expect([states(ARENA)[0], pass().getSeniorRewardList(MAZE, false)]).toEqual([GET, []]);
});

// The upper piece starts midway between two levels: from 100 to 200 that is 150, so 175 fills half
// of it. The lower piece ends midway to the next, so 250 fills it.
test.each<[score: number, previous: number | undefined, next: number | undefined, fills: number[]]>([
  [149, 100, 300, [0, 0]],
  [175, 100, 300, [0.5, 0]],
  [250, 100, 300, [1, 1]],
  [199, undefined, 300, [0, 0]],
  [200, 100, undefined, [1, 1]],
])('the line around the level at 200, with the score %i', (score, previous, next, fills) => {
  expect(levelFills(score, 200, previous, next)).toEqual(fills);
});
