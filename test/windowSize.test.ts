/*
 * Resizes the window between a low and a high format while screens are open and checks where their
 * parts end up. Positions are compared with those measured before the resize, both on the open
 * screen and after reopening it or playing on. Separate tests cover a running fight, the chat's
 * scroll position and a sign in the town.
 */
import { afterEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';
import type { UiList } from '#src/uikit';

const [LOW, HIGH] = [1334, 1624];
const resize = (height: number) => engine.screen.resize(engine.screen.design.width, height);
// The engine's screen outlives a test, so a height left at HIGH would shift the starting point of
// the next one.
afterEach(() => resize(LOW));

// The third column is the way to the screen: an object is the data to open it with, an array lists
// steps, where names ending in "Module" are opened and others tapped.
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
  // Centred content moves by half of the added height: (1624 - 1334) / 2 = 145, so both
  // measurements must be 145 below the first.
  expect([after, await top()]).toEqual([0, 0].map(() => before + (HIGH - LOW) / 2));
});

test('in a running fight the cards and the title move with the window, and what follows brings them back there', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('WujiMainModule');
  await game.tap('挑战');
  await game.shown('BattleModule');
  await game.tap('一键上阵');
  resize(HIGH);
  await game.tap('开战');
  await game.shown('GuideMainModule'); // the pointer at the speed, which any tap closes
  await game.run(1);
  tapAt({ x: 375, y: 300 });
  await game.run(1);
  const title = () => game.find('BattleModule.m_groupRound').y;
  /** Cards jump and shake, but are at their place most of the time. */
  const rows = async () => {
    // Counts how often each pair of heights occurs in 60 samples over 3 seconds. The most frequent
    // pair is the resting place, since positions in mid-jump vary.
    const seen = new Map<string, number>();
    for (let i = 0; i < 60; i++) {
      await game.run(0.05);
      const at = ['m_e_card1_4', 'm_m_card1_4']
        .map(card => Math.round(game.find(`BattleModule.m_center.${card}`).y))
        .join();
      seen.set(at, (seen.get(at) ?? 0) + 1);
    }
    return [...seen]
      .sort((a, b) => b[1] - a[1])[0]![0]
      .split(',')
      .map(Number);
  };
  const before = await rows();
  expect(title()).toBe(40);
  resize(LOW);
  await game.run(1);
  expect([await rows(), title()]).toEqual([before.map(y => y - (HIGH - LOW) / 2), 4]);
});

test('who follows the chat still sees its last line in a lower window', async () => {
  resize(HIGH);
  const game = await PlayedGame.as('veteran');
  await game.open('ChatFullUIModule');
  const list = game.find<UiList>('ChatFullUIModule.m_localListMsg');
  const { scrollPane } = list;
  // Makes sure that the chat is longer than the list will be in the low window; otherwise its last
  // line would show without any scrolling.
  expect(scrollPane.contentHeight).toBeGreaterThan(list.height - (HIGH - LOW));
  resize(LOW);
  await game.run(1);
  // The list's height is read anew here, so the sum is the lower edge of what is visible after the
  // resize.
  expect(scrollPane.posY + list.height).toBeGreaterThanOrEqual(scrollPane.contentHeight);
});

test('a sign in the town steps aside only while an entrance lies over it in this window', async () => {
  const game = await PlayedGame.as('veteran');
  const sign = game.find('MainSceneModule.m_bg.m_layer2.m_btnRank');
  const low = sign.x;
  resize(HIGH);
  expect(sign.x).toBeGreaterThan(low);
  resize(LOW);
  expect(sign.x).toBe(low);
});
