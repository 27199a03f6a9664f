/*
 * Passes the `infos` of two resource mission messages on to the `WorldResInstanceLogic` instance,
 * each to its own method.
 */
import type { AddResourceMissionSC, ResourceMissionSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { WorldResInstanceLogic } from './WorldResInstanceLogic';

export const mworldResInstanceProto = {
  onEventListRes: ({ infos }: ResourceMissionSC): void => WorldResInstanceLogic.instance.onEventList(infos),
  onEventAddRes: ({ infos }: AddResourceMissionSC): void => WorldResInstanceLogic.instance.onEventAdd(infos),
};

// Runs as the module loads, so the handlers are bound only once something imports it.
mprotoUtil.bind(mworldResInstanceProto, {
  [PacketID.WS_MSG_RESOURCE_MISSION]: mworldResInstanceProto.onEventListRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_ADD]: mworldResInstanceProto.onEventAddRes,
});
