/*
 * Connects the practice rooms with the server. The request carries no data and returns nothing;
 * its answer arrives later as a packet and replaces the room list in UniqueLogic, while a pushed
 * change goes to a single room. Importing the module binds both handlers.
 */
import type { ComprehendSingleListSC, PushComprehendSingleSC } from '../../gen/messages';
import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { UniqueLogic } from './UniqueLogic';

export const muniqueProto = {
  getAllPracticeRoomReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_GETALLROOM),

  onGetAllPracticeRoomRes: ({ comperhendList }: ComprehendSingleListSC): void => UniqueLogic.instance.setAllRooms(comperhendList),
  onPushPracticeRoomChange: (message: PushComprehendSingleSC): void => UniqueLogic.instance.updateOneRoom(message),
};

mprotoUtil.bind(muniqueProto, {
  [PacketID.WS_MSG_UNIQUE_GETALLROOM]: muniqueProto.onGetAllPracticeRoomRes,
  [PacketID.WS_MSG_UNIQUE_ROOM_STATE_CHAGNE]: muniqueProto.onPushPracticeRoomChange,
});
