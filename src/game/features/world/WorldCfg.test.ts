/*
 * Checks the room graphs and lookups of WorldCfg, partly on small hand-made tables and partly on
 * the whole sample config. Broken data is mostly reported as logged faults instead of exceptions,
 * so the tests read the log as well as the results.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { mtrace } from '#src/framework';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { useTables } from '#test/config';
import { World } from '#test/world';

const world = new World();
beforeAll(() => world.loadConfig());
afterAll(() => world.close());
/**
 * Each test that provokes faults reads them itself; a later one expects to find none.
 */
const said = () => mtrace.takeFaults().join('\n');

it('lays out a random maze by the places its rooms are numbered with', () => {
  useTables({
    maze_randbuild: [{ MazeID: 9, Difficulty: 2, RoomPicID: 4 }],
    maze_option: [
      { OptionID: 50, OptionType: 1 },
      { OptionID: 51, OptionType: 4 },
    ],
  });
  const room = (mazeRoomId: number, preNodeList: number[], optList: number[]) => ({ mazeRoomId, preNodeList, optList });
  WorldCfg.formatRandomMaze({
    mazeId: 9,
    difficulty: 2,
    mazeRoomList: [room(1, [8, 3], [1]), room(2, [8], [51]), room(8, [15], [50]), room(15, [], [2]), room(3, [2], [])],
  });
  // Rooms lead from high ids to low ones only.
  expect(said()).toMatch(/^\S+ \S+ format random maze tree error,not find grid cfg!!! 3 prev grid 2 @error@$/);
  // Room 15 has no predecessor and is the start. It leads to 8, and 8 to 2 and 1, each step
  // towards the exit being 240 lower in y.
  const tree = WorldCfg.getMazeTree(9);
  expect([15, 8, 1, 2].map(id => [tree.map[id]!.x, tree.map[id]!.y])).toEqual([
    [0, 480],
    [0, 240],
    [0, 0],
    [200, 0],
  ]);
  // Keyed by room, then by predecessor. Room 3 keeps an empty entry because its only predecessor,
  // 2, was refused.
  expect(tree.line).toEqual({ 8: { 15: [1] }, 3: {}, 2: { 8: [3] }, 1: { 8: [1], 3: [2] } });
  // Only options 50 and 51 have rows in the table, and they make one battle and one event; ids 1
  // and 2 count as neither.
  expect(tree).toMatchObject({ startId: 15, endId: [1], battleTot: 1, eventTot: 1 });
  expect([tree.map[8]!.next, tree.map[1]!.next, tree.map[8]!.cfg.RoomPicID]).toEqual([[2, 1], undefined, 4]);
});

it('follows the rooms of a building from its door', () => {
  const room = (RoomID: number, RoomNum: string) => ({ RoomID, RoomNum, Position: '1,2', OptionID: '' });
  useTables({
    world_build: [{ BuildID: 1, Room: '5,6,7,8' }],
    world_room: [room(5, '0'), room(6, '5'), room(7, '5,8'), room(8, '8')],
  });
  const { startId, map } = WorldCfg.getWorldGridTree(1);
  // Room 5 with number 0 is the door. The faulty links of 7 and 8 are reported, yet the sound ones
  // still form a tree.
  expect([startId, map[5]!.prev, map[5]!.next, map[6]!.next]).toEqual([5, undefined, [6, 7], undefined]);
  const faults = said();
  expect(faults).toContain('world tree error,not find grid cfg!!! 7 prev grid 8');
  expect(faults).toContain('world tree error,pre gridId can not include self!!! 8');
});

it('ends a fixed maze at its exits', () => {
  const room = (RoomID: number, RoomNum: string, OptionID: string, LineType = '1_0') => ({
    RoomID,
    MazeID: 3,
    RoomNum,
    OptionID,
    LineType,
    Position: '0,0',
  });
  useTables({
    maze_room: [room(1, '0', '2'), room(2, '1', '50_51'), room(3, '2,1', '1', '1_0,2_40')],
    maze_option: [
      { OptionID: 50, OptionType: 2 },
      { OptionID: 51, OptionType: 5 },
    ],
  });
  // Line types pair with predecessors by position: room 3 has 2,1 and 1_0,2_40, so the line from 2
  // is [1, 0] and the one from 1 is [2, 40].
  expect(WorldCfg.getMazeTree(3)).toMatchObject({
    startId: 1,
    endId: [3],
    line: { 2: { 1: [1, 0] }, 3: { 1: [2, 40], 2: [1, 0] } },
    battleTot: 1,
    eventTot: 0,
  });
  expect(WorldCfg.getMazeTreeRoom(3, 3)!.next).toBeUndefined();
});

it('finds the place of every deed, and all graphs of the sample world whole', () => {
  for (const task in WorldCfg.getWorldTaskCfg())
    expect(WorldCfg.getMapByTaskId(task), task).toEqual(expect.any(Number));
  // Built only for the faults this may log, which are read two lines further on.
  for (const building in WorldCfg.getWorldBuildCfg()) WorldCfg.getWorldGridTree(building);
  for (const maze in WorldCfg.getMazeRoomByMazeId()) expect(WorldCfg.getMazeTree(maze).endId).not.toEqual([]);
  expect(said()).toBe('');
  expect(WorldCfg.getMapByAffairId(5)).toBeNull();
  expect(said()).toContain('1can not find optId ');
  // The same unknown event gives null and a fault above, but an exception here.
  expect(() => WorldCfg.getBuildByAffairId(5)).toThrow();
});

it('has a picture and a text, or none', () => {
  useTables({ world_resource: [{ ID: 1, ResourceIndex: 'abc' }], maze_text: [] });
  expect([1, 2].map(id => WorldCfg.getWorldMapResUrl(id))).toEqual(['ui://SceneMap/abc', '']);
  expect(WorldCfg.getMazeTreasureHelperContent(1)).toBe('');
});
