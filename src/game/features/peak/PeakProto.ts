/*
 * Ties the peak contest's packets to functions in both directions. Requests go out through
 * GameProxy, and replies come back through the table that is bound when this module loads and end
 * in PeakLogic. Match lists and cheer answers are only dispatched there and not kept, so a screen
 * has to be listening when they arrive. The post banner has a handler but no request.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  PeakCheerCS,
  PeakCheerSC,
  PeakCompetitionCS,
  PeakCompetitionSC,
  PeakEnrollSC,
  PeakFightProgressCS,
  PeakFightProgressSC,
  PeakHistoryRankSC,
  PeakInfoSC,
  PeakPostBannerSC,
  PeakStatisticsInfoSC,
} from '#src/gen/messages';
import { mpeakConst } from './PeakConst';
import { mpeakEvent } from './PeakEvent';
import { PeakLogic } from './PeakLogic';

export const mpeakProto = {
  // The reply fills peakEnrollData, on which the phase and the player's own group depend.
  getMainDataReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PEAK_MAIN),
  enrollRes: (reply: PeakEnrollSC): void => PeakLogic.instance.enrollRes(reply),

  getHistoryRankDataReq: (): void => GameProxy.ask(PacketID.WS_MSG_PEAK_HISTORY),
  onGetHistoryDataResp: (reply: PeakHistoryRankSC): void => PeakLogic.instance.onGetHistoryData(reply),

  getGruopDataReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PEAK_INFO),
  onGetGruopDataReqResp: (reply: PeakInfoSC): void => PeakLogic.instance.updateInfo(reply),

  getPeakDetailReq: (fields: PeakCompetitionCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_PEAK_COMPETITION, fields),
  onPeakDetailRes: (reply: PeakCompetitionSC): void =>
    PeakLogic.instance.dispatchEventWith(mpeakEvent.PEAK_DETAIL, reply),

  /** The finals of all groups. */
  getPeakDetailFinalReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PEAK_COMPETITION_FINAL),
  // Finals go out as the same event as any other stage, so one listener serves both.
  onPeakDetailFinalRes: (reply: PeakCompetitionSC): void => mpeakProto.onPeakDetailRes(reply),

  // The final has a packet of its own without fields, so the group is dropped: group 2 with stage
  // 4 asks for that group's matches, group 2 with stage 5 for the finals of all groups.
  getStageReq: (stage: PeakCompetitionCS): void =>
    stage.scheduleId === mpeakConst.FINAL_SCHEDULE_ID
      ? mpeakProto.getPeakDetailFinalReq()
      : mpeakProto.getPeakDetailReq(stage),

  getPeakBetsReq: (fields: PeakCheerCS): void => GameProxy.sendMessage(PacketID.WS_MSG_PEAK_CHEER, fields),
  // The answer itself goes out first, then the word that the lists are out of date, which carries
  // no data.
  onPeakBetsRes(reply: PeakCheerSC): void {
    PeakLogic.instance.dispatchEventWith(mpeakEvent.PEAK_BETS_SUCCESS, reply);
    PeakLogic.instance.dispatchEventWith(mpeakEvent.PEAK_DETAIL_REFRESH);
  },

  getPeakFightProgressReq: (fields: PeakFightProgressCS): void =>
    GameProxy.ask(PacketID.WS_MSG_PEAK_FIGHT_PROGRESS, fields),
  onPeakFightProgressRes(reply: PeakFightProgressSC): void {
    PeakLogic.instance.onReplayFightBack(reply);
    PeakLogic.instance.dispatchEventWith(mpeakEvent.PEAK_DETAIL_REPORT, reply);
  },

  // Callers only ask: the reply's handler in PeakLogic stores the figures and calls up the
  // statistics screen.
  getPeakCheerInfoReq: (): void => GameProxy.ask(PacketID.WS_MSG_PEAK_CHEER_INFO),
  onCheerInfoRes: (reply: PeakStatisticsInfoSC): void => PeakLogic.instance.onCheerInfoRes(reply),

  onPeakPostBannerRes: (push: PeakPostBannerSC): void => PeakLogic.instance.onPeakPostBannerRes(push),
};

// The functions are read from the object here, so this has to come after it. A new reply needs its
// own entry.
mprotoUtil.bind(mpeakProto, {
  [PacketID.WS_MSG_PEAK_MAIN]: mpeakProto.enrollRes,
  [PacketID.WS_MSG_PEAK_HISTORY]: mpeakProto.onGetHistoryDataResp,
  [PacketID.WS_MSG_PEAK_INFO]: mpeakProto.onGetGruopDataReqResp,
  [PacketID.WS_MSG_PEAK_COMPETITION]: mpeakProto.onPeakDetailRes,
  [PacketID.WS_MSG_PEAK_CHEER]: mpeakProto.onPeakBetsRes,
  [PacketID.WS_MSG_PEAK_COMPETITION_FINAL]: mpeakProto.onPeakDetailFinalRes,
  [PacketID.WS_MSG_PEAK_FIGHT_PROGRESS]: mpeakProto.onPeakFightProgressRes,
  [PacketID.WS_MSG_PEAK_CHEER_INFO]: mpeakProto.onCheerInfoRes,
  [PacketID.WS_MSG_PEAK_POST_BANNER]: mpeakProto.onPeakPostBannerRes,
});
