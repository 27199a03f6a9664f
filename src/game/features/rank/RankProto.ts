/*
 * Sends the leaderboard requests and passes the replies on to `RankLogic`. The request functions
 * return nothing: an answer comes in through the handler bound to the same packet id, and callers
 * learn of it from the state or the events of `RankLogic`. The binding is done once, when the
 * module is loaded.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  RankGroupTypeListSC,
  RankInfoSC,
  RankLikeSC,
  RankPlayInfoSC,
  RankProgressInfoSC,
  RankProgressRewardSC,
  RankRedHotSC,
} from '#src/gen/messages';
import { LAST_PLACE, mrankConst } from './RankConst';
import { RankLogic } from './RankLogic';

export const mrankProto = {
  // With the defaults this asks for places 1 to 100 of this server's list. Asking for a second
  // window of a board drops the first one in `RankLogic`, except on the sword board.
  toRankIdListReq: (
    rankId: number,
    startIndex = 1,
    endIndex = LAST_PLACE,
    cross: number = mrankConst.CROSS_FLAG.THIS_SERVER,
  ): void => GameProxy.sendMessage(PacketID.WS_MSG_RANKID_LIST_INFO, { rankId, startIndex, endIndex, cross }),
  onRankIdListInfoResp: (reply: RankInfoSC): void => RankLogic.instance.setRankIdListInfo(reply),

  toGetRankLikeReq: (rankId: number, targetId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RANK_LIKE_INFO, { rankId, targetId }),
  onRankLikeResp: (reply: RankLikeSC): void => RankLogic.instance.setRankLikeInfo(reply),

  toGetRankTypeFisrtReq: (groupType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RANK_TYPE_INFO, { groupType }),
  onGetRankTypeFisrtResp: (reply: RankGroupTypeListSC): void => RankLogic.instance.setRankTypeList(reply),

  toGetLikeLeftReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RANK_LIKELEFT_INFO),
  onGetLikeLeftResp: (reply: RankPlayInfoSC): void => RankLogic.instance.setRankLikeLeft(reply),

  // Ask for this before claiming, because `setRankProgressRew` ignores a claim for a board whose
  // progress is not loaded.
  toGetRankProgressInfoReq: (rankId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RANK_PROGRESS_INFO, { rankId }),
  onGetRankProgressInfoResp: (reply: RankProgressInfoSC): void => RankLogic.instance.setRankProgress(reply),

  /** An empty list claims all that can be claimed. */
  toGetRankProgressRewReq: (rankId: number, progressIds: number[]): void =>
    GameProxy.sendOneOrAll(PacketID.WS_MSG_RANK_PROGRESS_REW, { rankId, progressIds }, !progressIds.length),
  onGetRankProgressRewResp: (reply: RankProgressRewardSC): void => RankLogic.instance.setRankProgressRew(reply),

  toGetRankRedReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RANK_RED),
  onGetRankRedResp: ({ rankIds }: RankRedHotSC): void => RankLogic.instance.setRankRed(rankIds),
};

// The handlers are handed over as bare functions, so they must not use `this`; each one fetches
// `RankLogic.instance` when it is called.
mprotoUtil.bind(mrankProto, {
  [PacketID.WS_MSG_RANKID_LIST_INFO]: mrankProto.onRankIdListInfoResp,
  [PacketID.WS_MSG_RANK_LIKE_INFO]: mrankProto.onRankLikeResp,
  [PacketID.WS_MSG_RANK_TYPE_INFO]: mrankProto.onGetRankTypeFisrtResp,
  [PacketID.WS_MSG_RANK_LIKELEFT_INFO]: mrankProto.onGetLikeLeftResp,
  [PacketID.WS_MSG_RANK_PROGRESS_INFO]: mrankProto.onGetRankProgressInfoResp,
  [PacketID.WS_MSG_RANK_PROGRESS_REW]: mrankProto.onGetRankProgressRewResp,
  [PacketID.WS_MSG_RANK_RED]: mrankProto.onGetRankRedResp,
});
