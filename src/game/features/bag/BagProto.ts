import type { BagItemInfoSC, RefreshItemInfoSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { BagLogic } from './BagLogic';

export const mbagProto = {
  /** Tells the server that something was lacking. */
  checkItem: (itemId: number, count: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_CHECK, { itemId, count }),

  onPackageListRes: ({ itemlList }: BagItemInfoSC): void => BagLogic.instance.initPackage(itemlList),
  onRefreshItemInfoRes: ({ itemlList }: RefreshItemInfoSC): void => BagLogic.instance.refreshItemInfo(itemlList),
};

mprotoUtil.bind(mbagProto, {
  [PacketID.WS_MSG_GET_PACKAGE_LIST]: mbagProto.onPackageListRes,
  [PacketID.WS_MSG_PACKAGE_UPDATE_PUSH]: mbagProto.onRefreshItemInfoRes,
});
