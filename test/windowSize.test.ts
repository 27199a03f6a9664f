import { afterEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { PlayedGame } from '#test/playedGame';

const [LOW, HIGH] = [1334, 1624];
const resize = (height: number) => engine.screen.resize(engine.screen.design.width, height);
afterEach(() => resize(LOW));

test.each<[string, string, Record<string, unknown> | string[]]>([
  ['UserLvUpgradeModule', 'm_aniNode', {}],
  ['TreasureMapMergeModule', '12', { toItemId: ITEM_ID.HIGH_TREASURE_MAP }],
  ['KnightTrialChallengeModule', 'm_listLayer', { trialId: mknightTrialConst.TRIAL_ID.BOSS_1 }],
  ['WorldBuildModule', 'm_buildLayer.0', { mapId: 1 }],
  ['BoxGameModule', '5', {}],
  ['BattleModule', 'm_center.m_e_card4_1', ['WujiMainModule', '挑战']],
])('%s moves with the window, now and when it opens again', async (screen, member, way) => {
  const game = await PlayedGame.as('veteran');
  const open = async () => {
    if (!Array.isArray(way)) return void (await game.open(screen, way));
    for (const step of way) await (step.endsWith('Module') ? game.open(step) : game.tap(step));
    await game.shown(screen);
  };
  const top = async () => {
    await game.run(2);
    return Math.round(game.find(`${screen}.${member}`).localToGlobal(0, 0).y);
  };
  await open();
  const before = await top();
  resize(HIGH);
  const after = await top();
  mmodule.hideModule(screen);
  await game.run(1);
  await open();
  expect([after, await top()]).toEqual([0, 0].map(() => before + (HIGH - LOW) / 2));
});
