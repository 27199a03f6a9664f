import type { ShopItemUpdateSC, ShopListSC, ShopRefreshSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { StoreLogic } from './StoreLogic';

export const mstoreProto = {
  onInitStoreListResp: ({ shops }: ShopListSC): void => StoreLogic.instance.initShopData(shops),
  onUpdateItemResp: ({ shopItems }: ShopItemUpdateSC): void => StoreLogic.instance.updateStoreItem(shopItems),
  onUpdateReplenishmentResp: ({ shop }: ShopRefreshSC): void => StoreLogic.instance.updateReplenishment(shop),
};

mprotoUtil.bind(mstoreProto, {
  [PacketID.WS_MSG_STOP_INFO]: mstoreProto.onInitStoreListResp,
  [PacketID.WS_MSG_STOP_UPDATE]: mstoreProto.onUpdateItemResp,
  [PacketID.WS_MSG_STOP_REP]: mstoreProto.onUpdateReplenishmentResp,
});
