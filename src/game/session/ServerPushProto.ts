/*
 * Feeds pushed player attributes into the shared user data. Importing the module binds the
 * handler, so it must be loaded before the first push.
 */
import type { PushPlayerAttrSC } from '../../gen/messages';
import { muser } from '../player/UserData';
import { PacketID } from './PacketID';
import { mprotoUtil } from './ProtoUtil';

export const mserverPushProto = {
  playerAttrRes: (message: PushPlayerAttrSC): void => muser.myData.doUpdateAttrInfo(message),
};

mprotoUtil.bind(mserverPushProto, { [PacketID.WS_MSG_PUSH_PLAY_ATTR]: mserverPushProto.playerAttrRes });
