import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';

export const mjuntoProto = {
  /** The guild's bounty board. */
  toJuntoOfferRewardInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_OFFER_REWARD_INFO),
};
