/*
 * Pairs each cross-server request with the handler of its reply. A handler first writes the reply
 * into `CrossServerLogic` and then lets the event go out, so listeners find the new state. Two of
 * the handlers also send a follow-up request, because their reply does not cover all that has
 * changed. The table at the end ties packet ids to handlers.
 */
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  GiveItemCS,
  GiveItemSC,
  NowCrossUnlockStageSC,
  PickCrollUnlockRwSC,
  UnlockCrossGiveRankSC,
  UnlockCrossSC,
} from '#src/gen/messages';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcrossServerEvent } from './CrossServerEvent';
import { CrossServerLogic } from './CrossServerLogic';

export const mcrossServerProto = {
  crossServerOpenReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CROSSSERVER_OPEN),
  // The event is fired inside `updateCrossOpen`, so none is dispatched here.
  onCrossServerOpenRes: ({ stage }: NowCrossUnlockStageSC): void => CrossServerLogic.instance.updateCrossOpen(stage),

  crossServerInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CROSSSERVER_INFO),
  onCrossServerInfoRes({ stageList, nowStage }: UnlockCrossSC): void {
    const logic = CrossServerLogic.instance;
    logic.updateCrossInfo(stageList);
    logic.updateNowStage(nowStage);
    // Fired once, after both the records and the current stage are in place; a listener calling
    // `getNowCrossInfo` needs the two to match.
    logic.dispatchEventWith(mcrossServerEvent.CROSSSERVER_UPDATE_DATA);
  },

  crossServerGiveItemReq: (fields: GiveItemCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CROSSSERVER_GIVE_ITEM, fields),
  onCrossServerGiveItemRes(reply: GiveItemSC): void {
    const logic = CrossServerLogic.instance;
    logic.updateCrossGiveItem(reply);
    logic.dispatchEventWith(mcrossServerEvent.CROSSSERVER_UPDATE_MYSERVER);
    const { giveRw: list } = reply;
    // If the result screen is not shown, the rewards still appear in the common reward display,
    // which wants the amount as `num` rather than `count`.
    if (!showAnswer(ModuleName.CrossServerGiveResultModule, { list }))
      muiUtil.showReward(list.map(({ itemId, count }) => ({ itemId, num: count })));
    // The hand-in reply updates only the scores. The full list that this asks for replaces the
    // records when it arrives.
    mcrossServerProto.crossServerInfoReq(); // for the new rank
  },

  crossServerGetUnlockRwReq: (stage: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CROSSSERVER_GET_REWARD, { stage }),
  onCrossServerGetUnlockRwRes({ stage }: PickCrollUnlockRwSC): void {
    // The reply names only the stage, so the record is marked here rather than replaced.
    CrossServerLogic.instance.updateCrossUnlockRw(stage);
    CrossServerLogic.instance.dispatchEventWith(mcrossServerEvent.CROSSSERVER_UPDATE_UNLOCKRW);
    mcrossServerProto.crossServerOpenReq(); // the last reward closes the entrance
  },

  crossServerRankInfoReq: (challengeId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CROSSSERVER_RANK_INFO, { challengeId }),
  // `setRankInfo` both stores the ranking and fires its event with the whole reply.
  onCrossServerRankInfoRes: (reply: UnlockCrossGiveRankSC): void => CrossServerLogic.instance.setRankInfo(reply),
};

// The handlers are passed as bare functions, which is why they refer to `mcrossServerProto` by
// name and not through `this`. A new reply needs an entry here as well as its handler.
mprotoUtil.bind(mcrossServerProto, {
  [PacketID.WS_MSG_CROSSSERVER_INFO]: mcrossServerProto.onCrossServerInfoRes,
  [PacketID.WS_MSG_CROSSSERVER_RANK_INFO]: mcrossServerProto.onCrossServerRankInfoRes,
  [PacketID.WS_MSG_CROSSSERVER_GIVE_ITEM]: mcrossServerProto.onCrossServerGiveItemRes,
  [PacketID.WS_MSG_CROSSSERVER_OPEN]: mcrossServerProto.onCrossServerOpenRes,
  [PacketID.WS_MSG_CROSSSERVER_GET_REWARD]: mcrossServerProto.onCrossServerGetUnlockRwRes,
});
