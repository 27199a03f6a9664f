/*
 * Plays the preset formations through the interface, with taps and typed text on a game begun
 * afresh as the newcomer in each test. The tests check that the list follows a level gained
 * elsewhere, that a lock opens while its screen is showing, and that a saved team and name outlast
 * a reconnect. Expected values are mostly read from the live hero, so they hold when the balance
 * tables change.
 */
import { expect, test } from 'vitest';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mmarqueeProto } from '#src/game/shell/toasts/MarqueeProto';
import { hero, openHub } from '#test/heroHub';
import { PlayedGame } from '#test/playedGame';
import { KnightFormationLogic } from '#src/game/features/knight/KnightFormationLogic';

const ZHAN = 1021304;
const HUB = 'KnightDetailModule';
const LEVEL_UP = `${HUB}.m_btnUpgrade`;

test('the preset list shows the levels that heroes gained in the hub', async () => {
  const game = await PlayedGame.as('newcomer');
  game.player.give([ITEM_ID.SILVER, 3010007].map(itemId => ({ itemId, num: 100_000 })));
  await game.open('KnightModule', { showPage: 'FORMATION' });
  // The preset must hold a hero before the hub opens, or the list would have no level to show.
  for (const target of ['KnightFormationModule.m_list.0', '一键上阵', '保存']) await game.tap(target);
  await openHub(game, ZHAN);
  await game.tap(LEVEL_UP);
  const { level } = hero(ZHAN);
  await game.dismiss(HUB);
  // Without this check, a tap that did nothing would still pass, because the list would match the
  // old level.
  expect(level).toBeGreaterThan(1);
  expect(game.texts('KnightFormationModule.m_list.0')).toContain(`${level}级`);
});

test('a new level opens its preset on the screen that shows it', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('KnightModule', { showPage: 'FORMATION' });
  const isLocked = () => game.texts('KnightFormationModule.m_list.1').join().includes('解锁');
  const before = isLocked();
  game.player.give([{ itemId: ITEM_ID.POPULARITY, num: 300_000 }]);
  mmarqueeProto.getRollListReq(); // the server tells of open functions after a request
  await game.run(1);
  // Both readings are compared, so a preset that was open from the start fails the test too.
  expect([before, isLocked()]).toEqual([true, false]);
});

test('a preset is filled, named and still there after a reconnect', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('KnightModule', { showPage: 'FORMATION' });
  await game.tap('KnightFormationModule.m_list.1');
  expect(game.screens).not.toContain('KnightFSRoleModule'); // locked
  await game.tap('KnightFormationModule.m_list.0');
  await game.tap('一键上阵');
  // The saved team holds this one hero, so the team's fight power must equal his own.
  expect(game.numberOn('KnightFSRoleModule.m_fightPower')).toBe(hero(ZHAN).fight);
  await game.tap('保存');
  await game.tap('KnightFormationModule.m_list.0.m_iconInfo');
  // A blank, seven characters, then six. The refusal awaited below is for the seven, and the six
  // must be the name that is kept.
  for (const name of [' ', '一二三四五六七', '一二三四五六']) {
    game.type('KnightFEditNameModule.m_imputName', name);
    await game.tap('确定');
  }
  await game.until('the refusal, after the toasts before', () => game.toasts.includes('编队名称过长！'), 4);
  await game.reconnect();
  // Formation id 1 belongs to the row with index 0.
  expect(KnightFormationLogic.instance.getBattleFormationByFid(1)).toMatchObject({
    name: '一二三四五六',
    posMap: [{ pos: 1, roleUId: hero(ZHAN).roleUId }],
  });
});
