/*
 * Connects three knight trial packets to KnightTrialLogic: boss information, sweep results and
 * stage rewards each go unchanged to their own setter.
 */
import type { ChallengeSweepSC, HeroChallengeInfoSC, PickStageRwSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { KnightTrialLogic } from './KnightTrialLogic';

/**
 * The logic is looked up inside each handler, when a message comes, and not while this table is
 * built.
 */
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
