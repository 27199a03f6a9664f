/** Of the world and what lies beside it. */
export const mworldEvent = {
  WORLD_TASK_INFO: 'WORLD_TASK_INFO',
  /** With the map. */
  UPDATE_BUILD_PROGRESS_RED_DOT: 'UPDATE_BUILD_PROGRESS_RED_DOT',
  /** With what a figure offers, and where. */
  UPDATE_NPC_RED_DOT: 'UPDATE_NPC_RED_DOT',
  /** With the server's message. */
  UPDATE_BUILD_EARN: 'UPDATE_BUILD_EARN',
  /** With one map's share. */
  UPDATE_MAP_ERAN: 'UPDATE_MAP_ERAN',
  /** With the map. */
  WORLD_UNLOCK_MAP: 'WORLD_UNLOCK_MAP',
  UPDATE_WORLD_NPC_DATA: 'UPDATE_WORLD_NPC_DATA',

  MAZE_LIST: 'MAZE_LIST',
  /** The player has been told of the better maps. */
  MAZE_RED: 'MAZE_RED',
  MAZE_UPDATE_FREE_TREASURE: 'MAZE_UPDATE_FREE_TREASURE',

  RES_EVENT_LIST: 'RES_EVENT_LIST',
  UPDATE_RES_INSTANCE_RED_DOT: 'UPDATE_RES_INSTANCE_RED_DOT',
} as const;
