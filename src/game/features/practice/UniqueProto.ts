import type { ComprehendSingleListSC, PushComprehendSingleSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { UniqueLogic } from './UniqueLogic';

export const muniqueProto = {
  getAllPracticeRoomReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_GETALLROOM),

  onGetAllPracticeRoomRes: ({ comperhendList }: ComprehendSingleListSC): void =>
    UniqueLogic.instance.setAllRooms(comperhendList),
  onPushPracticeRoomChange: (message: PushComprehendSingleSC): void => UniqueLogic.instance.updateOneRoom(message),
};

mprotoUtil.bind(muniqueProto, {
  [PacketID.WS_MSG_UNIQUE_GETALLROOM]: muniqueProto.onGetAllPracticeRoomRes,
  [PacketID.WS_MSG_UNIQUE_ROOM_STATE_CHAGNE]: muniqueProto.onPushPracticeRoomChange,
});
