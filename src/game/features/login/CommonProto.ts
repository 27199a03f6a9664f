/*
 * Passes six server packets on to where they take effect: refusals and tips become toasts, heroes
 * and line-ups go into the player's own data. The handlers keep no state and are bound to their
 * packet ids as soon as the module loads.
 */
import type {
  ErrorHintSC,
  FightFormationListSC,
  RoleInfoListSC,
  RoleInfoSC,
  SetFightFormationSC,
} from '#src/gen/messages';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';

/** Refusals and tips, heroes and line-ups. */
export const mcommonProto = {
  /** Why the server refused something. */
  errorCallback: ({ message }: ErrorHintSC): void => mpopupUtil.toast(message),
  tipServerMsg: ({ message }: ErrorHintSC): void => mpopupUtil.toast(message),
  loadRoleInfoListRes: ({ roleList }: RoleInfoListSC): void => muser.myData.setRoleInfoList(roleList),
  // The whole message is the hero, so it is handed on without unpacking a field.
  roleInfoRes: (message: RoleInfoSC): void => muser.myData.updateOneRole(message),
  onLoadFormationListResp: ({ formatList }: FightFormationListSC): void => muser.myData.setFormationList(formatList),
  onSetFormationUpdateResp: ({ formation }: SetFightFormationSC): void => muser.myData.setFormation(formation),
};

// Ties each id to its handler; one left out of this table would not be reached by its packet.
mprotoUtil.bind(mcommonProto, {
  [PacketID.WS_MSG_ERR]: mcommonProto.errorCallback,
  [PacketID.WS_MSG_TIP_MSG]: mcommonProto.tipServerMsg,
  [PacketID.WS_MSG_LOAD_ROLE_INFO]: mcommonProto.loadRoleInfoListRes,
  [PacketID.WS_MSG_GET_ROLE]: mcommonProto.roleInfoRes,
  [PacketID.WS_MSG_LOAD_LINEUP_LIST]: mcommonProto.onLoadFormationListResp,
  [PacketID.WS_MSG_FACTION_INFO_UPDATE]: mcommonProto.onSetFormationUpdateResp,
});
