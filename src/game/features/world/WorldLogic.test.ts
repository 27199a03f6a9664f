/*
 * Checks `WorldLogic` with small tables and hand-made server replies, without any request being
 * sent by the tests. The room and option tests put their own tables in place through `useRooms`
 * and then ask the logic about them. The other two feed replies in sequence and compare what is
 * held before and after.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import type * as msg from '#src/gen/messages';
import { useTables } from '#test/config';
import { World } from '#test/world';

const world = new World();
beforeAll(() => world.loadConfig());
// The logic is a singleton, so rooms, counters and npc data from one test would otherwise still be
// there in the next.
beforeEach(() => WorldLogic.destroy());
afterAll(() => world.close());

const room = (RoomID: number, RoomNum: string, UnlockType = 0, OptionID = '') => ({
  RoomID,
  RoomNum,
  UnlockType,
  OptionID,
});
/**
 * Map 1 and building 1 have `UnlockType` 0 and are open from the start, so the outcome depends on
 * the rooms alone.
 */
function useRooms(rooms: ReturnType<typeof room>[], options: object[] = []): void {
  useTables({
    world_map: [{ MapID: 1, UnlockType: 0, Build: '1', RandomBuild: '', Priority: 1 }],
    world_build: [{ BuildID: 1, UnlockType: 0, Room: rooms.map(one => one.RoomID).join() }],
    world_room: rooms,
    world_option: options,
  });
}

it.each([
  ['behind open rooms', '1,2', true],
  ['behind an open and a locked room', '1,3', false],
  ['behind a room that lies behind a locked one', '4', false],
  ['with a locked room after the 0', '0,3', true],
  ['behind itself', '9', true],
])('decides whether a room %s can be reached', (_what, before, expected) => {
  // Room 3 is the locked one: its `UnlockType` is not 0 and no reply has named it. Room 4 is open
  // itself but lies behind 3, so '4' must fail one step further back.
  useRooms([room(1, '0'), room(2, '1'), room(3, '1', 1008), room(4, '3'), room(9, before)]);
  expect(WorldLogic.instance.isGridCanGo(1, 1, 9)).toBe(expected);
});

// A and C bring B up; B takes itself away.
it.each([
  { initial: 1, a: 0, c: 0, b: 0, state: 'neither' },
  { initial: 1, a: 1, c: 0, b: 0, state: 'refreshed' },
  { initial: 1, a: 1, c: 0, b: 1, state: 'removed' },
  { initial: 1, a: 1, c: 1, b: 1, state: 'refreshed' },
  { initial: 0, a: 0, c: 0, b: 0, state: 'refreshed' },
  { initial: 0, a: 0, c: 0, b: 1, state: 'removed' },
])('an option is $state: Initial $initial, brought up $a + $c times, done $b times', ({ initial, a, b, c, state }) => {
  const option = (OptionID: number, OptionRefresh: string, OptionRemove: string) => ({
    OptionID,
    AffairID: OptionID,
    Initial: initial,
    OptionRefresh,
    OptionRemove,
  });
  // The cases fit a tally for option 2 in which `Initial` 0 counts as one: 1 + 1 brought up
  // against 1 done leaves it refreshed, 1 against 1 leaves it removed.
  useRooms([room(1, '0', 0, '1,2,3')], [option(1, '2', ''), option(2, '', '2'), option(3, '2', '')]);
  const logic = WorldLogic.instance;
  const affairList = [a, b, c].map((times, i) => ({ optId: i + 1, times }));
  logic.setBuildInfo({ buildId: 1, roomList: [{ roomId: 1, affairList }] } as msg.DivineLandBuildInfoSC);
  expect([logic.isOptInRefresh(2), logic.isOptInDel(2)]).toEqual([state === 'refreshed', state === 'removed']);
});

it('keeps a jewellery box through a step that is not passed', () => {
  const logic = WorldLogic.instance;
  const jewelleryBox = { roomId: 10101, optId: 1010190, boxId: 101, boxLv: 1 };
  logic.setBuildInfo({ mapId: 1, buildId: 101, roomList: [], exploreProgress: 0, jewelleryBox });
  // Both flags go through the same logic in order, so the second step finds the box that the first
  // one left.
  const boxAfter = (eventFlag: number) => {
    logic.setJewelleryBoxEventInfo({ buildId: 101, result: { eventFlag } } as msg.PickJewelleryBoxSC);
    return logic.getUnlockBuildDetail(101)?.jewelleryBoxInfo;
  };
  expect([0, 1].map(boxAfter)).toEqual([jewelleryBox, null]);
});

it('tells after a challenge what was gained and how things stood before', () => {
  const logic = WorldLogic.instance;
  const npcId = 1020101;
  const told = vi.fn();
  const challenge = { npcId, chNum: 2, chDegree: 0, drawNum: 5, chOver: 0 } as msg.NPCChallengeSC;
  logic.updateNpcBattle(challenge, told);
  logic.initNpcData({ npcId, favLv: 1, chNum: 1, chDegree: 3, drawNum: 2 } as msg.NPCDataSC);
  logic.updateNpcBattle(challenge, told);
  // The first challenge arrives before the npc's data and must not call back, hence a single call.
  // The gain of 3 is `drawNum` going from 2 to 5.
  expect(told.mock.calls).toEqual([[true, 3, 1, 3]]);
  expect([logic.oldNpcData.get(npcId)?.npcData.chNum, logic.getNpcDataByNpcId(npcId)?.chNum]).toEqual([1, 2]);
  expect(logic.getNpcNextLevelCfg(npcId)?.IntimacyLevel).toBe(2);
});
