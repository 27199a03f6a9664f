import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { PacketID } from '#src/game/net/PacketID';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';

const TOWER = 'MainSceneModule.m_bg.m_layer3.m_btnSwordTomb';
const TASKS = 'MainSceneModule.m_btnTask';
const { BagMainModule, TaskMainModule, TowerMainModule } = ModuleName;

test.each([
  { what: 'the tower', button: TOWER, late: 0.3, opens: [TowerMainModule] },
  { what: 'the tasks', button: TASKS, late: 2.5, opens: [TaskMainModule] },
  { what: 'the tower, left for the bag,', button: TOWER, late: 2.5, leaves: true, opens: [BagMainModule] },
  { what: 'the tasks, left for the bag,', button: TASKS, late: 2.5, leaves: true, opens: [BagMainModule] },
  { what: 'the tasks, refused once,', button: TASKS, late: 0.3, refuses: true, opens: [] },
])('a tap on $what on a line $late s late opens $opens', async ({ button, late, opens, leaves, refuses }) => {
  const game = await PlayedGame.as('veteran');
  const { trouble } = game.server;
  trouble.late = late;
  if (refuses) trouble.refused.set(PacketID.WS_MSG_WORLD_MAZE_LIST, '不行');
  await game.tap(button, 0.1);
  if (leaves) mmodule.showGuiModule(BagMainModule);
  await game.run(late + 1);
  trouble.refused.clear();
  mworldMazeProto.mazeListReq(); // as every return to the town does
  await game.run(late + 1);
  expect(game.screens.filter(name => name !== ModuleName.MainSceneModule)).toEqual(opens);
});

test.each([
  { button: TASKS, late: 0.3, opens: TaskMainModule },
  { button: TOWER, late: 2.5, opens: TowerMainModule },
])(
  'a greeting that comes after the tap on its door waits for $opens ($late s late)',
  async ({ button, late, opens }) => {
    const game = await PlayedGame.as('veteran');
    game.server.trouble.late = late;
    await game.tap(button, 0);
    mpopupUtil.showPop(ModuleName.ActivityLoginModule);
    await game.dismiss(opens, ModuleName.ActivityLoginModule);
  },
);

test.each([
  { from: ModuleName.MailModule, button: 'm_listItem.0', opens: ModuleName.MailDetailModule },
  { from: ModuleName.WujiMainModule, button: 'm_btnRecord', opens: ModuleName.WujiRecordListModule },
  { from: ModuleName.JuntoHallModule, button: 'm_list.0', opens: ModuleName.JuntoGrabRedModule },
  { from: ModuleName.JuntoHallModule, button: 'm_list.1', opens: ModuleName.JuntoRedPacketModule },
])('$opens does not cover what the player has gone on to', async ({ from, button, opens }) => {
  const game = await PlayedGame.as('veteran');
  await game.open(from);
  game.server.trouble.late = 2.5;
  await game.tap(`${from}.${button}`, 0.1);
  mmodule.showGuiModule(BagMainModule);
  await game.run(3.5);
  expect(game.screens.at(-1)).toBe(BagMainModule);
  mmodule.hideModule(BagMainModule);
  await game.run(1);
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
  expect([...shows, ...hides].filter(text => texts.includes(text))).toEqual(shows);
});
