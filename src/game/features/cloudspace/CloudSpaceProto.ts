import type { SingledOutAllSC, SingledOutNextFloorSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { CloudSpaceLogic } from './CloudSpaceLogic';

export const mcloudSpaceProto = {
  onCloudSpaceAllDataResp: (message: SingledOutAllSC): void =>
    CloudSpaceLogic.instance.onCloudSpaceAllDataUpdate(message),
  toNextFloorResp: (message: SingledOutNextFloorSC): void => CloudSpaceLogic.instance.onNextFloor(message),
};

mprotoUtil.bind(mcloudSpaceProto, {
  [PacketID.WS_MSG_CLOUD_SPACE_ALL]: mcloudSpaceProto.onCloudSpaceAllDataResp,
  [PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR]: mcloudSpaceProto.toNextFloorResp,
});
