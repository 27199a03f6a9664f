/*
 * Plays through the turn of the day with screens left open and checks that they change by
 * themselves. The tests bring the game to the last minute of the day, open a screen, read it, let
 * the minute pass and read it again. The last test does the same for goods that gather while no
 * frame is drawn.
 */
import { expect, test } from 'vitest';
import { dayStart } from '#server/core/calendar';
import type { Player } from '#server/core/Player';
import { membership } from '#server/features/junto/records';
import { stars } from '#server/features/wuji';
import { type FViewModule, mmodule } from '#src/framework';
import { PlayedGame } from '#test/playedGame';

/**
 * Uses up the quick wins beforehand, so that the screen has something to refuse until tomorrow.
 */
const useUpQuickWins = (player: Player) => void (stars.of(player).fastNum = 5);

// Each row names a screen with the part to read, then what it shows before and after. A pattern
// such as `^(?!.*每周)` demands that the text is gone. `prepare` alters the player before the game
// starts, and `tap` opens a part of the screen first.
test.each<[path: string, yesterday: RegExp, today: RegExp, prepare?: ((player: Player) => void) | null, tap?: string]>([
  ['WujiQuickWinsModule', /明天再来/, /本回免费/, useUpQuickWins],
  ['TowerMainModule.m_subTower1', /每周二/, /^(?!.*每周)/],
  ['JuntoJuyiModule.m_richGoldNum', /18600/, /18200/],
  ['JuntoDonateModule.m_topItem', /18600/, /18200/],
  ['PeakMainModule.m_disTimeLab', /^(?!离开打)/, /^离开打/],
  ['ActivityDailyRechargeModule.m_itemList', /10000/, /8000/],
  ['ActivityGreatWayModule.m_listlabel2', /3/, /4/],
  ['ActivityBannerModule.m_actList.1.m_time', /9天/, /8天/, null, 'm_btnOpen'],
  ['ActivitySpecialMallModule.m_uptime', /^收摊/, /^收摊/, null, 'm_typeList.1'],
  ['SwordTaskModule.m_list', /1\/1/, /^(?!.*1\/1)/],
  ['JuntoInviteModule.m_richInviteNum', /7/, /0/, player => void (membership.of(player).inviteTimes = 7)],
])('%s stands open while the day turns, and tells the new one', async (path, yesterday, today, prepare, tap) => {
  const game = await PlayedGame.as('veteran', prepare ?? undefined);
  const now = game.server.clock.now();
  // Goes to 60 seconds before the next day begins, so the later skip of 60 lands on the turn
  // itself.
  await game.skip((dayStart(now, 1) - now) / 1000 - 60);
  const screen = path.split('.')[0]!;
  await game.open(screen);
  if (tap) await game.tap(`${screen}.${tap}`);
  // Read before the turn too; otherwise a screen that had shown the new text all along would pass.
  expect(game.texts(path).join()).toMatch(yesterday);
  game.server.trouble.late = 2.5;
  await game.skip(60);
  // Six seconds leave room for answers held back by the 2.5 set above.
  await game.run(6);
  expect(game.texts(path).join()).toMatch(today);
});

test('events that end with the day leave the open list', async () => {
  // Stops a minute short of the twelfth day start from now, when some events have less than a
  // minute left.
  const toLastMinute = ({ game: { clock } }: Player) =>
    clock.forward((dayStart(clock.now(), 12) - clock.now()) / 1000 - 60);
  const game = await PlayedGame.as('veteran', toLastMinute);
  await game.open('ActivityBannerModule');
  await game.tap('ActivityBannerModule.m_btnOpen');
  const times = () => game.texts('ActivityBannerModule.m_actList').join();
  expect(times()).toMatch(/00:00:\d\d/);
  game.server.trouble.late = 2.5;
  await game.skip(60);
  await game.run(6);
  expect(times()).not.toMatch(/00:00:/);
  expect(times()).toContain('17天');
});

test('the dialog that sells duel tickets closes with the day whose price it tells', async () => {
  const game = await PlayedGame.as('veteran');
  const now = game.server.clock.now();
  await game.skip((dayStart(now, 1) - now) / 1000 - 60);
  await game.open('CombatMainModule');
  await game.tap('CombatMainModule.m_btnPlus');
  expect(game.screens).toContain('BagDetailModule');
  // The dialog is open when the minute runs out, and nobody taps to close it.
  await game.skip(60);
  await game.run(1);
  expect(game.screens).not.toContain('BagDetailModule');
});

test.each([
  ['TraveRewardModule', {}],
  ['WorldBuildEarnModule', { mapId: 1 }],
])('%s tells what has come in while no frame was drawn', async (screen, data) => {
  const game = await PlayedGame.as('veteran');
  await game.open<FViewModule, string>(screen, data);
  // Keeps plain amounts such as "12" or "3万" and drops names and other labels.
  const amounts = () => game.texts(`${screen}.m_list`).filter(text => /^\d+万?$/.test(text));
  const before = amounts();
  await game.skip(1800);
  await game.run(2);
  const now = amounts();
  expect(now).not.toEqual(before);
  mmodule.hideModule(screen);
  await game.run(1);
  await game.open<FViewModule, string>(screen, data);
  // Opening the screen afresh must give the same amounts as the one that stayed open, so the open
  // one had really caught up.
  expect(amounts()).toEqual(now);
});
