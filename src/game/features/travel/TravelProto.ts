import { mevent } from '#src/framework';
import type { HangUpInfoSC, MeetAffairClueSC, MeetAffairInfoSC, MeetClueInfo, TravelInfoSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { mtravelEvent } from './TravelEvent';
import { TravelLogic } from './TravelLogic';

const { UPDATE_COMEACROES, UPDATE_COMEACROES_RED_DOT, UPDATE_MEET_CLUEDATA } = mtravelEvent.TRAVEL_EVENT_ID;

export const mtravelProto = {
  getHangUpInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_HANGUP_INFO),
  /** Chance meetings. */
  getMeetInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_INFO),

  affairInfoRes: (message: TravelInfoSC): void => TravelLogic.instance.updateMazeData(message),
  getHangUpInfoResp: (message: HangUpInfoSC): void => TravelLogic.instance.updateHangUpInfo(message),

  getMeetInfoRes(message: MeetAffairInfoSC): void {
    TravelLogic.instance.updateMeetInfo(message);
    mevent.dispatchFEventWith(UPDATE_COMEACROES, message);
    mevent.dispatchFEventWith(UPDATE_COMEACROES_RED_DOT);
  },
  getMeetClueListRes({ clueList }: MeetAffairClueSC): void {
    TravelLogic.instance.clueList = clueList;
    mevent.dispatchFEventWith(UPDATE_MEET_CLUEDATA);
  },
  onUpdateMeetClue(clue: MeetClueInfo): void {
    TravelLogic.instance.updateMeetClue(clue);
    mevent.dispatchFEventWith(UPDATE_MEET_CLUEDATA);
  },
};

mprotoUtil.bind(mtravelProto, {
  [PacketID.WS_MSG_AFFAIR_INFO]: mtravelProto.affairInfoRes,
  [PacketID.WS_MSG_GET_HANGUP_INFO]: mtravelProto.getHangUpInfoResp,
  [PacketID.WS_MSG_MEET_INFO]: mtravelProto.getMeetInfoRes,
  [PacketID.WS_MSG_MEET_GETCLUE]: mtravelProto.getMeetClueListRes,
  [PacketID.WS_MSG_MEET_UPDATECLUE]: mtravelProto.onUpdateMeetClue,
});
