import { GameProxy } from '#src/game/net/GameProxy';
import type { AutoShopBuySC, ShopItemUpdateSC, ShopListSC, ShopRefreshSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { StoreLogic } from './StoreLogic';

export const mstoreProto = {
  onInitStoreListResp: ({ shops }: ShopListSC): void => StoreLogic.instance.initShopData(shops),
  onUpdateItemResp: ({ shopItems }: ShopItemUpdateSC): void => StoreLogic.instance.updateStoreItem(shopItems),
  onUpdateReplenishmentResp: ({ shop }: ShopRefreshSC): void => StoreLogic.instance.updateReplenishment(shop),

  /** Sends the request, despite its name. */
  onAutoBuyRes: (itemId: number, num: number): void => GameProxy.sendMessage(PacketID.WS_MSG_STOP_AUTOBUY, { itemId, num }),
  onAutoBuyResp: ({ succ }: AutoShopBuySC): void => StoreLogic.instance.autoBuy(succ),
};

mprotoUtil.bind(mstoreProto, {
  [PacketID.WS_MSG_STOP_INFO]: mstoreProto.onInitStoreListResp,
  [PacketID.WS_MSG_STOP_UPDATE]: mstoreProto.onUpdateItemResp,
  [PacketID.WS_MSG_STOP_REP]: mstoreProto.onUpdateReplenishmentResp,
  [PacketID.WS_MSG_STOP_AUTOBUY]: mstoreProto.onAutoBuyResp,
});
