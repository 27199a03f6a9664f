import type { List } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { mworldConst } from './WorldConst';

const { LINE_TYPE, MAZE_OPT_ID, MAZE_OPT_TYPE, RANDOM_MAZE_ROW_COL } = mworldConst;

export interface GridTreeNode<Room> {
  gridId: number;
  x: number;
  y: number;
  /** None for the first room. */
  prev?: List<number>;
  /** None where no room follows. */
  next?: number[];
  cfg: Room;
}

/** The rooms of a building and how one leads to another. */
export interface GridTree {
  startId: number;
  map: Record<Id, GridTreeNode<Row<'world_room'>>>;
}

/** The fields that all maze rooms share, whether they come from the tables or from the server. */
export type MazeRoom = Pick<Row<'maze_room'>, 'RoomID' | 'MazeID' | 'RoomNum' | 'OptionID' | 'RoomPicID'>;

export interface MazeGridTree {
  startId: number;
  map: Record<Id, GridTreeNode<MazeRoom>>;
  /** Rooms that lead out. */
  endId: number[];
  /** Room to one before it: how the line between them runs and, perhaps, how far aside. */
  line: Record<Id, Record<Id, List<number> | undefined>>;
  /** The rooms with major fights and important dialogues. */
  battleTot: number;
  eventTot: number;
}

/** A random maze as the server lays it out. A room's id is also its place, counted row by row from 1. */
export interface RandomMazeLayout {
  mazeId: number;
  mazeRoomList: { mazeRoomId: number; optList: number[]; preNodeList: number[] }[];
  difficulty: number;
}

/** Each room must stand behind those that lead to it. */
export function buildingTree(rooms: List<Row<'world_room'>>): GridTree {
  const tree: GridTree = { startId: rooms[0]?.RoomID ?? 0, map: {} };
  rooms.forEach((cfg, i) => {
    const node = nodeOf(cfg, cfg.Position);
    tree.map[cfg.RoomID] = node;
    if (i) linkRoom(tree.map, node, cfg.RoomNum, 'world tree error');
    else node.next = [];
  });
  return tree;
}

export function mazeTree(rooms: List<Row<'maze_room'>>): MazeGridTree {
  const tree = newMaze(rooms[0]?.RoomID ?? 0);
  rooms.forEach((cfg, i) => {
    const node = { ...nodeOf<MazeRoom>(cfg, cfg.Position), next: [] };
    tree.map[cfg.RoomID] = node;
    countOptions(tree, cfg.OptionID);
    if (!i) return;
    tree.line[cfg.RoomID] = Object.fromEntries(cfg.RoomNum.map((before, k) => [before, cfg.LineType[k]]));
    linkRoom(tree.map, node, cfg.RoomNum, 'maze tree error');
    markExit(tree, node);
  });
  return tree;
}

/** Rooms lead from high ids to low ones. */
export function randomMazeTree({ mazeId, mazeRoomList }: RandomMazeLayout, RoomPicID: number): MazeGridTree {
  const rooms = mazeRoomList.sort((a, b) => b.mazeRoomId - a.mazeRoomId);
  const tree = newMaze(rooms[0]?.mazeRoomId ?? 0);
  rooms.forEach(({ mazeRoomId: RoomID, optList: OptionID, preNodeList: RoomNum }, i) => {
    const { x, y } = randomMazePlace(RoomID);
    const node: GridTreeNode<MazeRoom> = {
      ...nodeOf({ RoomID, MazeID: mazeId, RoomNum, OptionID, RoomPicID }, [x, y]),
      next: [],
    };
    countOptions(tree, OptionID);
    if (i) {
      const lines: Record<Id, number[]> = (tree.line[RoomID] = {});
      for (const { gridId, x: from } of linkRoom(tree.map, node, RoomNum, 'format random maze tree error'))
        lines[gridId] = [from === x ? LINE_TYPE.Y_AXIS : from > x ? LINE_TYPE.L_POLY : LINE_TYPE.R_POLY];
      markExit(tree, node);
    }
    tree.map[RoomID] = node;
  });
  return tree;
}

export function randomMazePlace(roomId: number): { x: number; y: number; rowIdx: number; colIdx: number } {
  const { COL, WIDTH, HEIGHT, COL_PADDING, ROW_PADDING } = RANDOM_MAZE_ROW_COL;
  const rowIdx = Math.floor((roomId - 1) / COL);
  const colIdx = (roomId - 1) % COL;
  return { x: colIdx * (WIDTH + COL_PADDING), y: rowIdx * (HEIGHT + ROW_PADDING), rowIdx, colIdx };
}

export function battlesAndEvents(optionIds: List<number>): { battleTot: number; eventTot: number } {
  const tot = { battleTot: 0, eventTot: 0 };
  for (const id of optionIds) {
    if (id === MAZE_OPT_ID.START || id === MAZE_OPT_ID.EXIT) continue;
    const type = GameCfg.getCfgByNameAndKey('maze_option', 'OptionID', id)?.OptionType;
    if (type === MAZE_OPT_TYPE.BOSS_FIGHT || type === MAZE_OPT_TYPE.CREAM_FIGHT) tot.battleTot++;
    else if (type === MAZE_OPT_TYPE.KEY_DIALOG) tot.eventTot++;
  }
  return tot;
}

const newMaze = (startId: number): MazeGridTree => ({
  startId,
  map: {},
  endId: [],
  line: {},
  battleTot: 0,
  eventTot: 0,
});
const nodeOf = <Room extends { RoomID: number }>(cfg: Room, [x = 0, y = 0]: List<number>): GridTreeNode<Room> => ({
  gridId: cfg.RoomID,
  x,
  y,
  cfg,
});

/** Links the preceding rooms to this one, and returns them. */
function linkRoom<Room>(
  map: Record<Id, GridTreeNode<Room>>,
  node: GridTreeNode<Room>,
  prev: List<number>,
  what: string,
): GridTreeNode<Room>[] {
  const { gridId } = node;
  node.prev = prev;
  if (prev.includes(gridId)) miss(`${what},pre gridId can not include self!!!`, gridId, 'prev grid', prev);
  return prev.flatMap(id => {
    const before = map[id];
    if (!before) return miss(`${what},not find grid cfg!!!`, gridId, 'prev grid', id) ?? [];
    if (!before.next?.includes(gridId)) (before.next ??= []).push(gridId);
    return before;
  });
}

function countOptions(tree: MazeGridTree, optionIds: List<number>): void {
  const { battleTot, eventTot } = battlesAndEvents(optionIds);
  tree.battleTot += battleTot;
  tree.eventTot += eventTot;
}

function markExit(tree: MazeGridTree, node: GridTreeNode<MazeRoom>): void {
  if (!node.cfg.OptionID.includes(MAZE_OPT_ID.EXIT)) return;
  tree.endId.push(node.gridId);
  delete node.next;
}
