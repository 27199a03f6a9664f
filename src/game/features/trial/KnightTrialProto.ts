/*
 * Carries the trial's requests to the server and passes each reply to KnightTrialLogic. The
 * request functions return nothing; answers come back later through the handlers that the bind
 * call at the end ties to packet ids. Screens therefore learn the outcome from the logic's events
 * and not from the call. The binding happens when the module is first imported.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  ChallengeRecordListSC,
  ChallengeSC,
  ChallengeStageRecordSC,
  ChallengeSweepSC,
  HeroChallengeInfoSC,
  PickStageRwSC,
} from '#src/gen/messages';
import { ALL_STAGES } from './KnightTrialConst';
import { mknightTrialEvent } from './KnightTrialEvent';
import { KnightTrialLogic } from './KnightTrialLogic';

/** No reply carries items: the server pushes rewards separately. */
export const mknightTrialProto = {
  bossInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_KNIGHTTRIAL_INFO),
  onBossInfoRes: (reply: HeroChallengeInfoSC): void => KnightTrialLogic.instance.setBossInfo(reply),

  bossFightReq: (challengeId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHTTRIAL_FIGHT, { challengeId }),
  onBossFightRes: (reply: ChallengeSC): void => KnightTrialLogic.instance.setBossFight(reply),

  bossMopupReq: (challengeId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHTTRIAL_MOPUP, { challengeId }),
  onBossMopupRes: (reply: ChallengeSweepSC): void => KnightTrialLogic.instance.setBossSweep(reply),

  bossPassRecordInfoReq: (challengeId: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_INFO, { challengeId, num }),
  onBossPassRecordInfoRes: (reply: ChallengeRecordListSC): void => KnightTrialLogic.instance.setBossRecordInfo(reply),

  bossPassRecordIdInfoReq: (challengeId: number, num: number, recordId: number): void =>
    GameProxy.ask(PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_ID_INFO, { challengeId, num, recordId }),
  onBossPassRecrdIdInfoRes: (reply: ChallengeStageRecordSC): void =>
    KnightTrialLogic.instance.setBossRecordIdInfo(reply),

  // A num of ALL_STAGES (-1) makes the third argument true and asks for everything due at once;
  // another num asks for that tier alone.
  toKnightTrialStageRewardReq: (challengeId: number, num: number): void =>
    GameProxy.sendOneOrAll(PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD, { challengeId, num }, num === ALL_STAGES),
  // Stores the taken tiers before dispatching, because listeners of STAGE_REWARD work out the due
  // reward from stagePicked; setKnightTrialStageReward sends no event itself.
  onKnightTrialStageRewardResp({ challengeId, stagePicked }: PickStageRwSC): void {
    KnightTrialLogic.instance.setKnightTrialStageReward(challengeId, stagePicked);
    KnightTrialLogic.instance.dispatchEventWith(mknightTrialEvent.STAGE_REWARD);
  },
};

// The handlers are passed as bare references, which works because they go through
// KnightTrialLogic.instance and do not use this.
mprotoUtil.bind(mknightTrialProto, {
  [PacketID.WS_MSG_KNIGHTTRIAL_INFO]: mknightTrialProto.onBossInfoRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_FIGHT]: mknightTrialProto.onBossFightRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_MOPUP]: mknightTrialProto.onBossMopupRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_INFO]: mknightTrialProto.onBossPassRecordInfoRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_PASS_RECORD_ID_INFO]: mknightTrialProto.onBossPassRecrdIdInfoRes,
  [PacketID.WS_MSG_KNIGHTTRIAL_STAGE_REWARD]: mknightTrialProto.onKnightTrialStageRewardResp,
});
