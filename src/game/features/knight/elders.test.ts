/*
 * Plays the power pass from the hero hub, where a linked hero takes his level from the elders and
 * drops back to his own when the link ends. Each test prepares a player on the server side, opens
 * the hub on a hero and taps its buttons by name. The checks read toasts, screens and the client's
 * hero records, so a gift made in mid-game needs a short run of the clock before the client is
 * asked about it.
 */
import { expect, test } from 'vitest';
import { character } from '#server/base/character';
import { grownHero, heroItem, setStage } from '#server/base/heroes';
import { muser } from '#src/game/player/UserData';
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import { hero, openHub, tapAway } from '#test/heroHub';
import { PlayedGame } from '#test/playedGame';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';

const [ZHAN, BELL, BEAN, MONK, WATCHMAN] = [1021304, 1020101, 1020102, 1020103, 1021201];
const HUB = 'KnightDetailModule';
const LEVEL_UP = `${HUB}.m_btnUpgrade`;

test('a linked hero follows the elders, and falls back to the level that was paid for', async () => {
  // Level 3 lies far below the elders, so the last check can tell the hero's own level from a
  // borrowed one.
  const game = await PlayedGame.as('veteran', player => void (grownHero(player, 1021303, 70).level = 3));
  const linked = hero(1021303);
  const lowest = KnightDetailLogic.instance.getPowerPassRoles().at(-1)!;
  await openHub(game, linked.roleId);
  await game.tap(`${HUB}.m_btnPowerPass`);
  await game.tap('确定');
  await game.shown('KnightPowerPassSuccModule');
  await tapAway(game, 'KnightPowerPassSuccModule');
  expect(linked.level).toBe(lowest.level);
  await game.tap(LEVEL_UP);
  expect(game.toasts).toContain('传功中，无法升级');

  await openHub(game, lowest.roleId);
  const before = linked.level;
  // The link follows the lowest elder: one level more for that elder is one more for the linked
  // hero, and the old info keeps the level from before.
  await game.tap(LEVEL_UP);
  expect(linked.level).toBe(before + 1);
  expect(muser.myData.getRoleOldInfoByRoleUId(linked.roleUId)!.level).toBe(before);
  await openHub(game, linked.roleId);
  await game.tap(`${HUB}.m_btnReset`);
  expect(game.toasts).toContain('传功中，先取消传功');
  await game.tap(`${HUB}.m_btnPowerPass`);
  // The second tap on the button merely asks. The link holds until the confirm tap, which brings
  // level 3 back.
  expect(linked.linkStatus).toBe(1);
  await game.tap('确定');
  expect(linked).toMatchObject({ level: 3, linkStatus: 0 });
});

test('the power pass is not offered without elders, and says when it would raise nothing', async () => {
  const game = await PlayedGame.as('newcomer', player => void (character.of(player).level = 30));
  const [PASS, OFFER] = [`${HUB}.m_btnPowerPass`, 'AlertPropCostModule'];
  await openHub(game, ZHAN);
  await game.tap(PASS);
  expect(game.screens).not.toContain(OFFER);
  game.player.give([BELL, BEAN, MONK, WATCHMAN, 1020201, 1020301, 1020401].map(heroItem));
  await game.run(1);
  const last = muser.myData.roleInfoList.find(one => !KnightDetailLogic.instance.checkKnightIsPowerPass(one.roleUId))!;
  await openHub(game, last.roleId);
  await game.tap(PASS);
  expect(game.texts(OFFER).join()).toContain('眼下等级不变');
});

test('a hero at the last level takes no power pass, and a reset of the stages leaves their page', async () => {
  const game = await PlayedGame.as('veteran', player => {
    for (const elder of [BELL, 1020201, 1020301, 1020401, 1020501, 1020601, 1020801]) grownHero(player, elder, 70);
    setStage(grownHero(player, MONK, 60), 52);
    setStage(grownHero(player, 1020303, 10), 40);
  });
  await openHub(game, MONK);
  await game.tap(`${HUB}.m_btnPowerPass`);
  expect(game.toasts).toContain('已满级');
  await game.open(HUB, { roleUId: hero(1020303).roleUId, showPage: 'stage' });
  // The check box comes before the confirm tap because it puts the stages into the reset.
  for (const target of [`${HUB}.m_btnReset`, 'KnightResetModule.m_checkBox', 'KnightResetModule.m_btnSure'])
    await game.tap(target);
  expect(game.find<KnightDetailUIGui>(HUB).m_roleState.selectedPage).toBe('knight');
});

test('a lesser hero whom the power pass has brought to his last level can go on to the next stage', async () => {
  const game = await PlayedGame.as('veteran', player => {
    grownHero(player, MONK, 5);
    player.give([{ itemId: 3020001, num: 10 }]);
  });
  // The pass lifts the monk from level 5 to his cap, and the ten items pay for the next stage. His
  // level then follows the raised cap to 40 without a tap on the level button.
  await openHub(game, MONK);
  for (const target of [`${HUB}.m_btnPowerPass`, '确定']) await game.tap(target);
  await tapAway(game, 'KnightPowerPassSuccModule');
  for (const target of [`${HUB}.m_btnStage`, `${HUB}.m_btnUpStage`, 'KnightUpLayerPreviewModule.m_btnUp'])
    await game.tap(target);
  expect(hero(MONK)).toMatchObject({ breakLv: 40, level: 40 });
});
