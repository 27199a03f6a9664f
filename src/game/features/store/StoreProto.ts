/*
 * Sends the store's requests and hands the replies to `StoreLogic`, which keeps the records and
 * fires the events. A request returns nothing to its caller, so a screen learns the outcome by
 * listening for those events.
 */
import type * as msg from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { StoreLogic } from './StoreLogic';

/** Purchase replies change nothing: the new counts come with the goods push. */
export const mstoreProto = {
  getShopInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_STOP_INFO),
  onInitStoreListResp: ({ shops }: msg.ShopListSC): void => StoreLogic.instance.initShopData(shops),

  // All goods are recorded, but the event names the shop of the first one. An empty push fires
  // nothing.
  onUpdateItemResp: ({ shopItems }: msg.ShopItemUpdateSC): void => StoreLogic.instance.updateStoreItem(shopItems),

  pay: (ShopID: number, num: number): void => GameProxy.sendMessage(PacketID.WS_MSG_STOP_PAY, { ShopID, num }),
  onPayResp: (reply: msg.ShopBuySC): void => StoreLogic.instance.updateShopBuy(reply),

  payMore: (infoList: msg.ShopBuyInfo[]): void => GameProxy.sendMessage(PacketID.WS_MSG_SHOP_PAY_MORE, { infoList }),
  onPayMoreResp: (reply: msg.ShopBuyListSC): void => StoreLogic.instance.updateShopBuyMore(reply),

  updateReplenishment: (ShopType: number): void => GameProxy.sendMessage(PacketID.WS_MSG_STOP_REP, { ShopType }),
  // The reply carries the whole shop and replaces its record, goods and purchase counts included,
  // whereas a goods push changes single entries.
  onUpdateReplenishmentResp: ({ shop }: msg.ShopRefreshSC): void => StoreLogic.instance.updateReplenishment(shop),

  /** A request, despite its name: buys a material of the table `autoshop`. */
  onAutoBuyRes: (itemId: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_STOP_AUTOBUY, { itemId, num }),
  onAutoBuyResp: ({ succ }: msg.AutoShopBuySC): void => StoreLogic.instance.autoBuy(succ),
};

// A reply arrives under the id of its request. `WS_MSG_STOP_UPDATE` has no request here: it is
// only received.
mprotoUtil.bind(mstoreProto, {
  [PacketID.WS_MSG_STOP_INFO]: mstoreProto.onInitStoreListResp,
  [PacketID.WS_MSG_STOP_UPDATE]: mstoreProto.onUpdateItemResp,
  [PacketID.WS_MSG_STOP_PAY]: mstoreProto.onPayResp,
  [PacketID.WS_MSG_SHOP_PAY_MORE]: mstoreProto.onPayMoreResp,
  [PacketID.WS_MSG_STOP_REP]: mstoreProto.onUpdateReplenishmentResp,
  [PacketID.WS_MSG_STOP_AUTOBUY]: mstoreProto.onAutoBuyResp,
});
