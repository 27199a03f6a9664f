/*
 * Sends the bag's requests and hands the server's messages to `BagLogic`, keeping no state of its
 * own. A request returns nothing to its caller: the answer comes separately, through the handler
 * bound to its packet id in the `bind` call at the end, which runs when this module is first
 * imported.
 */
import type { BagItemInfoSC, ComposeItemInfoSC, RefreshItemInfoSC, UseLifeBoxSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { mbagConst } from './BagConst';
import { BagLogic } from './BagLogic';

/** A list is sent joined by commas. */
export type UseParams = string | readonly string[];

/** Counts change only by the refresh push, never by a reply. */
export const mbagProto = {
  packageListReq: (): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_GET_PACKAGE_LIST, { bagType: mbagConst.BAG_TYPE.PACKAGE }),
  onPackageListRes: (reply: BagItemInfoSC): void => BagLogic.instance.initPackage(reply),
  onRefreshItemInfoRes: ({ itemlList }: RefreshItemInfoSC): void => BagLogic.instance.refreshItemInfo(itemlList),

  useItemReq(uuid: string, num: number, params?: UseParams): void {
    // A string goes out unchanged, while a list such as ['3010002_2', '3010031_1'] becomes
    // '3010002_2,3010031_1'. Without `params` the field is undefined.
    const param = typeof params === 'string' ? params : params?.join(',');
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_USE, { uuid, num, param });
  },
  useItemReq2: (uuid: string, num: number): void => GameProxy.sendMessage(PacketID.WS_MSG_ITEM_USE, { uuid, num }),
  onUseItemRes(): void {},
  onUseAccompanyItem: (push: UseLifeBoxSC): void => BagLogic.instance.useAccompanyItem(push),

  composeItemReq: (itemId: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_COMPOSE, { itemId, num }),
  onComposeItemRes: (reply: ComposeItemInfoSC): void => BagLogic.instance.composeItemSucc(reply),

  decomposeItemReq: (itemId: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_DECOMPOSE, { itemId, num }),
  onDecomposeItemRes(): void {},

  /** Tells the server that something was lacking. */
  checkItem: (itemId: number, count: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_CHECK, { itemId, count }),

  /** `num` is the amount of the target currency. */
  toItemConvert: (sourceItemId: number, targetItemId: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ITEM_CONVERT, { sourceItemId, targetItemId, num }),
  // Takes no argument, so nothing here ties the reply to one request: which task runs depends on
  // what `BagLogic` holds at that moment.
  onItemConvert: (): void => BagLogic.instance.doTaskAfterConvert(),
};

// The handlers are passed as bare functions, so they must not rely on `this`. They look up
// `BagLogic.instance` anew for each message instead.
mprotoUtil.bind(mbagProto, {
  [PacketID.WS_MSG_GET_PACKAGE_LIST]: mbagProto.onPackageListRes,
  [PacketID.WS_MSG_PACKAGE_UPDATE_PUSH]: mbagProto.onRefreshItemInfoRes,
  [PacketID.WS_MSG_ITEM_USE]: mbagProto.onUseItemRes,
  [PacketID.WS_MSG_USE_ACCOMPANY_GIFT]: mbagProto.onUseAccompanyItem,
  [PacketID.WS_MSG_ITEM_COMPOSE]: mbagProto.onComposeItemRes,
  [PacketID.WS_MSG_ITEM_DECOMPOSE]: mbagProto.onDecomposeItemRes,
  [PacketID.WS_MSG_ITEM_CONVERT]: mbagProto.onItemConvert,
});
