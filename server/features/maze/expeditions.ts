// A player's mazes: their rooms, what is done in them, and the records that the client gets.
import { BOX_TAKEN, FULLY_EXPLORED } from '#src/game/features/maze/WorldMazeConst';
import { mworldConst } from '#src/game/features/world/WorldConst';
import type { MazeInfo, MazeSettleMentSC, SingleMazeInfoSC } from '#src/gen/fields';
import { HOUR } from '../../core/calendar';
import type { Goods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached } from '../../core/progress';
import type { Random } from '../../core/Random';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const { MAZE_TYPE, MAZE_OPT_ID, MAZE_OPT_TYPE, MAZE_OPT_HIDE_FLAG, RANDOM_MAZE_ROW_COL } = mworldConst;
const { BOSS_FIGHT, CREAM_FIGHT, KEY_DIALOG } = MAZE_OPT_TYPE;
const [LOW_HOURS, HIGH_HOURS] = [4, 8];
/** Of a random maze: the rooms side by side between the start and the end, in any order. */
const FLOOR_WIDTHS = [2, 1, 2, 1];

export interface Room {
  mazeRoomId: number;
  optList: number[];
  preNodeList: number[];
}

export interface Maze {
  mazeId: number;
  mazeType: number;
  mapId: number;
  until: number;
  /** The time inside, up to the last request from there. None before it is entered. */
  spent?: number;
  seenAt?: number;
  /** Of a random maze, once chosen. Until then it has no rooms. */
  difficult: number;
  /** The first is the start. */
  rooms: Room[];
  /** The options done, by opened room. */
  done: Record<number, number[]>;
  bag: Goods[];
  isBoxTaken: boolean;
  /** When it was last entered. */
  lastProcess: number;
}

export const expeditions = new PlayerState(
  'mazes',
  () => ({
    /** By type. One whose time is up stays until it is left or replaced, so that whoever is inside can settle. */
    mazes: {} as Partial<Record<number, Maze>>,
    /** Today's, by type. */
    used: {} as Partial<Record<number, number>>,
    /** The highest difficulty cleared, by random maze. */
    cleared: {} as Partial<Record<number, number>>,
  }),
  ({ mazes }, _player, sift) => {
    for (const { rooms, done, bag } of Object.values(mazes).filter(maze => !!maze)) {
      for (const options of [...rooms.map(({ optList }) => optList), ...Object.values(done)])
        sift(options, tables.has('maze_option', 'OptionID'));
      sift(bag, ({ itemId }) => !!tables.find('item', 'ItemID', itemId));
    }
  },
);

export const mazesOf = (player: Player): Maze[] => Object.values(expeditions.of(player).mazes).filter(maze => !!maze);
export const isLive = (player: Player, maze: Maze): boolean => maze.until > player.game.clock.now();
export const optionOf = (optionId: number): Row<'maze_option'> => tables.row('maze_option', 'OptionID', optionId);
export const difficultiesOf = (mazeId: number) => tables.where('maze_randbuild', 'MazeID', mazeId);

/** Replaces the player's maze of that type. */
export function openMaze(player: Player, mazeId: number, mapId: number): Maze {
  const isHigh = !!tables.find('maze_advance', 'MazeID', mazeId);
  const mazeType = isHigh ? MAZE_TYPE.HIGH : MAZE_TYPE.LOW;
  return (expeditions.of(player).mazes[mazeType] = {
    mazeId,
    mazeType,
    mapId,
    until: player.game.clock.now() + (isHigh ? HIGH_HOURS : LOW_HOURS) * HOUR,
    difficult: 0,
    rooms: tables
      .where('maze_room', 'MazeID', mazeId)
      .map(row => ({ mazeRoomId: row.RoomID, optList: [...row.OptionID], preNodeList: row.RoomNum.filter(Boolean) })),
    done: {},
    bag: [],
    isBoxTaken: false,
    lastProcess: 0,
  });
}

/** Floors of one or two rooms from the bottom up, with the boss and the ways out in the last. An id is also a place. */
export function randomRooms(random: Random, optionIds: readonly number[]): Room[] {
  const { COL } = RANDOM_MAZE_ROW_COL;
  const middle = Math.floor(COL / 2);
  const widths = [1, ...random.shuffled(FLOOR_WIDTHS), 1];
  const floors = widths.map((width, floor) =>
    (width === 1 ? [middle] : [middle - 1, middle + 1]).map(column => ({
      column,
      id: (widths.length - 1 - floor) * COL + column + 1,
    })),
  );
  const rooms = floors.flatMap((places, floor) =>
    places.map(({ id, column }): Room => {
      const below = (floors[floor - 1] ?? []).filter(place => Math.abs(place.column - column) <= 1);
      return { mazeRoomId: id, optList: [], preNodeList: below.map(place => place.id) };
    }),
  );
  const isBoss = (id: number) => optionOf(id).OptionType === BOSS_FIGHT;
  const ordinary = random.shuffled(rooms.slice(0, -1));
  random
    .shuffled(optionIds.filter(id => !isBoss(id)))
    .forEach((id, i) => ordinary[i % ordinary.length]!.optList.push(id));
  rooms.at(-1)!.optList = [MAZE_OPT_ID.EXIT, MAZE_OPT_ID.START, ...optionIds.filter(isBoss)];
  return rooms;
}

export function canEnter({ rooms, done }: Maze, { preNodeList }: Room): boolean {
  const canLeave = ({ mazeRoomId, optList }: Room) =>
    mazeRoomId in done && optList.every(id => !optionOf(id).isMust || done[mazeRoomId]!.includes(id));
  return !preNodeList.length || rooms.some(room => preNodeList.includes(room.mazeRoomId) && canLeave(room));
}

/** In percent. Merchants and ways out stay listed, and do not count. */
export function processOf({ rooms, done }: Maze): number {
  const count = (ids: number[]) => ids.filter(id => optionOf(id).isHide === MAZE_OPT_HIDE_FLAG).length;
  const total = count(rooms.flatMap(room => room.optList));
  return total && Math.floor((FULLY_EXPLORED * count(Object.values(done).flat())) / total);
}

export function infoOf(player: Player, maze: Maze): Required<Omit<MazeInfo, 'mazePos'>> {
  const { mazeId, mapId, mazeType, difficult } = maze;
  const allowed = difficultiesOf(mazeId).filter(row => isReached(player, row.UnlockType, row.UnlockProgress));
  return {
    mazeId,
    mapId,
    mazeType,
    difficult,
    diffTime: maze.until,
    rewardList: maze.bag,
    process: processOf(maze),
    boxId: maze.isBoxTaken ? BOX_TAKEN : 0,
    maxDifficulty: allowed.at(-1)?.Difficulty ?? 0,
    maxPassDifficulty: expeditions.of(player).cleared[mazeId] ?? 0,
  };
}

export const layoutOf = ({ mazeId, rooms, difficult }: Maze) => ({
  mazeId,
  mazeRoomList: rooms,
  difficulty: difficult,
});

export const detailOf = (player: Player, maze: Maze): SingleMazeInfoSC => ({
  mazeSingleInfo: infoOf(player, maze),
  mazeNodeList: Object.entries(maze.done).map(([id, affairList]) => ({ mazeRoomId: Number(id), affairList })),
  randomMazeCfg: maze.difficult ? layoutOf(maze) : undefined,
});

export function settlementOf(maze: Maze): MazeSettleMentSC {
  const types = Object.values(maze.done).flatMap(ids => ids.map(id => optionOf(id).OptionType));
  return {
    mazeId: maze.mazeId,
    process: processOf(maze),
    lastProcess: maze.lastProcess,
    sumTime: maze.spent ?? 0,
    fightCounts: types.filter(type => type === BOSS_FIGHT || type === CREAM_FIGHT).length,
    affairCounts: types.filter(type => type === KEY_DIALOG).length,
    rewardList: maze.bag,
  };
}
