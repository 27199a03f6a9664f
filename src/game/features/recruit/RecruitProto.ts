import type { SummonScoreExchangeInfoSC, SummonScoreExchangeUpdateSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { RecruitLogic } from './RecruitLogic';

export const mrecruitProto = {
  onScoreRecruitInfoResp: (message: SummonScoreExchangeInfoSC): void => RecruitLogic.instance.setRecruitScore(message),
  onScoreRecruitInfoUpdateResp: (message: SummonScoreExchangeUpdateSC): void =>
    RecruitLogic.instance.updateRecruitScore(message),
};

mprotoUtil.bind(mrecruitProto, {
  [PacketID.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO]: mrecruitProto.onScoreRecruitInfoResp,
  [PacketID.WS_MSG_RECRUIT_SCORE_EXCHANGE_UPDATE]: mrecruitProto.onScoreRecruitInfoUpdateResp,
});
