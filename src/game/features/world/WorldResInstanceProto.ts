import type { AddResourceMissionSC, ResourceMissionSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldResInstanceLogic } from './WorldResInstanceLogic';

export const mworldResInstanceProto = {
  onEventListRes: ({ infos }: ResourceMissionSC): void => WorldResInstanceLogic.instance.onEventList(infos),
  onEventAddRes: ({ infos }: AddResourceMissionSC): void => WorldResInstanceLogic.instance.onEventAdd(infos),
};

mprotoUtil.bind(mworldResInstanceProto, {
  [PacketID.WS_MSG_RESOURCE_MISSION]: mworldResInstanceProto.onEventListRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_ADD]: mworldResInstanceProto.onEventAddRes,
});
