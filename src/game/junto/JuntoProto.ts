import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';

export const mjuntoProto = {
  /** The guild's bounty board. */
  toJuntoOfferRewardInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_OFFER_REWARD_INFO),
  /** Where something is left, the reply opens the packet. */
  toGetPacketNumReq: (redId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_GETREDPACKETNUM, { redId }),
};
