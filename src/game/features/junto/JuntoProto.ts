import type {
  CheckInPartySC,
  DrawRedPacketSC,
  GangGrowInfoSC,
  GangInfoSC,
  GetRedPacketNumSC,
  SendOfferTaskSC,
  SendPlayerRedPacketSC,
  SendRedPacketDrawCountSC,
  SendRedPacketUpdateSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { JuntoLogic } from './JuntoLogic';

export const mjuntoProto = {
  /** The guild's bounty board. */
  toJuntoOfferRewardInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_OFFER_REWARD_INFO),
  /** Where something is left, the reply opens the packet. */
  toGetPacketNumReq: (redId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_GETREDPACKETNUM, { redId }),
  toDrawPacketReq: (redId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_DRAWREDPACKET, { redId }),
  joinReq: (gangId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_JOIN, { gangIds: [gangId] }),
  /** Whether the guild dines. */
  onDinnerStaeReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_OPENDINNER),

  onGangInfoResp: (message: GangInfoSC): void => JuntoLogic.instance.onPushMyJuntoInfo(message),
  onGangGrowInfoResp: ({ growInfo }: GangGrowInfoSC): void => JuntoLogic.instance.setJuntoGrowInfo(growInfo),
  onDinnerStaeResp: ({ inParty }: CheckInPartySC): void => JuntoLogic.instance.setDinnerStaeResp(inParty),
  onPushOfferRewardInfoResp: (message: SendOfferTaskSC): void => JuntoLogic.instance.updateOfferRewardInfo(message),

  onUpdatePlayerPacketResp: (message: SendPlayerRedPacketSC): void => JuntoLogic.instance.setRedPacketdata(message),
  onUpdateGetPacketResp: (message: SendRedPacketUpdateSC): void => JuntoLogic.instance.updateRedPacketdata(message),
  onDrawPacketResp: (message: DrawRedPacketSC): void => JuntoLogic.instance.setGetPacketInfo(message),
  onGetPacketNumResp: (message: GetRedPacketNumSC): void => JuntoLogic.instance.setGetPacketdata(message),
  onPacketCountResp: ({ drawCount }: SendRedPacketDrawCountSC): void => JuntoLogic.instance.setPacketCount(drawCount),
};

mprotoUtil.bind(mjuntoProto, {
  [PacketID.WS_MSG_JUNTO_GET_GANG_INFO]: mjuntoProto.onGangInfoResp,
  [PacketID.WS_MSG_JUNTO_GROW_INFO]: mjuntoProto.onGangGrowInfoResp,
  [PacketID.WS_MSG_JUNTO_OPENDINNER]: mjuntoProto.onDinnerStaeResp,
  [PacketID.WS_MSG_OFFER_REWARD_INFO]: mjuntoProto.onPushOfferRewardInfoResp,
  [PacketID.WS_MSG_JUNTO_PLAYERPACKET]: mjuntoProto.onUpdatePlayerPacketResp,
  [PacketID.WS_MSG_JUNTO_REDPACKETUPDATE]: mjuntoProto.onUpdateGetPacketResp,
  [PacketID.WS_MSG_JUNTO_DRAWREDPACKET]: mjuntoProto.onDrawPacketResp,
  [PacketID.WS_MSG_JUNTO_GETREDPACKETNUM]: mjuntoProto.onGetPacketNumResp,
  [PacketID.WS_MSG_JUNTO_REDPACKETDRAWCOUNT]: mjuntoProto.onPacketCountResp,
});
