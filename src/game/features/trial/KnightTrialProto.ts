import type { ChallengeSweepSC, HeroChallengeInfoSC, PickStageRwSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { KnightTrialLogic } from './KnightTrialLogic';

export const mknightTrialProto = {
  onBossInfoRes: (message: HeroChallengeInfoSC): void => KnightTrialLogic.instance.setBossInfo(message),
  onBossMopupRes: (message: ChallengeSweepSC): void => KnightTrialLogic.instance.setSweep(message),
  onKnightTrialStageRewardResp: (message: PickStageRwSC): void => KnightTrialLogic.instance.setStageReward(message),
};

mprotoUtil.bind(mknightTrialProto, {
  [PacketID.WS_MSG_KNIGHTTRIAL_INFO]: mknightTrialProto.onBossInfoRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_MOPUP]: mknightTrialProto.onBossMopupRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD]: mknightTrialProto.onKnightTrialStageRewardResp,
});
