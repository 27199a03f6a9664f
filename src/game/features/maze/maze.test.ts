/*
 * Plays treasure hunts through the real screens against the game's server code, and compares what
 * the player sees with what the server has recorded. Most tests start from the prepared player
 * 'veteran', whom a callback can alter, and then tap by component path or by visible text. Waiting
 * is done with `run` and `skip`, and `server.trouble` delays or refuses replies. A few tests open
 * no screen and only compare the tables with each other.
 */
import { expect, test, vi } from 'vitest';
import type { Player } from '#server/core/Player';
import { merged, rewardGoods } from '#server/core/goods';
import { progressOf, PROGRESS } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { freeHunts } from '#server/features/maze/index';
import { expeditions, mazesOf, openMaze } from '#server/features/maze/expeditions';
import { mailbox } from '#server/features/mail';
import { vip } from '#server/features/vip';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { PacketID } from '#src/game/net/PacketID';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { WorldGridGui, WorldMazeMainUIGui } from '#src/gen/gui/World';
import type { UiComponent } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { closeTop } from '#test/fights/ladders';
import { tapPlace, tapThrough, topScreen } from '#test/story';
import { Wanderer } from '#test/wander/Wanderer';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';

const MAZE = 'WorldMazeMainModule';
const DOOR = 'WorldMazeEnterTipModule';
const ROOMS = `${MAZE}.m_gridLayer.m_moveComp.m_gridCtx`;
const OPTIONS = `${MAZE}.m_optLayer.m_list`;
const ICONS = 'WorldMainModule.m_mapLayer.m_mapCtx.m_mazeIconLayer';
/**
 * The maze that 'veteran' has open from the start; its rooms have ids such as 20201.
 */
const SHIP = 202;
/** An option of its last room. */
const WAY_OUT = '出口';

/**
 * In the order of the layer's children, so an index found here fits the path of a tap.
 */
const rooms = (game: PlayedGame) => game.find<UiComponent>(ROOMS).children as WorldGridGui[];
const explored = (game: PlayedGame) => game.find<WorldMazeMainUIGui>(MAZE).m_lblProcess.text;

async function walk(game: PlayedGame, ...roomIds: number[]): Promise<void> {
  // The index is looked up before each tap, as an opened room may change the layer. Rooms are
  // tapped in the order given, so each one must be reachable from those before.
  for (const id of roomIds)
    await game.tap(`${ROOMS}.${rooms(game).findIndex(room => room.m_lblGridId.text === String(id))}`, 1.2);
}

async function enter(game: PlayedGame): Promise<void> {
  if (!game.screens.includes('WorldMainModule')) await game.open('WorldMainModule');
  // Takes the first icon on the map, so the maze to be entered has to be the first one shown.
  await game.tap(`${ICONS}.0`);
  await game.tap(`${DOOR}.m_btnEnter`, 1);
}

async function leave(game: PlayedGame): Promise<void> {
  // The button only asks; the yes leads to the settlement, and its button leaves the maze.
  await game.tap(`${MAZE}.m_btnLeave`);
  await game.tap('先出去');
  await game.tap('WorldMazeSummaryModule.m_btnNo');
}

/** Plays every option of the room that counts for the exploration. */
async function clearRoom(game: PlayedGame, mazeId: number, roomId: number): Promise<void> {
  for (const id of WorldCfg.getMazeRoomFromTree(mazeId, roomId)!.OptionID) {
    const { isHide, OptionName } = WorldCfg.getMazeOption(id)!;
    // Here a set `isHide` marks the options to play. The others are skipped, and so are those done
    // already, which lets a room be visited twice.
    if (!isHide || WorldMazeLogic.instance.isOptOver(mazeId, roomId, id)) continue;
    // Read again for each option, since playing one can change the rows. The row is found by the
    // option's name.
    const rows = game.find<UiComponent>(OPTIONS).children;
    await game.tap(`${OPTIONS}.${rows.findIndex((_row, i) => game.texts(`${OPTIONS}.${i}`).includes(OptionName))}`);
    await tapThrough(game);
  }
}

test('a random maze, from its map over both of its ways to the end box and the settlement', async () => {
  // Without open mazes, the one that the hunt brings is the first and only one.
  const game = await PlayedGame.as('veteran', player => void (expeditions.of(player).mazes = {}));
  const maps = game.player.count(ITEM_ID.HIGH_TREASURE_MAP);
  const left = vi.spyOn(mthinkUtil, 'leaveMaze');
  await game.open('WorldMainModule');
  // Fixes only the next draw; those after it are random again.
  vi.spyOn(game.player.random, 'next').mockReturnValueOnce(0.9);
  await game.tap('WorldMainModule.m_btnTreasure');
  await game.tap('高阶探宝', 2);
  expect([game.player.count(ITEM_ID.HIGH_TREASURE_MAP), WorldMazeLogic.instance.isHighRed()]).toEqual([
    maps - 1,
    false,
  ]);

  await game.tap(`${ICONS}.0`);
  // The door offers difficulty 2 and refuses to go higher before that one is fully explored; one
  // step to the left gives 1, which the server then reports.
  expect(game.texts(DOOR)).toContain('难度2');
  await game.tap(`${DOOR}.m_btnRight`);
  expect(game.toasts).toContain('先把前一个难度探到100%');
  await game.tap(`${DOOR}.m_btnLeft`);
  await game.tap(`${DOOR}.m_btnEnter`, 1);
  const { mazeId, difficult } = mazesOf(game.player)[0]!;
  const { startId, map } = WorldCfg.getMazeTree(mazeId);
  expect(difficult).toBe(1);

  await walk(game, startId);
  // The first round takes the first room at each fork, `at(0)`, and the second the last one,
  // `at(-1)`. Where only one room follows, both give the same, so the rooms before a fork come up
  // twice. A round ends early at 100%.
  for (const side of [0, -1]) {
    for (let id: number | undefined = startId; id && explored(game) !== '100%'; id = map[id]!.next?.at(side)) {
      if (id !== startId) await walk(game, id);
      await clearRoom(game, mazeId, id);
    }
    // Only after the first round, when `side` is 0: the second has to begin at the entrance again.
    if (!side) await game.tap('回到入口', 1.2);
  }

  await game.shown('WorldMazeEndBoxModule');
  await game.run(1);
  // Counted after the box has appeared and before it is tapped, so the 90 are its contents alone.
  const ingots = game.player.count(ITEM_ID.INGOT);
  await tapPlace(game, { x: 375, y: 700 }, 1);
  await tapThrough(game);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots + 90);
  expect(game.texts('WorldMazeSummaryModule')).toEqual(expect.arrayContaining(['0%', '100%', '2/2', '3/3']));
  await game.tap('WorldMazeSummaryModule.m_btnNo');
  expect(game.screens).not.toContain(MAZE);
  expect(game.find<UiComponent>(ICONS).numChildren).toBe(0);
  // The analytics call gets the degree as text and without a percent sign.
  expect(left).toHaveBeenCalledWith(mazeId, '100');
  expect(progressOf(game.player, PROGRESS.MAZES_FINISHED)).toBe(7);
});

test('a maze that is left keeps its rooms, and an obligatory option still bars the way', async () => {
  const game = await PlayedGame.as('veteran');
  await enter(game);
  await walk(game, 20201, 20202, 20204);
  await leave(game);
  // The client starts anew, so the rooms shown afterwards can only come from the server.
  await game.reconnect();
  await enter(game);
  const sent = game.sent.length;
  // The last room is tapped twice: the second tap hits the room in which the player stands and
  // must give a toast. None of the four may open a room again.
  await walk(game, 20201, 20202, 20204, 20204);
  expect(game.sent.slice(sent)).not.toContain(PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN);
  expect(game.toasts).toContain('你就站在这儿');
  const offered = () => rooms(game).filter(room => room.m_state.selectedPage === 'canGo').length;
  // Before the option is played no room is offered; afterwards two are, and the degree has risen
  // from 28% to 42%.
  expect([explored(game), offered()]).toEqual(['28%', 0]);
  await clearRoom(game, SHIP, 20204);
  expect([explored(game), offered()]).toEqual(['42%', 2]);
  expect(game.screens).not.toContain('WorldMazeBagModule');
});

test('on a slow line the first room tapped is the next, and nothing else begins before it opens', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Marks an option of room 20204 as done beforehand, so the rooms behind it can be reached
    // without playing it.
    mazesOf(player)[0]!.done = { 20204: [2020401] };
  });
  await enter(game);
  await walk(game, 20201, 20202, 20204);
  // Set only now, so that the way up to the fork isn't slowed down.
  game.server.trouble.late = 4;
  // The second tap comes while the first room is still on its way. 20205 must win, and 20206 must
  // end up closed.
  await walk(game, 20205, 20206);
  await game.tap(`${OPTIONS}.0`, 0);
  // Twice the delay, enough for a wrongly begun step to show itself.
  await game.run(8);
  expect(game.screens.at(-1)).toBe(MAZE);
  const states = rooms(game).map(room => [room.m_lblGridId.text, room.m_state.selectedPage]);
  expect(Object.fromEntries(states)).toMatchObject({ 20205: 'selCanSkip', 20206: 'noWay', 20207: 'canGo' });
});

test('on a slow line a door that was closed before the answer opens again at the difficulty chosen', async () => {
  const game = await PlayedGame.as('veteran', player => void openMaze(player, 401, 13));
  const visit = () => game.open(DOOR, { mapId: 13, mazeId: 401 });
  await visit();
  await game.tap(`${DOOR}.m_btnLeft`);
  game.server.trouble.late = 2.5;
  await game.tap(`${DOOR}.m_btnEnter`);
  // Closes the door by a tap outside it, before the answer is there; the answer must then not open
  // the maze.
  await tapPlace(game, { x: 375, y: 20 }, 3);
  expect(game.screens).toEqual(['MainSceneModule']);
  await visit();
  // The answer has changed the difficulty of the listed maze, so the door shows 1 without a new
  // list.
  expect(game.texts(DOOR)).toContain('难度1');
  await game.tap(`${DOOR}.m_btnEnter`, 3);
  expect([game.screens.at(-1), game.toasts]).toEqual([MAZE, []]);
});

test('a settlement counts the time inside, not the pause between two visits', async () => {
  const game = await PlayedGame.as('veteran');
  // Each visit lasts 120 seconds and is followed by an hour's pause. From 8 to 10 minutes is the
  // second visit alone; a counted pause would add 60.
  for (const minutes of ['8分钟', '10分钟']) {
    await enter(game);
    await game.skip(120);
    await game.tap(`${MAZE}.m_btnLeave`);
    await game.tap('先出去');
    expect(game.texts('WorldMazeSummaryModule')).toContain(minutes);
    await game.tap('WorldMazeSummaryModule.m_btnNo');
    await game.skip(3600);
  }
});

test('what the door of a maze promises can be found inside', async () => {
  await PlayedGame.as('newcomer');
  const found = (optionId: number) => {
    // An option may have no affair and an affair no reward; both count as nothing found.
    const affair = tables.find('affair_base', 'AffairID', tables.row('maze_option', 'OptionID', optionId).AffairID);
    const reward = tables.find('affair_dialogue_reward', 'DialogueID', affair?.DialogueID ?? 0);
    return reward ? rewardGoods(reward.RewardID) : [];
  };
  const fixed = tables
    .rows('maze')
    .map(maze => ({
      ...maze,
      options: tables.where('maze_room', 'MazeID', maze.MazeID).flatMap(room => room.OptionID),
    }));
  // Random mazes have their options as one text with commas, while the fixed ones get theirs from
  // the rooms.
  const random = tables
    .rows('maze_randbuild')
    .map(maze => ({ ...maze, options: maze.OptionID.split(',').map(Number) }));
  for (const { MazeName, RewardPreview, BoxRewardID, options } of [...fixed, ...random]) {
    const goods = [...options.flatMap(found), ...rewardGoods(BoxRewardID)].map(({ itemId }) => itemId);
    // All the goods in the preview must be found in an option or in the end box. More than
    // promised is allowed.
    expect(goods, MazeName).toEqual(expect.arrayContaining([...RewardPreview]));
  }
});

test('ordinary hunts bring all seals of the map that opens the others', async () => {
  await PlayedGame.as('newcomer');
  const found = tables
    .rows('maze_normal')
    .flatMap(({ MazeID }) => rewardGoods(tables.row('maze', 'MazeID', MazeID).BoxRewardID))
    .map(({ itemId }) => itemId);
  // Each entry of the cost begins with the item id, and all of these ids must occur in the end
  // boxes of ordinary mazes.
  const seals = tables.row('item_compose', 'ItemID', ITEM_ID.HIGH_TREASURE_MAP).Cost.map(([itemId]) => itemId);
  expect(found).toEqual(expect.arrayContaining(seals));
});

test.each([`${MAZE}.m_btnLeave`, WAY_OUT])(
  'from the settlement, an unfinished maze goes on or is left (%s)',
  async way => {
    const game = await PlayedGame.as('veteran', player => {
      // Done beforehand, so the walk to the last room isn't held up.
      mazesOf(player)[0]!.done = { 20204: [2020401], 20205: [2020501] };
    });
    await enter(game);
    await walk(game, 20201, 20202, 20204, 20205, 20207);
    const settle = async () => {
      await game.tap(way);
      await game.tap('先出去', 1.2);
    };
    await settle();
    // A tap beside the settlement has to do the same as the button to go on: the maze stays on
    // top.
    await tapPlace(game, { x: 20, y: 20 }, 1);
    expect(game.screens.at(-1)).toBe(MAZE);
    await settle();
    await game.tap('接着走', 1);
    expect(game.screens.at(-1)).toBe(MAZE);
    await settle();
    await game.tap('离开', 1);
    expect(game.screens.at(-1)).toBe('WorldMainModule');
  },
);

function allDone(player: Player): void {
  const maze = mazesOf(player)[0]!;
  // Leaves out the ids 1 and 2, and also 2020402, so room 20204 still has something to play.
  for (const room of maze.rooms) maze.done[room.mazeRoomId] = room.optList.filter(id => id > 2 && id !== 2020402);
}

test('a merchant sells, and the visit does not hold back the end box', async () => {
  const game = await PlayedGame.as('veteran', allDone);
  await enter(game);
  await walk(game, 20201, 20202, 20204);
  await game.tap(`${OPTIONS}.0`);
  await tapThrough(game);
  await game.tap('StoreMainModule.m_itemList.0');
  await game.tap('BagDetailModule.m_playBtn');
  expect(progressOf(game.player, PROGRESS.SHOP_PURCHASES)).toBeGreaterThan(0);
  expect(game.sent).toContain(PacketID.WS_MSG_WORLD_MAZE_SHOP_BUY);
  await tapThrough(game);
  await tapPlace(game, { x: 60, y: 1270 });
  await game.tap(`${MAZE}.m_btnLeave`);
  // The end box appears although option 2020402 was missing at the start: the visit to the
  // merchant is no condition for it.
  expect(game.screens).toContain('WorldMazeEndBoxModule');
  // Even when the server refuses the box, the settlement has to come and let the player out.
  game.server.trouble.refused.set(PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX, '匣子卡住了');
  await tapPlace(game, { x: 375, y: 700 }, 1);
  await game.tap('WorldMazeSummaryModule.m_btnNo');
  expect(game.screens).not.toContain(MAZE);
});

test.each([0, 0.3, 2.5])(
  'on a line %s s late the settlement covers nothing that the end box has brought',
  async late => {
    const game = await PlayedGame.as('veteran', allDone);
    await enter(game);
    await game.tap(`${MAZE}.m_btnLeave`);
    // Delays only the opening of the box; entering the maze and leaving it aren't affected.
    game.server.trouble.late = late;
    await tapPlace(game, { x: 375, y: 700 });
    const seen: string[] = [];
    while (!seen.includes('WorldMazeSummaryModule')) {
      await game.until('a popup', () => topScreen(game) !== MAZE);
      // Waiting longer than twice the delay gives a popup that comes too early the time to appear
      // above the current one.
      await game.run(2 * late + 1);
      const above = game.screens.slice(game.screens.indexOf(MAZE) + 1);
      // The names above the maze are joined, so two popups at once make a single entry such as
      // 'PropModule,WorldMazeSummaryModule', and the comparison at the end fails. The flying goods
      // don't count as a popup.
      seen.push(above.filter(name => name !== 'PropCollectAnimModule').join());
      await closeTop(game);
    }
    expect(seen).toEqual(['PropModule', 'TreasureActiveTipModule', 'WorldMazeSummaryModule']);
  },
);

test('mazes expire: outside their icons go, and whoever is inside is told so and may finish', async () => {
  const game = await PlayedGame.as('veteran', player => void openMaze(player, 301, 1));
  await enter(game);
  await walk(game, 20201);
  // After four hours the first maze has run out while the player stands in it, but the second,
  // 301, is still open.
  await game.skip(4 * 3600);
  await walk(game, 20203);
  // The server goes on recording rooms for whoever is inside.
  expect(mazesOf(game.player).find(({ mazeId }) => mazeId === SHIP)!.done).toHaveProperty('20203');
  await game.tap(`${MAZE}.m_btnLeave`);
  expect(game.toasts).toContain('时辰已到，出去就散');
  expect(game.texts('AlertModule').join()).toContain('进度不留');
  await game.tap('先出去');
  await game.tap('WorldMazeSummaryModule.m_btnNo');
  // Only leaving removes the expired maze from the client's list; 301 stays until its own time is
  // up.
  expect(WorldMazeLogic.instance.getMazeList().map(maze => maze.mazeId)).toEqual([301]);
  await game.skip(4 * 3600);
  await game.run(1);
  expect(game.find<UiComponent>(ICONS).numChildren).toBe(0);
});

test('the end box of a maze that goes before it was opened comes by mail', async () => {
  const game = await PlayedGame.as('veteran', player => {
    for (const [mazeId, mapId] of [
      [SHIP, 2],
      [301, 1],
    ] as const) {
      const maze = openMaze(player, mazeId, mapId);
      // All options are done, but neither end box has been opened.
      maze.done = Object.fromEntries(maze.rooms.map(room => [room.mazeRoomId, room.optList]));
    }
  });
  const ids = mazesOf(game.player).map(({ mazeId }) => mazeId);
  const sent = () =>
    mailbox.of(game.player).letters.flatMap(({ sender, joins, goods }) => (sender === '阿盏' && joins ? goods : []));
  // The contents of both boxes together, with equal goods added up, to compare with the mails.
  const boxes = merged(ids.flatMap(id => rewardGoods(tables.row('maze', 'MazeID', id).BoxRewardID)));
  expect([ids.length, sent()]).toEqual([2, []]);
  // Both mazes have run out by then.
  await game.skip(8 * 3600);
  await game.run(1);
  expect(sent()).toEqual(boxes);
});

test('a maze that was covered by the world map, whose list drops its rooms, closes', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(DOOR, { mapId: 2, mazeId: SHIP });
  await game.tap(`${DOOR}.m_btnEnter`, 1);
  // The world map brings a new list, which drops the detail of the maze underneath.
  await game.open('WorldMainModule');
  // Closes the map; the maze screen must not come to light again without its rooms.
  await tapPlace(game, { x: 60, y: 1270 }, 1);
  expect(game.screens).toEqual(['MainSceneModule']);
});

test.each([
  [0, 3, 5, '3/3', true],
  [11, 4, 5, '4/4', true],
  [0, 3, 0, '3/3', false],
])('at VIP %i with %i free hunts and %i left today', async (vipLevel, free, left, text, isRed) => {
  const game = await PlayedGame.as('veteran', player => {
    vip.of(player).level = vipLevel;
    freeHunts.of(player).freeRefreshTimes = free;
    // The day allows 5 ordinary hunts, so `used` is 5 minus those left.
    expeditions.of(player).used = { 1: 5 - left };
  });
  await game.open('WorldMazeTreasureModule');
  // The text contains markup for colours and the like, which is cut out before the comparison.
  expect(game.texts('WorldMazeTreasureModule.m_richLeft').join().replace(/<.*?>/g, '')).toBe(`免费次数：${text}`);
  expect(WorldMazeLogic.instance.isLowRed()).toBe(isRed);
});

test('a day without hunts left says so before it asks whether the open maze may go', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Two hunts of type 2 use up the day, and with 301 there is an open maze to ask about. The
    // toast has to come first, without the question.
    expeditions.of(player).used = { 2: 2 };
    openMaze(player, 301, 1);
  });
  await game.open('WorldMazeTreasureModule');
  await game.tap('高阶探宝');
  expect(game.toasts).toEqual(['今天探够了，明天再来']);
  expect(game.screens).not.toContain('AlertModule');
});

test('tapping on while a new maze opens asks nothing about it', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('WorldMainModule');
  await game.open('WorldMazeTreasureModule');
  game.server.trouble.late = 2.5;
  await game.tap('普通探宝');
  await game.tap('AlertModule.m_btnYes');
  // The new maze is still on its way. This tap must not bring up a question about replacing it.
  await game.tap('普通探宝');
  await game.until('the new maze', () => !game.screens.includes('WorldMazeTreasureModule'));
  await game.run(1);
  expect(game.screens).toEqual(['WorldMainModule']);
});

test('free hunts go before maps, the day has its limit, and an item resets it', async () => {
  const game = await PlayedGame.as('veteran');
  const maps = game.player.count(ITEM_ID.LOW_TREASURE_MAP);
  for (let hunts = 0; hunts < 6; hunts++) {
    await game.open('WorldMazeTreasureModule');
    await game.tap('普通探宝');
    // The first five hunts each want a yes. The sixth is refused at once, so there is nothing to
    // confirm.
    if (hunts < 5) await game.tap('AlertModule.m_btnYes', 1);
  }
  const logic = WorldMazeLogic.instance;
  expect(game.toasts).toContain('今天探够了，明天再来');
  // Of the five hunts three were free, so two cost a map. One maze is left, since each hunt
  // replaces the one before.
  expect([game.player.count(ITEM_ID.LOW_TREASURE_MAP), logic.isLowRed(), logic.getMazeList().length]).toEqual([
    maps - 2,
    false,
    1,
  ]);
  const { itemId, uuid } = BagLogic.instance.getItemInfoByItemId(ITEM_ID.WORLD_MAZE_RESET)[0]!;
  BagItemLogic.instance.useItem(itemId, uuid, 1);
  await game.run(1);
  expect(logic.lowLeft).toBe(5);
  // With 5 hunts left again, a second reset asks first, as registered in the constructor of
  // `WorldMazeLogic`.
  BagItemLogic.instance.useItem(itemId, uuid, 1);
  await game.shown('AlertModule');
});

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  // A second player gets maze 401 in addition and speaks to the server directly, past the screens
  // and their checks.
  openMaze(game.server.createPlayer('other', 'veteran'), 401, 1);
  const other = await game.join('other');
  const step = { mazeId: SHIP, mazeRoomId: 20201, optionId: 2020101, dlgId: 4000801, option: 1, para: '' };
  // In order: a room with no way to it yet, an option done already, one that isn't in this room, a
  // box not yet reached and a difficulty not yet open.
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN, { mazeId: SHIP, mazeRoomId: 20207 })).toThrow('走不到');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAZE_EVENT, step)).toThrow('办过了');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAZE_EVENT, { ...step, optionId: 2020702 })).toThrow('没有这回事');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX, { mazeId: SHIP })).toThrow('没走到');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_MAZE_RAND_DIFFICULTY, { mazeId: 401, difficult: 3 })).toThrow('进不去');
});

test('the way out leads over the yes of a question, and a wanderer finds it', async () => {
  const game = await PlayedGame.as('veteran');
  await enter(game);
  await walk(game, 20201);
  const from = Date.now();
  // With 0 steps the wanderer does nothing but look for the way back, and the time limit catches
  // one that walks in circles.
  await new Wanderer(game, { seed: 1, steps: 0 }).goBack();
  expect(Date.now() - from, 'without going round in circles').toBeLessThan(30_000);
});
