/*
 * Names the events that the world logics fire and ties a name to the type of its data where it
 * carries some. Entries made with `withData` are dispatched together with a payload, such as `{
 * mapId }` for `WORLD_UNLOCK_MAP`; the plain strings carry nothing, so their listeners read the
 * new state from the logic. The names fall into three groups by the object that fires them, and a
 * listener has to be registered on that same object. `WorldLogic` changes its own state before it
 * dispatches, so a listener can query it straight away.
 */
import { withData } from '#src/framework';
import type {
  ActiveNPCOption,
  BuildEarnGetRewardSC,
  DivineLandAffairSC,
  DivineLandBuildInfoSC,
  DivineLandInfo,
  DivineLandMapInfoSC,
  MapEarnInfo,
  MazeAffairSC,
  MazeBossBoxSC,
  MazeInfo,
  MazeSettleMentSC,
  MazeShopBuySC,
  MazeShopSC,
  NPCDrawSC,
  NPCShopBuySC,
  PickJewelleryBoxSC,
  PushComprehendBuildSC,
  ResourceMissionAffairBuySC,
  ResourceMissionFastPassSC,
  ResourceMissionSC,
} from '#src/gen/messages';

/**
 * Several payloads are the server's reply itself, and `WorldLogic` keeps parts of that same
 * object: the `roomList` that comes with `WORLD_BUILD_INFO` is the very array it stores. Listeners
 * should therefore treat a payload as read-only. The two room events also differ in when they
 * fire: `WORLD_EVENT` is left out for a step that was not passed, while
 * `WORLD_EVENT_JEWELLERY_BOX` comes either way, so its listener has to look at the result.
 */
export const mworldEvent = {
  // Fired on `WorldLogic`.
  WORLD_INFO: 'WORLD_INFO',
  WORLD_UNLOCK_MAP: withData<{ mapId: number }>('WORLD_UNLOCK_MAP'),
  WORLD_UNLOCK_BUILD: 'WORLD_UNLOCK_BUILD',
  WORLD_UNLOCK_ROOM: withData<{ mapId: number; buildId: number; roomId: number }>('WORLD_UNLOCK_ROOM'),
  WORLD_MAP_INFO: withData<DivineLandMapInfoSC>('WORLD_MAP_INFO'),
  WORLD_BUILD_INFO: withData<DivineLandBuildInfoSC>('WORLD_BUILD_INFO'),
  WORLD_TASK_INFO: 'WORLD_TASK_INFO',
  /** A room's event was passed. */
  WORLD_EVENT: withData<DivineLandAffairSC>('WORLD_EVENT'),
  WORLD_EVENT_JEWELLERY_BOX: withData<PickJewelleryBoxSC>('WORLD_EVENT_JEWELLERY_BOX'),
  BUILD_PRACTICE_UPDATE: withData<PushComprehendBuildSC>('BUILD_PRACTICE_UPDATE'),
  MAP_PRACTICE_UPDATE: withData<DivineLandInfo>('MAP_PRACTICE_UPDATE'),
  /** With the deed's id. */
  WORLD_EVENT_READ: withData<number>('WORLD_EVENT_READ'),
  UPDATE_WORLD_RANDOM_BUILD: 'UPDATE_WORLD_RANDOM_BUILD',
  UPDATE_BUILD_EARN: withData<BuildEarnGetRewardSC>('UPDATE_BUILD_EARN'),
  /** With one map's share. */
  UPDATE_MAP_ERAN: withData<MapEarnInfo>('UPDATE_MAP_ERAN'),
  /** Buildings of the map have opened, or the player has been in the last of them. */
  UPDATE_BUILD_PROGRESS_RED_DOT: withData<{ mapId: number }>('UPDATE_BUILD_PROGRESS_RED_DOT'),
  UPDATE_NPC_RED_DOT: withData<ActiveNPCOption>('UPDATE_NPC_RED_DOT'),
  UPDATE_WORLD_NPC_DATA: 'UPDATE_WORLD_NPC_DATA',
  UPDATE_WORLD_NPC_INITMACY: 'UPDATE_WORLD_NPC_INITMACY',
  UPDATE_WORLD_NPC_TURN: withData<NPCDrawSC>('UPDATE_WORLD_NPC_TURN'),
  UPDATE_WORLD_NPC_PICK: 'UPDATE_WORLD_NPC_PICK',
  UPDATE_WORLD_NPC_TURNTABLE_NUM: 'UPDATE_WORLD_NPC_TURNTABLE_NUM',
  UPDATE_NPC_EXCHANGE_NUM: 'UPDATE_NPC_EXCHANGE_NUM',
  UPDATE_WORLD_NPC_BATTLE_OVER: 'UPDATE_WORLD_NPC_BATTLE_OVER',
  UPDATE_WORLD_NPC_PAY: withData<NPCShopBuySC>('UPDATE_WORLD_NPC_PAY'),
  UPDATE_WORLD_NPC_BATTLE: 'UPDATE_WORLD_NPC_BATTLE',
  UPDATE_WORLD_NPC_STORE: 'UPDATE_WORLD_NPC_STORE',
  UNLOCK_NPC: 'UNLOCK_NPC',

  // Fired on `WorldMazeLogic`.
  /** With the maze that a treasure map has opened. */
  USE_TREASURE: withData<MazeInfo>('USE_TREASURE'),
  MAZE_LIST: 'MAZE_LIST',
  MAZE_PROCESS: withData<{ mazeId: number }>('MAZE_PROCESS'),
  MAZE_DETAIL: withData<{ mazeId: number }>('MAZE_DETAIL'),
  MAZE_GRID_OPEN: withData<{ mazeId: number; roomId: number }>('MAZE_GRID_OPEN'),
  MAZE_RESULT: withData<{ result: MazeSettleMentSC }>('MAZE_RESULT'),
  MAZE_EVENT: withData<MazeAffairSC>('MAZE_EVENT'),
  MAZE_EXIT: withData<{ mazeId: number }>('MAZE_EXIT'),
  MAZE_BAG: withData<{ mazeId: number }>('MAZE_BAG'),
  /** The player has been told of the better maps. */
  MAZE_RED: 'MAZE_RED',
  MAZE_BOSS_BOX_OPEN: withData<{ result: MazeBossBoxSC }>('MAZE_BOSS_BOX_OPEN'),
  MAZE_UPDATE_FREE_TREASURE: 'MAZE_UPDATE_FREE_TREASURE',
  UPDATE_SHOP_INFO: withData<MazeShopSC>('UPDATE_SHOP_INFO'),
  UPDATE_SHOP_BUY_INFO: withData<MazeShopBuySC>('UPDATE_SHOP_BUY_INFO'),

  // Fired on `WorldResInstanceLogic`.
  RES_EVENT_LIST: withData<ResourceMissionSC>('RES_EVENT_LIST'),
  UPDATE_RES_INSTANCE_RED_DOT: 'UPDATE_RES_INSTANCE_RED_DOT',
  FAST_BATTLE: withData<ResourceMissionFastPassSC>('FAST_BATTLE'),
  AFFAIR_BUY: withData<ResourceMissionAffairBuySC>('AFFAIR_BUY'),
} as const;
