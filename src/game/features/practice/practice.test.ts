/*
 * Plays the practice rooms from the player's side: a test prepares a saved player, taps through
 * the real screens against the local server, then compares pages, texts, toasts and stock. Server
 * state is reached directly through practice.of, mostly to set up a room or to move its end. Time
 * passes by skip and run, and after a change the client needs a moment of run before its countdown
 * shows the new state. Several tests delay the server's answers to check what the room shows in
 * between.
 */
import { expect, test } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { ADEPT, findHero, heroesOf } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { practice } from '#server/features/practice';
import { world } from '#server/features/world/places';
import { mtime } from '#src/framework';
import { PacketID } from '#src/game/net/PacketID';
import type { UniqueMainUIGui } from '#src/gen/gui/Unique';
import type { BuildPracticeItemGui } from '#src/gen/gui/World';
import type { UiComponent, UiList } from '#src/uikit';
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
/**
 * Runs while the player is being prepared, so the game starts with no room at work and no last
 * combination to bring back.
 */
const emptyRooms = (player: Player) => void (practice.of(player).rooms = {});

async function enter(game: PlayedGame): Promise<void> {
  await game.open('WorldBuildModule', { mapId: GARDEN.mapId });
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item');
  // The unlock condition is drawn for a locked room, so its absence shows that this door will let
  // the player in.
  expect(game.texts('UniqueEntranceModule').join()).not.toContain('解锁');
  await game.tap('UniqueEntranceModule.m_goBtn');
}

test('a comprehension is put together, sped up, finished for free and claimed', async () => {
  const game = await PlayedGame.as('veteran', emptyRooms);
  const stock = () => [MANUAL, STONE, BAMBOO, PILLOW].map(id => game.player.count(id));
  const before = stock();
  await enter(game);
  await game.tap(`${ROOM}.m_knightItem`);
  // The hero list is filtered by the material's series and layer, so without a material the tap
  // ends in a toast and opens nothing.
  expect(game.toasts).toContain('先挑一本主材');
  for (const target of ['m_materiItem', `${CHOICE}.m_materiallist.1`, 'm_knightItem', `${CHOICE}.m_knightlist.0`])
    await game.tap(target.includes('.') ? target : `${ROOM}.${target}`);

  const steadiness = () => Number(view(game).m_label1.text);
  const plain = steadiness();
  // The first pass cancels and the second confirms. The check at the head of the second pass
  // proves that cancelling put the old sum back.
  for (const close of ['m_cancelBtn', 'm_defineBtn']) {
    expect(steadiness()).toBe(plain);
    await game.tap(`${ROOM}.m_viceMateriaItem`);
    // Five taps are made but the material takes four units. Each stone adds 5, so the label may
    // rise by 20 and not by 25.
    for (let i = 0; i < 5; i++) await game.tap(`${AUXILIARY}.m_mlist.0.m_item`);
    expect(steadiness(), 'four units at most').toBe(plain + 20);
    await game.tap(`${AUXILIARY}.${close}`);
  }
  await game.tap('开始参悟');
  expect(state(game)).toBe('understandIng');
  const room = practice.of(game.player).rooms[GARDEN.buildId]!;
  // The rate is in ten-thousandths and the text rounds down to whole tens: 6500 / 1000 is 6 after
  // floor, which reads 60%.
  expect(view(game).m_replayerView.m_mianSkillItem.m_contentLabel.text).toMatch(
    `${Math.floor(room.rate / 1000) * 10}% `,
  );
  expect(game.texts('WorldBuildModule.m_buildLayer.1')).toContain('参悟中');

  await game.tap('加速');
  // Picks the second item and uses it once, then the first and uses it three times. The stock
  // compared at the end expects exactly these: one BAMBOO, three PILLOW.
  for (const target of ['m_mlist.1', 'm_uerdBtn', 'm_mlist.0', 'm_uerdBtn', 'm_uerdBtn', 'm_uerdBtn'])
    await game.tap(`UniqueUseItemModule.${target}`);
  expect(game.texts('UniqueUseItemModule')).toContain('00小时14分钟');
  await game.tap('UniqueUseItemModule.m_uerdBtn');
  // Declining the alert means this further use spends nothing, which the same stock check would
  // reveal.
  await game.tap('AlertModule.m_btnNo');
  await tapPlace(game, { x: 375, y: 20 });

  // The room reaches its last minutes while the screen stays open.
  await game.skip(11 * 60);
  // Between 14 and 15 minutes were left and 11 have gone, so under four remain. The extra run
  // gives the countdown a tick to switch the page.
  await game.run(1.5);
  expect(state(game)).toBe('understandFree');
  // The client's clock lags behind the server's.
  mtime.setServerTimeStamp(game.server.clock.now() - 900);
  // The first tap finishes the comprehension for free and the second claims it. With the client's
  // clock 900 ms behind, the page still has to reach the completed state after the first.
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect([state(game), UniqueLogic.instance.hasPracticeOver()]).toEqual(['understandComp', true]);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect(game.screens).toContain('PropModule');
  await tapThrough(game);
  expect([state(game), UniqueLogic.instance.hasPracticeOver()]).toEqual(['notUnderstand', false]);
  // The order is that of stock: one manual, four stones, one BAMBOO, three PILLOW. The stones of
  // the cancelled pass are not among them.
  expect(stock().map((num, i) => before[i]! - num)).toEqual([1, 4, 1, 3]);

  await game.tap('照上回');
  // The same sum as before proves that the material, the hero and all four stones are back in
  // their slots.
  expect(steadiness()).toBe(plain + 20);
});

test.each(['online', 'away'])('a comprehension that ends while the player is %s lights its dot and pays', async how => {
  // The other room is removed so that the lists of working and finished rooms can be compared with
  // the garden alone.
  const game = await PlayedGame.as('veteran', player => void delete practice.of(player).rooms[1202]);
  const room = practice.of(game.player).rooms[GARDEN.buildId]!;
  const books = game.player.count(room.book);
  // 10,000 ten-thousandths is 100%, so the book count below has to rise by exactly one and no
  // chance is involved.
  room.rate = 10_000;
  expect(UniqueLogic.instance.allRooms.ing).toEqual([GARDEN.buildId]);
  if (how === 'away') {
    // The end is moved just into the past before reconnecting, so the client learns of a finished
    // room at login and not from its own countdown.
    room.endTime = game.server.clock.now() - 1;
    await game.reconnect();
  } else await game.skip(2 * 3600);
  await game.run(1);
  expect(UniqueLogic.instance.allRooms).toMatchObject({ ing: [], over: [GARDEN.buildId] });
  await enter(game);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect(game.player.count(room.book)).toBe(books + 1);
});

test('a room at work offers no slot that was left empty', async () => {
  const game = await PlayedGame.as('veteran', emptyRooms);
  await enter(game);
  const isOffered = () => view(game).m_viceMateriaItem.visible;
  for (const target of [`${ROOM}.m_materiItem`, `${CHOICE}.m_materiallist.1`]) await game.tap(target);
  for (const target of [`${ROOM}.m_knightItem`, `${CHOICE}.m_knightlist.0`]) await game.tap(target);
  // The slot is empty but the room is too, so units can still be added. Once the work starts an
  // empty slot has no use and is hidden.
  expect(isOffered()).toBe(true);
  await game.tap('开始参悟');
  expect([state(game), isOffered()]).toEqual(['understandIng', false]);
  await game.skip(24 * 3600);
  await game.tap(`${ROOM}.m_understandComBtn`);
  expect([state(game), isOffered()]).toEqual(['notUnderstand', true]);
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
  // The hero was chosen for the material before. The new one asks for something he does not meet,
  // so select takes him out and the start is refused for want of a hero.
  await game.tap(`${CHOICE}.m_materiallist.0`);
  await game.tap('开始参悟');
  expect([view(game).m_knightItem.m_UIStatus.selectedPage, game.toasts.at(-1)]).toEqual(['notTip', '再请一位侠客']);
});

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  const player = game.server.createPlayer('other', 'veteran');
  const other = await game.join('other');
  // A request that would be accepted as it stands. Each start below spoils one thing: the room,
  // the hero or the number of units.
  const start = { mapId: 4, buildId: 402, materialId: MANUAL, roleUId: heroesOf(player)[0]!.roleUId };
  const { WS_MSG_UNIQUE_COMPREHAND: START, WS_MSG_UNIQUE_REDUCETIME: HURRY, WS_MSG_UNIQUE_GETREWARD: CLAIM } = PacketID;
  const busy = practice.of(player).rooms[GARDEN.buildId]!.roleUId;
  // GARDEN is spread last, so its mapId and buildId replace those of start and the request names
  // the occupied room.
  expect(() => other.ask(START, { ...start, ...GARDEN })).toThrow('已经有人');
  expect(() => other.ask(START, { ...start, roleUId: busy })).toThrow('别处');
  expect(() => other.ask(START, { ...start, itemList: [{ itemId: STONE, num: 5 }] })).toThrow('放多了');
  // Item 0 with number 0 asks for the free finish, which is refused while too much time is left.
  expect(() => other.ask(HURRY, { ...GARDEN, itemId: 0, num: 0 })).toThrow('还早');
  expect(() => other.ask(HURRY, { ...GARDEN, itemId: STONE, num: 1 })).toThrow('催不动');
  expect(() => other.ask(CLAIM, GARDEN)).toThrow('还没想通');
});

test('on a slow line an occupied room shows who sits there, and a claimed hero is free for any room', async () => {
  const game = await PlayedGame.as('veteran');
  const room = practice.of(game.player).rooms[GARDEN.buildId]!;
  await game.open('WorldBuildModule', { mapId: GARDEN.mapId });
  game.server.trouble.late = 2.5;
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item');
  await game.tap('UniqueEntranceModule.m_goBtn');
  // The end time is known before the record. The room therefore counts as at work at once, while
  // the slots stay hidden so that the prompt of an empty slot can't mislead.
  expect([state(game), game.texts(ROOM).includes('挑一本旧谱，它定下能悟出什么')]).toEqual(['understandIng', false]);
  await game.run(3);
  expect([view(game).m_materiItem.touchable, game.texts(ROOM).includes('无名残谱')]).toEqual([false, true]);
  game.server.trouble.late = 0;

  // Zero for both arguments asks for no series and no layer, so a hero missing from the list is
  // missing because he is at work.
  const isOffered = () => UniqueLogic.instance.getKnightData(0, 0).some(({ hero }) => hero.roleUId === room.roleUId);
  expect(isOffered()).toBe(false);
  await game.skip(2 * 3600);
  await game.run(1);
  await game.tap(`${ROOM}.m_understandComBtn`);
  await tapThrough(game);
  expect(isOffered()).toBe(true);
});

// Answers take 2.5 s. With 0.2 the second hero is picked before the answer, with 3 after it; in
// both cases the room's own record has to win.
test.each([0.2, 3])('on a slow line a hero chosen %d s after the start is not shown in the room', async seconds => {
  const game = await PlayedGame.as('veteran', emptyRooms);
  await enter(game);
  const hero = () => game.texts(`${ROOM}.m_knightItem`);
  for (const target of [`${ROOM}.m_materiItem`, `${CHOICE}.m_materiallist.1`]) await game.tap(target);
  for (const target of [`${ROOM}.m_knightItem`, `${CHOICE}.m_knightlist.0`]) await game.tap(target);
  const sent = hero();
  game.server.trouble.late = 2.5;
  await game.tap('开始参悟');
  // The alert comes up when the chosen combination aims at no book.
  if (game.screens.includes('AlertModule')) await game.tap('AlertModule.m_btnYes');
  await game.tap(`${ROOM}.m_knightItem`, seconds);
  await game.tap(`${CHOICE}.m_knightlist.1`, 3);
  expect([state(game), hero()]).toEqual(['understandIng', sent]);
});

test('a claim that is answered late leaves alone what was chosen in the next room', async () => {
  const game = await PlayedGame.as('veteran');
  const visit = async (mapId: number, buildId: number) => {
    await game.open('UniqueEntranceModule', { mapId, buildId, isUnlock: true });
    await game.tap('UniqueEntranceModule.m_goBtn');
  };
  await visit(12, 1202);
  game.server.trouble.late = 2.5;
  // The short wait leaves this room while its claim is still unanswered. The answer then arrives
  // in the next one, where it may show the reward but must not clear the slots.
  await game.tap(`${ROOM}.m_understandComBtn`, 0.2);
  await visit(15, 1502);
  await game.tap(`${ROOM}.m_materiItem`);
  await game.tap(`${CHOICE}.m_materiallist.1`, 0.1);
  expect(game.screens).not.toContain('PropModule');
  await game.run(3);
  expect(game.screens).toContain('PropModule');
  expect(view(game).m_materiItem.m_UIStatus.selectedPage).toBe('haveData');
});

test('the last combination comes back with its hero, as far as the bag and the material allow', async () => {
  const game = await PlayedGame.as('veteran', player => {
    emptyRooms(player);
    const [hero] = heroesOf(player);
    // An end time of 0 means nobody is at work, while the material and hero remain as the last
    // combination.
    const record = { materialId: MANUAL, roleUId: hero!.roleUId, endTime: 0, book: 0, rate: 0 };
    practice.of(player).rooms[GARDEN.buildId] = { ...record, itemList: [{ itemId: STONE, num: 6 }] };
    // Leaves three stones in the bag although the record names six. The material would take four,
    // so three units have to come back.
    player.spend([{ itemId: STONE, num: player.count(STONE) - 3 }]);
  });
  await enter(game);
  await game.tap('照上回');
  expect(view(game).m_knightItem.m_UIStatus.selectedPage).toMatch(/once|two/);
  expect(view(game).m_viceMateriaItem.m_mlist.numItems).toBe(3);
  await game.tap('开始参悟');
  if (game.screens.includes('AlertModule')) await game.tap('AlertModule.m_btnYes');
  expect(state(game)).toBe('understandIng');
});

test('on a slow line the last combination is offered once it is known', async () => {
  const game = await PlayedGame.as('veteran', player => void (practice.of(player).rooms[GARDEN.buildId]!.endTime = 0));
  await game.open('WorldBuildModule', { mapId: GARDEN.mapId });
  game.server.trouble.late = 2.5;
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item');
  await game.tap('UniqueEntranceModule.m_goBtn');
  // Until the record has come there is nothing to bring back, so the button has to be dead.
  expect(view(game).m_quickBtn.touchable).toBe(false);
  await game.run(3);
  await game.tap('照上回');
  expect([view(game).m_materiItem.m_UIStatus.selectedPage, game.toasts]).toEqual(['haveData', []]);

  // With the manual used up, the same button has to empty the slots and name the missing material.
  game.player.spend([{ itemId: MANUAL, num: game.player.count(MANUAL) }]);
  await game.run(3);
  await game.tap('照上回');
  expect([view(game).m_materiItem.m_UIStatus.selectedPage, game.toasts.at(-1)]).toEqual([
    'notData',
    '无名残谱用完了，另挑一本主材',
  ]);
});

test('the last minutes are free also without an hourglass', async () => {
  const game = await PlayedGame.as('veteran', player =>
    player.spend([PILLOW, BAMBOO].map(itemId => ({ itemId, num: player.count(itemId) }))),
  );
  await enter(game);
  await game.tap('加速');
  // The end is moved on the server by hand, which tells the client nothing, so the next line moves
  // the client's copy to the same moment.
  practice.of(game.player).rooms[GARDEN.buildId]!.endTime = game.server.clock.now() + 60_000;
  UniqueLogic.instance.updateTime(GARDEN.mapId, GARDEN.buildId, game.server.clock.now() + 60_000);
  await game.run(1.5);
  await game.tap('UniqueUseItemModule.m_uerdBtn');
  expect(game.toasts).toEqual([]);
  expect(state(game)).toBe('understandComp');
});

test("a hero's card names a bonus only while its fetter is active", async () => {
  const game = await PlayedGame.as('veteran');
  const { roleUId } = findHero(game.player, ADEPT)!;
  await game.open(CHOICE, { type: 2, seriesID: 0, layer: 0, itemId: '', callback: () => {} });
  const list = game.find<UiList>(`${CHOICE}.m_knightlist`);
  // The card has to be in view for its text to be found. The index is taken after sorting by
  // rising quality, so it fits as long as the screen sorts that way too.
  list.scrollToView(
    UniqueLogic.instance
      .getKnightData(0, 0)
      .sort((a, b) => a.hero.quality - b.hero.quality)
      .findIndex(one => one.hero.roleUId === roleUId),
  );
  const isPromised = async (status: number) => {
    game.player.push(PacketID.WS_MSG_KNIGHT_FETTER_LIST, { roleUId, fetterList: [{ orderId: 3, status }] });
    await game.run(0.5);
    return game.texts(`${CHOICE}.m_knightlist`).join().includes('成功率加成5%');
  };
  // The order matters: status 1 is pushed and read first, then 2 replaces it, so the bonus has to
  // appear on a card already drawn.
  expect([await isPromised(1), await isPromised(2)]).toEqual([false, true]);
});

test('a locked practice room shows its condition and stays shut', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 13);
    world.of(player).maps.push(3);
  });
  await game.open('WorldBuildModule', { mapId: 3 });
  const doors = game.find<UiComponent>('WorldBuildModule.m_buildLayer').children as BuildPracticeItemGui[];
  const { BuildName } = tables.row('world_build', 'BuildID', 304);
  // The door is found by its name from the table, since its position among the children is not
  // fixed by the building's id.
  await game.tap(doors.find(door => door.m_item.m_btnName.title === BuildName)!.m_item);
  expect(game.texts('UniqueEntranceModule').join()).toContain('解锁');
  await game.tap('UniqueEntranceModule.m_goBtn');
  expect([game.toasts, game.screens.includes(ROOM)]).toEqual([['未解锁！！！'], false]);
});
