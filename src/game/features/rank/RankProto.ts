import type { RankProgressInfoSC, RankProgressRewardSC, RankRedHotSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { RankLogic } from './RankLogic';

export const mrankProto = {
  onGetRankProgressInfoResp: (message: RankProgressInfoSC): void => RankLogic.instance.setRankProgress(message),
  onGetRankProgressRewResp: (message: RankProgressRewardSC): void => RankLogic.instance.setRankProgressRew(message),
  onGetRankRedResp: ({ rankIds }: RankRedHotSC): void => RankLogic.instance.setRankRed(rankIds),
};

mprotoUtil.bind(mrankProto, {
  [PacketID.WS_MSG_RANK_PROGRESS_INFO]: mrankProto.onGetRankProgressInfoResp,
  [PacketID.WS_MSG_RANK_PROGRESS_REW]: mrankProto.onGetRankProgressRewResp,
  [PacketID.WS_MSG_RANK_RED]: mrankProto.onGetRankRedResp,
});
