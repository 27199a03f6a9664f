/*
 * Routes the server's personal item packet to UserInfoLogic. The binding happens on import, so the
 * module must be loaded before the packet comes.
 */
import type { GetPersonalSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { UserInfoLogic } from './UserInfoLogic';

export const muserInfoProto = {
  onUpdatePersonalItemResp: (message: GetPersonalSC): void => UserInfoLogic.instance.updatePersonalItem(message),
};

mprotoUtil.bind(muserInfoProto, { [PacketID.WS_MSG_PERSONAL_GET_ITEM]: muserInfoProto.onUpdatePersonalItemResp });
