import type { SendAuctionHouseSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { AuctionLogic } from './AuctionLogic';

export const mauctionProto = {
  onUpdateAuctionInfoRes: (message: SendAuctionHouseSC): void => AuctionLogic.instance.setAuctionData(message),
};

mprotoUtil.bind(mauctionProto, { [PacketID.WS_MSG_AUCTION_INFO]: mauctionProto.onUpdateAuctionInfoRes });
