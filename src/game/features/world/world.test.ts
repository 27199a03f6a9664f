/*
 * Plays the world feature from end to end: each test starts a game from a named state, sometimes
 * adjusts the player on the server, then taps, drags and waits as a player would. Checks read the
 * screens, the client's logic singletons and the server's own records, so both sides must agree.
 * Targets are given as dotted paths into a screen or as visible text. Time passes in two ways,
 * short runs for animations and replies and long skips for hours and days, and a delay on the
 * server's answers brings out what happens while a reply is pending.
 */
import { expect, test, vi } from 'vitest';
import { markAffairDone } from '#server/base/affairs';
import { setLevel, setRoadNode } from '#server/base/character';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { earnings } from '#server/features/world/earnings';
import { openBuildings, regionOf, world } from '#server/features/world/places';
import { mmodule, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { LobbyMainUIGui } from '#src/gen/gui/Lobby';
import type { WorldAreaTreasureRewItemGui, WorldMapBuildGui, WorldMapBuildNameGui } from '#src/gen/gui/SceneMap';
import type { BuildPracticeItemGui, WorldGridGui, WorldMainUIGui } from '#src/gen/gui/World';
import type { UiComponent, UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapInStory, tapThrough, topScreen } from '#test/story';

const MAP = 'WorldMainModule';
/**
 * Starts with the map screen's name, so lookups through it need that screen to be open.
 */
const REGIONS = `${MAP}.m_mapLayer.m_mapCtx.m_mapNode.m_mapBuilds`;
const INSIDE = 'WorldBuildRoomModule';
const ROOMS = `${INSIDE}.m_gridLayer.m_moveComp.m_gridCtx`;
const OPTIONS = `${INSIDE}.m_optLayer.m_list`;
const EARNINGS = 'WorldBuildEarnModule';

/**
 * In child order, which the tests rely on when they pick a room by index. It is read afresh on
 * each call because entering a building may replace the rooms.
 */
const rooms = (game: PlayedGame) => game.find<UiComponent>(ROOMS).children as WorldGridGui[];
/**
 * Empties the record of stories played, so a veteran meets them as new. The void keeps the
 * callback from returning a value.
 */
const unexplored = (player: Player) => void (world.of(player).times = {});

/**
 * Opens the region's screen first and the building over it, so leaving the building leads back to
 * the region. The last wait lets the entrance settle before a test taps.
 */
async function enter(game: PlayedGame, mapId: number, buildId: number): Promise<void> {
  await game.open('WorldBuildModule', { mapId });
  await game.open(INSIDE, { mapId, buildId });
  await game.run(2.5);
}

/** Goes to a room and plays one of its options to the end. */
async function play(game: PlayedGame, room: string, option: string): Promise<void> {
  // The room is found by its title; the wait lets its options appear before one is tapped.
  await game.tap(
    rooms(game).find(one => one.m_compName.title === room)!,
    1.2,
  );
  await game.tap(option);
  await tapThrough(game);
  await game.run(4);
}

test('regions wait under their clouds, each for its tap; the pointer stays, and the map where it was left', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 13);
    setLevel(player, 15);
  });
  await game.tap('MainSceneModule.m_bottom.m_btnWorld', 2);
  const layer = game.find<WorldMapBuildGui>(REGIONS);
  const pane = game.find<UiComponent>(`${MAP}.m_mapLayer`).scrollPane!;
  // Longer than the 15 seconds between two requests, so at least one refresh has redrawn the
  // regions and the pointer has to survive it.
  await game.run(16);
  expect(game.texts(REGIONS).join()).toMatch(/点击解锁.*柳汀渡/);
  // Stands for a map the player has moved a little. Covering it with a region's screen and coming
  // back must not centre it again.
  const left = pane.posX - 60;
  pane.setPosX(left);
  await game.tap(layer.m_build1, 1);
  mmodule.hideModule('WorldBuildModule');
  await game.run(1);
  expect(pane.posX).toBe(left);

  // The second is tapped while the first cloud still fades.
  await game.tap(layer.m_build3);
  await game.tap(layer.m_build2, 2);
  // Tapping region 2 cut short the fade of cloud 3, which must be gone all the same. Region 4 was
  // not unlocked and keeps its cloud.
  expect([layer.m_buildCloud2, layer.m_buildCloud3, layer.m_buildCloud4].map(cloud => cloud.visible)).toEqual([
    false,
    false,
    true,
  ]);

  // The same button that unlocked the region now enters it.
  await game.tap(layer.m_build2);
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item');
  // The second building is still locked, and the tap on it must say which exploration is missing.
  await game.until('the reason is told', () => game.toasts.includes('【候船棚】内探索度达到100%后解锁'));
  await game.reconnect();
  // The list follows the order of unlocking, 3 before 2, and still does after a reconnect.
  expect(WorldLogic.instance.getAllUnlockMapInfo().list).toEqual([1, 3, 2]);
});

test('on a slow line the map opens with what is known since the login, and stays where it is dragged', async () => {
  const game = await PlayedGame.as('veteran');
  // Set before the map opens, so the first world reply comes late.
  game.server.trouble.late = 2.5;
  await game.open(MAP);
  const pane = game.find<UiComponent>(`${MAP}.m_mapLayer`).scrollPane!;
  const opened = pane.posX;
  // Checked while the reply is still out: the cloud of an unlocked region is already gone.
  expect(game.find<WorldMapBuildGui>(REGIONS).m_buildCloud1.visible).toBe(false);
  // The finger moves 500 to the right, which brings posX down, hence left < opened below.
  await game.drag({ x: 100, y: 900 }, { x: 600, y: 900 });
  await game.run(1);
  const left = pane.posX;
  // Outlasts the delay. The late reply finds the map away from where it opened and must not scroll
  // it.
  await game.run(3);
  expect([left < opened, pane.posX]).toEqual([true, left]);
});

test('on a slow line a story that has been paid for is not left before the answer', async () => {
  const game = await PlayedGame.as('veteran', unexplored);
  await enter(game, 2, 201);
  await game.tap(
    rooms(game).find(one => one.m_compName.title === '船票窗')!,
    1.2,
  );
  await game.tap('往返票');
  // The number of taps before the choice depends on the story, so the loop goes on until the text
  // shows.
  while (!game.texts('CommonEventModule').includes('付三文')) {
    await tapInStory(game);
    await game.run(0.4);
  }
  // Slowed just now, so that the way to this choice is played at normal speed.
  game.server.trouble.late = 2.5;
  await game.tap('付三文', 0.2);
  // Tapped 0.2 seconds after paying, long before the answer at 2.5. Leaving must not take effect,
  // and the story runs on to its end.
  await game.tap('下回再说', 3);
  await tapThrough(game);
  await game.until('the end', () => game.toasts.includes('多了一张回程票'));
});

test('the inn is walked room by room; a story beside the box is no box', async () => {
  const game = await PlayedGame.as('veteran', unexplored);
  await enter(game, 1, 101);
  expect(WorldLogic.instance.buildRedDot(1, 101)).toBe(false);
  await play(game, '门厅', '第三条腿');
  // The story that shares the room with the box must not count as opening it.
  expect(world.of(game.player).boxes).toEqual({});
  expect(game.texts(OPTIONS)).not.toContain('第三条腿');
  // The box can be opened twice, and the server counts the openings by building: 101 stands at 1
  // and then at 2. Before each, the list of profits still has to name it.
  for (const box of [1, 2]) {
    expect(game.texts(`${INSIDE}.m_listProfits`)).toContain('宝箱');
    await play(game, '门厅', '柜台下的盒子');
    expect(world.of(game.player).boxes).toEqual({ 101: box });
  }
  // Once both are taken, neither the options nor the profits may mention the box.
  expect([...game.texts(OPTIONS), ...game.texts(`${INSIDE}.m_listProfits`)]).not.toEqual(
    expect.arrayContaining([expect.stringMatching('柜台下的盒子|宝箱')]),
  );

  await play(game, '灶间', '半锅粥');
  await play(game, '灶间', '添一瓢水');
  expect(game.texts(`${INSIDE}.m_optLayer`)).toContain('附近暂时没有异样');
  // The fourth room shows no icon until the story in 账房 has been played; the same check below then
  // finds it visible.
  expect(rooms(game)[3]!.m_icon.visible).toBe(false);
  await play(game, '账房', '一行空白');
  expect(rooms(game)[3]!.m_icon.visible).toBe(true);
  await play(game, '阁楼', '漏雨的那一片');
  expect(game.texts(`${INSIDE}.m_lblProcess`)).toEqual(['100%']);

  // Full exploration does not close the building for good: a day later the repeatable story in the
  // kitchen is on offer again.
  await game.skip(24 * 3600);
  await enter(game, 1, 101);
  await game.tap(rooms(game)[1]!);
  expect(game.texts(OPTIONS)).toContain('添一瓢水');
});

test('a building that stands open follows the hours and the days', async () => {
  const game = await PlayedGame.as('veteran');
  const listed = () => game.texts(OPTIONS);
  await game.skip(8.2 * 3600);
  await game.arrive();
  await enter(game, 2, 202);
  await play(game, '河埠头', '收碗');
  // Selected now, so that the options on show grow stale during the skip that follows.
  await game.tap(rooms(game)[0]!);
  await game.skip(4 * 3600);
  await game.tap('半夜的客人');
  // The option was still listed but its hours had passed. The player is told so, stays in the
  // building, and the option goes from the list.
  expect([game.toasts.at(-1), topScreen(game)]).toEqual(['来晚了，人已经散了', INSIDE]);
  expect(listed()).not.toContain('半夜的客人');
  // Ten hours after it was played, the other story is back.
  await game.skip(6 * 3600);
  await game.tap(rooms(game)[1]!);
  expect(listed()).toContain('收碗');

  const peddler = regionOf(1).RandomBuild[0]!;
  // If the random building is shut today, one day's skip brings a day on which it stands open.
  if (!openBuildings(game.player, regionOf(1)).some(one => one.BuildID === peddler)) await game.skip(24 * 3600);
  await enter(game, 1, peddler);
  await game.skip(24 * 3600);
  // It closes while the player is inside, which must tell them and take them out.
  expect(game.toasts).toContain('货郎的担子今天不在这儿了');
  expect(game.screens).not.toContain(INSIDE);
  await game.skip(24 * 3600);
  // After one more day it is open again, last in the list of buildings and lit.
  const returned = game.find<UiComponent>('WorldBuildModule.m_buildLayer').children.at(-1) as BuildPracticeItemGui;
  expect([returned.visible, returned.m_item.m_ctrlRed.selectedPage]).toEqual([true, 'yes']);
});

test('a story opens a room, whose fight finishes a deed', async () => {
  const game = await PlayedGame.as('veteran');
  await enter(game, 1, 103);
  // The last room stays hidden until the story in the bell tower opens it.
  expect(rooms(game).map(room => room.visible)).toEqual([true, true, false]);
  await play(game, '钟楼', '差的那一声');
  expect(game.toasts).toContain('后院的门开了条缝');

  await game.open('WorldEventModule');
  await game.tap('迟到的钟');
  expect(game.find<UiList>('WorldEventDescModule.m_listEventDesc').numItems).toBe(2);
  // Opening the description is what marks the deed as read.
  expect(WorldLogic.instance.isTaskNotRead(2)).toBe(false);
  for (const name of ['WorldEventDescModule', 'WorldEventModule']) mmodule.hideModule(name);
  await game.run(1);

  await play(game, '后院', '解绳子的人');
  // The fight is checked by the battle screen being asked for; the deed then has to be among the
  // finished ones.
  expect(game.wanted).toContain('BattleModule');
  await game.open('WorldEventModule');
  expect(WorldLogic.instance.getTaskList().over).toContain(2);
});

test('the fights of stories that come back are those that a VIP level lets one skip', async () => {
  const game = await PlayedGame.as('veteran');
  await enter(game, 2, 202);
  await play(game, '河埠头', '偷粥的水耗子');
  // Takes the source type the story was really opened with, so the check covers the link between
  // the story and the privilege.
  const { sourceType } = game.data[ModuleName.CommonEventModule] as OpenData<'CommonEventModule'>;
  expect(LevelPrivilegeLogic.instance.getUnlockSkipTipTxt(sourceType)).toContain('至尊7');
});

test('an unfinished deed tells the events that were played, and lights its button until it is read', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 13);
    // Marks one affair of deed 2 as done directly on the server, so the deed is under way without
    // a story being played.
    markAffairDone(player, tables.row('world_task', 'TaskID', 2).TaskAffair[1]!);
  });
  const isRed = () => game.find<WorldMainUIGui>(MAP).m_btnEvent.m_redState.selectedPage;
  await game.open(MAP);
  await game.run(0.5);
  expect(isRed()).toBe('yes');
  await game.tap('事记');
  await game.tap('WorldEventModule.m_listEvent.0');
  // The expected texts come from the same tables as the game's, so rewording them does not break
  // the test.
  const { AffairName, AffairDesc } = tables.row(
    'affair_base',
    'AffairID',
    tables.row('world_task', 'TaskID', 2).TaskAffair[1]!,
  );
  // One entry exactly: affairs not yet played must not be told.
  expect(game.texts('WorldEventDescModule.m_listEventDesc')).toEqual([AffairName, AffairDesc]);
  expect(isRed()).toBe('no');
});

test('a late list of deeds leaves the tab and the region that were chosen, until the regions are hidden', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAP);
  // Set after the map has opened, so it is the list asked for by the next screen that comes late.
  game.server.trouble.late = 2.5;
  await game.tap('事记');
  await game.tap('WorldEventModule.m_btnOver');
  const { numItems: all } = game.find<UiList>('WorldEventModule.m_listEvent');
  await game.tap('WorldEventModule.m_listMap.1');
  // Taken before the late answer and compared after it: the reply may not reset the tab or the
  // region.
  const chosen = game.texts('WorldEventModule');
  await game.run(3);
  expect(game.texts('WorldEventModule')).toEqual(chosen);
  expect(game.find<UiList>('WorldEventModule.m_listEvent').numItems).toBeLessThan(all);
  await game.tap('地域');
  // Hiding the regions drops the filter, and the list is back at its full length.
  expect(game.find<UiList>('WorldEventModule.m_listEvent').numItems).toBe(all);
});

test('earnings are collected singly and all at once', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAP);
  await game.tap(`${REGIONS}.m_build1.m_compTreasure`, 1);
  // The badge lies on the region's button; tapping it must not enter the region as well.
  expect(game.screens).not.toContain('WorldBuildModule');
  const rows = () => game.find<UiList>(`${EARNINGS}.m_list`).children as WorldAreaTreasureRewItemGui[];
  const isEmpty = () => rows().map(row => row.m_btnGet.grayed);
  expect(rows().map(row => row.m_ctrlFull.selectedPage)).toEqual(['yes', 'no', 'no']);

  // The second earning of its building.
  await game.tap(rows()[1]!.m_btnGet);
  await tapThrough(game);
  // Just the tapped row is emptied, though another earning belongs to the same building.
  expect(isEmpty()).toEqual([false, true, false]);

  const copper = game.player.count(ITEM_ID.SILVER);
  // With the answer 0.3 seconds away and no wait after the first tap, the single row is tapped
  // while the collection of all is still pending. No complaint may show.
  game.server.trouble.late = 0.3;
  await game.tap('一键领取', 0);
  await game.tap(rows()[0]!.m_btnGet);
  game.server.trouble.late = 0;
  expect(game.toasts).toEqual([]);
  await tapThrough(game);
  // 12 * (600 + 200) = 9600: the overlapping tap adds nothing.
  expect(game.player.count(ITEM_ID.SILVER) - copper).toBe(12 * (600 + 2 * 100));
  expect(isEmpty()).toEqual([true, true, true]);
  expect(game.find(`${EARNINGS}.m_btnOneKey`).visible).toBe(false);
  // The badge on the map behind must follow without being reopened.
  expect(game.find<WorldMapBuildGui>(REGIONS).m_build1.m_compTreasure.m_ctrlFull.selectedPage).toBe('no');
  // Enough time for something new to collect, which brings the button for all back.
  for (let i = 0; i < 3; i++) await game.run(15);
  expect(isEmpty()).toContain(false);
  expect(game.find(`${EARNINGS}.m_btnOneKey`).visible).toBe(true);
});

test("an earning that reaches its limit lights the town's button", async () => {
  const game = await PlayedGame.as('veteran', player => {
    const { since } = earnings.of(player);
    // Puts each earning 11.5 hours into its time, just short of the limit.
    for (const id of Object.keys(since)) since[Number(id)] = player.game.clock.now() - 11.5 * 3600_000;
  });
  const isFull = () => WorldLogic.instance.getTreasureEarnByMapId(1).hasOneFull;
  const { m_btnWorld } = game.find<LobbyMainUIGui>(ModuleName.MainSceneModule).m_bottom;
  const setRed = vi.spyOn(m_btnWorld, 'setRed');
  expect(isFull()).toBe(false);
  // 11.5 hours and 20 minutes make 11:50, not yet full, and the button must not have been touched
  // at all.
  await game.skip(20 * 60);
  await game.run(2);
  expect([isFull(), setRed.mock.calls.length]).toEqual([false, 0]);
  // Ten minutes more reach 12 hours: the earning is full and the last call turned the button red.
  await game.skip(10 * 60);
  await game.run(2);
  expect([isFull(), setRed.mock.lastCall]).toEqual([true, [true]]);
});

test('the map asks again every 15 seconds while it is open, covered or not', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAP);
  // Covers the map, so the requests counted below are sent from behind another screen.
  await game.open('WorldBuildModule', { mapId: 1 });
  const before = game.timesSent(PacketID.WS_MSG_WORLD_INFO);
  await game.run(33);
  // Two turns of the 15-second clock fall within the 33 seconds.
  expect(game.timesSent(PacketID.WS_MSG_WORLD_INFO)).toBe(before + 2);
  mmodule.hideModule(MAP);
  // Longer than one turn of the clock; a timer left running after the close would show as a third
  // request.
  await game.run(20);
  expect(game.timesSent(PacketID.WS_MSG_WORLD_INFO)).toBe(before + 2);
});

test('a finger drags the map, and a drag that starts on a region does not enter it', async () => {
  const game = await PlayedGame.as('veteran', player => void world.of(player).maps.push(19));
  await game.open(MAP);
  const pane = game.find<UiComponent>(`${MAP}.m_mapLayer`).scrollPane!;
  const before = pane.posX;
  // Begins on a region and moves left, so posX grows. The release must not count as a tap on that
  // region.
  await game.drag(`${REGIONS}.m_build2`, { x: 50, y: 700 });
  expect(pane.posX - before).toBeGreaterThan(250);
  expect(game.screens).not.toContain('WorldBuildModule');
});

test('quick taps leave one room selected, and the next building shows nothing of it', async () => {
  const game = await PlayedGame.as('veteran');
  await enter(game, 1, 101);
  // At 0.05 seconds apart each tap lands while the one before is still being handled.
  for (const room of [0, 1, 2]) await game.tap(rooms(game)[room]!, 0.05);
  await game.run(2);
  // The last tap wins: one room is selected and holds the single figure, and no figure is left in
  // the others.
  expect(rooms(game).map(room => [room.m_state.selectedPage, room.m_roleCtx.numChildren])).toEqual([
    ['normal', 0],
    ['normal', 0],
    ['select', 1],
    ['normal', 0],
  ]);

  await game.tap(`${INSIDE}.m_btnLeave`);
  await game.tap('WorldBuildModule.m_buildLayer.1.m_item', 1);
  // The next building has two rooms, neither selected, and its options stay hidden until a room is
  // tapped.
  expect(rooms(game).map(room => room.m_state.selectedPage)).toEqual(['normal', 'normal']);
  expect(game.find(`${INSIDE}.m_optLayer`).visible).toBe(false);
});

test('a hint lights its building and region until the player has been in, and stays out after a reconnect', async () => {
  const game = await PlayedGame.as('veteran');
  const isRed = () => game.find<BuildPracticeItemGui>('WorldBuildModule.m_buildLayer.0').m_item.m_ctrlRed.selectedPage;
  const isRegionRed = () =>
    (game.find<UiComponent>(`${REGIONS}.m_build4`).getChild('title') as WorldMapBuildNameGui).m_isRedDot.selectedPage;
  await game.open(MAP);
  await game.tap(`${REGIONS}.m_build4`, 1);
  // The hint shows at both levels, on the building and on its region.
  expect([isRed(), isRegionRed()]).toEqual(['yes', 'yes']);
  await game.tap('WorldBuildModule.m_buildLayer.0.m_item', 1);
  await game.tap(`${INSIDE}.m_btnLeave`, 1);
  expect([isRed(), isRegionRed()]).toEqual(['no', 'no']);
  await game.reconnect();
  // The region id is the building id without its last two digits: 401 gives 4 and 1301 gives 13.
  // The visited building stays dark, while another hint is still lit.
  expect([401, 1301].map(id => WorldLogic.instance.buildRedDot(Math.floor(id / 100), id))).toEqual([false, true]);
});

test('every building lays its rooms out apart, on straight roads, and all can be reached', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const own = world.of(player);
    own.maps.push(19);
    // The player owns every building and room, so nothing is hidden for lack of progress.
    own.buildings = tables.rows('world_build').map(row => row.BuildID);
    own.rooms = tables.rows('world_room').map(row => row.RoomID);
  });
  // Holds the buildings that have rooms and are still to be visited; those without rooms drop out
  // through the empty array.
  const unseen = new Set(tables.rows('world_build').flatMap(row => (row.Room.length ? row.BuildID : [])));
  // The map shows no way to the others.
  for (const region of tables.where('world_map', 'MapType', 0)) {
    const { MapID: mapId, Build, RandomBuild } = region;
    await game.open('WorldBuildModule', { mapId });
    for (const buildId of [...Build, ...RandomBuild]) {
      const { Room } = tables.row('world_build', 'BuildID', buildId);
      // A failed delete means the building was visited before or has no rooms.
      if (!unseen.delete(buildId)) continue;
      // Random buildings come every other day.
      if (!openBuildings(game.player, region).some(one => one.BuildID === buildId)) await game.skip(24 * 3600);
      await game.open(INSIDE, { mapId, buildId });
      const grids = rooms(game);
      // Two rooms overlap when they are closer than one room's size in both directions; sharing a
      // row or a column is fine.
      const overlap = (a: WorldGridGui, b: WorldGridGui) =>
        a !== b && Math.abs(a.x - b.x) < a.m_iconBg.width && Math.abs(a.y - b.y) < a.m_iconBg.height;
      const roads = game.find<UiComponent>(`${INSIDE}.m_gridLayer.m_moveComp.m_lineCtx`).children;
      // A road's end counts as in a room if it lies within 4 of the point 80 right of and 80 below
      // the room's corner.
      const isInRoom = (x: number, y: number) => grids.some(one => Math.hypot(one.x + 80 - x, one.y + 80 - y) < 4);
      expect(grids.filter(grid => grid.visible).length, `${buildId}`).toBe(Room.length);
      expect(
        grids.some(a => grids.some(b => overlap(a, b))),
        `${buildId}`,
      ).toBe(false);
      // Each road is checked at two opposite corners of its box, so it has to join two rooms and
      // not end in the open.
      expect(roads.every(one => isInRoom(one.x, one.y) && isInRoom(one.x + one.width, one.y + one.height))).toBe(true);
      expect(Room.filter(id => !WorldLogic.instance.isGridCanGo(mapId, buildId, id))).toEqual([]);
    }
  }
  // Nothing left means that each building with rooms was found through a region of the map.
  expect([...unseen]).toEqual([]);
});

test('the server refuses what no screen offers, and pays a repeated story once', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.createPlayer('other', 'veteran');
  // Requests go straight from this second player to the server, past the checks that the screens
  // make.
  const other = await game.join('other');
  // Region 1 is fixed here; the cases below vary the building, the room and the option.
  const step = (buildId: number, roomId: number, optionId: number, dlgId = 0) =>
    other.ask(PacketID.WS_MSG_WORLD_EVENT, { mapId: 1, buildId, roomId, optionId, dlgId, option: 1, para: '' });
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAP_INFO, { mapId: 19 })).toThrow('还没解锁');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_BUILD_INFO, { mapId: 3, buildId: 303 })).toThrow('进不去');
  expect(() => step(103, 10303, 1030301)).toThrow('过不去');
  // Room and option do not belong together here, which the server has to notice by itself.
  expect(() => step(101, 10101, 1030202)).toThrow('没有这回事');
  expect(() => step(101, 10101, 1010102)).toThrow('办不了');
  const { result } = step(102, 10201, 1020101, 3000602);
  // The veteran has had this story before: it still succeeds, but the rewards are empty.
  expect([result.eventFlag, result.rewardList]).toEqual([1, []]);
  // The same region twice in one request is accepted, and after it building 101 has nothing left
  // to collect.
  other.ask(PacketID.WS_MSG_TREASURE_GET_BUILD_EARN, { mapId: [1, 1] });
  expect(() => other.ask(PacketID.WS_MSG_TREASURE_BUILD_EARN, { buildId: 101, profitId: 0 })).toThrow('还没攒下');
});
