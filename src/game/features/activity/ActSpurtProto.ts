/*
 * Sends the requests of the sprints and passes each reply to ActSpurtLogic, which stores it or
 * opens a popup. Each of the four packet ids serves a request and its reply. ActSpurtLogic imports
 * this module in turn; the cycle holds because both use each other only inside functions, never
 * while loading.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID as P } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { RankSprintInfoSC, RankSprintRankSC, RankSprintRewardSC, RankSprintTop3SC } from '#src/gen/messages';
import { ActSpurtLogic } from './ActSpurtLogic';

export const mactSpurtProto = {
  toGetSprintRankInfoReq: (actId: number): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_SPRINT_INFO, { actId }),
  onGetSprintRankInfoResp: (reply: RankSprintInfoSC): void => ActSpurtLogic.instance.onGetSprintRankInfo(reply),

  /** An empty list claims every target that is reached. */
  toGetSprintRewardReq: (actId: number, sprintId: number, progressIds: number[]): void =>
    GameProxy.sendOneOrAll(P.WS_MSG_ACTIVITY_SPRINT_REWARD, { actId, sprintId, progressIds }, !progressIds.length),
  onGetSprintRewardResp: (reply: RankSprintRewardSC): void => ActSpurtLogic.instance.onGetSprintReward(reply),

  // The logic shows the winners with the board that it noted itself, so `getTop3SpurtId` must run
  // before this request, as it does in `showTop3`.
  toGetSprintRankTop3Req: (actId: number, sprintId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_SPRINT_TOP3, { actId, sprintId }),
  onGetSprintRankTop3Resp: (reply: RankSprintTop3SC): void => ActSpurtLogic.instance.onGetSprintRankTop3(reply),

  /** The board as it stood when the sprint ended. */
  toGetSpurtRankReq: (actId: number, sprintId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_SPRINT_RANK, { actId, sprintId }),
  onGetSpurtRankResp: (reply: RankSprintRankSC): void => ActSpurtLogic.instance.onGetSprintRank(reply),
};

// Reads the handlers from the finished object, so it has to stay below it.
mprotoUtil.bind(mactSpurtProto, {
  [P.WS_MSG_ACTIVITY_SPRINT_INFO]: mactSpurtProto.onGetSprintRankInfoResp,
  [P.WS_MSG_ACTIVITY_SPRINT_REWARD]: mactSpurtProto.onGetSprintRewardResp,
  [P.WS_MSG_ACTIVITY_SPRINT_TOP3]: mactSpurtProto.onGetSprintRankTop3Resp,
  [P.WS_MSG_ACTIVITY_SPRINT_RANK]: mactSpurtProto.onGetSpurtRankResp,
});
