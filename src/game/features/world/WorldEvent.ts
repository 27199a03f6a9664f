import { withData } from '#src/framework';
import type {
  ActiveNPCUpdateSC,
  BuildEarnGetRewardSC,
  MapEarnInfo,
  MazeShopBuySC,
  MazeShopSC,
  NPCShopBuySC,
} from '#src/gen/messages';

/** Of the world and what lies beside it. */
export const mworldEvent = {
  WORLD_TASK_INFO: 'WORLD_TASK_INFO',
  UPDATE_BUILD_PROGRESS_RED_DOT: withData<{ mapId: number }>('UPDATE_BUILD_PROGRESS_RED_DOT'),
  UPDATE_NPC_RED_DOT: withData<ActiveNPCUpdateSC['activeNPC']>('UPDATE_NPC_RED_DOT'),
  UPDATE_BUILD_EARN: withData<BuildEarnGetRewardSC>('UPDATE_BUILD_EARN'),
  /** With one map's share. */
  UPDATE_MAP_ERAN: withData<MapEarnInfo>('UPDATE_MAP_ERAN'),
  WORLD_UNLOCK_MAP: withData<{ mapId: number }>('WORLD_UNLOCK_MAP'),
  UPDATE_WORLD_NPC_DATA: 'UPDATE_WORLD_NPC_DATA',

  UPDATE_WORLD_NPC_PAY: withData<NPCShopBuySC>('UPDATE_WORLD_NPC_PAY'),

  UPDATE_SHOP_INFO: withData<MazeShopSC>('UPDATE_SHOP_INFO'),
  UPDATE_SHOP_BUY_INFO: withData<MazeShopBuySC>('UPDATE_SHOP_BUY_INFO'),
  MAZE_LIST: 'MAZE_LIST',
  /** The player has been told of the better maps. */
  MAZE_RED: 'MAZE_RED',
  MAZE_UPDATE_FREE_TREASURE: 'MAZE_UPDATE_FREE_TREASURE',

  RES_EVENT_LIST: 'RES_EVENT_LIST',
  UPDATE_RES_INSTANCE_RED_DOT: 'UPDATE_RES_INSTANCE_RED_DOT',
} as const;
