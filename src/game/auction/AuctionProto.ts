/*
 * Hands the auction data of an incoming message to `AuctionLogic`.
 */
import type { SendAuctionHouseSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { AuctionLogic } from './AuctionLogic';

export const mauctionProto = {
  onUpdateAuctionInfoRes: (message: SendAuctionHouseSC): void => AuctionLogic.instance.setAuctionData(message),
};

// Runs when the module loads, so it must be imported before such messages arrive.
mprotoUtil.bind(mauctionProto, { [PacketID.WS_MSG_AUCTION_INFO]: mauctionProto.onUpdateAuctionInfoRes });
