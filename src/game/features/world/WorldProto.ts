import type {
  BuildEarnGetRewardSC,
  BuildingTaskHintSC,
  DeedsTaskListSC,
  DivineLandBaseInfoSC,
  DivineLandMapUnLockSC,
  MapEarnGetRewardSC,
  PushDivineLandBuildSC,
  PushDivineLandMapSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldLogic } from './WorldLogic';

export const mworldProto = {
  taskListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_DEED_TASK),

  taskListRes: ({ taskList }: DeedsTaskListSC): void => WorldLogic.instance.setTaskList(taskList),
  worldInfoRes: (message: DivineLandBaseInfoSC): void => WorldLogic.instance.setWorldInfo(message),
  unlockMapInfoPushRes: ({ firstUnlockMapList }: PushDivineLandMapSC): void =>
    WorldLogic.instance.onMapFirstUnlock(firstUnlockMapList),
  onUnlockMapResp: ({ mapId }: DivineLandMapUnLockSC): void => WorldLogic.instance.onMapUnlock(mapId),
  unlockBuildInfoPushRes: ({ mapId, firstBuildList }: PushDivineLandBuildSC): void =>
    WorldLogic.instance.addWorldBuildProgressData(mapId, firstBuildList),
  worldBuildProgressRes: ({ hintBuildingList }: BuildingTaskHintSC): void =>
    WorldLogic.instance.onWorldBuildProgressData(hintBuildingList),
  buildTreasureEarnRes: (message: BuildEarnGetRewardSC): void => WorldLogic.instance.updateBuildTreasureEarn(message),
  onGetTreasureEarnResp: ({ infos }: MapEarnGetRewardSC): void => WorldLogic.instance.setMapBuildEran(infos),
};

mprotoUtil.bind(mworldProto, {
  [PacketID.WS_MSG_WORLD_DEED_TASK]: mworldProto.taskListRes,
  [PacketID.WS_MSG_WORLD_INFO]: mworldProto.worldInfoRes,
  [PacketID.WS_MSG_WORLD_PUSH_MAP_UNLOCK]: mworldProto.unlockMapInfoPushRes,
  [PacketID.WS_MSG_WORLD_UNLOCK]: mworldProto.onUnlockMapResp,
  [PacketID.WS_MSG_WORLD_PUSH_BUILD_UNLOCK]: mworldProto.unlockBuildInfoPushRes,
  [PacketID.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT]: mworldProto.worldBuildProgressRes,
  [PacketID.WS_MSG_TREASURE_BUILD_EARN]: mworldProto.buildTreasureEarnRes,
  [PacketID.WS_MSG_TREASURE_GET_BUILD_EARN]: mworldProto.onGetTreasureEarnResp,
});
