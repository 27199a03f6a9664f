/*
 * Binds the packet id of a pushed player attribute to a handler that hands the message to the
 * player's data.
 */
import type { PushPlayerAttrSC } from '#src/gen/messages';
import { muser } from '#src/game/player/UserData';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';

export const mserverPushProto = {
  // `muser.myData` is read at each push, so data that has been replaced in the meantime gets the
  // update.
  playerAttrRes: (message: PushPlayerAttrSC): void => muser.myData.doUpdateAttrInfo(message),
};

mprotoUtil.bind(mserverPushProto, { [PacketID.WS_MSG_PUSH_PLAY_ATTR]: mserverPushProto.playerAttrRes });
