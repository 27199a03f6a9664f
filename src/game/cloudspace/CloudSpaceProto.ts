/*
 * Routes two server messages to CloudSpaceLogic, the full state and the step to the next floor.
 * Its instance is looked up only when a message arrives, whereas packet ids are bound to handlers
 * once, as the module loads.
 */
import type { SingledOutAllSC, SingledOutNextFloorSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { CloudSpaceLogic } from './CloudSpaceLogic';

export const mcloudSpaceProto = {
  onCloudSpaceAllDataResp: (message: SingledOutAllSC): void => CloudSpaceLogic.instance.onCloudSpaceAllDataUpdate(message),
  toNextFloorResp: (message: SingledOutNextFloorSC): void => CloudSpaceLogic.instance.onNextFloor(message),
};

mprotoUtil.bind(mcloudSpaceProto, {
  [PacketID.WS_MSG_CLOUD_SPACE_ALL]: mcloudSpaceProto.onCloudSpaceAllDataResp,
  [PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR]: mcloudSpaceProto.toNextFloorResp,
});
