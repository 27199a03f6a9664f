/*
 * Connects the server's rolling notices with the queue in MarqueeLogic: a request for the whole
 * list, and handlers that replace the list, add one notice or remove some by id.
 */
import type { AddRollingNoticeSC, DelRollingNoticeSC, RollingNoticeListSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { MarqueeLogic } from './MarqueeLogic';

export const mmarqueeProto = {
  getRollListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_NOTICE_LIST),

  // A broken message lacks its fields.
  onGetRollListRes: ({ notices }: RollingNoticeListSC): void => MarqueeLogic.instance.setList(notices ?? []),
  // Without a notice nothing is added, since addData reads the entry's content straight away.
  onAddRollListRes: ({ notice }: AddRollingNoticeSC): void => void (notice && MarqueeLogic.instance.addData(notice)),
  onDelRollListRes: ({ noticeIds }: DelRollingNoticeSC): void => MarqueeLogic.instance.delList(noticeIds ?? []),
};

// Runs when the module is loaded, so it has to be imported before such messages arrive.
mprotoUtil.bind(mmarqueeProto, {
  [PacketID.WS_MSG_GET_NOTICE_LIST]: mmarqueeProto.onGetRollListRes,
  [PacketID.WS_MSG_ADD_NOTICE]: mmarqueeProto.onAddRollListRes,
  [PacketID.WS_MSG_DEL_NOTICE]: mmarqueeProto.onDelRollListRes,
});
