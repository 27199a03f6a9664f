/*
 * Carries the messages of the resource missions between GameProxy and WorldResInstanceLogic.
 * Requests send a body under a packet id, and the table at the end routes replies and pushes to
 * the handlers. Most handlers just pass the message on, but a finished event also triggers a new
 * list request, and a fast pass may show its reward from here.
 */
import { mmodule } from '#src/framework';
import type * as msg from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { WorldResInstanceLogic } from './WorldResInstanceLogic';

export const mworldResInstanceProto = {
  getEventListReq: (missionTypes: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RESOURCE_MISSION, { missionTypes }),
  onEventListRes: (reply: msg.ResourceMissionSC): void => WorldResInstanceLogic.instance.onEventList(reply),
  onEventAddRes: (push: msg.AddResourceMissionSC): void => WorldResInstanceLogic.instance.onEventAdd(push),

  /** `index` is the event's position among the pending ones of its type. */
  doEventReq: (missionType: number, index: number, dlgId: number, option: number, param?: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR, { missionType, index, dlgId, option, param }),
  onEventAffairRes(reply: msg.ResourceMissionAffairSC): void {
    // An event can take several answers. Until the flag says it is over, the reply just moves the
    // story on through updateEvent.
    if (reply.result.eventFlag === mcommonConst.COMMON_EVENTFLAG.YES) {
      // Comes before the request, so the finished event is gone from the local list while the new
      // one is on its way.
      WorldResInstanceLogic.instance.onEventDone(reply);
      // Asks for all types in the table, not just the one played, because onEventList replaces the
      // whole stored list with the reply.
      mworldResInstanceProto.getEventListReq(WorldResInstanceLogic.instance.getResInstanceMission());
    }
    CommonEventLogic.instance.updateEvent(reply.result);
  },

  resourceMissionAffairBuyReq: (missionType: number, buyCount: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR_BUY, { missionType, buyCount }),
  onAffairBuyRes: (reply: msg.ResourceMissionAffairBuySC): void => WorldResInstanceLogic.instance.onAffairBuy(reply),

  resourceMissionFastPassReq: (missionType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS, { missionType }),
  onFastPassRes(reply: msg.ResourceMissionFastPassSC): void {
    // The state is updated whether or not the screen is open. An open screen gets the reply
    // through the FAST_BATTLE event, so the reward popup is raised here only when the screen is
    // not shown.
    WorldResInstanceLogic.instance.onFastPass(reply);
    // The player may have left before the answer.
    if (!mmodule.isShowByModule(ModuleName.WorldResInstanceModule)) muiUtil.showReward(reply.rewardList);
  },
};

// The handlers are passed without their object. onEventAffairRes therefore names
// mworldResInstanceProto instead of using `this`.
mprotoUtil.bind(mworldResInstanceProto, {
  [PacketID.WS_MSG_RESOURCE_MISSION]: mworldResInstanceProto.onEventListRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR]: mworldResInstanceProto.onEventAffairRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_ADD]: mworldResInstanceProto.onEventAddRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR_BUY]: mworldResInstanceProto.onAffairBuyRes,
  [PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS]: mworldResInstanceProto.onFastPassRes,
});
