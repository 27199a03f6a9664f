/*
 * Links the world's network messages to WorldLogic. Requests pack their arguments into a body and
 * send it through GameProxy under a packet id; replies and pushes go straight to the WorldLogic
 * instance, which holds the state. The table at the end ties each incoming packet id to its
 * handler, and a request and its reply share one id. Nothing is stored or returned here, so a
 * caller sees the outcome of a request only through WorldLogic.
 */
import type {
  BuildEarnGetRewardSC,
  BuildingTaskHintSC,
  DeedsTaskListSC,
  DivineLandAffairSC,
  DivineLandBaseInfoSC,
  DivineLandBuildInfoSC,
  DivineLandMapInfoSC,
  DivineLandMapUnLockSC,
  DoingDeedsTaskSC,
  MapEarnGetRewardSC,
  PickJewelleryBoxSC,
  PushComprehendBuildSC,
  PushComprehendMapSC,
  PushDivineLandBuildSC,
  PushDivineLandMapSC,
  PushDivineLandSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldLogic } from './WorldLogic';

/**
 * One argument list for both event requests, so a caller can pick either function and pass the
 * same values. The first six are all numbers, so the compiler won't notice two that are swapped;
 * the order has to be kept by hand.
 */
type OptionStep = [
  mapId: number,
  buildId: number,
  roomId: number,
  optionId: number,
  dlgId: number,
  option: number,
  para: string,
];

export const mworldProto = {
  // Sent without a body, as the reply covers the world as a whole rather than one map or building.
  worldInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_INFO),
  worldInfoRes: (reply: DivineLandBaseInfoSC): void => WorldLogic.instance.setWorldInfo(reply),

  // The reply to the player's own unlocking goes to onMapUnlock. A map unlocked by a push takes
  // another path, through unlockMapInfoPushRes to onMapFirstUnlock.
  toUnlockMapReq: (mapId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_UNLOCK, { mapId }),
  onUnlockMapResp: (reply: DivineLandMapUnLockSC): void => WorldLogic.instance.onMapUnlock(reply),

  mapInfoReq: (mapId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAP_INFO, { mapId }),
  mapInfoRes: (reply: DivineLandMapInfoSC): void => WorldLogic.instance.setMapInfo(reply),

  buildInfoReq: (mapId: number, buildId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BUILD_INFO, { mapId, buildId }),
  buildInfoRes: (reply: DivineLandBuildInfoSC): void => WorldLogic.instance.setBuildInfo(reply),

  // Takes the tuple as a rest parameter and turns the positions into named fields, so the message
  // doesn't depend on argument order.
  optEventReq: (...[mapId, buildId, roomId, optionId, dlgId, option, para]: OptionStep): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_EVENT, { mapId, buildId, roomId, optionId, dlgId, option, para }),
  optEventRes: (reply: DivineLandAffairSC): void => WorldLogic.instance.setEventInfo(reply),

  /** A building has one box at a time, so the building names it. */
  optJewelleryBoxEventReq: (...[, buildId, , , dlgId, option, para]: OptionStep): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_EVENT_JEWELLERY_BOX, { buildId, dlgId, option, para }),
  optJewelleryBoxEventRes: (reply: PickJewelleryBoxSC): void => WorldLogic.instance.setJewelleryBoxEventInfo(reply),

  worldBuildProgressReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT),
  worldBuildProgressRes: (reply: BuildingTaskHintSC): void => WorldLogic.instance.onWorldBuildProgressData(reply),

  taskListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_DEED_TASK),
  // Hands on the bare list, not the whole reply, as taskReadRes does with the id.
  taskListRes: ({ taskList }: DeedsTaskListSC): void => WorldLogic.instance.setTaskList(taskList),

  taskReadReq: (taskId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_READ_TASK, { taskId }),
  taskReadRes: ({ taskId }: DoingDeedsTaskSC): void => WorldLogic.instance.onWorldEventDescRead(taskId),

  /** The profit id 0 collects all earnings of the building. */
  buildTreasureEarnReq: (buildId: number, profitId = 0): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_BUILD_EARN, { buildId, profitId }),
  buildTreasureEarnRes: (reply: BuildEarnGetRewardSC): void => WorldLogic.instance.updateBuildTreasureEarn(reply),

  // The message field holds a list even though one map is asked for: map 3 is sent as { mapId: [3]
  // }.
  toGetTreasureEarnReq: (mapId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_GET_BUILD_EARN, { mapId: [mapId] }),
  onGetTreasureEarnResp: (reply: MapEarnGetRewardSC): void => WorldLogic.instance.setMapBuildEran(reply),

  // From here on the handlers serve pushes, which have packet ids of their own and no request in
  // this object.
  unlockGridInfoPushRes: (push: PushDivineLandSC): void => WorldLogic.instance.unlockRoomInfo(push),
  unlockMapInfoPushRes: (push: PushDivineLandMapSC): void => WorldLogic.instance.onMapFirstUnlock(push),
  unlockBuildInfoPushRes: (push: PushDivineLandBuildSC): void => WorldLogic.instance.onNewBuildUnlock(push),
  pushComprehendBuildRes: (push: PushComprehendBuildSC): void => WorldLogic.instance.updateComprehendBuild(push),
  pushComprehendMapRes: (push: PushComprehendMapSC): void => WorldLogic.instance.updateComprehendMap(push),
};

// Runs when the module is loaded, so importing it is what registers the handlers. They are passed
// as bare functions, which works because none of them uses `this`. A new message needs an entry
// here besides its handler above.
mprotoUtil.bind(mworldProto, {
  [PacketID.WS_MSG_WORLD_INFO]: mworldProto.worldInfoRes,
  [PacketID.WS_MSG_WORLD_MAP_INFO]: mworldProto.mapInfoRes,
  [PacketID.WS_MSG_WORLD_BUILD_INFO]: mworldProto.buildInfoRes,
  [PacketID.WS_MSG_WORLD_EVENT]: mworldProto.optEventRes,
  [PacketID.WS_MSG_WORLD_PUSH_UNLOCK]: mworldProto.unlockGridInfoPushRes,
  [PacketID.WS_MSG_WORLD_PUSH_MAP_UNLOCK]: mworldProto.unlockMapInfoPushRes,
  [PacketID.WS_MSG_WORLD_PUSH_BUILD_UNLOCK]: mworldProto.unlockBuildInfoPushRes,
  [PacketID.WS_MSG_WORLD_PUSH_COMPREHEND_BUILD]: mworldProto.pushComprehendBuildRes,
  [PacketID.WS_MSG_WORLD_PUSH_COMPREHEND_MAP]: mworldProto.pushComprehendMapRes,
  [PacketID.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT]: mworldProto.worldBuildProgressRes,
  [PacketID.WS_MSG_WORLD_UNLOCK]: mworldProto.onUnlockMapResp,
  [PacketID.WS_MSG_WORLD_DEED_TASK]: mworldProto.taskListRes,
  [PacketID.WS_MSG_WORLD_READ_TASK]: mworldProto.taskReadRes,
  [PacketID.WS_MSG_WORLD_EVENT_JEWELLERY_BOX]: mworldProto.optJewelleryBoxEventRes,
  [PacketID.WS_MSG_TREASURE_BUILD_EARN]: mworldProto.buildTreasureEarnRes,
  [PacketID.WS_MSG_TREASURE_GET_BUILD_EARN]: mworldProto.onGetTreasureEarnResp,
});
