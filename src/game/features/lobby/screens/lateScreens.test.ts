/*
 * Taps lobby buttons while the server answers late or refuses, and checks which screens end up
 * open. The first table may also open the bag before the answers arrive, then asks for the maze
 * list again and compares the screens apart from the town. The second table requests a greeting
 * straight after the tap and dismisses the tapped screen ahead of it.
 */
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
  // The refusal is lifted before the second request, so that one gets through. The empty `opens`
  // of this row shows that a refused tap is not made up for later.
  if (refuses) trouble.refused.set(PacketID.WS_MSG_WORLD_MAZE_LIST, '不行');
  await game.tap(button, 0.1);
  if (leaves) mmodule.showGuiModule(BagMainModule);
  // Runs one second longer than the delay, 3.5 seconds for a `late` of 2.5, so that the answer is
  // in.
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
