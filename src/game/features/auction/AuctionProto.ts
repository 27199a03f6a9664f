/*
 * Connects the auction's network messages with `AuctionLogic`. Requests only send a packet and
 * return nothing; the answer arrives later at the handler bound to the same packet id, which
 * passes it to the logic, and the logic informs the screens.
 */
import type { SendAuctionHouseSC, SendAuctionUpdateSC, SendDealRecordUpdateSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { AuctionLogic } from './AuctionLogic';

export const mauctionProto = {
  auctionInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_AUCTION_INFO),
  onUpdateAuctionInfoRes: (message: SendAuctionHouseSC): void => AuctionLogic.instance.setAuctionData(message),

  // `bid` is the price the player agreed to, and the server refuses it if somebody else has bid
  // that much first.
  auctionLotReq: (body: { type: number; lotId: number; bid: number }): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_AUCTION_LOT, body),
  /** The new prices come with an update of the lots. */
  onAuctionLotRes(): void {},

  auctionDirectlyLotReq: (body: { type: number; lotId: number }): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, body),
  /** The sold lot leaves with an update of the lots. */
  onAuctionDirectlyLotRes(): void {},

  auctionUpdateReq: (body: { type: number }): void => GameProxy.sendMessage(PacketID.WS_MSG_AUCTION_UPDATE, body),
  // The house is taken from the reply and not from the screen, so a late answer still lands in the
  // right house after the player has switched.
  onAuctionUpdateRes: ({ type, lots }: SendAuctionUpdateSC): void =>
    AuctionLogic.instance.updateAuctionLotInfoByType(type, lots),

  /** The reply holds the deals since the last one. */
  auctionRecordUpdateReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_AUCTION_RECORD_UPDATE),
  onAuctionRecordUpdateRes: (reply: SendDealRecordUpdateSC): void => AuctionLogic.instance.updateAuctionRecord(reply),
};

// Runs when this module is loaded, after the object above exists. Without an import of this module
// the answers would find no handler.
mprotoUtil.bind(mauctionProto, {
  [PacketID.WS_MSG_AUCTION_INFO]: mauctionProto.onUpdateAuctionInfoRes,
  [PacketID.WS_MSG_AUCTION_LOT]: mauctionProto.onAuctionLotRes,
  [PacketID.WS_MSG_AUCTION_DIRECTLY_LOT]: mauctionProto.onAuctionDirectlyLotRes,
  [PacketID.WS_MSG_AUCTION_UPDATE]: mauctionProto.onAuctionUpdateRes,
  [PacketID.WS_MSG_AUCTION_RECORD_UPDATE]: mauctionProto.onAuctionRecordUpdateRes,
});
