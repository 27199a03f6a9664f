import type { GetPersonalSC, PersonalItemsSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { UserInfoLogic } from './UserInfoLogic';

export const muserInfoProto = {
  onGetPersonalItemResp: (message: PersonalItemsSC): void => UserInfoLogic.instance.getPersonalItem(message),
  onUpdatePersonalItemResp: (message: GetPersonalSC): void => UserInfoLogic.instance.updatePersonalItem(message),
};

mprotoUtil.bind(muserInfoProto, {
  [PacketID.WS_MSG_PERSONAL_ITEM]: muserInfoProto.onGetPersonalItemResp,
  [PacketID.WS_MSG_PERSONAL_GET_ITEM]: muserInfoProto.onUpdatePersonalItemResp,
});
