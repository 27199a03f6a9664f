/*
 * Lists the gallery pictures of the mazes: the door, the map, the walk through the rooms, and the
 * bag, summary and end box. Most maze pictures go through inMaze, which opens the door, enters and
 * then taps on. What the player has already opened or done is arranged on the server side before
 * that.
 */
import type { Player } from '#server/core/Player';
import { mazesOf, openMaze } from '#server/features/maze/expeditions';
import type { ServedGame } from '#test/ServedGame';
import { type EntryOptions, picture } from '../GalleryEntry';

const MAZE = 'WorldMazeMainModule';
const DOOR = 'WorldMazeEnterTipModule';
const SHIP = { mapId: 2, mazeId: 202 };
const BOX = { mapId: 13, mazeId: 401 };

/**
 * openMaze takes the maze id first and the map id second, the reverse of the order in BOX.
 */
const withBox = (player: Player) => void openMaze(player, BOX.mazeId, BOX.mapId);
function explored(player: Player): void {
  // Only mazes the player has at this moment are filled. In each room the options with an id above
  // 2 count as done, so options 1 and 2 stay open.
  for (const maze of mazesOf(player))
    for (const room of maze.rooms) maze.done[room.mazeRoomId] = room.optList.filter(id => id > 2);
}

/** Rooms are numbered as the graph creates them: along its first way to the end, then the side rooms. */
const room = (index: number) => `${MAZE}.m_gridLayer.m_moveComp.m_gridCtx.${index}`;
const inMaze = (name: string, maze: typeof SHIP, taps: string[], more: EntryOptions = {}) =>
  picture(name, {
    async play(game: ServedGame) {
      await game.open(DOOR, maze);
      // The taps run strictly one after another, since a later target may exist only on the screen
      // that an earlier tap brought up.
      for (const target of ['进入迷宫', ...taps]) await game.tap(target, 1.2);
    },
    ...more,
  });
const LEAVE = `${MAZE}.m_btnLeave`;

export const entries = [
  picture('WorldMazeTreasureModule'),
  picture('WorldMazeTreasuerHelperModule'),
  picture(DOOR, { data: SHIP }),
  picture(`${DOOR} random`, { arrange: withBox, data: BOX }),
  picture(`${DOOR} difficulties`, {
    arrange: withBox,
    async play(game) {
      await game.open(DOOR, BOX);
      await game.tap(`${DOOR}.m_iconLvBg`);
    },
  }),
  picture('WorldMazeMapModule', { arrange: withBox, data: { mapId: 1 } }),
  inMaze(`${MAZE} start`, SHIP, [room(0)]),
  inMaze(MAZE, SHIP, [0, 1, 2].map(room)),
  inMaze(`${MAZE} end`, SHIP, [0, 1, 2, 3, 4].map(room), { arrange: explored, tall: true }),
  inMaze(`${MAZE} random`, BOX, [room(0)], { arrange: withBox }),
  inMaze('WorldMazeBagModule', SHIP, ['所得']),
  inMaze('WorldMazeSummaryModule', SHIP, [LEAVE, '先出去']),
  inMaze('WorldMazeEndBoxModule', SHIP, [LEAVE], { arrange: explored }),
  inMaze('WorldMazeSummaryModule complete', SHIP, [LEAVE], {
    arrange(player) {
      // The rooms are marked first, then the box of the player's first maze. The player must have
      // at least one maze, or the assignment throws.
      explored(player);
      mazesOf(player)[0]!.isBoxTaken = true;
    },
  }),
];
