import { expect, test } from 'vitest';
import { heroesOf } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { practice } from '#server/features/practice';
import { mtime } from '#src/framework';
import { PacketID } from '#src/game/net/PacketID';
import type { UniqueMainUIGui } from '#src/gen/gui/Unique';
import { PlayedGame } from '#test/playedGame';
import { tapPlace, tapThrough } from '#test/story';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';

const ROOM = 'UniqueMainModule';
const CHOICE = 'UniqueMaterialModule';
const AUXILIARY = 'UniqueViceMaterialModule';
const GARDEN = { mapId: 11, buildId: 1102 };
const [MANUAL, STONE, PILLOW, BAMBOO] = [3110001, 3111001, 3063001, 3063002];

const view = (game: PlayedGame) => game.find<UniqueMainUIGui>(ROOM);
const state = (game: PlayedGame) => view(game).m_UIStatus.selectedPage;
const emptyRooms = (player: Player) => void (practice.of(player).rooms = {});

async function enter(game: PlayedGame): Promise<void> {
  await game.open('WorldBuildModule', { mapId: GARDEN.mapId });
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item');
  await game.tap('UniqueEntranceModule.m_goBtn');
}

test('a comprehension is put together, sped up, finished for free and claimed', async () => {
  const game = await PlayedGame.as('veteran', emptyRooms);
  const stock = () => [MANUAL, STONE, BAMBOO, PILLOW].map(id => game.player.count(id));
  const before = stock();
  await enter(game);
  await game.tap(`${ROOM}.m_knightItem`);
  expect(game.toasts).toContain('先挑一本主材');
  for (const target of ['m_materiItem', `${CHOICE}.m_materiallist.1`, 'm_knightItem', `${CHOICE}.m_knightlist.0`])
    await game.tap(target.includes('.') ? target : `${ROOM}.${target}`);

  const steadiness = () => Number(view(game).m_label1.text);
  const plain = steadiness();
  for (const close of ['m_cancelBtn', 'm_defineBtn']) {
    expect(steadiness()).toBe(plain);
    await game.tap(`${ROOM}.m_viceMateriaItem`);
    for (let i = 0; i < 5; i++) await game.tap(`${AUXILIARY}.m_mlist.0.m_item`);
    expect(steadiness(), 'four units at most').toBe(plain + 20);
    await game.tap(`${AUXILIARY}.${close}`);
  }
  await game.tap('开始参悟');
  expect(state(game)).toBe('understandIng');
  const room = practice.of(game.player).rooms[GARDEN.buildId]!;
  expect(view(game).m_replayerView.m_mianSkillItem.m_contentLabel.text).toMatch(
    `${Math.floor(room.rate / 1000) * 10}% `,
  );
  expect(game.texts('WorldBuildModule.m_buildLayer.1')).toContain('参悟中');

  await game.tap('加速');
  for (const target of ['m_mlist.1', 'm_uerdBtn', 'm_mlist.0', 'm_uerdBtn', 'm_uerdBtn', 'm_uerdBtn'])
    await game.tap(`UniqueUseItemModule.${target}`);
  expect(game.texts('UniqueUseItemModule')).toContain('00小时14分钟');
  await game.tap('UniqueUseItemModule.m_uerdBtn');
  await game.tap('AlertModule.m_btnNo');
  await tapPlace(game, { x: 375, y: 20 });

  // The room reaches its last minutes while the screen stays open.
  await game.skip(11 * 60);
  await game.run(1.5);
  expect(state(game)).toBe('understandFree');
  // The client's clock lags behind the server's.
  mtime.setServerTimeStamp(game.server.clock.now() - 900);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect([state(game), UniqueLogic.instance.hasPracticeOver()]).toEqual(['understandComp', true]);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect(game.screens).toContain('PropModule');
  await tapThrough(game);
  expect([state(game), UniqueLogic.instance.hasPracticeOver()]).toEqual(['notUnderstand', false]);
  expect(stock().map((num, i) => before[i]! - num)).toEqual([1, 4, 1, 3]);

  await game.tap('照上回');
  expect(steadiness()).toBe(plain + 20);
});

test.each(['online', 'away'])('a comprehension that ends while the player is %s lights its dot and pays', async how => {
  const game = await PlayedGame.as('veteran', player => void delete practice.of(player).rooms[1202]);
  const room = practice.of(game.player).rooms[GARDEN.buildId]!;
  const books = game.player.count(room.book);
  room.rate = 10_000;
  expect(UniqueLogic.instance.allRooms.ing).toEqual([GARDEN.buildId]);
  if (how === 'away') {
    room.endTime = game.server.clock.now() - 1;
    await game.reconnect();
  } else await game.skip(2 * 3600);
  await game.run(1);
  expect(UniqueLogic.instance.allRooms).toMatchObject({ ing: [], over: [GARDEN.buildId] });
  await enter(game);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect(game.player.count(room.book)).toBe(books + 1);
});

test('a hero who does not fit a new material leaves the slot', async () => {
  const game = await PlayedGame.as('veteran', emptyRooms);
  await enter(game);
  for (const target of [
    `${ROOM}.m_materiItem`,
    `${CHOICE}.m_materiallist.1`,
    `${ROOM}.m_knightItem`,
    `${CHOICE}.m_knightlist.0`,
  ])
    await game.tap(target);
  await game.tap(`${ROOM}.m_materiItem`);
  await game.tap(`${CHOICE}.m_materiallist.0`);
  await game.tap('开始参悟');
  expect([view(game).m_knightItem.m_UIStatus.selectedPage, game.toasts.at(-1)]).toEqual(['notTip', '再请一位侠客']);
});

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  const player = game.server.createPlayer('other', 'veteran');
  const other = await game.join('other');
  const start = { mapId: 4, buildId: 402, materialId: MANUAL, roleUId: heroesOf(player)[0]!.roleUId };
  const { WS_MSG_UNIQUE_COMPREHAND: START, WS_MSG_UNIQUE_REDUCETIME: HURRY, WS_MSG_UNIQUE_GETREWARD: CLAIM } = PacketID;
  const busy = practice.of(player).rooms[GARDEN.buildId]!.roleUId;
  expect(() => other.ask(START, { ...start, ...GARDEN })).toThrow('已经有人');
  expect(() => other.ask(START, { ...start, roleUId: busy })).toThrow('别处');
  expect(() => other.ask(START, { ...start, itemList: [{ itemId: STONE, num: 5 }] })).toThrow('放多了');
  expect(() => other.ask(HURRY, { ...GARDEN, itemId: 0, num: 0 })).toThrow('还早');
  expect(() => other.ask(HURRY, { ...GARDEN, itemId: STONE, num: 1 })).toThrow('催不动');
  expect(() => other.ask(CLAIM, GARDEN)).toThrow('还没想通');
});
