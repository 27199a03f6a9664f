import type { GetPersonalSC, LookPlayerRoleSC, PersonalItemsSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { UserInfoLogic } from './UserInfoLogic';

export const muserInfoProto = {
  toGetPlayerRoleInfoReq: (roleId: number, playerId: string, serverId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_LOOK_ROLE_INFO, { roleId, playerId, serverId }),
  onGetPlayerRoleInfoResp: (reply: LookPlayerRoleSC): void => UserInfoLogic.instance.getUserRoleInfo(reply),

  onGetPersonalItemResp: (message: PersonalItemsSC): void => UserInfoLogic.instance.getPersonalItem(message),
  onUpdatePersonalItemResp: (message: GetPersonalSC): void => UserInfoLogic.instance.updatePersonalItem(message),
};

mprotoUtil.bind(muserInfoProto, {
  [PacketID.WS_MSG_LOOK_ROLE_INFO]: muserInfoProto.onGetPlayerRoleInfoResp,
  [PacketID.WS_MSG_PERSONAL_ITEM]: muserInfoProto.onGetPersonalItemResp,
  [PacketID.WS_MSG_PERSONAL_GET_ITEM]: muserInfoProto.onUpdatePersonalItemResp,
});
