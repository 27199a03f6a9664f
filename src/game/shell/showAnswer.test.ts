/*
 * Plays taps and openings against a server that answers 2.5 seconds late, and checks what the
 * player then sees. In the first two tables the player may go on to the bag before the answer is
 * in, and the late result must not cover it. The third reads a screen's texts while its answer is
 * still out.
 */
import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PlayedGame } from '#test/playedGame';

const { BagMainModule } = ModuleName;

test.each([
  { from: ModuleName.MailModule, button: 'm_listItem.0', opens: ModuleName.MailDetailModule },
  { from: ModuleName.WujiMainModule, button: 'm_btnRecord', opens: ModuleName.WujiRecordListModule },
  { from: ModuleName.JuntoHallModule, button: 'm_list.0', opens: ModuleName.JuntoGrabRedModule },
  { from: ModuleName.JuntoHallModule, button: 'm_list.1', opens: ModuleName.JuntoRedPacketModule },
])('$opens does not cover what the player has gone on to', async ({ from, button, opens }) => {
  const game = await PlayedGame.as('veteran');
  await game.open(from);
  game.server.trouble.late = 2.5;
  // The short wait leaves the answer outstanding, so the bag opens between the request and its
  // reply.
  await game.tap(`${from}.${button}`, 0.1);
  mmodule.showGuiModule(BagMainModule);
  await game.run(3.5);
  expect(game.screens.at(-1)).toBe(BagMainModule);
  mmodule.hideModule(BagMainModule);
  await game.run(1);
  // Tapped again with time enough for the answer. Without this half, the check above would also
  // pass for a button that opens nothing at all.
  await game.tap(`${from}.${button}`, 3.5);
  expect(game.screens.at(-1)).toBe(opens);
});

test.each([
  { leaves: true, top: BagMainModule },
  { leaves: false, top: ModuleName.JuntoBuildUpSuccessModule },
])('the success of a late deed shows only where it was done (the player leaves: $leaves)', async ({ leaves, top }) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.JuntoBuildUpModule);
  game.server.trouble.late = 2.5;
  await game.tap('JuntoBuildUpModule.m_btnUpLevel', 0.1);
  if (leaves) mmodule.showGuiModule(BagMainModule);
  await game.run(3.5);
  // A toast may lie above the screens, so toasts are left out before the topmost one is compared.
  expect(game.screens.filter(name => name !== ModuleName.ToastModule).at(-1)).toBe(top);
});

test.each([
  { screen: 'WorldBuildModule', data: { mapId: 1 }, shows: ['半山客栈', '听钟寺'], hides: ['0%'] },
  { screen: 'WorldBossMainModule', data: { activityId: 101 }, shows: ['08:29:5'], hides: ['踢馆0/3'] },
  { screen: 'PeakMainModule', shows: ['每晚九点半开打'], hides: ['回看赛况'] },
  { screen: 'WorldEventModule', hides: ['暂无事记'] },
  { screen: 'CombatRecordModule', hides: ['暂无数据'] },
  { screen: 'JuntoReqListModule', hides: ['门口没人', '0/100'] },
  { screen: 'CloudSpaceMainModule', hides: ['X0'] },
  { screen: 'TreasurePavilionModule', hides: ['(0/'] },
])('$screen shows what needs no answer, and claims nothing before it', async ({ screen, data, shows = [], hides }) => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  await game.open(screen, data as never);
  const texts = game.texts(screen).join('|');
  // The found texts come in the order shows, then hides. Equality with shows therefore asks for
  // each text of shows and for none of hides: one found in hides makes the list longer and fails.
  expect([...shows, ...hides].filter(text => texts.includes(text))).toEqual(shows);
});
